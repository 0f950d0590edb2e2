/*
 * Tries to buy one store form first with a coin too few, by keys, and then with three to spare, by
 * taps. The window works on the same player and table singletons as the test, so a purchase shows
 * in the form's state and in the purse.
 */
#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra::test {
namespace {

class ShopFormRightsTest : public WindowTest {};

TEST_F(ShopFormRightsTest, AreBoughtForTheirCoins) {
    constexpr int COINS = Purse::RP_COIN, MUSEUM = 2;
    UserData& player = UserData::GetInstance();
    StoreFormData& museum = AppData::GetInstance().tables.storeFormData_[MUSEUM];
    // The price comes from the table, so this stays one coin short whatever the form costs.
    player.purse.researchPoint_[COINS] = museum.buyCost_ - 1;

    Open(SubForm::TYPE_SHOP_STOREFORM);
    CloseTalks();
    ShowPicture("rights diner");
    Press({keys::Right});
    ShowPicture("rights museum");
    Press({keys::Return}); // too dear
    EXPECT_EQ(museum.state_, StoreFormData::STATE_UNFINDED);
    Press({keys::Return, keys::Return}); // what the secretary says
    Press({keys::Right});
    ShowPicture("rights stall");
    Press({keys::Left});

    player.purse.researchPoint_[COINS] = museum.buyCost_ + 3;
    const int button = GameView::GetInstance()->GetGameHeight() / 2 + 56;
    // The first tap must buy nothing; only the second changes the state and takes the coins.
    TapView(120, button); // marks it
    EXPECT_EQ(museum.state_, StoreFormData::STATE_UNFINDED);
    TapView(120, button);
    EXPECT_EQ(museum.state_, StoreFormData::STATE_UNFINDED_SELECTABLE);
    EXPECT_EQ(player.purse.researchPoint_[COINS], 3);
    EXPECT_FALSE(IsOpen());
}

} // namespace
} // namespace lumistra::test
