/*
 * Checks the price of a research project from both sides: with exactly enough hearts, and with one
 * too few. The fixture sets up three items at 5 hearts each, ChooseAll picks them in the window,
 * and the tests answer the question that follows. Hearts and items must go together or not at all.
 */
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/ItemData.h"

#include <array>

namespace lumistra::test {
namespace {

class ResearchItemsTest : public WindowTest {
protected:
    // Three items, one of each, that cost 5 hearts.
    ResearchItemsTest() {
        // The first three strengthening items get one unit each, the others none, so the window
        // has just these to offer. The table must hold at least three, as the tests follow each
        // pointer in items_.
        std::size_t count = 0;
        for (ItemData& item : AppData::GetInstance().tables.itemData_) {
            if (item.type_ != ItemData::TYPE_STRENGTHEN) continue;
            item.haveNum_ = count < items_.size() ? 1 : 0;
            item.researchCost_ = 5;
            if (count < items_.size()) items_[count++] = &item;
        }
    }
    void ChooseAll() {
        Open(SubForm::TYPE_RESEARCH_GOODS_ITEM);
        ShowPicture("research items");
        // Right adds a unit of the item under the cursor and Down goes to the next: 3 * 5 = 15
        // hearts.
        Press({keys::Right, keys::Down, keys::Right, keys::Down, keys::Right});
        ShowPicture("research items chosen");
    }
    int Hearts() const { return player_.purse.researchPoint_[Purse::RP_HEART]; }
    bool IsResearching() const { return player_.research.project_.state != Research::RESEARCHPSTATE_NONE; }

    UserData& player_ = UserData::GetInstance();
    std::array<ItemData*, 3> items_{};
};

TEST_F(ResearchItemsTest, AgreeingTakesHeartsAndItemsOnce) {
    player_.purse.researchPoint_[Purse::RP_HEART] = 15;
    ChooseAll();
    Press({keys::Return}); // nothing more can be added: asks
    ShowPicture("research question");
    // Asking costs nothing yet; the hearts go with the second Return.
    EXPECT_EQ(Hearts(), 15);
    Press({keys::Return});
    host.Frames(3);
    ShowPicture("research begins");
    EXPECT_TRUE(IsResearching());
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Hearts(), 0);
    for (const ItemData* item : items_) EXPECT_EQ(item->haveNum_, 0);
}

TEST_F(ResearchItemsTest, TooFewHeartsChangeNothing) {
    // One less than the 15 needed, so agreeing must leave hearts, items and project as they were.
    player_.purse.researchPoint_[Purse::RP_HEART] = 14;
    ChooseAll();
    Press({keys::Return, keys::Return});
    EXPECT_FALSE(IsResearching());
    EXPECT_EQ(Hearts(), 14);
    for (const ItemData* item : items_) EXPECT_EQ(item->haveNum_, 1);
}

} // namespace
} // namespace lumistra::test
