// What the player puts on or into an object: goods for a rack, a material for a store, a member of staff for a room. And what
// comes back when the object goes.

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

namespace lumistra {

void Shelf::ChangeGoods(GoodsData& goods, Map& map) {
    if (goods_.id == goods.id_) return;
    if (Human* const user = FirstUser(); user && !user->IsClerk()) user->ChooseAnew(); // with what it has taken of the old ones
    if (GoodsData* const old = GetGoodsData()) old->AddGoods();
    goods.SubGoods();
    goods_.id = goods.id_;
    goods_.count = 0;
    ShelfData::Update_shelfSurroundEff(map); // the neighbours notice
    goods.UpdateNetSet();

    // Whoever replaces what nobody wants manages well.
    constexpr int SELDOM_POPULAR = 2;
    if (use_.monthsHere >= MANAGEP_REPUTAIONUP_MONTHNUM && use_.popularMonths <= SELDOM_POPULAR)
        UserData::GetInstance().reputation.AddFame(TrophyData::REPUTATION_ADD_GOODS);
    use_.monthsHere = 0;
    GoodsData::DeleteNewMark();
    if (map.store_) map.store_->Update_townPoint(&map);
}

void Shelf::ChangeMaterial(const MaterialData& material) {
    material_.id = material.id_;
    material_.count = 0;
}

void Shelf::GiveTo(const Ref<GuestData>& clerk) {
    if (const Ref<GuestData> before = clerkRoomData_.Lock()) Workplaces::LeaveRoom(*before);
    Workplaces::LeaveRoom(*clerk);
    clerk->clerkRoom_ = ThisRef(this);
    clerkRoomData_ = clerk;
    clerk->Update_param();
}

void Shelf::GiveBack() const {
    if (GoodsData* const goods = GetGoodsData()) goods->AddGoods();
    ShelfData& type = GetShelfData();
    if (type.Check(ShelfData::FLAG_SHELF_NUMBER)) type.AddShelf(1);
}

} // namespace lumistra
