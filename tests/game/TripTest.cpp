// The company trip from its call to the treasures that come home.

#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::test {
namespace {

// Most tests here fill the trip's lists and state by hand and open the window of one stage, so
// that they need not play all that leads to it.
class TripTest : public WindowTest {
protected:
    UserData& player = UserData::GetInstance();

    // Looks at the top form before each press, so nothing is pressed when the form is there
    // already. It gives up after 200 presses, and the ASSERT then reports the form that is on top
    // instead.
    void PressUntil(const std::string& form) {
        for (int presses = 0; TopForm() != form && presses < 200; ++presses) {
            host.Press(keys::Return);
            host.Frames(5);
        }
        ASSERT_EQ(TopForm(), form);
    }
};

TEST_F(TripTest, StaffGatherAndSetOff) {
    // Enough to pay for the call; that it costs something shows in the smaller number after the
    // first press.
    player.purse.researchPoint_[Purse::RP_HEART] = 1000;
    const Ref<GuestData> researcher = player.staff.clerkDataList_.ElementAt(1);
    researcher->map_ = nullptr; // from the break room everybody comes
    player.research.researchClerkData_ = researcher;
    // With a project waiting for its researcher, this one must stay out of the party, though
    // called from the break room like the others.
    player.research.project_.state = Research::RESEARCHPSTATE_WAIT;
    Open(SubForm::TYPE_COMPANYTRIP_RECRUIT);
    host.Press(keys::Return);
    EXPECT_LT(player.purse.researchPoint_[Purse::RP_HEART], 1000);
    PressUntil("SubForm:111");
    EXPECT_FALSE(player.exploration.searchJoinList_.empty());
    EXPECT_EQ(std::ranges::count(player.exploration.searchJoinList_, Weak<GuestData>(researcher)), 0);
    player.research.project_.state = Research::RESEARCHPSTATE_NONE;
    // Gathering alone must not start the trip; only the presses after the list do.
    EXPECT_EQ(player.exploration.trip_.state, Exploration::SEARCHSTATE_NONE);
    PressUntil("GameForm");
    EXPECT_EQ(player.exploration.trip_.state, Exploration::SEARCHSTATE_START);
}

TEST_F(TripTest, ThePlayerMayThinkAgain) {
    // The party is put together by hand, so the list opens without the call before it.
    player.exploration.searchJoinList_ = {player.staff.clerkDataList_.ElementAt(0)};
    Open(SubForm::TYPE_COMPANYTRIP_RECRUITLIST);
    host.Press(keys::RightShift); // sets off
    EXPECT_EQ(TopForm(), "SubForm:113");
    host.Press(keys::Escape);
    EXPECT_EQ(TopForm(), "SubForm:111");
    // Going back from the question must keep both the party and the trip as they were.
    EXPECT_FALSE(player.exploration.searchJoinList_.empty());
    EXPECT_EQ(player.exploration.trip_.state, Exploration::SEARCHSTATE_NONE);
}

// A touch on one of the party only selects them, so that they can be taken out; the last row asks for more at once.
TEST_F(TripTest, AFingerChoosesWhoGoes) {
    player.exploration.searchJoinList_ = {player.staff.clerkDataList_.ElementAt(0), player.staff.clerkDataList_.ElementAt(1)};
    Open(SubForm::TYPE_COMPANYTRIP_RECRUITLIST);
    const auto tapRow = [this](int row) {
        // Rows are counted from a window 240 high in the middle of the view. With a view 412 high,
        // row 1 is touched at 206 - 120 + 77 + 16 + 8 = 187, the middle of its 16.
        constexpr int FIRST = 77, STEP = 16;
        TapView(100, GameView::GetInstance()->GetGameHeight() / 2 - 120 + FIRST + STEP * row + STEP / 2);
    };
    // The second touch falls on the row already selected and still must not open anything.
    for (const int row : {1, 1}) tapRow(row);
    EXPECT_EQ(TopForm(), "SubForm:111");
    EXPECT_EQ(window->select_, 1);
    // Two members fill rows 0 and 1, so row 2 is the one that asks for more.
    tapRow(2);
    EXPECT_EQ(TopForm(), "SubForm:112");
    Open(SubForm::TYPE_COMPANYTRIP_RECRUITLIST_ADD);
    tapRow(0); // the heading of a shop
    EXPECT_EQ(window->select_, 1);
}

TEST_F(TripTest, APartyWithoutStrengthAsksAndGoesOnOrHome) {
    player.exploration.searchJoinList_ = {player.staff.clerkDataList_.ElementAt(0)};
    player.purse.researchPoint_[Purse::RP_COIN] = 100;
    auto& trip = player.exploration.trip_;
    trip.goal = 1'000'000;
    // The first round ends with the trip under way and strength regained, so state, count, stamina
    // and treasures are all set anew for the second.
    for (const bool givesUp : {false, true}) {
        trip.state = Exploration::SEARCHSTATE_VSCORN_ESCAPE;
        trip.stateCount = 0;
        trip.stamina = 0;
        player.exploration.searchTresureList_ = {Exploration::SEARCHOBJTRESURE_BAG};
        WaitFor("SubForm:139");
        // Return alone goes on with the trip; Left first moves to the answer that ends it.
        if (givesUp) host.Press(keys::Left);
        PressUntil("GameForm");
        EXPECT_EQ(trip.state, givesUp ? Exploration::SEARCHSTATE_END_LOSE : Exploration::SEARCHSTATE_START);
        EXPECT_EQ(trip.stamina > 0, !givesUp);
    }
}

TEST_F(TripTest, TreasuresAreTakenHome) {
    player.exploration.searchJoinList_ = {player.staff.clerkDataList_.ElementAt(0)};
    player.exploration.searchTresureList_ = {Exploration::SEARCHOBJTRESURE_BAG, Exploration::SEARCHOBJTRESURE_GREENBOX};
    player.exploration.trip_.stamina = 100000;
    Open(SubForm::TYPE_COMPANYTRIP_NEW_GETTRESURE);
    const auto isPark = [](const Ref<Store>& store) { return store->type_ == Store::TYPE_PARK; };
    const Ref<Store> park = *std::ranges::find_if(player.town.storeList_.Elements(), isPark);
    // Kept as a number, because park refers to the same store that the treasures are about to
    // change.
    const int stage = park->park_.stage;
    PressUntil("SubForm:118");
    EXPECT_EQ(park->park_.stage, stage + 1);
    EXPECT_TRUE(player.exploration.searchTresureList_.empty());
    host.Press(keys::Return);
    EXPECT_TRUE(player.exploration.searchJoinList_.empty());
}

TEST_F(TripTest, AllTreasuresAreTaken) {
    constexpr int ROW = 1, MONEY = 600; // as the list is opened
    AppData& game = AppData::GetInstance();
    // Both amounts are read before the window opens, so the test holds whatever the started game
    // owns. A single Return has to bring in everything on the list.
    const int had = game.tables.itemData_[ROW].haveNum_;
    const std::int64_t money = game.save.Long(GameSave::SAVEL_MONEY);
    Open(SubForm::TYPE_EVENT_COMPANYTRIP_TRESURELIST);
    host.Press(keys::Return);
    EXPECT_EQ(game.tables.itemData_[ROW].haveNum_, had + 2);
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), money + MONEY);
}

} // namespace
} // namespace lumistra::test
