/*
 * Checks the scores of a year and the paid invitation of a guest. The scores are worked out from
 * tables and counts filled in by the test, while the invitation goes through the real window by
 * key, and its effect is read from the money and from the player's invitations.
 */
#include "game/data/GuestData.h"
#include "game/form/guide/YearScores.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "tests/game/form/WindowTest.h"

#include <algorithm>
#include <vector>

namespace lumistra::test {
namespace {

class GuideTest : public WindowTest {
protected:
    AppData& app = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
};

TEST_F(GuideTest, YearIsJudgedByProfitAndWork) {
    // Each row holds a rank, the profit for it and its bonus. Between rows the values are
    // interpolated: 50000 is a sixth of the way to 300000, so the rank is 1000 - 83 = 917, and the
    // bonus of 833 comes out as 800. Beyond either end the last row counts.
    app.yearRanking_ = {{1000, 0, 0}, {500, 300000, 5000}, {200, 1000000, 10000}};
    struct {
        std::int64_t profit;
        int rank, bonus;
    } const cases[] = {{50000, 917, 800}, {650000, 350, 7500}, {2000000, 200, 10000}, {-1, 1000, 0}};
    for (const auto& [profit, rank, bonus] : cases) {
        const YearScores::Place place = YearScores::InRanking(profit);
        EXPECT_EQ(place.rank, rank) << profit;
        EXPECT_EQ(place.bonus, bonus) << profit;
    }

    const auto worked = [](int kind, int times) {
        const Ref<GuestData> clerk = New<GuestData>();
        clerk->workPolicyCnt_[static_cast<std::size_t>(kind)][GuestData::CLERKWPOLICYIDX_CNT_YEAR] = times;
        return clerk;
    };
    EXPECT_EQ(YearScores::OfStaff({worked(GuestData::CLERKW_SERVICE, 120), worked(GuestData::CLERKW_SERVICE, 60),
                                   worked(GuestData::CLERKW_CUSTOMER, 50)}),
              (std::vector<int>{83, 44, 23}));
}

TEST_F(GuideTest, InvitationIsPaidOnce) {
    const auto isGuest = [](const Ref<GuestData>& kind) { return kind->charaType_ == GuestData::CHARATYPE_GUEST; };
    GuestData& guest = **std::ranges::find_if(app.guestData_, isGuest);
    // Leaves just one guest to be advertised, so that the key press can choose no other.
    for (const Ref<GuestData>& other : app.guestData_)
        if (other->state_ == GuestData::STATE_UNFINDED_ADVERTISE) other->state_ = GuestData::STATE_UNFINDED;
    guest.state_ = GuestData::STATE_UNFINDED_ADVERTISE;
    guest.advertiseCost_ = 700;
    const std::int64_t before = app.Long(AppData::SAVEL_MONEY);
    for (int i = 0; i < 2; ++i) { // the second time the first guest is still to come
        Open(SubForm::TYPE_GUEST_ADVERTISE);
        host.Press(keys::Return);
        CloseTalks();
        CloseAll();
        // Both rounds expect the same sum: paying again would leave 1400 less.
        EXPECT_EQ(app.Long(AppData::SAVEL_MONEY), before - 700);
        EXPECT_EQ(player.invite_[UserData::INVITE_GUESTDATA], guest.id_);
    }
}

} // namespace
} // namespace lumistra::test
