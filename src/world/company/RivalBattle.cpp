/*
 * Fights the battle between the player's shops and the rivals near them, and sets how strong the
 * next rival opens. Init_mrRival gathers both sides and copies their figures into fighters_,
 * Update_mrRival counts the frames and drains those copies, and FinishBattle writes the outcome
 * back to the stores. Stores and fighters of a side are matched by position alone, so both lists
 * must keep the same order and length. A player's shop that ends without stamina sets
 * withdrawalBan, which holds back every withdrawal until TakeDefeat clears it.
 */
#include "world/company/RivalBattle.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

bool IsOfSide(const Store& store, std::size_t side) {
    return store.type_ == (side == RivalBattle::MRRIVALPTYPE_MYSTORE ? Store::TYPE_STORE_MY : Store::TYPE_STORE_RIVAL);
}

// Those of a side that have an opponent nearby.
std::vector<Weak<Store>> FindFighting(std::size_t side) {
    std::vector<Weak<Store>> fighting;
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_) {
        if (!IsOfSide(*store, side)) continue;
        // The opponents are determined here, before the list is tested. Since Init_mrRival calls
        // this for both sides, the shops of both have their lists set before any damage is worked
        // out.
        store->Set_rivalBattleStoreList();
        if (!store->rivalBattleStoreList_.empty()) fighting.push_back(store);
    }
    return fighting;
}

void Recover(Store& store) {
    Store::Battle& battle = store.battle_;
    // Stamina of 0 recovers too, but a negative value stays as it is. With a maximum of 150 and a
    // recovery of 10, 0 becomes 10 and 145 becomes 150.
    if (battle.stamina >= 0) battle.stamina = std::min(battle.stamina + battle.recovery, battle.staminaMax);
}

// The two shown values start as copies because DrainStrength changes them, while stamina and
// damage keep the figures from the start of the battle.
RivalBattle::Fighter NewFighter(const Store& store, int side, int index) {
    const Store::Battle& battle = store.battle_;
    return {.type = side,
            .index = index,
            .sale = store.GetRivalBattleParam(Store::RIVALBATTLEPID_SALE),
            .staminaMax = battle.staminaMax,
            .stamina = battle.stamina,
            .staminaShown = battle.stamina,
            .damage = battle.damage,
            .damageShown = battle.damage,
            .storeNo = store.figures_.number};
}

// A shop of the player without strength: whether it goes on is decided in a window.
void AskToGoOn(const Ref<Store>& store) {
    // Until the player has answered, withdrawalBan makes ChWithdrawal return at once; otherwise
    // the shop, whose stamina is already below 1, could leave while the question is open.
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_LOSE_RIVALBATTLE, std::to_string(store->figures_.number));
    Stage::Now().ShopCrisis(store);
    UserData::GetInstance().company.figures_.withdrawalBan = 1;
}

} // namespace

// Every shop with an opponent nearby takes part. All have rested since the last month; then each side's sales tell the damage
// that the other side takes, which Update_mrRival shows.
void RivalBattle::Init_mrRival() {
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side) mrRivalStoreList_[side] = FindFighting(side);
    // The player's shops recover even without an opponent nearby, whereas rivals recover only when
    // they take part.
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (store->type_ == Store::TYPE_STORE_MY) Recover(*store);
    for (const Weak<Store>& rival : mrRivalStoreList_[MRRIVALPTYPE_RIVAL]) {
        Recover(*rival);
        rival->UpdateRivalBattleSale();
    }
    // The state is cleared before the test, so a month in which either side has nobody leaves no
    // battle under way.
    rivalLevel_.state = MRRIVALCOMMONSTATE_NONE;
    if (std::ranges::any_of(mrRivalStoreList_, &std::vector<Weak<Store>>::empty)) return;

    rivalLevel_.state = MRRIVALCOMMONSTATE_MAIN;
    rivalLevel_.frame = 0;
    for (const auto& side : mrRivalStoreList_)
        for (const Weak<Store>& store : side) {
            // Resetting is a pass of its own: each fighter has damage 0 and its final starting
            // stamina before the first call of SetRivalBattleDamage.
            Store::Battle& battle = store->battle_;
            battle.damage = 0;
            if (battle.battles == 0) battle.stamina = battle.staminaMax; // new shops are at full strength
        }
    for (const auto& side : mrRivalStoreList_)
        for (const Weak<Store>& store : side) store->SetRivalBattleDamage();
    // Filled in the order of mrRivalStoreList_, because FinishBattle looks up the fighter of a
    // store by the same index.
    fighters_ = {};
    for (const int side : {MRRIVALPTYPE_MYSTORE, MRRIVALPTYPE_RIVAL})
        for (const Weak<Store>& store : mrRivalStoreList_[side])
            fighters_[side].push_back(NewFighter(*store, side, static_cast<int>(fighters_[side].size())));
}

// Frame by frame come sales and damage, then the strength drains; what is left of it decides. Impatient players jump from one to
// the next.
void RivalBattle::Update_mrRival() {
    if (!IsUnderWay() || UserData::GetInstance().roulette.IsUnderWay()) return; // they would cover each other
    int frame = static_cast<int>(rivalLevel_.frame);
    // The meter drains in frames 145 to 174. The first call gets 30 frames left and the last gets
    // 1, so the remaining damage is spread over the remaining frames.
    const bool drains = frame >= MRRIVALCOMMON_ANIME[MRRCA_06_CHANGEWAIT] && frame < MRRIVALCOMMON_ANIME[MRRCA_07_METER];
    if (drains) DrainStrength(MRRIVALCOMMON_ANIME[MRRCA_07_METER] - frame);
    ++frame;
    // Before frame 145 a press jumps to 55, 95 or 145, and from 175 on to 225. In between there is
    // no jump, since skipped frames would leave damage that was not taken off staminaShown.
    if (frame < MRRIVALCOMMON_ANIME.back() && Stage::Now().IsSkipPressed()) {
        if (frame < MRRIVALCOMMON_ANIME[MRRCA_06_CHANGEWAIT])
            Stage::SkipTo(frame, {MRRIVALCOMMON_ANIME[MRRCA_03_SALE], MRRIVALCOMMON_ANIME[MRRCA_05_DAMAGE],
                                  MRRIVALCOMMON_ANIME[MRRCA_06_CHANGEWAIT]});
        else if (frame >= MRRIVALCOMMON_ANIME[MRRCA_07_METER])
            Stage::SkipTo(frame, {MRRIVALCOMMON_ANIME[MRRCA_08_WAIT]});
    }
    rivalLevel_.frame = frame;
    if (frame >= MRRIVALCOMMON_ANIME.back()) FinishBattle();
}

void RivalBattle::DrainStrength(int framesLeft) {
    for (auto& side : fighters_)
        for (Fighter& fighter : side) {
            // A reference, so that the same step leaves the damage still to drain and the strength
            // shown. Strength stops at 0: a shop with 20 left that takes 30 in all ends at 0, not
            // at -10.
            int& damage = fighter.damageShown;
            if (damage <= 0) continue;
            const int step = RuleMath::ShareOfStep(damage, framesLeft);
            damage -= step;
            fighter.staminaShown = std::max(fighter.staminaShown - step, 0);
        }
}

void RivalBattle::FinishBattle() {
    rivalLevel_.state = MRRIVALCOMMONSTATE_NONE;
    const auto isBeaten = [](const Fighter& fighter) { return fighter.staminaShown < 1; };
    // One survivor on either side is enough to rule out the draw. In a draw each of the player's
    // shops is left with 1, which isBeaten no longer counts as beaten, so only the rivals lose.
    if (std::ranges::all_of(fighters_, [&](const auto& side) { return std::ranges::all_of(side, isBeaten); }))
        for (Fighter& own : fighters_[MRRIVALPTYPE_MYSTORE]) own.staminaShown = 1; // a draw goes to the player

    // The beaten are collected first and reported after the loop, so that the windows open when
    // the results of all stores have been written back.
    std::array<std::vector<Ref<Store>>, 2> beaten;
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side)
        for (std::size_t i = 0; i < mrRivalStoreList_[side].size(); ++i) {
            // A store may have gone in the meantime and is then passed over, but its fighter is
            // still looked up, so the index must be valid in both lists.
            const Ref<Store> store = mrRivalStoreList_[side][i].Lock();
            const Fighter& fighter = fighters_[side].at(i);
            if (!store) continue;
            store->battle_.staminaMax = fighter.staminaMax;
            store->battle_.stamina = fighter.staminaShown;
            ++store->battle_.battles;
            if (isBeaten(fighter)) beaten[side].push_back(store);
        }

    // However many rivals fall, this is reported once, with the number of the first opponent of
    // the first beaten rival, or 1 when that opponent is gone.
    if (const auto& rivals = beaten[MRRIVALPTYPE_RIVAL]; !rivals.empty()) {
        const auto& opponents = rivals.front()->rivalBattleStoreList_;
        const bool isKnown = !opponents.empty() && opponents.front();
        Stage::Now().RivalBeaten(isKnown ? opponents.front()->figures_.number : 1);
    }
    for (const Ref<Store>& own : beaten[MRRIVALPTYPE_MYSTORE]) AskToGoOn(own);
}

// Lifting the ban lets ChWithdrawal act again. A shop still without stamina then leaves, while
// Rebuild fills it up so that it is passed over.
void RivalBattle::TakeDefeat() {
    UserData& player = UserData::GetInstance();
    player.company.figures_.withdrawalBan = 0;
    player.reputation.AddStoreReputaion(-REPUTATION_LOSS);
}
void RivalBattle::Rebuild(Store& store) {
    TakeDefeat();
    store.battle_.stamina = store.battle_.staminaMax;
}

// The next rival is neither much weaker nor much stronger than the player's shops, unless the last one has won.
void RivalBattle::Grow_rivalBattleParam(bool isRivalWin, bool balanceParam) {
    // The reference lets the loop below write straight into rivalLevel_.
    struct Strength {
        std::int64_t& value;
        int param, lowest; // Store::RIVALBATTLEPID_..., percent of the own shops' mean
    };
    const Strength strengths[] = {{rivalLevel_.sale, Store::RIVALBATTLEPID_SALE, 70},
                                  {rivalLevel_.stamina, Store::RIVALBATTLEPID_PHYSICAL_MAX, 70},
                                  {rivalLevel_.recovery, Store::RIVALBATTLEPID_PHYSICAL_RECOVER, 30}};
    constexpr int HIGHEST = 120;
    const auto& own = mrRivalStoreList_[MRRIVALPTYPE_MYSTORE];
    for (const auto& [value, param, lowest] : strengths) {
        // A winning rival makes the next one weaker, a beaten one makes it stronger. Division
        // drops the remainder: at 110 percent sale goes from 8000 to 8800, but a recovery of 10
        // stays 10 at 105 percent.
        value = value * (isRivalWin ? RandomBetween(80, 95) : RandomBetween(105, 130)) / 100;
        if (isRivalWin || !balanceParam || own.empty()) continue;
        int sum = 0;
        for (const Weak<Store>& store : own) sum += store->GetRivalBattleParam(param);
        const std::int64_t mean = sum / static_cast<int>(own.size());
        // With a mean sale of 12000 among the player's shops the bounds are 8400 and 14400, so
        // 8800 stays and 8000 would be raised to 8400.
        value = RuleMath::Clamp(value, mean * lowest / 100, mean * HIGHEST / 100);
    }
}

std::string RivalBattle::GetQuotaComment(const Map& map) {
    const Store& store = *map.store_;
    const std::int64_t months = store.quota_.monthCount, goal = store.quotaSums_.value;
    if (months < 2) return "ﾉﾙﾏｸﾘｱ目指してがんばりましょう!";
    // The monthly average is rounded down before it is multiplied: 100 sold in 3 months gives 33,
    // and over 12 months 396, which misses a goal of 400. The return above keeps the divisor at 2
    // or more.
    const std::int64_t forecast = store.quotaSums_.sum / months * store.quota_.months;
    if (goal >= 1 && forecast < goal) return "<co=FF0000>絶体絶命の大ピンチです!!</co>";
    // Praise takes twice the goal: for 400 a forecast of 799 still asks for more and 800 is
    // praised. Without a goal the answer is the middle one.
    return goal < 1 || forecast < 2 * goal ? "もう少し売上を伸ばしたいですね…" : "順調です。このペースで行きましょう!";
}

int RivalBattle::GetStoreReBuildCost(const Store& store) {
    constexpr int COST = 10000; // of each hundred of its strength
    // Only full hundreds count, and the lowest price is that of one hundred: 99 and 150 both cost
    // 10000, 250 costs 20000.
    return std::max(store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_MAX) / 100 * COST, COST);
}

} // namespace lumistra
