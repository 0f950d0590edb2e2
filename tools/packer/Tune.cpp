/*
 * Turns the written lines of a sound into samples. The constructor collects sections of notes,
 * counted in steps from the start of their section; Play strings the sections together in their
 * order, turns steps into samples and lets the instruments add their notes to one buffer. Room,
 * ending and loudness come last, and each of them works on the whole mix.
 */
#include "tools/packer/Tune.h"

#include "tools/packer/Room.h"
#include "tools/packer/Source.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace lumistra::packer {

namespace {

constexpr int BEAT_STEPS = 4;
// Two seconds after the last step, in which notes and room may ring out.
constexpr int TAIL_SAMPLES = SAMPLE_RATE * 2;
constexpr double PERCENT = 0.01;
constexpr float SILENCE = 0.003f;
// What a volume of 100 comes to on the scale of Loudness.
constexpr double FULL_LOUDNESS = 0.25;
constexpr const char *REST = "-", *OWN_PITCH = "x";
constexpr int HIGHEST_TONE = 12;

const Instrument& FindInstrument(SourceLine& line, const Instruments& instruments) {
    const std::string name = line.Text();
    const auto found = instruments.find(name);
    if (found == instruments.end()) line.Fail("there is no instrument " + name);
    return found->second;
}

// The words of what sounds together: "c4+e4".
std::vector<std::string> SplitChord(const std::string& what) {
    std::vector<std::string> words(1);
    for (const char c : what) {
        if (c == '+')
            words.emplace_back();
        else
            words.back() += c;
    }
    return words;
}

int ReadTone(const std::string& word, const SourceLine& line) {
    // A word that is no number becomes 0 and fails with those out of range.
    const int tone = ToNumber<int>(word).value_or(0);
    if (tone < 1 || tone > HIGHEST_TONE) line.Fail("\"" + word + "\" is no tone of a chord, which count from 1 on");
    return tone;
}

// The program notices the end only a moment later. This tune ends that much earlier, so that the next one comes in on the beat,
// and fades, so that nobody hears a break.
void Cut(Samples& sound) {
    constexpr std::size_t NOTICED = SAMPLE_RATE * 45 / 1000, LENGTH = SAMPLE_RATE * 60 / 1000;
    sound.resize(sound.size() - std::min(NOTICED, sound.size()));
    // Runs backwards from the last sample, which becomes 0, over 60 milliseconds. The limits keep
    // sounds that are shorter than this within their bounds.
    for (std::size_t i = 0; i < std::min(LENGTH, sound.size()); ++i)
        sound[sound.size() - 1 - i] *= static_cast<float>(i) / LENGTH;
}

// How loud the loudest moment is, as an ear feels it.
double Loudness(const Samples& sound) {
    constexpr std::size_t MOMENT = SAMPLE_RATE * 4 / 10;
    double loudest = 0;
    // Moments of 0.4 seconds overlap by half, so that a loud spot on the border of two is not
    // split between them.
    for (std::size_t start = 0; start < sound.size(); start += MOMENT / 2) {
        const std::size_t end = std::min(sound.size(), start + MOMENT);
        double energy = 0;
        for (std::size_t i = start; i < end; ++i) energy += static_cast<double>(sound[i]) * static_cast<double>(sound[i]);
        loudest = std::max(loudest, energy);
    }
    // The sum is divided by a full moment even where the sound is shorter. A steady 0.4 that lasts
    // only 0.1 seconds has a quarter of the energy and counts as 0.2.
    return std::sqrt(loudest / MOMENT);
}

// Short peaks that would be too loud are rounded off.
void ScaleTo(Samples& sound, double loudness) {
    constexpr float STRAIGHT = 0.6f, REST = 1 - STRAIGHT;
    // The lower limit prevents a division by zero and keeps near silence from being blown up
    // without bounds.
    const float factor = static_cast<float>(loudness / std::max(Loudness(sound), 0.001));
    for (float& sample : sound) {
        sample *= factor;
        const float over = std::abs(sample) - STRAIGHT;
        // Up to 0.6 nothing changes, and above it the curve nears 1 without passing it: a sample
        // of 1.0 is over by 0.4 and becomes 0.6 + 0.4 * 0.4 / 0.8 = 0.8.
        if (over > 0) sample = std::copysign(STRAIGHT + REST * over / (over + REST), sample);
    }
}

} // namespace

Tune::Tune(SourceBlock& block, const Instruments& instruments) {
    for (SourceLine& line : block.lines) {
        ReadLine(line, instruments);
        line.End();
    }
    // This is also true without any section, so an empty block fails here as well.
    const bool isEmpty = std::all_of(sections_.begin(), sections_.end(), [](const Section& s) { return s.steps == 0; });
    if (isEmpty) block.head.Fail("the sound has no notes");
    // Without an order line each section plays once, as they stand in the source.
    if (order_.empty()) {
        order_.resize(sections_.size());
        std::iota(order_.begin(), order_.end(), std::size_t(0));
    }
}

// Lines take effect from top to bottom. A bar line counts for the notes below it, and notes go to
// the latest section. Tempo, swing, room and volume are only used by Play and may stand anywhere.
// Of several cut and loop lines the last one wins.
void Tune::ReadLine(SourceLine& line, const Instruments& instruments) {
    if (line.Accept("tempo"))
        tempo_ = line.Real(20, 1000);
    else if (line.Accept("swing"))
        swing_ = line.Real(50, 75) * PERCENT;
    else if (line.Accept("room"))
        room_ = line.Real(0, 100) * PERCENT;
    else if (line.Accept("volume"))
        volume_ = line.Real(1, 100) * PERCENT;
    else if (line.Accept("bar"))
        barSteps_ = line.Number(1, 64);
    else if (line.Accept("cut"))
        end_ = End::IsCut;
    else if (line.Accept("loop"))
        end_ = End::GoesOnAtTheStart;
    else if (line.Accept("section"))
        sections_.emplace_back().name = line.Text();
    else if (line.Accept("order"))
        ReadOrder(line);
    else if (line.Accept("chords"))
        ReadChords(line);
    else if (line.Accept("bass"))
        ReadRiff(line, instruments, &Chord::BassTone);
    else if (line.Accept("riff"))
        ReadRiff(line, instruments, &Chord::MiddleTone);
    else if (line.Accept("play"))
        ReadMelody(line, instruments);
    else
        line.Fail("\"" + line.Text() + "\" tells nothing of a sound");
}

void Tune::ReadOrder(SourceLine& line) {
    while (line.HasMore()) {
        const std::string name = line.Text();
        const auto section = std::find_if(sections_.begin(), sections_.end(), [&](const Section& s) { return s.name == name; });
        if (section == sections_.end()) line.Fail("there is no section " + name + " above");
        // Kept as an index, since sections_ may still grow and move its elements. A name may come
        // up several times and then plays again.
        order_.push_back(static_cast<std::size_t>(section - sections_.begin()));
    }
}

void Tune::ReadChords(SourceLine& line) {
    // Notes above any section line go into a section without a name.
    if (sections_.empty()) sections_.emplace_back();
    Section& section = sections_.back();
    for (const Timed& timed : ReadTimed(line, barSteps_)) {
        section.steps += timed.steps;
        // The steps are added first, so each chord stores where it ends: two chords of 16 steps
        // have the ends 16 and 32.
        section.chords.push_back({Chord(timed.what, line), section.steps});
    }
}

// Repeats a short pattern until the chords read so far are filled, so the chords must stand above.
// The pattern holds numbers of tones, and the given method of Chord turns them into pitches.
void Tune::ReadRiff(SourceLine& line, const Instruments& instruments, Pitch (Chord::*tone)(int) const) {
    const Instrument& instrument = FindInstrument(line, instruments);
    if (sections_.empty() || sections_.back().chords.empty()) line.Fail("a chords line is missing above");
    const std::vector<Timed> riff = ReadTimed(line, barSteps_);
    if (riff.empty()) line.Fail("the tones are missing");
    const Section& section = sections_.back();
    auto harmony = section.chords.begin();
    // The chord at a note's start gives its pitch. With chords ending at 16 and 32 and a riff of
    // one tone of 12 steps, notes start at 0, 12 and 24; the first two take the first chord, and
    // the last rings on to 36. The search for the chord stops in time, because the last one ends
    // at section.steps.
    for (int start = 0, next = 0; start < section.steps; ++next) {
        const Timed& timed = riff[static_cast<std::size_t>(next) % riff.size()];
        while (harmony->end <= start) ++harmony;
        for (const std::string& word : SplitChord(timed.what)) {
            if (word == OWN_PITCH)
                AddNote(instrument, start, timed.steps, instrument.OwnPitch());
            else if (word != REST)
                AddNote(instrument, start, timed.steps, (harmony->chord.*tone)(ReadTone(word, line)));
        }
        start += timed.steps;
    }
}

void Tune::ReadMelody(SourceLine& line, const Instruments& instruments) {
    const Instrument& instrument = FindInstrument(line, instruments);
    if (sections_.empty()) sections_.emplace_back();
    Section& section = sections_.back();
    // Each instrument has its own position in the section. Further play lines of the same one go
    // on where it stopped, while another instrument starts at 0 and sounds along with it.
    int& end = section.ends[instrument.Name()];
    for (const Timed& timed : ReadTimed(line, barSteps_)) {
        for (const std::string& word : SplitChord(timed.what)) {
            if (word != REST)
                AddNote(instrument, end, timed.steps, word == OWN_PITCH ? instrument.OwnPitch() : ReadPitch(word, line));
        }
        end += timed.steps;
    }
    if (!section.chords.empty() && end > section.steps) line.Fail("the melody is longer than the chords of its section");
    // Without chords the longest melody sets the length of the section.
    section.steps = std::max(section.steps, end);
}

void Tune::AddNote(const Instrument& instrument, int start, int steps, Pitch pitch) {
    // Only a pointer to the instrument is kept, so the instruments must outlive the tune. Callers
    // make sure that there is a section.
    sections_.back().notes.push_back({&instrument, start, steps, pitch});
}

int Tune::SampleOf(int step) const {
    // The first half of a beat is stretched to the share swing_ and the second squeezed into the
    // rest. With a swing of 60 the steps of a beat fall at 0, 0.3, 0.6 and 0.8; with 50 they are
    // even.
    const double part = static_cast<double>(step % BEAT_STEPS) / BEAT_STEPS;
    const double swung = part < 0.5 ? part * 2 * swing_ : swing_ + (part * 2 - 1) * (1 - swing_);
    return static_cast<int>((step / BEAT_STEPS + swung) * 60 / tempo_ * SAMPLE_RATE);
}

Samples Tune::Play() const {
    int steps = 0;
    for (const std::size_t index : order_) steps += sections_[index].steps;
    const std::size_t length = static_cast<std::size_t>(SampleOf(steps));
    Samples sound(length + TAIL_SAMPLES);

    int begin = 0;
    for (const std::size_t index : order_) {
        for (const Note& note : sections_[index].notes) {
            // Both ends are worked out from the start of the tune. Adding up lengths instead would
            // pile up rounding errors and miss the swing.
            const int start = SampleOf(begin + note.start), end = SampleOf(begin + note.start + note.steps);
            const double strength = note.start % BEAT_STEPS == 0 ? 1 : 0.8; // the beat is felt
            note.instrument->Play(sound, start, end - start, note.pitch, strength);
        }
        begin += sections_[index].steps;
    }
    // The room comes before the ending is shaped, so that its echo is carried over the loop too.
    AddRoom(sound, room_);

    // What rings on after the end is added to the start, as it would sound when the tune comes
    // round. The remainder wraps more than once where the tune is shorter than its tail.
    if (end_ == End::GoesOnAtTheStart)
        for (std::size_t i = length; i < sound.size(); ++i) sound[(i - length) % length] += sound[i];
    if (end_ != End::Fades) sound.resize(length);
    if (end_ == End::IsCut) Cut(sound);
    // Scaled only now, as the carried over tail and the cut change the loudness. The trimming of
    // silence below then judges the final level.
    ScaleTo(sound, volume_ * FULL_LOUDNESS);
    while (end_ == End::Fades && !sound.empty() && std::abs(sound.back()) < SILENCE) sound.pop_back();
    return sound;
}

} // namespace lumistra::packer
