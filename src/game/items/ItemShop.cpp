// The shop for items: four counters, and at each a basket that is paid as a whole.

#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/ThingIcons.h"
#include "game/items/ItemWindows.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/service/TapjoyForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/company/ItemTrade.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace lumistra {

namespace {

// Lets the player go to a counter, fill a basket there and pay or sell it as a whole. The first
// window only chooses the counter. The second lists what ItemTrade offers there and keeps the
// chosen numbers in the items themselves, while prices, limits, totals and the trade come from
// ItemTrade. The button and the soft key both end in Settle, after which the counter stays open
// for more.
class ItemShop : public SubForm {
    static constexpr int COUNTERS = static_cast<int>(ItemData::SHOPTOP_STR.size());

    void SetUp() override {
        const int left = TapjoyForm::IsOffered() ? GameConstants::SOFT_INSTALLBONUS : GameConstants::SOFT_NONE;
        SetSoftLabel(GameConstants::softLabels_[left], GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    }
    void Step() override {
        MoveCursor(select_, COUNTERS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided()) {
            Push(MakeItemCounter(select_));
        } else if (IsBack()) {
            Close();
        } else if (canvas_->CheckKeyPulse(Canvas::KEY_4) || Screens::IsPushSoftLabel(GameConstants::SOFT_INSTALLBONUS)) {
            TapjoyForm::ShowOfferwall();
        }
    }
    void Paint(Graphics& g) override {
        constexpr int FAINT = 102;
        WindowDrawing::DrawWindow2_dialog(g, 211, 144, "ショップを見る");
        WindowDrawing::DrawBox3(g, 25, 79, 213, 192);
        for (int counter = 0, y = 85; counter < COUNTERS; ++counter, y += 25) {
            const auto isOffered = [counter](const ItemData& item) { return ItemTrade{counter}.IsOffered(item); };
            // A single item on offer opens a counter. A closed one is only painted faint and can
            // still be chosen: ItemCounter::SetUp then finds nothing and closes with a message.
            const bool isOpen = std::ranges::any_of(AppData::GetInstance().tables.itemData_, isOffered);
            // The two weights always add up to 255. The mode is popped under the same condition
            // after the label, so that the finger and the next counter are painted normally.
            if (!isOpen) g.PushRenderMode(Graphics::OP_ADD, FAINT, 255 - FAINT);
            Draw_winSelectBox(g, 55, y, 134, isOpen && counter == select_, GameView::VALUE_SELECT, counter);
            DrawLabel(g, ItemData::SHOPTOP_STR[counter], 125, y + 5, SC_WINDOW_WHITE, CENTERED, 116);
            if (!isOpen) g.PopRenderMode();
            if (counter == select_) DrawFinger(g, 190, y + 12);
        }
        TapjoyForm::PaintButton(g, 108, 210);
    }
};

// Its basket lies in the table of items, as ItemTrade tells.
class ItemCounter : public ListWindow {
public:
    explicit ItemCounter(int counter) : trade_{counter} { type_ = TYPE_SHOP_ITEM2; }

private:
    void SetUp() override {
        // Going back does not empty the basket, so numbers from an earlier visit would still lie
        // in the table and be counted here.
        ItemTrade::EmptyBasket();
        for (ItemData& item : AppData::GetInstance().tables.itemData_)
            if (trade_.IsOffered(item)) items_.push_back(&item);
        // The counter's number is added to the first event, so the welcomes have to follow one
        // another in the order of the counters.
        if (!items_.empty()) return apdat_->events.ExecEvent(EventIds::EVENT_SHOP_BUSINESS + trade_.counter); // welcome
        CloseIfEmpty(trade_.IsSelling() ? EventIds::EVENT_SHOP_NONE_SELL : EventIds::EVENT_SHOP_NONE);
    }

    // Rows are as high as the view has room for beside the rest of the window, which grows with them, half of that upwards.
    static constexpr int ROWS = 7, PLAIN_HEIGHT = 16, REST = 116;
    // Kept between 15 and 19. A view 240 high gives (240 - 116) / 7 = 17, while one of 200 would
    // give 12 and is held at 15, so the rows then need more room than the division allows.
    int RowHeight() const { return std::clamp((view_->GetGameHeight() - REST) / ROWS, PLAIN_HEIGHT - 1, PLAIN_HEIGHT + 3); }
    // How much the window grows over rows of 16: rows of 17 make it 7 taller and rows of 19 make
    // it 21 taller. Rows of 15 give 0, so the window never shrinks.
    int Taller() const { return ROWS * std::max(RowHeight() - PLAIN_HEIGHT, 0); }
    // Moves up as the window grows: 29 without growth, 26 when it is 7 taller, 19 when it is 21
    // taller.
    int TitleY() const { return (43 - Taller()) / 2 + 8; }
    Rows GetRows() const override { return {19, 77 - Taller() / 2, 196, RowHeight(), ROWS}; }
    int Count() const override { return static_cast<int>(items_.size()); }
    bool TouchDecides(int) const override { return false; } // the button does
    ItemData& Item(int row) const { return *items_[row]; }

    void Turn() override {
        if (select_ < Count()) {
            // A reference into the table, so each step is in the basket at once and in the total
            // worked out below.
            int& chosen = Item(select_).tempShopUse;
            // The limit is asked for anew at each step, so the number cannot be raised past what
            // the counter allows at that moment. Downwards it stops at 0.
            if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) chosen = std::min(chosen + 1, trade_.MostOf(Item(select_)));
            if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) chosen = std::max(chosen - 1, 0);
        }
        // Keeps the state from the last turn while storing the new one. Only the line's
        // disappearance needs all forms redrawn, because Paint adds the line itself when it
        // appears.
        const bool hadCoinLine = std::exchange(hasCoinLine_, HasCoinLine(trade_.Total()));
        if (hadCoinLine && !hasCoinLine_) FormManager::GetInstance()->DrawAllForms(); // it lies outside the window
        LabelSoftKey();
    }
    void LabelSoftKey() {
        int label = trade_.IsSelling() ? GameConstants::SOFT_SHOP_SELL : GameConstants::SOFT_SHOP_BUY;
        if (ItemTrade::IsBasketEmpty()) label = GameConstants::SOFT_NONE;
        // Turn calls this every time, so without this test everything would be redrawn on each
        // turn.
        if (label == label_) return;
        label_ = label;
        SetSoftLabel(GameConstants::softLabels_[label], GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
        FormManager::GetInstance()->DrawAllForms();
    }

    void Decide(int) override { Settle(); }
    void Back() override { Close(); }
    bool Follow() override { // the soft key that pays
        // label_ is what the key says at present. With an empty basket it says nothing, and then
        // no press is taken here.
        if (label_ == GameConstants::SOFT_NONE || !Screens::IsPushSoftLabel(label_)) return false;
        Settle();
        return true;
    }
    void Settle() {
        // An empty basket is never put through, and when the trade fails there are no thanks.
        // Either way the window stays open with the basket as ItemTrade leaves it.
        if (ItemTrade::IsBasketEmpty() || !trade_.Settle()) return;
        FormManager::GetInstance()->DrawAllForms();
        apdat_->events.ExecEvent(EventIds::EVENT_SHOP_ALWAYS); // thanks
    }

    void Paint(Graphics& g) override {
        // Half of the growth goes upwards, rounded down, and the rest downwards. With 7 more, up
        // is 3, so the box runs from 68 to 197 instead of from 71 to 193.
        const int taller = Taller(), up = taller / 2, button = 200 + up;
        WindowDrawing::DrawWindow2(g, 238, 197 + taller, "");
        WindowDrawing::DrawBox3(g, 12, 71 - up, 222, 193 + taller - up);
        if (select_ < Count()) PaintPrice(g, Item(select_));
        PaintTotal(g);
        // The button lights up only with something in the basket, but the finger below points at
        // it in either case.
        Draw_winSelectBox(g, 78, button, 84, select_ == BUTTON && !ItemTrade::IsBasketEmpty(), GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, trade_.IsSelling() ? "売却する" : "購入する", 120, button + 5, SC_WINDOW_WHITE, CENTERED, 76);
        if (select_ == BUTTON) DrawFinger(g, 163, button + 12);
        WindowDrawing::DrawVerticalScroll(g, 226, 72 - up, 5, 122 + taller, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
    }
    void PaintPrice(Graphics& g, const ItemData& item) const {
        const int title = TitleY(), price = trade_.PriceOf(item);
        DrawLabel(g, "価格：", 8, title, SC_WINDOW_WHITE, LEFT, 34);
        // Selling shows money whatever the item's own currency, which matters only for buying.
        if (trade_.IsSelling() || item.currencyType_ == ItemData::CURRENCYTYPE_MONEY)
            NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, 44, title + 1, price, 0, LEFT);
        else if (item.currencyType_ == ItemData::CURRENCYTYPE_HEART)
            NumberDrawing::Draw_heartNum(g, LIGHT_DIGITS, 44, title + 1, price, 0, LEFT);
        else
            NumberDrawing::Draw_coinNum(g, LIGHT_DIGITS, 44, title + 1, price, 0, LEFT);
        DrawLabel(g, item.explain_, 120, title + 24, SC_WINDOW_BLACK, CENTERED, 224);
    }
    bool TakesHearts() const {
        // The first item speaks for the whole counter. This matters only for an empty basket, when
        // the total itself does not tell the currency.
        return !trade_.IsSelling() && !items_.empty() && items_.front()->currencyType_ == ItemData::CURRENCYTYPE_HEART;
    }
    // Coins on their own take the usual place. 2 coins and no money need no extra line, while 2
    // coins and 100 in money do.
    static bool HasCoinLine(const Cost& total) { return total.coins > 0 && (total.money > 0 || total.hearts > 0); }
    // Money or hearts; coins in the same place, or beside another currency in a line above the window. An empty basket costs 0 of
    // what the counter takes.
    void PaintTotal(Graphics& g) const {
        const Cost total = trade_.Total();
        // Each currency is tested alone, so the digits show which one falls short. A sale costs
        // nothing and counts as payable.
        const auto digits = [this](const Cost& part) { return PriceDigits(trade_.IsSelling() || part.CanPay(), true); };
        constexpr int RIGHT_END = 233, ABOVE = 24;
        const int title = TitleY();
        DrawLabel(g, trade_.IsSelling() ? "合計金額：" : "合計費用：", 112, title, SC_WINDOW_WHITE, LEFT, 48);
        if (HasCoinLine(total)) DrawTitleBar(g, 1, title - ABOVE, 238);
        if (total.coins > 0)
            NumberDrawing::Draw_coinNum(g, digits({.coins = total.coins}), RIGHT_END,
                                        title + 1 - (HasCoinLine(total) ? ABOVE - 4 : 0), total.coins, 0, RIGHT);
        const bool isNothing = total.money == 0 && total.coins == 0 && total.hearts == 0;
        // Coins alone match neither branch, so no 0 of another currency is painted over them. An
        // empty basket gets a 0 in hearts where the counter takes them, and otherwise in money.
        if (total.hearts > 0 || (isNothing && TakesHearts()))
            NumberDrawing::Draw_heartNum(g, digits({.hearts = total.hearts}), RIGHT_END, title + 1, total.hearts, 0, RIGHT);
        else if (total.money > 0 || total.coins == 0)
            NumberDrawing::Draw_moneyBill(g, digits({.money = total.money}), RIGHT_END, title + 1, total.money, 0, RIGHT);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const ItemData& item = Item(row);
        // Everything in the row is placed from its middle, so it stays centred when RowHeight
        // changes with the view.
        const int middle = y + RowHeight() / 2;
        DrawIconOf(g, 24, middle - 8, item);
        DrawLabel(g, item.name_, 42, middle - 6, SC_WINDOW_BLACK, LEFT, 92);
        // What is still left to choose: with a limit of 9 and 2 in the basket, the row shows ×7
        // and then 2.
        DrawLabel(g, LT("×<0>", trade_.MostOf(item) - item.tempShopUse), 167, middle - 6, SC_WINDOW_BLACK, RIGHT);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, item.tempShopUse, 200, middle - 4, 0, RIGHT);
        if (row == select_) DrawSideArrows(g, 174, 209, middle, 10, 3, 3, 3);
    }

    const ItemTrade trade_;
    // Filled once in SetUp and not after a trade, so the rows stay in place while the counter is
    // open.
    std::vector<Ptr<ItemData>> items_;
    bool hasCoinLine_ = false;
    int label_ = GameConstants::SOFT_NONE;
};

} // namespace

Ref<SubForm> MakeItemCounter(int counter) {
    return New<ItemCounter>(counter);
}

MAKE_SCREEN(ItemShop)

} // namespace lumistra
