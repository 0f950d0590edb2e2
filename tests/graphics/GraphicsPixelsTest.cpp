#include "base/JRandom.h"
#include "engine/RenderTexture.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"
#include "tests/support/AllocationCount.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace lumistra {
namespace {

using engine::Pixel;
using engine::Renderer;
using Pixels = Array<Pixel>;

constexpr int WIDTH = 90, HEIGHT = 160;

// A picture whose pixels all differ, with the alphas that alphaAt gives.
Ref<Image> Pattern(
    int width, int height, const std::function<int(int x, int y)>& alphaAt = [](int, int) { return 255; }) {
    auto texture = New<engine::Texture>(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const auto part = [](int value) { return static_cast<std::uint8_t>(value); };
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
    static Pixels ReadAll() { return Renderer::Read({0, 0, WIDTH, HEIGHT}); }

    // The same drawing by each way that leads to the screen.
    using Drawing = std::function<void(Graphics&)>;
    Pixels DrawAtOnce(const Drawing& draw) {
        engine::Window::BeginPicture();
        Start(g);
        draw(g);
        return ReadAll();
    }
    Pixels DrawCollected(const Drawing& draw) {
        return DrawAtOnce([&](Graphics& graphics) {
            graphics.BeginGLRender(true);
            draw(graphics);
            graphics.EndGLRender(false);
        });
    }
    static Pixels DrawOffscreen(const Drawing& draw) {
        const Ref<Image> image = Image::CreateImage(WIDTH, HEIGHT, Image::Format::ARGB32);
        Offscreen::Render(image, [&](Graphics& graphics, Offscreen& offscreen) {
            offscreen.Clear(0, 0, 0, 255);
            graphics.SetClipEnable(true);
            draw(graphics);
            return true;
        });
        Pixels pixels = image->GetNativePixels(0, 0, WIDTH, HEIGHT);
        image->Dispose();
        return pixels;
    }
    // An offscreen picture is larger, so that an edge right between two pixels may fall to the other one.
    void ExpectSamePixels(const Drawing& draw, const std::string& what, bool hasHalfPixels = false) {
        const Pixels expected = DrawAtOnce(draw);
        EXPECT_EQ(CountDifferences(DrawCollected(draw), expected), 0) << what << ", collected";
        if (hasHalfPixels) return;
        EXPECT_EQ(CountDifferences(DrawOffscreen(draw), expected), 0) << what << ", offscreen";
    }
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
    EXPECT_EQ(Renderer::Read({4, HEIGHT - 7 - 13, 21, 13}), image->GetNativePixels(0, 0, 21, 13));
    EXPECT_EQ(PixelAt(3, HEIGHT - 10), (Pixel{0, 0, 0, 255})) << "the neighbour on the left";
    EXPECT_EQ(PixelAt(25, HEIGHT - 10), (Pixel{0, 0, 0, 255})) << "the neighbour on the right";
    g.DrawImage(image, 40, 50, 5, 3, 8, 6);
    EXPECT_EQ(Renderer::Read({40, HEIGHT - 50 - 6, 8, 6}), image->GetNativePixels(5, 3, 8, 6));
}

// Opaque and alpha-tested pictures and shapes, strewn, mirrored, clipped and scaled.
TEST_F(GraphicsPixelsTest, LooksTheSameAtOnceAndCollected) {
    const Ref<Image> images[] = {Pattern(16, 16), Pattern(9, 14, [](int x, int y) { return (x + y) % 3 ? 255 : 0; })};
    for (const float scale : {100.0f, 200.0f, 250.0f, 300.0f}) {
        const auto scene = [&](Graphics& graphics) {
            JRandom random(7);
            graphics.Scale(scale);
            const auto place = [&] { return static_cast<float>(random.NextInt(70) * 100 / scale); };
            for (int i = 0; i < 150; ++i) {
                if (i == 60) graphics.PushClip(3, 5, 22, 33);
                if (i == 100) graphics.PopClip();
                const float x = place(), y = place() * 2;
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
        ExpectSamePixels(scene, "scale " + std::to_string(scale), scale == 250);
    }
}

TEST_F(GraphicsPixelsTest, TilesHaveNoSeams) {
    // White tiles with red neighbours in their texture, on a black ground.
    auto texture = New<engine::Texture>(64, 64);
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 64; ++x) {
            const bool isTile = x >= 16 && x < 32 && y >= 32 && y < 48;
            texture->At(x, y) = isTile ? Pixel{255, 255, 255, 255} : Pixel{255, 0, 0, 255};
        }
    }
    texture->Apply();
    const Ref<Image> image = New<Image>(texture);
    for (int scale = 100; scale <= 400; scale += 7) {
        const auto floor = [&](Graphics& graphics) {
            graphics.Scale(static_cast<float>(scale));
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

} // namespace
} // namespace lumistra
