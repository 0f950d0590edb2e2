// Whom to invite: kinds of guests that the player has heard of, and what it costs to tell them of the shops.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/guests/GuestFacts.h"
#include "game/guests/GuestWindows.h"
#include "game/lists/ListWindow.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/person/Invitation.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// Lists the kinds of guests that wait for an invitation. SetUp() gathers them once, in the order
// of the table, and a row number is from then on an index into guests_, for painting as for
// deciding. The entries are those of the table itself, so a mark cleared here is cleared for the
// rest of the game as well.
class Advertising : public ListWindow {
public:
    explicit Advertising(bool isMorning = false) : isMorning_(isMorning) { type_ = TYPE_GUEST_ADVERTISE; }

private:
    Rows GetRows() const override { return {12, 54, 206, 46, 3}; }
    int Count() const override { return static_cast<int>(guests_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }

    void SetUp() override {
        for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
            if (guest->charaType_ == GuestData::CHARATYPE_GUEST && guest->state_ == GuestData::STATE_UNFINDED_ADVERTISE)
                guests_.push_back(guest);
        // Has to follow the loop, since Count() is the size of guests_.
        CloseIfEmpty(EventIds::EVENT_ADVERTISE_GUEST_NONE);
    }

    void Decide(int row) override {
        // When the invitation does not come about, the window stays open and the marks stay as
        // they are. After a success the marks of all listed kinds go, not just that of the invited
        // one.
        if (!Invite(*guests_[row])) return;
        ClearMarks();
        Close();
    }
    // What is news in the morning still is when the player opens the menu.
    void Back() override {
        if (!isMorning_) ClearMarks();
        Close();
    }
    void ClearMarks() const {
        for (const Ref<GuestData>& guest : guests_) guest->new_ = false;
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, "新しいお客さん");
        WindowDrawing::DrawBox3(g, 8, 50, 222, 196);
        WindowDrawing::DrawVerticalScroll(g, 226, 52, 5, 145, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // Nothing may be selected, or the list may be empty; both would index outside guests_.
        if (select_ >= 0 && select_ < Count()) PaintBottom(g, *guests_[select_]);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int STRIP = 19, HEIGHT = 45, FIELD = 31, TEXT = 54, UNKNOWN = 0; // the figure stands where the field begins
        GuestData& guest = *guests_[row];
        DrawPanel(g, 12, y, 206, HEIGHT, 0xCCCCCC, 0xFDFDFC);
        FillBox(g, 13, y + 1, STRIP, HEIGHT - 1, 0xCBFBFF);
        // Begins at 32, where the strip of 19 from 13 ends, so the strip keeps its colour in the
        // selected row.
        if (row == select_) g.FillRect(FIELD + 1, y + 1, 185, HEIGHT - 1, SC_WINDOW_SELECT);
        if (guest.flag_ & GuestData::FLAG_GAME_ADVERTISE_SEE)
            DrawPerson(g, FIELD, y + 42, guests_[row], {.facing = TO_THE_RIGHT});
        else
            WindowDrawing::DrawSeb(g, FIELD, y + 42, content::RESCOM_SEB_WINOBJ_ELSE02, content::RESCOM_IMG_WINOBJ_ELSE02,
                                   UNKNOWN);

        DrawLabel(g, GuestData::GetName1(guest), TEXT, y + 4, SC_WINDOW_BLACK, LEFT, 78);
        Draw_clerkLv(g, 160, y + 7, guest.lv_);
        if (guest.new_) Draw_newMark(g, 14, y + 3);
        NumberDrawing::Draw_heart02(g, TEXT, y + 18, guest.inviteExp_, guest.GetInviteExp(), LEFT);
        const int cost = guest.advertiseCost_;
        // The digits only show whether the cost can be paid now; whether the guest is invited is
        // up to Invite() in Decide().
        NumberDrawing::Draw_moneyBill(g, PriceDigits(AppData::GetInstance().save.ChPayMoney(cost)), 212, y + 20, cost, 0, RIGHT);
        Icons::Draw_icon(g, TEXT - 2, y + 28, Icons::ICON_GENERATION, guest.generation_);
        DrawLabel(g, GuestData::GENERATION_NAME.at(guest.generation_), TEXT + 16, y + 31, SC_WINDOW_BLACK, LEFT, 50);
        DrawLabel(g, "出現", 168, y + 31, SC_WINDOW_BLACK, RIGHT, 42);
        GuestFacts::DrawShops(g, 173, y + 31, guest, GuestFacts::UNLIT_DARK);
    }
    static void PaintBottom(Graphics& g, const GuestData& guest) {
        constexpr int Y = 206;
        DrawLabel(g, "好きなお店", 10, Y, SC_WINDOW_WHITE, LEFT, 62);
        DrawLabel(g, GuestFacts::FavoriteShop(guest), 76, Y, SC_WINDOW_SELECT, LEFT, 76);
        GuestFacts::DrawPreferences(g, 158, Y - 1, guest);
    }

    GuestKinds guests_;
    // Read only in Back(); a successful invitation clears the marks in the morning too.
    const bool isMorning_; // it has opened by itself
};

} // namespace

Ref<SubForm> MakeMorningAdvertising() {
    return New<Advertising>(true);
}

MAKE_SCREEN(Advertising)

} // namespace lumistra
