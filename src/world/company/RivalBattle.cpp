#include "world/company/RivalBattle.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <functional>

namespace lumistra {

namespace {

bool IsOfSide(const Store& store, std::size_t side) {
    return store.type_ == (side == 0 ? Store::TYPE_STORE_MY : Store::TYPE_STORE_RIVAL);
}

void Recover(Store& store) {
    Store::Battle& battle = store.battle_;
    if (battle.stamina >= 0) battle.stamina = std::min(battle.stamina + battle.recovery, battle.staminaMax);
}

RivalBattle::Fighter NewFighter(Store& store, int side, int index) {
    const bool isFirst = store.battle_.battles == 0;
    const int most = store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_MAX);
    if (isFirst && side == RivalBattle::MRRIVALPTYPE_MYSTORE) store.battle_.stamina = most;
    const int strength = isFirst ? most : store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_NOW);
    return {.type = side,
            .index = index,
            .sale = store.GetRivalBattleParam(Store::RIVALBATTLEPID_SALE),
            .staminaMax = most,
            .stamina = strength,
            .staminaShown = strength,
            .damage = store.battle_.damage,
            .damageShown = store.battle_.damage,
            .storeNo = store.figures_.number};
}

// A shop of the player without strength: whether it goes on is decided in a window.
void AskToGoOn(const Ref<Store>& store) {
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_LOSE_RIVALBATTLE, std::to_string(store->figures_.number));
    Stage::Now().ShopCrisis(store);
    UserData::GetInstance().company.figures_.withdrawalBan = 1;
}

void BeginWithdrawal(const Store& store) {
    UserData& player = UserData::GetInstance();
    player.battle.isWithdrawalProc_ = true;
    player.battle.isWithdrawalProcRival_ = store.type_ == Store::TYPE_STORE_RIVAL;
    player.town.removalStoreAddress_ = store.address_;
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_NOTQUOTA_REMOVAL);
}

} // namespace

void RivalBattle::Init_mrRival() {
    const auto& stores = UserData::GetInstance().town.storeList_;
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side) {
        mrRivalStoreList_[side].clear();
        for (const Ref<Store>& store : stores) {
            if (!IsOfSide(*store, side)) continue;
            store->Set_rivalBattleStoreList();
            if (!store->rivalBattleStoreList_.empty()) mrRivalStoreList_[side].push_back(store);
        }
    }
    for (const Ref<Store>& store : stores)
        if (store->type_ == Store::TYPE_STORE_MY) Recover(*store);
    for (const Weak<Store>& rival : mrRivalStoreList_[1]) {
        Recover(*rival);
        rival->UpdateRivalBattleSale();
    }
    rivalLevel_.state = MRRIVALCOMMONSTATE_NONE;
    if (std::ranges::any_of(mrRivalStoreList_, &std::vector<Weak<Store>>::empty)) return;

    rivalLevel_.state = MRRIVALCOMMONSTATE_MAIN;
    rivalLevel_.frame = 0;
    for (const auto& side : mrRivalStoreList_)
        for (const Weak<Store>& store : side) store->battle_.damage = 0;
    for (const auto& side : mrRivalStoreList_)
        for (const Weak<Store>& store : side) store->SetRivalBattleDamage();
    fighters_ = {};
    for (const int side : {MRRIVALPTYPE_MYSTORE, MRRIVALPTYPE_RIVAL})
        for (const Weak<Store>& store : mrRivalStoreList_[side])
            fighters_[side].push_back(NewFighter(*store, side, static_cast<int>(fighters_[side].size())));
}

void RivalBattle::Update_mrRival() {
    if (!IsUnderWay()) return;
    int frame = static_cast<int>(rivalLevel_.frame);
    const bool drains = frame >= MRRIVALCOMMON_ANIME[MRRCA_06_CHANGEWAIT] && frame < MRRIVALCOMMON_ANIME[MRRCA_07_METER];
    if (drains) DrainStrength(MRRIVALCOMMON_ANIME[MRRCA_07_METER] - frame);
    ++frame;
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
            int& damage = fighter.damageShown;
            if (damage <= 0) continue;
            const int step = std::min(framesLeft < damage ? damage / framesLeft + 1 : 1, damage);
            damage -= step;
            fighter.staminaShown = std::max(fighter.staminaShown - step, 0);
        }
}

void RivalBattle::FinishBattle() {
    rivalLevel_.state = MRRIVALCOMMONSTATE_NONE;
    const auto isBeaten = [](const Fighter& fighter) { return fighter.staminaShown < 1; };
    if (std::ranges::all_of(fighters_, [&](const auto& side) { return std::ranges::all_of(side, isBeaten); }))
        for (Fighter& own : fighters_[MRRIVALPTYPE_MYSTORE]) own.staminaShown = 1;

    std::array<std::vector<Ref<Store>>, 2> beaten;
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side)
        for (std::size_t i = 0; i < mrRivalStoreList_[side].size(); ++i) {
            const Ref<Store> store = mrRivalStoreList_[side][i].Lock();
            const Fighter& fighter = fighters_[side].at(i);
            if (!store) continue;
            store->battle_.staminaMax = fighter.staminaMax;
            store->battle_.stamina = fighter.staminaShown;
            ++store->battle_.battles;
            if (isBeaten(fighter)) beaten[side].push_back(store);
        }

    if (const auto& rivals = beaten[MRRIVALPTYPE_RIVAL]; !rivals.empty()) {
        const auto& opponents = rivals.front()->rivalBattleStoreList_;
        const bool isKnown = !opponents.empty() && opponents.front();
        Stage::Now().RivalBeaten(isKnown ? opponents.front()->figures_.number : 1);
    }
    for (const Ref<Store>& own : beaten[MRRIVALPTYPE_MYSTORE]) AskToGoOn(own);
}

void RivalBattle::TakeDefeat() {
    UserData& player = UserData::GetInstance();
    player.company.figures_.withdrawalBan = 0;
    player.reputation.AddStoreReputaion(-REPUTATION_LOSS, 0, 0);
}
void RivalBattle::Rebuild(Store& store) {
    TakeDefeat();
    store.battle_.stamina = store.battle_.staminaMax;
}

bool RivalBattle::ChWithdrawal() {
    UserData& player = UserData::GetInstance();
    if (isWithdrawalProc_ || player.company.figures_.withdrawalBan != 0) return false;
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side)
        for (const Weak<Store>& weak : mrRivalStoreList_[side]) {
            const Ref<Store> store = weak.Lock();
            if (!store || store->battle_.stamina >= 1) continue;
            BeginWithdrawal(*store);
            Grow_rivalBattleParam(side == MRRIVALPTYPE_MYSTORE, true);
            auto& look = player.staff.rivalManager_;
            look.rivalFace = store->battle_.face;
            look.rivalBody = store->battle_.body;
            look.rivalGender = store->battle_.gender;
            return true;
        }
    for (const Ref<Store>& store : player.town.storeList_)
        if (store->HasMissedQuota()) {
            BeginWithdrawal(*store);
            return true;
        }
    return false;
}

void RivalBattle::Grow_rivalBattleParam(bool isRivalWin, bool balanceParam) {
    std::int64_t* const growing[] = {&rivalLevel_.sale, &rivalLevel_.stamina, &rivalLevel_.recovery};
    for (std::int64_t* strength : growing) {
        const int percent = RandomBetween(isRivalWin ? 80 : 105, isRivalWin ? 95 : 130);
        *strength = *strength * percent / 100;
    }
    const auto& own = mrRivalStoreList_[MRRIVALPTYPE_MYSTORE];
    if (isRivalWin || !balanceParam || own.empty()) return;

    // The next rival is neither much weaker nor much stronger than the player's shops.
    constexpr int PARAMS[] = {Store::RIVALBATTLEPID_SALE, Store::RIVALBATTLEPID_PHYSICAL_MAX,
                              Store::RIVALBATTLEPID_PHYSICAL_RECOVER};
    constexpr int LOWEST[] = {70, 70, 30};
    for (std::size_t i = 0; i < std::size(PARAMS); ++i) {
        int sum = 0;
        for (const Weak<Store>& store : own) sum += store->GetRivalBattleParam(PARAMS[i]);
        const int mean = sum / static_cast<int>(own.size());
        std::int64_t& value = *growing[i];
        value = RuleMath::Clamp<std::int64_t>(value, mean * LOWEST[i] / 100, mean * 120 / 100);
    }
}

namespace {

// The places around the player's shops whose buildings a rival would take over; one near two shops counts twice.
std::vector<Tile> FindRivalSites(const std::function<bool(const TownTenantDataCategory&)>& isWanted) {
    const UserData& player = UserData::GetInstance();
    const auto isTaken = [&](const Tile& tile) {
        for (const Ref<Store>& store : player.town.storeList_)
            if (store->address_ == tile) return true;
        return FindDelegatedShop(tile) != nullptr;
    };
    std::vector<Tile> sites;
    for (const Ref<Store>& store : player.town.storeList_) {
        if (store->type_ != Store::TYPE_STORE_MY) continue;
        for (const Tile& offset : TownGrowth::RIVAL_AREA) {
            const Tile tile = store->address_ + offset;
            const MapchipTown* mapchip = MapTown::GetMapchip(tile);
            const TownTenantData* tenant = mapchip ? mapchip->GetTenant() : nullptr;
            if (tenant && isWanted(tenant->GetCategory()) && !isTaken(tile)) sites.push_back(tile);
        }
    }
    return sites;
}

std::vector<Tile> FindRivalSites() {
    auto sites = FindRivalSites([](const auto& category) { return category.Check(TownTenantDataCategory::FLAG_RIVAL_APPEAR); });
    if (!sites.empty() || Happens(50)) return sites;
    for (const int id : {TownTenantDataCategory::ID_COMPANY, TownTenantDataCategory::ID_HOUSE}) {
        sites = FindRivalSites([id](const auto& category) { return category.id_ == id; });
        if (!sites.empty()) break;
    }
    return sites;
}

} // namespace

bool RivalBattle::AppearRival(bool isForceAppear) {
    UserData& player = UserData::GetInstance();
    if (!isForceAppear && (!player.company.ChEventFlg(Company::EVENTFLG_RIVAL_APPEAR) || !TownTenantData::TOWNBUILD_RIVALAPPEAR))
        return false;
    const TownMapData& town = player.mayor.GetTownMapData();
    if (!isForceAppear) {
        int count = 0;
        for (const Ref<Store>& store : player.town.storeList_) count += store->type_ == Store::TYPE_STORE_RIVAL;
        const int most = town.GetRivalAppearMax();
        if (count >= most) return false;
        const bool isLucky = Happens(town.GetRivalAppearRate().At(count, 0, most));
        if (!isLucky && player.company.figures_.rivalWithin >= 1) return false;
    }
    const std::vector<Tile> sites = FindRivalSites();
    if (sites.empty()) return false;
    const Tile site = OneOf(sites);
    Store::Build_store(Store::TYPE_STORE_RIVAL, site.x, site.y, nullptr);
    player.company.figures_.rivalWithin = town.rivalAppearSecurity_;
    return true;
}

void RivalBattle::LeaveBattle(const Store& store) {
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side) {
        auto& stores = mrRivalStoreList_[side];
        auto& fighters = fighters_[side];
        for (std::size_t i = stores.size(); i-- > 0;) {
            if (stores[i] != &store) continue;
            stores.erase(stores.begin() + static_cast<std::ptrdiff_t>(i));
            if (i < fighters.size()) fighters.erase(fighters.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

void RivalBattle::StoreWithdrawal(const Ref<Store>& store, bool isAfterPlain) {
    if (!store) return;
    AppData& game = AppData::GetInstance();
    const Ref<Store> leaving = store; // the caller's may lie in the list
    MapchipTown& mapchip = leaving->GetMapchipTown();
    const Ref<Map> map = mapchip.map_.Lock();
    LeaveBattle(*leaving);
    UserData::GetInstance().town.storeList_.RemoveElementFast(leaving);
    game.world.KeepDeparted(leaving);
    mapchip.store_ = nullptr;
    mapchip.map_ = nullptr;
    if (isAfterPlain) mapchip.SetMapchipDataId(MapchipTownData::mapchipTownData_plain->id_);
    if (map) Map::DeleteMap(map);
}

std::string RivalBattle::GetQuotaComment(const Map& map) {
    const Store& store = *map.store_;
    const std::int64_t months = store.quota_.monthCount, goal = store.quotaSums_.value;
    if (months < 2) return "ﾉﾙﾏｸﾘｱ目指してがんばりましょう!";
    const std::int64_t forecast = store.quotaSums_.sum / months * store.quota_.months;
    if (goal < 1 || forecast / goal == 1) return "もう少し売上を伸ばしたいですね…";
    return forecast / goal < 1 ? "<co=FF0000>絶体絶命の大ピンチです!!</co>" : "順調です。このペースで行きましょう!";
}

int RivalBattle::GetStoreReBuildCost(const Store& store) {
    constexpr int COST = 10000; // of each hundred of its strength
    return std::max(store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_MAX) / 100 * COST, COST);
}

} // namespace lumistra
