// The card of a guest: who he is, where he goes, what he likes and what he can spend. The keys turn to the next guest of the
// shop, or to the next kind of guest that has ever come.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/guests/GuestFacts.h"
#include "game/guests/GuestWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

namespace lumistra {

namespace {

// Shows one entry of kinds_ at a time, with page_ as the index. Opened on a person it also fills
// people_, which runs parallel to kinds_; opened on a kind it leaves people_ empty, and Money()
// goes by that. Both lists are made in the constructor and do not change while the card is open.
class GuestCard : public SubForm {
public:
    explicit GuestCard(const Ref<Human>& guest) {
        type_ = TYPE_GUEST_INFO_FROM_GAMEFORM;
        for (const Ref<Human>& person : guest->map_->humans_) {
            if (!person->IsGuest()) continue;
            // Taken before the push, so it is the index the guest is about to get: the third guest
            // of the shop gets 2. Staff and others are skipped and do not count.
            if (person == guest) page_ = Count();
            people_.push_back(person);
            // Two guests of the same kind put it in twice, which keeps the index of a person and
            // that of his kind the same.
            kinds_.push_back(AppData::GetInstance().tables.guestData_[person->charaDataId_]);
        }
    }
    explicit GuestCard(const Ref<GuestData>& kind) : kinds_(GuestFacts::HaveCome()) {
        type_ = TYPE_GUEST_INFO_FROM_ALL;
        // The kind has to be one that has come. For any other the search ends at Count(), which is
        // no valid index for Kind().
        page_ = static_cast<int>(std::ranges::find(kinds_, kind) - kinds_.begin());
    }

private:
    static constexpr int VALUE_X = 213;

    int Count() const { return static_cast<int>(kinds_.size()); }
    const Ref<GuestData>& Kind() const { return kinds_.at(page_); }
    int Money() const { // what this guest still has, or what one of the kind may have
        // The purse is the only figure that belongs to the person. Level, experience and visits
        // are those of his kind, and two guests of one kind show the same.
        return people_.empty() ? Kind()->GetHaveMoneyMax() : people_[page_]->wallet_.money;
    }

    void Step() override {
        MoveCursor(page_, Count(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // There is nothing to choose on this card, so deciding closes it just as going back does.
        if (IsDecided() || IsBack()) Close();
    }

    void Paint(Graphics& g) override {
        // The page counts from 0 and the title from 1. Tabs part the values that fill the places
        // of the title in turn.
        const std::string place = std::to_string(page_ + 1) + "\t" + std::to_string(Count());
        WindowDrawing::DrawWindow2(g, 238, 197, LT("<0>    <1>/<2>名", GuestData::GetName1(*Kind()) + "\t" + place));
        if (Count() > 1) Draw_titleBarArrow2(g, 190, 35);
        WindowDrawing::DrawBox3(g, 12, 52, 222, 195);
        DrawPanel(g, 16, 56, 66, 46, 0xAF961E, 0xE3CB59);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK00, 18, 58);
        DrawPerson(g, 49, 99, Kind(), {.count = frame_});
        DrawBrownPanel(g, 84, 56, 134, 46);
        PaintOrigin(g);
        DrawBrownPanel(g, 16, 104, 202, 86);
        PaintTastes(g, 110);
        PaintNumbers(g);
        WindowDrawing::DrawVerticalScroll(g, 226, 51, 5, 145, 0, 0, 1);
        DrawLabel(g, "左右でお客を切り替える", 120, 205, SC_WINDOW_WHITE, CENTERED, 220);
        TouchAnywhere();
    }

    // The generation, and which of the player's shops attract the guest.
    void PaintOrigin(Graphics& g) const {
        DrawLabel(g, "年代", 87, 64, SC_WINDOW_WHITE, LEFT, 60);
        Icons::Draw_icon(g, 154, 62, Icons::ICON_GENERATION, Kind()->generation_);
        DrawLabel(g, GuestData::GENERATION_NAME[Kind()->generation_], 172, 64, SC_WINDOW_WHITE, LEFT, 44);
        DrawLabel(g, "出現店舗", 87, 87, SC_WINDOW_WHITE, LEFT, Jp() ? 0 : 62);
        if (Jp()) {
            FillBox(g, 139, 86, 10, 12, 0xFFDE8D);
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN06, 140, 87);
        }
        GuestFacts::DrawShops(g, 151, 86, *Kind(), GuestFacts::UNLIT_DARK);
    }

    void PaintTastes(Graphics& g, int y) const {
        constexpr std::array TASTES = {"食事", "買物", "娯楽"};
        constexpr int STEP = 50, DIM = Rgb(0xA1A1A1);
        DrawLabel(g, "好み", 23, y, SC_WINDOW_WHITE, LEFT, 40);
        // One index picks the word, the note and the charge rate, so the order of TASTES has to
        // match that of noteChargeRate_. The words begin at 88, 138 and 188.
        for (int i = 0, x = 88; i < static_cast<int>(TASTES.size()); ++i, x += STEP) {
            const int liking = GuestFacts::Liking(Kind()->noteChargeRate_[i]);
            WindowDrawing::DrawSeb(g, x - 21, y - 3, content::RESCOM_SEB_EFF_NOTE2, content::RESCOM_IMG_EFF_NOTE2, i);
            Icons::Draw_icon(g, x - 8, y + 4, Icons::ICON_SIGN01, liking);
            // A taste with a liking of 0 or less stays in its place but is dimmed.
            DrawLabel(g, TASTES[i], x, y, liking > 0 ? SC_WINDOW_WHITE : DIM, LEFT, 25);
        }
    }

    void PaintNumbers(Graphics& g) const {
        constexpr int LENGTH = 85, LEVEL = 126, VISITS = 142, PURSE = 158, FAVOURITE = 174;
        const auto caption = [&](const char* text, int y) { DrawLabel(g, text, 23, y, SC_WINDOW_WHITE, LEFT, 85); };
        const GuestData& guest = *Kind();
        caption("満足Lv", LEVEL);
        Draw_clerkLv(g, 125, LEVEL, guest.lv_);
        // Maps the experience towards the next level onto 0 to 83, the length of the meter less 2.
        // The need depends on the present level, so the meter starts afresh with another scale
        // after each rise.
        const int filled = RuleMath::RateConvert(guest.exp_, 0, GuestData::GetFavorLvUpExp(guest.lv_), 0, LENGTH - 2);
        Draw_clerkExpMeter(g, 129, LEVEL + 2, filled, LENGTH);
        caption("来店数", VISITS);
        const std::string visits = NumberDrawing::CommaSeparate(guest.guestParam_[GuestData::GUESTP_COMESTORENUM]);
        // Japanese puts the counter right after the number; other languages take the whole phrase
        // through LT, where the number may stand elsewhere.
        DrawLabel(g, Jp() ? visits + "回" : LT("<0>回", visits), VALUE_X, VISITS, SC_WINDOW_WHITE, RIGHT);
        caption("財布", PURSE);
        // A purse below 0 is shown as empty.
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, VALUE_X, PURSE + 1, std::max(Money(), 0), 0, RIGHT);
        caption("好きなお店", FAVOURITE);
        DrawLabel(g, GuestFacts::FavoriteShop(guest), VALUE_X, FAVOURITE, SC_WINDOW_WHITE, RIGHT, 100);
    }

    std::vector<Ref<Human>> people_; // who they are, where the card is about those in a shop
    GuestKinds kinds_;               // in the same order
};

} // namespace

Ref<SubForm> MakeGuestCard(const Ref<Human>& guest) {
    return New<GuestCard>(guest);
}
Ref<SubForm> MakeGuestCard(const Ref<GuestData>& kind) {
    return New<GuestCard>(kind);
}

} // namespace lumistra
