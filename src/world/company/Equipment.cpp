/*
 * Moves items between the player's stock and a clerk's slots, each of which holds an item id or a
 * marker. Whenever items change, Dress picks the visible uniform from the slots and Update_param
 * follows. Wear also measures satisfaction before and after, for the bonus.
 */
#include "world/company/Equipment.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>

namespace lumistra {

namespace {

ItemData* ItemIn(const GuestData& clerk, int slot) {
    const int id = clerk.equip_.At(slot);
    return id >= 0 ? &AppData::GetInstance().tables.itemData_[id] : nullptr;
}

// A slot without an item is left alone, so a marker in it survives GiveBackAll.
void Empty(GuestData& clerk, int slot) {
    constexpr bool IS_NEW = false;
    if (ItemData* item = ItemIn(clerk, slot)) {
        item->AddItem(IS_NEW);
        clerk.equip_.At(slot) = GuestData::CLERK_EQUIP_NONE;
    }
}

// Of several uniforms the one in the last slot shows.
void Dress(GuestData& clerk) {
    int& uniform = clerk.career_.uniform;
    // Starting at 0 clears the look of a uniform that has just been taken off.
    uniform = 0;
    for (int slot = 0; slot < GuestData::EQUIP_SLOTS; ++slot)
        if (const ItemData* item = ItemIn(clerk, slot); item && item->useType_ == ItemData::USETYPE_EQUIP_UNIFORM)
            uniform = item->useValue_;
}

} // namespace

bool Equipment::IsWorn(const ItemData& item) {
    return std::ranges::any_of(UserData::GetInstance().staff.clerkDataList_.Elements(), [&](const Ref<GuestData>& clerk) {
        for (int slot = 0; slot < GuestData::EQUIP_SLOTS; ++slot)
            if (clerk->equip_.At(slot) == item.id_) return true;
        return false;
    });
}

std::optional<int> Equipment::FreeSlot(const GuestData& clerk) {
    for (int slot = 0; slot < GuestData::EQUIP_SLOTS; ++slot)
        if (clerk.equip_.At(slot) == GuestData::CLERK_EQUIP_NONE) return slot;
    return std::nullopt;
}

void Equipment::Wear(const Ref<GuestData>& clerk, int slot, ItemData& item) {
    const int before = clerk->GetSatisfaction();
    // This has to run before the new id is written, or the old item would not return to the stock.
    Empty(*clerk, slot);
    clerk->equip_.At(slot) = item.id_;
    item.SubItem();
    Dress(*clerk);
    clerk->Update_param();
    UserData::GetInstance().staff.ChSatisfyBonusWindow(clerk, before, clerk->GetSatisfaction());
}

void Equipment::TakeOff(const Ref<GuestData>& clerk, int slot) {
    Empty(*clerk, slot);
    Dress(*clerk);
    clerk->Update_param();
}

void Equipment::GiveBackAll(GuestData& clerk) {
    for (int slot = 0; slot < GuestData::EQUIP_SLOTS; ++slot) Empty(clerk, slot);
    Dress(clerk);
    clerk.Update_param();
}

int Equipment::UnlockCost(int slot) {
    return GuestData::CLERK_EQUIP_UNLOCK_COST.at(slot);
}

// Slots open in ascending order. The next one gets the lock whatever it holds, so it must not hold
// an item yet; the last slot has no successor.
void Equipment::Unlock(GuestData& clerk, int slot) {
    clerk.equip_.At(slot) = GuestData::CLERK_EQUIP_NONE;
    if (slot + 1 < GuestData::EQUIP_SLOTS) clerk.equip_.At(slot + 1) = GuestData::CLERK_EQUIP_LOCK; // is offered next
}

} // namespace lumistra
