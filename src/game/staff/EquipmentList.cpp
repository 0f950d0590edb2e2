// Things to wear: for one slot of a member of staff, or to be improved themselves.

#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/WindowDrawing.h"
#include "game/lists/ListWindow.h"
#include "game/staff/StaffWindows.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/UserData.h"
#include "world/company/Equipment.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <vector>

namespace lumistra {

namespace {

// Who pushes the carts: by chance one who is at work, or else one of all staff; without any staff, the first guest. The rules'
// own chance decides, for the training gains from the room of that person.
Ref<GuestData> GetWorkClerk() {
    std::vector<Ref<GuestData>> clerks;
    // A clerk reference that has expired is skipped here. The list of all staff is used only if no
    // map yields anybody, so one person at work is enough to rule out everybody who is not.
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Weak<GuestData>& clerk : map->clerkDatas_)
            if (clerk) clerks.push_back(clerk.Lock());
    if (clerks.empty())
        for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) clerks.push_back(clerk);
    return clerks.empty() ? AppData::GetInstance().tables.guestData_[0] : OneOf(clerks);
}

// One list with two uses, told apart by clerk_. With a clerk it fills one slot and closes after
// the choice; without one it sends the chosen item on to the training carts and stays open beneath
// them.
class EquipmentList : public ListWindow {
public:
    EquipmentList() = default; // to improve one of them
    EquipmentList(const Ref<GuestData>& clerk, int slot) : clerk_(clerk), slot_(slot) { type_ = TYPE_CLERK_INFO_EQUIPCHANGE; }

private:
    bool IsToImprove() const { return !clerk_; }

    void SetUp() override {
        // The empty entry is put in first, so that taking off is row 0 and the items start at row
        // 1. If the slot holds nothing there is no such entry, and row 0 is already an item.
        // Painting and deciding both have to expect a null here.
        if (!IsToImprove() && clerk_->equip_.At(slot_) >= 0) items_.push_back(nullptr);
        // Taken by reference, because items_ keeps the address of the table's own entry; a copy
        // made by the loop would be gone after each turn.
        for (ItemData& item : AppData::GetInstance().tables.itemData_)
            if (item.type_ == ItemData::TYPE_EQUIP && IsListed(item)) items_.push_back(&item);
        CloseIfEmpty(EventIds::EVENT_ITEM0_EQUIP);
    }
    bool IsListed(const ItemData& item) const { // what somebody wears can only be improved
        // With haveNum_ at 0, an item that somebody wears is still listed for improvement, but not
        // for a slot, as there is none left over to put on.
        return item.haveNum_ > 0 || (IsToImprove() && Equipment::IsWorn(item));
    }

    Rows GetRows() const override { return {19, 67, 196, 19, 7}; }
    int Count() const override { return static_cast<int>(items_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }

    void Decide(int row) override {
        const Ptr<ItemData> item = items_[row];
        if (IsToImprove()) {
            // No null check is needed on this path, since SetUp adds the empty entry only when
            // there is a clerk.
            Push(MakeTrainingCarts(GetWorkClerk(), item));
            return;
        }
        if (item)
            Equipment::Wear(clerk_, slot_, *item);
        else
            Equipment::TakeOff(clerk_, slot_);
        Close();
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 218, IsToImprove() ? "ﾊﾟﾜｰｱｯﾌﾟする" : "装備の変更");
        WindowDrawing::DrawBox3(g, 12, 61, 222, 204);
        PaintTab(g, 17, 40, "装備品");
        if (IsToImprove()) {
            DrawLabel(g, "ﾊﾟﾜｰｱｯﾌﾟ", 118, 45);
        } else {
            DrawHead(g, 97, 69, clerk_, {.count = frame2_});
            DrawLabel(g, GuestData::GetName12(*clerk_), 108, 45, SC_WINDOW_BLACK, LEFT, 66);
            Draw_clerkLv(g, 222, 45, clerk_->lv_);
        }
        WindowDrawing::DrawVerticalScroll(g, 226, 62, 5, 143, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // Guards the access below when the selection lies past the end, as it does at 0 in an
        // empty list.
        if (select_ >= Count()) return;
        const Ptr<ItemData> item = items_[select_];
        DrawLabel(g, item ? item->explain_ : "装備を外します", 120, 216, SC_WINDOW_WHITE, CENTERED, 220);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const Ptr<ItemData> item = items_[row];
        if (!item) return DrawLabel(g, "--装備を外す--", 120, y + 3, SC_WINDOW_BLACK, CENTERED);
        Icons::Draw_icon(g, 41, y + 1, Icons::ICON_ITEM01, item->icon_);
        DrawLabel(g, item->name_, 60, y + 3, SC_WINDOW_BLACK, LEFT, 82);
        Draw_clerkLv(g, 180, y + 3, item->lv_);
        DrawLabel(g, LT("×<0>", item->haveNum_), 213, y + 3, SC_WINDOW_BLACK, RIGHT);
    }

    const Ref<GuestData> clerk_;
    // Keeps its 0 when the list is for improvement, where it is not read: SetUp asks for the clerk
    // first and Decide returns before using it.
    const int slot_ = 0;
    std::vector<Ptr<ItemData>> items_; // none: take off what is worn
};

} // namespace

MAKE_SCREEN(EquipmentList)

Ref<SubForm> MakeEquipmentList(const Ref<GuestData>& clerk, int slot) {
    return New<EquipmentList>(clerk, slot);
}

} // namespace lumistra
