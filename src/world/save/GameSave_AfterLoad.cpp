// What follows when a saved game has been read: its objects find each other again, and what an older version left wrong is
// mended.

#include "services/Log.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Equipment.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

// What refers to each other was saved by number, and is found again when everything is there.
void GameSave::LinkWorld() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    for (const Ref<GuestData>& guest : game.tables.guestData_) guest->DeserializeFinal();
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) clerk->DeserializeFinal();
    for (const Ref<Map>& map : game.world.maps_) map->DeserializeFinal();
    for (MapchipTown& tile : game.world.mapchipTown_) tile.DeserializeFinal();
    for (const Ref<Map>& map : game.world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) shelf->Update_param(*map);
    try {
        player.DeserializeFinal();
    } catch (const std::exception&) { // at worst a battle, a study or a trip has ended
        Log::Error("Not everything of the player was found again", std::current_exception());
    }
}

namespace {

// Goods on a plain rack that the shop cannot sell, or that do not belong there.
void ClearWrongGoods(AppData& game, Map& map) {
    constexpr int PLAIN_RACK = 13; // row of shelfData.tsv
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        const GoodsData* goods = shelf->shelfDataId_ == PLAIN_RACK ? shelf->GetGoodsData() : nullptr;
        if (!goods) continue;
        const ShelfData& kind = game.tables.shelfData_[PLAIN_RACK];
        const bool isRight = GoodsData::IsCanAppear(map.store_->GetStoreFormData(), kind, *goods) &&
                             goods->state_ == GoodsData::STATE_FINDED && goods->setGoodsType_ == kind.setGoodsType_;
        if (isRight) continue;
        shelf->goods_.id = -1;
        shelf->goods_.count = 0;
    }
}

// A saved game may name a door twice. The first entry counts.
void RemoveDoubleDoors(Map& map) {
    std::vector<AutoDoor>& doors = map.autoDoorList_;
    const auto isSame = [](const AutoDoor& a, const AutoDoor& b) { return a.First() == b.First() && a.Second() == b.Second(); };
    for (auto door = doors.begin(); door != doors.end(); ++door)
        doors.erase(std::remove_if(door + 1, doors.end(), [&](const AutoDoor& later) { return isSame(*door, later); }),
                    doors.end());
}

// People on a tile that cannot be walked any more go to the next one that can. Beyond the edge they are on their way out.
void FreeStuckPeople(Map& map) {
    for (const Ref<Human>& human : map.humans_) {
        if (human->IsClerk()) continue;
        const MapchipData* floor = map.GetMapchipData(Camera::ConvertGlobalToAddress(human->pos_));
        if (!floor || floor->Check(MapchipData::FLAG_GROUND_ABLE_MOVE)) continue;
        const CommandQueue::InFront first(human->queue_);
        human->AddCommandMoveMovablePos();
        const bool hasNothingElseToDo = human->queue_.list_.size() == 1;
        if (hasNothingElseToDo) human->queue_.GoTenantRegist(Human::GOSTATE_GOHOME);
    }
}

// Who knows the product knows its recipe.
void FindRecipesOfKnownGoods(AppData& game) {
    for (GoodsCombiData& recipe : game.tables.goodsCombiData_)
        if (recipe.state_ != GoodsCombiData::STATE_FINDED &&
            game.tables.goodsData_[recipe.goods_product_].state_ == GoodsData::STATE_FINDED)
            recipe.ChangeState(GoodsCombiData::STATE_FINDED);
}

// An event may have happened before it made attractions known.
void FindTenantsOfPastEvents(AppData& game) {
    for (int id = 0; id < game.tables.eventData_.Length(); ++id) {
        if (!game.tables.eventData_[id] || !game.events.CheckAlreadyEvent(id)) continue;
        for (const ScriptLine& step : game.tables.eventData_[id]->execsScript_) {
            if (step[0] != EventData::SCR_DISCOVER_TOWNTENANT) continue;
            TownTenantData& tenant = game.tables.townTenantData_[step[1]];
            if (tenant.state_ == TownTenantData::STATE_UNFINDED) tenant.ChangeState(TownTenantData::STATE_FINDED);
        }
    }
}

// Whoever runs a shop alone shows in no list, and neither did what he wore.
void ReturnGearOutOfReach(UserData& player) {
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        if (player.staff.IsExistLeaveStore(clerk->uid_)) Equipment::GiveBackAll(*clerk);
}

// In the first month only the shop where somebody works now pays the wage, not the one before.
void ForgetFirstMonthsAssignments(UserData& player) {
    if (GameClock::GetNowMonthNum() > 0) return;
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) clerk->shopWorkMapIndex_ = -1;
    player.staff.Update_clerkShopWorkRegist();
}

} // namespace

void GameSave::MendWorld() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const auto forEachShop = [&game](auto mend) {
        for (const Ref<Map>& map : game.world.maps_) mend(*map);
    };
    forEachShop([](Map& map) { map.Update_menu(); });
    player.town.Update_storeList();
    for (const Ref<Store>& store : player.town.storeList_) store->Set_rivalBattleStoreList(); // a battle may be under way
    forEachShop([&game](Map& map) { ClearWrongGoods(game, map); });
    forEachShop([](Map& map) { map.Set_wallInfo(true); });
    forEachShop(RemoveDoubleDoors);
    forEachShop(FreeStuckPeople);
    Update_setClerkRoomInfo();
    forEachShop([](Map& map) { ShelfData::Update_shelfSurroundEff(map); });
    FindRecipesOfKnownGoods(game);
    FindTenantsOfPastEvents(game);
    if (game.world.maps_.empty()) player.camera.nowMapIndex_ = 0;
    ReturnGearOutOfReach(player);
    ForgetFirstMonthsAssignments(player);
    GameClock::UpdateSeason(true);
    player.battle.isWithdrawalProc_ = player.battle.isWithdrawalProcRival_ = false; // the scene of a shop that leaves begins anew
    player.arrivals.ChExistInviteGuest();
    player.company.Update_souvenirShopFind();
}

// In each shop staff forget rooms that are not theirs any more. Then the rooms of those who have left are free, and all others
// tell their staff where they live. Who is on an exploration or with the researchers keeps his room.
void GameSave::Update_setClerkRoomInfo() {
    const AppData& game = AppData::GetInstance();
    const UserData& player = UserData::GetInstance();
    const auto isAway = [&player](const GuestData& clerk) {
        return player.exploration.IsSearching(clerk) || player.research.IsResearching(clerk);
    };
    for (const Ref<Map>& map : game.world.maps_) {
        std::vector<Ref<Shelf>> rooms;
        for (const Ref<Shelf>& shelf : map->shelfList_)
            if (shelf->IsKind(MapchipData::SPSHELFINFO_CLERKROOM)) rooms.push_back(shelf);
        const auto belongsTo = [](const Ref<Shelf>& room, const GuestData& clerk) {
            return room->clerkRoomData_ && room->clerkRoomData_->uid_ == clerk.uid_;
        };
        std::vector<Ref<GuestData>> staff;
        for (const Weak<Human>& human : map->clerkList_)
            if (human) staff.push_back(human->clerkData_);

        for (const Ref<GuestData>& clerk : staff)
            if (clerk->clerkRoom_ && !isAway(*clerk) &&
                std::ranges::none_of(rooms, [&](const Ref<Shelf>& room) { return belongsTo(room, *clerk); }))
                clerk->clerkRoom_ = nullptr;
        for (const Ref<Shelf>& room : rooms) {
            if (!room->clerkRoomData_ || isAway(*room->clerkRoomData_)) continue;
            const auto clerk = std::ranges::find_if(staff, [&](const Ref<GuestData>& c) { return belongsTo(room, *c); });
            if (clerk == staff.end())
                room->clerkRoomData_ = nullptr;
            else if (!(*clerk)->clerkRoom_ || (*clerk)->clerkRoom_->uid_ != room->uid_)
                (*clerk)->clerkRoom_ = room;
        }
    }
}

} // namespace lumistra
