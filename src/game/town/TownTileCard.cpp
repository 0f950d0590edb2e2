// What stands on a place of the town, who lives around it and what the place is worth. Without a shop there, the survey tells how
// one would do.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/town/TownWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <vector>

namespace lumistra {

using namespace content;

namespace {

// Shows one place of the town in a window of two pages, the people around it and the values of the
// ground. SetUp gathers the guests once and decides whether the survey may be switched off; Step
// moves the cursors, flips the survey flag or opens a further card; Paint draws everything anew
// from these fields. The flag changes the title, the headcount and the popularity together, while
// the guest list stays as SetUp left it. The free function at the end turns a value into the
// number of its rank icon.
constexpr int EDGE = Graphics::ANCHOR_RIGHT;

class TownTileCard : public SubForm {
public:
    // The card keeps a reference to the place and not a copy, so the place must outlive the
    // window.
    explicit TownTileCard(MapchipTown& place) : place_(place) { type_ = TYPE_TOWNTENANT_INFO; }

private:
    // PAGES is no page but their number: it bounds the page cursor and stands behind the slash in
    // the title.
    enum Pages { PEOPLE, VALUES, PAGES };
    static constexpr int GUESTS_IN_ROW = 7, VISIBLE_ROWS = 3;
    MapchipTown& place_;
    std::vector<Ref<GuestData>> guests_; // that would come
    // Stays true for good where canSwitch_ is false, so a place with a shop has it set as well.
    // Title and Popularity therefore look for a shop before they ask this flag.
    bool isSurvey_ = true;               // shows what a shop would find here, not what there is
    bool canSwitch_ = false;             // the survey off and on

    // Null on bare land, so the users below test it before they read from it.
    Ptr<const TownTenantData> Tenant() const { return place_.GetMapchipTownData().townTenantData_; }
    // Rounds up, so that a last row that is not full counts too: 15 guests give (15 + 6) / 7 = 3
    // rows, none give 0.
    int GuestRows() const { return (static_cast<int>(guests_.size()) + GUESTS_IN_ROW - 1) / GUESTS_IN_ROW; }

    void SetUp() override {
        constexpr bool IF_MANY_LIVE_HERE = true, AS_TO_A_SHOP = true;
        place_.Update_popularGeneration();
        guests_.clear();
        // Keeps the order of the table. The building goes into the test as it is, which may be
        // null on bare land.
        for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
            if (guest->charaType_ == GuestData::CHARATYPE_GUEST &&
                guest->ChAppearTerm(&place_, IF_MANY_LIVE_HERE, Tenant().Get(), AS_TO_A_SHOP))
                guests_.push_back(guest);
        // A shop of either sort rules the switch out: one that stands on the place itself, or a
        // delegated one found by its address. Without the switch the soft key gets no label here
        // and Step ignores it.
        canSwitch_ = !place_.store_ && !FindDelegatedShop(place_.address_);
        if (canSwitch_)
            SetSoftLabel(GameConstants::softLabels_[GameConstants::SOFT_CHANGE],
                         GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    }

    void Step() override {
        MoveCursor(page_, PAGES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // The vertical keys move a different field on each page, so the marked value and the
        // scrolled row survive a change of page. Scrolling stops with the last row at the bottom:
        // 36 guests make 6 rows and 6 - 3 + 1 = 4 positions. 10 guests make 2 rows and a sum of 0,
        // which the lower bound raises to 1.
        if (page_ == VALUES)
            MoveCursor(select_, TownTenantData::TP_MAX, Canvas::KEY_UP, Canvas::KEY_DOWN);
        else
            MoveCursor(scrollValue_, std::max(GuestRows() - VISIBLE_ROWS + 1, 1), Canvas::KEY_UP, Canvas::KEY_DOWN);
        // On the page of values the decision key opens the card of the marked value, so that page
        // is left with the back key; on the page of people both keys close the window.
        if (IsDecided() && page_ == VALUES) {
            Push(MakeTownPointCard(select_));
        } else if (IsDecided() || IsBack()) {
            Close();
        } else if (canSwitch_ && Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE)) {
            isSurvey_ = !isSurvey_;
        }
    }

    // --- Picture
    std::string Title() const {
        // The order decides: a delegated shop comes first, then the player's own, then a rival's.
        // A store of another type falls through to the name of the building, and bare land comes
        // last.
        if (FindDelegatedShop(place_.address_)) return LT("おまかせ店舗");
        const Ptr<const Store> store = place_.store_ ? Ptr<const Store>(&*place_.store_) : nullptr;
        // A tab separates the values for <0> and <1>, here the number of the shop and the name of
        // its form.
        if (store && store->type_ == Store::TYPE_STORE_MY)
            return LT("<0>号店 <1>", std::to_string(store->figures_.number) + "\t" + store->GetStoreFormData().name_);
        if (store && store->type_ == Store::TYPE_STORE_RIVAL) return store->GetName();
        if (const Ptr<const TownTenantData> tenant = Tenant())
            return isSurvey_ ? LT("<0>(出店調査)", tenant->name_) : LT(tenant->name_);
        return LT(isSurvey_ ? "平地(出店調査)" : "平地");
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, Title() + " " + std::to_string(page_ + 1) + "/" + std::to_string(PAGES));
        Draw_titleBarArrow2(g, 190, 35);
        WindowDrawing::DrawBox3(g, 12, 50, 222, 196);
        FillBox(g, 15, 53, 99, 35, 0xBBE5A2);
        // Cuts the picture of the place to its green field. The clip must be popped before the
        // page is painted, which lies outside that field.
        g.ClipRect(15, 53, 99, 35);
        DrawTownChip(g, place_.GetMapchipTownData(), 64, 78);
        g.PopClip();
        if (page_ == PEOPLE)
            PaintPeople(g);
        else
            PaintValues(g);
        if (const Ptr<const TownTenantData> tenant = Tenant()) {
            DrawLabel(g, "税収", 20, 205, SC_WINDOW_WHITE);
            NumberDrawing::Draw_moneyBill2(g, LIGHT_DIGITS, 106, 206, place_.GetTownTenantTax(), 1, EDGE);
            DrawLabel(g, "建設費", 124, 205, SC_WINDOW_WHITE, LEFT, 38);
            NumberDrawing::Draw_moneyBill2(g, LIGHT_DIGITS, 222, 206, tenant->buildCost_, 1, EDGE);
        }
    }

    // --- Who lives and comes there
    void PaintPeople(Graphics& g) const {
        // UNIT is the width kept free for the sign behind a number: the digits end at 215 - 10 =
        // 205 and the sign starts at 207.
        constexpr int YEN = 17, PEOPLE = 18, UNIT = 10;
        // With no building the category is -1, which matches neither test, so bare land still asks
        // for its headcount. Roads and the category ID_ELSE show 0.
        const int category = Tenant() ? Tenant()->GetCategory().id_ : -1;
        const bool isEmpty = category == TownTenantDataCategory::ID_ELSE || category == TownTenantDataCategory::ID_ROAD;
        DrawBrownPanel(g, 114, 53, 105, 35);
        DrawLabel(g, isSurvey_ || place_.store_ ? "集客" : "人口", 120, 57, SC_WINDOW_WHITE, LEFT, 40);
        NumberDrawing::DrawNumImageComma(g, LIGHT_DIGITS, isEmpty ? 0 : place_.GetPopulation(isSurvey_), 215 - UNIT, 59, 0, 0,
                                         EDGE);
        WindowDrawing::DrawComSeb(g, 207, 59, LIGHT_DIGITS, PEOPLE);
        DrawLabel(g, "地価", 120, 73, SC_WINDOW_WHITE, LEFT, 40);
        // The sign for yen is drawn in Japanese alone; elsewhere the price may run on to the edge
        // at 215.
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, 215 - (Jp() ? UNIT : 0), 75, place_.GetLandPrice(), 1, EDGE);
        if (Jp()) WindowDrawing::DrawComSeb(g, 207, 75, LIGHT_DIGITS, YEN);

        DrawBrownPanel(g, 15, 90, 204, 102);
        DrawLabel(g, "周辺の客層", 117, 94, SC_WINDOW_WHITE, CENTERED);
        if (guests_.empty()) DrawLabel(g, "いません", 117, 138, SC_WINDOW_WHITE, CENTERED);
        for (int i = 0; i < GUESTS_IN_ROW * VISIBLE_ROWS; ++i) PaintGuest(g, i);
        WindowDrawing::DrawVerticalScroll(g, 226, 88, 5, 105, scrollValue_, GuestRows() - 1, VISIBLE_ROWS,
                                          GameView::VALUE_SCROLL);
    }
    // Here place is a slot on the screen, 0 to 20, and not the place of the town. Slots behind the
    // last guest stay empty.
    void PaintGuest(Graphics& g, int place) const {
        // Scrolled down by 2 rows, slot 3 shows guest 2 * 7 + 3 = 17.
        const auto index = static_cast<std::size_t>(scrollValue_ * GUESTS_IN_ROW + place);
        if (index >= guests_.size()) return;
        // Spreads the seven columns evenly from 37 to 197. Slot 9 is column 2 of row 1, so its y
        // is 136 + 26 = 162.
        const int x = RuleMath::RateConvert(place % GUESTS_IN_ROW, 0, GUESTS_IN_ROW - 1, 37, 197),
                  y = 136 + 26 * (place / GUESTS_IN_ROW);
        // Guests in any state but STATE_FINDED appear as one common picture, so the list tells how
        // many there are but not who.
        if (guests_[index]->state_ == GuestData::STATE_FINDED)
            DrawPerson(g, x, y, guests_[index], {.count = frame2_});
        else
            WindowDrawing::DrawSeb(g, x, y, RESCOM_SEB_WINOBJ_ELSE02, RESCOM_IMG_WINOBJ_ELSE02, 0);
    }

    // --- What the place is worth
    void PaintValues(Graphics& g) const {
        DrawBrownPanel(g, 15, 90, 97, 102);
        for (int i = 0; i < MapchipTown::GENERATIONS; ++i) PaintGeneration(g, i, 92 + 16 * i);
        DrawBrownPanel(g, 114, 53, 105, 139);
        for (int i = 0; i < TownTenantData::TP_MAX; ++i) PaintPoint(g, i, 55 + 17 * i);
    }

    // Searches the town's stores by address instead of asking place_.store_. Null if none has this
    // address.
    Ref<Store> Plot() const {
        for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
            if (store->address_ == place_.address_) return store;
        return nullptr;
    }
    // How much a generation likes it here: a plot and the survey add up what surrounds them.
    int Popularity(int generation) const {
        // A store's own figures win over the survey, and the survey wins over the building. With
        // the survey off, bare land gives 0.
        if (const Ref<Store> plot = Plot()) return plot->popularGeneration_[generation];
        if (isSurvey_) return place_.popularGeneration_[generation];
        const Ptr<const TownTenantData> tenant = Tenant();
        return tenant ? tenant->popularGeneration_[generation] : 0;
    }
    void PaintGeneration(Graphics& g, int generation, int y) const {
        constexpr int MOST = 10, HEARTS = 5;
        // Keeps the value within what five hearts can show in halves: 7 is three and a half, 14 is
        // drawn as 10, a negative one as 0.
        const int value = std::clamp(Popularity(generation), 0, MOST);
        Icons::Draw_icon(g, 17, y, Icons::ICON_GENERATION, generation);
        const bool hasHearts = !Plot() && !isSurvey_; // halves of them, for a building alone
        const std::string name = LT(GuestData::GENERATION_NAME[static_cast<std::size_t>(generation)]);
        // The name shrinks to fit: it starts at 34 and may take 26 before hearts, which begin at
        // 61, or 60 before a plain number, which ends at 108.
        const int size = Get_strFitLen_fontSize(g, name, Jp() ? 10 : 8, hasHearts ? 26 : 60);
        DrawString_colorAndFontSize(g, name, 34, y + 3, SC_WINDOW_WHITE, size, LEFT);
        if (hasHearts)
            NumberDrawing::Draw_heart(g, 61, y + 4, value, HEARTS, 1, false, true);
        else if (value > 0)
            NumberDrawing::Draw_plusValue(g, 108, y + 4, value, LIGHT_DIGITS, EDGE);
    }

    void PaintPoint(Graphics& g, int point, int y) const {
        constexpr int DIGIT = 8, SIGN = 9, NAME_X = 134, VALUE_END = 198; // the sign stands before the number
        // The number is aligned right, so its left end depends on its digits: 250 has three and
        // starts at 198 - 24 = 174.
        const int value = place_.GetTownPoint()[point], valueX = VALUE_END - DIGIT * NumberDrawing::GetFig(value);
        const Ptr<const TownTenantData> tenant = Tenant();
        // A building that affects its surroundings puts a sign before the number, and the name
        // gives way to it. With 250 the name has 174 - 9 - 134 = 31 pixels, without the sign 40.
        const int effect = tenant ? tenant->effAroundP_[point] : 0, nameEnd = effect != 0 ? valueX - SIGN : valueX;
        if (point == select_) FillBox(g, 115, y, 104, 17, SC_WINDOW_SELECT);
        Icons::Draw_icon(g, 116, y, Icons::ICON_8ELEMENT, point);
        const std::string name = LT(Mayor::ELEMENT_NAME[point]);
        const int size = Get_strFitLen_fontSize(g, name, Jp() ? 10 : 9, nameEnd - NAME_X);
        DrawString_colorAndFontSize(g, name, NAME_X, y + 4, SC_WINDOW_WHITE, size, LEFT);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, VALUE_END, y + 4, 0, EDGE);
        Icons::Draw_icon(g, 201, y + 1, Icons::ICON_RANK, RankOfTownPoint(value));
        // Tells the direction alone, picture 0 for a gain and 1 for a loss, not the amount.
        if (effect != 0)
            WindowDrawing::DrawSeb(g, valueX - SIGN, y + 5, RESCOM_SEB_WINOBJ_TOWN02, RESCOM_IMG_WINOBJ_TOWN02,
                                   effect > 0 ? 0 : 1);
        // The touch area is widened to the sides but not up or down, since the rows follow each
        // other at 17 pixels without a gap.
        GameView::AddTouch(g, GameView::ID_RECT, 114, y, 105, 17, GameView::VALUE_SELECT | point,
                           TouchOption::Create()->Margin(30, 30, 0, 0));
        if (point == select_) DrawFinger(g, 221, y + 9);
    }
};

} // namespace

int RankOfTownPoint(int value) {
    // Must stay in rising order. Seven bounds part the values into eight ranks: 300 lies below
    // 500, the bound at index 3, and gets rank 3; 6000 lies above them all and gets 7.
    static constexpr std::array RANKS = {50, 100, 250, 500, 1000, 2000, 5000};
    return RuleMath::FirstAbove(value, RANKS);
}

Ref<SubForm> MakeTownTileCard(MapchipTown& place) {
    return New<TownTileCard>(place);
}

} // namespace lumistra
