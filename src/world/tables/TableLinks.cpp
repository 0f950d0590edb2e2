// What the tables know of each other: which object a chip shows, which building a town tile belongs to, and the rows that rules
// ask for by name.

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Most kinds that rules ask for have one row, so that it does not matter which end the search begins at. Of several walls the
// first one is the standard, of the player's own shops the last and largest one.
template <class Row>
std::vector<Ptr<Row>> AllOf(Array<Row>& rows, const auto& isWanted) {
    std::vector<Ptr<Row>> found;
    for (Row& row : rows)
        if (isWanted(row)) found.push_back(&row);
    return found;
}
template <class Row>
Ptr<Row> FirstOf(Array<Row>& rows, const auto& isWanted) {
    const auto found = std::ranges::find_if(rows, isWanted);
    return found == rows.end() ? nullptr : &*found;
}
template <class Row>
Ptr<Row> LastOf(Array<Row>& rows, const auto& isWanted) {
    for (int i = rows.Length() - 1; i >= 0; --i)
        if (isWanted(rows[i])) return &rows[i];
    return nullptr;
}

void LinkShopChips(AppData& game) {
    MapchipData::Setting_mapchipDataOffGPos();
    auto& chips = game.tables.mapchipData_;
    for (MapchipData& chip : chips) chip.shelfData_ = nullptr;
    for (ShelfData& shelf : game.tables.shelfData_)
        if (const Ptr<MapchipData> chip = shelf.GetMapchipData()) chip->shelfData_ = &shelf;

    const auto ofType = [](int type) { return [type](const MapchipData& chip) { return chip.type_ == type; }; };
    MapchipData::mapchipData_door = LastOf(chips, ofType(MapchipData::TYPE_DOOR));
    MapchipData::mapchipData_wallIn = FirstOf(chips, ofType(MapchipData::TYPE_WALL_IN));
    MapchipData::mapchipData_wallOut = FirstOf(chips, ofType(MapchipData::TYPE_WALL_OUT));
    MapchipData::mapchipData_wallInBase = LastOf(chips, ofType(MapchipData::TYPE_WALL_IN_BASE));
    MapchipData::mapchipData_wallOutBase = LastOf(chips, ofType(MapchipData::TYPE_WALL_OUT_BASE));
    MapchipData::mapchipData_outRoad = LastOf(chips, [](const MapchipData& chip) {
        return chip.Check(MapchipData::FLAG_GROUND_ENTRY_OK) && chip.Check(MapchipData::FLAG_OUT_MAPCHIP);
    });
    MapchipData::mapchipData_roofList = AllOf(chips, ofType(MapchipData::TYPE_ROOF));
    MapchipData::mapchipData_groundInStoreList =
        AllOf(chips, [](const MapchipData& chip) { return chip.Check(MapchipData::FLAG_INSTOREGROUND_CHANGE); });
    MapchipData::mapchipData_wallList = AllOf(chips, ofType(MapchipData::TYPE_WALL_OUT));
    MapchipData::mapchipData_wallInList = AllOf(chips, ofType(MapchipData::TYPE_WALL_IN));
}

// All roads belong to one tenant and all water to another; a building's tiles belong to the tenant that names the first of them.
Ptr<TownTenantData> TenantOf(const MapchipTownData& chip, Array<TownTenantData>& tenants) {
    if (chip.Check(MapchipTownData::FLAG_TOWNROAD))
        return LastOf(tenants, [](const TownTenantData& tenant) { return tenant.Check(TownTenantData::FLAG_ROAD); });
    if (chip.Check(MapchipTownData::FLAG_SEA))
        return FirstOf(tenants, [](const TownTenantData& tenant) { return tenant.Check(TownTenantData::FLAG_SEA); });
    const int first = chip.drawType_ == MapchipTownData::DRAWTYPE_1 ? chip.id_ : chip.id_ - chip.dataIndex_;
    return FirstOf(tenants,
                   [&](const TownTenantData& tenant) { return tenant.mapchip_ == chip.id_ || tenant.mapchip_ == first; });
}

void LinkTownChips(AppData& game) {
    auto& chips = game.tables.mapchipTownData_;
    for (MapchipTownData& chip : chips) chip.townTenantData_ = TenantOf(chip, game.tables.townTenantData_);
    const auto flagged = [](int flag) { return [flag](const MapchipTownData& chip) { return chip.Check(flag); }; };
    MapchipTownData::mapchipTownData_vacant = LastOf(chips, flagged(MapchipTownData::FLAG_VACANT));
    MapchipTownData::mapchipTownData_plain = LastOf(chips, flagged(MapchipTownData::FLAG_PLAIN));
    MapchipTownData::storeList = AllOf(chips, flagged(MapchipTownData::FLAG_STORE));
    MapchipTownData::initBuildingList = AllOf(chips, [](const MapchipTownData& chip) { return chip.initBuildingIndex_ != 0; });
}

void LinkTenants(AppData& game) {
    auto& tenants = game.tables.townTenantData_;
    const auto ofCategory = [](int id) { return [id](const TownTenantData& tenant) { return tenant.type_ == id; }; };
    TownTenantData::townTenantData_road =
        LastOf(tenants, [](const TownTenantData& tenant) { return tenant.Check(TownTenantData::FLAG_ROAD); });
    TownTenantData::townTenantData_vacant = LastOf(tenants, ofCategory(TownTenantDataCategory::ID_VACANT));
    TownTenantData::townTenantData_myStore = LastOf(tenants, ofCategory(TownTenantDataCategory::ID_MYSTORE));
    TownTenantData::townTenantData_parkList = AllOf(tenants, ofCategory(TownTenantDataCategory::ID_PARK));
}

void LinkItems(AppData& game) {
    const auto ofType = [&](int type) {
        return AllOf(game.tables.itemData_, [type](const ItemData& item) { return item.type_ == type; });
    };
    ItemData::itemData_typeBusinessList = ofType(ItemData::TYPE_BUSINESS);
    ItemData::itemData_typeEquipList = ofType(ItemData::TYPE_EQUIP);
    ItemData::itemData_typeStrengthList = ofType(ItemData::TYPE_STRENGTHEN);
}

void FindHighestPrice(AppData& game) {
    ShelfData::data_priceMax = 0;
    const auto look = [](const auto& rows) {
        for (const auto& row : rows)
            if (!row.xlsInitParam_.IsEmpty())
                ShelfData::data_priceMax = std::max(ShelfData::data_priceMax, row.xlsInitParam_[ShelfData::PARAM_PRICE].high);
    };
    look(game.tables.goodsData_);
    look(game.tables.shelfData_);
}

void LinkGuests(AppData& game) {
    GuestData::data_allInviteHeartExpMax_ = 0;
    for (const Ref<GuestData>& guest : game.tables.guestData_) {
        GuestData::data_allInviteHeartExpMax_ = std::max(GuestData::data_allInviteHeartExpMax_, guest->GetInviteExp());
        if (guest->Check(GuestData::FLAG_WININFO_CHARA)) GuestData::data_winInfoCharaData_ = guest;
        if (guest->Check(GuestData::FLAG_HERO_CHARA)) GuestData::data_heroCharaData_ = guest;
    }
}

void LinkPolicies(AppData& game) {
    const auto ofType = [&](int type) {
        return LastOf(game.tables.policyData_, [type](const PolicyData& policy) { return policy.type_ == type; });
    };
    PolicyData::data_popularUp = ofType(PolicyData::TYPE_POPULATION_UP);
    PolicyData::data_landPUp = ofType(PolicyData::TYPE_LANDPRICE_UP);
    PolicyData::data_walletUp = ofType(PolicyData::TYPE_GUEST_WALLET_UP);
    PolicyData::data_energyUp = ofType(PolicyData::TYPE_GUEST_ENERGY);
    PolicyData::data_townTenantBuildSppedUp = ofType(PolicyData::TYPE_TOWNTENANTBUILD_SPEEDUP);
    PolicyData::data_taxIncrease = ofType(PolicyData::TYPE_TAX_INCREASE);
    PolicyData::data_taxCut = ofType(PolicyData::TYPE_TAX_CUT);
}

// The guide's rows tell how much fame each kind of success brings.
void ReadFame(AppData& game) {
    constexpr std::array KINDS = {
        TrophyData::REPUTATION_ADD_SHELF,    TrophyData::REPUTATION_ADD_NEWSHELF,   TrophyData::REPUTATION_ADD_GOODS,
        TrophyData::REPUTATION_ADD_NEWGOODS, TrophyData::REPUTATION_ADD_CUSTOMERLV, TrophyData::REPUTATION_ADD_NEWCUSTOMER,
        TrophyData::REPUTATION_ADD_TEAMWORK, TrophyData::REPUTATION_ADD_RIVAL,
    };
    for (const TrophyData& trophy : game.tables.trophyData_) {
        if (!trophy.Check(TrophyData::FLAG_GUIDE_ONLY)) continue;
        for (std::size_t i = 0; i < KINDS.size(); ++i)
            if (trophy.Check(TrophyData::FLAG_GUIDE_RECOMMEND << i))
                TrophyData::REPUTATION_ADD_DATA[KINDS[i]] = trophy.clearPt_[0];
    }
}

} // namespace

void UserData::Setting() {
    AppData& game = AppData::GetInstance();
    LinkShopChips(game);
    LinkTownChips(game);
    LinkTenants(game);
    LinkItems(game);
    FindHighestPrice(game);
    LinkGuests(game);
    LinkPolicies(game);
    ReadFame(game);
}

} // namespace lumistra
