/*
 * Checks how a Seb turns layers of keyed sprites into one sprite per layer and frame, and how it
 * draws them. The first tests build a SebFile in memory and compare sprites, extents and depth
 * slices with numbers worked out by hand. The drawing tests paint the same thing through the Seb
 * and through plain Graphics calls and compare the pictures, or use shapes whose red part is a
 * letter and read the window back as rows of text. Throughout, 10000 added to a frame number asks
 * for the mirrored frame.
 */
#include "graphics/sprite/Seb.h"

#include "app/ResourceManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/spare/RenderContents.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/AllocationCount.h"

#include <functional>

namespace lumistra {
namespace {

using engine::Pixel;
using engine::Renderer;
using Pixels = Array<Pixel>;

constexpr int WIDTH = 90, HEIGHT = 160;
constexpr int FRECT = Sprite::TEXID_FRECT;

// The frame count is given apart from the keys, so a test can have frames without a key or, with a
// count of 0, a key without a frame.
Ref<Seb> Make(int frames, std::vector<SebFile::Layer> layers) {
    SebFile file;
    file.frameCount = frames;
    file.layers = std::move(layers);
    return New<Seb>(std::move(file));
}

TEST(Seb, SlidesBetweenKeys) {
    // Frame 3 of 10 on a way of 100 gives 30. Frame 1 of 3 on a way of -10 is -3.33 and gives -3;
    // it is not rounded down to -4.
    const auto positionAt = [](int length, int way, int frame) {
        return Make(length + 1, {{{.FrameNo = 0, .TexId = 1}, {.FrameNo = length, .TexId = 2, .X = way}}})->GetSprite(frame, 0).X;
    };
    EXPECT_EQ(positionAt(10, 100, 5), 50);
    EXPECT_EQ(positionAt(10, 100, 3), 30);
    EXPECT_EQ(positionAt(3, -10, 1), -3);
    EXPECT_EQ(positionAt(3, -10, 3), -10);

    // A picture keeps its piece on the way, a shape changes its size. Before and behind the keys there is nothing.
    const Ref<Seb> seb =
        Make(20, {{{.FrameNo = 4, .TexId = 7, .U = 1, .W = 8, .H = 8}, {.FrameNo = 8, .TexId = 9, .U = 5, .W = 16}},
                  {{.FrameNo = 4, .TexId = FRECT, .W = 8}, {.FrameNo = 8, .TexId = FRECT, .W = 16}}});
    // Frame 6 is halfway between the keys 4 and 8. The picture keeps U and W of key 4, while the
    // shape in layer 1 gets (8 + 16) / 2 = 12.
    EXPECT_EQ(seb->GetSprite(6, 0), (Sprite{.FrameNo = 6, .TexId = 7, .U = 1, .W = 8, .H = 8}));
    EXPECT_EQ(seb->GetSprite(6, 1).W, 12);
    EXPECT_TRUE(seb->GetSprite(3, 0).IsEmpty());
    EXPECT_TRUE(seb->GetSprite(9, 0).IsEmpty());
    EXPECT_TRUE(seb->CheckEmpty(3));
    EXPECT_FALSE(seb->CheckEmpty(8));
    EXPECT_THROW(seb->GetSprite(4, 2), OutOfRangeException);
}

TEST(Seb, RemembersWhatWasLookedUp) {
    const Ref<Seb> seb = Make(20, {{{.FrameNo = 0, .TexId = 1, .W = 8}, {.FrameNo = 19, .TexId = 1, .W = 8, .X = 190}},
                                   {{.FrameNo = 3, .TexId = 2, .W = 4}}});
    const Ref<Seb> cached = New<Seb>(*seb);
    cached->SetCacheSize(2);
    for (const bool isReversed : {false, true}) {
        // In the second round the copy may still hold frames of the first. That round ends with
        // frame 1 and the next begins with it, so a sprite kept from before Reverse would show as
        // a difference.
        seb->Reverse(isReversed, false);
        cached->Reverse(isReversed, false);
        // Six different frames go through a cache of size 2, so entries must make room and be
        // found anew. 3 and 10003 stand side by side because they must not be taken for one frame.
        for (const int frame : {1, 2, 1, 3, 10003, 3, 2, -1, 10001, 1}) {
            for (const int layer : {0, 1}) EXPECT_EQ(cached->Get(frame, layer), (*seb)[frame][layer]) << frame;
        }
    }
    Sprite sprite = seb->GetSprite(10019, 0);
    sprite[Sprite::SP_W] = 5;
    EXPECT_EQ(sprite[Sprite::SP_TRANS_X], sprite.TransX());
    EXPECT_EQ(sprite.W, 5);
    EXPECT_THROW(sprite[Sprite::SP_END], OutOfRangeException);
}

TEST(Seb, IsMirroredAroundItsPlace) {
    const Ref<Seb> seb = Make(6, {{{.FrameNo = 5, .TexId = 1, .W = 20, .H = 9, .X = 10, .Y = -9}}});
    // Mirrored around the drawing point, the columns 10 to 30 become -30 to -10. Y stays as it is.
    EXPECT_EQ(seb->GetSprite(10005, 0).X, -30);
    EXPECT_TRUE(seb->GetSprite(10005, 0).ReverseU);
    EXPECT_EQ(seb->GetBRect(10005), Rect(-30, -9, 20, 9));
    // An odd width lands at -30 too, not at -31: with the half width cut to 10, the middle goes
    // from 20 to -20 and the left edge lies 10 before it.
    EXPECT_EQ(Make(1, {{{.FrameNo = 0, .TexId = 1, .W = 21, .H = 9, .X = 10}}})->GetSprite(10000, 0).X, -30);

    const Ref<Seb> reversed = New<Seb>(*seb);
    // Frame 10005 is now turned twice across and is back at 10. Down, with 9 / 2 = 4, the middle
    // goes from -5 to 5 and Y becomes 5 - 4 = 1.
    reversed->Reverse(true, true);
    EXPECT_EQ(reversed->GetSprite(10005, 0).X, 10);
    EXPECT_EQ(reversed->GetBRect(5), Rect(-30, 1, 20, 9));
    EXPECT_EQ(reversed->GetSprite(5, 0).Y, 1);
    EXPECT_EQ(seb->GetSprite(5, 0).X, 10);
    seb->Dispose();
    EXPECT_EQ(seb->GetMaxFrame(), 0);
    EXPECT_EQ(reversed->GetMaxFrame(), 6);
}

TEST(Seb, KnowsItsExtent) {
    SebFile file;
    file.frameCount = 4;
    file.layers = {
        {{.FrameNo = 0, .TexId = Sprite::TEXID_HIDERECT, .W = 50, .H = 50}},
        {{.FrameNo = 1, .TexId = 1, .W = 300, .H = 10, .X = -200}},
        {{.FrameNo = 1, .TexId = FRECT, .W = 4, .H = 4, .X = 5, .Y = 20}, {.FrameNo = 2, .TexId = FRECT, .W = 4, .H = 4}}};
    const Ref<Seb> seb = New<Seb>(file);
    // A hidden rectangle does not count. In frame 1 the picture spans -200 to 100 and the shape
    // reaches down to 20 + 4 = 24, which together makes 300 x 24.
    EXPECT_EQ(seb->GetBRect(0), Rect(0, 0, 0, 0));
    EXPECT_EQ(seb->GetBRect(1), Rect(-200, 0, 300, 24));
    EXPECT_EQ(seb->GetBRect(2), Rect(0, 0, 4, 4));
    EXPECT_EQ(seb->GetBRect(), Rect(-200, 0, 300, 24));
    EXPECT_EQ(seb->GetPixelRect(1), seb->GetBRect(1));
    EXPECT_THROW(seb->GetBRect(4), OutOfRangeException);

    // Given for frames 0 and 1 only, so frame 2 falls back on its sprites. The whole joins them
    // all: -5 to 4 across is 9.
    file.pixelRectangles = {{0, 0, 1, 1}, {-5, 0, 5, 2}};
    const Ref<Seb> exact = New<Seb>(file);
    EXPECT_EQ(exact->GetPixelRect(1), Rect(-5, 0, 5, 2));
    EXPECT_EQ(exact->GetPixelRect(2), Rect(0, 0, 4, 4));
    EXPECT_EQ(exact->GetPixelRect(), Rect(-5, 0, 9, 4));
}

TEST(Seb, IsCutIntoSlicesByMarks) {
    const Sprite piece{.FrameNo = 0, .TexId = 1, .W = 8, .H = 8},
        mark{.FrameNo = 0, .TexId = -9, .W = 6, .H = 5, .X = 10, .Y = 3};
    // The mark in layer 3 belongs to neither slice. Layers 0 to 2 have no mark before them and get
    // the default depth; 4 and 5 take theirs from the mark.
    const Ref<Seb> seb = Make(1, {{piece}, {piece}, {piece}, {mark}, {piece}, {piece}});
    const auto slices = seb->GetDepthInfo(0, 2);
    ASSERT_EQ(slices.size(), 2u);
    EXPECT_EQ(slices[0].GetLast(), 2);
    EXPECT_TRUE(slices[0].isDefaultDepth);
    EXPECT_EQ(slices[1].start, 4);
    EXPECT_EQ(slices[1].length, 2);
    // The mark's height times the second argument, 5 * 2. The place is not multiplied: x is the
    // middle of the width, 10 + 6 / 2, and y the lowest row, 3 + 5 - 1.
    EXPECT_EQ(slices[1].depth, 10);
    EXPECT_EQ(slices[1].x, 13);
    EXPECT_EQ(slices[1].y, 7);
    EXPECT_EQ(seb->GetDepthInfo(0, 1)[1].depth, 5);
    EXPECT_TRUE(seb->GetDepthInfo(1, 1).empty());

    // Its place tells the depth of a mark of height 1.
    const Sprite thin{.FrameNo = 0, .TexId = -9, .W = 6, .H = 1, .Y = 3};
    EXPECT_EQ(Make(1, {{thin}, {}, {piece}})->GetDepthInfo(0, 1)[0].depth, 3);
    // No slice comes before a mark that stands first, and the empty layer 1 is skipped, so the
    // first slice starts at 2.
    EXPECT_EQ(Make(1, {{thin}, {}, {piece}})->GetDepthInfo(0, 1)[0].start, 2);
    EXPECT_EQ(Make(1, {{thin}, {piece}})->GetDepthInfo(0, 1, 70, 3)[0].depth, 70);
}

class SebDrawingTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        Config::PRINT = Config::HOST_EDITOR = false;
        DrawingTest::SetUp();
        auto texture = New<engine::Texture>(32, 32);
        for (int i = 0; i < 32 * 32; ++i) {
            // i * 7 modulo 256 differs for 256 pixels in a row, which is 8 rows of the texture, so
            // a piece cut one column off shows other colours. The last part is i * i: pixel 33
            // gets 231, 99 and 65.
            const auto part = [i](int factor) { return static_cast<std::uint8_t>(i * factor); };
            texture->At(i % 32, i / 32) = {part(7), part(3), part(i), 255};
        }
        texture->Apply();
        resource->img = New<Array<Ref<Image>>>(Array<Ref<Image>>{New<Image>(texture)});
    }

    using Drawing = std::function<void(Graphics&)>;
    // Init and ResetRender run for each picture, as drawings leave modes, matrices and scales
    // behind and two pictures compare only if both start alike.
    Pixels Show(const Drawing& draw) {
        engine::Window::BeginPicture();
        g.Init(nullptr);
        g.ResetRender();
        draw(g);
        return Renderer::Read({0, 0, WIDTH, HEIGHT});
    }
    Ref<Seb> Use(Ref<Seb> seb) {
        seb->Resource = resource;
        return seb;
    }
    Ptr<Image> Picture() { return (*resource->img)[0]; }

    // The colours of shapes, whose red part is a letter, in a part of the picture.
    static std::vector<std::string> Letters(const Pixels& pixels, int width, int height) {
        std::vector<std::string> rows;
        for (int y = 0; y < height; ++y) {
            std::string& row = rows.emplace_back();
            for (int x = 0; x < width; ++x) {
                // Rows are stored from the bottom up, so row 0 of a drawing is row 159 of the
                // pixels.
                const Pixel& pixel = pixels[(HEIGHT - 1 - y) * WIDTH + x];
                row += pixel.r == 0 ? '.' : static_cast<char>(pixel.r);
            }
        }
        return rows;
    }
    static Sprite Letter(char letter, Rect rect, int frame = 0) {
        return {
            .FrameNo = frame, .TexId = FRECT, .W = rect.Width, .H = rect.Height, .X = rect.X, .Y = rect.Y, .Color = letter << 16};
    }

    Graphics g;
    const Ref<ResourceManager> resource = New<ResourceManager>();
};

TEST_F(SebDrawingTest, DrawsWhatItsSpritesSay) {
    const int half = static_cast<int>(0x80000000);
    const Sprite piece{.FrameNo = 0, .TexId = 0, .U = 4, .V = 8, .W = 12, .H = 10, .X = 3, .Y = -2};
    // The piece drawn at 20, 30 lands at 23, 28 by its own place 3, -2. An alpha of 0x80 = 128
    // blends with 128 and 255 - 128 = 127. The colour -0x9F7F60 is 0xFF6080A0, the sprite's colour
    // with full alpha.
    const struct {
        const char* name;
        Sprite sprite;
        Drawing same;
    } cases[] = {
        {"picture", piece, [&](Graphics& to) { to.DrawImage(Picture(), 23, 28, 4, 8, 12, 10); }},
        {"mirrored",
         [&] {
             Sprite sprite = piece;
             sprite.ReverseU = sprite.ReverseV = true;
             return sprite;
         }(),
         [&](Graphics& to) {
             to.SetFlipMode(Graphics::FLIP_ROTATE);
             to.DrawImage(Picture(), 23, 28, 4, 8, 12, 10);
         }},
        {"translucent",
         [&] {
             Sprite sprite = piece;
             sprite.Blend = Sprite::BLEND_TRANSLUCENT;
             sprite.Color = half;
             return sprite;
         }(),
         [&](Graphics& to) {
             to.SetRenderMode(Graphics::OP_ADD, 128, 127);
             to.DrawImage(Picture(), 23, 28, 4, 8, 12, 10);
         }},
        {"outline",
         {.FrameNo = 0, .TexId = Sprite::TEXID_RECT, .W = 12, .H = 10, .Color = 0x6080A0},
         [](Graphics& to) { to.DrawRect(20, 30, 12, 10, -0x9F7F60); }},
        {"line",
         {.FrameNo = 0, .TexId = Sprite::TEXID_LINE, .W = 12, .H = 0, .Color = 0x6080A0},
         [](Graphics& to) { to.DrawLine(20, 30, 32, 30, 1, -0x9F7F60); }},
        {"mark", {.FrameNo = 0, .TexId = Sprite::TEXID_HIDERECT, .W = 12, .H = 9}, [](Graphics&) {}},
    };
    for (const auto& example : cases) {
        const Ref<Seb> seb = Use(Make(10, {{example.sprite}}));
        const auto draw = [&](Graphics& to) {
            seb->Draw(to, 20, 30, 0, Seb::ALL);
            EXPECT_EQ(to.GetFlipMode(), Graphics::FLIP_NONE);
            EXPECT_EQ(to.GetRenderModeSrcRatio(), 255);
        };
        EXPECT_EQ(Show(draw), Show(example.same)) << example.name;
        // A pushed matrix acts around the drawing point.
        const auto scaled = [](const Drawing& drawing) {
            // Holds the drawing by reference, and that may be a temporary, so the result must be
            // used within the same expression.
            return [&drawing](Graphics& to) {
                to.Scale(200);
                drawing(to);
            };
        };
        EXPECT_EQ(Show([&](Graphics& to) {
                      // The matrix doubles the sprite but not the drawing point, so 20, 30 is
                      // doubled by hand. Frame 10 of 10 is frame 0 again.
                      to.PushMatrix(Matrix::Scale(2, 2));
                      seb->Draw(to, 40, 60, 10, Seb::ALL);
                  }),
                  Show(scaled(draw)))
            << example.name;
    }
}

// Bars and panels of letters, from frames or from layers.
TEST_F(SebDrawingTest, StretchesPiecesToBarsAndPanels) {
    const auto frames = [&](std::vector<Sprite> pieces) {
        SebFile::Layer layer;
        for (Sprite& piece : pieces) {
            piece.FrameNo = static_cast<int>(layer.size());
            layer.push_back(piece);
        }
        return Make(static_cast<int>(pieces.size()), {layer});
    };
    const auto layers = [&](const std::vector<Sprite>& pieces) {
        std::vector<SebFile::Layer> keys;
        for (const Sprite& piece : pieces) keys.push_back({piece});
        return Make(1, std::move(keys));
    };
    // The ends keep their size and the middle fills the rest: 12 - 3 - 4 = 5 columns of M. With a
    // length of 5 the ends still take their 7 columns and M is left out.
    const std::vector<Sprite> bar{Letter('A', {0, 0, 3, 1}), Letter('M', {0, 0, 2, 2}), Letter('B', {0, 0, 4, 1})};
    // Drawn at 2 with length 6, A hangs out to 0, B starts at 8 - 1 = 7, and M fills 3 to 6.
    const std::vector<Sprite> hanging{Letter('A', {-2, 0, 3, 1}), Letter('M', {0, 0, 2, 1}), Letter('B', {-1, 0, 3, 1})};
    const std::vector<Sprite> upright{Letter('A', {0, 0, 1, 2}), Letter('M', {0, 0, 2, 1}), Letter('B', {0, 0, 2, 1})};
    const std::vector<Sprite> uneven{Letter('A', {1, 1, 1, 1}), Letter('M', {1, 0, 1, 1}), Letter('B', {1, 3, 1, 1})};
    std::vector<Sprite> panel, frame, placed;
    for (int i = 0; i < 9; ++i) {
        const int x = i % 3, y = i / 3;
        // Layers lie as in an unstretched panel of 5 x 4, with columns at 0, 2, 3 and rows at 0,
        // 1, 3.
        placed.push_back(Letter(static_cast<char>('1' + i), {2 * x - x / 2, y + y / 2, x == 1 ? 1 : 2, y == 1 ? 2 : 1}));
        panel.push_back(Letter(static_cast<char>('1' + i), {0, 0, x == 1 ? 1 : 2, y == 1 ? 2 : 1}));
        // The left and upper pieces hang out by one pixel, so a panel of 5 x 2 at 1, 1 becomes a
        // ring of 7 x 4.
        frame.push_back(Letter(static_cast<char>('1' + i), {x == 0 ? -1 : 0, y == 0 ? -1 : 0, 1, 1}));
    }
    using Rows = std::vector<std::string>;
    const Rows nine{"11222233", "44555566", "44555566", "44555566", "77888899"}, ring{"1222223", "4555556", "4555556", "7888889"};
    const struct {
        const char* name;
        std::function<void()> draw;
        Rows rows;
    } cases[] = {
        {"bar", [&] { frames(bar)->DrawHorizontal(g, 0, 0, 12, 0); }, {"AAAMMMMMBBBB.", "...MMMMM....."}},
        {"bar of layers", [&] { layers(bar)->DrawHorizontalLayer(g, 0, 0, 12, 0, 0); }, {"AAAMMMMMBBBB.", "...MMMMM....."}},
        {"bar without room", [&] { frames(bar)->DrawHorizontal(g, 0, 0, 5, 0); }, {"AAABBBB."}},
        {"bar of one height",
         [&] { frames(bar)->DrawHorizontalRect(g, 0, 0, 9, 2, 0); },
         {"AAAMMBBBB.", "AAAMMBBBB.", ".........."}},
        {"hanging bar", [&] { frames(hanging)->DrawHorizontal(g, 2, 0, 6, 0); }, {"AAAMMMMBBB."}},
        {"upright bar", [&] { frames(upright)->DrawVertical(g, 0, 0, 5, 0); }, {"A..", "A..", "MM.", "MM.", "BB.", "..."}},
        {"upright layers",
         [&] { layers(upright)->DrawVerticalRectLayer(g, 0, 0, 1, 4, 0, 0); },
         {"A..", "A..", "M..", "B..", "..."}},
        {"upright layers in their places",
         [&] { layers(uneven)->DrawVerticalRectLayer(g, 0, 0, 1, 5, 0, 0); },
         {".A", "..", "M.", "M.", "MB", ".."}},
        {"panel", [&] { frames(panel)->DrawRect(g, 0, 0, 8, 5, 0); }, nine},
        {"panel of layers", [&] { layers(placed)->DrawRectLayer(g, 0, 0, 8, 5, 0, 0); }, nine},
        {"panel without room", [&] { frames(panel)->DrawRect(g, 0, 0, 1, 9, 0); }, {"1133.", "....."}},
        {"hanging panel", [&] { frames(frame)->DrawRect(g, 1, 1, 5, 2, 0); }, ring},
    };
    for (const auto& example : cases) {
        const Pixels pixels = Show([&](Graphics&) { example.draw(); });
        EXPECT_EQ(Letters(pixels, static_cast<int>(example.rows[0].size()), static_cast<int>(example.rows.size())), example.rows)
            << example.name;
    }
}

TEST_F(SebDrawingTest, FitsAPieceToARectangle) {
    const Ref<Seb> seb = Use(Make(1, {{{.FrameNo = 0, .TexId = 0, .U = 2, .V = 3, .W = 16, .H = 16}}}));
    using enum Seb::WrapModes;
    // Magnify stretches 16 columns to 40 but cuts the rows to 10, where Scale squeezes all 16 into
    // them. Ratio is a percentage: 50 shows 8 of 16 columns.
    const struct {
        const char* name;
        Seb::WrapModes horizontal, vertical;
        float width, height;
        Drawing same;
    } cases[] = {
        {"repeat", Repeat, Repeat, 40, 10,
         [&](Graphics& to) {
             for (const int x : {0, 16, 32}) to.DrawImage(Picture(), static_cast<float>(x), 0, 2, 3, x == 32 ? 8 : 16, 10);
         }},
        {"scale", Scale, Scale, 40, 10, [&](Graphics& to) { to.DrawScaledImage(Picture(), 0, 0, 40, 10, 2, 3, 16, 16); }},
        {"magnify", Magnify, Magnify, 40, 10, [&](Graphics& to) { to.DrawScaledImage(Picture(), 0, 0, 40, 10, 2, 3, 16, 10); }},
        {"ratio", Ratio, Scale, 50, -1, [&](Graphics& to) { to.DrawImage(Picture(), 0, 0, 2, 3, 8, 16); }},
        {"clamp", Clamp, Clamp, 30, 20,
         [&](Graphics& to) {
             to.DrawImage(Picture(), 0, 0, 2, 3, 16, 16);
             // Columns behind the piece repeat its last one, 2 + 15 = 17; the rows below repeat
             // row 3 + 15 = 18.
             to.DrawScaledImage(Picture(), 16, 0, 14, 16, 17, 3, 1, 16);
             to.DrawScaledImage(Picture(), 0, 16, 16, 4, 2, 18, 16, 1);
             to.DrawScaledImage(Picture(), 16, 16, 14, 4, 17, 18, 1, 1);
         }},
    };
    for (const auto& example : cases) {
        EXPECT_EQ(Show([&](Graphics& to) {
                      seb->DrawRect(to, 0, 0, example.width, example.height, 0, example.horizontal, example.vertical);
                  }),
                  Show(example.same))
            << example.name;
    }
}

TEST_F(SebDrawingTest, StartsAgainBehindTheLastFrame) {
    const Ref<Seb> seb = Make(3, {{Letter('A', {1, 0, 1, 1}, 0), Letter('B', {2, 0, 1, 1}, 1), Letter('C', {3, 0, 1, 1}, 2)}});
    const Ref<Seb> none = Make(0, {{Letter('A', {0, 0, 9, 9})}});
    const auto row = [&](const Drawing& draw) { return Letters(Show(draw), 6, 1)[0]; };
    // 4 % 3 is frame 1, so B shows at 2; mirrored and drawn at 5 it lies at 3. DrawFrame does not
    // start again and finds nothing for frame 4.
    EXPECT_EQ(row([&](Graphics& to) { seb->Draw(to, 0, 0, 4, Seb::ALL); }), "..B...");
    EXPECT_EQ(row([&](Graphics& to) { seb->Draw(to, 5, 0, 10004, 0); }), "...B..");
    EXPECT_EQ(row([&](Graphics& to) { seb->DrawFrame(to, 0, 0, {}, 4, Seb::ALL); }), "......");
    EXPECT_EQ(row([&](Graphics& to) { none->Draw(to, 0, 0, 0, Seb::ALL); }), "......");
    EXPECT_EQ(row([&](Graphics& to) { none->DrawAnchor(to, 0, 0, Graphics::ANCHOR_RIGHT); }), "......");
    EXPECT_EQ(row([&](Graphics& to) { seb->DrawAnchor(to, 6, 0, 2, Graphics::ANCHOR_RIGHT); }), ".....C");
    EXPECT_EQ(row([&](Graphics& to) { seb->DrawAnchor(to, 0, 0, 2, 0); }), "...C..");
    for (int i = 0; i < 4; ++i) seb->Frame();
    EXPECT_EQ(row([&](Graphics& to) { seb->Draw(to, 0, 0); }), "..B...");
}

TEST_F(SebDrawingTest, LiesBehindAndBeforeOtherThings) {
    const Ref<Seb> seb = Make(1, {{Letter('A', {0, 0, 4, 1})},
                                  {{.FrameNo = 0, .TexId = Sprite::TEXID_HIDERECT, .W = 2, .H = 50}},
                                  {Letter('B', {2, 0, 4, 1})}});
    const auto row = [&](const Drawing& draw) {
        return Letters(Show([&](Graphics& to) {
                           to.BeginGLRender(true);
                           to.SetDepth(20);
                           // C is drawn first, but depth decides: A at depth 0 goes behind C at
                           // 20, and at 30 before it. B takes its depth from the mark of height 50
                           // and covers C.
                           to.FillRect(1, 0, 4, 1, Graphics::BLACK | 'C' << 16);
                           draw(to);
                           to.EndGLRender(false);
                       }),
                       8, 1)[0];
    };
    EXPECT_EQ(row([&](Graphics& to) { seb->Render(to, 0, 0, 0, 0); }), "ACBBBB..");
    EXPECT_EQ(row([&](Graphics& to) { seb->Render(to, {0, 30, 30}, 0); }), "AABBBB..") << "by its place, 30 above it";
    EXPECT_EQ(row([&](Graphics& to) { seb->RenderLayer(to, 0, 0, 30, 0, 0); }), "AAAAC...");
    EXPECT_EQ(row([&](Graphics& to) { seb->RenderAnchor(to, 8, 0, 0, 0, Graphics::ANCHOR_RIGHT); }), ".CCCBBBB");
}

TEST_F(SebDrawingTest, IsDrawnUnderTheRestOfALabel) {
    // The function gets the rectangle where the Seb is drawn, here from 2 with a width of 4, and
    // leaves a column free on both sides, so A shows around B.
    const RenderContents contents(
        Make(1, {{Letter('A', {1, 0, 4, 1})}}), 0,
        [](Graphics& to, const RectF& rect) { to.FillRect(rect.X + 1, rect.Y, rect.Width - 2, 1, 0xFF << 24 | 'B' << 16); },
        Graphics::BLEND_NONE, 0);
    EXPECT_EQ(Letters(Show([&](Graphics& to) { contents.Draw(to, 1, 0); }), 7, 1)[0], "..ABBA.");
}

TEST_F(SebDrawingTest, DrawsWithoutAllocating) {
    const Ref<Seb> seb =
        Use(Make(2, {{{.FrameNo = 0, .TexId = 0, .W = 16, .H = 16}, {.FrameNo = 1, .TexId = 0, .W = 16, .H = 16}},
                     {{.FrameNo = 0, .TexId = FRECT, .W = 4, .H = 4}}}));
    const auto draw = [&](Graphics& to) {
        for (int i = 0; i < 100; ++i) seb->Draw(to, static_cast<float>(i % 9), static_cast<float>(i), i, Seb::ALL);
    };
    Show(draw);
    Show([&](Graphics& to) {
        // Counted in the second drawing, since the first may fill buffers that are kept; beginning
        // and reading the picture stay outside the count.
        const test::AllocationCount count;
        draw(to);
        EXPECT_EQ(count.Get(), 0);
    });
}

} // namespace
} // namespace lumistra
