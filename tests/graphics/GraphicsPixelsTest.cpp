/*
 * Draws small scenes through Graphics and compares the pixels with a source image, a reckoned area
 * or blend, or the same scene drawn another way. A Drawing receives a Graphics, and the fixture
 * runs it directly, inside a BeginGLRender bracket, or into an offscreen image. The direct and
 * collected ways share the window and the fixture's g, which is reset before each run. Figures are
 * placed with y counted from the top but pixels are read from the bottom row up, hence the HEIGHT
 * - 1 - y terms. The last two tests watch live objects and allocations instead of colours.
 */
#include "base/ByteArrayInputStream.h"
#include "base/JRandom.h"
#include "core/LiveObjects.h"
#include "engine/PictureCodec.h"
#include "engine/RenderTexture.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlasManager.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/AllocationCount.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <tuple>
#include <vector>

namespace lumistra {
namespace {

using engine::Pixel;
using engine::Renderer;
using Pixels = Array<Pixel>;

// Pixel indexes in the tests are reckoned with these two sizes, so a test that resizes the screen
// has to come back to them.
constexpr int WIDTH = 90, HEIGHT = 160;

// A picture whose pixels all differ, with the alphas that alphaAt gives.
Ref<Image> Pattern(
    int width, int height, const std::function<int(int x, int y)>& alphaAt = [](int, int) { return 255; }) {
    auto texture = New<engine::Texture>(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The cast keeps the low eight bits, so larger products wrap round: a value of 260
            // becomes 4.
            const auto part = [](int value) { return static_cast<std::uint8_t>(value); };
            // Texture rows count from the bottom, so the picture's top row goes to row height - 1.
            // The pixel at 2, 1 from the top left gets red 38, green 18 and blue 62.
            texture->At(x, height - 1 - y) = {part(x * 9 + 20), part(y * 13 + 5), part(x * y + 60), part(alphaAt(x, y))};
        }
    }
    texture->Apply();
    return New<Image>(texture);
}

class GraphicsPixelsTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        Config::PRINT = Config::HOST_EDITOR = false;
        DrawingTest::SetUp();
        Start(g);
    }
    static void Start(Graphics& graphics) {
        graphics.Init(nullptr);
        graphics.ResetRender();
    }
    static Pixels ReadAll() { return Renderer::Read({0, 0, engine::Screen::Width(), engine::Screen::Height()}); }
    static void Resize(int width, int height) {
        engine::Screen::SetResolution(width, height, false);
        engine::Window::UpdateSize();
    }

    // The same drawing by each way that leads to the screen.
    using Drawing = std::function<void(Graphics&)>;
    // Begins a new picture and resets g before drawing, so a scene may leave its colour, clip or
    // matrix changed without spoiling the next one. The pixels come back with the bottom row
    // first.
    Pixels DrawAtOnce(const Drawing& draw) {
        engine::Window::BeginPicture();
        Start(g);
        draw(g);
        return ReadAll();
    }
    // Wraps the scene in a bracket and hands it to DrawAtOnce, so the only difference between the
    // two ways is the collecting.
    Pixels DrawCollected(const Drawing& draw) {
        return DrawAtOnce([&](Graphics& graphics) {
            graphics.BeginGLRender(true);
            draw(graphics);
            graphics.EndGLRender(false);
        });
    }
    // Takes its size from the current screen, so that it also fits after Resize. The pixels are
    // copied out before the image is disposed.
    static Pixels DrawOffscreen(const Drawing& draw) {
        const int width = engine::Screen::Width(), height = engine::Screen::Height();
        const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
        Offscreen::Render(image, [&](Graphics& graphics, Offscreen& offscreen) {
            // Opaque black is the ground the window shows where nothing is drawn. Any other ground
            // would count as differences in every untouched pixel.
            offscreen.Clear(0, 0, 0, 255);
            graphics.SetClipEnable(true);
            draw(graphics);
            return true;
        });
        Pixels pixels = image->GetNativePixels(0, 0, width, height);
        image->Dispose();
        return pixels;
    }
    void ExpectSamePixels(const Drawing& draw, const std::string& what) {
        const Pixels expected = DrawAtOnce(draw);
        EXPECT_EQ(CountDifferences(DrawCollected(draw), expected), 0) << what << ", collected";
        EXPECT_EQ(CountDifferences(DrawOffscreen(draw), expected), 0) << what << ", offscreen";
    }
    // Both arrays must have the same length, since only the first one's length bounds the loop.
    static int CountDifferences(const Pixels& a, const Pixels& b) {
        int count = 0;
        for (int i = 0; i < a.Length(); ++i) count += !(a[i] == b[i]);
        return count;
    }

    Graphics g;
};

TEST_F(GraphicsPixelsTest, DrawsImagesPixelByPixel) {
    const Ref<Image> image = Pattern(21, 13);
    g.DrawImage(image, 4, 7);
    // The rectangle is given by its lowest row: an image 13 high at y 7 ends at 20 from the top,
    // which is row 140 from the bottom.
    EXPECT_EQ(Renderer::Read({4, HEIGHT - 7 - 13, 21, 13}), image->GetNativePixels(0, 0, 21, 13));
    // Row HEIGHT - 10 is y 9 from the top and crosses the image. Columns 3 and 25 are the first
    // ones outside its span of 4 to 24.
    EXPECT_EQ(PixelAt(3, HEIGHT - 10), (Pixel{0, 0, 0, 255})) << "the neighbour on the left";
    EXPECT_EQ(PixelAt(25, HEIGHT - 10), (Pixel{0, 0, 0, 255})) << "the neighbour on the right";
    g.DrawImage(image, 40, 50, 5, 3, 8, 6);
    EXPECT_EQ(Renderer::Read({40, HEIGHT - 50 - 6, 8, 6}), image->GetNativePixels(5, 3, 8, 6));
}

TEST_F(GraphicsPixelsTest, MirrorsImagesAndCutsThemToTheirClip) {
    const Ref<Image> image = Pattern(46, 10);
    const auto pixelAt = [](int x, int y) { return PixelAt(x, HEIGHT - 1 - y); };
    for (const int flip : {Graphics::FLIP_NONE, Graphics::FLIP_HORIZONTAL, Graphics::FLIP_VERTICAL, Graphics::FLIP_ROTATE}) {
        engine::Window::BeginPicture();
        g.SetFlipMode(flip);
        // The clip spans x 37 to 44, which is 7 to 14 within an image drawn at 30. The height is
        // not a number and sets no limit, so all ten rows are expected.
        g.SetImageClip(37, 40, 8, std::numeric_limits<float>::quiet_NaN());
        g.DrawImage(image, 30, 40);
        for (int y = 0; y < 10; ++y) {
            for (int x = 0; x < 46; ++x) {
                const bool isShown = x >= 7 && x < 15;
                // The clip stays where it is on the screen while the picture turns beneath it:
                // mirrored, column 7 shows source column 38. A mode that holds both bits mirrors
                // both axes.
                const int sourceX = flip & Graphics::FLIP_HORIZONTAL ? 45 - x : x;
                const int sourceY = flip & Graphics::FLIP_VERTICAL ? 9 - y : y;
                const Pixel expected = isShown ? image->GetPixel(sourceX, sourceY) : Pixel{0, 0, 0, 255};
                ASSERT_EQ(pixelAt(30 + x, 40 + y), expected) << "flip " << flip << " at " << x << ", " << y;
            }
        }
    }
}

TEST_F(GraphicsPixelsTest, MirroringComesBeforeEveryOtherTransform) {
    const Ref<Image> image = Pattern(20, 10);
    const auto draw = [&](int flip, const Matrix& last) {
        return DrawAtOnce([&](Graphics& graphics) {
            // The outer matrix stretches unevenly and rotates, so mirroring before it and
            // mirroring after it give different pictures.
            graphics.PushMatrix(Matrix::Scale(2, 1.5f).PostRotate(30));
            graphics.PushMatrix(last);
            graphics.SetFlipMode(flip);
            graphics.DrawImage(image, 40, 50);
        });
    };
    const Pixels mirrored = draw(Graphics::FLIP_HORIZONTAL, Matrix());
    // 10, 5 is the centre of the 20 x 10 image, so a scale of -1 about it as the innermost matrix
    // is the same as the flip. Ten pixels may differ through rounding.
    EXPECT_LE(CountDifferences(mirrored, draw(Graphics::FLIP_NONE, Matrix::Scale(-1, 1, 10, 5))), 10) << "up to rounding";
    // The picture without a flip must differ clearly, or the comparison above would also hold if
    // the flip did nothing.
    EXPECT_GT(CountDifferences(mirrored, draw(Graphics::FLIP_NONE, Matrix())), 300);
}

TEST_F(GraphicsPixelsTest, AnImageLooksTheSameInAnAtlasAndInPieces) {
    // Draws the image whole, a 5 x 7 part of it, and that part stretched to 30 x 22, because each
    // reaches its source pixels by a different reckoning.
    const auto draw = [&](const Ref<Image>& image) {
        return DrawAtOnce([&](Graphics& graphics) {
            graphics.DrawImage(image, 3, 4);
            graphics.DrawImage(image, 3, 40, 4, 2, 5, 7);
            graphics.DrawScaledImage(image, 3, 60, 30, 22, 4, 2, 5, 7);
        });
    };
    const Ref<Image> neighbour = Pattern(7, 7), image = Pattern(20, 20);
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    // The neighbour joins atlas 0 first, so the image has to share the atlas and a wrong offset
    // would show foreign pixels.
    neighbour->SetImageAtlasId(0);
    for (const int logicalSize : {0, 40, 10}) {
        // Sizes of 40 and 10 are double and half the real 20 pixels. Source parts have to be
        // reckoned alike with and without the atlas in each case.
        image->SetStandardResolution(logicalSize, logicalSize);
        const Pixels plain = draw(image);
        draw(neighbour);
        atlases.SetLockApply(logicalSize == 40); // what is drawn is uploaded all the same
        ASSERT_EQ(image->SetImageAtlasId(0), Image::Result::Success);
        EXPECT_EQ(CountDifferences(draw(image), plain), 0) << "logical size " << logicalSize;
        // Takes the image out again, so that the next round's plain picture does not come from the
        // atlas.
        image->SetImageAtlasId(-1);
    }
    // The manager is a single shared instance, so its atlases would otherwise outlive this test.
    atlases.Dispose();

    // Four blocks, whose pixels lie the other way round.
    image->SetStandardResolution(0, 0);
    const Ref<Image> packed = New<Image>(New<engine::Texture>(20, 20));
    std::vector<std::uint8_t> option{10, 10, 2, 2};
    for (const auto& [x, y] : {std::pair(0, 0), {10, 0}, {0, 10}, {10, 10}}) {
        // Each 10 x 10 block is stored diagonally opposite its place: the one from 0, 0 goes to
        // 10, 10. Its record carries that stored position as left and top.
        packed->SetPixels(10 - x, 10 - y, 10, 10, image->GetPixels(x, y, 10, 10));
        const std::uint8_t left = static_cast<std::uint8_t>(10 - x), top = static_cast<std::uint8_t>(10 - y);
        option.insert(option.end(), {1, 255, 255, 0, 0, 0, 0, 0, left, 0, top, 0, 10, 0, 10});
    }
    const Bytes data(option);
    ByteArrayInputStream stream(data);
    packed->LoadOptimize(stream, nullptr);
    // Drawing must undo the shuffle, also for the 5 x 7 part.
    EXPECT_EQ(CountDifferences(draw(packed), draw(image)), 0);
}

TEST_F(GraphicsPixelsTest, AnImageOfALoadedAtlasShowsNoNeighbours) {
    const Ref<Image> sheet = Pattern(64, 64);
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    atlases.LoadImageAtlas(0, sheet, "0\n1\na,3,4,20,10", {});
    // The PNG holds only 200 default pixels for its 20 x 10, while the expected picture is cut
    // from the sheet at the same 3, 4 that the atlas text names. The pixels shown therefore have
    // to come from the sheet.
    const Ref<Image> image = atlases.LoadImageFromAtlas("a", engine::EncodePng({20, 10, Pixels(200), true}));
    const Pixels whole = DrawAtOnce([&](Graphics& graphics) { graphics.DrawImage(image, 5, 6); });
    const Pixels part = DrawAtOnce([&](Graphics& graphics) { graphics.DrawImage(sheet, 5, 6, 3, 4, 20, 10); });
    EXPECT_EQ(CountDifferences(whole, part), 0);
    atlases.Dispose();
}

// Opaque and alpha-tested pictures and shapes, strewn, mirrored, clipped and scaled.
TEST_F(GraphicsPixelsTest, LooksTheSameAtOnceAndCollected) {
    // The second picture has alpha 0 wherever x + y is divisible by three and 255 elsewhere, so it
    // has holes but no half-transparent pixels.
    const Ref<Image> images[] = {Pattern(16, 16), Pattern(9, 14, [](int x, int y) { return (x + y) % 3 ? 255 : 0; })};
    for (const auto& [scale, isLandscape] : {std::pair(100.0f, false),
                                             {200.0f, false},
                                             {250.0f, false},
                                             {300.0f, false},
                                             {100.0f, true},
                                             {200.0f, true},
                                             {250.0f, true},
                                             {300.0f, true}}) {
        Resize(isLandscape ? HEIGHT : WIDTH, isLandscape ? WIDTH : HEIGHT);
        const auto scene = [&, scale = scale](Graphics& graphics) {
            // The generator starts from the same seed inside the scene. Were it made outside, each
            // way of drawing would go on in the sequence and strew other figures.
            JRandom random(7);
            graphics.Scale(scale);
            // Picks a whole target pixel and divides the scale out again: at scale 250, pixel 30
            // becomes 12 units. Leaving 20 off the side keeps each starting corner on the screen.
            const auto place = [&](int side) { return static_cast<float>(random.NextInt(side - 20) * 100 / scale); };
            for (int i = 0; i < 150; ++i) {
                // The clip holds for figures 60 to 99, so the scene has figures before, within and
                // after it.
                if (i == 60) graphics.PushClip(3, 5, 22, 33);
                if (i == 100) graphics.PopClip();
                const float x = place(engine::Screen::Width()), y = place(engine::Screen::Height());
                graphics.SetColor(random.NextInt(256), random.NextInt(256), random.NextInt(256));
                graphics.SetFlipMode(random.NextInt(4));
                switch (random.NextInt(5)) {
                case 0: graphics.FillRect(x, y, 11, 7); break;
                case 1: graphics.DrawRect(x, y, 9, 12); break;
                case 2: graphics.DrawLine(x, y, x + 13, y + 5, 2); break;
                default: graphics.DrawImage(images[random.NextInt(2)], x, y); break;
                }
            }
        };
        ExpectSamePixels(scene, "scale " + std::to_string(scale) + (isLandscape ? ", landscape" : ", portrait"));
    }
    // Without this the next test would run on the last landscape screen, where the row width is
    // not WIDTH.
    Resize(WIDTH, HEIGHT);
}

// Translucent figures of different materials are drawn in the order of their materials, but what comes after another clip, or
// in another bracket, covers all before it.
TEST_F(GraphicsPixelsTest, LaterClipsAndBracketsCoverWhatWasCollected) {
    const Ref<Image> image = Pattern(20, 20, [](int, int) { return 100; });
    // The two translucent figures overlap from 10 to 24 on both axes. Only there does the order of
    // drawing change the colour.
    const auto drawTwice = [&](Graphics& graphics, const Drawing& between) {
        graphics.FillRect(5, 5, 20, 20, Graphics::GetColorOfRGB(255, 200, 100, 120));
        between(graphics);
        graphics.DrawImage(image, 10, 10);
    };
    // This clip contains both figures whole, so it cuts nothing away; its one effect is to
    // separate what is drawn before it from what comes after.
    const auto clipped = [&](Graphics& graphics) { drawTwice(graphics, [](Graphics& inner) { inner.SetClip(0, 0, 80, 80); }); };
    // The inner bracket opens between the figures and is closed here. The outer one belongs to
    // DrawCollected.
    const auto nested = [&](Graphics& graphics) {
        drawTwice(graphics, [](Graphics& inner) { inner.BeginGLRender(true); });
        graphics.EndGLRender(false);
    };
    const Pixels expected = DrawAtOnce(clipped);
    EXPECT_EQ(CountDifferences(DrawCollected(clipped), expected), 0);
    EXPECT_EQ(CountDifferences(DrawCollected(nested), expected), 0);
    // With nothing between the figures the collected picture must differ, which shows that the two
    // equalities above depend on the separation.
    EXPECT_GT(CountDifferences(DrawCollected([&](Graphics& graphics) { drawTwice(graphics, [](Graphics&) {}); }), expected), 0);
}

TEST_F(GraphicsPixelsTest, TilesHaveNoSeams) {
    // White tiles with red neighbours in their texture, on a black ground.
    auto texture = New<engine::Texture>(64, 64);
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 64; ++x) {
            // Rows 32 to 47 from the bottom of 64 are rows 16 to 31 from the top, which is why the
            // tile is drawn from source 16, 16. Red touches it on all sides, so a sample one pixel
            // astray shows.
            const bool isTile = x >= 16 && x < 32 && y >= 32 && y < 48;
            texture->At(x, y) = isTile ? Pixel{255, 255, 255, 255} : Pixel{255, 0, 0, 255};
        }
    }
    texture->Apply();
    const Ref<Image> image = New<Image>(texture);
    // Steps of 7 give mostly uneven scales, at which the edges of 16-unit tiles fall between
    // pixels. The shift of 0.3 adds to that.
    for (int scale = 100; scale <= 400; scale += 7) {
        const auto floor = [&](Graphics& graphics) {
            graphics.Scale(static_cast<float>(scale));
            // Tiles start one step outside the screen and reach 96 by 176 units, so even at scale
            // 100 they cover the whole 90 x 160.
            for (int y = -1; y < 11; ++y) {
                for (int x = -1; x < 6; ++x) {
                    graphics.DrawImage(image, static_cast<float>(x * 16) + 0.3f, static_cast<float>(y * 16), 16, 16, 16, 16);
                }
            }
        };
        const auto isWhite = [](const Pixel& pixel) { return pixel == Pixel{255, 255, 255, 255}; };
        for (const Pixels& pixels : {DrawAtOnce(floor), DrawCollected(floor)}) {
            EXPECT_TRUE(std::all_of(pixels.begin(), pixels.end(), isWhite)) << "scale " << scale;
        }
    }
}

TEST_F(GraphicsPixelsTest, FillsAreasWithImages) {
    const Ref<Image> image = Pattern(16, 16);
    // Eight tiles in two rows of four, from 8, 5, fill the same 64 x 32 area that the single
    // repeating call is given.
    const auto tiled = [&](Graphics& graphics) {
        for (int i = 0; i < 8; ++i)
            graphics.DrawImage(image, static_cast<float>(8 + i % 4 * 16), static_cast<float>(5 + i / 4 * 16));
    };
    const auto repeated = [&](Graphics& graphics) { graphics.DrawImageRepeat(image, 8, 5, 0, 0, 64, 32); };
    EXPECT_EQ(CountDifferences(DrawAtOnce(repeated), DrawAtOnce(tiled)), 0);

    const auto filled = [&](Graphics& graphics) {
        graphics.PushMatrix(Matrix());
        graphics.BeginFill();
        tiled(graphics);
        graphics.EndFill();
    };
    EXPECT_EQ(CountDifferences(DrawAtOnce(filled), DrawAtOnce(tiled)), 0) << "under a matrix";

    // Corners that nearly meet do meet in fill mode.
    for (const bool isFill : {false, true}) {
        // At scale 300 the first image ends at 17 * 3 = 51 and the second starts at 17.9 * 3 =
        // 53.7, so there is a gap of under three pixels.
        const Pixels pixels = DrawAtOnce([&](Graphics& graphics) {
            graphics.Scale(300);
            if (isFill) graphics.BeginFill();
            graphics.DrawImage(image, 1, 1);
            graphics.DrawImage(image, 17.9f, 1);
            if (isFill) graphics.EndFill();
        });
        // Column 52 lies in that gap, and row 20 crosses both images. It stays black in normal
        // drawing and is covered in fill mode.
        const Pixel between = pixels[(HEIGHT - 1 - 20) * WIDTH + 52];
        EXPECT_EQ(between == (Pixel{0, 0, 0, 255}), !isFill);
    }
}

TEST_F(GraphicsPixelsTest, ShapesCoverTheirAreas) {
    constexpr double PI = 3.14159;
    // The areas follow from geometry. The slanted line is 50 long and 4 wide, thus 200. A
    // rectangle with rounded corners loses (4 - PI) * r * r, about 86 pixels for r = 10. The
    // ring's sweep of 400 degrees counts as one full turn, so its area is that between the radii
    // 30 and 25.
    const struct {
        const char* what;
        Drawing draw;
        double area, tolerance; // in pixels
    } shapes[] = {
        {"upright line", [](Graphics& g) { g.DrawLine(10, 5, 10, 20, 1); }, 16, 0},
        {"line to the left", [](Graphics& g) { g.DrawLine(20, 5, 10, 5, 1); }, 9, 0},
        {"slanted line", [](Graphics& g) { g.DrawLine(10, 10, 40, 50, 4); }, 200, 12},
        {"outline", [](Graphics& g) { g.DrawRect(5, 5, 9, 7); }, 2 * 10 + 2 * 6, 0},
        {"exact outline", [](Graphics& g) { g.DrawRect2(5, 5, 10, 8); }, 2 * 10 + 2 * 6, 0},
        {"triangle", [](Graphics& g) { g.FillTriangle(5, 5, 45, 5, 5, 65); }, 1200, 40},
        {"circle", [](Graphics& g) { g.FillArc(10, 10, 60, 60, 0, 360); }, PI * 900, 40},
        {"quarter", [](Graphics& g) { g.FillArc(10, 10, 60, 60, 30, -90); }, PI * 225, 30},
        {"ring", [](Graphics& g) { g.DrawArc(10, 10, 60, 60, 10, 400, 5); }, PI * (900 - 625), 20},
        {"rounded", [](Graphics& g) { g.FillRoundRect(10, 10, 60, 80, 10); }, 60 * 80 - (4 - PI) * 100, 30},
        {"small rounded",
         [](Graphics& g) {
             // Halving the scale halves the corner radius too, so the loss at the corners is (4 -
             // PI) * 25.
             g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
             g.FillRoundRect(10, 10, 60, 80, 10);
             g.PopMatrix();
         },
         30 * 40 - (4 - PI) * 25, 15},
        {"mask in target pixels",
         [](Graphics& g) {
             // A figure that followed the scale would cover 20 x 16 = 320 pixels. The expected 80
             // shows that this call measures in target pixels.
             g.Scale(200);
             g.FillClipRect(5, 5, 10, 8);
         },
         80, 0},
        {"no line", [](Graphics& g) { g.DrawArc(10, 10, 60, 60, 0, 0, 5); }, 0, 0},
        {"ring of no size", [](Graphics& g) { g.DrawArc(70, 70, -60, -60, 0, 360, 5); }, 0, 0},
    };
    for (const auto& shape : shapes) {
        const auto draw = [&](Graphics& graphics) {
            graphics.SetColor(Graphics::WHITE);
            shape.draw(graphics);
        };
        // Only pure white pixels count, so those mixed at a slanted or round edge are lost. The
        // tolerances allow for this, and figures with straight edges need none.
        for (const Pixels& pixels : {DrawAtOnce(draw), DrawCollected(draw)}) {
            EXPECT_NEAR(std::count(pixels.begin(), pixels.end(), Pixel{255, 255, 255, 255}), shape.area, shape.tolerance)
                << shape.what;
        }
    }
}

TEST_F(GraphicsPixelsTest, PolygonsMixTheColoursOfTheirCorners) {
    // The left corners are red and the right ones blue. Both triangles use corners 0 and 2, so
    // together they fill the square.
    const int colors[] = {Graphics::RED, Graphics::BLUE, Graphics::BLUE, Graphics::RED}, indicies[] = {0, 1, 2, 0, 2, 3};
    const auto draw = [&](Graphics& graphics) {
        float verticies[] = {10, 10, 0, 50, 10, 0, 50, 50, 0, 10, 50, 0};
        graphics.PushMatrix(Matrix::Scale(1, 2));
        // The last point is the pivot of the matrix: the square keeps its top at 10 and its height
        // grows from 40 to 80, ending at 90. Row 88 is therefore inside and row 91 below.
        graphics.DrawPolygons(nullptr, verticies, {}, colors, indicies, PointF(10, 10, 0));
        graphics.PopMatrix();
    };
    for (const Pixels& pixels : {DrawAtOnce(draw), DrawCollected(draw)}) {
        const auto at = [&](int x, int y) { return pixels[(HEIGHT - 1 - y) * WIDTH + x]; };
        // The middle of column 20 is 10.5 of 40 units from the red side, which leaves about 0.74
        // red and 0.26 blue.
        EXPECT_NEAR(at(20, 88).r, 255 * 0.74, 2);
        EXPECT_NEAR(at(20, 88).b, 255 * 0.26, 2);
        EXPECT_EQ(at(20, 91).r, 0) << "below";
    }
    float verticies[12]{};
    // Three colours do not suffice for four corners. In the next line nine floats make only three
    // corners, while the indices ask for corner 3.
    EXPECT_THROW(g.DrawPolygons(nullptr, verticies, {}, std::span(colors).first(3), indicies), ArgumentException);
    EXPECT_THROW(g.DrawPolygons(nullptr, std::span(verticies).first(9), {}, colors, indicies), OutOfRangeException);
}

TEST_F(GraphicsPixelsTest, JoinsTheLinesOfAGraph) {
    const auto corner = [this](bool isGraph) {
        DrawAtOnce([&](Graphics& graphics) {
            graphics.SetColor(Graphics::WHITE);
            if (isGraph) graphics.BeginLineGraph();
            graphics.DrawLine(20, 20, 60, 20, 12);
            graphics.DrawLine(60, 20, 60, 60, 12);
            // Called in both cases, so ending a graph that was not begun has to be harmless.
            graphics.EndLineGraph();
        });
        return PixelAt(62, HEIGHT - 1 - 17).r; // beside the end of the first, above the start of the second
    };
    EXPECT_EQ(corner(false), 0);
    EXPECT_EQ(corner(true), 255);
}

TEST_F(GraphicsPixelsTest, AHandUncoversAnImage) {
    const Ref<Image> image = Pattern(40, 30);
    const auto whole = [&](Graphics& graphics) { graphics.DrawImage(image, 10, 20); };
    const Pixels expected = DrawAtOnce(whole);
    // A full turn has to show the whole image whatever the starting angle, here 77.
    const auto turn = [&](Graphics& graphics) { graphics.DrawImageArc(image, 10, 20, 77, 360); };
    EXPECT_EQ(CountDifferences(DrawAtOnce(turn), expected), 0);
    const auto quarter = [&](Graphics& graphics) { graphics.DrawImageArc(image, 10, 20, 90, -90); };
    for (const Pixels& pixels : {DrawAtOnce(quarter), DrawCollected(quarter)}) {
        // The image's centre is 30, 35 and only its upper right quarter is shown. 49, 20 is the
        // outermost corner, so the hand reaches beyond a circle; the last two points lie just left
        // of and just below the centre lines.
        for (const auto& [x, y, isShown] : {std::tuple(31, 33, true), {49, 20, true}, {28, 33, false}, {31, 36, false}}) {
            const int i = (HEIGHT - 1 - y) * WIDTH + x;
            EXPECT_EQ(pixels[i], isShown ? expected[i] : (Pixel{0, 0, 0, 255})) << x << ", " << y;
        }
    }
}

TEST_F(GraphicsPixelsTest, ClipsToFigures) {
    const auto draw = [](Graphics& graphics) {
        // Figures up to SetFigureClipEnd shape the clip and are not painted themselves. With true
        // they add to the visible area, after SetFigureClipMode(false) they take away from it.
        graphics.SetFigureClipBegin(true);
        graphics.FillRect(10, 10, 30, 30, 0); // an invisible colour clips as well
        graphics.SetFigureClipMode(false);
        graphics.FillRect(20, 20, 5, 5);
        graphics.SetFigureClipEnd();
        graphics.FillRect(0, 0, 30, 100, Graphics::WHITE);
        graphics.ClearFigureClip();
        graphics.FillRect(50, 50, 2, 2, Graphics::WHITE);
    };
    for (const Pixels& pixels : {DrawAtOnce(draw), DrawCollected(draw), DrawOffscreen(draw)}) {
        // The white area meets the 30 x 30 figure in 20 x 30 pixels, less the 5 x 5 hole, which is
        // 575. The last square adds 4, as it lies outside the figure and is drawn after the clip
        // is cleared.
        EXPECT_EQ(std::count(pixels.begin(), pixels.end(), Pixel{255, 255, 255, 255}), 20 * 30 - 25 + 4);
    }
}

TEST_F(GraphicsPixelsTest, MixesColoursAsTheRenderModeSays) {
    struct Mix {
        float color, alpha;
    };
    // The source's colour and alpha over the target's.
    const auto over = [](float s, float a, Mix d) { return Mix{s * a + d.color * (1 - a), a + d.alpha * (1 - a)}; };
    // The source's alpha weighs its own alpha as well, hence a * a.
    const auto add = [](float s, float a, Mix d) { return Mix{s * a + d.color, a * a + d.alpha}; };
    const auto subtract = [](float s, float a, Mix d) { return Mix{d.color - s * a, d.alpha - a * a}; };
    // What remains of the target after black of alpha a is laid over it.
    const auto darken = [](float a, Mix d) { return Mix{d.color * (1 - a), a + d.alpha * (1 - a)}; };
    constexpr float FULL = 255;
    // The rules depend on op, src and dst together. When src and dst of OP_ADD make up 255, or 256
    // as with 128 and 128, the source covers the target with its alpha scaled by src. With dst at
    // 255 it is purely added. With a smaller sum, as 100 and 90, the target is first darkened by
    // 255 - 90 = 165.
    const struct {
        int op, src, dst;
        std::function<Mix(float s, float a, Mix d)> rule;
    } rows[] = {
        {Graphics::OP_REPL, 255, 0, over},
        {Graphics::OP_ADD, 255, 1, over},
        {Graphics::OP_REPL, 120, 0, [&](float s, float a, Mix d) { return over(s * 120 / FULL, a, d); }},
        {Graphics::OP_ADD, 100, 155, [&](float s, float a, Mix d) { return over(s, a * 100 / FULL, d); }},
        {Graphics::OP_ADD, 128, 128, [&](float s, float a, Mix d) { return over(s, a * 128 / FULL, d); }},
        {Graphics::OP_ADD, 100, 255, [&](float s, float a, Mix d) { return add(s, a * 100 / FULL, d); }},
        {Graphics::OP_ADD, 100, 90, [&](float s, float a, Mix d) { return add(s, a * 100 / FULL, darken(a * 165 / FULL, d)); }},
        {Graphics::OP_ADD, 0, 90, [&](float, float a, Mix d) { return darken(a * 165 / FULL, d); }},
        {Graphics::OP_ADD, 0, 255, [&](float, float, Mix d) { return d; }},
        {Graphics::OP_SUB, 100, 255, [&](float s, float a, Mix d) { return subtract(s, a * 100 / FULL, d); }},
        {Graphics::OP_SUB, 100, 155,
         [&](float s, float a, Mix d) {
             // The target's colour is not darkened here, but its alpha is reduced twice. With
             // alpha 0.8 the part is 0.31, so red goes from 0.8 to about 0.74 and alpha from 0.6
             // to about 0.1.
             const float part = a * 100 / FULL;
             return Mix{d.color - s * part, d.alpha * (1 - part) - part};
         }},
        {Graphics::OP_SUB, 100, 90,
         [&](float s, float a, Mix d) { return subtract(s, a * 100 / FULL, darken(a * 165 / FULL, d)); }},
    };
    // Both colours are translucent and differ in red and blue, so swapped factors or a neglected
    // target alpha give other levels.
    constexpr ColorF UNDER{0.8f, 0.4f, 0.2f, 0.6f}, SOURCE{0.2f, 0.4f, 0.8f, 0.8f};
    auto pixel = New<engine::Texture>(1, 1);
    pixel->Pixels()[0] = engine::ToPixel(SOURCE);
    pixel->Apply();
    const Ref<Image> image = New<Image>(pixel);
    engine::RenderTexture target(WIDTH, HEIGHT);
    // Sends drawing and reading to the target until the end of the test. It is declared after the
    // target and so is destroyed before it.
    const engine::TargetScope scope(&target);
    for (const auto& row : rows) {
        for (const bool isCollected : {false, true}) {
            Renderer::ClearColor(UNDER);
            if (isCollected) g.BeginGLRender(true);
            g.SetRenderMode(row.op, row.src, row.dst);
            g.DrawImage(image, 5, 5);
            g.FillRect(10, 5, 3, 3, ColorToArgb(SOURCE));
            if (isCollected) g.EndGLRender(false);
            // Column 5 is the single pixel of the image and column 11 lies within the filled
            // rectangle. Both have to follow the same rule.
            for (const int x : {5, 11}) {
                const Pixel found = PixelAt(x, HEIGHT - 6);
                const std::string what = std::to_string(row.op) + ", " + std::to_string(row.src) + ", " +
                                         std::to_string(row.dst) + (x == 5 ? " image" : " shape") +
                                         (isCollected ? " collected" : "");
                const auto expect = [&](float value, int level) {
                    // The rules may leave the range of 0 to 1, where the target stops. Two levels
                    // are allowed for rounding in the steps.
                    EXPECT_NEAR(std::clamp(value, 0.0f, 1.0f) * 255, level, 2.01) << what;
                };
                // Adding red of 0.2 at alpha 0.8 with src 100 to 0.8 gives 0.863, or level 220.
                // Alpha obeys the same rule for each channel and is checked with red only.
                const Mix red = row.rule(SOURCE.r, SOURCE.a, {UNDER.r, UNDER.a});
                expect(red.color, found.r);
                expect(red.alpha, found.a);
                expect(row.rule(SOURCE.g, SOURCE.a, {UNDER.g, UNDER.a}).color, found.g);
                expect(row.rule(SOURCE.b, SOURCE.a, {UNDER.b, UNDER.a}).color, found.b);
            }
        }
    }
}

// Evening and night are the same picture with less light.
TEST_F(GraphicsPixelsTest, NightDarkensAndLetsNothingShineThrough) {
    const Ref<Image> floor = Pattern(16, 16);
    const auto town = [&](Graphics& graphics) {
        // Six columns and ten rows of 16 make 96 x 160, so the floor leaves no pixel of the screen
        // open.
        for (int i = 0; i < 60; ++i) graphics.DrawImage(floor, static_cast<float>(i % 6 * 16), static_cast<float>(i / 6 * 16));
    };
    const Pixels day = DrawAtOnce(town);
    for (const int light : {190, 120, 100}) {
        const auto night = [&](Graphics& graphics) {
            // If the darker drawing also became translucent, this white would brighten the result.
            graphics.FillRect(0, 0, WIDTH, HEIGHT, Graphics::WHITE); // the picture before
            graphics.SetRenderMode(Graphics::OP_REPL, light, 0);
            town(graphics);
        };
        for (const Pixels& pixels : {DrawAtOnce(night), DrawCollected(night), DrawOffscreen(night)}) {
            // Every seventh pixel is enough: 90 is not a multiple of 7, so the samples move to
            // other columns from row to row.
            for (int i = 0; i < pixels.Length(); i += 7) {
                EXPECT_NEAR(pixels[i].r, day[i].r * light / 255.0, 1.01);
                EXPECT_NEAR(pixels[i].g, day[i].g * light / 255.0, 1.01);
                EXPECT_EQ(pixels[i].a, 255);
            }
        }
    }
}

TEST_F(GraphicsPixelsTest, BlendModesChangeTheColours) {
    const Ref<Image> image = Pattern(4, 4, [](int, int) { return 200; });
    const Pixel plain = image->GetPixel(2, 1);
    // The image's own alpha of 200 over black weighs each rule's result once more at the check. In
    // BLEND_LIGHT red 38 becomes 19 and is then shown as 15.
    const struct {
        int mode, color;
        std::function<double(int level)> rule; // for red
    } cases[] = {
        {Graphics::BLEND_COLOR, Graphics::GetColorOfRGB(250, 0, 0, 102), [](int r) { return r * 0.6 + 250 * 0.4 * 200 / 255; }},
        {Graphics::BLEND_LIGHT, Graphics::GetColorOfRGB(128, 0, 0, 255), [](int r) { return r * 128 / 255.0; }},
        {Graphics::BLEND_GRAYSCALE, 0, [&](int) { return (plain.r + plain.g + plain.b) / 3.0; }},
    };
    for (const auto& c : cases) {
        const auto draw = [&](Graphics& graphics) {
            graphics.SetBlendMode(c.mode, c.color);
            graphics.DrawImage(image, 8, 8);
        };
        for (const Pixels& pixels : {DrawAtOnce(draw), DrawCollected(draw)}) {
            // Row HEIGHT - 10 is y 9 from the top, so with the image at 8, 8 this is its pixel 2,
            // 1, the one that plain holds.
            EXPECT_NEAR(pixels[(HEIGHT - 10) * WIDTH + 10].r, c.rule(plain.r) * 200 / 255, 1.5) << "mode " << c.mode;
        }
    }
    EXPECT_THROW(g.SetBlendMode(4, 0), ArgumentException);
}

TEST_F(GraphicsPixelsTest, AThousandImagesComeAndGoWithoutATrace) {
    const auto pictures = [&] {
        std::vector<Ref<Image>> images;
        for (int i = 0; i < 1000; ++i) {
            // Reds run from 1 to 250 and repeat. The last image has 999 % 250 + 1 = 250, which the
            // check below looks for, and none is 0 like the ground.
            const Array<Pixel> pixels(std::vector<Pixel>(64, Pixel{static_cast<std::uint8_t>(i % 250 + 1), 0, 0, 255}));
            images.push_back(New<Image>(New<const Bytes>(engine::EncodePng({8, 8, pixels, true}))));
        }
        // The second round draws the same images after Unuse, so they have to be able to come
        // back.
        for (int round = 0; round < 2; ++round) {
            for (const bool isCollected : {false, true}) {
                const Drawing draw = [&](Graphics& graphics) {
                    for (const Ref<Image>& image : images) graphics.DrawImage(image, 8, 8);
                };
                const Pixels shown = isCollected ? DrawCollected(draw) : DrawAtOnce(draw);
                EXPECT_EQ(shown[(HEIGHT - 9) * WIDTH + 8].r, 250) << "the last one";
            }
            for (const Ref<Image>& image : images) image->Unuse();
        }
        for (const Ref<Image>& image : images) image->Dispose();
        images.clear();
        // The picture is finished and shown before the count is taken, so each report is made at
        // the same point of a frame.
        engine::Window::FinishPicture();
        engine::Window::Show();
        return LiveCounter::Report();
    };
    pictures(); // the window gets both its pictures
    const auto before = pictures();
    // The second run gives the count to compare with, so anything that a run leaves behind shows
    // as a difference in the third.
    EXPECT_EQ(pictures(), before);
    EXPECT_LT(LiveCounter::Report()["GPU texture"], 20);
    // The helper ended its picture, so a new one is begun before the fixture is taken down.
    engine::Window::BeginPicture();
}

TEST_F(GraphicsPixelsTest, AFrameThatWasDrawnBeforeAllocatesNothing) {
    // One image is opaque and the other has alphas from 0 to 255 across its width, so the frame
    // switches between both kinds at each step.
    const Ref<Image> images[] = {Pattern(16, 16), Pattern(16, 16, [](int x, int) { return x * 17; })};
    const auto frame = [&] {
        engine::Window::BeginPicture();
        Start(g);
        for (const bool isCollected : {false, true}) {
            if (isCollected) g.BeginGLRender(true);
            g.BeginState();
            // The clip and the matrix have no pops of their own; they are pushed between
            // BeginState and EndState. The render mode is popped in each pass of the loop.
            g.PushClip(5, 5, 60, 90);
            g.PushMatrix(Matrix::Scale(2, 2));
            for (int i = 0; i < 200; ++i) {
                g.SetFlipMode(i % 3);
                g.PushRenderMode(i % 2, 200, 55);
                g.DrawImage(images[i % 2], static_cast<float>(i), static_cast<float>(i));
                g.FillArc(20, 20, 30, 30, 0, static_cast<float>(i));
                g.PopRenderMode();
            }
            g.EndState();
            if (isCollected) g.EndGLRender(false);
        }
        engine::Window::FinishPicture();
    };
    // Three frames let buffers and caches grow to their size. The counter is made only afterwards,
    // so it sees the fourth frame alone.
    for (int i = 0; i < 3; ++i) frame();
    const test::AllocationCount count;
    frame();
    EXPECT_EQ(count.Get(), 0);
}

} // namespace
} // namespace lumistra
