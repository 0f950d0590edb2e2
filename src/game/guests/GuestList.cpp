// All kinds of guests that come to the shops, and the list of those who have just begun to come.

#include "game/guests/GuestFacts.h"
#include "game/guests/GuestGrid.h"
#include "game/guests/GuestWindows.h"
#include "world/AppData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// There is a page for each shop, but all of them list the same kinds: only the number in the title changes.
class GuestList : public GuestGrid {
    int known_ = 0;

    std::string Title() const override {
        return LT("お客さん一覧 <0>号店 全<1>名", std::to_string(page_ + 1) + "\t" + std::to_string(known_));
    }
    int Pages() const override { return static_cast<int>(AppData::GetInstance().world.maps_.size()); }

    void SetUp() override {
        guests_ = GuestFacts::HaveCome();
        known_ = static_cast<int>(guests_.size());
        FillUp();
        if (known_ > 0) return;
        Push("お客さんは<br>まだ来店していません");
        Close();
    }
    void Decide(const Ref<GuestData>& guest) override {
        if (guest) Push(MakeGuestCard(guest));
    }
};

class NewGuestList : public GuestGrid {
public:
    explicit NewGuestList(const GuestKinds& kinds) {
        type_ = TYPE_EVENT_NEWCUSTOMER_LIST;
        guests_ = kinds;
        FillUp();
    }

private:
    std::string Title() const override { return "新しいお客さん"; }
    void Decide(const Ref<GuestData>&) override { Close(); }
};

} // namespace

Ref<SubForm> MakeNewGuestList(const GuestKinds& kinds) {
    return New<NewGuestList>(kinds);
}

MAKE_SCREEN(GuestList)

} // namespace lumistra
