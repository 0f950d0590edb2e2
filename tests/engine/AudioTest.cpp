/*
 * Checks sound from the encoded clip to the samples that a device receives. Clips are made on the
 * spot from a sine tone, so a gap or click shows up as a broken wave. ClipReader is compared
 * sample by sample, while the channel tests either let OpenAL Soft write a wave file and read it
 * back, or run without a device. The latter depend on real time, so their pauses are chosen around
 * the length of the clips.
 */
#include "engine/Audio.h"

#include "engine/AudioChannel.h"
#include "engine/AudioClip.h"
#include "engine/ClipReader.h"
#include "engine/Files.h"
#include "engine/VorbisEncoder.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <thread>

namespace lumistra::engine {
namespace {

constexpr int RATE = 44100;
constexpr int PERIOD = 100;      // frames of a tone's wave
constexpr int LEVEL = 32768 / 2; // of a tone

std::vector<float> Tone(int frames, int channels = 1) {
    std::vector<float> samples;
    // Samples are interleaved, and i / channels is the frame, so both channels of a stereo tone
    // carry the same wave.
    for (int i = 0; i < frames * channels; ++i)
        samples.push_back(LEVEL / 32768.0f * std::sin(6.2831853f * (i / channels) / PERIOD));
    return samples;
}

std::vector<std::int16_t> ReadAll(const Ref<AudioClip>& clip, int channels, long frames, bool loop) {
    std::vector<std::int16_t> samples(static_cast<std::size_t>(frames * channels));
    ClipReader reader(clip);
    // The pieces grow from 1 to 4, 13, 40 and so on, wrapping below 5001, so their borders fall at
    // varying places relative to the loop. The last piece is cut to what remains.
    for (long done = 0, piece = 1; done < frames; done += piece, piece = piece * 3 % 5000 + 1) {
        piece = std::min(piece, frames - done);
        EXPECT_EQ(reader.Read(samples.data() + done * channels, piece, loop), piece);
    }
    return samples;
}

TEST(ClipReader, GoesRoundTheLoopWithoutAGap) {
    struct Case {
        int frames, channels;
        const char *start, *length;
        long loopStart, loopEnd;
    };
    // Without tags the whole clip loops; a start of 1000 and a length of 500 end the loop at 1500.
    // Without a length the loop runs to the end. A length beyond the end voids both tags, so that
    // loop starts at 0, not 9.
    for (const Case& c : {Case{3000, 1, nullptr, nullptr, 0, 3000},
                          {3000, 2, "1000", "500", 1000, 1500},
                          {RATE * 7, 2, "100000", nullptr, 100000, RATE * 7},
                          {RATE * 7, 1, "9", "999999999", 0, RATE * 7}}) {
        VorbisEncoder encoder{.channels = c.channels};
        if (c.start) encoder.tags.emplace_back("LOOPSTART", c.start);
        if (c.length) encoder.tags.emplace_back("LOOPLENGTH", c.length);
        const Ref<AudioClip> clip = New<AudioClip>(encoder.Encode(Tone(c.frames, c.channels)));

        const std::vector<std::int16_t> once = ReadAll(clip, c.channels, c.frames, false);
        // Two more rounds of the loop are read than the clip has frames.
        const std::vector<std::int16_t> looped = ReadAll(clip, c.channels, c.frames + 2 * (c.loopEnd - c.loopStart), true);
        for (std::size_t i = 0; i < looped.size(); ++i) {
            // Folds the frame back into the loop: with a loop from 1000 to 1500, frame 1700 must
            // sound like 1200.
            long frame = static_cast<long>(i) / c.channels;
            while (frame >= c.loopEnd) frame -= c.loopEnd - c.loopStart;
            ASSERT_EQ(looped[i], once[static_cast<std::size_t>(frame * c.channels) + i % c.channels])
                << c.frames << " frames, at " << i;
        }
    }
}

TEST(AudioClip, IsNoneWithoutASound) {
    const test::DataFolder folder;
    folder.AddResource("sound/text.ogg", "no sound");
    folder.AddResource("sound/short.ogg", VorbisEncoder().Encode(Tone(10)));
    // The first name has no file, the second a file that is no Ogg sound. Both give an empty
    // reference, not an exception.
    EXPECT_FALSE(AudioClip::Load("Data/sound/missing"));
    EXPECT_FALSE(AudioClip::Load("Data/sound/text"));
    EXPECT_TRUE(AudioClip::Load("Data/sound/short"));
}

void Sleep(int millis) {
    std::this_thread::sleep_for(std::chrono::milliseconds(millis));
}

void ExpectThatClipsTakeTheirTime() {
    AudioChannel channel;
    channel.Play();
    EXPECT_FALSE(channel.IsPlaying()) << "there is nothing to play";

    channel.SetClip(New<AudioClip>(VorbisEncoder().Encode(Tone(RATE / 2))));
    Audio::SetPaused(true);
    channel.Play();
    // The clip lasts 500 ms. That it still plays after 700 shows that pausing holds its position.
    Sleep(700);
    EXPECT_TRUE(channel.IsPlaying());
    const auto start = std::chrono::steady_clock::now();
    Audio::SetPaused(false);
    while (channel.IsPlaying()) Sleep(1);
    // More than 100 ms must pass after the pause; otherwise the clip had run on unheard.
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(100));

    channel.SetLoop(true);
    channel.Play();
    // Again longer than the clip, so only the loop can keep it playing, and Reset must not end it.
    Sleep(700);
    Audio::Reset();
    EXPECT_TRUE(channel.IsPlaying());
    channel.SetClip(nullptr);
    EXPECT_FALSE(channel.IsPlaying());
}

// The sound device writes a file.
class AudioFileTest : public testing::Test {
protected:
    AudioFileTest() {
        // Dithering is off because its noise would replace the exact zeros by which TakeHeard
        // finds the ends of a sound.
        const std::string settings = folder_.Path() + "/sound.conf";
        Files::Write(
            settings,
            AsBytes("dither = false\nchannels = stereo\nfrequency = 44100\nsample-type = int16\n[wave]\nfile = " + output_));
        ::setenv("ALSOFT_CONF", settings.c_str(), 1);
        ::setenv("ALSOFT_DRIVERS", "wave", 1);
    }

    // The left channel since the last call, from the first sound to the last.
    std::vector<int> TakeHeard() {
        const Bytes file = Files::Read(output_).value();
        // The samples start after the 4 letters of "data" and the 4 bytes of its size.
        if (taken_ == 0) taken_ = AsText(file).find("data") + 8;
        std::vector<int> samples;
        // A stereo frame has 4 bytes, of which the first 2 are the left sample. Zeros before the
        // first sound are skipped, and taken_ remembers where the next call goes on.
        for (std::int16_t sample; taken_ + 4 <= file.size(); taken_ += 4) {
            std::memcpy(&sample, &file[static_cast<long long>(taken_)], sizeof sample);
            if (sample != 0 || !samples.empty()) samples.push_back(sample);
        }
        while (!samples.empty() && samples.back() == 0) samples.pop_back();
        return samples;
    }

    const test::DataFolder folder_;
    // The path is built from folder_, which must therefore be declared first.
    const std::string output_ = folder_.Path() + "/heard.wav";
    std::size_t taken_ = 0;
};

TEST_F(AudioFileTest, PlaysLoopsWithoutAGapAndAtTheirLevel) {
    AudioChannel channel;
    channel.SetLoop(true);
    for (const int channels : {1, 2}) {
        const VorbisEncoder encoder{.channels = channels, .quality = 0.9f};
        // 44 whole waves end where they began, so the seam of the loop makes no step of its own.
        // At 44100 Hz they last about 100 ms, and 400 ms hold several rounds.
        channel.SetClip(New<AudioClip>(encoder.Encode(Tone(44 * PERIOD, channels))));
        channel.Play();
        Sleep(400);
        channel.Stop();
        Sleep(150);
        const std::vector<int> heard = TakeHeard();
        ASSERT_GT(heard.size(), 2u * 44 * PERIOD);
        for (std::size_t i = PERIOD; i < heard.size(); ++i) {
            // A sine of 100 frames moves by at most about LEVEL / 16 per frame, so a step of LEVEL
            // / 12 is no part of the tone.
            ASSERT_LT(std::abs(heard[i] - heard[i - 1]), LEVEL / 12) << "a click at " << i;
            // Each stretch of one full wave must come near the peak; silence within it would lower
            // the maximum.
            ASSERT_GT(*std::max_element(&heard[i - PERIOD], &heard[i]), LEVEL * 9 / 10) << "a gap at " << i;
        }
    }
}

TEST_F(AudioFileTest, PlaysToTheEnd) {
    ExpectThatClipsTakeTheirTime();
}

TEST(Audio, TakesItsTimeWithoutADevice) {
    ::setenv("ALSOFT_DRIVERS", "none", 1);
    ExpectThatClipsTakeTheirTime();
}

} // namespace
} // namespace lumistra::engine
