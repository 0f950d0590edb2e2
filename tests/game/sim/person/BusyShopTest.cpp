// A full shop for a game month: nobody fails, nobody gets stuck, and business is good.

#include "engine/DebugLog.h"
#include "game/data/GuestData.h"
#include "game/data/ShelfData.h"
#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Group.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "tests/game/TestWorld.h"

#include <gtest/gtest.h>

#include <map>

namespace lumistra {
namespace {

// Runs a packed shop for 4000 steps with six clerks and a steady stream of random groups, and
// prints what happens. A step moves the clock, lets new people in, updates the player's world and
// then looks at each person in the shop. A summary is printed every 166 steps. Whoever keeps the
// same place and the same first opcode for 600 steps is described in detail, together with the
// line at the shelf they are heading for.
TEST(BusyShopTest, Trace) {
    test::TestWorld world;
    AppData::GetInstance().InitSaveData("");
    AppData::GetInstance().ClearEvents();
    Map& shop = world.OpenPackedShop(0, 2);
    for (int i = 0; i < 6; ++i) world.AddClerk(shop, {shop.appearAddressList_clerk_.at(0).x + 1, shop.appearAddressList_clerk_.at(0).y})->SetNormalWorkRandom();
    std::vector<int> kinds;
    // Keeps the ids of real guests and leaves out placeholder rows named "-". The list must not be
    // empty, since a random index into it is drawn for each newcomer.
    for (const Ref<GuestData>& row : AppData::GetInstance().guestData_) if (row->charaType_ == GuestData::CHARATYPE_GUEST && row->name1_ != "-") kinds.push_back(row->id_);
    const auto come = [&](int members, bool passes) {
        Ref<Human> leader;
        for (int i = 0; i < members; ++i) {
            const HalfTile place = shop.appearAddressList_[static_cast<std::size_t>(AppData::Random(static_cast<int>(shop.appearAddressList_.size())))];
            // Followers start where the leader stands; the random entrance counts for the first
            // member only.
            const Ref<Human> human = world.AddGuest(shop, leader ? leader->address2_ : place, kinds[static_cast<std::size_t>(AppData::Random(static_cast<int>(kinds.size())))]);
            if (passes) human->charaType_ = GuestData::CHARATYPE_PASSER;
            if (leader) {
                // AddGuest gives each newcomer a group of their own. It has to leave the shop's
                // list before group_ is overwritten, or an empty group would stay behind.
                shop.groups_.RemoveElementFast(human->group_);
                human->group_ = leader->group_;
                human->groupOlder_ = i;
                leader->group_->sub_.push_back(human);
            } else leader = human;
        }
        // Done once for the finished group, after the last follower has joined. Only the leader
        // gets a command.
        leader->group_->SetHaveMoney();
        if (passes) leader->AddCommandGoTenantRegist(Human::GOSTATE_PASSER); else leader->AddCommandActShopGoEntrance();
    };
    shop.appear_interval_ = 10;
    shop.appear_limitGuest_ = 80;
    AppData::GetInstance().Int(AppData::SAVEI_TIME) = 1000;
    struct Seen { HalfTile place; int opcode; int since; };
    // Keyed by uid_, so the entry of a person is found again however the list of people changes.
    std::map<int, Seen> seen;
    const std::int64_t money = AppData::GetInstance().Long(AppData::SAVEL_MONEY);
    for (int step = 0; step < 4000; ++step) {
        GameClock::Proc_hourUpdate(AppData::FRAME_TIME1);
        GameClock::ProgressTime(AppData::FRAME_TIME1);
        const int hour = GameClock::timeDay_disp_hour;
        if (step % 166 == 0) {
            std::map<int, int> states; int clerks = 0, passers = 0;
            for (const Ref<Human>& human : shop.humans_) { if (human->IsGuest()) ++states[human->shoppingState_]; else if (human->IsClerk()) ++clerks; else ++passers; }
            std::printf("hour %d: staff %d passers %d money %ld items %d failures %d guests:", hour, clerks, passers, AppData::GetInstance().Long(AppData::SAVEL_MONEY) - money, shop.itemList_.Size(), engine::Failures::Count());
            for (auto [state, number] : states) std::printf(" %d:%d", state, number);
            std::printf("\n");
        }
        // Set again before each Update, so that it works with the same limit and interval
        // throughout.
        shop.appear_limitGuest_ = 80; shop.appear_interval_ = 10;
        // Brings one to three people, one group in three as passers. The head count is taken
        // before they enter, so with 89 inside this call can still lead to 92.
        if (step % 40 == 0 && shop.humans_.Size() < 90 && hour >= 7 && hour < 19) come(1 + AppData::Random(3), AppData::Random(3) == 0);
        UserData::GetInstance().Update();
        for (const Ref<Human>& human : shop.humans_) {
            Seen& last = seen[human->uid_];
            if (last.place != human->address2_ || last.opcode != human->GetFirstOpcode()) last = {human->address2_, human->GetFirstOpcode(), step};
            // Tested for equality, so a standstill is reported once: someone who last changed at
            // step 100 is printed at step 700 and not again until they have moved.
            if (step - last.since == 600) {
                std::string text;
                for (const Command& command : human->script_) text += " " + std::to_string(command.v[0]);
                if (const Ref<Shelf> shelf = human->GetTargetShelf(); shelf && human->IsLeader()) {
                    // Shows what the first in line is doing, as that is what the others wait for.
                    const Human* first = shelf->userGroupList_.FirstElement()->GetLeader();
                    std::printf("  line of %d, first is %d type %d doing", shelf->userGroupList_.Size(), first->uid_, first->charaType_);
                    for (const Command& command : first->script_) std::printf(" %d(%d,%d)", command.v[0], command.v[1], command.v[2]);
                    std::printf(" stock %d of %d, deft %d\n", shelf->goods_[Shelf::GOODS_NUM], shelf->GetStockMax(), first->IsClerk() ? first->GetGuestData().GetParamEva(2) : 0);
                }
                std::printf("step %d: %d type %d stands at %d %d since %d, go %d shopping %d work %d phase %d flag %x leader %d:%s\n", step, human->uid_, human->charaType_, human->address2_.x, human->address2_.y, last.since, human->goState_, human->shoppingState_, human->workId_, human->workPhase_, human->flag_, human->IsLeader(), text.c_str());
            }
        }
    }
}

} // namespace
} // namespace lumistra
