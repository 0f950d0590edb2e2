// How picture and pad share windows of different shapes.

#include "game/map/GameView.h"
#include "game/map/MapForm.h"
#include "tests/game/GameRun.h"

namespace lumistra::test {
namespace {

struct Shape {
    int width, height; // of the window
    int viewWidth, viewHeight, smallestZoom;
    int side; // what the soft keys cover at each side of the view
};

class ViewLayoutTest : public GameRun {};

TEST_F(ViewLayoutTest, SuitsTheWindow) {
    constexpr Shape SHAPES[] = {
        {540, 960, 240, 361, 60, 0},  {480, 960, 240, 412, 60, 0},   {960, 1080, 240, 240, 60, 0},
        {800, 800, 240, 240, 60, 18}, {1280, 720, 426, 240, 75, 61}, {1920, 1080, 426, 240, 75, 61},
    };
    GoToTitle();
    for (const Shape& shape : SHAPES) {
        host.Resize(shape.width, shape.height);
        host.Frames(3);
        const std::string window = std::to_string(shape.width) + "x" + std::to_string(shape.height);
        GameView& view = *GameView::GetInstance();
        EXPECT_EQ(view.GetGameWidth(), shape.viewWidth) << window;
        EXPECT_EQ(view.GetGameHeight(), shape.viewHeight) << window;
        EXPECT_EQ(MapForm::GetScaleMin(), shape.smallestZoom) << window;
        EXPECT_EQ(GameView::GetSideSoftWidth(), shape.side) << window;
    }
}

} // namespace
} // namespace lumistra::test
