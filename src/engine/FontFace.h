#pragma once
// A font file. Widths come from the unhinted outline and scale with the size, so the width of a text is exactly the sum of
// its characters' widths. A blank is as wide as a full stop. A glyph that the font lacks comes from the Japanese font.

#include "core/Ref.h"

#include <string_view>

namespace lumistra::engine {

class FontFace {
public:
    virtual ~FontFace() = default;

    // "Fonts/default", "Fonts/default-ja", "Fonts/default-en"; none for other names. Faces live as long as the program.
    static Ptr<const FontFace> Find(std::string_view name);

    virtual std::string_view Name() const = 0;
    virtual bool HasGlyph(char32_t codePoint) const = 0;
    // The width of a character at a size of one pixel.
    virtual float Advance(char32_t codePoint) const = 0;
};

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 };

} // namespace lumistra::engine
