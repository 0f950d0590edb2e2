// A person's step. Control decides: tasks and idle work of staff, greetings, followers. Update carries on: the queue first, then
// what depends on time and place. Both answer whether the person leaves the map.

#include "engine/DebugLog.h"
#include "services/Config.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>
#include <array>
#include <limits>

namespace lumistra {

// --- Control

namespace {

// Moves a person on by one step in two halves. Control picks what to do: a task, idle work for
// staff, which may be broken off to greet a guest close by, or following the leader. Update
// advances the counters, runs the queued commands, treats staff and guests each in their own way,
// and brings address and screen position up to date at the very end. Both stop at once for a
// person without a group, since much of the rest relies on it; Update also ends the visit through
// the leader, once the whole party is marked for removal.
bool MayGreet(const Human& clerk) {
    constexpr std::array WORK_GREETING_ABLEWORK = {
        Human::WORKID_WAIT,        Human::WORKID_LOOKAROUND, Human::WORKID_LOOKAROUND_OUT, Human::WORKID_CLEAN,
        Human::WORKID_USE_KITCHEN, Human::WORKID_MOVE_IDLY,  Human::WORKID_MOVE_LARGE};
    constexpr int PERIOD = 50, PERIOD_OF_KEEN = 20;
    const int policy = clerk.GetGuestData().workPolicy_[GuestData::CLERKW_SERVICE];
    if (policy == GuestData::CLERKW_POLICY_NONE) return false;
    const int period = policy == GuestData::CLERKW_POLICY_NORMAL ? PERIOD : PERIOD_OF_KEEN;
    // With the normal policy the chance comes at counts 0, 50, 100 and so on, with a keener one at
    // 0, 20, 40. Work that is not in the list is never interrupted.
    return clerk.goStateCnt_ % period == 0 && std::ranges::count(WORK_GREETING_ABLEWORK, clerk.work_.id) > 0;
}

// Greeting, trash and the purse all rely on this, so a change here affects all three.
bool ComesOrGoes(const Human& guest) {
    return guest.shoppingState_ == Human::SHOPPINGSTATE_GO || guest.shoppingState_ == Human::SHOPPINGSTATE_RETURN;
}

// Only leaders qualify, so a party of four offers one person to greet and not four.
bool IsToBeGreeted(const Human& human) {
    constexpr int HAS_WALKED = 200;
    return human.IsGuest() && human.IsLeader() && ComesOrGoes(human) && human.shoppingStateCnt_ >= HAS_WALKED;
}

// Right beside the staff member.
Ref<Human> GuestToGreet(const Human& clerk) {
    // Takes the first match in the order of the list, not the nearest one.
    for (const Ref<Human>& human : clerk.map_->humans_)
        if (AreWithin(1, human->address2_, clerk.address2_) && IsToBeGreeted(*human)) return human;
    return nullptr;
}

void Greet(Human& clerk) {
    const Ref<Human> guest = GuestToGreet(clerk);
    // Set even when nobody was found, so that no earlier target lingers.
    clerk.clerk_barkerTarget_ = guest;
    if (!guest) return;
    // The shelf has to let go of the staff member before the queue is cleared, because the
    // commands that would have finished the use are lost with it.
    if (const Ref<Shelf> shelf = clerk.GetTargetShelf()) clerk.LeaveShelf(*shelf);
    clerk.queue_.Clear();
    clerk.flag_ |= Human::FLG_ANIME; // it may have looked around
    // IsToBeGreeted admits just two states, so whoever does not come is leaving and gets the bow.
    const bool comes = guest->shoppingState_ == Human::SHOPPINGSTATE_GO;
    clerk.SetWorkId(comes ? Human::WORKID_GREETING : Human::WORKID_GREETING_BOW);
}

void WorkWithoutTask(Human& clerk) {
    // Runs first, so MayGreet judges the work that is current after this update.
    clerk.Update_normalWork();
    // Queued only while no bubble is up, so that they do not pile up. A greeting in the same step
    // clears the queue again, and this bubble with it.
    if (clerk.goState_ == Human::GOSTATE_GO_CLERK_INSTORE_IDLY && clerk.fukidashiList_.empty())
        clerk.queue_.RegistFukidashi(Human::CF_ID_CLERK_IDLY);
    if (MayGreet(clerk)) Greet(clerk);
}

} // namespace

bool Human::Control() {
    if (!group_) return true;
    // Kept before Update runs the commands that may move the person.
    old_pos = pos_;
    ++work_.phaseCount;
    if (!IsPasser() && work_.taskState == TASKSTATE_ACTING)
        Update_taskWork();
    else if (IsClerk())
        WorkWithoutTask(*this);
    // A follower trails the leader only when its own queue has run dry, so commands it was given
    // come first.
    if (!IsClerk() && queue_.IsEmpty() && !IsLeader()) queue_.FollowLeader();
    return false;
}

// --- Update

namespace {

// Starts again at 0 instead of overflowing, which would be undefined for a signed number. The
// highest value reached is the maximum minus 1.
void Count(int& steps) {
    steps = steps < std::numeric_limits<int>::max() - 1 ? steps + 1 : 0;
}

void CountSteps(Human& human) {
    constexpr int GO_LIMIT = 32767, MOVESLOW_CNTMAX = 250; // saved games keep the first count in 16 bits
    Count(human.animeIndex_);
    Count(human.sebCnt_);
    Count(human.stateCnt_);
    Count(human.shoppingStateCnt_);
    // Runs from 0 to 32766 and then starts again at 0, so it fits the short that is written.
    human.goStateCnt_ = (human.goStateCnt_ + 1) % GO_LIMIT;
    if (human.smileCnt_ > 0) --human.smileCnt_;
    if (int& aura = human.GetGuestData().clerkAuraCnt_; aura > 0) --aura;
    // The count moves only while the flag is set, because the second condition is not evaluated
    // otherwise. At 250 both are reset.
    if (human.flag_ & Human::FLG_MOVE_SLOW && ++human.moveSlowCnt_ >= MOVESLOW_CNTMAX) {
        human.moveSlowCnt_ = 0;
        human.flag_ &= ~Human::FLG_MOVE_SLOW;
    }
}

void LogQueue(const Human& human) {
    Log::Info("■Human update() ★★★★★ ｽｸﾘﾌﾟﾄ内でエラー ★★★★★★★★★★★");
    Log::Info("■Human update() スクリプトの書き出し--------------");
    for (const Command& command : human.queue_.list_) {
        std::string line = "id=" + std::to_string(command.Opcode()) + ", ";
        // Starts at 1 because the opcode has been written already.
        for (int i = 1; i < command.length; ++i) line += std::to_string(command.v[i]) + ",";
        Log::Info(line);
    }
    Log::Info("■Human update() その他情報--------------");
    Log::Info("■Human update() charaType_ = " + std::to_string(human.charaType_) +
              ", goState = " + std::to_string(human.goState_) + ", shoppingState = " + std::to_string(human.shoppingState_));
}

// One person's failure is nobody else's.
void RunScript(Human& human) {
    // After a failure the rest of Update still runs. Nothing here removes the failing command from
    // the queue.
    try {
        human.Script();
    } catch (const std::exception&) {
        engine::Failures::Report("a person's command");
        if (Config::PRINT) LogQueue(human);
    }
}

bool HasPartyLeft(const Human& leader) {
    // Members that no longer exist count as gone, so an expired link cannot keep the party on the
    // map.
    return std::ranges::all_of(leader.group_->sub_,
                               [](const Weak<Human>& member) { return !member || member->flag_ & Human::FLG_DELETE_REGIST; });
}

// --- Staff

// Staff on their way home rest there until their strength is back.
void GoOffDuty(Human& clerk) {
    GuestData& data = clerk.GetGuestData();
    // Cleared so that going off duty happens once and the time at home is not worked out anew in
    // each step.
    clerk.flag_ &= ~Human::FLG_DELETE_REGIST_CLERK;
    clerk.flag_ |= Human::FLG_NOTDISP;
    data.ChangeShopInfoState(GuestData::SHOPINFOSTATE_HOME);
    // Steps for one point times the points missing: with 10 steps a point, a maximum of 80 and 50
    // left, the rest takes 300 steps. With nothing missing it is 0, and the first call of
    // RestAtHome ends it.
    data.leave_.backIn = data.GetRecoverPhysicalOneTime() * (data.GetParam(GuestData::PARAM_PHYSICAL) - data.nowPhysical_);
}

void RestAtHome(Human& clerk) {
    GuestData& data = clerk.GetGuestData();
    if (++data.leave_.stateCount < data.leave_.backIn) return;
    clerk.flag_ &= ~Human::FLG_NOTDISP;
    clerk.SetNormalWorkRandom(true);
    data.RecoverPhysical(data.GetParam(GuestData::PARAM_PHYSICAL));
    data.ChangeShopInfoState(GuestData::SHOPINFOSTATE_SHOP);
}

// What an object for refreshment gives counts when its meter is full.
void Refresh(Human& clerk) {
    constexpr int TIME = HumanTables::CLERKRECOVER_ANIME.back() - HumanTables::CLERKRECOVER_ANIME.front();
    auto& recovery = clerk.recovery_;
    if (++recovery.stateCount < TIME) return;
    recovery.state = Human::CLERKRECOVERSTATE_NONE;
    recovery.stateCount = 0;
    // This is the amount drawn at the object. The end value of the meter was capped at the maximum
    // strength, so the two can differ.
    clerk.GetGuestData().RecoverPhysical(recovery.added);
}

// The dish above a waiter is seen for a while.
void UpdateShownDish(Human::CookBring& dish) {
    // The count advances only while the dish is shown; in any other state the first condition
    // returns before it.
    if (dish.state != Human::CLERKWORKCOOKBRINGSTATE_DISP || ++dish.stateCount < dish.time) return;
    dish.state = Human::CLERKWORKCOOKBRINGSTATE_NONE;
    dish.stateCount = 0;
}

void UpdateClerk(Human& clerk) {
    // Comes before the check for being at home, so that the rest can begin in the same step.
    if (clerk.flag_ & Human::FLG_DELETE_REGIST_CLERK) GoOffDuty(clerk);
    if (clerk.GetGuestData().leave_.state == GuestData::SHOPINFOSTATE_HOME) RestAtHome(clerk);
    if (clerk.recovery_.state == Human::CLERKRECOVERSTATE_RECOVER) Refresh(clerk);
    if (clerk.cookBring_) UpdateShownDish(*clerk.cookBring_);
}

// --- Guests

int PlaceOf(const Human& human) {
    return human.map_->GroundAt(human.address_);
}

void CountVisitor(Human& guest) {
    // The flag makes each visit count once. It is saved with the person, so loading a game inside
    // the shop does not count the guest again.
    if (guest.flag_ & Human::FLG_ENTER_STORE || PlaceOf(guest) != MapchipData::SETPLACE_INSTORE) return;
    guest.flag_ |= Human::FLG_ENTER_STORE;
    guest.GetGuestData().CntComeStore(*guest.map_);
}

// Outside the shop, people show what they take home.
void ShowExpOutside(Human& human) {
    constexpr int PAUSE = 10;
    const bool leaves = human.goState_ == Human::GOSTATE_GOHOME || human.goState_ == Human::GOSTATE_BICYCLE_SHED_RETURN;
    if (!leaves || human.flag_ & (Human::FLG_START_EXP | Human::FLG_RETURN_CLOSETIME) ||
        PlaceOf(human) != MapchipData::SETPLACE_OUTSTORE)
        return;
    human.StartExp(human.GetFukidashiTime() + PAUSE);
}

// Chance decides first, so that everybody draws alike.
void DropTrash(Human& human) {
    constexpr int ALL = 100000;
    // The rate is in parts of 100000 for each step: a rate of 50 drops something once in about
    // 2000 steps. Drawing only after the other conditions would change the sequence of random
    // numbers for everyone.
    const int drawn = RuleMath::Random(ALL);
    const Ptr<StoreFormData> form = human.GetStoreFormData();
    if (form && drawn < form->dropGarbageRate_ && human.IsGuest() && human.IsLeader() && ComesOrGoes(human) &&
        PlaceOf(human) == MapchipData::SETPLACE_INSTORE)
        Item::RegistItemObj(Item::TYPE_TRASH, *human.map_, human);
}

// --- Whoever has spent all drops something out of joy

int TreasureChance(const Human& guest) {
    const int usual = guest.GetStoreFormData()->tresureRate_;
    const bool liesThere = std::ranges::any_of(guest.map_->itemList_.Elements(),
                                               [](const Ref<Item>& item) { return item->type_ == Item::TYPE_ITEM; });
    if (Human::DROPTRESURE_FORCEFALL) return 100;
    // Whole-number division: a rate of 40 falls to 10, and one below 4 falls to 0.
    return liesThere ? usual / 4 : usual;
}

// The treasure suits what was bought last.
const GoodsData* LastGoods(const Human& guest, const Shelf& shelf) {
    const auto& allGoods = AppData::GetInstance().tables.goodsData_;
    // Needs a bill with at least one entry, which CheckPurse has made sure of.
    const int goodsId = guest.wallet_.buyList.back().goodsId;
    // At a table the bill names what was served. The id can be -1 where a use yielded no goods,
    // hence the range check; otherwise the goods of the shelf are taken, and these may be null.
    const bool wasServed = shelf.GetMapchipData().IsTableObject() && goodsId >= 0 && goodsId < allGoods.Length();
    return wasServed ? &allGoods[goodsId] : shelf.GetGoodsData();
}

// The wallet itself spills the first; in a party each member drops one more after that.
void DropPresents(Human& guest, const Shelf& shelf) {
    constexpr int DELAY = MapEffects::EFF_WALLETITEM_TIME.back(), INTERVAL = 8;
    const int chance = TreasureChance(guest), members = static_cast<int>(guest.group_->sub_.size());
    // A single guest drops one present, a party of three drops four.
    const int presents = members == 1 ? 1 : 1 + members;
    const GoodsData* goods = LastGoods(guest, shelf);
    for (int i = 0; i < presents; ++i) {
        // Drawn anew for each present, while the chance itself was fixed before the loop. Without
        // goods it becomes a heart, so goods is only dereferenced below when it exists.
        const bool isTreasure = Happens(chance) && goods;
        const int type = isTreasure ? MonthReport::MAINGETITEMTYPE_ITEM : MonthReport::MAINGETITEMTYPE_HEART;
        const int value = isTreasure ? Item::GetDropItemDataCategory(goods->dropItemCategory_, guest).id_ : 1;
        const int effect = i == 0 ? MapEffects::EFID_WALLETITEM : MapEffects::EFID_WALLETITEM_ONLYITEM;
        // The first falls at once. The others wait for the wallet's animation and then follow 8
        // steps apart, at DELAY + 8, DELAY + 16 and so on.
        const int wait = i == 0 ? 0 : DELAY + i * INTERVAL;
        guest.AddEffectAnimeValue2(effect, wait, guest.screen_pos_.x, guest.screen_pos_.y, type, value);
    }
}

void CheckPurse(Human& guest) {
    constexpr int PERIOD = 20;
    // True at counts 19, 39, 59 and so on, which spares the search for the shelf in the other
    // steps.
    const bool isTime = guest.shoppingStateCnt_ % PERIOD == PERIOD - 1;
    const bool isWalking = ComesOrGoes(guest) || guest.shoppingState_ == Human::SHOPPINGSTATE_REGI_GO;
    // It is value that counts, not money: a cash machine raises money but leaves value alone.
    const bool hasSpentAll = guest.wallet_.value < 1 && !guest.wallet_.buyList.empty();
    const bool hasDropped = guest.flag_ & Human::FLG_DROP_ITEM;
    if (!isTime || !isWalking || !hasSpentAll || hasDropped || !guest.IsLeader()) return;
    const Ref<Shelf> shelf = guest.map_->GetShlefFormUid(guest.wallet_.buyList.back().shelfUid);
    // The shelf may be gone by now. The flag is not set yet, so the guest tries again 20 steps
    // later, perhaps with a newer last purchase.
    if (!shelf) return;
    guest.flag_ |= Human::FLG_DROP_ITEM;
    DropPresents(guest, *shelf);
    guest.Regist_charaFukidashi(Human::CF_ID_SATISFACT);
}

// --- Place

void UpdatePlace(Human& human) {
    human.pos_ = human.KeepInMap(human.pos_);
    // The old screen position has to be copied before PlaceFromPos replaces it, and the clamping
    // comes before both so that the new one lies within the map.
    human.old_screen_pos_ = human.screen_pos_;
    human.PlaceFromPos();
}

} // namespace

// A leader without a command is lost: it chooses anew some times in its whole visit, then it goes home.
void Human::LookForSomethingToDo() {
    constexpr int PATIENCE = 100, TRIES = 3;
    // A leader already marked for removal is only waiting for its party and must not be sent off
    // again.
    const bool isIdle = queue_.IsEmpty() && IsLeader() && !(flag_ & FLG_DELETE_REGIST);
    if (!isIdle) {
        script0Cnt_ = 0;
        return;
    }
    // The idle steps have to be consecutive, since any command sets this count back to 0. The
    // number of tries is not set back here.
    if (++script0Cnt_ < PATIENCE) return;
    script0Cnt_ = 0;
    // After 100 idle steps each, tries 1 to 3 look for another shelf and the fourth goes home. A
    // passer goes home the first time.
    if (++script0Num > TRIES || IsPasser()) return GoHome();
    if (Config::PRINT) {
        Log::Info("■Human update() ★★★★update()でスクリプト０をキャッチしました。次の行動をセット★★★ script0Num = " +
                  std::to_string(script0Num));
    }
    SetNextUseShelf();
}

bool Human::Update() {
    CountSteps(*this);
    RunScript(*this);
    Update_haveObj();
    if (!group_) return true;
    // Checked after the script, because a command may have just marked the last member. Favour is
    // booked here for every member that still exists, as this return skips the regular bookings
    // below.
    if (IsLeader() && HasPartyLeft(*this)) {
        for (const Weak<Human>& member : group_->sub_)
            if (member) member->AddFavor(member->exp_.Finish());
        return true;
    }

    // Staff with an empty queue are not lost: Control gives them their idle work.
    if (IsClerk())
        UpdateClerk(*this);
    else
        LookForSomethingToDo();
    if (IsGuest()) CountVisitor(*this);
    ShowExpOutside(*this);
    DropTrash(*this);
    if (IsGuest()) CheckPurse(*this);
    AddFavor(exp_.Update());
    Update_inviteHeart();
    if (interest_.Update()) GetExcited();
    UpdateEffect();
    Update_fukidashi();
    // Last, so that whatever the script did to the position in this step is clamped and carried
    // over to the screen together.
    UpdatePlace(*this);
    return false;
}

} // namespace lumistra
