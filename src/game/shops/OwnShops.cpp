// The player's shops: those that he runs and, on a second page, those that managers run alone. At the year's end the latter hand
// over what they have earned.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ListWindow.h"
#include "game/shops/ShopWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string>

namespace lumistra {

namespace {

// Lists shops in rows, three to a window, for two windows that share this base. OwnShops turns
// between the shops in the world's maps and those in the staff's storeLeaveList_, and a decision
// opens a further window for the row. DelegatedSales shows the yearly income of the second kind,
// and a decision there collects it and closes the window. Both call PaintWindow for the frame and
// supply Count and PaintRow for the contents.
class ShopRows : public ListWindow {
protected:
    static constexpr int VISIBLE = 3;

    Rows GetRows() const override { return {17, 78, 201, 38, VISIBLE}; }
    static const std::vector<Staff::StoreLeave>& Delegated() { return UserData::GetInstance().staff.storeLeaveList_; }
    static const Staff::StoreLeave& Delegated(int row) { return Delegated()[row]; }

    void PaintWindow(Graphics& g, std::string_view title) const {
        WindowDrawing::DrawWindow2(g, 238, 197, title);
        WindowDrawing::DrawBox3(g, 12, 72, 222, 194);
        WindowDrawing::DrawVerticalScroll(g, 226, 72, 5, 122, scrollValue_, Count() - 1, VISIBLE);
        PaintRows(g);
    }
    static void PaintFrame(Graphics& g, int belongsTo, int y) {
        OutlineBox(g, 16, y - 1, 202, 38, 0xD4D4D4);
        ClerkColumns::Draw_belongStore(g, 23, y + 12, belongsTo);
    }
    static void PaintName(Graphics& g, const StoreFormData& form, int y) {
        const std::string kind = StoreFormData::TYPENAME[form.typeName_];
        DrawLabel(g, Jp() ? kind + " " + form.name_ : form.name_, 56, y + 4, SC_WINDOW_BLACK, LEFT, 158);
    }
    // Shared by both windows, which differ in label and amount: OwnShops passes what
    // GetStoreLeaveIncome works out, DelegatedSales the plain yearIncome.
    static void PaintDelegated(Graphics& g, const Staff::StoreLeave& shop, const char* label, int amount, int y) {
        PaintFrame(g, Staff::BELONG_LEAVESTORE, y);
        PaintName(g, AppData::GetInstance().tables.storeFormData_[shop.storeForm], y);
        DrawLabel(g, label, 56, y + 20, SC_WINDOW_BLACK, LEFT, 80);
        NumberDrawing::Draw_profit(g, 212, y + 21, amount);
    }
};

class OwnShops : public ShopRows {
    enum { OWN, DELEGATED };
    // The second page exists only while the list of delegated shops has entries; the arrow in the
    // title and the second tab depend on it too.
    int Pages() const { return Delegated().empty() ? 1 : 2; }
    // Depends on page_, so the same row number means another shop after turning the page.
    int Count() const override {
        return static_cast<int>(page_ == OWN ? AppData::GetInstance().world.maps_.size() : Delegated().size());
    }
    // The row is the index in maps_ and is not checked here; Paint tests select_ before it asks
    // for a shop.
    static const Ref<Map>& Shop(int row) { return AppData::GetInstance().world.maps_[row]; }

    // Watches the window that Decide keeps in subForm_. Any answer but 0 leaves the list open.
    bool Follow() override {
        if (Answer(subForm_) != 0) return false;
        Close(); // a shop was given up: nothing may lie over the town, where it goes
        return true;
    }
    void Turn() override { TurnPages(Pages()); }
    void Decide(int row) override {
        if (page_ == OWN)
            Push(MakeShopMenu(Shop(row)));
        else
            Push(subForm_ = MakeDelegatedShop(row));
    }
    void Back() override {
        OpeningHoursData::ForgetNew();
        Close();
    }

    void Paint(Graphics& g) override {
        PaintWindow(g, "自店舗の一覧");
        if (Pages() > 1) Draw_titleBarArrow2(g, 158, 59);
        constexpr std::array TABS = {"ﾒｲﾝ店舗", "お任せ店舗"};
        // Two tabs start at 54 and 121, a single one at 87, which is halfway between them.
        for (int page = 0, x = Pages() > 1 ? 54 : 87; page < Pages(); ++page, x += 67) PaintPageTab(g, x, 50, page, TABS[page]);
        // Keeps an empty list or a missing mark from being used as an index below.
        if (select_ < 0 || select_ >= Count()) return;
        if (page_ == OWN) return PaintCosts(g, *Shop(select_));
        DrawLabel(g, "年間売上", 17, 206, SC_WINDOW_WHITE, LEFT, 100);
        const std::int64_t income = Delegated(select_).yearIncome;
        // The sign only chooses the digits, and the amount is drawn without it: -500 appears as
        // 500 in RED_DIGITS.
        NumberDrawing::Draw_moneyBill(g, income < 0 ? RED_DIGITS : LIGHT_DIGITS, 232, 207, std::abs(income), 0, RIGHT);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        if (page_ == DELEGATED)
            return PaintDelegated(g, Delegated(row), "平均売上", Staff::GetStoreLeaveIncome(Delegated(row)), y);
        const Store& shop = *Shop(row)->store_;
        PaintFrame(g, shop.figures_.number, y);
        PaintName(g, shop.GetStoreFormData(), y);
        constexpr int YEAR = GameConstants::MONTHS_OF_A_YEAR;
        // With twelve months to a year, a shop opened in month 10 is 14 months old in month 24: 14
        // / 12 gives 1 year and 14 % 12 + 1 gives 3 months. In its first month the difference is 0
        // and the row shows one month without any year.
        const int months = GameClock::GetNowMonthNum() - shop.figures_.openedMonth;
        std::string age = LT("創業") + " ";
        if (months >= YEAR) age += Jp() ? LT("<0>年", months / YEAR) : LT("<0>年_2", months / YEAR) + " ";
        DrawLabel(g, age + LT("<0>ヶ月", months % YEAR + 1), 56, y + 20, SC_WINDOW_BLACK, LEFT, 158); // the running one counts
    }
    // What objects and staff take of what the shop can bear.
    static void PaintCosts(Graphics& g, const Map& shop) {
        // The x of a pair is the left edge of its label; the numbers end 105 further right, at 117
        // for the first pair and 230 for the second.
        const auto draw = [&](const char* label, int x, int now, int most) {
            DrawLabel(g, label, x, 206, SC_WINDOW_WHITE, LEFT, 46);
            NumberDrawing::Draw_divValue(g, x + 105, 207, now, most, content::RESCOM_SEB_NUMBER04, RIGHT);
        };
        draw("設置ｺｽﾄ", 12, shop.GetStoreBuildCost(), shop.GetStoreBuildCostMax());
        draw("配属ｺｽﾄ", 125, Workplaces::CostOf(shop), shop.GetStoreClerkCostMax());
    }
};

// Shows the yearly amounts and has them collected on confirmation. Step asks for a decision but
// not for the back key, so the keys offer no way out that skips the collecting.
class DelegatedSales : public ShopRows {
    int Count() const override { return static_cast<int>(Delegated().size()); }
    void SetUp() override {
        select_ = BUTTON; // no row is marked, the keys scroll
        // Without delegated shops the window closes itself, and the sum is set to 0 so that no
        // earlier amount stays behind in leaveStoreSale_.
        if (Count() > 0) return;
        UserData::GetInstance().staff.leaveStoreSale_ = 0;
        Close();
    }
    void Step() override {
        // The second argument is the number of scroll positions: five shops give 5 - 3 + 1 = 3 of
        // them, 0 to 2. Two shops would give 0, which is raised to 1 so that position 0 remains.
        MoveCursor(scrollValue_, std::max(Count() - VISIBLE + 1, 1), Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided()) Decide(select_);
    }
    // The row does not matter: the whole list is handed over at once, and the result is kept in
    // leaveStoreSale_.
    void Decide(int) override {
        UserData& player = UserData::GetInstance();
        player.staff.leaveStoreSale_ = CollectFromDelegated(player.staff.storeLeaveList_);
        Close();
    }

    void Paint(Graphics& g) override {
        PaintWindow(g, "おまかせ店舗の売上");
        constexpr int GAP = 4, BILL = 14, DIGIT = 8;
        const std::string before = LT("合計"), after = LT("の収入がありました");
        // Reserves room for the amount before anything is drawn; four digits take 14 + 8 * 4 = 46.
        const int income = SumUpDelegated(Delegated()), amount = BILL + DIGIT * NumberDrawing::GetFig(std::abs(income));
        const int size = Jp() ? 12 : 10, first = Get_strLen(g, before, size), second = Get_strLen(g, after, size);
        // Centres text, amount and text as one line around 120. With widths of 24, 46 and 100 and
        // two gaps of 4 the line is 178 wide and starts at 120 - 89 = 31.
        const int left = 120 - (first + amount + second + 2 * GAP) / 2;
        DrawString_colorAndFontSize(g, before, left, 55, SC_WINDOW_BLACK, size, LEFT);
        // The amount is placed by the right end of its space, while the texts on both sides are
        // placed by their left edge.
        NumberDrawing::Draw_profit(g, left + first + GAP + amount, 56, income);
        DrawString_colorAndFontSize(g, after, left + first + amount + 2 * GAP, 55, SC_WINDOW_BLACK, size, LEFT);
        DrawOkButton(g, 202);
        TouchAnywhere();
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        PaintDelegated(g, Delegated(row), "売上", Delegated(row).yearIncome, y);
    }
};

} // namespace

MAKE_SCREEN(OwnShops)
MAKE_SCREEN(DelegatedSales)

} // namespace lumistra
