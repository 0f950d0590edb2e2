// Goals, ranks and prizes of the business guide, and the guests whom it lets the player invite.

#include "game/frame/FormManager.h"
#include "game/map/GameView.h"
#include "tests/game/WindowTest.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/YearResult.h"
#include "world/events/Stage.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <vector>

namespace lumistra::test {
namespace {

// Prepares the tables and figures of the one shared game, plays the guide's windows through key
// presses, and compares the same figures afterwards. AppData and UserData are singletons held by
// reference, so a test and the windows work on the same state. Windows are recognised by the text
// that TopForm gives, such as SubForm:97. The test of the yearly ranking opens no window and calls
// the calculation directly.
class GuideTest : public WindowTest {
protected:
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // References into the company's figures, not copies: writing one prepares the game, and
    // reading it later shows what a window has changed.
    int& fame = player.company.figures_.fame;
    int& rank = player.company.figures_.rank;

    // Presses nothing if the form is already on top. Five frames after each press let windows
    // change, and a form that does not come within the allowed presses fails the expectation
    // without ending the test.
    void PressUntil(const std::string& form, int presses = 30) {
        while (TopForm() != form && presses-- > 0) {
            host.Press(keys::Return);
            host.Frames(5);
        }
        EXPECT_EQ(TopForm(), form);
    }
};

// Also for what shops have brought that are gone by now.
TEST_F(GuideTest, TheYearsBonusCountsAllItsMoney) {
    constexpr std::int64_t INCOME = 90'000'000, SPENDING = 10'000'000;
    // The profit is 80'000'000, and the bonus for it comes from the same ranking call below, so
    // the test holds for other ranking tables too.
    GameClock::lastYear = {INCOME, SPENDING};
    const std::int64_t before = game.save.Long(GameSave::SAVEL_MONEY);
    Open(SubForm::TYPE_YEARREPORT);
    for (int presses = 0; presses < 30 && IsOpen(); ++presses) host.Press(keys::Return);
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), before + YearResult::InRanking(INCOME - SPENDING).bonus);
}

// Three goals of one kind, of which the value reaches two.
TEST_F(GuideTest, EachMetGoalHasItsWindow) {
    std::vector<TrophyData*> goals;
    for (TrophyData& goal : game.tables.trophyData_) {
        // With all goals finished at first, only the three picked here can still be met.
        goal.state_ = TrophyData::STATE_ACHIEVE_FINISH;
        if (goals.size() < 3 && !goal.Check(TrophyData::FLAG_GUIDE_ONLY)) goals.push_back(&goal);
    }
    const std::int64_t now = game.save.Long(GameSave::SAVEL_MONEY);
    for (TrophyData* goal : goals) {
        goal->termMode_ = TrophyData::TERMMODE_MOMEY;
        goal->state_ = TrophyData::STATE_FINDED;
        goal->termIndex_ = 0;
        // The first goal asks for 50 more than there is and stays open. The others ask for exactly
        // the present sum, so reaching a value is enough and it need not be passed.
        goal->termModeValue_[TrophyData::IDX_INIT] = static_cast<int>(goal == goals[0] ? now + 50 : now);
    }
    // From zero, the fame is just the sum of what the two met goals give.
    fame = 0;
    player.company.OnEventFlg(Company::EVENTFLG_MENUOPEN_GUIDE);
    Open(SubForm::TYPE_STORE_GUIDELINE);
    EXPECT_EQ(goals[0]->state_, TrophyData::STATE_FINDED);
    EXPECT_EQ(fame, goals[1]->GetReputationPoint() + goals[2]->GetReputationPoint());
    // Both windows have the same name, so they are told apart only by counting: five presses
    // belong to each, and the name is checked before every press.
    for (int window = 0; window < 2; ++window) {
        constexpr int PRESSES = 5; // the goal, then a step of its fame each
        for (int i = 0; i < PRESSES; ++i) {
            EXPECT_EQ(TopForm(), "SubForm:102") << window << ", " << i;
            if (window == 0 && i < 2) ShowPicture("met goal " + std::to_string(i));
            host.Press(keys::Return);
        }
        host.Frames(5);
    }
    EXPECT_EQ(TopForm(), "SubForm:97");
}

// The prize and the rank come with the window that hands the prize over.
TEST_F(GuideTest, EachHundredBringsARankAndItsPrize) {
    // No goal may add fame of its own here.
    for (TrophyData& goal : game.tables.trophyData_) goal.state_ = TrophyData::STATE_UNFINDED;
    // With nothing celebrated yet, 250 holds two full hundreds, hence the two rounds below; the
    // remaining 50 bring no window.
    fame = 250;
    player.company.figures_.fameStepsCelebrated = 0;
    player.company.figures_.rankPrize = TestWorld::RowOf("rankUpPrize", "rank_5");
    const ItemData& bag = game.tables.itemData_[TestWorld::RowOf("item", "backpack")];
    const int rankBefore = rank, bags = bag.haveNum_;
    Open(SubForm::TYPE_STORE_GUIDELINE);
    for (int i = 1; i <= 2; ++i) {
        WaitFor("SubForm:133");
        for (const char* const next : {"SubForm:134", "SubForm:100"}) PressUntil(next, 60);
        // The rank is still the old one while this window shows, and it rises with the next.
        EXPECT_EQ(rank, rankBefore + i - 1);
        PressUntil("SubForm:98");
        EXPECT_EQ(rank, rankBefore + i);
        // The same number in both rounds: the first prize is a backpack, the second is not.
        EXPECT_EQ(bag.haveNum_, bags + 1);
        host.Press(keys::Return); // the next prize is still being revealed
        EXPECT_EQ(TopForm(), "SubForm:98");
        // Once the prize has been revealed, Return works again and leads to the next hundred or,
        // after the second, back to the guide.
        host.Frames(170);
        PressUntil(i == 1 ? "SubForm:133" : "SubForm:97");
    }
}

TEST_F(GuideTest, YearIsJudgedByProfitAndWork) {
    // Places and bonuses between two rows are interpolated. A profit of 50000 is a sixth of the
    // way to 300000, so the place is about 83 better than 1000, which is 917, and the bonus of 833
    // is cut to 800. Beyond the last row its values stay, and a loss gets the first row.
    game.tables.yearRanking_ = {{1000, 0, 0}, {500, 300000, 5000}, {200, 1000000, 10000}};
    struct {
        std::int64_t profit;
        int rank, bonus;
    } const cases[] = {{50000, 917, 800}, {650000, 350, 7500}, {2000000, 200, 10000}, {-1, 1000, 0}};
    for (const auto& [profit, rank, bonus] : cases) {
        const YearResult::Place place = YearResult::InRanking(profit);
        EXPECT_EQ(place.rank, rank) << profit;
        EXPECT_EQ(place.bonus, bonus) << profit;
    }

    const auto worked = [](int kind, int times) {
        const Ref<GuestData> clerk = New<GuestData>();
        clerk->workPolicyCnt_[kind][GuestData::CLERKWPOLICYIDX_CNT_YEAR] = times;
        return clerk;
    };
    // Scores come in the order of the clerks. Twice the work does not give twice the score: 120
    // times bring 83, 60 times bring 44.
    EXPECT_EQ(YearResult::ScoresOf({worked(GuestData::CLERKW_SERVICE, 120), worked(GuestData::CLERKW_SERVICE, 60),
                                    worked(GuestData::CLERKW_CUSTOMER, 50)}),
              (std::vector<int>{83, 44, 23}));
}

TEST_F(GuideTest, InvitationIsPaidOnce) {
    const auto isGuest = [](const Ref<GuestData>& kind) { return kind->charaType_ == GuestData::CHARATYPE_GUEST; };
    GuestData& guest = **std::ranges::find_if(game.tables.guestData_, isGuest);
    // Takes all other offers away, so that the first row of the window is the guest chosen above.
    for (const Ref<GuestData>& other : game.tables.guestData_)
        if (other->state_ == GuestData::STATE_UNFINDED_ADVERTISE) other->state_ = GuestData::STATE_UNFINDED;
    guest.state_ = GuestData::STATE_UNFINDED_ADVERTISE;
    guest.advertiseCost_ = 700;
    // Read once, before both rounds: a second payment would leave 1400 less instead of 700.
    const std::int64_t before = game.save.Long(GameSave::SAVEL_MONEY);
    for (int i = 0; i < 2; ++i) { // the second time the first guest is still to come
        Open(SubForm::TYPE_GUEST_ADVERTISE);
        host.Press(keys::Return);
        CloseTalks();
        CloseAll();
        EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), before - 700);
        EXPECT_EQ(player.arrivals.invitation_.guest, guest.id_);
    }
}

// Its news stay news until the player has looked at them in the menu.
TEST_F(GuideTest, TheMorningListsAllWhoCanBeInvited) {
    std::vector<Ref<GuestData>> guests;
    for (const Ref<GuestData>& kind : game.tables.guestData_)
        if (kind->charaType_ == GuestData::CHARATYPE_GUEST) guests.push_back(kind);
    for (const Ref<GuestData>& kind : guests) kind->state_ = GuestData::STATE_UNFINDED;
    // Goes through ChangeState, unlike the plain assignment above, and these guests are expected
    // to count as new afterwards.
    for (const int known : {0, 1}) guests[known]->ChangeState(GuestData::STATE_UNFINDED_ADVERTISE);
    Stage::Now().NewGuests();
    WaitFor("SubForm:" + std::to_string(SubForm::TYPE_GUEST_ADVERTISE));
    host.Press(keys::Escape);
    WaitFor("GameForm");
    EXPECT_TRUE(guests[0]->new_);
    Open(SubForm::TYPE_GUEST_ADVERTISE);
    Press({keys::Down, keys::Return}); // the second one comes
    EXPECT_EQ(player.arrivals.invitation_.guest, guests[1]->id_);
    // Opening the window from the menu is enough: the first guest was not chosen, yet is no longer
    // new.
    EXPECT_FALSE(guests[0]->new_);
}

} // namespace
} // namespace lumistra::test
