// Placing, moving and removing objects and paths, with what each costs.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr bool REFRESH = true, TAKES_TIME = true;    // for ShelfData::Build
constexpr bool WITH_EFFECTS = true, IS_MOVED = true; // for ShelfData::DestructShelf
constexpr bool ONLY_COUNTS = true;                   // for ShelfData::BuildRoad

// Nothing comes back from here, so whether the player can afford the price has to be settled
// before the work is started.
void Pay(std::int64_t price) {
    AppData::GetInstance().save.SubMoney(price, Purse::RECORD_ID_BUILD);
}

// Puts the type at the cursor with the facing from buildMapchipDirect. New and moved objects both
// go through here; it takes no money and fills nothing, which is left to the callers as the two
// cases differ.
Ref<Shelf> PlaceShelf(Map& map, ShelfData& type) {
    const HalfTile place = Camera::camera_address2;
    const Ref<Shelf> shelf =
        ShelfData::Build(map, place.InTile(), place, type, ShelfData::buildMapchipDirect, REFRESH, TAKES_TIME);
    AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_BU);
    return shelf;
}

// Goes by the flags of all objects in the shop, not just the new one, since an object can cut off
// others. Call it once the floor is in its final state.
void WarnOfBlockedWays(const Map& map) {
    const bool isBlocked = std::ranges::any_of(
        map.shelfList_.Elements(), [](const Ref<Shelf>& shelf) { return (shelf->flag_ & Shelf::FLG_IS_DIFFICULTPASSES) != 0; });
    if (isBlocked) AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_NOT_ROUTE);
}

// Gives a new object what it was chosen with. False: another one like it cannot follow.
bool Stock(Map& map, Shelf& shelf) {
    ShelfData& type = shelf.GetShelfData();
    bool isMoreLeft = true;
    if (type.IsDisplayShelfData()) {
        // A display type needs buildGoodsData chosen beforehand, as it is used without a check.
        GoodsData& goods = *ShelfData::buildGoodsData;
        goods.SubGoods();
        // The goods must be entered before Update_param, which adds their values to those of the
        // type. The count starts at 0, so the new object stands there empty.
        shelf.goods_.id = goods.id_;
        shelf.goods_.count = 0;
        shelf.Update_param(map);
        goods.UpdateNetSet();
        shelf.use_.monthsHere = 0;
        map.store_->Update_townPoint(&map);
        // Read after SubGoods, so this is what is left for a next one.
        isMoreLeft = goods.haveNum_ > 0;
    } else if (type.Check(ShelfData::FLAG_WAREHOUSE_SHELF)) {
        shelf.material_.id = ShelfData::buildMaterialData->id_;
        shelf.material_.count = 0;
    }
    // Types with this flag exist in a limited number. Goods and objects must both be left over:
    // with goods remaining but haveNum_ down to 0, the answer is still false.
    if (type.Check(ShelfData::FLAG_SHELF_NUMBER)) {
        type.AddShelf(-1);
        isMoreLeft = isMoreLeft && type.haveNum_ > 0;
    }
    return isMoreLeft;
}

// What the shop can show on it, or else the first one that has such goods.
Ptr<GoodsData> FirstGoodsFor(const Map& map, const ShelfData& type) {
    // The present shop comes first, then the others in the order of the world's list. Null when
    // none of them has fitting goods.
    if (const Ptr<GoodsData> goods = type.GetLoadMapSetGoods(map.store_->GetStoreFormData())) return goods;
    for (const Ref<Map>& shop : AppData::GetInstance().world.maps_)
        if (const Ptr<GoodsData> goods = type.GetLoadMapSetGoods(shop->store_->GetStoreFormData())) return goods;
    return nullptr;
}

void TellOfRemoval() {
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_DESTRUCT);
    AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_07);
}

} // namespace

// While moving or removing there is no selected type, so those modes return fixed costs without
// touching it.
std::int64_t Placing::GetBuildPrice(Map& map) {
    const Ptr<ShelfData> type = GetSelectShelfData();
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_M_TENANT1:
    case ShelfData::TBMODE_M_TENANT2: return ShelfData::COST_MOVE;
    case ShelfData::TBMODE_D_TENANT:
    case ShelfData::TBMODE_D_ROAD1:
    case ShelfData::TBMODE_D_ROAD2: return ShelfData::COST_DESTRUCT;
    case ShelfData::TBMODE_B_ROAD2:
        // The same function that lays the path counts its pieces here, so the price shown and the
        // price paid rest on one rule. A path of cost 50 over 6 pieces makes 300; the product is
        // taken in 64 bits.
        return std::int64_t{type->buildCost_} * ShelfData::BuildRoad(Camera::camera_address2, *type, map, ONLY_COUNTS);
    // With nothing selected the price is 0.
    default: return type ? type->buildCost_ : 0;
    }
}

// Types with two facings switch between up and left, and from any other facing they go to up
// first. The rest step through all facings and wrap from FACINGS - 1 to 0.
void Placing::Turn() {
    int& direct = ShelfData::buildMapchipDirect;
    const Ptr<ShelfData> type = GetObjectInHand();
    if (type && type->Check(ShelfData::FLAG_2DIRECT))
        direct = direct == GameConstants::DIRECT_UP ? GameConstants::DIRECT_LEFT : GameConstants::DIRECT_UP;
    else
        direct = (direct + 1) % FACINGS;
}

void Placing::Unlock(const Map& map, ShelfData& type) {
    Pay(type.unlockCost_);
    type.ChangeState(ShelfData::STATE_FINDED);
    if (const Ptr<GoodsData> goods = FirstGoodsFor(map, type)) goods->ChangeState(GoodsData::STATE_FINDED);
}

bool Placing::BuildNew(Map& map) {
    constexpr int EARN_FAME = 3; // the first objects of a month
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    ShelfData& type = *GetSelectShelfData();
    const Ref<Shelf> shelf = PlaceShelf(map, type);
    WarnOfBlockedWays(map);
    Pay(type.buildCost_);
    // The count is compared before it is raised, so 0, 1 and 2 earn fame and the fourth object of
    // the month does not. It keeps counting after that.
    int& builtThisMonth = player.company.figures_.monthBuildings;
    if (builtThisMonth++ < EARN_FAME) player.reputation.AddFame(TrophyData::REPUTATION_ADD_SHELF);
    type.UpdateNetSet();
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_BUILD);
    const bool isMoreLeft = Stock(map, *shelf);
    // The marks are renewed only now that the object stands, as it takes up room itself.
    Update_buildable();

    if (type.Check(ShelfData::FLAG_KITCHENSHELF) && map.store_->GetStoreFormData().Check(StoreFormData::FLAG_REGI_COOK_STORE)) {
        // Asked before either event is started, so that the first kitchen gets its own event and
        // later ones the second.
        const bool isFirst = !game.events.CheckAlreadyEvent(EventIds::EVENT_INIT_BUILD_KITCHEN);
        game.events.ExecEvent(isFirst ? EventIds::EVENT_INIT_BUILD_KITCHEN : EventIds::EVENT_INIT_BUILD_KITCHEN2);
    }
    return isMoreLeft;
}

void Placing::BuildRoad(Map& map) {
    const ShelfData& type = *GetSelectShelfData();
    // The path is laid while the argument is worked out, and the number that comes back sets the
    // price. This has to happen before the mode changes below.
    Pay(std::int64_t{type.buildCost_} * ShelfData::BuildRoad(Camera::camera_address2, type, map, !ONLY_COUNTS));
    ShelfData::ChangeTBMode(ShelfData::TBMODE_B_ROAD1, &type);
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_BUILD);
    AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_BU);
    // Walking costs depend on the ground, so people would go by the old floor without this.
    Routes::Update_miniNodeInfo(map);
}

void Placing::Remove(Map& map, const Ref<Shelf>& shelf) {
    ShelfData::DestructShelf(shelf, WITH_EFFECTS, map, !IS_MOVED);
    TellOfRemoval();
}
void Placing::RemoveRoad(Map& map) {
    ShelfData::DestructRoad(map, Camera::camera_address2);
    Routes::Update_miniNodeInfo(map);
    ShelfData::ChangeTBMode(ShelfData::TBMODE_D_TENANT, nullptr);
    TellOfRemoval();
}

// The object is only remembered and stays where it stands, which lets the move be given up without
// restoring anything. Its own facing is taken over before the marks are worked out for it.
void Placing::TakeForMove(const Ref<Shelf>& shelf) {
    ShelfData::buildSelectShelf = shelf;
    ShelfData::firstSelectAddress2 = Camera::camera_address2;
    ShelfData::ChangeTBMode(ShelfData::TBMODE_M_TENANT2, nullptr);
    ShelfData::buildMapchipDirect = shelf->direct_;
    Update_buildable();
}
void Placing::PlaceMoved(Map& map) {
    // The object to move must still exist here. This reference keeps it alive until its contents
    // are copied.
    const Ref<Shelf> old = ShelfData::buildSelectShelf.Lock();
    // A second object of the type is built, takes over the contents, and only then is the old one
    // removed. Stock is not called, so a move uses up no goods and no object from the player's
    // number.
    const Ref<Shelf> shelf = PlaceShelf(map, old->GetShelfData());
    Shelf::Copy_shelfInfo(*old, *shelf, map);
    ShelfData::DestructShelf(old, !WITH_EFFECTS, map, IS_MOVED);
    // Checked after the old object is gone, or its flag could still raise the warning.
    WarnOfBlockedWays(map);
    Pay(ShelfData::COST_MOVE);
    FinishMove(map);
}
// Serves a completed move and one given up alike, so the cost is paid in PlaceMoved and not here.
void Placing::FinishMove(Map& map) {
    ShelfData::buildSelectShelf = nullptr;
    ShelfData::ChangeTBMode(ShelfData::TBMODE_M_TENANT1, nullptr);
    ClearMarks(map);
}

} // namespace lumistra
