#pragma once
// The look of all screens: windows, boxes, sprites and scroll bars. Windows stand in the middle of a design 240 pixels wide.

#include "base/Rect.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "world/tables/Names.h"

#include <span>
#include <string_view>

namespace lumistra {

class FormBase;

class WindowDrawing {
public:
    enum { CONNER_NORMAL, CONNER_TALK };

    static void Draw_gradation(Graphics& g, int x, int y, int w, int h, int r1, int g1, int b1, int r2, int g2, int b2);
    static void Draw_gradation(Graphics& g, int x, int y, int w, int h, int top, int bottom); // colours as 0xRRGGBB

    static void DrawWindow(Graphics& g, int width, int height, int offsetY, const OptText& title, int addY); // unused
    // Windows with a title, and a bar above and below the body.
    static void DrawWindow2(Graphics& g, int width, int height, std::string_view title) {
        DrawWindow2(g, width, height, 0, title);
    }
    static void DrawWindow2(Graphics& g, int width, int height, int offsetY, std::string_view title);
    static void DrawWindow2_btm2(Graphics& g, int width, int height, std::string_view title); // two bars below the body
    static void DrawWindow2_dialog(Graphics& g, int width, int height, std::string_view title, int offsetY = 0); // no bar below
    // The bar covers the body's upper edge; in the second, the body has a width of its own.
    static void DrawWindow2_talk(Graphics& g, int width, int height, std::string_view title);
    static void DrawWindow2_manual(Graphics& g, int width, int height, int bodyWidth, std::string_view title);

    static void DrawBox(Graphics& g, int x1, int y1, int x2, int y2, int mode = CONNER_NORMAL);
    static void DrawBox3(Graphics& g, int x1, int y1, int x2, int y2);
    static void DrawBox_talk(Graphics& g, int x1, int y1, int x2, int y2);

    // A strip of the picture's left, middle and right cut, the middle one repeated.
    static void Draw_extendImg_yoko(Graphics& g, const Ref<Image>& img, int ox, int oy, int w, const Rect& left,
                                    const Rect& center, const Rect& right);

    // --- Pictures and sprite animations of the common set, by their numbers (RESCOM_)
    static const Ref<Image>& GetComImage(int img);
    static const Ref<Seb>& GetComSeb(int seb);
    static void DrawComImage(Graphics& g, int img, int x, int y);
    static void DrawComImage(Graphics& g, int img, int x, int y, const Rect& cut);
    static void DrawComSeb(Graphics& g, int x, int y, int seb, int frame);    // with the set's own pictures
    static void DrawEffectSeb(Graphics& g, int x, int y, int seb, int frame); // of the effects (RESEFFECT_)
    static void DrawSeb(Graphics& g, int x, int y, int seb, int img, int frame) {
        DrawSeb(g, x, y, GetComSeb(seb), GetComImage(img), frame);
    }

    // --- Frames of any sprite animation, with one picture for all their sprites
    static void DrawSeb(Graphics& g, int x, int y, const Ref<Seb>& seb, const Ref<Image>& img, int frame);
    // scale: percent; lineNo: the only layer to draw, or -1 for all
    static void DrawSeb(Graphics& g, int x, int y, int scale, const Ref<Seb>& seb, const Ref<Image>& img, int frame, int lineNo);
    // With pictures by texture number, cut to thousandths of their size or of a largest one (-1: their own). Answers the right
    // edge of what it drew.
    static int DrawSeb(Graphics& g, int x, int y, const Ref<Seb>& seb, std::span<const Ref<Image>> imgs, int frame, int w1000,
                       int h1000, int maxWidth = -1, int maxHeight = -1);
    // Unused: with mirrored places.
    static void DrawSebReverse(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, std::span<const Ref<Image>> imgs);
    // With the pictures of their own set, stretched; -1: their own size.
    static void DrawSebScale(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int width, int height);
    static void DrawSebScale(Graphics& g, int x, int y, int width, int height, const Ref<Seb>& seb, int frame, int sx, int sy,
                             int swidth, int sheight);

    // --- Touch areas of scroll bars. `maximum` is the last row of a plain list, but the number of rows where a list has columns.
    // `value` is ignored, as the form's own counts.
    static void DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange);
    static void DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange,
                                   int gameViewValue);
    static void DrawVerticalScroll_2line(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange,
                                         int accessType);
    static void DrawVerticalScroll_4line(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange,
                                         int accessType);
    static void DrawVerticalScroll_6line(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange,
                                         int accessType);

    // Unused: a text that lights up while it is active. Answers the area to touch.
    static Rect DrawCommand(Graphics& g, std::string_view str, int x, int y, int anchor, bool active, int margin);
    static void DrawCommand(Graphics& g, std::string_view str, int x, int y, int w, int anchor, bool active);

    static bool IsTopForm(const FormBase& form);
    static bool IsJapaneseStyle(); // Japanese, Chinese and Korean share their layouts

    struct Span {
        int left, right;
        friend bool operator==(const Span&, const Span&) = default;
    };
    // One of max cells of equal width between left and right.
    static Span GetEvenlyDivisionArea(int left, int right, int padding, int index, int max);
};

} // namespace lumistra
