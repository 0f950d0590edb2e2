// Who of a shop's staff gets a room of his own. Whoever rests in a pleasant one is content.

#include "EventIds.h"
#include "game/lists/ClerkList.h"
#include "game/staff/StaffWindows.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// Shows the available staff of one shop and gives the room to whoever is chosen. SetUp cuts
// clerks_ down to those whose map_ is this shop, and the columns tell who has a room already.
// Decide hands the room over and passes the satisfaction from before and after to a bonus window,
// then closes this one.
class StaffRoom : public ClerkList {
public:
    StaffRoom(const Ref<Map>& shop, const Ref<Shelf>& room) : shop_(shop), room_(room) { type_ = TYPE_SHELF_CLERKROOMSELECT; }

private:
    void SetUp() override {
        clerks_ = Available();
        std::erase_if(clerks_, [this](const Ref<GuestData>& clerk) { return clerk->map_ != shop_; });
        CloseIfEmpty(EventIds::EVENT_CLERK0);
    }
    void Decide(int row) override {
        const Ref<GuestData> clerk = clerks_[row];
        // Both values have to be read before GiveTo changes the clerk. Read later, the bonus
        // window would show no difference, and hadRoom would say nothing about the time before.
        const int before = clerk->GetSatisfaction();
        const bool hadRoom = static_cast<bool>(clerk->clerkRoom_);
        room_->GiveTo(clerk);
        // Whoever merely swaps one room for another makes no comment.
        if (!hadRoom) Comment(EventIds::EVENT_SETCLERKROOM_COMMENT1, clerk);
        UserData::GetInstance().staff.ChSatisfyBonusWindow(clerk, before, clerk->GetSatisfaction());
        Close();
    }

    std::string Title() const override { return "店員部屋の設定"; }
    const char* Tab() const override { return "店内"; }
    std::string Hint() const override { return "入室させるｽﾀｯﾌを選択してください"; }
    void PaintHeader(Graphics& g) const override { DrawLabel(g, "店員部屋", 157, 45, SC_WINDOW_BLACK, CENTERED, 80); }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        const bool hasRoom = static_cast<bool>(clerk.clerkRoom_);
        Draw_clerkLv(g, 157, y + 4, clerk.lv_);
        DrawString_colorAndFontSize(g, hasRoom ? "部屋あり" : "部屋なし", 213, y + 4, hasRoom ? SC_WINDOW_BLUE : SC_WINDOW_RED,
                                    10, RIGHT);
    }

    const Ref<Map> shop_;
    const Ref<Shelf> room_;
};

} // namespace

Ref<SubForm> MakeStaffRoom(const Ref<Map>& shop, const Ref<Shelf>& room) {
    return New<StaffRoom>(shop, room);
}

} // namespace lumistra
