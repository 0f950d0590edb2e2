#pragma once
// A piece of music or an effect as its source tells it: sections with chords, accompaniment and melodies, and their order.

#include "tools/packer/Instrument.h"
#include "tools/packer/Notes.h"

#include <map>
#include <string>
#include <vector>

namespace lumistra::packer {

class SourceLine;
struct SourceBlock;
using Instruments = std::map<std::string, Instrument>;

class Tune {
public:
    Tune(SourceBlock& block, const Instruments& instruments);

    Samples Play() const;

private:
    // Times are steps of a section; four make a beat.
    struct Note {
        const Instrument* instrument;
        int start, steps;
        Pitch pitch;
    };
    struct Harmony {
        Chord chord;
        int end;
    };
    struct Section {
        std::string name;
        int steps = 0;
        std::vector<Harmony> chords;
        std::vector<Note> notes;
        std::map<std::string, int> ends; // of each instrument's melody
    };
    // What becomes of the sound that is left at the end.
    enum class End { Fades, IsCut, GoesOnAtTheStart };

    void ReadLine(SourceLine& line, const Instruments& instruments);
    void ReadChords(SourceLine& line);
    void ReadMelody(SourceLine& line, const Instruments& instruments);
    // An accompaniment of chord tones that is repeated over all chords of the section.
    void ReadRiff(SourceLine& line, const Instruments& instruments, Pitch (Chord::*tone)(int) const);
    void ReadOrder(SourceLine& line);
    void AddNote(const Instrument& instrument, int start, int steps, Pitch pitch);
    int SampleOf(int step) const;

    double tempo_ = 120;  // beats a minute
    double swing_ = 0.5;  // the first half's share of a beat
    double room_ = 0;     // how much it echoes
    double volume_ = 0.8; // of the loudest moment
    int barSteps_ = 16;
    End end_ = End::Fades;
    std::vector<Section> sections_;
    std::vector<std::size_t> order_; // none: one after the other
};

} // namespace lumistra::packer
