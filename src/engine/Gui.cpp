/*
 * Turns text and textured rectangles into quads for the renderer, placed and clipped by the
 * innermost of a stack of groups. Callers count y downwards from the top while vertices count
 * upwards from the bottom, so drawing flips y against the target's height. Label collects its
 * glyphs in a GlyphRun, which hands them over in batches.
 */
#include "engine/Gui.h"

#include "core/Lasting.h"
#include "core/Utf8.h"
#include "engine/GlyphAtlas.h"
#include "engine/Renderer.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace lumistra::engine {

namespace {

constexpr int LARGEST_TEXT = 1000; // pixels

struct Group {
    float x = 0, y = 0; // of the corner from which positions count
    bool isClipped = false;
    Box clip{}; // target pixels from the upper left corner
};

// The first group covers everything and is never removed, so back() is valid even when no group is
// open.
std::vector<Group>& Groups() {
    static std::vector<Group>& groups = Lasting(new std::vector<Group>(1));
    return groups;
}

// The clip is flipped to count from below: on a target 100 high, a clip with y 10 and height 20
// gets y 100 - 30 = 70.
DrawState StateOf(Texture* texture, int targetHeight) {
    const Group& group = Groups().back();
    return {.texture = texture,
            .isClipped = group.isClipped,
            .clip = {group.clip.x, targetHeight - group.clip.Bottom(), group.clip.width, group.clip.height}};
}

// Halves go up, also below zero: 2.5 gives 3 and -2.5 gives -2.
int Round(float value) {
    return ToInt(std::floor(value + 0.5f));
}

const FontFace& FontOf(const TextStyle& style) {
    return style.font ? *style.font : *FontFace::Find("Fonts/default");
}

// Glyphs of one colour on their way to the renderer, many at once. The last ones go with Draw.
class GlyphRun {
public:
    explicit GlyphRun(const ColorF& color) : color_(ToPixel(color)) {}

    // x and y are the upper left corner of the character's em box.
    void Add(const FontFace& font, char32_t codePoint, int size, FontStyle style, int x, int y) {
        const GlyphAtlas::Glyph* glyph = atlas_.Get(font, codePoint, size, style);
        if (!glyph) {
            // Waiting glyphs point into the atlas, so they must be drawn before it is cleared. If
            // the second attempt fails too, the character is left out.
            Draw();
            atlas_.Clear();
            glyph = atlas_.Get(font, codePoint, size, style);
        }
        if (!glyph || glyph->width == 0) return;
        // Makes room when all places are taken, so a long text goes out in several batches.
        if (count_ == static_cast<int>(glyphs_.size())) Draw();
        glyphs_[count_++] = {glyph, x + glyph->left, y + glyph->top};
    }

    void Draw() {
        if (count_ == 0) return;
        const int targetHeight = Renderer::TargetHeight();
        Texture& texture = atlas_.GetTexture();
        const float texel = 1.0f / static_cast<float>(texture.Width()); // the atlas is square
        Vertex* corner = Renderer::Add(StateOf(&texture, targetHeight), 4 * count_);
        for (const Placed& placed : std::span(glyphs_).first(count_)) {
            const GlyphAtlas::Glyph& glyph = *placed.glyph;
            const float left = static_cast<float>(placed.x), right = static_cast<float>(placed.x + glyph.width);
            // On a target 100 high, a glyph at y 10 with height 12 reaches from 90 down to 78.
            const float top = static_cast<float>(targetHeight - placed.y), bottom = top - glyph.height;
            const float u0 = glyph.x * texel, u1 = (glyph.x + glyph.width) * texel;
            // v0 goes with the upper corners, since the atlas holds a glyph's top row at glyph.y.
            // DrawTexture has it the other way round.
            const float v0 = glyph.y * texel, v1 = (glyph.y + glyph.height) * texel;
            *corner++ = {left, top, 0, u0, v0, color_};
            *corner++ = {right, top, 0, u1, v0, color_};
            *corner++ = {right, bottom, 0, u1, v1, color_};
            *corner++ = {left, bottom, 0, u0, v1, color_};
        }
        count_ = 0;
    }

private:
    struct Placed {
        const GlyphAtlas::Glyph* glyph;
        int x, y;
    };

    GlyphAtlas& atlas_ = GlyphAtlas::The();
    const Pixel color_;
    std::array<Placed, 64> glyphs_;
    int count_ = 0;
};

} // namespace

void Gui::Label(float x, float y, std::string_view text, const TextStyle& style) {
    const int size = std::min(style.size, LARGEST_TEXT);
    if (size < 1) return;
    const FontFace& font = FontOf(style);
    const int left = Round(Groups().back().x + x);
    int top = Round(Groups().back().y + y);
    int pen = 0; // in thousandths of the size
    GlyphRun run(style.color);
    for (std::size_t position = 0; position < text.size();) {
        const char32_t c = utf8::Next(text, position);
        if (c == '\n') {
            pen = 0;
            top += size;
            continue;
        }
        // The pen itself is never rounded, only each position, so errors don't add up along a
        // line. With an EM of 1000 and size 12, a pen of 1550 gives (18600 + 500) / 1000 = 19.
        run.Add(font, c, size, style.style, left + (pen * size + FontFace::EM / 2) / FontFace::EM, top);
        pen += font.Width(c);
    }
    run.Draw();
}

// Sums in the font's own units and scales once at the end. The result is not rounded to whole
// pixels.
float Gui::TextWidth(std::string_view text, const TextStyle& style) {
    const FontFace& font = FontOf(style);
    long long widest = 0, width = 0;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t c = utf8::Next(text, position);
        width = c == '\n' ? 0 : width + font.Width(c);
        widest = std::max(widest, width);
    }
    return static_cast<float>(widest * style.size) / FontFace::EM;
}

float Gui::CharWidth(char32_t codePoint, const TextStyle& style) {
    return static_cast<float>(FontOf(style).Width(codePoint) * style.size) / FontFace::EM;
}

// Corners are not rounded to whole pixels as glyphs are. The upper ones take part.Bottom(),
// because part counts from below. Fill comes through here without a texture.
void Gui::DrawTexture(const BoxF& place, Ptr<Texture> texture, const BoxF& part, const ColorF& color, bool isBlended) {
    const int targetHeight = Renderer::TargetHeight();
    DrawState state = StateOf(texture.Get(), targetHeight);
    if (!isBlended) state.blend = Blend::Off;
    const float left = Groups().back().x + place.x, right = left + place.width;
    const float top = static_cast<float>(targetHeight) - Groups().back().y - place.y, bottom = top - place.height;
    const Pixel pixel = ToPixel(color);
    Vertex* const corner = Renderer::Add(state, 4);
    corner[0] = {left, top, 0, part.x, part.Bottom(), pixel};
    corner[1] = {right, top, 0, part.Right(), part.Bottom(), pixel};
    corner[2] = {right, bottom, 0, part.Right(), part.y, pixel};
    corner[3] = {left, bottom, 0, part.x, part.y, pixel};
}

void Gui::BeginGroup(const BoxF& place) {
    const Group& outer = Groups().back();
    Group group{.x = outer.x + place.x, .y = outer.y + place.y, .isClipped = true};
    // Edges are rounded, not sizes, so groups that touch share an edge: x 0.4 and width 10.3 give
    // left 0 and right 11, and a neighbour starting at 10.7 starts at 11 too.
    const int left = Round(group.x), top = Round(group.y);
    group.clip = {left, top, Round(group.x + place.width) - left, Round(group.y + place.height) - top};
    if (outer.isClipped) group.clip = group.clip.Intersection(outer.clip);
    // A negative size becomes an empty clip, and the group stays clipped.
    group.clip.width = std::max(group.clip.width, 0);
    group.clip.height = std::max(group.clip.height, 0);
    // This may move the stack's memory, so outer must not be used from here on.
    Groups().push_back(group);
}

void Gui::EndGroup() {
    // A surplus call does nothing, which keeps the first group in place.
    if (Groups().size() > 1) Groups().pop_back();
}
// The new group has its corner at 0, 0 and no clip, and groups opened inside it start from there.
// EndGroup closes it and brings back the group before.
void Gui::BeginTopGroup() {
    Groups().emplace_back();
}
void Gui::CloseGroups() {
    Groups().resize(1);
}

} // namespace lumistra::engine
