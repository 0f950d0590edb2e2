#pragma once
// A speech balloon: a line of text in a frame whose tail points at a place. It leaves out what it may not cover, and has room
// for small pictures beside its text. Drawn into an offscreen picture it shows over that picture, as sharp as the screen.

#include "core/Ref.h"
#include "core/Rgb.h"
#include "engine/Renderer.h"
#include "graphics/context/Rectangle.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Graphics;
class Seb;

class Balloon {
public:
    static constexpr std::int32_t COLOR_BLUE = Rgb(0x0C45FB), COLOR_RED = Rgb(0xFF3838), COLOR_BLACK = Rgb(0x1E1E1E),
                                  COLOR_SHADOW = Rgb(0xACACAC);

    // Draws into the spaces beside the text, whose top is given, and counts the draws.
    using BalloonRender =
        std::function<void(Graphics& g, float textTop, const RectangleF& left, const RectangleF& right, int frame)>;

    Balloon() = default;
    Balloon(std::string_view text, int color);

    void SetText(std::string_view text); // which is translated
    const std::string& GetText() const { return text_; }
    void SetTail(bool show) { isTail_ = show; }
    void SetShadow(bool show, int color);

    // It shows only inside the clip, and in front of none of the masks.
    void SetClip(int x, int y, int width, int height) { clip_ = Rectangle(x, y, x + width, y + height); }
    void AddMask(int x, int y, int width, int height) { maskList_.emplace_back(Rectangle(x, y, x + width, y + height)); }

    // Room around the text, for pictures that the function draws, or for the animations at its sides.
    void SetSpace(int left, int right, int top, int bottom, BalloonRender render);
    struct Side {
        Ref<lumistra::Seb> seb;
        int frame = 0;
    };
    void SetSpace(Side left, Side right, int top, int bottom, BalloonRender render);

    static constexpr engine::Matrix4 UNMOVED = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    void Draw(Graphics& g, float x, float y, const engine::Matrix4& placement = UNMOVED); // of clip and masks

    void MultiplyScale(float scale) { scale2_ *= scale; } // when the picture over which it shows is drawn larger

    // Tiles the area with one frame of an animation; a size of -1 is the frame's own.
    static void DrawRepeat(Graphics& g, float x, float y, int width, int height, const lumistra::Seb& seb, int frame);

    int TextColor = COLOR_BLACK;
    float Scale = 1;
    Ref<lumistra::Seb> Seb; // the frame in nine pieces, and the tail; without one, that of the framework
    int FontSize = 9;
    int WidthMax = 0; // letters shrink to this width; 0: never
    int Frame = 0;    // how often it was drawn

private:
    // Both count from the point at which the tail points.
    struct Layout {
        RectangleF area;
        float textTop;
        RectangleF left, right; // the spaces beside the text
    };
    struct Bounds {
        RectangleF inner, outer; // of the balloon, and of what may be drawn beside it
        bool isHidden = false;
    };
    class Frames;
    Layout LayOut(const Frames& frames, int textWidth) const;
    bool HasTags() const { return text_.find('<') != text_.npos; }
    float TextWidth(const Graphics& g) const;
    void PushFittingFont(Graphics& g) const;
    Bounds GetBounds(const RectangleF& balloon, float x, float y, const engine::Matrix4& placement) const;
    RectangleF Map(const RectangleF& area, float x, float y, const engine::Matrix4& placement) const;
    static void CutAt(const RectangleF& mask, Bounds& bounds);
    void DrawFrame(Graphics& g, const Frames& frames, const RectangleF& area) const;
    void DrawText(Graphics& g, float x, float y) const;
    void DrawSides(Graphics& g, const Layout& layout) const;

    std::string text_;
    float scale2_ = 1; // of the picture over which it shows, besides its own Scale
    bool isTail_ = true, isShadow_ = true;
    int shadowColor_ = COLOR_SHADOW;
    int leftSpace_ = 0, rightSpace_ = 0, topSpace_ = 0, bottomSpace_ = 0;
    Side leftSide_, rightSide_;
    BalloonRender render_;
    std::optional<RectangleF> clip_;
    std::vector<RectangleF> maskList_; // what it may not cover
};

} // namespace lumistra
