// The right to a new kind of shop, bought with coins.

#include "EventIds.h"
#include "ThingIds.h"
#include "game/draw/Chips.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/notice/Notices.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <array>
#include <string>
#include <vector>

namespace lumistra {

namespace {

struct Thing {
    int shelf, x, y;
    int goods = 0; // on it
};
// The defaults put the person in front at (160, 130). Of the rows below, only the fourth names its
// own place and moves the person behind the things.
struct Preview {
    std::array<Thing, 2> things; // the one behind first
    int staffX = 160, staffY = 130;
    bool isStaffBehind = false;
};

using Things = ThingIds;
// In the order of the kinds of shops.
constexpr Preview PREVIEWS[] = {
    {.things = {{{Things::SHELF_RACK, 169, 108, Things::GOODS_NOTEBOOK}, {Things::SHELF_WAGON, 113, 113, Things::GOODS_SOAP}}}},
    {.things = {{{Things::SHELF_TABLE_ONE, 164, 107}, {Things::SHELF_BOILER, 113, 113}}}},
    {.things = {{{Things::SHELF_STATUE_STAND, 169, 108, Things::GOODS_BUST},
                 {Things::SHELF_SHOWCASE, 113, 113, Things::GOODS_OLD_VASE}}}},
    {.things = {{{Things::SHELF_GRILL, 167, 114, Things::GOODS_CORN},
                 {Things::SHELF_STALL_COUNTER, 115, 114, Things::GOODS_SKEWER}}},
     .staffX = 156,
     .staffY = 118,
     .isStaffBehind = true},
};

// The shelf number goes straight into shelfData_ as an index, so a row may name only shelves of
// that table.
void DrawThing(Graphics& g, const Thing& thing) {
    constexpr int FACING = 0;
    DrawMapchip2(g, thing.x, thing.y, FACING, AppData::GetInstance().tables.shelfData_[thing.shelf], thing.goods);
}

void DrawStaff(Graphics& g, int x, int y, int frame) {
    const auto& staff = UserData::GetInstance().staff.clerkDataList_.Elements();
    if (staff.empty()) return;
    WindowTools::DrawPerson(g, x, y, staff[0], {.facing = TO_THE_RIGHT, .count = frame});
}

// What stands in a shop of this kind, and somebody who works there, in a box 127 wide and 70 high at (100, 64).
void DrawShopFormPreview(Graphics& g, const StoreFormData& form, int frame) {
    // A kind without a row, from id 4 on, leaves the box empty, and Paint still writes its name
    // and price.
    if (form.id_ >= std::ssize(PREVIEWS)) return;
    const Preview& preview = PREVIEWS[form.id_];
    g.ClipRect(100, 64, 127, 70);
    // In the fourth row the person comes first, so that both things cover whatever they overlap;
    // in the other three the person covers the things.
    if (preview.isStaffBehind) DrawStaff(g, preview.staffX, preview.staffY, frame);
    for (const Thing& thing : preview.things) DrawThing(g, thing);
    if (!preview.isStaffBehind) DrawStaff(g, preview.staffX, preview.staffY, frame);
    g.PopClip();
}

// Shows one kind of shop per page and sells the right to it. SetUp gathers the kinds for sale
// once, Step turns the pages, and Paint and Buy both go through Form() and Price(), so what is
// shown is also what is paid for. One purchase closes the window, which is why the list is not
// gathered again.
class ShopFormRights : public SubForm {
    // These point at the records in the tables of AppData, not at copies, so that the new state
    // set in Buy lands in the game's own data.
    std::vector<Ptr<StoreFormData>> forms_;
    int cheers_ = 0; // frames for which the two cheer, since another page has come

    // Needs a list that is not empty, with page_ inside it; Paint checks for the empty list before
    // it asks.
    StoreFormData& Form() const { return *forms_[page_]; }
    Cost Price() const { return {.coins = Form().buyCost_}; }

    void SetUp() override {
        for (StoreFormData& form : AppData::GetInstance().tables.storeFormData_)
            if (form.IsForSale()) forms_.push_back(&form);
        // The return ends SetUp whenever something is for sale. The two lines below are for the
        // empty list only: the player is told, and the window closes.
        if (!forms_.empty()) return AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_MENU_STOREFORM);
        Refuse(EventIds::EVENT_NOT_GET_STOREFORM);
        Close();
    }
    void Step() override {
        constexpr int CHEERS = 3;
        // The countdown runs before the keys are read, so a new page starts with the full 3. The
        // next steps leave 2, 1 and 0, and the cheer lasts for three steps.
        if (cheers_ > 0) --cheers_;
        if (MoveCursor(page_, static_cast<int>(forms_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) cheers_ = CHEERS;
        // Where both are reported in one step, deciding wins over going back.
        if (IsDecided())
            Buy();
        else if (IsBack())
            Close();
    }
    void Buy() {
        // Paying comes first: if it answers false, the state of the kind stays as it was and the
        // window remains open on the same page.
        if (!Price().Pay(Purse::RECORD_ID_ELSE)) return;
        // The state changes before the next window is made, so that window receives a record that
        // is already up to date.
        Form().ChangeState(StoreFormData::STATE_UNFINDED_SELECTABLE);
        Push(MakeFade(FADE_SPIRAL));
        Push(MakeNewShopForm(Form()));
        Close();
    }
    void Paint(Graphics& g) override {
        if (forms_.empty()) return;
        const StoreFormData& form = Form();
        // page_ counts from 0 and the player from 1: the first of three kinds gives "1/3". The
        // title takes this text, like the arrows below, only when there is more than one page.
        const std::string page = "  " + std::to_string(page_ + 1) + "/" + std::to_string(forms_.size());
        WindowDrawing::DrawWindow2(g, 238, 180, LT("新しいお店形態を選ぶ") + (forms_.size() > 1 ? page : ""));
        if (forms_.size() > 1) Draw_titleBarArrow2(g, 190, 44);
        PaintWelcome(g, form);
        WindowDrawing::DrawBox3(g, 97, 61, 229, 136);
        DrawShopFormPreview(g, form, frame_);
        // The name at y 66 lies within the scene, which begins at y 64, so it has to be drawn
        // after it.
        DrawLabel(g, form.name_, 163, 66, SC_WINDOW_BLACK, CENTERED, 120);

        const Cost price = Price();
        WindowDrawing::DrawBox3(g, 11, 140, 230, 162);
        DrawLabel(g, "費用", 62, 145);
        // Being short of coins changes only the digits here. The choice stays open, and Pay in Buy
        // has the last word.
        NumberDrawing::Draw_coinNum(g, PriceDigits(price.CanPay()), 172, 147, price.coins, 4, RIGHT);
        Draw_winSelectBox(g, 53, 165, 134, true, GameView::VALUE_SELECT, 0, TouchOption::Create(TouchOption::FLAG_MARKER));
        DrawLabel(g, "権利獲得", 120, 170, SC_WINDOW_WHITE, CENTERED, 120);
        DrawFinger(g, 188, 177);
        DrawLabel(g, "次回出店から経営可能になります", 120, 197, SC_WINDOW_WHITE, CENTERED, 228);
    }
    // The sign of the kind, and the two who show it.
    void PaintWelcome(Graphics& g, const StoreFormData& form) const {
        Draw_winEventRect(g, 15, 61);
        Icons::Draw_icon(g, 45, 76, Icons::ICON_STOREFORM, form.icon_);
        // Both figures share this one flag, so they start and stop cheering together.
        const bool cheers = cheers_ > 0;
        Draw_winChara(g, WINCHARA00_PRESIDENT, 31, 133, cheers ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK, TO_THE_RIGHT, cheers);
        Draw_winChara(g, WINCHARA01_HISHO, 75, 133, cheers ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK, TO_THE_LEFT, cheers);
    }
};

} // namespace

MAKE_SCREEN(ShopFormRights)

} // namespace lumistra
