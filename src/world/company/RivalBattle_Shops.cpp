// How shops of rivals come to the town, and how shops leave it: those that were beaten, and new ones that sell too little.

#include "world/company/RivalBattle.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

// --- Coming

namespace {

// The places around the player's shops whose buildings a rival would take over; one near two shops counts twice.
std::vector<Tile> SitesOf(const auto& isWanted) {
    const UserData& player = UserData::GetInstance();
    // Shops of both kinds and delegated shops block a tile, so a rival does not replace a shop
    // that already stands there.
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
            // An offset may lead to a tile without a mapchip, or to one without a tenant. Both
            // give null here and are passed over before the category is read.
            const TownTenantData* tenant = mapchip ? mapchip->GetTenant() : nullptr;
            if (tenant && isWanted(tenant->GetCategory()) && !isTaken(tile)) sites.push_back(tile);
        }
    }
    return sites;
}

// They prefer some kinds of buildings; where there is none, half of them take others.
std::vector<Tile> FindRivalSites() {
    auto sites =
        SitesOf([](const TownTenantDataCategory& category) { return category.Check(TownTenantDataCategory::FLAG_RIVAL_APPEAR); });
    // The chance is rolled only when no preferred building was found. If it hits, the empty list
    // goes back and AppearRival builds nothing.
    if (!sites.empty() || Happens(50)) return sites;
    // The order matters: houses are considered only when there is no company near the player's
    // shops.
    for (const int id : {TownTenantDataCategory::ID_COMPANY, TownTenantDataCategory::ID_HOUSE}) {
        sites = SitesOf([id](const TownTenantDataCategory& category) { return category.id_ == id; });
        if (!sites.empty()) break;
    }
    return sites;
}

// By chance, but at last after some months.
bool IsRivalDue(const UserData& player) {
    if (!player.company.ChEventFlg(Company::EVENTFLG_RIVAL_APPEAR) || !TownTenantData::TOWNBUILD_RIVALAPPEAR) return false;
    const TownMapData& town = player.mayor.GetTownMapData();
    const auto isRival = [](const Ref<Store>& store) { return store->type_ == Store::TYPE_STORE_RIVAL; };
    const int most = town.GetRivalAppearMax();
    const int count = static_cast<int>(std::ranges::count_if(player.town.storeList_.Elements(), isRival));
    // The limit of the town holds even when rivalWithin has run out; below it, either the roll or
    // the expired wait is enough. The rate is looked up by the number of rivals already in town.
    return count < most && (Happens(town.GetRivalAppearRate().At(count, 0, most)) || player.company.figures_.rivalWithin < 1);
}

} // namespace

bool RivalBattle::AppearRival(bool isForceAppear) {
    UserData& player = UserData::GetInstance();
    // A forced appearance passes over the event flag, the chance and the limit alike, but it still
    // needs a site.
    if (!isForceAppear && !IsRivalDue(player)) return false;
    const std::vector<Tile> sites = FindRivalSites();
    if (sites.empty()) return false;
    const Tile site = OneOf(sites);
    Store::Build_store(Store::TYPE_STORE_RIVAL, site.x, site.y, nullptr);
    // The wait starts anew only once a rival has been built. When no site was found, rivalWithin
    // keeps its value, so a rival that was overdue is still due at the next call.
    player.company.figures_.rivalWithin = player.mayor.GetTownMapData().rivalAppearSecurity_;
    return true;
}

int RivalBattle::FirstThreatenedShop() {
    const auto& stores = UserData::GetInstance().town.storeList_;
    // The order of the store list decides, first among the rivals and then among the player's
    // shops, not the distance. With no such pair the result is 1, which callers cannot tell from
    // shop number 1.
    for (const Ref<Store>& rival : stores)
        for (const Ref<Store>& own : stores)
            if (rival->type_ == Store::TYPE_STORE_RIVAL && own->type_ == Store::TYPE_STORE_MY &&
                AreWithin(Store::RIVALBATTLE_ADDRESS_DIS, rival->address_, own->address_))
                return own->figures_.number;
    return 1;
}

// --- Leaving

namespace {

// Only marks the shop by its address and starts the event; the store stays in the town and in the
// battle lists until StoreWithdrawal takes it out.
void BeginWithdrawal(const Store& store) {
    UserData& player = UserData::GetInstance();
    player.battle.isWithdrawalProc_ = true;
    player.battle.isWithdrawalProcRival_ = store.type_ == Store::TYPE_STORE_RIVAL;
    player.town.removalStoreAddress_ = store.address_;
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_NOTQUOTA_REMOVAL);
}

} // namespace

bool RivalBattle::ChWithdrawal() {
    UserData& player = UserData::GetInstance();
    // One withdrawal at a time: nothing new begins while another is being shown or while the
    // player still has to decide about a beaten shop.
    if (isWithdrawalProc_ || player.company.figures_.withdrawalBan != 0) return false;
    // The player's side is searched first, and the first shop below 1 stamina ends the search.
    // Others wait for a later call.
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side)
        for (const Weak<Store>& weak : mrRivalStoreList_[side]) {
            const Ref<Store> store = weak.Lock();
            if (!store || store->battle_.stamina >= 1) continue;
            BeginWithdrawal(*store);
            // A beaten shop of the player means that the rival has won, so the next rival gets
            // weaker; a beaten rival makes it stronger. This runs while the shop is still in the
            // battle lists, so the mean of the player's shops includes it.
            Grow_rivalBattleParam(side == MRRIVALPTYPE_MYSTORE, true);
            auto& look = player.staff.rivalManager_;
            look.rivalFace = store->battle_.face;
            look.rivalBody = store->battle_.body;
            look.rivalGender = store->battle_.gender;
            return true;
        }
    // Missed quotas come after lost battles. They change neither the strength of the next rival
    // nor the stored look of the manager.
    for (const Ref<Store>& store : player.town.storeList_)
        if (store->HasMissedQuota()) {
            BeginWithdrawal(*store);
            return true;
        }
    return false;
}

void RivalBattle::LeaveBattle(const Store& store) {
    for (std::size_t side = 0; side < mrRivalStoreList_.size(); ++side) {
        auto& stores = mrRivalStoreList_[side];
        auto& fighters = fighters_[side];
        // Going backwards keeps the positions still to be visited valid, as erasing moves only the
        // later ones. The fighter at the same index goes too, or those behind it would be matched
        // with the wrong stores.
        for (std::size_t i = stores.size(); i-- > 0;) {
            if (stores[i] != &store) continue;
            stores.erase(stores.begin() + static_cast<std::ptrdiff_t>(i));
            // A side may have fewer fighters than stores, and erasing beyond the end would be
            // undefined.
            if (i < fighters.size()) fighters.erase(fighters.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

void RivalBattle::StoreWithdrawal(const Ref<Store>& store, bool isAfterPlain) {
    if (!store) return;
    AppData& game = AppData::GetInstance();
    const Ref<Store> leaving = store; // the caller's may lie in the list
    MapchipTown& mapchip = leaving->GetMapchipTown();
    // The map has to be held before the links of the mapchip are cleared below, because DeleteMap
    // still needs it at the end.
    const Ref<Map> map = mapchip.map_.Lock();
    // Battle lists, town list and mapchip each refer to the store on their own, so it has to be
    // taken out of all three.
    LeaveBattle(*leaving);
    UserData::GetInstance().town.storeList_.RemoveElementFast(leaving);
    game.world.KeepDeparted(leaving);
    mapchip.store_ = nullptr;
    mapchip.map_ = nullptr;
    if (isAfterPlain) mapchip.SetMapchipDataId(MapchipTownData::mapchipTownData_plain->id_);
    if (map) Map::DeleteMap(map);
}

} // namespace lumistra
