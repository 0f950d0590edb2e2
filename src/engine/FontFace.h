#pragma once
// A font. Widths come from the unhinted outline and scale with the size, so the width of a text is exactly the sum of its
// characters' widths. A blank is as wide as a full stop. What the font lacks comes from the Japanese font.

#include "core/Ref.h"

#include <cstdint>
#include <string_view>
#include <vector>

struct FT_FaceRec_;

namespace lumistra::engine {

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 };

// A character as pixels that are covered more or less, top row first.
struct GlyphShape {
    int left = 0, top = 0; // counted from the upper left corner of the character's em box
    int width = 0, height = 0;
    int stride = 0; // from one row to the next
    const std::uint8_t* coverage = nullptr;
};

class FontFace {
public:
    static constexpr int EM = 1000; // the unit of widths is a thousandth of the size

    // "Fonts/default", "Fonts/default-ja", "Fonts/default-en"; none for other names. Faces live as long as the program.
    // Throws an IOException where the font's file is missing. From any thread.
    static Ptr<const FontFace> Find(std::string_view name);

    std::string_view Name() const { return name_; }
    int Number() const { return number_; }
    bool HasGlyph(char32_t codePoint) const { return Entry(codePoint) >= 0; }
    // Marks that stand on the character before them have none, nor has what controls a text and is not seen.
    int Width(char32_t codePoint) const {
        const int entry = Entry(codePoint);
        return entry < 0 ? ~entry : entry;
    }

    // The shape is valid until the next call. UI thread.
    GlyphShape Draw(char32_t codePoint, int size, FontStyle style) const;

private:
    static constexpr char32_t CODE_POINTS = 0x30000; // beyond them no font has glyphs

    FontFace(int number, std::string_view name, std::string_view file, Ptr<const FontFace> fallback = nullptr);
    void ReadWidths();
    int Entry(char32_t codePoint) const { return codePoint < CODE_POINTS ? widths_[codePoint] : ~EM; }

    const int number_;
    const std::string_view name_;
    const Ptr<const FontFace> fallback_;
    FT_FaceRec_* face_ = nullptr;
    std::vector<std::int16_t> widths_; // by code point; the complement where there is no glyph
};

} // namespace lumistra::engine
