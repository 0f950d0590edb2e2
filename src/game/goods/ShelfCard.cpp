/*
 * Runs the card of a shop object: moves between neighbouring objects and their pages, and opens
 * the window where the contents can be set. Step() first rebuilds effects_ through FindEffects(),
 * because Pages() counts from it, then moves the cursors and acts on a decision. Shown() and
 * Type() turn Number() into the object and its data, and GetUse() derives from these what Open()
 * pushes. A card made from a kind alone has no shelves_, so it can be paged but leads nowhere.
 */
#include "game/goods/ShelfCard.h"

#include "EventIds.h"
#include "game/frame/SubForm.h"
#include "game/goods/GoodsWindows.h"
#include "game/shops/ShopWindows.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

ShelfCard::ShelfCard(const Ref<Map>& shop, const Ref<Shelf>& object) : shop_(shop), kind_(object->GetShelfData()) {
    type_ = TYPE_SHELF_INFO;
    for (const Ref<Shelf>& shelf : shop->shelfList_) {
        const ShelfData& type = shelf->GetShelfData();
        if (type.setPlace_ != kind_.setPlace_ || !type.HasCard()) continue;
        // Set before the push, so the size is the index the object is about to get: with two
        // listed already it becomes 2.
        if (shelf == object) Number() = static_cast<int>(shelves_.size());
        shelves_.push_back(shelf);
    }
}

Ptr<Shelf> ShelfCard::Shown() const {
    if (Number() < 0 || Number() >= static_cast<int>(shelves_.size())) return nullptr;
    return shelves_[Number()].Get();
}
const ShelfData& ShelfCard::Type() const {
    const Ptr<Shelf> shelf = Shown();
    // kind_ is a reference, so the data it names has to outlive the card.
    return shelf ? shelf->GetShelfData() : kind_;
}

// A chain that reaches it from several sides is listed once.
void ShelfCard::FindEffects() {
    effects_.clear();
    const Ptr<Shelf> shelf = Shown();
    if (!shelf) return;
    const auto isChain = [](const Effect& effect) {
        return effect[ShelfData::SURROUNDEFFIDX_EFFTYPE] == ShelfData::SURROUNDEFFTYPE_CHAIN;
    };
    for (const Effect& effect : shelf->surroundEffList_) {
        const auto isSameChain = [&](const Effect& other) {
            return isChain(other) && other[ShelfData::SURROUNDEFFIDX_IMPACTTYPE] == effect[ShelfData::SURROUNDEFFIDX_IMPACTTYPE];
        };
        // Effects that are no chain all pass. A chain is kept only if no kept chain has the same
        // impact type, so the first of them wins.
        if (!isChain(effect) || std::ranges::none_of(effects_, isSameChain)) effects_.push_back(effect);
    }
}

int ShelfCard::Pages() const {
    // Rounds up: with a range and 7 effects it is 2 + (7 + 5) / 6 = 4 pages; with neither it is 1
    // + 5 / 6 = 1.
    return FirstEffectPage() + (static_cast<int>(effects_.size()) + EFFECTS_ON_PAGE - 1) / EFFECTS_ON_PAGE;
}

ShelfCard::Use ShelfCard::GetUse() const {
    const ShelfData& type = Type();
    const Ptr<const MapchipData> chip = type.GetMapchipData();
    const int special = chip ? chip->spShelfInfo_ : 0;
    // These two have to be tested before the back yard, or one that stands there would count as
    // Use::Menu.
    if (special == MapchipData::SPSHELFINFO_CLERKROOM) return Use::Room;
    if (special == MapchipData::SPSHELFINFO_WAREHOUSE) return Use::Material;
    // What else stands in the back yard is for the kitchen and belongs to the dishes, as the tables do.
    if (type.setPlace_ == ShelfData::SETPLACE_BACKYARD || (chip && chip->IsTableObject())) return Use::Menu;
    if (type.IsDisplayShelfData()) return Use::Goods;
    const bool takesTickets = shop_->store_->GetStoreFormData().regiType_ == StoreFormData::REGITYPE_ADMISSION;
    return special == MapchipData::SPSHELFINFO_REGI && takesTickets ? Use::Tickets : Use::None;
}

void ShelfCard::Step() {
    FindEffects(); // they may have changed under a window that this one opened
    const bool isPlaced = !shelves_.empty(), isMainPage = Page() == MAIN_PAGE;
    if (isPlaced && isMainPage && GetUse() == Use::Tickets)
        AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_SHELFINFO_TICKET);

    MoveCursor(Page(), Pages(), Canvas::KEY_UP, Canvas::KEY_DOWN);
    // At least 1, so that a card without placed objects still has a valid count to turn through.
    if (MoveCursor(Number(), std::max(static_cast<int>(shelves_.size()), 1), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) {
        // The next object may have fewer pages, and its effects are others.
        Page() = MAIN_PAGE;
        FindEffects();
    }
    if (IsDecided() && isPlaced && isMainPage)
        Open(GetUse(), shelves_.at(Number()));
    else if (IsDecided() || IsBack())
        Close();
}

void ShelfCard::Open(Use use, const Ref<Shelf>& object) {
    switch (use) {
    case Use::Room: Push(MakeStaffRoom(shop_, object)); break;
    case Use::Material: Push(MakeMaterialList(shop_, object)); break;
    case Use::Menu: Push(MakeDishMenu(shop_)); break;
    case Use::Goods: Push(MakeGoodsChange(shop_, object)); break;
    case Use::Tickets: Push(MakeAdmissionPrice(shop_)); break;
    case Use::None: break; // the card stays
    }
}

Ref<SubForm> MakeShelfCard(const Ref<Map>& shop, const Ref<Shelf>& object) {
    return New<ShelfCard>(shop, object);
}
Ref<SubForm> MakeShelfCard(const Ref<Map>& shop, const ShelfData& kind) {
    return New<ShelfCard>(shop, kind);
}

} // namespace lumistra
