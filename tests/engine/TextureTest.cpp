/*
 * Draws textures into the window or into render textures and reads single pixels back, to pin down
 * when written pixels take effect. A texture is written in memory, handed over by Apply and then
 * drawn through a DrawState that points to it. The fixture from DrawingTest.h supplies the window,
 * Draw and PixelAt. Later tests cover the lifetime of textures and the sizes that are refused.
 */
#include "tests/engine/DrawingTest.h"

#include "core/LiveObjects.h"

#include <thread>

namespace lumistra::engine {
namespace {

using TextureTest = DrawingTest;

constexpr Pixel RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, BLUE{0, 0, 255, 255};

// The state keeps only the address, so the texture must live until the draw is made.
DrawState Showing(Texture& texture) {
    DrawState state;
    state.texture = &texture;
    return state;
}

TEST_F(TextureTest, WrittenPixelsShowAfterApplyAndOnlyInWhatIsDrawnLater) {
    Texture texture(3, 2);
    for (Pixel& pixel : texture.Pixels()) pixel = RED;
    texture.Apply();
    Draw(Showing(texture), {0, 0, 3, 2}, {0, 0, 3, 2});
    // Without Apply this stays in memory: the draw at x 10 still shows red at (11, 1).
    texture.At(1, 1) = GREEN;
    Draw(Showing(texture), {10, 0, 3, 2}, {0, 0, 3, 2});
    // Hands over just the one changed pixel. The draw at x 20 shows it at (21, 1), while the
    // copies at x 0 and x 10 keep their red.
    texture.Apply({1, 1, 1, 1});
    Draw(Showing(texture), {20, 0, 3, 2}, {0, 0, 3, 2});
    EXPECT_EQ(PixelAt(1, 1), RED);
    EXPECT_EQ(PixelAt(11, 1), RED);
    EXPECT_EQ(PixelAt(21, 1), GREEN);
    EXPECT_EQ(PixelAt(20, 1), RED);

    texture.Resize(1, 1);
    texture.At(0, 0) = BLUE;
    texture.Apply();
    Draw(Showing(texture), {30, 0, 1, 1});
    EXPECT_EQ(PixelAt(30, 0), BLUE);
}

TEST_F(TextureTest, FormatsWithoutAlphaAreOpaque) {
    Texture texture(1, 1, TextureFormat::RGB24);
    // The alpha of 40 has no place in RGB24, so it comes back as 255 both from the texture and
    // from the window.
    texture.At(0, 0) = {10, 20, 30, 40};
    texture.Apply();
    Draw(Showing(texture), {0, 0, 1, 1});
    EXPECT_EQ(texture.At(0, 0), (Pixel{10, 20, 30, 255}));
    EXPECT_EQ(PixelAt(0, 0), (Pixel{10, 20, 30, 255}));
    RenderTexture target(2, 2, TextureFormat::RGB565);
    EXPECT_EQ(target.Read({0, 0, 1, 1})[0], (Pixel{0, 0, 0, 255}));
}

TEST_F(TextureTest, FilterAndWrapBelongToTheDraw) {
    Texture texture(2, 1);
    texture.At(0, 0) = RED;
    texture.At(1, 0) = GREEN;
    texture.Apply();
    // Twice as wide as the texture. Its last column fills the surplus at first; with Repeat the
    // two columns start over.
    const Box twice{0, 0, 4, 1};
    Draw(Showing(texture), {0, 0, 4, 1}, twice);
    texture.SetWrap(Wrap::Repeat);
    Draw(Showing(texture), {0, 1, 4, 1}, twice);
    texture.SetFilter(Filter::Bilinear);
    // Two columns over three pixels: the middle of pixel 1 lies at 1.5 * 2 / 3 = 1, on the border
    // between red and green, so each gives half of 255.
    Draw(Showing(texture), {0, 2, 3, 1}, {0, 0, 2, 1});
    EXPECT_EQ(Renderer::Read({0, 0, 4, 1}), (Array<Pixel>{RED, GREEN, GREEN, GREEN}));
    EXPECT_EQ(Renderer::Read({0, 1, 4, 1}), (Array<Pixel>{RED, GREEN, RED, GREEN}));
    EXPECT_NEAR(PixelAt(1, 2).r, 128, 2);
}

TEST_F(TextureTest, ARenderTextureKeepsItsPicture) {
    RenderTexture target(7, 5);
    {
        const TargetScope scope(&target);
        EXPECT_EQ(Renderer::TargetWidth(), 7);
        Draw({}, {0, 0, 7, 1}, {0, 0, 1, 1}, RED);
        {
            RenderTexture inner(3, 3);
            const TargetScope innerScope(&inner);
            Draw({}, {0, 0, 3, 3}, {0, 0, 1, 1}, GREEN);
        }
        // The inner scope has ended, so this goes to the outer target again.
        Draw({}, {0, 4, 7, 1}, {0, 0, 1, 1}, {0, 0, 255, 128});
    }
    Window::FinishPicture();
    Window::Show();
    Window::BeginPicture();
    Renderer::ClearColor({0, 1, 0, 1});
    Draw(Showing(target), {10, 10, 7, 5}, {0, 0, 7, 5});
    EXPECT_EQ(PixelAt(10, 10), RED);
    EXPECT_EQ(PixelAt(10, 12), GREEN) << "the rest is clear";
    // 255 at alpha 128 leaves about 128 in the target, and drawing that at half strength leaves
    // about 64.
    EXPECT_NEAR(PixelAt(16, 14).b, 64, 1) << "half blue, drawn half";
    EXPECT_EQ(target.Read({6, 0, 1, 1})[0], RED);
    target.Resize(9, 9);
    EXPECT_EQ(target.Read({0, 0, 1, 1})[0], Pixel());
}

TEST_F(TextureTest, ThousandsOfTexturesLeaveNothingBehind) {
    // Clears away what earlier tests dropped, or it would be counted in before and be gone at the
    // end.
    GpuName::FreeDead();
    const auto before = LiveCounter::Report();
    std::vector<Ref<Texture>> late;
    for (int i = 0; i < 1000; ++i) {
        Ref<Texture> texture = i % 10 == 0 ? Ref<Texture>(New<RenderTexture>(8, 8)) : New<Texture>(8, 8);
        Draw(Showing(*texture), {0, 0, 8, 8});
        // A third is destroyed by hand, a third is kept for later and the rest go at the end of
        // their round. Their GPU textures still count until the picture is done.
        if (i % 3 == 0) texture->Destroy();
        if (i % 3 == 1) late.push_back(std::move(texture));
    }
    EXPECT_GT(LiveCounter::Report()["GPU texture"], 900);
    // The last references go on another thread, which has no GPU context of its own.
    std::thread([&late] { late.clear(); }).join();
    Window::FinishPicture();
    Window::Show();
    EXPECT_EQ(LiveCounter::Report(), before);
}

TEST_F(TextureTest, ADestroyedTextureDrawsWhiteAndAnImpossibleOneIsRefused) {
    Texture texture(4, 4);
    texture.Destroy();
    EXPECT_EQ(texture.Width(), 0);
    Draw(Showing(texture), {0, 0, 1, 1}, {0, 0, 0, 0});
    EXPECT_EQ(PixelAt(0, 0), (Pixel{255, 255, 255, 255}));
    EXPECT_THROW(Texture(0, 4), ArgumentException);
    EXPECT_THROW(Texture(4, Texture::MAX_SIDE + 1), ArgumentException);
}

} // namespace
} // namespace lumistra::engine
