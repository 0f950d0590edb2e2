#pragma once
// Reads notes and chords by their names, with lengths behind them.

#include "tools/packer/Instrument.h"

#include <string>
#include <vector>

namespace lumistra::packer {

class SourceLine;

// "c4", "f#5", "bb3"; the a of 440 Hz is "a4".
Pitch ReadPitch(const std::string& name, const SourceLine& line);

// "C", "Am", "F#m7", "Gmaj7", "Dsus4".
class Chord {
public:
    Chord(const std::string& name, const SourceLine& line);

    // Tones count from 1 on; behind the last one follows the first an octave higher.
    Pitch BassTone(int number) const { return Tone(bass_, number); }
    Pitch MiddleTone(int number) const { return Tone(middle_, number); } // the lowest one near the middle of a piano

private:
    static Pitch Tone(const std::vector<Pitch>& tones, int number);

    std::vector<Pitch> bass_; // from the ground tone up
    std::vector<Pitch> middle_;
};

// A word of a part: what sounds, and for how many steps. A length holds for the words behind it, too.
struct Timed {
    std::string what;
    int steps;
};
std::vector<Timed> ReadTimed(SourceLine& line, int barSteps);

} // namespace lumistra::packer
