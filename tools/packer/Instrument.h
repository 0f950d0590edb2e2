#pragma once
// How notes sound: a wave that another one bends, with noise in it, louder and softer as an envelope says.

#include <string>
#include <vector>

namespace lumistra::packer {

struct SourceBlock;

// Sound from -1 to 1, one channel.
using Samples = std::vector<float>;
constexpr int SAMPLE_RATE = 44100;

// Pitches are counted in semitones; 69 is the a of 440 Hz.
using Pitch = double;

class Instrument {
public:
    explicit Instrument(SourceBlock& block);

    const std::string& Name() const { return name_; }
    Pitch OwnPitch() const { return pitch_; } // of notes that name none, as drums play them
    // Adds a note that is held for so many samples and then fades.
    void Play(Samples& to, int start, int length, Pitch pitch, double strength) const;

private:
    double Level(double time, double held) const;
    double Frequency(double time, Pitch pitch) const;

    std::string name_;
    double volume_ = 0.5;
    Pitch pitch_ = 60;
    double attack_ = 0.005, decay_ = 0.2, sustain_ = 0.5, release_ = 0.1; // seconds; sustain is a level
    double ratio_ = 1, bend_ = 0, bendFade_ = 0;                          // of the bending wave; seconds, 0: it stays
    double noise_ = 0, noiseTone_ = 1;                                    // share, and how bright it is
    double slide_ = 0, slideTime_ = 1;                                    // semitones above its pitch at first; seconds
    double vibratoRate_ = 0, vibratoDepth_ = 0;                           // Hz, semitones
};

} // namespace lumistra::packer
