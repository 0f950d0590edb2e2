#pragma once
// The texts of all screens: their translation, numbers with units, and texts that shrink until they fit. Texts stand in code in
// Japanese; other languages have less room.

#include "core/Ref.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

class Graphics;
class TextFormat;

class TextDrawing {
public:
    static bool Jp();
    static bool En();

    // Translated, with the placeholders <0>, <1> ... filled from a list that tabs separate, translated as well.
    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, std::int64_t arg) { return LT(text, std::to_string(arg)); }
    static std::string Replace(std::string_view text, std::string_view arg); // the same without a translation
    static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);

    // A format valid until the next call. The second form makes the text fit the width; none in Japanese.
    static Ptr<const TextFormat> LF(std::string_view format);
    static Ptr<const TextFormat> LF(std::string_view format, Graphics& g, std::string_view text, int width);

    // --- Numbers
    static std::string Unit(std::int64_t value, bool cs);
    static std::string Comma(std::int64_t value) { return Unit(value, true); } // 1,234,567
    // To the right of len bytes.
    static std::string Format(std::string_view str, int len, char padding = ' ');
    static std::string Format(std::int64_t v, int len, char padding = ' ') { return Format(std::to_string(v), len, padding); }

    // Money; other languages show no yen, and tens of thousands as thousands: "120k".
    static std::string YEN(std::string_view text, std::int64_t value, bool comma = true);
    static std::string YEN(std::int64_t value, std::string_view text, bool comma = true) { return YEN(text, value, comma); }
    static std::string YEN(std::int64_t value) { return YEN("円", value, true); }
    static std::string YEN(std::int64_t value, std::same_as<bool> auto comma) { return YEN("円", value, comma); }
    static std::string UNI(std::string_view text, std::int64_t value, bool comma = true); // a count; only Japanese shows its unit

    // --- Drawing
    static void PushFontSize(Graphics& g, int size); // until BackFontSize; one at a time
    static void BackFontSize(Graphics& g);
    // In another size where the language is not Japanese.
    static void DrawString(Graphics& g, std::string_view str, int dx, int dy, int fontSize);
    static void DrawString(Graphics& g, std::string_view str, int dx, int dy, int anchor, int fontSize);
    // As large as the width allows. Without an anchor, Japanese keeps its size.
    static void DrawStringWidth(Graphics& g, std::string_view str, int dx, int dy, int width);
    static void DrawStringWidth(Graphics& g, std::string_view str, int dx, int dy, int anchor, int width);
    static void DrawStringWidthBold(Graphics& g, std::string_view str, int dx, int dy, int width, int color);

private:
    inline static int fontSize_ = 0;
};

} // namespace lumistra
