/*
 * Computes notes as samples: one sine shifts the phase of another, noise is mixed in, and an
 * envelope sets the loudness. The constructor reads the settings of a block, and what a line
 * doesn't mention keeps its default. Play asks Frequency and Level for the slowly changing values
 * and adds its note to a buffer that other notes may share.
 */
#include "tools/packer/Instrument.h"

#include "tools/packer/Notes.h"
#include "tools/packer/Source.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>

namespace lumistra::packer {

namespace {

// Sources give milliseconds and percents; the fields hold seconds and shares of 1.
constexpr double MILLI = 0.001, PERCENT = 0.01;
constexpr double LONGEST = 10000; // milliseconds
constexpr int PACE = 32;          // samples between two looks at what changes slowly

// The sine of a count of turns, from a table.
float Sine(double turns) {
    constexpr int SIZE = 4096;
    static const std::array<float, SIZE + 1> table = [] {
        // One entry more than SIZE, so that the last step also has a right neighbour to blend
        // with.
        std::array<float, SIZE + 1> values;
        for (int i = 0; i <= SIZE; ++i) values[i] = static_cast<float>(std::sin(i * 2 * std::numbers::pi / SIZE));
        return values;
    }();
    // 0.3 turns is place 1228.8: entry 1228 and 0.8 of the way to the next. floor also brings
    // negative turns into range.
    const double place = (turns - std::floor(turns)) * SIZE;
    // A tiny negative count can round up to a full turn, which would be index 4096 and read past
    // the table.
    const auto index = std::min(static_cast<std::size_t>(place), std::size_t(SIZE - 1));
    const float part = static_cast<float>(place - static_cast<double>(index));
    return table[index] + (table[index + 1] - table[index]) * part;
}

} // namespace

Instrument::Instrument(SourceBlock& block) : name_(block.head.Text()) {
    block.head.End();
    for (SourceLine& line : block.lines) {
        const auto percent = [&] { return line.Real(0, 100) * PERCENT; };
        const auto time = [&] { return line.Real(0, LONGEST) * MILLI; };
        if (line.Accept("volume")) {
            volume_ = percent();
        } else if (line.Accept("pitch")) {
            pitch_ = ReadPitch(line.Text(), line);
        } else if (line.Accept("envelope")) {
            attack_ = time();
            decay_ = time();
            sustain_ = percent();
            release_ = time();
        } else if (line.Accept("bend")) {
            ratio_ = line.Real(0.1, 20);
            bend_ = line.Real(0, 10);
            bendFade_ = line.HasMore() ? time() : 0;
        } else if (line.Accept("noise")) {
            noise_ = percent();
            noiseTone_ = line.HasMore() ? percent() : 1;
        } else if (line.Accept("slide")) {
            slide_ = line.Real(-60, 60);
            slideTime_ = line.Real(1, LONGEST) * MILLI;
        } else if (line.Accept("vibrato")) {
            vibratoRate_ = line.Real(0, 20);
            vibratoDepth_ = percent();
        } else {
            line.Fail("\"" + line.Text() + "\" is none of volume, pitch, envelope, bend, noise, slide and vibrato");
        }
        line.End();
    }
}

// After decay_ seconds exp(-3), about 5%, of the way down to the sustain level is left: with
// sustain 0.5 the level is then about 0.525. The release starts from the level reached when the
// note ends, even in the middle of the attack, so there is no jump.
double Instrument::Level(double time, double held) const {
    const auto whileHeld = [this](double at) {
        if (at < attack_) return at / attack_;
        return decay_ > 0 ? sustain_ + (1 - sustain_) * std::exp(-3 * (at - attack_) / decay_) : sustain_;
    };
    return time < held ? whileHeld(time) : whileHeld(held) * std::max(0.0, 1 - (time - held) / release_);
}

double Instrument::Frequency(double time, Pitch pitch) const {
    // Starts slide_ semitones away from the pitch, with about 5% of that left after slideTime_.
    // The time is never 0, since the source must give at least 1 ms.
    pitch += slide_ * std::exp(-3 * time / slideTime_);
    const double grown = std::min(1.0, time / 0.3); // a held note begins to swing after a moment
    pitch += vibratoDepth_ * grown * static_cast<double>(Sine(vibratoRate_ * time));
    // Twelve semitones double the frequency: 81 gives 880 Hz.
    return 440 * std::exp2((pitch - 69) / 12);
}

void Instrument::Play(Samples& to, int start, int length, Pitch pitch, double strength) const {
    const double held = static_cast<double>(length) / SAMPLE_RATE;
    // The fade goes on after the held length but is cut at the end of the buffer. start must not
    // be negative, since it is used as an index unchecked.
    const int count = std::min(static_cast<int>((held + release_) * SAMPLE_RATE), static_cast<int>(to.size()) - start);
    // Seeded by the start, so the same note gets the same noise in each build.
    std::minstd_rand random(static_cast<unsigned>(start) + 1);
    double turns = 0, step = 0, level = 0, levelStep = 0, bend = 0;
    float noise = 0;
    for (int i = 0; i < count; ++i) {
        if (i % PACE == 0) {
            const double time = static_cast<double>(i) / SAMPLE_RATE;
            step = Frequency(time, pitch) / SAMPLE_RATE;
            // The bend is given in radians while Sine counts turns, hence the division.
            bend = bend_ * (bendFade_ > 0 ? std::exp(-time / bendFade_) : 1) / (2 * std::numbers::pi);
            level = Level(time, held);
            // The level moves in a straight line to its next value, since a jump every 32 samples
            // could be heard.
            levelStep = (Level(time + static_cast<double>(PACE) / SAMPLE_RATE, held) - level) / PACE;
        }
        float sound = Sine(turns + bend * static_cast<double>(Sine(turns * ratio_)));
        if (noise_ > 0) {
            const float white = static_cast<float>(random()) / static_cast<float>(std::minstd_rand::max()) * 2 - 1;
            // A tone of 1 passes the white noise on; a smaller one follows it more slowly, which
            // takes the high part away.
            noise += (white - noise) * static_cast<float>(noiseTone_);
            sound += (noise - sound) * static_cast<float>(noise_);
        }
        to[start + i] += sound * static_cast<float>(level * volume_ * strength);
        turns += step;
        level += levelStep;
    }
}

} // namespace lumistra::packer
