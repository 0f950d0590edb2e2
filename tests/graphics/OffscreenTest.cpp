/*
 * Renders pictures into offscreen targets and reads pixels back to see what was kept, drawn again
 * or dropped. A target has a dynamic callback and may have a static one, whose drawing is kept
 * until RenderStatics is called or an image it used is gone. The dynamic callback answers whether
 * the picture has changed; after false the former picture stays. The fixture's targets ask for
 * their size through a callback that reads one shared layout, and its TearDown disposes them and
 * expects that no failure was counted.
 */
#include "graphics/screen/Offscreen.h"

#include "engine/DebugLog.h"
#include "engine/RenderTexture.h"
#include "graphics/context/Graphics.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/TestHost.h"

namespace lumistra {
namespace {

using engine::Pixel;

constexpr Pixel RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, WHITE{255, 255, 255, 255}, NOTHING{0, 0, 0, 0};

class OffscreenTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        Config::PRINT = false;
        engine::Failures::Reset();
    }
    // Disposing comes first, so that a failure during it is counted too. A test that provokes a
    // failure has to call Reset itself. The size limit goes back to -1, since it is static and
    // would reach the next test.
    void TearDown() override {
        Offscreen::DisposeAll();
        EXPECT_EQ(engine::Failures::Count(), 0);
        Offscreen::RESOLUTION_MAX = -1;
    }

    // A target of 64 x 64 pixels, unless the test changes the layout.
    Ref<Offscreen> Create(Offscreen::RenderMethod dynamicRender, Offscreen::RenderMethod staticRender = nullptr,
                          int density = 1) {
        // The callback reads the fixture's field at each call, so a test can set layout before or
        // after it creates the target.
        return Offscreen::CreateOffscreen(
            std::move(dynamicRender), std::move(staticRender), [this] { return layout; }, 0, density);
    }
    // A pixel of the picture, from its upper left corner.
    static Pixel PixelOf(const Offscreen& offscreen, int x, int y) {
        const Ref<Image>& image = offscreen.GetImage();
        // Read counts its rows from the bottom, hence the flip: in a picture 64 high, y = 10 is
        // row 53.
        return As<engine::RenderTexture>(image->GetImage())->Read({x, image->Height() - 1 - y, 1, 1})[0];
    }

    Offscreen::Layout layout{64, 64};
};

void Fill(Graphics& g, int color, float depth = 0) {
    g.SetDepth(depth);
    g.FillRect(0, 0, 64, 64, color);
}

TEST_F(OffscreenTest, HasRoomForItsLayoutInItsDensity) {
    // Each side is multiplied by the density and rounded up to a power of two: 240 x 280 at
    // density 2 needs 480 x 560 and gets 512 x 1024, while the standard size is 256 x 512. In the
    // second case 2400 would need 4096, more than the 2048 allowed, so the density falls to 1. In
    // the third, 10 becomes 32 and not 16, because there is a least size.
    const struct {
        int width, height, density, gpuMax, textureWidth, textureHeight, standardWidth, standardHeight;
    } cases[] = {
        {240, 280, 2, 8192, 512, 1024, 256, 512},
        {1200, 700, 2, 2048, 2048, 1024, 2048, 1024}, // only one pixel a unit
        {10, 10, 1, 8192, 32, 32, 32, 32},
    };
    for (const auto& each : cases) {
        Offscreen::RESOLUTION_MAX = each.gpuMax;
        layout = {each.width, each.height};
        const Ref<Image> image = Create(nullptr, nullptr, each.density)->GetImage();
        EXPECT_EQ(image->Width(), each.textureWidth);
        EXPECT_EQ(image->Height(), each.textureHeight);
        EXPECT_EQ(image->StandardWidth(), each.standardWidth);
        EXPECT_EQ(image->StandardHeight(), each.standardHeight);
    }
}

// The dynamic drawing has depth 1000 and the static one depth 0. Within one depth layer the
// greater depth is nearer, so green wins; once the static drawing is in layer 1, red wins in spite
// of its smaller depth.
TEST_F(OffscreenTest, BothLayersShareTheirDepthsUntilTheNextDepthLayer) {
    int depthLayer = 0;
    const auto target = Create(
        [](Graphics& g, Offscreen&) {
            Fill(g, Graphics::GREEN | Graphics::LIME, 1000);
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            g.GetMeshManager().CurrentDepthLayer = depthLayer;
            Fill(g, Graphics::RED);
            return true;
        });
    target->Render();
    EXPECT_EQ(PixelOf(*target, 10, 10), GREEN) << "the nearer one was drawn first";
    depthLayer = 1;
    // The static drawing is kept between renders, so the new depthLayer takes effect only when its
    // callback is made to run again.
    target->RenderStatics();
    target->Render();
    EXPECT_EQ(PixelOf(*target, 10, 10), RED) << "a later layer covers all before it";
}

TEST_F(OffscreenTest, AStaticLayerAtRestLooksAsIfItWereDrawnAnew) {
    const Ref<Image> floor = Image::CreateImage(64, 64), pillar = Image::CreateImage(8, 64, Image::Format::ARGB32),
                     board = Image::CreateImage(64, 8);
    floor->Clear(Graphics::WHITE);
    pillar->Clear(Graphics::RED);
    pillar->SetAlphaType(Image::ALPHATYPE_ALPHATEST);
    board->Clear(Graphics::BLUE);
    board->SetAlphaType(Image::ALPHATYPE_ALPHATEST);
    int walked = 0;
    const auto target = Create(
        [&](Graphics& g, Offscreen&) {
            // Four bars at the depths 0 to 3 start in rows 0, 16, 32 and 48, so some pass behind
            // the pillars and one before them.
            for (float depth = 0; depth < 4; ++depth) {
                g.SetDepth(depth);
                g.FillRect(static_cast<float>(walked), depth * 16, 32, 12, Graphics::LIME);
            }
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            g.SetDepth(-1);
            g.DrawImage(floor, 0, 0);
            g.SetDepth(2); // as near as the pillar, but beside all that moves
            // The board covers rows 50 to 57 and the bar of the same depth rows 32 to 43, so these
            // two cannot meet.
            g.DrawImage(board, 0, 50);
            g.SetDepth(2); // as near as one that moves
            // With walked at 0 the bars cover columns 0 to 31 and cross the left pillar; from 16
            // on they cross the right one instead.
            for (const float x : {8.0f, 40.0f}) g.DrawImage(pillar, x, 0);
            g.SetDepth(4);
            g.SetRenderMode(Graphics::OP_ADD, 128, 127);
            g.FillRect(0, 0, 64, 40, Graphics::BLACK);
            return true;
        });
    const auto draw = [&] {
        const long long before = engine::Renderer::DrawCalls();
        target->Render();
        // The calls are counted before Read, so that only the work of Render is in the number.
        const int calls = static_cast<int>(engine::Renderer::DrawCalls() - before);
        return std::pair(As<engine::RenderTexture>(target->GetImage()->GetImage())->Read({0, 0, 64, 64}), calls);
    };
    // Compares the first picture after a change with the fourth: the pixels must agree, and fewer
    // draw calls show that the static layer was kept, unless isKept is false. Then the bars move
    // on by 8, and the picture made with the resting layer must equal the one made after
    // RenderStatics.
    const auto expectRest = [&](const char* what, bool isKept = true) {
        const auto [picture, calls] = draw();
        for (int i = 0; i < 2; ++i) draw();
        const auto [rested, fewerCalls] = draw();
        EXPECT_EQ(rested, picture) << what;
        EXPECT_EQ(fewerCalls < calls, isKept) << what;
        walked += 8;
        const Array<Pixel> moved = draw().first;
        target->RenderStatics();
        EXPECT_EQ(moved, draw().first) << what;
    };
    expectRest("new");
    floor->Clear(Graphics::BLUE);
    expectRest("an image has changed");
    draw();
    engine::Window::Close();
    // Only the base SetUp runs again; the fixture's own would also reset the failure count in the
    // middle of the test.
    DrawingTest::SetUp();
    expectRest("the GPU has lost everything");
    pillar->SetFilterMode(Image::Filter::Bilinear);
    expectRest("an image has soft edges");
    pillar->SetFilterMode(Image::Filter::Point);
    // With an alpha of 128 the pillar's pixels depend on the bars that move behind it, so no
    // saving of draw calls is expected.
    pillar->Clear(Graphics::GetColorOfRGB(255, 0, 0, 128));
    expectRest("something shows through", false);
    board->Dispose();
    pillar->Dispose();
    floor->Dispose();
}

TEST_F(OffscreenTest, APictureWithoutAlphaIsOpaqueEverywhere) {
    layout.format = Image::Format::RGB24;
    // Nothing is drawn and the alpha still reads 255, whereas an empty pixel in the default format
    // is 0, 0, 0, 0.
    const auto target = Create([](Graphics&, Offscreen&) { return false; });
    target->Render();
    EXPECT_EQ(PixelOf(*target, 10, 10), (Pixel{0, 0, 0, 255}));
}

TEST_F(OffscreenTest, LayersLieWhereTheirTransformsPutThem) {
    const auto draw = [](int color) {
        return [color](Graphics& g, Offscreen&) {
            g.SetClipEnable(true);
            g.SetClip(0, 0, 10, 10); // which moves, too
            g.FillRect(0, 0, 30, 30, color);
            return true;
        };
    };
    const auto target = Create(draw(Graphics::LIME), draw(Graphics::RED));
    // The moved clip leaves columns 20 to 29 and rows 5 to 14 of the larger rectangle.
    target->SetDynamicsTransform(20, 5, 0, 1, 1);
    // The scale of -2 runs the 10 units of the clip leftward from 20 to 0, so columns 0 to 19 and
    // rows 40 to 49 are red.
    target->SetStaticsTransform(20, 40, 0, -2, 1); // mirrored
    target->Render();
    EXPECT_EQ(PixelOf(*target, 20, 5), GREEN);
    EXPECT_EQ(PixelOf(*target, 29, 14), GREEN);
    EXPECT_EQ(PixelOf(*target, 30, 14), NOTHING);
    EXPECT_EQ(PixelOf(*target, 0, 40), RED);
    EXPECT_EQ(PixelOf(*target, 19, 49), RED);
    EXPECT_EQ(PixelOf(*target, 19, 50), NOTHING);
}

TEST_F(OffscreenTest, APictureWithoutChangesStaysWithItsTexts) {
    bool isChanged = true;
    // When the callback answers false it has already drawn lime and added a text, and both must be
    // dropped: the red and the single "old" stay.
    const auto target = Create([&](Graphics& g, Offscreen& offscreen) {
        Fill(g, isChanged ? Graphics::RED : Graphics::LIME);
        offscreen.GetImage()->AddTextRenderTask().Text = isChanged ? "old" : "new";
        return isChanged;
    });
    target->Render();
    isChanged = false;
    for (int i = 0; i < 2; ++i) target->Render();
    EXPECT_EQ(PixelOf(*target, 10, 10), RED);
    const auto texts = target->GetImage()->GetRenderTasks().texts.Tasks();
    ASSERT_EQ(texts.size(), 1u);
    EXPECT_EQ(texts[0].Text, "old");
}

TEST_F(OffscreenTest, ACoveredScreenDrawsAgainAfterAResize) {
    const auto target = Create([](Graphics& g, Offscreen& offscreen) {
        // A callback that draws just once relies on IsEmpty to learn that its picture is lost.
        if (!offscreen.IsEmpty()) return false;
        Fill(g, Graphics::RED);
        return true;
    });
    target->Render();
    EXPECT_FALSE(target->IsEmpty());
    EXPECT_FALSE(target->Resize(60, 60, Image::Format::Default, Image::Filter::Default, false)); // the same power of two
    EXPECT_FALSE(target->IsEmpty());
    EXPECT_TRUE(target->Resize(128, 128, Image::Format::Default, Image::Filter::Default, false));
    EXPECT_TRUE(target->IsEmpty());
    target->Render();
    EXPECT_EQ(PixelOf(*target, 10, 10), RED);
    // Fill covers only 64 x 64, so the rest of the enlarged target stays empty.
    EXPECT_EQ(PixelOf(*target, 100, 100), NOTHING);

    // This resizes the target as well as asking, so each call starts from the size that the last
    // one left. 70 rounds up to the same 128 and shows less, so the picture stays; going from 70
    // to 128 keeps the texture but empties the target.
    const auto fits = [&](int size) {
        return !target->Resize(size, size, Image::Format::Default, Image::Filter::Default, false);
    };
    EXPECT_TRUE(fits(70));
    EXPECT_FALSE(target->IsEmpty());
    EXPECT_TRUE(fits(128));
    EXPECT_TRUE(target->IsEmpty()) << "more is shown than was drawn";
}

TEST_F(OffscreenTest, NightDarkensAndHidesEarlierPictures) {
    const Ref<Image> floor = Image::CreateImage(64, 64);
    floor->Clear(Graphics::WHITE);
    int light = 255;
    const auto target = Create([&](Graphics& g, Offscreen&) {
        g.SetRenderMode(Graphics::OP_REPL, light);
        g.DrawImage(floor, 0, 0);
        return true;
    });
    // The light falls and rises again, so that a rest of an earlier picture would show: white
    // under the 64 would make the pixel lighter.
    for (const int brightness : {255, 128, 64, 255}) {
        light = brightness;
        target->Render();
        const auto level = static_cast<std::uint8_t>(brightness);
        EXPECT_EQ(PixelOf(*target, 10, 10), (Pixel{level, level, level, 255}));
    }
    floor->Dispose();
}

TEST_F(OffscreenTest, TheStaticLayerIsDrawnAgainWhenAnImageOfItIsGone) {
    Ref<Image> image;
    int count = 0;
    const auto target = Create([](Graphics&, Offscreen& offscreen) { return offscreen.IsEmpty(); },
                               [&](Graphics& g, Offscreen&) {
                                   // The colour tells which run drew the image: red the first,
                                   // white a later one. The test disposes the old image before the
                                   // next run replaces it.
                                   image = Image::CreateImage(64, 64);
                                   image->Clear(count++ == 0 ? Graphics::RED : Graphics::WHITE);
                                   g.DrawImage(image, 0, 0);
                                   return true;
                               });
    for (int i = 0; i < 3; ++i) target->Render();
    EXPECT_EQ(count, 1);
    EXPECT_EQ(PixelOf(*target, 10, 10), RED);
    image->Dispose();
    // RenderStatics is not called here. The disposed image alone has to bring the static callback
    // back, and only once in three renders.
    for (int i = 0; i < 3; ++i) target->Render();
    EXPECT_EQ(count, 2);
    EXPECT_EQ(PixelOf(*target, 10, 10), WHITE);
    image->Dispose();
}

TEST_F(OffscreenTest, AFailingCallbackKeepsThePicture) {
    bool isBroken = false;
    const auto target = Create([&](Graphics& g, Offscreen&) {
        Fill(g, isBroken ? Graphics::LIME : Graphics::RED);
        if (isBroken) throw Exception("broken");
        return true;
    });
    target->Render();
    isBroken = true;
    // Render has to take the exception in itself: it counts one failure, leaves the rendering
    // state and keeps the red picture, though lime was already drawn.
    target->Render();
    EXPECT_EQ(engine::Failures::Count(), 1);
    // Without this, TearDown would find the expected failure and fail the test.
    engine::Failures::Reset();
    EXPECT_FALSE(Offscreen::IsRendering());
    EXPECT_EQ(PixelOf(*target, 10, 10), RED);
}

TEST_F(OffscreenTest, ACallbackMayDisposeThePicture) {
    const auto count = [] { return LiveCounter::Report()[Offscreen::CLASS_NAME]; };
    const int alive = count();
    Create([](Graphics& g, Offscreen& offscreen) {
        // The target is disposed in the midst of its own Render, and the callback goes on drawing.
        // The temporary Ref ends with the statement, after which the count of live objects must be
        // what it was before.
        offscreen.Dispose();
        Fill(g, Graphics::RED);
        return true;
    })->Render();
    EXPECT_EQ(count(), alive);
}

TEST_F(OffscreenTest, DrawsOnceIntoAnImage) {
    const Ref<Image> image = Image::CreateImage(20, 10);
    Offscreen::Render(image, [](Graphics& g, Offscreen& offscreen) {
        offscreen.Clear(0, 0, 0, 255);
        g.FillRect(0, 0, 5, 1, Graphics::RED);
        return true;
    });
    EXPECT_EQ(image->GetPixel(4, 0), RED);
    EXPECT_EQ(image->GetPixel(5, 0), (Pixel{0, 0, 0, 255}));
    EXPECT_EQ(image->GetPixel(4, 1), (Pixel{0, 0, 0, 255}));
    image->Dispose();
}

TEST_F(OffscreenTest, APictureLikeTheLastOneNeedsNoNewMemory) {
    const Ref<Image> image = Image::CreateImage(16, 16);
    bool isChanged = true;
    const auto target = Create(
        [&](Graphics& g, Offscreen& offscreen) {
            for (int i = 0; i < 100; ++i) g.DrawImage(image, static_cast<float>(i % 8 * 8), static_cast<float>(i / 8 * 4));
            offscreen.GetImage()->AddTextRenderTask().Text = "a name that is longer than a short text";
            return isChanged;
        },
        [&](Graphics& g, Offscreen&) {
            g.DrawImage(image, 0, 0);
            return true;
        });
    const auto play = [&] {
        // The flag turns before the render, so the answers run false, true, false, true, and the
        // counted rounds cover dropped pictures as well as new ones.
        isChanged = !isChanged;
        target->Render();
    };
    // These rounds let the buffers grow to the size they need; only the four after them are
    // counted.
    for (int i = 0; i < 4; ++i) play();
    const test::AllocationCount count;
    for (int i = 0; i < 4; ++i) play();
    EXPECT_EQ(count.Get(), 0);
    image->Dispose();
}

// They are no part of the picture, so that they stay sharp in every size.
TEST_F(OffscreenTest, TextsAreDrawnWhereThePictureIs) {
    const auto target = Create([](Graphics& g, Offscreen&) {
        Fill(g, Graphics::BLACK);
        g.SetColor(Graphics::RED);
        g.DrawString("■", 20, 10);
        return true;
    });
    target->Render();
    // Row 16 runs through the middle of the text, at 10 + 6, yet no red is found in the picture
    // itself.
    for (int x = 0; x < 64; ++x) EXPECT_EQ(PixelOf(*target, x, 16).r, 0);

    Graphics g;
    g.ResetRender();
    // The red pixels' rectangle on the screen, from the upper left corner.
    const auto findText = [] {
        const int width = engine::Renderer::TargetWidth(), height = engine::Renderer::TargetHeight();
        const Array<Pixel> pixels = engine::Renderer::Read({0, 0, width, height});
        // The edges start the wrong way round, so that any red pixel moves them. If there is none,
        // right stays 0 and left stays at the full width, which gives a negative width.
        int left = width, top = height, right = 0, bottom = 0;
        for (int i = 0; i < pixels.Length(); ++i) {
            if (pixels[i].r < 128) continue;
            const int x = i % width, y = height - 1 - i / width;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
        return Box{left, top, right - left, bottom - top};
    };
    g.DrawImage(target->GetImage(), 5, 7);
    const Box text = findText();
    // The picture is at 5, the text at 20 within it, and 6 more lead to the middle of the sign.
    EXPECT_NEAR(text.x + text.width / 2, 5 + 20 + 6, 1);
    EXPECT_NEAR(text.y + text.height / 2, 7 + 10 + 6, 2);

    // Red left over from the last measurement would stretch the box, so each one begins a new
    // picture.
    engine::Window::BeginPicture();
    g.DrawScaledImage(target->GetImage(), 0, 0, 80, 80, 16, 8, 20, 20); // four times as large
    const Box large = findText();
    EXPECT_NEAR(large.width, 4 * text.width, 4);
    // The part shown starts at 16 and grows from 20 to 80, so a text at 20 in the picture lands at
    // about 4 * (20 - 16) = 16.
    EXPECT_NEAR(large.x, 4 * (text.x - 5 - 16), 4);

    engine::Window::BeginPicture();
    g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
    g.DrawImage(target->GetImage(), 5, 7);
    g.PopMatrix();
    // The matrix shrinks the picture about its own drawing point: the 5 stays and only the 20 is
    // halved, which gives about 15 and not 12.5.
    EXPECT_NEAR(findText().x, 5 + (text.x - 5) / 2, 1);
    EXPECT_NEAR(findText().y, 7 + (text.y - 7) / 2, 1);

    engine::Window::BeginPicture();
    g.DrawImage(target->GetImage(), 0, 0, 0, 0, 20, 64);
    EXPECT_LE(findText().width, 0) << "the part without text";
}

TEST_F(OffscreenTest, BlurSoftensUntilThePictureHasRested) {
    bool isChanged = true;
    const auto target = Create([&](Graphics& g, Offscreen&) {
        g.FillRect(0, 0, 32, 64, Graphics::WHITE);
        g.FillRect(32, 0, 32, 64, Graphics::BLACK);
        return isChanged;
    });
    target->Render();
    // Column 31 is the last white one before the black half, so softening shows there, while
    // column 5 is too far from the edge to change.
    EXPECT_EQ(PixelOf(*target, 31, 10), WHITE);
    target->SetBlur(true);
    target->Render();
    const int soft = PixelOf(*target, 31, 10).r;
    EXPECT_LT(soft, 250);
    EXPECT_GT(soft, 100);
    EXPECT_EQ(PixelOf(*target, 5, 10), WHITE);
    isChanged = false;
    // Once the callback answers false, three renders are allowed for the picture to settle; after
    // them it must stand still.
    for (int i = 0; i < 3; ++i) target->Render();
    const Pixel rested = PixelOf(*target, 31, 10);
    target->Render();
    EXPECT_EQ(PixelOf(*target, 31, 10), rested);
}

// The engine asks for the layout and the picture in every frame.
TEST(OffscreenFramesTest, FollowItsLayout) {
    struct Viewer : engine::IHost {
        Offscreen::Layout layout{64, 64};
        int pictures = 0;
        Ref<Offscreen> target;

        void OnStart() override {
            const auto draw = [this](Graphics&, Offscreen&) { return ++pictures > 0; };
            target = Offscreen::CreateOffscreen(
                draw, nullptr, [this] { return layout; }, 0, 1);
        }
    };
    test::TestHost host;
    Viewer& viewer = host.Start<Viewer>();
    host.Frames(3);
    EXPECT_EQ(viewer.pictures, 3);
    viewer.layout.width = 100;
    host.Frames();
    EXPECT_EQ(viewer.target->GetWidth(), 128);
    // This test has no fixture whose TearDown would dispose the target. The count stays at 4,
    // three frames and one after the new layout, because a disposed target is not asked again.
    viewer.target->Dispose();
    host.Frames();
    EXPECT_EQ(viewer.pictures, 4);
}

} // namespace
} // namespace lumistra
