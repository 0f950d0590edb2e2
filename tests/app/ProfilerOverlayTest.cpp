/*
 * Draws a white game and reads one pixel to see whether the profiler lies over it. ChangePattern
 * steps through the display states, and the pixel is read anew after each step until the overlay
 * is hidden again.
 */
#include "graphics/context/Graphics.h"
#include "services/Profiler.h"
#include "tests/input/PlayedGame.h"

namespace lumistra::test {
namespace {

TEST_F(PlayedGameTest, ShowsTheProfilerOverTheGame) {
    game.onDraw = [](Graphics& g) {
        g.SetColor(Graphics::WHITE);
        g.FillRect(0, 0, static_cast<float>(g.GetWidth()), static_cast<float>(g.GetHeight()));
    };
    const auto corner = [this] {
        constexpr int FRAMES = 25; // more than a second, after which the measurements show
        host->Frames(FRAMES);
        return host->PixelAt(260, 470).g;
    };
    EXPECT_EQ(corner(), 255);
    Profiler::ChangePattern();
    // White drops from 255 to about half, so the overlay darkens the game without covering it.
    EXPECT_NEAR(corner(), 127, 1);
    EXPECT_FALSE(Profiler::Logs().empty());
    Profiler::ChangePattern();
    EXPECT_NEAR(corner(), 127, 1) << "it stands still";
    while (Profiler::IsVisible()) Profiler::ChangePattern();
    EXPECT_EQ(corner(), 255);
}

} // namespace
} // namespace lumistra::test
