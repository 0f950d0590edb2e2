// The company trip from its call to the treasures that come home.

#include "game/data/GuestData.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/Store.h"
#include "tests/game/form/WindowTest.h"

namespace lumistra::test {
namespace {

class TripTest : public WindowTest {
protected:
    UserData& player = UserData::GetInstance();

    // Opens a trip window with a park as its store, which the windows take their data from. The
    // last park in the list is used.
    void OpenAtPark(int type) {
        Open(type, [](SubForm& window) {
            for (const Ref<Store>& store : UserData::GetInstance().storeList_)
                if (store->type_ == Store::TYPE_PARK) window.store_ = store;
        });
    }
    // Presses Return until the named form is on top, with five frames after each press for the
    // next window to come. After 200 presses it gives up. The ASSERT leaves only this helper, so
    // the calling test goes on after a failure.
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
    OpenAtPark(SubForm::TYPE_COMPANYTRIP_RECRUIT);
    host.Press(keys::Return);
    // Calling the staff costs hearts, which is why the test puts 1000 in stock first.
    EXPECT_LT(player.researchPoint_[UserData::RP_HEART], 1000);
    PressUntil("SubForm:111");
    EXPECT_FALSE(player.searchJoinList_.empty());
    PressUntil("SubForm:113");
    // Gathering is not yet leaving: the trip starts somewhere between window 113 and the return to
    // the map.
    EXPECT_EQ(player.searchP_[UserData::SEARCH_STATE], UserData::SEARCHSTATE_NONE);
    PressUntil("GameForm");
    EXPECT_EQ(player.searchP_[UserData::SEARCH_STATE], UserData::SEARCHSTATE_START);
}

TEST_F(TripTest, TreasuresAreTakenHome) {
    // The state of a party that is back, set by hand so that the trip itself need not be played.
    player.searchJoinList_ = {player.clerkDataList_.ElementAt(0)};
    player.searchTresureList_ = {UserData::SEARCHOBJTRESURE_BAG, UserData::SEARCHOBJTRESURE_GREENBOX};
    player.searchP_[UserData::SEARCH_DISTANCE_PHYSICAL] = 100000;
    OpenAtPark(SubForm::TYPE_COMPANYTRIP_NEW_GETTRESURE);
    // Kept in a reference of its own, because the windows that follow replace the one opened here.
    const Ref<Store> park = window->store_;
    const int stage = park->parkP_[Store::PARKP_STAGELV];
    PressUntil("SubForm:118");
    EXPECT_EQ(park->parkP_[Store::PARKP_STAGELV], stage + 1);
    EXPECT_TRUE(player.searchTresureList_.empty());
    host.Press(keys::Return);
    EXPECT_TRUE(player.searchJoinList_.empty());
}

} // namespace
} // namespace lumistra::test
