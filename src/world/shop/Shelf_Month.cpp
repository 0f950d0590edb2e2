// Popularity by months, and what happens when an object is finished or moved.

#include "world/AppData.h"
#include "world/ExchangeSort.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

// In a shop with enough objects the upper and the lower part of the ranking count as popular and unpopular.
void UpdateStreaks(Shelf& shelf, int rank, int count) {
    constexpr int ENOUGH = 10;
    if (count < ENOUGH) return;
    int& popular = shelf.use_.popularMonths;
    int& unpopular = shelf.use_.unpopularMonths;
    popular = rank < count * 30 / 100 ? popular + 1 : 0;
    unpopular = rank >= count * 70 / 100 ? unpopular + 1 : 0;
}

} // namespace

void Shelf::Update_allShelfMangeP() {
    const auto& maps = AppData::GetInstance().world.maps_;
    for (const Ref<Map>& map : maps) {
        std::vector<Shelf*> ranked;
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            ++shelf->use_.monthsHere;
            if (shelf->GetShelfData().Check(ShelfData::FLAG_OLDER_COUNT)) ranked.push_back(shelf.Get());
        }
        ExchangeSort(ranked, [](const Shelf* a, const Shelf* b) { return a->use_.monthUses > b->use_.monthUses; });
        for (std::size_t rank = 0; rank < ranked.size(); ++rank) {
            ranked[rank]->use_.monthRank = static_cast<int>(rank);
            UpdateStreaks(*ranked[rank], static_cast<int>(rank), static_cast<int>(ranked.size()));
        }
    }
    for (const Ref<Map>& map : maps) {
        for (const Ref<Shelf>& shelf : map->shelfList_) shelf->use_.monthUses = shelf->monthCntGuest_ = 0;
        ShelfData::Update_shelfSurroundEff(*map);
    }
}

void Shelf::BuildFinish(Map& map) {
    ChangeState(STATE_NORMAL);
    constexpr bool WITH_BUBBLES = true;
    ShelfData::Update_shelfSurroundEff(map, WITH_BUBBLES);
    map.Update_menu();
    bubbles_.clear(); // only the neighbours show what they gained
    if (map.store_) map.store_->Update_townPoint(&map);
}

// What it has earned and holds comes along; what follows from its place or its users begins anew.
void Shelf::Copy_shelfInfo(const Shelf& src, Shelf& dst, Map& map) {
    dst.uid_ = src.uid_;
    dst.state_ = src.state_;
    dst.stateCnt_ = src.stateCnt_;
    dst.flag_ = src.flag_;
    dst.shelfDataId_ = src.shelfDataId_;
    dst.param_ = src.param_;
    dst.landP_ = src.landP_;
    dst.use_ = src.use_;
    const ShelfData& type = dst.GetShelfData();
    // A lesson is broken off. In a large classroom the state returns to normal by itself, when its time is up.
    if (dst.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM)) dst.state_ = STATE_NORMAL;
    dst.goods_ = src.goods_;
    dst.backyard_ = src.backyard_;
    dst.material_ = src.material_;
    dst.saleHourCnt_ = src.saleHourCnt_;
    dst.itemUseChageSpeedUpCnt_ = src.itemUseChageSpeedUpCnt_;
    dst.cookList_ = src.cookList_;
    dst.bicycleNum_ = src.bicycleNum_;
    dst.effRangeList_ = ShelfData::GetEffRangeList(type, dst.direct_, dst.address2_, map);
    dst.difficultPassesList_ = ShelfData::GetDifficultPassesList(type, dst.direct_, dst.address2_, map);

    // Who rests or works there does so at the new place; whoever serves walks there when the sale is over.
    dst.clerkRoomData_ = src.clerkRoomData_;
    const Ref<Shelf> moved = ThisRef(&dst);
    if (dst.clerkRoomData_) dst.clerkRoomData_->clerkRoom_ = moved;
    for (const Ref<Human>& human : map.humans_) {
        if (human->work_.shelf != &src) continue;
        human->work_.shelf = moved;
        const bool staysThere = human->work_.id == Human::WORKID_TASK_REGI || human->work_.id == Human::WORKID_TASK_MINICLASSROOM;
        if (staysThere) human->queue_.ChangeWorkPhase(Human::WORKPHASE_REGIST_MOVEROUTE);
    }
}

} // namespace lumistra
