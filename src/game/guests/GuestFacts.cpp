/*
 * Turns the raw numbers of a kind of guest into what windows show: signs for its tastes, lit boxes
 * for the shops it visits, and a favourite shop that is named once it has been found. It keeps no
 * state; each call reads the tables and the shops anew.
 */
#include "game/guests/GuestFacts.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

// Adds up the thresholds that are reached: 39 gives 0, 40 gives 1, 80 gives 2. The sum picks the
// picture of the sign in DrawPreferences.
int GuestFacts::Liking(int rate) {
    constexpr int SOME = 40, MUCH = 80;
    return (rate >= SOME) + (rate >= MUCH);
}

void GuestFacts::DrawPreferences(Graphics& g, int x, int y, const GuestData& guest) {
    constexpr int KINDS = 3, STEP = 23, SIGN = 12;
    for (int i = 0; i < std::min<int>(KINDS, guest.noteChargeRate_.size()); ++i) {
        WindowDrawing::DrawSeb(g, x + STEP * i, y, content::RESCOM_SEB_EFF_NOTE2, content::RESCOM_IMG_EFF_NOTE2, i);
        Icons::Draw_icon(g, x + STEP * i + SIGN, y + 2, Icons::ICON_SIGN01, Liking(guest.noteChargeRate_[i]));
    }
}

void GuestFacts::DrawShops(Graphics& g, int x, int y, GuestData& guest, int unlit) {
    constexpr int SIZE = 12, STEP = 14, LIT = 0xFFDE8D;
    const auto& shops = AppData::GetInstance().world.maps_;
    for (int i = 0; i < GameConstants::MAP_MAX; ++i) {
        // The bound is checked first: there is a box for each of MAP_MAX possible shops, but the
        // list may hold fewer, and those boxes stay unlit and without a number.
        const bool comes = i < static_cast<int>(shops.size()) && shops[i]->store_->ChAppearTerm(guest);
        FillBox(g, x + STEP * i, y, SIZE, SIZE, comes ? LIT : unlit);
        if (comes) NumberDrawing::DrawNumImage(g, DARK_DIGITS, i + 1, x + STEP * i + 2, y + 1);
    }
}

std::string GuestFacts::FavoriteShop(const GuestData& guest) {
    const StoreFormData& form = AppData::GetInstance().tables.storeFormData_[guest.favorStoreForm_];
    return form.state_ == StoreFormData::STATE_UNFINDED ? "？？？？" : form.name_;
}

GuestKinds GuestFacts::HaveCome() {
    GuestKinds guests;
    for (const Ref<GuestData>& kind : AppData::GetInstance().tables.guestData_)
        if (kind->IsKnownGuest() && kind->comeEventState_ != GuestData::COMEEVENT_STATE_NOTEVENT) guests.push_back(kind);
    return guests;
}

} // namespace lumistra
