/*
 * Holds the ramps and answers questions about single letters. Read fills the ramps from a block,
 * one line to a ramp with its name, its letters and a colour for each letter. The lookups then go
 * through Find, which turns a letter into a ramp and a step in it, or through FindRamp by name.
 * Letters that belong to no ramp pass through the changing methods as they are.
 */
#include "tools/art/Palette.h"

#include "tools/packer/Source.h"

#include <algorithm>

namespace lumistra::art {

namespace {

constexpr std::uint32_t OPAQUE = 0xff000000;

// Eight digits bring their own alpha, fewer are made opaque: "80ff0000" stays as it is, "ff0000"
// becomes ffff0000.
std::uint32_t ReadColor(packer::SourceLine& line) {
    const std::string word = line.Text();
    const std::optional<std::uint32_t> color = packer::ToNumber<std::uint32_t>(word, 16);
    if (!color) line.Fail("\"" + word + "\" is no colour");
    return word.size() == 8 ? *color : *color | OPAQUE;
}

} // namespace

void Palette::Read(packer::SourceBlock& block) {
    block.head.End();
    for (packer::SourceLine& line : block.lines) {
        // The braces fix the order of the two calls: the name is read before the letters.
        // Parentheses would leave it open.
        Ramp ramp{line.Text(), line.Text(), {}};
        for (const char letter : ramp.letters) {
            // Knows also says yes to NONE, so no ramp can claim the letter of an uncovered pixel.
            if (Knows(letter)) line.Fail(std::string("the letter ") + letter + " is taken");
            // One colour for one letter keeps both lists equally long, which lets Argb use the
            // step as an index.
            ramp.colors.push_back(ReadColor(line));
        }
        line.End();
        ramps_.push_back(std::move(ramp));
    }
}

void Palette::Check(std::string_view letters, const packer::SourceLine& line) const {
    for (const char letter : letters) {
        if (!Knows(letter)) line.Fail("\"" + std::string(letters) + "\" is no colour");
    }
}

// A letter without a ramp, NONE among them, gives 0, which is fully transparent.
std::uint32_t Palette::Argb(char letter) const {
    const Place place = Find(letter);
    return place.ramp ? place.ramp->colors[place.step] : 0;
}

// In a ramp "abcd", b and 5 steps give d, b and -3 steps give a.
char Palette::Lighter(char letter, int steps) const {
    const Place place = Find(letter);
    if (!place.ramp) return letter;
    const int last = static_cast<int>(place.ramp->letters.size()) - 1;
    return place.ramp->letters[std::clamp(place.step + steps, 0, last)];
}

char Palette::Darkest(char letter) const {
    const Place place = Find(letter);
    return place.ramp ? place.ramp->letters.front() : letter;
}

// A one-letter "from" swaps just that letter, and "to" must not be empty then. Otherwise both are
// names of ramps, and a shorter target holds at its lightest: step 3 becomes step 1 in a ramp of
// two.
char Palette::Replace(char letter, std::string_view from, std::string_view to) const {
    if (from.size() == 1) return letter == from[0] ? to[0] : letter;
    const Place place = Find(letter);
    const Ramp* target = FindRamp(to);
    if (!place.ramp || place.ramp->name != from || !target) return letter;
    return target->letters[std::min(static_cast<std::size_t>(place.step), target->letters.size() - 1)];
}

// One character is taken as a letter and not as a ramp's name, as Replace does with "from".
bool Palette::KnowsRampOrLetter(std::string_view name) const {
    return name.size() == 1 ? Knows(name[0]) : FindRamp(name) != nullptr;
}

int Palette::Count() const {
    int count = 0;
    for (const Ramp& ramp : ramps_) count += static_cast<int>(ramp.letters.size());
    return count;
}

// The pointer leads into ramps_, so it must not be kept while ramps are added. Callers test it
// before they use the step.
Palette::Place Palette::Find(char letter) const {
    for (const Ramp& ramp : ramps_) {
        const std::size_t step = ramp.letters.find(letter);
        if (step != std::string::npos) return {&ramp, static_cast<int>(step)};
    }
    return {nullptr, 0};
}

const Palette::Ramp* Palette::FindRamp(std::string_view name) const {
    const auto found = std::find_if(ramps_.begin(), ramps_.end(), [name](const Ramp& ramp) { return ramp.name == name; });
    return found == ramps_.end() ? nullptr : &*found;
}

} // namespace lumistra::art
