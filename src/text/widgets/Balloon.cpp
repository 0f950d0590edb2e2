/*
 * Lays out one line of text in a tiled frame above a point, limits it by a clip and masks, and
 * draws it. Outside GUI mode Draw only hands the balloon to the Graphics to record. In GUI mode it
 * sets up scale, origin and font, LayOut turns the measured text width into an area, and GetBounds
 * decides how much of that may show. These steps count from the point of the tail, so the frame
 * lies at negative y. Clip and masks are kept in the coordinates of the picture until Map brings
 * them over.
 */
#include "text/widgets/Balloon.h"

#include "app/ResourceManager.h"
#include "app/Vuvevuvu.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "native/ZelunPlugin.h"
#include "text/language/Language.h"
#include "text/richtext/TextLayout.h"

#include <algorithm>

namespace lumistra {

namespace {

// The frame has the corners of nine pieces, row by row.
enum Pieces { LEFT_TOP, TOP, RIGHT_TOP, LEFT, MIDDLE, RIGHT, LEFT_BOTTOM, BOTTOM, RIGHT_BOTTOM, TAIL };
// DrawText centres the font in a line of this height, whatever size PushFittingFont chose.
constexpr int TEXT_HEIGHT = 9;

} // namespace

// The animation of the frame and the sizes of its corners; nothing without one.
class Balloon::Frames {
public:
    // An animation set by the caller wins over that of the library. Heights are read from the left
    // corners and widths from the top ones, so the remaining corners have to match these.
    explicit Frames(const Ref<lumistra::Seb>& own)
        : seb(own ? own : R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::BALLOON)) {
        // The sizes stay 0 then: LayOut still finds a place for the text, and DrawFrame draws
        // nothing.
        if (!seb) return;
        left = seb->GetBRect(LEFT_TOP).Width;
        right = seb->GetBRect(RIGHT_TOP).Width;
        top = seb->GetBRect(LEFT_TOP).Height;
        bottom = seb->GetBRect(LEFT_BOTTOM).Height;
    }

    const Ref<const lumistra::Seb> seb;
    int left = 0, right = 0, top = 0, bottom = 0;
};

Balloon::Balloon(std::string_view text, int color) : TextColor(color) {
    SetText(text);
}

void Balloon::SetText(std::string_view text) {
    text_ = Language::TranslateText(text);
}
void Balloon::SetShadow(bool show, int color) {
    isShadow_ = show;
    shadowColor_ = color;
}

// The sides are emptied because DrawSides would otherwise go on drawing earlier animations into
// spaces that were not measured for them.
void Balloon::SetSpace(int left, int right, int top, int bottom, BalloonRender render) {
    leftSpace_ = left;
    rightSpace_ = right;
    topSpace_ = top;
    bottomSpace_ = bottom;
    leftSide_ = rightSide_ = {};
    render_ = std::move(render);
}
void Balloon::SetSpace(Side left, Side right, int top, int bottom, BalloonRender render) {
    // The extra pixel keeps the sprite off the text: one that is 12 wide reserves 13, a missing
    // one 0.
    const auto width = [](const Side& side) { return side.seb ? side.seb->GetBRect(side.frame).Width + 1 : 0; };
    SetSpace(width(left), width(right), top, bottom, std::move(render));
    // Stored only after the call above, which empties both sides, and after their widths were
    // taken, since the move gives the animations away.
    leftSide_ = std::move(left);
    rightSide_ = std::move(right);
}

void Balloon::Draw(Graphics& g, float x, float y, const engine::Matrix4& placement) {
    if (!g.IsRenderGUIMode()) {
        // Frame advances only if the recording reports success.
        if (g.RecordBalloon(*this, x, y)) ++Frame;
        return;
    }
    SetText(text_); // one that is still Japanese may need another language by now
    g.PushMatrix(Matrix::Scale(Scale * scale2_, Scale * scale2_));
    g.BeginLocalCoordination(x, y);
    // The font must be pushed before TextWidth measures with it, and it stays until the text is
    // drawn.
    PushFittingFont(g);

    const Frames frames(Seb);
    const Layout layout = LayOut(frames, ToInt(TextWidth(g) + 0.01f));
    const RectangleF& area = layout.area;
    // With a tail the balloon reaches down to its point at y 0, so a mask over the tail alone
    // counts too.
    const Bounds bounds = GetBounds({area.left, area.top, area.right, isTail_ ? 0 : area.bottom}, x, y, placement);
    if (!bounds.isHidden) {
        // The outer rectangle is the clip, so that pictures may stick out beside the frame.
        g.PushClip(bounds.outer.left, bounds.outer.top, bounds.outer.Width(), bounds.outer.Height());
        DrawFrame(g, frames, area);
        DrawText(g, layout.left.right, layout.textTop);
        DrawSides(g, layout);
        g.PopClip();
    }
    // A hidden balloon comes through here as well, so the stacks stay balanced and Frame keeps
    // counting.
    g.PopFont();
    g.EndLocalCoordination();
    g.PopMatrix();
    ++Frame;
}

Balloon::Layout Balloon::LayOut(const Frames& frames, int textWidth) const {
    constexpr int ABOVE_POINT = 2, TEXT_TOP = 4;
    constexpr int TEXT_OVERLAP = 3, SIDE_OVERLAP_TOP = 4, SIDE_OVERLAP_BOTTOM = 5; // with the edges of the frame
    // The text overlaps the frame by at least 3 pixels in all, and the width between the corners
    // is kept even. A text 40 wide gives (40 - 3) & ~1 = 36; one of 4 or less gives 0.
    const int inner = std::max((textWidth - TEXT_OVERLAP) & ~1, 0);
    const int width = inner + frames.left + frames.right + leftSpace_ + rightSpace_;
    // The text adds nothing to the height; the corners and the spaces above and below alone decide
    // it.
    const int height = frames.top + frames.bottom + topSpace_ + bottomSpace_;
    const int left = -(width / 2) - 1, right = left + width, top = -height - ABOVE_POINT;

    // The overlap is shared by both ends. With 36 between corners 6 wide and no spaces, the area
    // runs from -25 to 23, the overhang is 2, and the text fills -21 to 19, which is its 40
    // pixels.
    const float overhang = static_cast<float>(textWidth - inner) / 2;
    const float leftSide = static_cast<float>(left + frames.left) - overhang,
                rightSide = static_cast<float>(right - frames.right - rightSpace_) + overhang;
    const auto sideTop = static_cast<float>(top + frames.top - SIDE_OVERLAP_TOP),
               sideBottom = static_cast<float>(SIDE_OVERLAP_BOTTOM - ABOVE_POINT - frames.bottom);
    return {.area = Rectangle(left, top, right, -ABOVE_POINT),
            .textTop = static_cast<float>(top + TEXT_TOP + topSpace_),
            .left = {leftSide, sideTop, leftSide + static_cast<float>(leftSpace_), sideBottom},
            .right = {rightSide, sideTop, rightSide + static_cast<float>(rightSpace_), sideBottom}};
}

float Balloon::TextWidth(const Graphics& g) const {
    return HasTags() ? g.GetFont().StringWidthF2(text_) : g.GetFont().StringWidthF(text_);
}

// Letters shrink until the text fits, but stay readable.
void Balloon::PushFittingFont(Graphics& g) const {
    constexpr int SMALLEST = 5;
    int size = FontSize;
    g.PushFont(size);
    // Each try replaces the font instead of stacking another, so exactly one is left for Draw to
    // pop. At the smallest size the loop ends even if the text is still too wide.
    while (WidthMax > 0 && size > SMALLEST && TextWidth(g) > static_cast<float>(WidthMax) * Scale * scale2_) {
        g.PopFont();
        g.PushFont(--size);
    }
}

Balloon::Bounds Balloon::GetBounds(const RectangleF& balloon, float x, float y, const engine::Matrix4& placement) const {
    constexpr float ROOM_BESIDE = 200; // for pictures at its sides
    const float beside = ROOM_BESIDE * Scale;
    RectangleF inner = balloon;
    RectangleF outer = {inner.left - beside, inner.top - beside, inner.right + beside, inner.bottom + beside};
    if (clip_) {
        const RectangleF clip = Map(*clip_, x, y, placement);
        outer.right = std::min(outer.right, clip.right);
        outer.bottom = std::min(outer.bottom, clip.bottom);
        // Left and top are capped by right and bottom, so a clip that misses the balloon leaves an
        // empty rectangle, not a negative size.
        outer.left = std::min(std::max(outer.left, clip.left), outer.right);
        outer.top = std::min(std::max(outer.top, clip.top), outer.bottom);
        inner = {std::max(inner.left, outer.left), std::max(inner.top, outer.top), std::min(inner.right, outer.right),
                 std::min(inner.bottom, outer.bottom)};
    }
    Bounds bounds{inner, outer};
    // Masks come after the clip and one after another, so each is judged against what is still
    // left of the balloon.
    for (const RectangleF& mask : maskList_) CutAt(Map(mask, x, y, placement), bounds);
    return bounds;
}

// From the coordinates of the picture to those around the tail's point.
RectangleF Balloon::Map(const RectangleF& area, float x, float y, const engine::Matrix4& placement) const {
    const auto map = [&](int row, float px, float py, float anchor) {
        // The third column is skipped because the areas lie flat at z 0. With an anchor of 200,
        // scale2_ 2 and Scale 1, a mapped edge at 120 ends up at 120 - 200 / 2 = 20.
        const float mapped = placement[row * 4] * px + placement[row * 4 + 1] * py + placement[row * 4 + 3];
        return (mapped - anchor / scale2_) / Scale;
    };
    // Only two opposite corners are mapped, which is enough for a placement that moves or
    // enlarges, but not for one that turns.
    return {map(0, area.left, area.top, x), map(1, area.left, area.top, y), map(0, area.right, area.bottom, x),
            map(1, area.right, area.bottom, y)};
}

// A mask over one whole side cuts the balloon there; any other one over it hides it. One beside it limits what is drawn there.
//     over the upper half            the lower half shows
//     over a corner or the middle    nothing shows
//     50 pixels left of it           what is drawn beside the balloon ends at the mask
void Balloon::CutAt(const RectangleF& mask, Bounds& bounds) {
    auto& [inner, outer, isHidden] = bounds;
    // The comparisons are strict: a mask that just touches an edge counts as lying over the
    // balloon, not beside it.
    const bool isLeft = mask.right < inner.left, isRight = inner.right < mask.left, isAbove = mask.bottom < inner.top,
               isBelow = inner.bottom < mask.top;
    if (const int directions = isLeft + isRight + isAbove + isBelow; directions > 0) {
        // Off a corner the mask is in line with no side, so it limits nothing.
        const bool isOffCorner = directions > 1;
        if (isOffCorner) return;
        if (isLeft) outer.left = std::max(outer.left, mask.right);
        if (isAbove) outer.top = std::max(outer.top, mask.bottom);
        if (isBelow) outer.bottom = std::min(outer.bottom, mask.top);
        if (isRight) outer.right = std::min(outer.right, mask.left);
        return;
    }
    const auto covers = [](float from, float to, float edge) { return from <= edge && edge <= to; };
    const bool left = covers(mask.left, mask.right, inner.left), right = covers(mask.left, mask.right, inner.right),
               top = covers(mask.top, mask.bottom, inner.top), bottom = covers(mask.top, mask.bottom, inner.bottom);
    // For a balloon from 0 to 100 across and -30 to 0 down, a mask from -10 to 110 and -40 to -20
    // covers the left, right and top edges. That makes 3, and the top moves to -20. A mask over
    // all four edges makes 4 and hides the balloon.
    const bool coversWholeSide = left + right + top + bottom == 3; // the side itself, and the ends of both beside it
    if (!coversWholeSide)
        isHidden = true;
    else if (!bottom)
        inner.top = outer.top = mask.bottom; // it lies over the top
    else if (!top)
        inner.bottom = outer.bottom = mask.top;
    else if (!left)
        inner.right = outer.right = mask.left;
    else
        inner.left = outer.left = mask.right;
}

void Balloon::DrawFrame(Graphics& g, const Frames& frames, const RectangleF& area) const {
    if (!frames.seb) return;
    const lumistra::Seb& seb = *frames.seb;
    // These are the inner edges of the corners; the pieces between them are tiled to fill whatever
    // width and height remain.
    const float middle = area.left + static_cast<float>(frames.left), row = area.top + static_cast<float>(frames.top),
                right = area.right - static_cast<float>(frames.right), bottom = area.bottom - static_cast<float>(frames.bottom);
    const int width = ToInt(right - middle), height = ToInt(bottom - row);
    seb.Draw(g, area.left, area.top, LEFT_TOP, lumistra::Seb::ALL);
    DrawRepeat(g, middle, area.top, width, -1, seb, TOP);
    seb.Draw(g, right, area.top, RIGHT_TOP, lumistra::Seb::ALL);
    DrawRepeat(g, area.left, row, -1, height, seb, LEFT);
    DrawRepeat(g, middle, row, width, height, seb, MIDDLE);
    DrawRepeat(g, right, row, -1, height, seb, RIGHT);
    seb.Draw(g, area.left, bottom, LEFT_BOTTOM, lumistra::Seb::ALL);
    DrawRepeat(g, middle, bottom, width, -1, seb, BOTTOM);
    seb.Draw(g, right, bottom, RIGHT_BOTTOM, lumistra::Seb::ALL);
    constexpr float TAIL_X = -5, TAIL_Y = -6; // from the point at which it points
    // Drawn last, so that it lies over the bottom edge.
    if (isTail_) seb.Draw(g, TAIL_X, TAIL_Y, TAIL, lumistra::Seb::ALL);
}

void Balloon::DrawText(Graphics& g, float x, float y) const {
    // A font 7 high moves down by (9 - 7) / 2 = 1, and one higher than the line moves up.
    y += static_cast<float>(TEXT_HEIGHT - g.GetFont().GetHeight()) / 2;
    const auto draw = [&](const std::string& text, float lowering, int color) {
        if (HasTags())
            TextLayout::Draw(g, text, x, y + lowering, color, Graphics::ANCHOR_LEFT_TOP);
        else
            g.DrawString(text, x, y + lowering, Graphics::ANCHOR_LEFT_TOP, color);
    };
    if (isShadow_) {
        // The setting is shared by all text layouts, so it is put back after the shadow. Colour
        // tags are removed as they would override the shadow's colour.
        const bool showsPictures = TextLayout::IsPictographVisible();
        TextLayout::SetPictographVisible(false);
        const std::string plain = TextLayout::RemoveColorTag(text_);
        draw(plain, 0.5f, shadowColor_);
        // The second, closer pass fills out the shadow, at the price of one more text draw.
        if (!ZelunPlugin::IsWeakDrawDevice()) draw(plain, 0.25f, shadowColor_);
        TextLayout::SetPictographVisible(showsPictures);
    }
    draw(text_, 0, TextColor);
}

void Balloon::DrawSides(Graphics& g, const Layout& layout) const {
    const auto draw = [&](const Side& side, float x) {
        if (!side.seb) return;
        const Rect rect = side.seb->GetBRect(side.frame);
        // Taking off the rectangle's own position puts the visible part of the sprite at x. It is
        // centred on the font's height: 13 high beside a font of 9, it starts 2 above the text.
        side.seb->Draw(g, x - static_cast<float>(rect.X),
                       layout.textTop - static_cast<float>(rect.Y) +
                           static_cast<float>(g.GetFont().GetHeight() - rect.Height) / 2,
                       side.frame, lumistra::Seb::ALL);
    };
    draw(leftSide_, layout.left.left);
    // On this side the spare pixel from SetSpace comes first, between text and sprite.
    draw(rightSide_, layout.right.left + 1);
    if (render_) render_(g, layout.textTop, layout.left, layout.right, Frame);
}

// From x and y on, wherever the sprite itself lies in its frame. Seb::DrawRepeat moves by that place.
void Balloon::DrawRepeat(Graphics& g, float x, float y, int width, int height, const lumistra::Seb& seb, int frame) {
    const Sprite sprite = seb.GetSprite(frame, 0);
    const Ptr<Image> image = sprite.IsPicture() ? seb.GetImage(sprite.TexId) : nullptr;
    // A sprite without size has to stop here, since the loops below advance by its width and
    // height and would never end.
    if (!image || sprite.W <= 0 || sprite.H <= 0) return;
    if (width == -1) width = sprite.W;
    if (height == -1) height = sprite.H;
    for (int top = 0; top < height; top += sprite.H) {
        // The last row and column are cropped, not squeezed: a width of 25 with a sprite of 10
        // gives 10, 10 and 5.
        const int h = std::min(sprite.H, height - top);
        for (int left = 0; left < width; left += sprite.W) {
            const int w = std::min(sprite.W, width - left);
            g.DrawImage(image, x + static_cast<float>(left), y + static_cast<float>(top), sprite.U, sprite.V, w, h);
        }
    }
}

} // namespace lumistra
