/*
 * Compares text drawn as images of the platform's renderer with the engine's own text, and counts
 * how often the platform has to render. One form stays open, and its draw handler runs whatever
 * Show has put into draw_ for a single frame. Find draws such a frame, reads back the picture and
 * reduces it to the bounds and amount of red. What is to be measured must therefore be red on a
 * ground without red.
 */
#include "engine/NativeClass.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "native/ZelunPlugin.h"
#include "tests/app/TestApplication.h"

#include <algorithm>

namespace lumistra::test {
namespace {

// Texts that are shown as images of the platform's text renderer.
class FontTextureTest : public ApplicationTest {
protected:
    using Drawing = std::function<void(Graphics&)>;
    void SetUp() override {
        Start();
        app.on["A.Draw"] = [this] {
            if (draw_) draw_(*Graphics::GetCurrent());
            return true;
        };
        app.Push("A");
        host->Frames(2);
    }
    void Show(const Drawing& draw) {
        draw_ = draw;
        host->Frames();
        // Cleared at once, since a drawing may refer to locals of its test and must not run in
        // later frames.
        draw_ = nullptr;
    }

    // The pixels that a red text covers, and how much red they have in all.
    struct Area {
        int left, top, right, bottom;
        double red;
    };
    Area Find(const Drawing& draw) {
        Show(draw);
        const engine::Picture picture = host->Picture();
        // The bounds start inside out, so the first red pixel sets all four. If there is none,
        // left stays greater than right.
        Area area{picture.width, picture.height, 0, 0, 0};
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                // The rows lie bottom up: y = 0 reads the last row of the array.
                const int red = picture.pixels[(picture.height - 1 - y) * picture.width + x].r;
                area.red += red / 255.0;
                // Faint edge pixels count for the sum but not for the bounds, which a soft edge
                // would otherwise widen.
                if (red < 32) continue;
                area = {std::min(area.left, x), std::min(area.top, y), std::max(area.right, x), std::max(area.bottom, y),
                        area.red};
            }
        }
        return area;
    }

private:
    Drawing draw_;
};

TEST_F(FontTextureTest, LooksLikeTheEnginesOwnText) {
    constexpr int CENTER = Graphics::ANCHOR_CENTER, BOTTOM = Graphics::ANCHOR_BOTTOM;
    const struct {
        const char* name;
        Drawing draw;
    } cases[] = {
        {"plain", [](Graphics& g) { g.DrawString("田田", 60, 80); }},
        {"below the line", [](Graphics& g) { g.DrawString("gjg", 60, 80); }},
        {"anchored", [](Graphics& g) { g.DrawString("田田", 60, 80, CENTER | BOTTOM); }},
        {"translucent",
         [](Graphics& g) {
             g.SetRenderMode(Graphics::OP_ADD, 128, 127);
             g.DrawString("田田", 60, 80);
         }},
        {"darkened",
         [](Graphics& g) {
             g.SetRenderMode(Graphics::OP_REPL, 128, 0);
             g.DrawString("田田", 60, 80);
         }},
        {"large",
         [](Graphics& g) {
             g.PushMatrix(Matrix::Scale(2, 2));
             g.DrawString("田田", 60, 80, CENTER | BOTTOM);
             g.PopMatrix();
         }},
        {"outlined", [](Graphics& g) { g.DrawStringBold("田田", 60, 80, Graphics::RED); }},
    };
    for (const auto& example : cases) {
        const auto draw = [&](bool isImage) {
            return [&, isImage](Graphics& g) {
                // Covers what earlier frames left, so that only the text is red.
                g.FillRect(0, 0, 300, 500, Graphics::BLACK);
                g.SetColor(Graphics::RED);
                g.PushFont(24);
                g.PushFontTexture(isImage);
                example.draw(g);
                g.PopFontTexture();
                // Some cases change the render mode; it is put back for whatever is drawn next.
                g.SetRenderMode();
            };
        };
        const Area text = Find(draw(false)), image = Find(draw(true));
        // Two empty pictures would agree in everything below, so the text must first be seen at
        // all.
        EXPECT_GT(text.red, 50) << example.name;
        // The edges are smoothed differently, so an eighth is allowed: 400 may differ by 50.
        EXPECT_NEAR(image.red, text.red, text.red / 8) << example.name;
        EXPECT_NEAR(image.left, text.left, 1) << example.name;
        EXPECT_NEAR(image.top, text.top, 1) << example.name;
        EXPECT_NEAR(image.right, text.right, 1) << example.name;
        EXPECT_NEAR(image.bottom, text.bottom, 1) << example.name;
    }
}

TEST_F(FontTextureTest, IsRenderedOnceForAsLongAsItShows) {
    int count = 0;
    // Takes the place of both platform methods: it counts the call and gives the same tiny image
    // each time.
    const auto render = [&count](engine::NativeArguments) {
        ++count;
        return engine::NativeValue(Bytes{0, 0, 0, 1, 0, 0, 0, 1, 255, 255, 255, 255});
    };
    ZelunPlugin::Utility->Method("makeFontTexture", render).Method("makeFontTextureBold", render);
    const auto renderings = [&](const char* text, int color, bool isBold = false) {
        count = 0;
        Show([=](Graphics& g) {
            g.SetColor(color);
            EXPECT_TRUE(isBold ? g.GetFontTextureBold(text) : g.GetFontTexture(text));
        });
        return count;
    };
    EXPECT_EQ(renderings("店", Graphics::RED), 1);
    EXPECT_EQ(renderings("店", Graphics::RED), 0);
    // The mask changes only the alpha, and the stored image still serves. Another colour or the
    // bold style needs an image of its own.
    EXPECT_EQ(renderings("店", Graphics::RED & 0x40FFFFFF), 0) << "the alpha is that of the drawing";
    EXPECT_EQ(renderings("店", Graphics::BLUE), 1);
    EXPECT_EQ(renderings("店", Graphics::RED, true), 1);
    host->Frames(37); // with those above, 40 without use
    EXPECT_EQ(renderings("店", Graphics::RED), 0);
    // Before the last use, 2 + 37 = 39 frames went by without this image and it was kept. Now 40
    // go by, and it has to be rendered again.
    host->Frames(40);
    EXPECT_EQ(renderings("店", Graphics::RED), 1);
}

} // namespace
} // namespace lumistra::test
