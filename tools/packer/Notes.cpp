/*
 * Turns the words of a tune into numbers: note names into pitches, counted in semitones with c4 at
 * 60, chord names into bass and middle tones, and lines into words with lengths. Notes and chords
 * both start with TakeTone, which cuts the letter and its sharp or flat off the name, so that the
 * caller judges the rest. ReadTimed splits and measures a line without looking at what its words
 * mean.
 */
#include "tools/packer/Notes.h"

#include "tools/packer/Source.h"

#include <algorithm>
#include <optional>

namespace lumistra::packer {

namespace {

constexpr int OCTAVE = 12;
constexpr int LONGEST_NOTE = 256;
constexpr const char* BAR = "|";

// The tone that the name begins with, in semitones above c; takes it from the name.
std::optional<int> TakeTone(std::string_view& name) {
    constexpr int TONES[] = {9, 11, 0, 2, 4, 5, 7}; // from a to g
    if (name.empty()) return std::nullopt;
    const char letter = static_cast<char>(name[0] | 0x20);
    if (letter < 'a' || letter > 'g') return std::nullopt;
    int tone = TONES[letter - 'a'];
    name.remove_prefix(1);
    // The letter is gone by now, so "bb3" is b with a flat, 11 - 1 = 10, and leaves "3". "cb"
    // gives -1 and "b#" gives 12.
    if (name.starts_with('#') || name.starts_with('b')) {
        tone += name[0] == '#' ? 1 : -1;
        name.remove_prefix(1);
    }
    return tone;
}

struct ChordKind {
    std::string_view name;
    std::vector<int> tones;
};

} // namespace

Pitch ReadPitch(const std::string& name, const SourceLine& line) {
    std::string_view rest = name;
    const std::optional<int> tone = TakeTone(rest);
    if (!tone || rest.size() != 1 || rest[0] < '0' || rest[0] > '8') line.Fail("\"" + name + "\" is no note like c4 or f#5");
    // a4 gives 9 + 5 * 12 = 69.
    return *tone + (rest[0] - '0' + 1) * OCTAVE;
}

Chord::Chord(const std::string& name, const SourceLine& line) {
    static const std::vector<ChordKind> kinds = {
        {"", {0, 4, 7}},     {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},   {"maj7", {0, 4, 7, 11}},
        {"sus4", {0, 5, 7}}, {"6", {0, 4, 7, 9}}, {"dim", {0, 3, 6}},   {"add9", {0, 4, 7, 14}}, {"m7b5", {0, 3, 6, 10}},
    };
    constexpr int HIGHEST_BASS = 43, LOWEST_MIDDLE = 55; // the lowest g of a bass and the g below "c4"
    std::string_view rest = name;
    const std::optional<int> ground = TakeTone(rest);
    const auto kind = std::find_if(kinds.begin(), kinds.end(), [&](const ChordKind& one) { return one.name == rest; });
    if (!ground || kind == kinds.end()) line.Fail("\"" + name + "\" is no chord like C, Am7 or F#maj7");

    // Ground tones of the bass lie from 32 to 43: C gives 43 - 43 % 12 = 36, G# gives 43 - 35 % 12
    // = 32.
    const int lowest = HIGHEST_BASS - (HIGHEST_BASS - *ground) % OCTAVE;
    for (const int tone : kind->tones) {
        bass_.push_back(lowest + tone);
        // Folds the tone into 55 to 66; the four octaves keep the left side of % above zero. C has
        // 36, 40 and 43, which become 60, 64 and 55, hence the sorting below.
        middle_.push_back(LOWEST_MIDDLE + (lowest + tone - LOWEST_MIDDLE + 4 * OCTAVE) % OCTAVE);
    }
    std::sort(middle_.begin(), middle_.end());
}

Pitch Chord::Tone(const std::vector<Pitch>& tones, int number) {
    // Number 4 of three tones is index 3, the first tone plus 12. A number below 1 would wrap
    // around to a huge index.
    const std::size_t index = static_cast<std::size_t>(number) - 1;
    return tones[index % tones.size()] + static_cast<int>(index / tones.size()) * OCTAVE;
}

std::vector<Timed> ReadTimed(SourceLine& line, int barSteps) {
    std::vector<Timed> words;
    int steps = 4, sum = 0;
    while (line.HasMore()) {
        std::string word = line.Text();
        if (word == BAR) {
            // The sum runs on over the whole line, so a note of 32 steps may span two bars of 16,
            // while one of 20 fails at the next bar line.
            if (sum % barSteps != 0)
                line.Fail("the bar ends after " + std::to_string(sum % barSteps) + " of its " + std::to_string(barSteps) +
                          " steps");
            continue;
        }
        if (const std::size_t colon = word.find(':'); colon != word.npos) {
            // An unreadable length becomes 0 and fails in the range check.
            steps = ToNumber<int>(word.substr(colon + 1)).value_or(0);
            if (steps < 1 || steps > LONGEST_NOTE) line.Fail("\"" + word + "\" has no length like c4:8");
            word.resize(colon);
        }
        words.push_back({word, steps});
        sum += steps;
    }
    return words;
}

} // namespace lumistra::packer
