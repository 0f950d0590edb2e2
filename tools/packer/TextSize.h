#pragma once
// How much room texts need on the screen, in its pixels and in the usual size of 12.

#include "core/Ref.h"

#include <string>

namespace lumistra::engine {
class FontFace;
}

namespace lumistra::packer {

// Where a text is shown, in pixels and lines.
struct TextBox {
    int width, lines;

    std::string FaultOf(const std::string& text, bool isEnglish) const; // empty where it fits
};

class TextSize {
public:
    explicit TextSize(bool isEnglish);

    int LongestLine(const std::string& text) const;
    // Lines in a box that is so wide. English breaks at blanks, Japanese anywhere.
    int CountLines(const std::string& text, int width) const;

private:
    int Width(char32_t sign) const; // in thousandths of the size
    std::u32string WithoutTags(std::string text) const;

    Ptr<const engine::FontFace> font_;
    bool isEnglish_;
};

} // namespace lumistra::packer
