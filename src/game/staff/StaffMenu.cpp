// What can be done with one of the staff.

#include "EventIds.h"
#include "game/frame/DimView.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// Offers what can be done with one person of the staff, drawn over a dimmed background with his
// name, level and abilities. Choosing to move him closes the menu with the answer 0, which the
// staff list takes as the sign to pick a target. The other entries open a window on top, and the
// menu stays below it. A soft key can also lead to the person in his shop, if the caller allowed
// that.
class StaffMenu : public SubForm {
public:
    StaffMenu(const Ref<GuestData>& clerk, bool canFollow) : clerk_(clerk), canFollow_(canFollow) {
        type_ = TYPE_CLERK_MANAGE_ACT;
    }

private:
    // The texts and the constants in Choose must keep the same order, since select_ serves as
    // index for both.
    static constexpr int ENTRIES = static_cast<int>(GuestData::CLERK_MANAGEACT_NAME.size());

    void SetUp() override {
        // The label is blank when following is not allowed, in keeping with Step, which then
        // ignores that key.
        if (!canFollow_) SetSoftLabel("", GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    }

    void Step() override {
        MoveCursor(select_, ENTRIES, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided())
            Choose();
        else if (IsBack())
            Close();
        else if (canFollow_ && Screens::IsPushSoftLabel(GameConstants::SOFT_SCOPE))
            Follow();
    }
    void Choose() {
        AppData& game = AppData::GetInstance();
        switch (select_) {
        case GuestData::CLERK_MANAGEACT_MOVESHOP:
            game.events.ExecEventOnce(EventIds::EVENT_INIT_CLERK_CHANGE_BELONG);
            // The one answer with a meaning for the caller. Going back closes without it, so that
            // nobody is taken up for a move.
            return Close(0);
        case GuestData::CLERK_MANAGEACT_PARAM: return OpenCard(StaffCardPages::ABILITIES);
        case GuestData::CLERK_MANAGEACT_CHANGEROLE:
            game.events.ExecEventOnce(EventIds::EVENT_INIT_CLERK_ROLE_WINDOW);
            return OpenCard(StaffCardPages::WORK);
        case GuestData::CLERK_MANAGEACT_EQUIP: return OpenCard(StaffCardPages::EQUIPMENT);
        case GuestData::CLERK_MANAGEACT_POWERUP: Push(MakeTrainingCarts(clerk_));
        }
    }
    void OpenCard(StaffCardPages::Page tab) { Push(MakeStaffCard(clerk_, tab)); }
    // The camera stays with the person until the player moves it. Changing the view closes all windows.
    void Follow() const {
        // Somebody who cannot be found on a map gives null; then nothing happens and the menu
        // stays open.
        const Ref<Human> person = Workplaces::FindPerson(*clerk_);
        if (!person) return;
        const Ref<GameForm>& floor = Screens::GetInstance().frmGame_;
        // In the town this step is left to Follow of the floor. After the change this window is
        // closed, so what comes next uses just the local reference to the person and the floor,
        // which belongs to Screens.
        if (!UserData::GetInstance().camera.isTownField_) FormManager::GetInstance()->ChangeView(floor);
        floor->Follow(person); // changes the view itself in the town
    }

    void Paint(Graphics& g) override {
        DimView(g);
        DrawTitleBar(g, 1, 16, 238);
        // Cuts the figure to the height of the title bar, as its feet at 42 lie below the bar.
        g.ClipRect(0, 17, 240, 18);
        DrawPerson(g, 43, 42, clerk_, {.facing = TO_THE_RIGHT, .count = frame2_});
        g.PopClip();
        DrawLabel(g, LT("<0>さん", GuestData::GetCallName(*clerk_)), 120, 20, SC_WINDOW_WHITE, CENTERED, 120);
        DrawLabel(g, LT("Lv <0>", clerk_->lv_), 191, 20, SC_WINDOW_WHITE);
        // The entries are 28 apart, so entry 2 lies at 46 + 56 = 102.
        for (int entry = 0, y = 46; entry < ENTRIES; ++entry, y += 28) {
            Draw_winSelectBox(g, 50, y, 139, entry == select_, GameView::VALUE_SELECT, entry);
            DrawLabel(g, GuestData::CLERK_MANAGEACT_NAME[entry], 120, y + 5, SC_WINDOW_WHITE, CENTERED, 130);
            if (entry == select_) DrawFinger(g, 191, y + 12);
        }
        DrawTitleBar(g, 0, 191, 238);
        DrawTitleBar(g, 0, 212, 238);
        StaffAbilities::PaintLines(g, *clerk_, 196);
    }

    // Keeps the person alive for as long as the menu is there.
    const Ref<GuestData> clerk_;
    const bool canFollow_; // with the camera
};

} // namespace

Ref<SubForm> MakeStaffMenu(const Ref<GuestData>& clerk, bool canFollow) {
    return New<StaffMenu>(clerk, canFollow);
}

} // namespace lumistra
