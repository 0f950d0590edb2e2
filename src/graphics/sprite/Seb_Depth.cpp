// Frames cut into slices, which are drawn at depths of their own.

#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"

#include <algorithm>

namespace lumistra {

namespace {

// Marks divide the layers of a frame: MakeSlices ends a slice at a mark and begins the next one
// behind it.
bool IsMark(const Sprite& sprite) {
    return sprite.TexId == Sprite::TEXID_HIDERECT || sprite.TexId == Sprite::TEXID_HIDELINE;
}

// The slice that begins behind a mark.
DepthInfo Open(const Seb& seb, const Sprite& mark, int scale, int defaultDepth, int ignoreDepth) {
    DepthInfo slice{.seb_ = &seb, .depth = defaultDepth * scale, .scale = scale};
    if (mark.TexId == Sprite::TEXID_HIDELINE) {
        slice.CreateDepthLines(mark, scale);
        const auto top = [](const DepthInfo::Line& line) { return std::min(line.y1, line.y2); };
        // The lines are already scaled, so their topmost end is taken as it is. Without lines the
        // default depth stays.
        if (!slice.depthLines.empty()) slice.depth = top(std::ranges::min(slice.depthLines, {}, top));
        return slice;
    }
    const int depth = mark.H == 1 ? mark.Y : mark.H; // a flat mark tells the depth by its place, a higher one by its height
    // A mark with the depth to ignore still begins a slice, but leaves it at the default depth.
    // Otherwise a mark with Y 40 and H 1 gives 40, and one with H 25 gives 25, each times the
    // scale.
    if (depth != ignoreDepth) {
        slice.depth = depth * scale;
        slice.isDefaultDepth = false;
    }
    // The middle of the mark's bottom row is the point that MeasureDepth hands to DepthMethod.
    slice.x = mark.X + mark.W / 2;
    slice.y = mark.Y + mark.H - 1;
    return slice;
}

// DepthMethod must be set; callers test it first.
float MeasureDepth(const PointF& place, const DepthInfo& slice) {
    return Seb::DepthMethod(place.X + static_cast<float>(slice.x), place.Y + static_cast<float>(slice.y));
}

} // namespace

// Makes up to two lines from the mark's place, one along U and V, one along W and H. Only heights
// are scaled: X 10, Y 20, W 8, H 4 and a scale of 2 give a line from (10, 40) to (18, 48).
void DepthInfo::CreateDepthLines(const Sprite& mark, int byScale) {
    depthLines.clear();
    for (const auto& [width, height] : {std::pair(mark.U, mark.V), std::pair(mark.W, mark.H)}) {
        if (width == 0 && height == 0) continue;
        depthLines.push_back({mark.X, mark.Y * byScale, mark.X + width, (mark.Y + height) * byScale});
    }
}

// The slices of a frame stay as the first call made them; only the scale of their depths may change. They lie as in the frame
// that its number does not mirror.
std::span<const DepthInfo> Seb::GetDepthInfo(int frame, int scale, int defaultDepth, int ignoreDepth) {
    frame %= FLIP;
    // The remainder of a negative number is not positive, so the test for negative frames is still
    // needed after the division.
    if (frame < 0 || frame >= GetMaxFrame()) return {};
    const auto [slices, isNew] = depthInfoList_.try_emplace(frame);
    if (isNew) slices->second = MakeSlices(frame, scale, defaultDepth == NO_DEPTH ? defaultDepth_ : defaultDepth, ignoreDepth);
    for (DepthInfo& slice : slices->second) {
        // Depths are multiples of their scale, so going back to scale 1 loses nothing: 80 at scale
        // 2 becomes 120 at scale 3.
        if (slice.scale != scale) slice.depth = Div(slice.depth, slice.scale) * scale;
        slice.scale = scale;
    }
    return slices->second;
}

std::vector<DepthInfo> Seb::MakeSlices(int frame, int scale, int defaultDepth, int ignoreDepth) const {
    std::vector<DepthInfo> slices;
    DepthInfo slice{.seb_ = this, .depth = defaultDepth * scale, .scale = scale};
    // Drops slices without layers, as between two marks in a row.
    const auto close = [&](int end) {
        slice.length = end - slice.start;
        if (slice.length > 0) slices.push_back(slice);
    };
    for (int layer = 0; layer < GetLayersNum(); ++layer) {
        const Sprite sprite = GetSprite(frame, layer);
        if (IsMark(sprite)) {
            close(layer);
            slice = Open(*this, sprite, scale, defaultDepth, ignoreDepth);
            slice.start = layer + 1;
        } else if (sprite.IsPicture() || sprite.IsShape()) {
            slice.bound = Union(slice.bound, {sprite.X, sprite.Y, sprite.W, sprite.H});
        } else if (layer == slice.start) {
            // Empty layers at the beginning of a slice are left out; later ones stay, as a slice
            // is one unbroken run. Picture, mark, empty layer, picture give two slices of one
            // layer, starting at 0 and 3.
            ++slice.start;
        }
    }
    close(GetLayersNum());
    return slices;
}

void Seb::RenderAnchor(Graphics& g, const PointF& place, float depth, int anchor) {
    // Must come before currentFrame_ is read, since it may set it back to 0.
    PushThisFrameRender();
    RenderAnchor(g, place, depth, currentFrame_, ALL, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& place, Depth depth, int frame, int layer, int anchor) {
    const auto draw = [&](int drawn) {
        if (anchor == 0)
            Draw(g, place.X, place.Y - place.H, frame, drawn);
        else
            DrawAnchor(g, place.X, place.Y - place.H, frame, drawn, anchor);
    };
    const float base = depth.value_or(place.Y);
    if (layer != ALL) {
        g.SetDepth(base);
        return draw(layer);
    }
    // Shifts the measured depths so that the place itself would get the given one: if it measures
    // 30 and 50 is given, 20 is added to each slice.
    const float offset = depth && DepthMethod ? base - DepthMethod(place.X, place.Y) : 0; // of all slices
    for (const DepthInfo& slice : GetDepthInfo(frame, 1)) {
        g.SetDepth(DepthMethod ? offset + MeasureDepth(place, slice) : base + static_cast<float>(slice.depth));
        for (int drawn = slice.start; drawn <= slice.GetLast(); ++drawn) draw(drawn);
    }
}

// Where a map gives the depths, the given one does not count here.
void Seb::Render(Graphics& g, const PointF& place, float depth, int frame, const DepthInfo& slice) const {
    // The slice must come from the same frame, as its layer numbers are used unchecked.
    g.SetDepth(DepthMethod ? MeasureDepth(place, slice) : depth + static_cast<float>(slice.depth));
    for (int layer = slice.start; layer <= slice.GetLast(); ++layer) Draw(g, place.X, place.Y - place.H, frame, layer);
}

} // namespace lumistra
