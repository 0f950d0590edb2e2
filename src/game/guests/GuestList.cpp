// All kinds of guests that come to the shops, page by page for each shop, and the list of those who have just begun to come.

#include "game/frame/Screens.h"
#include "game/guests/GuestGrid.h"
#include "game/guests/NewGuests.h"
#include "world/AppData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

class GuestList : public GuestGrid {
    int known_ = 0;

    std::string Title() const override {
        return LT("お客さん一覧 <0>号店 全<1>名", std::to_string(page_ + 1) + "\t" + std::to_string(known_));
    }
    int Pages() const override { return static_cast<int>(AppData::GetInstance().world.maps_.size()); }

    void SetUp() override {
        for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
            if (guest->IsKnownGuest() && guest->comeEventState_ != GuestData::COMEEVENT_STATE_NOTEVENT) guests_.push_back(guest);
        known_ = static_cast<int>(guests_.size());
        FillUp();
        if (known_ > 0) return;
        Screens::Push(MakeDialog("お客さんは<br>まだ来店していません"));
        Close();
    }
    void Decide(const Ref<GuestData>& guest) override {
        if (!guest) return;
        const Ref<SubForm> card = Make(TYPE_GUEST_INFO_FROM_ALL);
        card->guestData_ = guest;
        Screens::Push(card);
    }
};

class NewGuestList : public GuestGrid, public NewGuests {
    std::string Title() const override { return LT("新しいお客さん"); }
    void SetUp() override {
        guests_ = newGuests_;
        FillUp();
    }
    void Decide(const Ref<GuestData>&) override { Close(); }
};

} // namespace

MAKE_SCREEN(GuestList)
MAKE_SCREEN(NewGuestList)

} // namespace lumistra
