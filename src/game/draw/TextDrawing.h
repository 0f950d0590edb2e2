#pragma once
// The texts of all screens, which shrink until they fit: they were written for Japanese, and other languages have less room.

#include "core/Ref.h"
#include "world/Words.h"

#include <string_view>

namespace lumistra {

class Graphics;
class TextFormat;

class TextDrawing : public Words {
public:
    // Unused. A format valid until the next call: "10,5,+1" is size 10 at x = 5, one lower. The second form makes the text fit
    // the width, and smaller texts stand lower; in Japanese it answers null.
    static Ptr<const TextFormat> LF(std::string_view format);
    static Ptr<const TextFormat> LF(std::string_view format, Graphics& g, std::string_view text, int width);

    // --- Drawing
    static void PushFontSize(Graphics& g, int size); // until BackFontSize
    static void BackFontSize(Graphics& g);
    // In another size: without an anchor only in English, with one in all languages but Japanese.
    static void DrawString(Graphics& g, std::string_view str, int dx, int dy, int fontSize);
    static void DrawString(Graphics& g, std::string_view str, int dx, int dy, int anchor, int fontSize);
    // As large as the width allows. Without an anchor, Japanese keeps its size.
    static void DrawStringWidth(Graphics& g, std::string_view str, int dx, int dy, int width);
    static void DrawStringWidth(Graphics& g, std::string_view str, int dx, int dy, int anchor, int width);
    static void DrawStringWidthBold(Graphics& g, std::string_view str, int dx, int dy, int width, int color);
};

} // namespace lumistra
