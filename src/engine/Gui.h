#pragma once
// The immediate-mode GUI: labels, textures in rectangles and clip groups. Positions are pixels from the upper
// left corner of what is drawn into, or of the open group.

#include "core/Box.h"
#include "core/Color.h"
#include "core/Ref.h"
#include "engine/FontFace.h"
#include "engine/Texture.h"

#include <string_view>
#include <vector>

namespace lumistra::engine {

struct TextStyle {
    Ptr<const FontFace> font{}; // none: the default font
    int size = 12;              // pixels, the height of the em box
    FontStyle style = FontStyle::Normal;
    ColorF color{};

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

class Gui {
public:
    // Draws a text with the upper left corner of its first line's em box at x, y. Line breaks start further lines.
    static void Label(float x, float y, std::string_view text, const TextStyle& style);
    // The width of the longest line; from any thread.
    static float TextWidth(std::string_view text, const TextStyle& style);
    // The width of one character; from any thread.
    static float CharWidth(char32_t codePoint, const TextStyle& style);
    // The text's lines when none may be wider than the width: broken between words, and Japanese by its usual rules.
    static std::vector<std::string_view> Lines(std::string_view text, float width, const TextStyle& style);

    // Texture coordinates from 0 to 1, counted from the lower left corner of the texture.
    static void DrawTexture(const BoxF& place, Ptr<Texture> texture, const BoxF& part = {0, 0, 1, 1}, const ColorF& color = {},
                            bool isBlended = true);
    static void Fill(const BoxF& place, const ColorF& color) { DrawTexture(place, nullptr, {}, color); }

    // Drawing between these is clipped to the group's rectangle and counts from its corner. Groups nest.
    static void BeginGroup(const BoxF& place);
    static void EndGroup();
    // A group that covers everything, whatever groups are open.
    static void BeginTopGroup();
    // Closes what a failed frame may have left open.
    static void CloseGroups();
};

} // namespace lumistra::engine
