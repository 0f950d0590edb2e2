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

// Makes a test for the helpers below. The outer call keeps the wanted type, and the inner lambda
// takes a row of whatever table is searched, so one definition serves chips, tenants, items and
// policies alike.
constexpr auto OfType = [](int type) { return [type](const auto& row) { return row.type_ == type; }; };
constexpr auto Flagged = [](int flag) { return [flag](const auto& row) { return row.Check(flag); }; };

// The list points at the rows themselves, in table order, so a change to a row shows through it.
// Without a match the list is empty.
template <class Row>
std::vector<Ptr<Row>> AllOf(Array<Row>& rows, const auto& isWanted) {
    std::vector<Ptr<Row>> found;
    for (Row& row : rows)
        if (isWanted(row)) found.push_back(&row);
    return found;
}
// Where several rows fit, the last one counts, as the largest of the player's own shops; of walls the first one is the standard.
template <class Row>
Ptr<Row> FirstOf(Array<Row>& rows, const auto& isWanted) {
    // The search yields a position, and the end position has no row behind it, so it has to become
    // null before the address is taken.
    const auto found = std::ranges::find_if(rows, isWanted);
    return found == rows.end() ? nullptr : &*found;
}
// Walks backwards and stops at the first hit, which is the last match in table order. The index is
// signed on purpose: an empty table starts at -1 and goes straight to null, and the loop can end
// after row 0.
template <class Row>
Ptr<Row> LastOf(Array<Row>& rows, const auto& isWanted) {
    for (int i = rows.Length() - 1; i >= 0; --i)
        if (isWanted(rows[i])) return &rows[i];
    return nullptr;
}

void LinkShopChips(AppData& game) {
    MapchipData::Setting_mapchipDataOffGPos();
    auto& chips = game.tables.mapchipData_;
    // The next loop only touches chips that an object names, so without this reset a chip no
    // longer named would keep its link from an earlier run. If two objects name the same chip, the
    // later one stays.
    for (MapchipData& chip : chips) chip.shelfData_ = nullptr;
    for (ShelfData& shelf : game.tables.shelfData_)
        if (const Ptr<MapchipData> chip = shelf.GetMapchipData()) chip->shelfData_ = &shelf;

    MapchipData::mapchipData_door = LastOf(chips, OfType(MapchipData::TYPE_DOOR));
    MapchipData::mapchipData_wallIn = FirstOf(chips, OfType(MapchipData::TYPE_WALL_IN));
    MapchipData::mapchipData_wallOut = FirstOf(chips, OfType(MapchipData::TYPE_WALL_OUT));
    MapchipData::mapchipData_wallInBase = LastOf(chips, OfType(MapchipData::TYPE_WALL_IN_BASE));
    MapchipData::mapchipData_wallOutBase = LastOf(chips, OfType(MapchipData::TYPE_WALL_OUT_BASE));
    // Both flags have to be set on the same chip, hence a test of its own instead of Flagged,
    // which takes one flag.
    MapchipData::mapchipData_outRoad = LastOf(chips, [](const MapchipData& chip) {
        return chip.Check(MapchipData::FLAG_GROUND_ENTRY_OK) && chip.Check(MapchipData::FLAG_OUT_MAPCHIP);
    });
    MapchipData::mapchipData_roofList = AllOf(chips, OfType(MapchipData::TYPE_ROOF));
    MapchipData::mapchipData_groundInStoreList = AllOf(chips, Flagged(MapchipData::FLAG_INSTOREGROUND_CHANGE));
    // Same test as for mapchipData_wallOut, so the standard wall is the first entry here, and it
    // is null exactly when this list is empty. The inner walls below pair up the same way.
    MapchipData::mapchipData_wallList = AllOf(chips, OfType(MapchipData::TYPE_WALL_OUT));
    MapchipData::mapchipData_wallInList = AllOf(chips, OfType(MapchipData::TYPE_WALL_IN));
}

// All roads belong to one tenant and all water to another; a building's tiles belong to the tenant that names the first of them.
Ptr<TownTenantData> TenantOf(const MapchipTownData& chip, Array<TownTenantData>& tenants) {
    // Reads the pointer that LinkTenants sets; run earlier, road tiles would get whatever it held
    // before. A tile flagged as both road and sea counts as road.
    if (chip.Check(MapchipTownData::FLAG_TOWNROAD)) return TownTenantData::townTenantData_road;
    if (chip.Check(MapchipTownData::FLAG_SEA)) return FirstOf(tenants, Flagged(TownTenantData::FLAG_SEA));
    // dataIndex_ is the tile's offset within its building: id 42 with index 2 leads back to tile
    // 40. With DRAWTYPE_1 the tile is its own first one.
    const int first = chip.drawType_ == MapchipTownData::DRAWTYPE_1 ? chip.id_ : chip.id_ - chip.dataIndex_;
    // A tenant may name this very tile or the building's first one. Neither has priority: the
    // earlier tenant in the table wins, and with no match the tile gets null.
    return FirstOf(tenants,
                   [&](const TownTenantData& tenant) { return tenant.mapchip_ == chip.id_ || tenant.mapchip_ == first; });
}

void LinkTownChips(AppData& game) {
    auto& chips = game.tables.mapchipTownData_;
    // Every chip is assigned here, null included, so no reset is needed beforehand.
    for (MapchipTownData& chip : chips) chip.townTenantData_ = TenantOf(chip, game.tables.townTenantData_);
    MapchipTownData::mapchipTownData_vacant = LastOf(chips, Flagged(MapchipTownData::FLAG_VACANT));
    MapchipTownData::mapchipTownData_plain = LastOf(chips, Flagged(MapchipTownData::FLAG_PLAIN));
    MapchipTownData::storeList = AllOf(chips, Flagged(MapchipTownData::FLAG_STORE));
    // Index 0 means that the chip is left out of this list.
    MapchipTownData::initBuildingList = AllOf(chips, [](const MapchipTownData& chip) { return chip.initBuildingIndex_ != 0; });
}

void LinkTenants(AppData& game) {
    auto& tenants = game.tables.townTenantData_;
    TownTenantData::townTenantData_road = LastOf(tenants, Flagged(TownTenantData::FLAG_ROAD));
    TownTenantData::townTenantData_vacant = LastOf(tenants, OfType(TownTenantDataCategory::ID_VACANT));
    TownTenantData::townTenantData_myStore = LastOf(tenants, OfType(TownTenantDataCategory::ID_MYSTORE));
    TownTenantData::townTenantData_parkList = AllOf(tenants, OfType(TownTenantDataCategory::ID_PARK));
}

void LinkItems(AppData& game) {
    auto& items = game.tables.itemData_;
    ItemData::itemData_typeBusinessList = AllOf(items, OfType(ItemData::TYPE_BUSINESS));
    ItemData::itemData_typeEquipList = AllOf(items, OfType(ItemData::TYPE_EQUIP));
    ItemData::itemData_typeStrengthList = AllOf(items, OfType(ItemData::TYPE_STRENGTHEN));
}

void FindHighestPrice(AppData& game) {
    // Starts again from 0, so a second run forgets old prices, and with no priced row the result
    // is 0.
    ShelfData::data_priceMax = 0;
    const auto look = [](const auto& rows) {
        // Goods and objects share one maximum, taken from the upper end of each price range: 300
        // among goods and 1200 among objects give 1200. Rows without initial values are passed
        // over before indexing, as they have no price entry to read.
        for (const auto& row : rows)
            if (!row.xlsInitParam_.IsEmpty())
                ShelfData::data_priceMax = std::max(ShelfData::data_priceMax, row.xlsInitParam_[ShelfData::PARAM_PRICE].high);
    };
    look(game.tables.goodsData_);
    look(game.tables.shelfData_);
}

void LinkGuests(AppData& game) {
    // Only the maximum is reset. The two character links below are overwritten when a guest with
    // the flag turns up, the last such guest counting; if there is none, they keep their former
    // value.
    GuestData::data_allInviteHeartExpMax_ = 0;
    for (const Ref<GuestData>& guest : game.tables.guestData_) {
        GuestData::data_allInviteHeartExpMax_ = std::max(GuestData::data_allInviteHeartExpMax_, guest->GetInviteExp());
        if (guest->Check(GuestData::FLAG_WININFO_CHARA)) GuestData::data_winInfoCharaData_ = guest;
        if (guest->Check(GuestData::FLAG_HERO_CHARA)) GuestData::data_heroCharaData_ = guest;
    }
}

void LinkPolicies(AppData& game) {
    // A policy type that has no row in the table sets its pointer to null, even if an earlier run
    // had found one.
    auto& policies = game.tables.policyData_;
    PolicyData::data_popularUp = LastOf(policies, OfType(PolicyData::TYPE_POPULATION_UP));
    PolicyData::data_landPUp = LastOf(policies, OfType(PolicyData::TYPE_LANDPRICE_UP));
    PolicyData::data_walletUp = LastOf(policies, OfType(PolicyData::TYPE_GUEST_WALLET_UP));
    PolicyData::data_energyUp = LastOf(policies, OfType(PolicyData::TYPE_GUEST_ENERGY));
    PolicyData::data_townTenantBuildSppedUp = LastOf(policies, OfType(PolicyData::TYPE_TOWNTENANTBUILD_SPEEDUP));
    PolicyData::data_taxIncrease = LastOf(policies, OfType(PolicyData::TYPE_TAX_INCREASE));
    PolicyData::data_taxCut = LastOf(policies, OfType(PolicyData::TYPE_TAX_CUT));
}

// The guide's rows tell how much fame each kind of success brings.
void ReadFame(AppData& game) {
    // The order matters: the position in this list is the number of bits by which
    // FLAG_GUIDE_RECOMMEND is shifted below. REPUTATION_ADD_GOODS at position 2 belongs to
    // FLAG_GUIDE_RECOMMEND << 2, so an entry put in the middle would move all later ones to other
    // flags.
    constexpr std::array KINDS = {
        TrophyData::REPUTATION_ADD_SHELF,    TrophyData::REPUTATION_ADD_NEWSHELF,   TrophyData::REPUTATION_ADD_GOODS,
        TrophyData::REPUTATION_ADD_NEWGOODS, TrophyData::REPUTATION_ADD_CUSTOMERLV, TrophyData::REPUTATION_ADD_NEWCUSTOMER,
        TrophyData::REPUTATION_ADD_TEAMWORK, TrophyData::REPUTATION_ADD_RIVAL,
    };
    // A row with several of the flags gives the same clearPt_[0] to each of those kinds. If two
    // rows share a kind the later one wins, and a kind without a row keeps its present value.
    for (const TrophyData& trophy : game.tables.trophyData_) {
        if (!trophy.Check(TrophyData::FLAG_GUIDE_ONLY)) continue;
        for (std::size_t i = 0; i < KINDS.size(); ++i)
            if (trophy.Check(TrophyData::FLAG_GUIDE_RECOMMEND << i))
                TrophyData::REPUTATION_ADD_DATA[KINDS[i]] = trophy.clearPt_[0];
    }
}

} // namespace

// The tables have to be filled before this runs: the links are pointers and lists taken from the
// rows present now, and a row added later would be in none of them.
void UserData::Setting() {
    AppData& game = AppData::GetInstance();
    LinkShopChips(game);
    LinkTenants(game);
    LinkTownChips(game); // which ask for the road's tenant
    LinkItems(game);
    FindHighestPrice(game);
    LinkGuests(game);
    LinkPolicies(game);
    ReadFame(game);
}

} // namespace lumistra
