/*
 * Fills the atlas on demand. When Get finds no entry for a key, Add has the font draw the
 * character, Place finds it a spot in a row, and the pixels and the table entry are stored. Once
 * the table or the texture is full, new glyphs get a null pointer until Clear empties both the
 * rows and the table.
 */
#include "engine/GlyphAtlas.h"

#include "core/Lasting.h"
#include "engine/Renderer.h"
#include "engine/Screen.h"

#include <algorithm>
#include <cmath>

namespace lumistra::engine {

namespace {

// As large as the screen, since hardly a picture shows more different characters than fit on it.
int WantedSide() {
    constexpr int LEAST = 1024;
    // The side of a square with the screen's area: 1920 × 1080 gives 1440, while 1280 × 720 gives
    // 960 and is raised to 1024.
    const double screen = std::sqrt(static_cast<double>(Screen::Width()) * Screen::Height());
    return std::min(std::max(LEAST, static_cast<int>(screen)), Renderer::MaxTextureSize());
}

} // namespace

GlyphAtlas& GlyphAtlas::The() {
    static GlyphAtlas& atlas = Lasting(new GlyphAtlas);
    return atlas;
}

GlyphAtlas::GlyphAtlas() : texture_(WantedSide(), WantedSide()), glyphs_(ENTRIES) {}

void GlyphAtlas::Clear() {
    // Must come first, since what waits to be drawn still relies on the present places in the
    // texture.
    Renderer::Flush();
    std::ranges::fill(glyphs_, Glyph());
    rows_.clear();
    count_ = 0;
    if (const int side = WantedSide(); side != texture_.Width()) texture_.Resize(side, side);
}

Texture& GlyphAtlas::GetTexture() {
    if (texture_.GetBinding().name == 0) texture_.Upload();
    return texture_;
}

// Glyphs of one size share rows, so that a new text changes few rows of the texture.
bool GlyphAtlas::Place(Glyph& glyph, int size) {
    // At least the font size, so that low and tall characters fit the same rows: at size 20,
    // glyphs 11 and 15 high both take a row of 20.
    const int height = std::max<int>(glyph.height, size);
    const auto hasRoom = [&](const Row& row) { return row.height == height && row.used + glyph.width <= texture_.Width(); };
    auto row = std::ranges::find_if(rows_, hasRoom);
    if (row == rows_.end()) {
        // New rows are added at the end, so the last one is also the lowest.
        const int y = rows_.empty() ? 0 : rows_.back().y + rows_.back().height;
        if (y + height > texture_.Height() || glyph.width > texture_.Width()) return false;
        row = rows_.insert(row, {y, height, 0});
    }
    glyph.x = static_cast<std::int16_t>(row->used);
    glyph.y = static_cast<std::int16_t>(row->y);
    row->used += glyph.width;
    return true;
}

const GlyphAtlas::Glyph* GlyphAtlas::Add(std::uint64_t key, const FontFace& face, char32_t codePoint, int size, FontStyle style) {
    if (count_ >= MOST_GLYPHS) return nullptr;
    const GlyphShape shape = face.Draw(codePoint, size, style);
    Glyph glyph{.key = key,
                .left = static_cast<std::int16_t>(shape.left),
                .top = static_cast<std::int16_t>(shape.top),
                .width = static_cast<std::int16_t>(shape.width),
                .height = static_cast<std::int16_t>(shape.height)};
    // A shape without pixels needs no room but still gets an entry, which saves drawing it again.
    if (shape.width > 0) {
        if (!Place(glyph, size)) return nullptr;
        for (int y = 0; y < shape.height; ++y) {
            Pixel* const row = &texture_.At(glyph.x, glyph.y + y);
            // Copied now, because the coverage is valid only until the face draws again.
            for (int x = 0; x < shape.width; ++x) row[x] = {255, 255, 255, shape.coverage[y * shape.stride + x]};
        }
        texture_.Apply({glyph.x, glyph.y, glyph.width, glyph.height});
    }
    ++count_;
    // The limit on the count keeps free entries in the table, without which Find might not end.
    return &(glyphs_[Find(key)] = glyph);
}

} // namespace lumistra::engine
