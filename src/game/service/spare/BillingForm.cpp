/*
 * Runs several shop windows from one class, with type_ choosing what SetUp starts, what Step does
 * and what Paint draws. Requests for the list, a purchase or a support code each have their own
 * work, and Step collects the outcomes before it looks at input. A list goes through
 * UpdateSaleList, which leaves one product of each series, and then through UpdateExShopList,
 * which ties the products to rows of the game's own table. Pressing an unsold row opens a second
 * BillingForm for the purchase. Gifts from a code become tasks of the BillingManager, and the game
 * is saved before UpdateApplyTask is called.
 */
#include "game/service/spare/BillingForm.h"

#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Links.h"
#include "game/map/GameView.h"
#include "game/service/MainPanel.h"
#include "game/service/ZelunService.h"
#include "game/service/store/BillingManager.h"
#include "services/Log.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/tables/BillingData.h"

#include <algorithm>

namespace lumistra {

void BillingForm::SetUp() {
    if (type_ == TYPE_MARKET_NOTES) {
        Lib::OpenNotesPage(ThisRef(this));
        Pop();
    } else if (type_ == TYPE_BILLING_ITEM) {
        // The work gets its own reference to the product, and so does not reach into this form for
        // it.
        buying_.Start([item = item_] { return BillingManager::GetInstance()->LaunchPurchaseFlow(item); });
    } else if (type_ == TYPE_EX_SHOP) {
        SetLabels(GameConstants::SOFT_PASSWORD, GameConstants::SOFT_MODORU);
        listing_.Start([] {
            BillingManager::GetInstance()->UpdateBillingItems(true);
            return true;
        });
    }
}

void BillingForm::Step() {
    TakeOutcomes();
    if (IsWaiting() || !CheckUsable()) return;
    if (type_ == TYPE_EX_SHOP) return StepShop();
    if (IsDecided() || IsBack()) Pop();
}

// Purchases and codes are answered as soon as they end; only the list is held back. A code the
// service does not know shows the service's own text, while other failures open the connection
// window.
void BillingForm::TakeOutcomes() {
    constexpr int REFUSED = ZelunBase::ErrorCode::ERROR_GIFT_NOT_FOUND, SHORTEST_LISTING = 7; // frames, so that nothing flickers
    if (buying_.Take()) Pop(); // the player has been told what went wrong
    if (const auto outcome = asking_.Take()) {
        if (outcome->value)
            TakeGifts(*outcome->value);
        else if (outcome->code == REFUSED)
            Push(outcome->text);
        else
            Push(New<BillingForm>(TYPE_HTTP_CONNECT_ERR));
    }
    // An outcome that comes earlier stays in listing_: one ready at frame 3 is taken at frame 7.
    if (frame_ < SHORTEST_LISTING) return;
    if (const auto outcome = listing_.Take()) {
        if (outcome->value)
            ZelunService::GetInstance().DeliverAgain(); // after a failure it waits for a look into the shop
        else
            Log::Info("the shop's list", outcome->error);
        // Done after a failure as well, with whatever sales the manager holds, so rows_ is rebuilt
        // before the empty shop is explained.
        rows_ = UpdateExShopList(UpdateSaleList(BillingManager::GetInstance()->GetSales()));
        if (!outcome->value) ExplainEmptyShop();
    }
}

// Explains it once in each game, and leaves.
void BillingForm::ExplainEmptyShop() {
    ZelunService& service = ZelunService::GetInstance();
    if (!service.Check(ZelunService::FLAG_BILLING_LIST_ERR))
        for (const char* line : {"というわけで…<br>またお待ちしています。", "本来のステキな商品が陳列されますよ。",
                                 "電波や通信の状態を確認して<br>もう一回お店に来ると…",
                                 "おっと…<br>本部との<co=60,100,200>通信に失敗</co>してしまいました。"})
            formMan_->Push(SubForm::MakeTalkForm2(0, line)); // the last one lies on top
    service.On(ZelunService::FLAG_BILLING_LIST_ERR);
    Pop();
}

// The last line is given first. One that nobody can read costs only itself.
void BillingForm::TakeGifts(const std::vector<std::string>& gifts) {
    BillingManager& store = *BillingManager::GetInstance();
    for (auto gift = gifts.rbegin(); gift != gifts.rend(); ++gift) {
        // Each gift has its own guard, so an exception from one does not stop the loop, and the
        // lines after it are still read.
        Log::ErrorOnFailure("a gift: " + *gift, [&] {
            const Ref<ApplyTask> task = New<ApplyTask>(*gift);
            if (task->Enable()) store.AddApplyTask(task);
        });
    }
    // The order matters: SaveAll throws when the tasks are not safely stored, and UpdateApplyTask
    // is then skipped.
    const bool areSaved = Log::ErrorOnFailure("saving gifts", [&] {
        ZelunService::GetInstance().SaveAll();
        store.UpdateApplyTask(true);
    });
    if (!areSaved) store.SetDue(); // they wait, and are stored with the game
}

void BillingForm::CallPassWord() {
    constexpr int LONGEST = 12;
    const char* question =
        Language::Japanese() ? "サポート専用\nｼｮｯﾌﾟｺｰﾄﾞを入力して下さい" : "Please enter your\nshop support code.";
    const Ref<panel::MainPanel> entry = New<panel::MainPanel>(question, "", LONGEST);
    entry->SetItemName(LT("ｼｮｯﾌﾟｺｰﾄﾞ"));
    // The callback holds references to this form and to the panel, so both last until the answer
    // is there. A cancelled or empty entry sends nothing.
    entry->Show(*canvas_, [this, self = ThisRef(this), entry](const OptText& code) {
        if (code && !code->empty()) asking_.Start([code] { return ZelunBase::ConnectGift(*code); });
    });
}

// --- The list

std::vector<Ref<BillingItem>> BillingForm::UpdateSaleList(const std::vector<Ref<BillingItem>>& sales) {
    std::vector<Ref<BillingItem>> shown;
    // What is not bought yet comes first, and of that the lowest number; of what is bought the highest.
    const auto isBetter = [](const BillingItem& a, const BillingItem& b) {
        if (a.IsPurchased() != b.IsPurchased()) return b.IsPurchased();
        return a.IsPurchased() ? a.GetSeriesNumber() > b.GetSeriesNumber() : a.GetSeriesNumber() < b.GetSeriesNumber();
    };
    for (const Ref<BillingItem>& item : sales) {
        // A product without a series name matches no other and gets a row of its own.
        const auto series = std::ranges::find_if(shown, [&](const Ref<BillingItem>& other) {
            return item->GetSeriesName() && other->GetSeriesName() == item->GetSeriesName();
        });
        if (series == shown.end())
            shown.push_back(item);
        else if (isBetter(*item, **series))
            *series = item;
    }
    return shown;
}

namespace {

// Writes into the shared table: each row gets its product from these sales, or null if it is not
// among them. A later call replaces all of these links, so rows collected earlier then point to
// other products or to none.
void FindProducts(const std::vector<Ref<BillingItem>>& sales) {
    for (BillingData& row : AppData::GetInstance().tables.billingData_) {
        const auto item = std::ranges::find_if(sales, [&](const auto& each) { return row.CheckProduct(each->GetProductId()); });
        row.item_ = item == sales.end() ? nullptr : *item;
    }
}
// Either the row or the shop's product may know of the purchase. Unless the row itself is marked
// as bought, item_ must be set; UpdateExShopList sees to that by taking only rows with a product.
bool IsSold(Ptr<const BillingData> row) {
    return row->IsPurchased() || row->item_->IsPurchased();
}

} // namespace

std::vector<Ptr<BillingData>> BillingForm::UpdateExShopList(const std::vector<Ref<BillingItem>>& sales) {
    FindProducts(sales);
    std::vector<Ptr<BillingData>> rows;
    for (BillingData& row : AppData::GetInstance().tables.billingData_)
        if (row.item_) rows.push_back(&row);
    // False sorts before true, which puts unsold rows first; being stable, the sort keeps the
    // table's order within both halves.
    std::ranges::stable_sort(rows, {}, &IsSold);
    return rows;
}
bool BillingForm::SearchNewMark() {
    FindProducts(BillingManager::GetInstance()->GetSales());
    return false;
}

void BillingForm::StepShop() {
    MoveCursor(static_cast<int>(rows_.size()));
    // Keeps the cursor within the four visible rows. With the cursor on row 5 the first row may be
    // 2 to 5, so a scroll_ of 0 becomes 2. A negative cursor gives an upper limit of 0, which
    // keeps the limits in order.
    scroll_ = std::clamp(scroll_, select_ - VISIBLE_ROWS + 1, std::max(select_, 0));
    if (IsBack()) {
        Pop();
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_PASSWORD)) {
        CallPassWord();
    } else if (IsDecided() && select_ < static_cast<int>(rows_.size())) {
        // The bound was checked above because an empty shop has no row for the cursor to point to.
        const Ptr<const BillingData> row = rows_[select_];
        if (!IsSold(row)) Push(New<BillingForm>(TYPE_BILLING_ITEM, row->item_));
    }
}

// The scroll bar asks for the first row that shows.
int BillingForm::GetTouchValue(int type, int index) {
    return GameView::KindOf(type) == GameView::VALUE_SCROLL ? scroll_ : ServiceForm::GetTouchValue(type, index);
}
void BillingForm::SetTouchValue(int type, int value) {
    if (GameView::KindOf(type) != GameView::VALUE_SCROLL) return ServiceForm::SetTouchValue(type, value);
    // Taken as it is; the next StepShop fits it to the cursor and the limits.
    scroll_ = value;
}

// --- The picture

void BillingForm::Paint(Graphics& g) {
    if (type_ == TYPE_EX_SHOP) return PaintShop(g);
    if (type_ != TYPE_HTTP_CONNECT_ERR) return;
    constexpr int WIDTH = 211, TOP = 79, BOTTOM = 184, TEXT_LEFT = 35, TEXT_WIDTH = 170, INSET = 8, LINE_SPACE = 6;
    WindowTools::DrawDialog(g, WIDTH, TOP, BOTTOM);
    DrawText(g, "通信を許可し電波を確認して再起動してください。\n通信OFFの場合は一部の機能がご利用頂けない場合がございます。",
             TEXT_LEFT, TOP + INSET, TEXT_WIDTH, 92, WindowTools::SC_WINDOW_BLACK, LINE_SPACE);
    WindowTools::TouchAnywhere();
}

void BillingForm::PaintShop(Graphics& g) {
    constexpr int PITCH = 41, HEIGHT = 38, INSET = 8, FIRST_LINE = 5, SECOND_LINE = 21, NAME_WIDTH = 116, PRICE_WIDTH = 62;
    constexpr int LEFT = ROW_LEFT + INSET, RIGHT = ROW_LEFT + ROW_WIDTH - INSET;
    const int top = PaintWindow(g, "ショップ", VISIBLE_ROWS * PITCH);
    const int last = static_cast<int>(rows_.size()) - 1;
    // last is an index: four rows give 3 and no bar, five give 4 and a bar.
    const bool isScrolled = last >= VISIBLE_ROWS;
    if (isScrolled) WindowDrawing::DrawVerticalScroll(g, 224, top, 3, VISIBLE_ROWS * PITCH, scroll_, last, VISIBLE_ROWS);
    // Only rows in view are drawn, and number, not row, is handed to PaintRow, so that touches and
    // the cursor refer to the place in rows_.
    for (int row = 0; row < VISIBLE_ROWS && scroll_ + row < static_cast<int>(rows_.size()); ++row) {
        const int number = scroll_ + row, y = top + row * PITCH;
        const BillingData& product = *rows_[number];
        const bool isSold = IsSold(&product);
        const int color = isSold ? WindowTools::SC_WINDOW_GRAY : WindowTools::SC_WINDOW_BLACK;
        PaintRow(g, number, y, HEIGHT, isScrolled);
        WindowTools::DrawLabel(g, LT(product.name_), LEFT, y + FIRST_LINE, color, WindowTools::LEFT, NAME_WIDTH);
        WindowTools::DrawLabel(g, LT(product.explain_), LEFT, y + SECOND_LINE, color, WindowTools::LEFT, RIGHT - LEFT);
        WindowTools::DrawLabel(g, isSold ? LT("購入済み") : product.item_->GetPrice(), RIGHT, y + FIRST_LINE,
                               isSold ? color : WindowTools::SC_WINDOW_BLUE, WindowTools::RIGHT, PRICE_WIDTH);
    }
}

} // namespace lumistra
