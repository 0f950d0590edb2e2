#include "game/goods/ShelfCard.h"

#include "EventIds.h"
#include "game/shops/ShopWindows.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

void ShelfCard::SetUp() {
    shelves_.clear();
    page_ = 0;
    if (type_ == TYPE_SHELF_INFO_DATA) return;
    const int place = shelf_->GetShelfData().setPlace_;
    for (const Ref<Shelf>& shelf : map_->shelfList_) {
        const ShelfData& type = shelf->GetShelfData();
        if (type.setPlace_ != place || (place == ShelfData::SETPLACE_OUTSTORE && type.Check(ShelfData::FLAG_USE_STOP))) continue;
        if (shelf->uid_ == shelf_->uid_) page_ = static_cast<int>(shelves_.size());
        shelves_.push_back(shelf);
    }
    FindEffects();
}

Ptr<Shelf> ShelfCard::Shown() const {
    if (page_ < 0 || page_ >= static_cast<int>(shelves_.size())) return nullptr;
    return shelves_[static_cast<std::size_t>(page_)].Get();
}
const ShelfData& ShelfCard::Type() const {
    const Ptr<Shelf> shelf = Shown();
    return shelf ? shelf->GetShelfData() : *shelfData_;
}

// Of a chain that reaches it from several sides, one effect tells all.
void ShelfCard::FindEffects() {
    effects_.clear();
    const Ptr<Shelf> shelf = Shown();
    if (!shelf) return;
    for (const Effect& effect : shelf->surroundEffList_) {
        const bool isKnownChain =
            effect[ShelfData::SURROUNDEFFIDX_EFFTYPE] == ShelfData::SURROUNDEFFTYPE_CHAIN &&
            std::ranges::any_of(effects_, [&](const Effect& other) {
                return other[ShelfData::SURROUNDEFFIDX_EFFTYPE] == ShelfData::SURROUNDEFFTYPE_CHAIN &&
                       other[ShelfData::SURROUNDEFFIDX_IMPACTTYPE] == effect[ShelfData::SURROUNDEFFIDX_IMPACTTYPE];
            });
        if (!isKnownChain) effects_.push_back(effect);
    }
}

bool ShelfCard::HasRange() const {
    return Type().effRangeValue_ > 0;
}
int ShelfCard::Pages() const {
    return FirstEffectPage() + (static_cast<int>(effects_.size()) + EFFECTS_ON_PAGE - 1) / EFFECTS_ON_PAGE;
}

ShelfCard::Use ShelfCard::GetUse() const {
    const ShelfData& type = Type();
    const Ptr<const MapchipData> chip = type.GetMapchipData();
    const int kind = chip ? chip->spShelfInfo_ : 0;
    if (kind == MapchipData::SPSHELFINFO_CLERKROOM) return Use::Room;
    if (kind == MapchipData::SPSHELFINFO_WAREHOUSE) return Use::Material;
    const bool isKitchen = type.setPlace_ == ShelfData::SETPLACE_BACKYARD && !type.Check(ShelfData::FLAG_BACKYARD_SHELF);
    if (isKitchen || (chip && chip->IsTableObject())) return Use::Menu;
    if (type.IsDisplayShelfData()) return Use::Goods;
    const bool takesTickets = map_->store_->GetStoreFormData().regiType_ == StoreFormData::REGITYPE_ADMISSION;
    return kind == MapchipData::SPSHELFINFO_REGI && takesTickets ? Use::Tickets : Use::None;
}

void ShelfCard::Step() {
    FindEffects(); // they may have changed under a window that this one opened
    const bool isPlaced = type_ == TYPE_SHELF_INFO, isMainPage = scrollValue_ == MAIN_PAGE;
    if (isPlaced && isMainPage && GetUse() == Use::Tickets)
        AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_SHELFINFO_TICKET);

    MoveCursor(scrollValue_, Pages(), Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (MoveCursor(page_, std::max(static_cast<int>(shelves_.size()), 1), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) {
        scrollValue_ = MAIN_PAGE;
        FindEffects();
    }
    if (IsDecided() && isPlaced && isMainPage)
        Open(GetUse());
    else if (IsDecided() || IsBack())
        Close();
}

void ShelfCard::Open(Use use) {
    static constexpr int WINDOWS[] = {0, 0, TYPE_MATERIAL_SELECT, 0, TYPE_SHELF_INFO_GOODSCHANGE, TYPE_TICKET};
    if (use == Use::None) return;
    const Ref<Shelf> shelf = shelves_.at(static_cast<std::size_t>(page_));
    if (use == Use::Menu) {
        Push(MakeDishMenu(map_));
        return;
    }
    if (use == Use::Room) {
        Push(MakeStaffRoom(map_, shelf));
        return;
    }
    const Ref<SubForm> window = Make(WINDOWS[static_cast<int>(use)]);
    window->shelf_ = shelf;
    window->map_ = map_;
    window->storeFormData_ = &map_->store_->GetStoreFormData();
    Push(window);
}

MAKE_SCREEN(ShelfCard)

} // namespace lumistra
