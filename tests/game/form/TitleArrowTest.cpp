// Arrows beside a window's title, which share their surroundings with scroll bars and with touches anywhere.

#include "game/form/view/GameView.h"
#include "tests/game/form/WindowTest.h"

namespace lumistra::test {
namespace {

class TitleArrowTest : public WindowTest {};

TEST_F(TitleArrowTest, TurnsThePage) {
    constexpr int X = 222, Y = 35, LIFTED = 13;
    const struct {
        int type, y;
    } cases[] = {{SubForm::TYPE_SHELF_INFO, Y}, {SubForm::TYPE_CLERK_INFO, Y}, {SubForm::TYPE_GUEST_INFO_FROM_ALL, Y},
                 {SubForm::TYPE_ALL_INFO, Y},   {SubForm::TYPE_ITEM_ALL, Y},   {SubForm::TYPE_TOWN_ALL_MAYOR2, LIFTED}};
    for (const auto& [type, y] : cases) {
        SCOPED_TRACE("window " + std::to_string(type));
        Open(type);
        const int before = window->page_;
        TapView(X, GameView::GetInstance()->GetGameHeight() / 2 - 120 + y);
        host.Frames(2);
        EXPECT_TRUE(IsOpen());
        EXPECT_NE(window->page_, before);
        CloseAll();
    }
}

} // namespace
} // namespace lumistra::test
