/*
 * Draws small rectangles and reads them back to check blending, copying, clipping, depth, stencil,
 * the matrix and the joining of draw calls. A DrawState says how a rectangle is drawn, and a
 * TargetScope sends the drawing into a texture of its own. Renderer keeps its matrix, depth range
 * and marks between calls, so a test sets or clears them where its result depends on them.
 * Expected colours are worked out beside the drawing instead of being stored as pictures.
 */
#include "tests/engine/DrawingTest.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace lumistra::engine {
namespace {

using RendererTest = DrawingTest;

constexpr Pixel WHITE{255, 255, 255, 255}, RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, BLUE{0, 0, 255, 255}, NONE{0, 0, 0, 0};

// Every pixel another colour, so that a shift by one shows.
Ref<Texture> Pattern(int width, int height) {
    auto texture = New<Texture>(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The casts wrap at 256, but 7 and 11 are odd, so red differs in up to 256 columns and
            // green in up to 256 rows.
            texture->At(x, y) = {std::uint8_t(x * 7), std::uint8_t(y * 11), std::uint8_t(x * y), 255};
        }
    }
    texture->Apply();
    return texture;
}

TEST_F(RendererTest, BlendsColorAndAlphaByTheirOwnRules) {
    // Source and target colour s, d and alpha a, b, from 0 to 1.
    using Rule = std::function<float(float, float, float)>;
    const auto colorMix = [](float s, float d, float a) { return s * a + d * (1 - a); };
    // With a = b = 0.6 this gives 0.6 + 0.6 * 0.4 = 0.84.
    const auto alphaGrows = [](float a, float b, float) { return a + b * (1 - a); };
    // Add and the subtracting blends treat alpha in their own way. For a = b = 0.6, Add gives 0.36
    // + 0.6 = 0.96, Subtract 0.6 - 0.36 = 0.24, and SubtractMix 0.24 - 0.6, which is cut to 0.
    // Darken uses the alpha of the source and ignores its colour.
    const struct {
        Blend blend;
        Rule color, alpha;
    } rules[] = {
        {Blend::Off, [](float s, float, float) { return s; }, [](float a, float, float) { return a; }},
        {Blend::Alpha, colorMix, alphaGrows},
        {Blend::Add, [](float s, float d, float a) { return s * a + d; }, [](float a, float b, float) { return a * a + b; }},
        {Blend::Darken, [](float, float d, float a) { return d * (1 - a); }, alphaGrows},
        {Blend::Subtract, [](float s, float d, float a) { return d - s * a; }, [](float a, float b, float) { return b - a * a; }},
        {Blend::SubtractMix, [](float s, float d, float a) { return d - s * a; },
         [](float a, float b, float) { return b * (1 - a) - a; }},
    };
    RenderTexture target(4, 4);
    const TargetScope scope(&target);
    for (const auto& rule : rules) {
        for (const float alpha : {0.0f, 0.2f, 0.6f, 1.0f}) {
            // These are whole levels, 204, 102, 51 and 153, so the cleared colour brings no
            // rounding error. The source below has red and blue the other way round, which covers
            // rising, equal and falling values.
            const ColorF under{0.8f, 0.4f, 0.2f, 0.6f};
            Renderer::ClearColor(under);
            const Pixel over{51, 102, 204, std::uint8_t(std::lround(alpha * 255))};
            DrawState state;
            state.blend = rule.blend;
            Draw(state, {0, 0, 4, 4}, {0, 0, 1, 1}, over);
            const Pixel found = PixelAt(2, 2);
            const auto expect = [&](float value, int level) {
                // The target cannot hold values outside 0 to 1, so the rule is cut in the same
                // way. Blending may round by one level, and the 0.01 leaves room for the float
                // arithmetic.
                EXPECT_NEAR(std::clamp(value, 0.0f, 1.0f) * 255, level, 1.01)
                    << "blend " << int(rule.blend) << ", alpha " << alpha;
            };
            // Blend::Alpha with alpha 0.6 gives 0.2 * 0.6 + 0.8 * 0.4 = 0.44, a level of about
            // 112.
            expect(rule.color(0.2f, under.r, alpha), found.r);
            expect(rule.color(0.4f, under.g, alpha), found.g);
            expect(rule.color(0.8f, under.b, alpha), found.b);
            expect(rule.alpha(alpha, under.a, alpha), found.a);
        }
    }
}

TEST_F(RendererTest, CopiesPixelsExactly) {
    const struct { int width, height, x, y; } cases[] = {{1, 1, 0, 0}, {13, 7, 3, 5}, {31, 33, 1, 2}, {63, 101, 26, 58}};
    for (const auto& c : cases) {
        const Ref<Texture> texture = Pattern(c.width, c.height);
        DrawState state;
        state.texture = texture.Get();
        // Source and destination have the same size, so each texel must land on exactly one pixel,
        // also at odd sizes and places.
        Draw(state, {c.x, c.y, c.width, c.height}, {0, 0, c.width, c.height});
        EXPECT_EQ(Renderer::Read({c.x, c.y, c.width, c.height}), texture->Pixels()) << c.width << " x " << c.height;
    }
    // The last rectangle begins at x = 26, and none of the others reaches y = 100, so this pixel
    // must be untouched.
    EXPECT_EQ(PixelAt(25, 100), (Pixel{0, 0, 0, 255})) << "the cleared picture beside them";
}

TEST_F(RendererTest, DrawsOnlyIntoTheAreaOfItsTarget) {
    RenderTexture target(8, 8);
    const TargetScope scope(&target, {2, 2, 4, 4});
    // Clearing ignores the area: the pixels outside it are expected to be white too.
    Renderer::ClearColor({1, 1, 1, 1});
    DrawState state;
    // The coordinates stay those of the whole target and do not start at the area, so of the rows
    // 0 to 2 just row 2 shows.
    Draw(state, {0, 0, 8, 3}, {0, 0, 1, 1}, {255, 0, 0, 255});
    state.isClipped = true;
    // Clip and area both apply: the clip begins at x = 4 and the area ends before 6, which leaves
    // two columns of blue.
    state.clip = {4, 0, 4, 8};
    Draw(state, {0, 0, 8, 8}, {0, 0, 1, 1}, {0, 0, 255, 255});
    for (int y = 0; y < 8; ++y) {
        for (int x = 0; x < 8; ++x) {
            const bool isInside = x >= 2 && x < 6 && y >= 2 && y < 6;
            const Pixel expected = isInside && x >= 4   ? Pixel{0, 0, 255, 255}
                                   : isInside && y == 2 ? Pixel{255, 0, 0, 255}
                                                        : Pixel{255, 255, 255, 255};
            EXPECT_EQ(PixelAt(x, y), expected) << x << ", " << y;
        }
    }
}

// The world is painted in steps of 0.1575 in a range of 1.5 million, and each step has to cover the one before, whichever of
// the two is drawn first.
TEST_F(RendererTest, DepthTellsTheSmallestStepsApart) {
    constexpr int STEPS = 2000;
    constexpr float STEP = 0.1575f;
    for (const float start : {1498976.0f, 750000.0f, 1000.0f}) {
        for (const bool isNearestFirst : {false, true}) {
            // One pixel wider than the number of steps, since the last rectangle starts at 1999
            // and is two wide.
            RenderTexture target(STEPS + 1, 1);
            const TargetScope scope(&target);
            Renderer::SetDepthRange(0, 1500000);
            std::vector<float> depths(STEPS);
            float depth = start;
            // Subtracted one after the other in float. Near 1.5 million neighbouring floats are
            // 0.125 apart, so a step of 0.1575 really becomes 0.125 there, the smallest possible.
            for (float& z : depths) z = depth -= STEP;
            DrawState state;
            state.depth = Depth::TestAndWrite;
            for (int i = 0; i < STEPS; ++i) {
                const int step = isNearestFirst ? STEPS - 1 - i : i;
                // Each rectangle overlaps the next by a pixel. Pixel x is covered by steps x - 1
                // and x, and the nearer one, x, has to win. The colour carries the number of the
                // step: 1500 is 220 in red and 5 in green.
                Draw(state, {step, 0, 2, 1}, {0, 0, 1, 1}, {std::uint8_t(step), std::uint8_t(step >> 8), 0, 255}, depths[step]);
            }
            const Array<Pixel> row = Renderer::Read({0, 0, STEPS, 1});
            int wrong = 0;
            // Counts the pixels that do not show their own step, so a failure prints one number
            // instead of thousands of lines.
            for (int x = 0; x < STEPS; ++x) wrong += row[x].r + row[x].g * 256 != x;
            EXPECT_EQ(wrong, 0) << "from " << start << (isNearestFirst ? ", nearest first" : "");
        }
    }
}

TEST_F(RendererTest, DrawsAtBothEndsOfTheDepthRange) {
    // The first range runs downwards: the nearest end need not be the smaller number.
    const struct { float nearest, farthest; } ranges[] = {{0, -100}, {0, 1500000}, {-30000, 1500000}};
    for (const auto& range : ranges) {
        Renderer::SetDepthRange(range.nearest, range.farthest);
        DrawState state;
        state.depth = Depth::TestAndWrite;
        // The depths of the previous range would otherwise decide about this one.
        Renderer::ClearDepth();
        // The farthest end is as deep as the cleared buffer and still has to pass the test, or a
        // background at that depth would be lost.
        Draw(state, {0, 0, 9, 9}, {0, 0, 1, 1}, RED, range.farthest);
        EXPECT_EQ(PixelAt(4, 4), RED);
        Draw(state, {0, 0, 9, 9}, {0, 0, 1, 1}, GREEN, range.nearest);
        EXPECT_EQ(PixelAt(4, 4), GREEN);
        // Drawn again behind the green one, so it must stay hidden.
        Draw(state, {0, 0, 9, 9}, {0, 0, 1, 1}, BLUE, range.farthest);
        EXPECT_EQ(PixelAt(4, 4), GREEN);
    }
}

TEST_F(RendererTest, DropsAndChangesPixelsByTheState) {
    Texture texture(3, 1);
    texture.At(0, 0) = {90, 60, 30, 255};
    texture.At(1, 0) = {90, 60, 30, 128};
    texture.At(2, 0) = NONE;
    texture.Apply();
    DrawState plain;
    plain.texture = &texture;
    // Without blending, the values of a pixel arrive as they are, alpha included.
    plain.blend = Blend::Off;
    RenderTexture target(3, 1);
    const TargetScope scope(&target);
    const auto drawn = [&](const std::function<void(DrawState&)>& change, Pixel color = WHITE) {
        // Each change works on a fresh copy, so no setting carries over to the next check.
        DrawState state = plain;
        change(state);
        // On blue, a dropped pixel stays BLUE, while a drawn transparent one becomes NONE.
        Renderer::ClearColor({0, 0, 1, 1});
        Draw(state, {0, 0, 3, 1}, {0, 0, 3, 1}, color);
        return Renderer::Read({0, 0, 3, 1});
    };
    using Row = Array<Pixel>;
    const Pixel opaque = texture.At(0, 0), half = texture.At(1, 0);
    EXPECT_EQ(drawn([](DrawState& s) { s.alphaMin = 0.01f; }), (Row{opaque, half, BLUE}));
    // The alpha 128 is about 0.5, so this limit leaves just the opaque texel.
    EXPECT_EQ(drawn([](DrawState& s) { s.alphaMin = 0.99f; }), (Row{opaque, BLUE, BLUE}));
    // The upper limit drops the opaque texel and keeps the transparent one, which overwrites the
    // blue.
    EXPECT_EQ(drawn([](DrawState& s) { s.alphaMax = 0.99f; }), (Row{BLUE, half, NONE}));
    // Gray is the plain mean, (90 + 60 + 30) / 3 = 60; the usual brightness weights would give
    // about 66.
    EXPECT_EQ(drawn([](DrawState& s) { s.isGray = true; })[0], (Pixel{60, 60, 60, 255}));
    const auto turnRed = [](DrawState& s) {
        s.blendColor = RED;
        s.blendAlpha = 1;
    };
    // The blend colour replaces the colour of the texel and is then scaled by its alpha, so the
    // half transparent one gets 128 red.
    EXPECT_EQ(drawn(turnRed), (Row{RED, {128, 0, 0, 128}, NONE}));
    // The colour of the rectangle is multiplied in afterwards; applied before the blend colour, it
    // would be lost and the result would be 255.
    EXPECT_EQ(drawn(turnRed, {51, 0, 0, 255})[0], (Pixel{51, 0, 0, 255}));
}

TEST_F(RendererTest, ClipsToTheRectangleAndToTheMarkedStencil) {
    DrawState clipped;
    clipped.isClipped = true;
    // Covers x from 2 to 5 and y from 3 to 7, so the pixels checked are two opposite corners and
    // their neighbours outside.
    clipped.clip = {2, 3, 4, 5};
    Draw(clipped, {0, 0, 20, 20}, {0, 0, 1, 1}, RED);
    // A negative width leaves no area at all, so the red must survive the green.
    clipped.clip.width = -1;
    Draw(clipped, {0, 0, 20, 20}, {0, 0, 1, 1}, GREEN);
    const Pixel black{0, 0, 0, 255};
    EXPECT_EQ(PixelAt(2, 3), RED);
    EXPECT_EQ(PixelAt(5, 7), RED);
    EXPECT_EQ(PixelAt(6, 7), black);
    EXPECT_EQ(PixelAt(5, 8), black);
    EXPECT_EQ(PixelAt(1, 3), black);

    DrawState state;
    state.stencil = Stencil::Mark;
    Draw(state, {30, 0, 10, 10}, {0, 0, 1, 1}, RED);
    state.stencil = Stencil::Unmark;
    // Takes the marks from 34 onwards away again, which leaves x from 30 to 33 and y from 0 to 9.
    Draw(state, {34, 0, 10, 10}, {0, 0, 1, 1}, RED);
    EXPECT_EQ(PixelAt(31, 1), black) << "marks change no colour";
    state.stencil = Stencil::Inside;
    Draw(state, {20, 0, 40, 40}, {0, 0, 1, 1}, BLUE);
    EXPECT_EQ(PixelAt(33, 9), BLUE);
    EXPECT_EQ(PixelAt(34, 9), black);
    EXPECT_EQ(PixelAt(33, 10), black);
    Renderer::ClearStencil();
    // No marks are left after clearing, so nothing green may appear.
    Draw(state, {30, 0, 40, 40}, {0, 0, 1, 1}, GREEN);
    EXPECT_EQ(PixelAt(33, 9), BLUE);
}

TEST_F(RendererTest, MatrixMovesWhatFollowsIt) {
    // This rectangle may still wait in the buffer when the matrix changes and must not move with
    // it.
    Draw({}, {0, 0, 5, 5}, {0, 0, 1, 1}, RED);
    // The rows mean x' = 2x + 10 and y' = 3y + 20, so the 5 x 5 rectangle fills x from 10 to 19
    // and y from 20 to 34.
    Renderer::SetMatrix({2, 0, 0, 10, 0, 3, 0, 20, 0, 0, 1, 0, 0, 0, 0, 1});
    Draw({}, {0, 0, 5, 5}, {0, 0, 1, 1}, GREEN);
    Renderer::SetMatrix(View().matrix);
    EXPECT_EQ(PixelAt(4, 4), RED);
    EXPECT_EQ(PixelAt(10, 20), GREEN);
    EXPECT_EQ(PixelAt(19, 34), GREEN);
    EXPECT_NE(PixelAt(20, 34), GREEN);
}

TEST_F(RendererTest, NeighboursOfEqualStateAreOneDrawCall) {
    // Both have the same pixels but are different textures, and that alone must part the calls.
    const Ref<Texture> first = Pattern(4, 4), second = Pattern(4, 4);
    DrawState state;
    const auto callsOf = [&](const std::vector<Texture*>& textures) {
        // Sends off what was collected earlier, so that it is not counted here.
        Renderer::Flush();
        const long long before = Renderer::DrawCalls();
        for (Texture* texture : textures) {
            state.texture = texture;
            Draw(state, {0, 0, 4, 4}, {0, 0, 4, 4});
        }
        Renderer::Flush();
        return Renderer::DrawCalls() - before;
    };
    EXPECT_EQ(callsOf({first.Get(), first.Get(), second.Get(), second.Get()}), 2);
    // The first texture returns after another one. Joining its two rectangles would change the
    // order of drawing, so three calls remain.
    EXPECT_EQ(callsOf({first.Get(), second.Get(), first.Get()}), 3);
}

TEST_F(RendererTest, TakesMoreTrianglesThanTheBufferHolds) {
    // Columns of two triangles each, one pixel wide, many times over; only the last round is green.
    constexpr int COLUMNS = 90, ROUNDS = 400;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    for (int i = 0; i < COLUMNS * ROUNDS; ++i) {
        const float x = i % COLUMNS;
        // Each round covers the one before. However the triangles are divided, their order must
        // hold, or red would show through the last round.
        const Pixel color = i < COLUMNS * (ROUNDS - 1) ? RED : GREEN;
        const auto base = static_cast<std::uint32_t>(vertices.size());
        for (const auto& [dx, y] : {std::pair{0, 0}, {1, 0}, {1, 160}, {0, 160}})
            vertices.push_back({x + dx, float(y), 0, 0, 0, color});
        // Two triangles share the corners 0 and 2. Altogether there are 36,000 rectangles, with
        // 144,000 vertices and 216,000 indices.
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(base + corner);
    }
    Renderer::AddTriangles({}, vertices, indices);
    for (const Pixel& pixel : Renderer::Read({0, 0, 90, 160})) ASSERT_EQ(pixel, GREEN);

    // One past the last vertex is the smallest index that must be refused.
    indices.back() = static_cast<std::uint32_t>(vertices.size());
    EXPECT_THROW(Renderer::AddTriangles({}, vertices, indices), OutOfRangeException);
    EXPECT_THROW(Renderer::Add({}, Renderer::MAX_VERTICES + 4), ArgumentException);
    // 80 + 11 goes one pixel beyond the width of 90.
    EXPECT_THROW(Renderer::Read({80, 0, 11, 1}), ArgumentException);
}

} // namespace
} // namespace lumistra::engine
