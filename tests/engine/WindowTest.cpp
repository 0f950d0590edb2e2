/*
 * Paints whole pictures into the window and reads back what is shown, also after overlays,
 * resizing and reopening. A picture goes through BeginPicture, drawing, FinishPicture and Show,
 * and only a finished one replaces the picture before it. The last two tests open the window
 * themselves, the others rely on the fixture.
 */
#include "tests/engine/DrawingTest.h"

#include "engine/Files.h"
#include "engine/Screen.h"
#include "tests/support/DataFolder.h"

#include <SDL.h>

#include <cstdlib>

namespace lumistra::engine {
namespace {

using WindowTest = DrawingTest;

constexpr Pixel RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, BLACK{0, 0, 0, 255};

void Paint(const ColorF& color) {
    Window::BeginPicture();
    Renderer::ClearColor(color);
    Window::FinishPicture();
    Window::Show();
}

TEST_F(WindowTest, TheLastFinishedPictureStays) {
    Paint({1, 0, 0, 1});
    // The begun picture is never finished, so Show must fall back on the red one.
    Window::BeginPicture(); // and nothing more
    Window::Show();
    EXPECT_EQ(Window::Read().pixels[0], RED);

    // The function draws over the picture for this one showing. The square is 10 wide, so pixel 10
    // is the first one outside it.
    Window::Show([] { Draw({}, {0, 0, 10, 10}, {0, 0, 1, 1}, GREEN); });
    EXPECT_EQ(Window::Read().pixels[0], GREEN);
    EXPECT_EQ(Window::Read().pixels[10], RED);
    Window::Show();
    EXPECT_EQ(Window::Read().pixels[0], RED) << "what lay over it is gone";
}

TEST_F(WindowTest, ADialogInTheMiddleOfAPictureDoesNotSpoilIt) {
    Paint({1, 0, 0, 1});
    RenderTexture offscreen(4, 4);
    Window::BeginPicture();
    Draw({}, {0, 0, 5, 5}, {0, 0, 1, 1}, GREEN);
    {
        const TargetScope scope(&offscreen);
        Draw({}, {0, 0, 2, 4}, {0, 0, 1, 1}, GREEN);
        // Shown while a render texture is the target. Afterwards drawing must go on in that
        // texture, and after the scope in the window's unfinished picture.
        Window::Show([] { Renderer::ClearColor({0, 0, 1, 1}); });
        Draw({}, {2, 0, 2, 4}, {0, 0, 1, 1}, GREEN);
    }
    Draw({}, {5, 0, 5, 5}, {0, 0, 1, 1}, GREEN);
    Window::FinishPicture();
    Window::Show();
    EXPECT_EQ(Window::Read().pixels[0], GREEN);
    EXPECT_EQ(Window::Read().pixels[9], GREEN);
    // Neither the red of the picture before nor the blue of the dialog may show where this picture
    // drew nothing.
    EXPECT_EQ(Window::Read().pixels[10], BLACK);
    // Two halves of 2 by 4, one drawn before the dialog and one after.
    EXPECT_EQ(offscreen.Read({0, 0, 4, 4}), (Array<Pixel>(std::vector<Pixel>(16, GREEN))));
}

TEST_F(WindowTest, AskedResolutionIsReachedAndKeepsThePicture) {
    // Static, as the callback stays registered after the test and must still find it.
    static int changes = 0;
    Screen::OnSizeChanged([] { ++changes; });
    Paint({1, 0, 0, 1});
    Screen::SetResolution(61, 107, false);
    EXPECT_EQ(Screen::Width(), 90) << "not in the middle of a frame";
    Window::UpdateSize();
    // The second call finds nothing new, so the change is reported once.
    Window::UpdateSize();
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Screen::Width(), 61);
    EXPECT_EQ(Screen::Height(), 107);
    EXPECT_EQ(Renderer::TargetWidth(), 61);
    // Nothing was painted since, so the old picture is stretched over the new size.
    Window::Show();
    EXPECT_EQ(Window::Read().pixels, (Array<Pixel>(std::vector<Pixel>(61 * 107, RED))));
    // From a picture of 90 by 160 to a window of 61 by 107, with y turned round: 0 becomes 107,
    // and 80 becomes 80 * 107 / 160 = 53.5.
    const Window::Position corner = Window::ToScreen(90, 0), middle = Window::ToScreen(45, 80);
    EXPECT_FLOAT_EQ(corner.x, 61);
    EXPECT_FLOAT_EQ(corner.y, 107);
    EXPECT_FLOAT_EQ(middle.y, 53.5);

    // Back to the width that the test began with.
    Screen::SetResolution(90, 160, false);
    Window::UpdateSize();
    EXPECT_EQ(Screen::Width(), 90);
}

TEST_F(WindowTest, CapturesTheNextPictureThatIsShown) {
    const test::DataFolder folder;
    const std::string path = Screen::CapturePath("shot.png");
    EXPECT_EQ(path, Files::DataFolder() + "/shot.png");
    EXPECT_EQ(Screen::CapturePath("/tmp/shot.png"), "/tmp/shot.png");
    Paint({1, 0, 0, 1});
    // Only a request: the file is written when the next picture is shown. The blue one after that
    // must not replace it.
    Screen::Capture("shot.png");
    EXPECT_FALSE(Files::Exists(path));
    Paint({0, 1, 0, 1});
    Paint({0, 0, 1, 1});
    const std::optional<Picture> shot = DecodePicture(Files::Read(path).value());
    ASSERT_TRUE(shot);
    EXPECT_EQ(shot->height, 160);
    EXPECT_EQ(shot->pixels[0], GREEN);
}

// The empty set-up keeps the fixture from opening a window first.
class WindowOpenTest : public DrawingTest {
    void SetUp() override {}
};

TEST_F(WindowOpenTest, OpensUnseenOnlyForThoseWhoAsk) {
    // SDL picks its video driver when video starts, so the choices below would come too late.
    if (SDL_WasInit(SDL_INIT_VIDEO)) GTEST_SKIP() << "needs a process of its own";
    for (const char* display : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) ::unsetenv(display);
    EXPECT_THROW(Window::Open("test", 90, 160), NoDisplayException);
    // This driver starts without a display but offers no OpenGL, which gives the second kind of
    // failure.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);
    EXPECT_THROW(Window::Open("test", 90, 160), NoGpuException);
    EXPECT_FALSE(Window::IsOpen());
    EXPECT_THROW(Renderer::Add({}, 4), InvalidOperationException);
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    Window::Open("test", 90, 160);
    EXPECT_TRUE(Window::IsOpen());
}

TEST_F(WindowOpenTest, ATextureOutlivesTheWindowThatFirstShowedIt) {
    // Written and applied once, before the windows below are opened. Each of the two must show it
    // without another Apply.
    Texture texture(1, 1);
    texture.At(0, 0) = RED;
    texture.Apply();
    DrawState state;
    state.texture = &texture;
    for (int i = 0; i < 2; ++i) {
        if (Window::IsOpen()) Window::Close();
        Window::Open("test", 90, 160);
        Window::BeginPicture();
        Draw(state, {0, 0, 1, 1});
        EXPECT_EQ(PixelAt(0, 0), RED);
    }
}

} // namespace
} // namespace lumistra::engine
