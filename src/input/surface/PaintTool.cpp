/*
 * Keeps rectangles as pairs of opposite corners in surface units and lets the mouse make, reshape
 * and delete them. Update converts the mouse with ReadMouse and passes it to Use, which begins,
 * continues or ends a change; current_ and movingCorner_ carry that change from frame to frame.
 * The frame, the labels and the handles are all computed from GetPaintRect, so they agree on whole
 * units whatever fractions the corners hold.
 */
#include "input/surface/PaintTool.h"

#include "core/IntMath.h"
#include "engine/Input.h"
#include "engine/Keys.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "input/surface/SurfaceBase.h"

#include <algorithm>
#include <string>

namespace lumistra {

namespace {

constexpr float FONT_HEIGHT = 6;

void DrawLabel(Graphics& g, const std::string& text, float x, float y) {
    constexpr int SHADE = Graphics::BLACK & 0x96ffffff;
    g.FillRect(x - 0.5f, y - 0.5f, g.StringWidthF(text) + 1, FONT_HEIGHT + 1, SHADE);
    g.SetColor(Graphics::WHITE);
    g.DrawString(text, x, y);
}

} // namespace

Box PaintTool::GetPaintRect(const Corners& corners) {
    const auto [left, right] = std::minmax(corners[0].X, corners[1].X);
    const auto [top, bottom] = std::minmax(corners[0].Y, corners[1].Y);
    const auto toPixel = [](float value) { return ToInt(value + 0.1f); }; // keeps what floats leave just below a whole number
    // The size is the difference of the rounded edges, not the rounded difference: edges at 1.8
    // and 4.2 become 1 and 4 and give a width of 3.
    return {toPixel(left), toPixel(top), toPixel(right) - toPixel(left), toPixel(bottom) - toPixel(top)};
}

std::array<PointF, 4> PaintTool::GetPaintHandlePoint(const Corners& corners) {
    const Box rect = GetPaintRect(corners);
    const auto left = static_cast<float>(rect.x - 1), top = static_cast<float>(rect.y - 1);
    const auto right = static_cast<float>(rect.Right()), bottom = static_cast<float>(rect.Bottom());
    // Grab relies on this order: even numbers are the ends of the diagonal that falls to the
    // right, and 1 and 2 are on the right side.
    return {PointF(left, top, 0), {right, top, 0}, {right, bottom, 0}, {left, bottom, 0}};
}

PaintTool::Handle PaintTool::GetSelectPaintPoint(float x, float y) const {
    constexpr float REACH = 6;
    Handle nearest;
    float least = REACH * REACH;
    for (int rect = 0; rect < static_cast<int>(rects_.size()); ++rect) {
        const std::array<PointF, 4> handles = GetPaintHandlePoint(rects_[rect]);
        for (int corner = 0; corner < 4; ++corner) {
            const float distance = (handles[corner] - PointF(x, y, 0)).Length2();
            // Squares are compared, which needs no root. At equal distance the later rectangle
            // wins, which is also the one that Draw paints on top.
            if (distance > least) continue;
            least = distance;
            nearest = {rect, corner};
        }
    }
    return nearest;
}

bool PaintTool::IsShiftHeld() {
    return engine::Input::GetKey(engine::keys::LeftShift) || engine::Input::GetKey(engine::keys::RightShift);
}

PaintTool::Mouse PaintTool::ReadMouse(const SurfaceBase& surface) {
    using engine::Input;
    const float scale = surface.GetScaleRatio() / 100;
    // The engine counts the mouse's y from the lower edge, the surfaces from the upper one.
    const float y = static_cast<float>(engine::Screen::Height()) - Input::MouseY();
    return {(Input::MouseX() - static_cast<float>(surface.GetX())) / scale, (y - static_cast<float>(surface.GetY())) / scale,
            Input::GetMouseButton(0), Input::GetMouseButtonDown(0), Input::GetMouseButtonDown(1)};
}

void PaintTool::Update(SurfaceBase& surface) {
    // Letting go of Shift ends a change, but the rectangles stay.
    if (!IsShiftHeld()) return Release();
    const float scale = surface.GetScaleRatio() / 100;
    Use(ReadMouse(surface), static_cast<float>(surface.GetWidth()) / scale, static_cast<float>(surface.GetHeight()) / scale);
}

void PaintTool::Use(const Mouse& mouse, float width, float height) {
    const PointF place(std::clamp(mouse.x, 0.0f, width), std::clamp(mouse.y, 0.0f, height), 0);
    if (mouse.wentDown) {
        // The search takes the mouse as it is and not the clamped place, because the handles of a
        // rectangle at the surface's edge lie one unit outside.
        const Handle handle = GetSelectPaintPoint(mouse.x, mouse.y);
        if (handle) return Grab(handle);
        // It starts with both corners in one place, and corner 1 then follows the mouse while the
        // button is held.
        rects_.push_back({place, place});
        current_ = static_cast<int>(rects_.size()) - 1;
        movingCorner_ = 1;
    } else if (mouse.rightWentDown) { // the one that is being changed goes, or else the newest
        // Erasing moves the later rectangles down by one, so current_ must be reset right after
        // it.
        if (!rects_.empty()) rects_.erase(current_ ? rects_.begin() + *current_ : rects_.end() - 1);
        Release();
    } else if (mouse.isHeld && current_) {
        rects_[*current_][movingCorner_] = place;
    } else {
        Release();
    }
}

// A rectangle keeps two opposite corners. They become those of the diagonal that ends in the handle; the other end stays.
void PaintTool::Grab(const Handle& handle) {
    Corners& corners = rects_[handle.rect];
    const Box rect = GetPaintRect(corners);
    const auto left = static_cast<float>(rect.x), top = static_cast<float>(rect.y);
    const auto right = static_cast<float>(rect.Right()), bottom = static_cast<float>(rect.Bottom());
    const bool isFalling = handle.corner % 2 == 0; // from the upper left to the lower right
    // The left end comes first, so corner 1 is the right end. Handle 3, the lower left, picks the
    // rising diagonal and moves corner 0, while the upper right stays. The corners also snap to
    // whole units here.
    corners = isFalling ? Corners{PointF(left, top, 0), {right, bottom, 0}} : Corners{PointF(left, bottom, 0), {right, top, 0}};
    const bool isRight = handle.corner == 1 || handle.corner == 2;
    movingCorner_ = isRight ? 1 : 0;
    current_ = handle.rect;
}

void PaintTool::Draw(Graphics& g, SurfaceBase& surface) const {
    if (rects_.empty()) return;
    const Mouse mouse = ReadMouse(surface);
    const Handle pointed = GetSelectPaintPoint(mouse.x, mouse.y);
    const float bottom = static_cast<float>(surface.GetHeight()) * 100 / surface.GetScaleRatio();
    g.PushFont(static_cast<int>(FONT_HEIGHT));
    for (int i = 0; i < static_cast<int>(rects_.size()); ++i) {
        const Box rect = GetPaintRect(rects_[i]);
        const auto x = static_cast<float>(rect.x), y = static_cast<float>(rect.y);
        const auto width = static_cast<float>(rect.width), height = static_cast<float>(rect.height);
        g.DrawRect2(x - 1, y - 1, width + 2, height + 2, Graphics::RED);
        // An empty current_ differs from every index, so with Shift held and nothing being changed
        // each rectangle shows its handles; during a change, the changed one hides its own.
        if (i != current_ && IsShiftHeld()) DrawHandles(g, i, pointed);
        // Above the rectangle if there is room, else at the top of the surface: a y of 20 puts the
        // label at 13, a y of 6 at 0.
        DrawLabel(g, std::to_string(rect.x) + "," + std::to_string(rect.y), x, y > FONT_HEIGHT ? y - FONT_HEIGHT - 1 : 0);
        const std::string size = std::to_string(rect.width) + "x" + std::to_string(rect.height);
        const float below = y + height + 1;
        // Ends at the right edge of the rectangle, and moves up into the surface when it would
        // pass the lower border.
        DrawLabel(g, size, x + width - g.StringWidthF(size), below + FONT_HEIGHT > bottom ? bottom - FONT_HEIGHT : below);
    }
    g.PopFont();
}

void PaintTool::DrawHandles(Graphics& g, int rect, const Handle& pointed) const {
    const int pink = Graphics::GetColorOfRGB(255, 150, 255);
    const std::array<PointF, 4> handles = GetPaintHandlePoint(rects_[rect]);
    for (int corner = 0; corner < 4; ++corner) {
        const PointF& handle = handles[corner];
        const bool isPointed = !current_ && pointed == Handle{rect, corner};
        g.FillRect(handle.X - 0.5f, handle.Y - 0.5f, 2, 2, isPointed ? Graphics::WHITE : pink);
    }
}

} // namespace lumistra
