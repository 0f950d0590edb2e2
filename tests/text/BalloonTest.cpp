/*
 * Draws balloons into a small picture and takes the bounding box of the lit pixels as the measure
 * of what they cover. The fixture builds its balloon from a white image, which stands out from the
 * black ground. Clips, masks, drawing into an Offscreen and tags are checked by that box; the last
 * test looks at font and side areas from within the callback that the balloon calls while drawing.
 */
#include "text/widgets/Balloon.h"

#include "app/ResourceManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/DataFolder.h"
#include "text/language/Language.h"

#include <functional>

namespace lumistra {
namespace {

constexpr float X = 45, Y = 100; // where the tail points

// A balloon without a text, whose frame takes 28 to 60 and 71 to 98 and whose tail ends at 100.
class BalloonTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        Config::PRINT = false;
        DrawingTest::SetUp();
        image_ = Image::CreateImage(8, 9);
        image_->Clear(Graphics::WHITE);
        resource_->img = New<Array<Ref<Image>>>(Array<Ref<Image>>{image_});
        SebFile file;
        file.frameCount = 10;
        SebFile::Layer& layer = file.layers.emplace_back();
        for (int frame = 0; frame < file.frameCount; ++frame)
            layer.push_back({.FrameNo = frame, .TexId = 0, .W = 6, .H = frame < 6 ? 8 : frame == 9 ? 6 : 9});
        balloon.Seb = New<Seb>(std::move(file));
        balloon.Seb->Resource = resource_;
        balloon.SetSpace(10, 10, 5, 5, nullptr);
    }
    void TearDown() override {
        Offscreen::DisposeAll();
        // One test raises this static limit to 8192, which would otherwise reach the tests after
        // it.
        Offscreen::RESOLUTION_MAX = -1;
        image_->Dispose();
        Language::InitStaticFields();
        DrawingTest::TearDown();
    }

    // The pixels that are not black, in logical coordinates.
    static Rectangle Shown(const std::function<void(Graphics&)>& draw) {
        Graphics g;
        engine::Window::BeginPicture();
        g.Init(nullptr);
        g.ResetRender();
        g.Scale(100);
        draw(g);
        constexpr int WIDTH = 90, HEIGHT = 160;
        const Array<engine::Pixel> pixels = engine::Renderer::Read({0, 0, WIDTH, HEIGHT});
        // Starts inside out, so that the first lit pixel sets all four sides. With none lit it
        // comes back as 90, 160, 0, 0, which is HIDDEN below.
        Rectangle shown(WIDTH, HEIGHT, 0, 0);
        for (int y = 0; y < HEIGHT; ++y)
            for (int x = 0; x < WIDTH; ++x) {
                // Rows are read from the bottom up: y = 0 is row 159. Green alone will do, as the
                // image is white.
                if (pixels[(HEIGHT - 1 - y) * WIDTH + x].g == 0) continue;
                shown = {std::min(shown.left, x), std::min(shown.top, y), std::max(shown.right, x + 1),
                         std::max(shown.bottom, y + 1)};
            }
        return shown;
    }

    Balloon balloon;

private:
    const test::DataFolder folder_;
    const Ref<ResourceManager> resource_ = New<ResourceManager>();
    Ref<Image> image_;
};

TEST_F(BalloonTest, CoversNothingThatItMayNot) {
    // Left, top, right, bottom, the last two exclusive, while SetClip and AddMask take a corner
    // with width and height: the clip 35, 80, 15, 40 reaches to 50 and 120, and the balloon itself
    // ends at 100. A mask whose remainder is no rectangle hides the whole balloon. At half size
    // the distances from the tail halve: left is 45 - 17 / 2 = 36.5 and top 100 - 29 / 2 = 85.5,
    // so the pixels touched begin at 36 and 85.
    constexpr Rectangle WHOLE(28, 71, 60, 100), HIDDEN(90, 160, 0, 0);
    const struct {
        const char* name;
        std::function<void(Balloon&)> change;
        Rectangle shown;
    } cases[] = {
        {"plain", [](Balloon&) {}, WHOLE},
        {"without its tail", [](Balloon& b) { b.SetTail(false); }, {28, 71, 60, 98}},
        {"clip", [](Balloon& b) { b.SetClip(35, 80, 15, 40); }, {35, 80, 50, 100}},
        {"mask over the upper half", [](Balloon& b) { b.AddMask(0, 60, 90, 20); }, {28, 80, 60, 100}},
        {"mask over the right side", [](Balloon& b) { b.AddMask(50, 60, 40, 60); }, {28, 71, 50, 100}},
        {"mask over a corner", [](Balloon& b) { b.AddMask(0, 60, 40, 20); }, HIDDEN},
        {"mask inside", [](Balloon& b) { b.AddMask(40, 80, 5, 5); }, HIDDEN},
        {"mask beside", [](Balloon& b) { b.AddMask(0, 0, 20, 160); }, WHOLE},
        {"half as large", [](Balloon& b) { b.Scale = 0.5f; }, {36, 85, 53, 100}},
    };
    for (const auto& example : cases) {
        Balloon changed = balloon;
        example.change(changed);
        EXPECT_EQ(Shown([&](Graphics& g) { changed.Draw(g, X, Y); }), example.shown) << example.name;
        // One draw moves the frame on by one, even where the balloon stays hidden.
        EXPECT_EQ(changed.Frame, 1) << example.name;
    }
}

TEST_F(BalloonTest, ShowsOverThePictureIntoWhichItIsDrawn) {
    Offscreen::RESOLUTION_MAX = 8192;
    for (const int density : {1, 2}) {
        for (const bool isMasked : {false, true}) {
            const Ref<Offscreen> target = Offscreen::CreateOffscreen(
                [&](Graphics& g, Offscreen&) {
                    balloon.Draw(g, X, Y);
                    // The mask counts in pixels of the target: at density 2 it is 0, 120, 180, 40,
                    // which again covers the rows 60 to 80 of the layout.
                    if (isMasked) g.MaskBalloon(0, 60 * density, 90 * density, 20 * density);
                    return true;
                },
                nullptr,
                [] {
                    return Offscreen::Layout{90, 160};
                },
                0, density);
            target->Render();
            const Rectangle shown = Shown([&](Graphics& g) {
                const Ref<Image>& image = target->GetImage();
                g.DrawScaledImage(image, 0, 0, 90, 160, 0, 0, 90, 160);
            });
            EXPECT_EQ(shown, isMasked ? Rectangle(28, 80, 60, 100) : Rectangle(28, 71, 60, 100)) << density;
        }
    }
    Graphics g;
    EXPECT_FALSE(g.RecordBalloon(balloon, X, Y));
}

TEST_F(BalloonTest, TagsTakeNoRoom) {
    balloon.SetShadow(false, 0);
    const auto show = [&](const char* text) {
        balloon.SetText(text);
        return Shown([&](Graphics& g) { balloon.Draw(g, X, Y); });
    };
    EXPECT_EQ(show("<co=FF0000>赤</co>と黒"), show("赤と黒"));
}

TEST_F(BalloonTest, ItsTextFitsAndItsSidesAreDrawn) {
    int calls = 0;
    balloon.SetText("いらっしゃい");
    // Far too narrow for the text, so the font shrinks to a height of 5 while drawing; six signs
    // of 5 make the 30 between the two sides.
    balloon.WidthMax = 1;
    balloon.SetSpace(10, 12, 0, 0, [&](Graphics& g, float textTop, const RectangleF& left, const RectangleF& right, int frame) {
        EXPECT_EQ(g.GetFont().GetHeight(), 5);
        EXPECT_EQ(textTop, -15);
        EXPECT_EQ(left.top, textTop);
        EXPECT_EQ(left.Width(), 10);
        EXPECT_EQ(right.Width(), 12);
        EXPECT_EQ(right.left - left.right, 30);
        EXPECT_EQ(frame, calls++);
    });
    Shown([&](Graphics& g) {
        for (int i = 0; i < 2; ++i) balloon.Draw(g, X, Y);
        // The font of the Graphics has to be back at its old height after the draw.
        EXPECT_EQ(g.GetFont().GetHeight(), 12);
    });
    // Without this count the checks in the callback would also pass if it never ran.
    EXPECT_EQ(calls, 2);
}

} // namespace
} // namespace lumistra
