#pragma once
// The colours of all drawn pictures. A pixel of a drawing is a letter; the letters of a ramp lead from its darkest colour to
// its lightest, so that a picture can be shaded and recoloured without knowing its colours.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::packer {
struct SourceBlock;
class SourceLine;
} // namespace lumistra::packer

namespace lumistra::art {

class Palette {
public:
    static constexpr char NONE = '.';   // a pixel that nothing covers
    static constexpr char SHADOW = '~'; // one that lets through what it darkens

    void Read(packer::SourceBlock& block);

    bool Knows(char letter) const { return letter == NONE || Find(letter).ramp != nullptr; }
    void Check(std::string_view letters, const packer::SourceLine& line) const; // one without a colour is a mistake of the line
    std::uint32_t Argb(char letter) const;
    // The same ramp some steps lighter, or darker with a negative number. The ends of the ramp hold.
    char Lighter(char letter, int steps) const;
    char Darkest(char letter) const;
    // The same step of another ramp when the letter is of the first one. Single letters stand for themselves.
    char Replace(char letter, std::string_view from, std::string_view to) const;
    bool KnowsRampOrLetter(std::string_view name) const;
    int Count() const;

private:
    struct Ramp {
        std::string name, letters;
        std::vector<std::uint32_t> colors;
    };
    struct Place {
        const Ramp* ramp;
        int step;
    };
    Place Find(char letter) const;
    const Ramp* FindRamp(std::string_view name) const;

    std::vector<Ramp> ramps_;
};

} // namespace lumistra::art
