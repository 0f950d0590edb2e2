/*
 * Creates the town's plots and works out the values that depend on where they stand. Build_store
 * enters a plot in the player's list and on its tile, then SetUp gives it the name, quota or
 * battle values of its kind. The list owns no special order, but uids are drawn from it, so a plot
 * must be numbered before it is added. The Update methods start again from the tile and the shop's
 * inside on each call, so they can be repeated without adding up.
 */
#include "world/town/Store.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int ADMISSION_FEES = 1000;
constexpr int QUOTA_MONTHS = 12;

constexpr const char* RIVAL_NAMES[] = {"ｼﾞｪｯﾄ", "ｽｰﾊﾟｰ", "ﾏﾝﾊｯﾀﾝ", "ｺﾞｰﾙﾄﾞ", "ﾐﾈｿﾀ", "ﾄﾙﾈｰﾄﾞ", "ﾚｲﾝﾎﾞｰ", "ｺｽﾓ",
                                       "ﾛｹｯﾄ",  "ｱﾆﾏﾙ",  "ﾛﾎﾞｯﾄ",  "ｽｶｲ",    "ｷﾝｸﾞ", "ｱﾝﾋﾞﾘｰ", "ﾋﾞｯｸﾘ"};
constexpr const char* RIVAL_KINDS[] = {"1号店", "隠れ家", "ｸﾗﾌﾞ", "ｽﾄｱｰ", "ﾊﾟｰｸ", "ﾗﾝﾄﾞ",   "ｼｮｯﾌﾟ", "ﾊｳｽ",
                                       "ﾏｰﾄ",   "のﾄﾞﾝ",  "ｸｲｰﾝ", "商会", "商店", "専門店", "堂",    "ﾀﾜｰ"};

} // namespace

// typeUId_ is declared before type_ and so is set first. The argument, not the member, has to go
// to GetTypeUniqueId.
Store::Store(int type, int x, int y) : typeUId_(GetTypeUniqueId(type)), type_(type), address_{x, y} {
    figures_.fees = figures_.monthFees = ADMISSION_FEES;
    figures_.openedMonth = GameClock::GetNowMonthNum();
    park_.stage = PARKSTAGELV_MIN;
}

// --- Creation

int Store::GetTypeUniqueId(int type) {
    // The new plot is not in the list yet and cannot block its own number. Plots of different
    // kinds may share one.
    const auto isTaken = [&](int uid) {
        return std::ranges::any_of(UserData::GetInstance().town.storeList_.Elements(),
                                   [&](const Ref<Store>& store) { return store->type_ == type && store->typeUId_ == uid; });
    };
    return FirstFreeUid(isTaken);
}

Ref<Store> Store::Build_store(int storeType, int x, int y, const Ref<Store>& start_store) {
    // TYPE_NONE is -1 and ends here, like anything above the last kind, so callers must expect
    // null.
    if (storeType < TYPE_VACANT || storeType > TYPE_STORE_RIVAL) return nullptr;
    UserData& player = UserData::GetInstance();
    MapchipTown& mapchip = AppData::GetInstance().world.mapchipTown_[y][x];
    // The loop runs from the end because StoreWithdrawal takes plots out of the list. It also
    // clears the tile and deletes its map, so this has to happen before the new shop is put there.
    if (storeType == TYPE_STORE_MY) {
        for (int i = player.town.storeList_.Size() - 1; i >= 0; --i)
            if (const Ref<Store> store = player.town.storeList_.ElementAt(i); store->address_ == mapchip.address_)
                player.battle.StoreWithdrawal(store);
    }
    const Ref<Store> store = New<Store>(storeType, x, y);
    player.town.storeList_.AddElement(store);
    if (start_store && storeType == TYPE_STORE_MY) player.town.storeList_.RemoveElementFast(start_store); // of another tile
    mapchip.store_ = store;
    // Comes last, so that a rival is already in the list and on its tile when its event is raised.
    store->SetUp(mapchip);
    return store;
}

// What a new plot of each kind begins with.
void Store::SetUp(const MapchipTown& mapchip) {
    switch (type_) {
    case TYPE_VACANT:
        name_ = Words::LT("空き地<0>", std::to_string(typeUId_ + 1));
        SetQuota();
        break;
    case TYPE_PARK:
        if (const TownTenantData* tenant = mapchip.GetTenant()) name_ = tenant->name_;
        park_.stageMax = PARKSTAGELV_MAX;
        break;
    case TYPE_STORE_MY:
        name_ = "スーパー自店舗";
        SetQuota();
        // Must follow SetQuota, which clears the sums. This value is set even for a first shop,
        // whose quota counts as met.
        quotaSums_.value = UserData::GetInstance().town.save_quota; // by the price from before the building stood
        break;
    case TYPE_STORE_RIVAL:
        name_ = OneOf(RIVAL_NAMES);
        // The tab lets GetName translate the two parts separately.
        name_ += std::string("\t") + OneOf(RIVAL_KINDS);
        UserData::GetInstance().town.removalStoreAddress_ = address_;
        AppData::GetInstance().events.ExecEvent(EventIds::EVENT_RIVAL_APPEAR);
        SetInitRivalBattleP();
        break;
    }
}

void Store::ExplainQuota() const {
    // The event takes its values as one text parted by tabs: shop number, months, sum to reach.
    if (quota_.isMet == IS_QUOTACLEAR) return;
    AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_EXPLAIN_QUOTA, std::to_string(figures_.number) + "\t" +
                                                                                        std::to_string(quota_.months) + "\t" +
                                                                                        Words::CommaSeparate(quotaSums_.value));
}

void Store::SetQuota(bool isAlreadyClear) {
    // A shop counts as the first only if no map has an open shop and the list of left shops is
    // empty too.
    const auto isOpen = [](const Ref<Map>& shop) { return shop && shop->store_; }; // not just being built
    const bool isFirst =
        std::ranges::none_of(AppData::GetInstance().world.maps_, isOpen) && UserData::GetInstance().staff.storeLeaveList_.empty();
    quota_ = {
        .type = QUOTATYPE_MONEY, .months = QUOTA_MONTHS, .isMet = isFirst || isAlreadyClear ? IS_QUOTACLEAR : ISNOT_QUOTACLEAR};
    quotaSums_ = {};
    // The first shop has its quota met from the start, and its sums stay at zero. With
    // isAlreadyClear alone the sums are still worked out.
    if (isFirst) return;
    const MapchipTown& mapchip = GetMapchipTown();
    quotaSums_.value = mapchip.GetLandPriceQuotaValue();
    quotaSums_.cost = mapchip.GetLandPriceQuotaCost(false);
}

// --- Shop

std::string Store::GetName() const {
    const std::size_t tab = name_.find('\t');
    if (tab == std::string::npos) return Words::LT(name_);
    return Words::LT(name_.substr(0, tab)) + Words::LT(name_.substr(tab + 1));
}

// With 12 months the quota is missed once monthCount is 12, not at 11. The test for more than 0
// keeps a quota of 0 months from being missed at once.
bool Store::HasMissedQuota() const {
    return type_ == TYPE_STORE_MY && quota_.isMet == ISNOT_QUOTACLEAR && quota_.monthCount > 0 &&
           quota_.monthCount >= quota_.months;
}

StoreFormData& Store::GetStoreFormData() const {
    return AppData::GetInstance().tables.storeFormData_[figures_.form];
}

MapchipTown& Store::GetMapchipTown() const {
    return AppData::GetInstance().world.mapchipTown_.At(address_);
}

// Without a map the plot keeps the points it had.
void Store::Update_townPoint(Map* map) {
    if (map) Update_townPoint(map, map->layout_);
}

void Store::Update_townPoint(Map* map, std::span<const int> layout) {
    if (!map) return;
    // Begins with the tile's own points, then adds those of the layout and of the shelves. A tried
    // layout overwrites townPoint_ and the battle strength as well, so the real one has to be run
    // again afterwards.
    townPoint_ = GetMapchipTown().townPoint_;
    const auto add = [this](const auto& landP) {
        for (int i = 0; i < TownPoints::Length(); ++i) townPoint_[i] += landP[i];
    };
    for (const int mapchip : layout) add(AppData::GetInstance().tables.mapchipData_[mapchip].landP_);
    for (const Ref<Shelf>& shelf : map->shelfList_) add(shelf->landP_);
    UpdateStrength(*map);
}

void Store::UpdateStrength(const Map& map) {
    battle_.recovery = 0;
    for (const Weak<GuestData>& clerk : map.clerkDatas_)
        if (clerk) battle_.recovery += clerk->GetRBPhysicalRecover();
    battle_.staminaMax = map.GetRBPhysical();
    // Before its first battle a shop is at full stamina. Later a higher maximum does not heal it,
    // but a lower one cuts it: 300 stays 300 under a maximum of 400 and becomes 250 under one of
    // 250.
    battle_.stamina = battle_.battles == 0 ? battle_.staminaMax : std::min(battle_.stamina, battle_.staminaMax);
}

bool Store::ChAppearTerm(GuestData& guestData) const {
    return guestData.ChAppearTerm(GetMapchipTown());
}

void Store::Update_popularGeneration() {
    const MapchipTown::GenerationPull pull = MapchipTown::GetGenerationPull(address_);
    popularGeneration_ = popularGeneration2_ = {};
    popularGeneration_buildNum_ = pull.buildNum;
    popularGeneration_bonusRate_ = pull.bonusRate;
    // Both pulls were cleared above, so a place without buildings draws nobody.
    if (pull.buildNum == 0) return;
    bool isAnyDrawn = false;
    int strongest = 0;
    for (int i = 0; i < MapchipTown::GENERATIONS; ++i) {
        popularGeneration_[i] = pull.MeanOf(pull.sum[i]);
        popularGeneration2_[i] = pull.MeanOf(pull.sum[i] * 10);
        isAnyDrawn |= popularGeneration_[i] >= 1;
        // Only a greater sum takes over, so of equal generations the one with the lower index
        // wins.
        if (pull.sum[i] > pull.sum[strongest]) strongest = i;
    }
    // At least one generation comes where anyone lives.
    if (!isAnyDrawn && pull.sum[strongest] > 0) popularGeneration_[strongest] = popularGeneration2_[strongest] = 1;
}

} // namespace lumistra
