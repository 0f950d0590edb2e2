// Whether the secretary shall look for staff, at a price that rises with the rank of the shops.

#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/SubForm.h"
#include "graphics/screen/Canvas.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Hiring.h"

namespace lumistra {

namespace {

// Asks first, then lets the scene play. Button 0 sends her, button 1 or the back key closes the
// form; price and rank are read afresh from Hiring with each Paint.
class ClerkSearch : public SubForm {
    void Step() override {
        // ClerkSearchScene closes with 1 when she is gone. This comes before the keys, so nothing
        // more is decided in that frame.
        if (Answer(subForm_) == 1) return Close(); // she has left
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() && select_ == 0)
            SendHer();
        else if (IsDecided() || IsBack())
            Close();
    }
    void SendHer() {
        // Tested before the payment, so that no money goes into a search when there is no room for
        // anybody.
        if (Hiring::IsFull()) return Refuse(EventIds::EVENT_PARTTIMEJOB_NOTSEARCH);
        // The scene opens after a successful payment and not otherwise. The search itself is set
        // by the scene at its end.
        if (Cost{.money = Hiring::SearchPrice()}.Pay(Purse::RECORD_ID_ELSE)) Push(subForm_ = Make(TYPE_CLERK_EMPLOY2));
    }

    void Paint(Graphics& g) override {
        DrawDialog(g, 211, 79, 160);
        DrawSecretary(g);
        DrawLabel(g, "費用", 39, 128, SC_WINDOW_BLUE);
        NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, 120, 128, Hiring::SearchPrice(), 0, RIGHT);
        DrawLabel(g, "探索ﾗﾝｸ", Jp() ? 137 : 134, 128, SC_WINDOW_BLUE, LEFT, 55);
        Icons::Draw_icon(g, 191, 128, Icons::ICON_RANK, Hiring::SearchRank());
        DrawLabel(g, "スタッフを探しに行きます。", 128, 143, SC_WINDOW_BLACK, CENTERED, 165);
        DrawTwoButtons(g, 166, select_, "出発", "待って!");
    }
};

} // namespace

MAKE_SCREEN(ClerkSearch)

} // namespace lumistra
