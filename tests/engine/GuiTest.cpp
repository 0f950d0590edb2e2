/*
 * Checks how Gui measures, breaks, clips and draws, by painting into an off-screen target and
 * reading the pixels back. Paint makes one picture from one drawing function, Ink reduces a
 * picture to the box around what was drawn, and At looks up a single pixel. The tests compare such
 * pictures and boxes with each other or with computed numbers, so no reference images have to be
 * kept. The glyph atlas outlives a single picture, and the last two tests depend on that.
 */
#include "engine/Gui.h"

#include "core/Utf8.h"
#include "engine/GlyphAtlas.h"
#include "tests/engine/DrawingTest.h"

#include <string>
#include <vector>

namespace lumistra::engine {
namespace {

class GuiTest : public DrawingTest {
protected:
    // The picture of what the function draws on black, and of nothing else.
    template <class Function>
    static Array<Pixel> Paint(const Function& draw) {
        // The target is declared before the scope, so the scope ends first and does not outlive
        // the texture it points to.
        RenderTexture target(WIDTH, HEIGHT);
        const TargetScope scope(&target);
        Renderer::ClearColor({0, 0, 0, 1});
        draw();
        return Renderer::Read({0, 0, WIDTH, HEIGHT});
    }
    // Read delivers the bottom row first, while Gui counts y downwards: y = 0 is found in row 119.
    static Pixel At(const Array<Pixel>& picture, int x, int y) { return picture[(HEIGHT - 1 - y) * WIDTH + x]; }
    // The smallest box around everything that is not black, from the upper left corner.
    static Box Ink(const Array<Pixel>& picture) {
        // The box starts inside out, so the first inked pixel sets all four sides. An entirely
        // black picture gives {200, 120, -200, -120}.
        int left = WIDTH, right = 0, top = HEIGHT, bottom = 0;
        for (int y = 0; y < HEIGHT; ++y) {
            for (int x = 0; x < WIDTH; ++x) {
                if (At(picture, x, y) == Pixel{0, 0, 0, 255}) continue;
                // Right and bottom lie one past the last pixel, which makes the width a plain
                // difference.
                left = std::min(left, x), right = std::max(right, x + 1);
                top = std::min(top, y), bottom = std::max(bottom, y + 1);
            }
        }
        return {left, top, right - left, bottom - top};
    }

    static constexpr int WIDTH = 200, HEIGHT = 120;
};

TEST_F(GuiTest, WidthsOfTextsAddUp) {
    const TextStyle style{.size = 27};
    constexpr float HALF = 13.5f, MARK = 8.1f; // the mark behind a half-width letter stands close to it
    EXPECT_FLOAT_EQ(Gui::TextWidth("商店ｶﾞA ", style), 2 * 27 + 3 * HALF + MARK);
    // The widest line counts: "ab" takes 27 and 商店 54, and the empty line at the end adds nothing.
    EXPECT_EQ(Gui::TextWidth("ab\n商店\n", style), 54);
    EXPECT_EQ(Gui::TextWidth("", style), 0);
    const TextStyle english{.font = FontFace::Find("Fonts/default-en"), .size = 27};
    float sum = 0;
    // The text is ASCII, so each byte is a whole character.
    for (const char letter : std::string_view("Sales grew.")) sum += Gui::CharWidth(static_cast<unsigned char>(letter), english);
    EXPECT_NEAR(Gui::TextWidth("Sales grew.", english), sum, 0.001f);
}

// Room for five full widths, or ten half ones.
TEST_F(GuiTest, LongTextsBreakWhereTheyMay) {
    const struct {
        const char* text;
        std::vector<std::string_view> lines;
    } cases[] = {
        {"", {""}},
        {"商店街へ\nようこそ\n", {"商店街へ", "ようこそ", ""}},
        {"星明かりの商店街", {"星明かりの", "商店街"}},
        {"星明かりに、商店街", {"星明かり", "に、商店街"}},
        {"星明かり「花屋」", {"星明かり", "「花屋」"}},
        {"good day to you", {"good day", "to you"}},
        {"ten signs.  then more", {"ten signs.", "then more"}},
        {"incomprehensible", {"incomprehe", "nsible"}},
        {"Lv123の花屋", {"Lv123の花", "屋"}},
    };
    // A half width is 6 here. "good day to" would take 66, so the break comes after "day", and
    // spaces at a break vanish. に moves down with the comma, which may not begin a line, and 「 may
    // not end one. A word too long for the line is cut after ten letters.
    for (const auto& c : cases) EXPECT_EQ(Gui::Lines(c.text, 60, {.size = 12}), c.lines) << c.text;
}

TEST_F(GuiTest, LabelsStandInTheirEmBoxes) {
    const Box one = Ink(Paint([] { Gui::Label(20, 30, "国", {.size = 24}); }));
    EXPECT_TRUE(one.x >= 20 && one.Right() <= 44 && one.y >= 30 && one.Bottom() <= 54);
    EXPECT_TRUE(one.width >= 18 && one.height >= 18);
    const Box lines = Ink(Paint([] { Gui::Label(20, 30, "国 国\n国", {.size = 24}); }));
    // The second 国 stands 24 + 12 to the right, a full width and a half-width space, and the
    // second line stands 24 lower.
    EXPECT_EQ(lines, (Box{one.x, one.y, one.width + 36, one.height + 24}));
}

TEST_F(GuiTest, GroupsMoveAndClip) {
    const ColorF red{1, 0, 0, 1};
    const auto picture = Paint([&] {
        Gui::BeginGroup({10, 10, 100, 50});
        Gui::BeginGroup({20, 20, 200, 20});
        Gui::Fill({-50, -50, 500, 500}, red);
        Gui::EndGroup();
        // The outer group is still open here, yet the fill at 0, 0 has to reach the corner of the
        // picture, outside that group.
        Gui::BeginTopGroup();
        Gui::Fill({0, 0, 1, 1}, red);
        Gui::CloseGroups();
    });
    EXPECT_EQ(At(picture, 0, 0), (Pixel{255, 0, 0, 255}));
    const auto inner = Paint([&] {
        Gui::BeginGroup({10, 10, 100, 50});
        Gui::BeginGroup({20, 20, 200, 20});
        Gui::Fill({-50, -50, 500, 500}, red);
        Gui::CloseGroups();
        // Comes after CloseGroups without a new BeginGroup, so an EndGroup too many is covered as
        // well.
        Gui::EndGroup();
    });
    // The inner group starts at 10 + 20 = 30 and would be 200 wide, but the outer one ends at 110,
    // which leaves 80.
    EXPECT_EQ(Ink(inner), (Box{30, 30, 80, 20}));

    const auto moved = Paint([] {
        Gui::BeginGroup({7, 9, 190, 100});
        Gui::Label(3, 1, "国", {});
        Gui::EndGroup();
    });
    // 7 + 3 and 9 + 1 both give 10, so a label in a group must match the plain one pixel for
    // pixel.
    EXPECT_EQ(moved, Paint([] { Gui::Label(10, 10, "国", {}); }));
}

TEST_F(GuiTest, TexturesShowUpright) {
    Texture texture(2, 2);
    // Row 0 of a texture is its lowest one, so red and green form the bottom and blue and white
    // the top.
    texture.At(0, 0) = {255, 0, 0, 255}, texture.At(1, 0) = {0, 255, 0, 255};
    texture.At(0, 1) = {0, 0, 255, 255}, texture.At(1, 1) = {255, 255, 255, 255};
    texture.Apply();
    const auto picture = Paint([&] { Gui::DrawTexture({10, 20, 8, 4}, &texture); });
    EXPECT_EQ(Ink(picture), (Box{10, 20, 8, 4}));
    EXPECT_EQ(At(picture, 10, 20), texture.At(0, 1));
    // Each texel covers 4 x 2 pixels; 17, 23 is the last pixel at the lower right.
    EXPECT_EQ(At(picture, 17, 23), texture.At(1, 0));
    // The part is given in fractions from the lower left corner, so this is the lower right
    // quarter, the green texel.
    const auto part = Paint([&] { Gui::DrawTexture({0, 0, 4, 4}, &texture, {0.5f, 0, 0.5f, 0.5f}); });
    EXPECT_EQ(At(part, 2, 2), texture.At(1, 0));
}

TEST_F(GuiTest, ManyTextsAreOneDrawCall) {
    Paint([] {
        // Draws the ten digits beforehand, so the labels in the loop need no new glyphs. The flush
        // keeps this label out of the count.
        Gui::Label(0, 0, "0123456789", {});
        Renderer::Flush();
        const long long before = Renderer::DrawCalls();
        for (int i = 0; i < 300; ++i) Gui::Label(0, 0, std::to_string(i), {});
        Renderer::Flush();
        EXPECT_EQ(Renderer::DrawCalls() - before, 1);
    });
}

// Several times as many glyphs as the atlas holds, also within one text.
TEST_F(GuiTest, NoGlyphIsWrongHoweverManyWereDrawn) {
    constexpr int SIZE = 90, GLYPHS = 700;
    const auto character = [](int i) { return utf8::FromCodePoints(std::u32string(1, char32_t(0x4E00 + i))); };
    const auto paintOne = [&](int i) { return Paint([&] { Gui::Label(0, 0, character(i), {.size = SIZE}); }); };
    const auto first = paintOne(0), second = paintOne(1);
    // Taken while two of these glyphs have been drawn, to show at the end that the atlas has not
    // grown.
    const int side = GlyphAtlas::The().GetTexture().Width();
    std::string text;
    for (int i = 2; i < GLYPHS; ++i) text += character(i) + "\n";
    // The first line is now glyph 0 and glyph 2, the second glyph 3. The third would start at 180,
    // below the picture, so the expected picture needs just these three.
    text = character(0) + text + character(1);
    EXPECT_EQ(Paint([&] { Gui::Label(0, 0, text, {.size = SIZE}); }), Paint([&] {
                  Gui::Label(0, 0, character(0) + character(2), {.size = SIZE});
                  Gui::Label(0, SIZE, character(3), {.size = SIZE});
              }));
    // After the flood both glyphs must look as they did at first, even if others have used their
    // places in the atlas since.
    EXPECT_EQ(paintOne(0), first);
    EXPECT_EQ(paintOne(1), second);
    EXPECT_EQ(GlyphAtlas::The().GetTexture().Width(), side);
}

} // namespace
} // namespace lumistra::engine
