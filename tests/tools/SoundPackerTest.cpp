/*
 * Packs short sound sources through SoundPacker into the test's own folder, reads the Ogg file
 * back and measures the length and pitch of the decoded samples. Pack goes the whole way from text
 * to samples, so a sound given to it must be called tone. FailureOf stops at building the packer,
 * where the faults of a source are thrown.
 */
#include "tools/packer/SoundPacker.h"
#include "engine/Files.h"
#include "engine/VorbisFile.h"
#include "services/JarInflater.h"
#include "tests/tools/SourceFolder.h"

#include <gtest/gtest.h>

namespace lumistra::packer {
namespace {

constexpr const char* PURE = "instrument pure\n envelope 1 0 100 1\n";

struct Played {
    explicit Played(const Bytes& ogg) {
        engine::VorbisFile file(ogg);
        samples.resize(file.Frames());
        file.Read(samples.data(), file.Frames());
    }

    // Within a part of the sound, from 0 to 1.
    double Hertz(double from, double to) const {
        const auto begin = static_cast<std::size_t>(from * static_cast<double>(samples.size()));
        const auto end = static_cast<std::size_t>(to * static_cast<double>(samples.size()));
        int waves = 0;
        // A wave counts where the samples rise from below zero to zero or above, which is once per
        // period. From 0.1 to 0.4 of two seconds are 0.6 s, so 440 Hz gives 264 waves, and one
        // wave more or less shifts the result by 1.7 Hz.
        for (std::size_t i = begin + 1; i < end; ++i) waves += samples[i - 1] < 0 && samples[i] >= 0;
        return waves * static_cast<double>(SAMPLE_RATE) / static_cast<double>(end - begin);
    }

    std::vector<std::int16_t> samples;
};

Played Pack(const test::SourceFolder& folder, const std::string& sound) {
    SoundPacker({folder.Add("a.txt", PURE + sound)}).Write(folder.Packed());
    return Played(*JarInflater::OpenFolder("sound").GetData("tone.ogg"));
}

std::string FailureOf(const test::SourceFolder& folder, const std::string& text) {
    try {
        SoundPacker({folder.Add("a.txt", PURE + text)});
    } catch (const SourceException& e) {
        // The message begins with the full path of the source; cutting the length of the folder
        // leaves "a.txt:4: ...".
        return e.Message().substr(folder.PathOf("").size());
    }
    return "";
}

TEST(SoundPacker, PlaysNotesAtTheirPitchAndTime) {
    const test::SourceFolder folder;
    const Played tone = Pack(folder, "sound 3 tone\n tempo 60\n loop\n play pure a4:4 a5\n");
    EXPECT_EQ(tone.samples.size(), 2u * SAMPLE_RATE);
    EXPECT_NEAR(tone.Hertz(0.1, 0.4), 440, 5);
    EXPECT_NEAR(tone.Hertz(0.6, 0.9), 880, 5);
    EXPECT_EQ(util::LoadStringArray(JarInflater::OpenFolder("sound"), "snd.inf"), std::vector<std::string>{"3\ttone.ogg"});
}

TEST(SoundPacker, AccompaniesWithTheChordOfTheMoment) {
    const test::SourceFolder folder;
    const Played bass = Pack(folder, "sound 1 tone\n tempo 60\n loop\n section A\n chords A:4 D\n bass pure 1:2 4\n order A A\n");
    EXPECT_EQ(bass.samples.size(), 4u * SAMPLE_RATE);
    // The order A A plays the section twice, hence the two beginnings. Each chord lasts one second
    // of the four, and both windows lie in its second half, where the 4 of the pattern sounds.
    for (const double begin : {0.0, 0.5}) {
        EXPECT_NEAR(bass.Hertz(begin + 0.14, begin + 0.24), 110, 6); // an octave above the lowest a
        EXPECT_NEAR(bass.Hertz(begin + 0.39, begin + 0.49), 146.8, 6);
    }
}

TEST(SoundPacker, GivesTheSameBytesForTheSameSource) {
    const test::SourceFolder folder;
    const std::string noise = "instrument drum\n noise 50\nsound 1 tone\n room 20\n play drum x x\n";
    Pack(folder, noise);
    const OptBytes first = JarInflater::OpenFolder("sound").GetData("tone.ogg");
    // Without this the second reading could find the file of the first run and the comparison
    // would prove nothing.
    engine::Files::Delete(folder.PathOf("../program/Data/sound/tone.ogg"));
    Pack(folder, noise);
    EXPECT_EQ(JarInflater::OpenFolder("sound").GetData("tone.ogg"), first);
}

TEST(SoundPacker, TellsFileAndLineOfWhatIsWrong) {
    const test::SourceFolder folder;
    const std::pair<const char*, const char*> cases[] = {
        {"sound 1 a\n play organ a4\n", "a.txt:4: there is no instrument organ"},
        {"sound 1 a\n play pure h4\n", "a.txt:4: \"h4\" is no note like c4 or f#5"},
        {"sound 1 a\n chords Cmin\n", "a.txt:4: \"Cmin\" is no chord like C, Am7 or F#maj7"},
        {"sound 1 a\n play pure a4:12 | a4\n", "a.txt:4: the bar ends after 12 of its 16 steps"},
        {"sound 1 a\n chords C:4\n play pure a4:8\n", "a.txt:5: the melody is longer than the chords of its section"},
        {"sound 1 a\n loop\n section A\n", "a.txt:3: the sound has no notes"},
        {"sound 1 a\n play pure a4\nsound 1 b\n play pure a4\n", "a.txt:5: there are two sounds 1"},
        {"sound 1 a\n play pure a4\nsound 2 a\n play pure a4\n", "a.txt:5: there are two sounds a"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(FailureOf(folder, text), fault) << text;
}

} // namespace
} // namespace lumistra::packer
