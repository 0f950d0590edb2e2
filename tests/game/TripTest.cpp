// The company trip from its call to the treasures that come home.

#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::test {
namespace {

class TripTest : public WindowTest {
protected:
    UserData& player = UserData::GetInstance();

    void OpenAtPark(int type) {
        Open(type, [](SubForm& window) {
            for (const Ref<Store>& store : UserData::GetInstance().storeList_)
                if (store->type_ == Store::TYPE_PARK) window.store_ = store;
        });
    }
    void PressUntil(const std::string& form) {
        for (int presses = 0; TopForm() != form && presses < 200; ++presses) {
            host.Press(keys::Return);
            host.Frames(5);
        }
        ASSERT_EQ(TopForm(), form);
    }
};

TEST_F(TripTest, StaffGatherAndSetOff) {
    player.researchPoint_[UserData::RP_HEART] = 1000;
    const Ref<GuestData> researcher = player.clerkDataList_.ElementAt(1);
    researcher->map_ = nullptr; // from the break room everybody comes
    player.researchClerkData_ = researcher;
    player.project_.state = UserData::RESEARCHPSTATE_WAIT;
    OpenAtPark(SubForm::TYPE_COMPANYTRIP_RECRUIT);
    host.Press(keys::Return);
    EXPECT_LT(player.researchPoint_[UserData::RP_HEART], 1000);
    PressUntil("SubForm:111");
    EXPECT_FALSE(player.searchJoinList_.empty());
    EXPECT_EQ(std::ranges::count(player.searchJoinList_, Weak<GuestData>(researcher)), 0);
    player.project_.state = UserData::RESEARCHPSTATE_NONE;
    PressUntil("SubForm:113");
    EXPECT_EQ(player.trip_.state, UserData::SEARCHSTATE_NONE);
    PressUntil("GameForm");
    EXPECT_EQ(player.trip_.state, UserData::SEARCHSTATE_START);
}

// A touch on one of the party only selects them, so that they can be taken out; the last row asks for more at once.
TEST_F(TripTest, AFingerChoosesWhoGoes) {
    player.searchJoinList_ = {player.clerkDataList_.ElementAt(0), player.clerkDataList_.ElementAt(1)};
    OpenAtPark(SubForm::TYPE_COMPANYTRIP_RECRUITLIST);
    const auto tapRow = [this](int row) {
        constexpr int FIRST = 77, STEP = 16;
        TapView(100, GameView::GetInstance()->GetGameHeight() / 2 - 120 + FIRST + STEP * row + STEP / 2);
    };
    for (const int row : {1, 1}) tapRow(row);
    EXPECT_EQ(TopForm(), "SubForm:111");
    EXPECT_EQ(window->select_, 1);
    tapRow(2);
    EXPECT_EQ(TopForm(), "SubForm:112");
}

TEST_F(TripTest, APartyWithoutStrengthAsksAndGoesOnOrHome) {
    player.searchJoinList_ = {player.clerkDataList_.ElementAt(0)};
    player.researchPoint_[UserData::RP_COIN] = 100;
    auto& trip = player.trip_;
    trip.goal = 1'000'000;
    for (const bool givesUp : {false, true}) {
        trip.state = UserData::SEARCHSTATE_VSCORN_ESCAPE;
        trip.stateCount = 0;
        trip.stamina = 0;
        WaitFor("SubForm:139");
        if (!givesUp) host.Press(keys::Left);
        PressUntil("GameForm");
        EXPECT_EQ(trip.state, givesUp ? UserData::SEARCHSTATE_END_LOSE : UserData::SEARCHSTATE_START);
        EXPECT_EQ(trip.stamina > 0, !givesUp);
    }
}

TEST_F(TripTest, TreasuresAreTakenHome) {
    player.searchJoinList_ = {player.clerkDataList_.ElementAt(0)};
    player.searchTresureList_ = {UserData::SEARCHOBJTRESURE_BAG, UserData::SEARCHOBJTRESURE_GREENBOX};
    player.trip_.stamina = 100000;
    OpenAtPark(SubForm::TYPE_COMPANYTRIP_NEW_GETTRESURE);
    const Ref<Store> park = window->store_;
    const int stage = park->park_.stage;
    PressUntil("SubForm:118");
    EXPECT_EQ(park->park_.stage, stage + 1);
    EXPECT_TRUE(player.searchTresureList_.empty());
    host.Press(keys::Return);
    EXPECT_TRUE(player.searchJoinList_.empty());
}

} // namespace
} // namespace lumistra::test
