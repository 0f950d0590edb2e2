// Items are loaded into carts for the training of somebody, or of a thing to wear. They are used up once the training begins.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/staff/CartPusher.h"
#include "game/staff/StaffWindows.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

// Lets the player load strengthening items into a row of carts and hands the finished plan to the
// question window. The inherited training_ holds the loads; rows, head and lanes read their
// numbers from it, while Decide changes it through Load and TakeNextCart or sends it on through
// Start. Follow advances the counters behind the animations and picks up the answer of the window
// that Start has pushed. An answer of 0 starts everything over with Begin, and with another one
// the loads stay as they are.
class TrainingCarts : public ListWindow, public TrainingPlan {
public:
    // training_ is empty here; Begin builds the real one from the clerk and the level of what is
    // trained.
    TrainingCarts(const Ref<GuestData>& clerk, const Ptr<ItemData>& gear) : TrainingPlan{clerk, gear, {}} {
        type_ = gear ? TYPE_ITEM_PUP_ITEM_NEWVER : TYPE_CLERK_PUP_ITEM;
    }

private:
    static constexpr int PRAISE = 19, COUNTS = 50, CART_MOVES = 8; // frames

    int Level() const { return gear_ ? gear_->lv_ : clerk_->lv_; }

    void SetUp() override {
        if (Begin()) return;
        Refuse(EventIds::EVENT_ITEM0_STRENGTH);
        Close();
    }
    // False: there is nothing to train with.
    bool Begin() {
        // Begin also runs after a training has been held. By then items may be used up and the
        // list shorter, so an old selection could lie beyond its end.
        select_ = scrollValue_ = 0;
        training_ = Training(clerk_, Level());
        shownBonus_ = Training::NO_BONUS;
        items_.clear();
        // The rows point at the table's own entries, and an item of which none is left gets no
        // row.
        for (ItemData& item : AppData::GetInstance().tables.itemData_)
            if (item.type_ == ItemData::TYPE_STRENGTHEN && item.haveNum_ > 0) items_.push_back(&item);
        return !items_.empty();
    }

    // --- Higher screens have higher rows. What lies above the rows counts from the top, the carts below from the bottom.
    static constexpr int ROWS = 6, LEAST_HEIGHT = 237, PLAIN_ROW = 16;
    // The result stays between 15 and 18. A view of 244 gives 15, one of 256 gives 15 + 12 / 6 =
    // 17, and from 262 on it is 18. Lower views would make the term negative, which the clamp
    // catches.
    int RowHeight() const {
        constexpr int LEAST = 15, MOST = 18, PLAIN_VIEW = 244; // the height at which they begin to grow
        return std::clamp(LEAST + (view_->GetGameHeight() - PLAIN_VIEW) / ROWS, LEAST, MOST);
    }
    // Rows of 15 or 16 give 0, rows of 17 give 6 and rows of 18 give 12.
    int Growth() const { return ROWS * std::max(RowHeight() - PLAIN_ROW, 0); } // of the window; lower rows leave it as it is
    // Centres the window on a height of 240, so the top becomes negative when the window outgrows
    // it: 1 without growth, but -4 with a growth of 12.
    int Top() const { return (240 - LEAST_HEIGHT - Growth()) / 2; }
    int Bottom() const { return Top() + LEAST_HEIGHT + Growth() + 4; } // DrawWindow2 paints windows 4 lower

    // --- Rows: the items, "next cart", "begin"
    Rows GetRows() const override { return {19, Top() + 56, 196, RowHeight(), ROWS}; }
    int Count() const override { return static_cast<int>(items_.size()) + 2; }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    // Both ends are checked because select_ is passed in too, and that can also be BUTTON.
    bool IsItem(int row) const { return row >= 0 && row < static_cast<int>(items_.size()); }
    bool IsNextCart(int row) const { return row == static_cast<int>(items_.size()); }

    bool Follow() override {
        // The counters go first, as CountBonus works out the time that is left from sinceLoad_.
        // Load sets it to 0, so the first count after a load has 49 frames left.
        ++sinceLoad_;
        ++sinceCart_;
        CountBonus();
        pusher_.Step(training_);
        if (const auto answer = Answer(subForm_)) {
            // TrainingQuestion answers 0 after it has been paid and 1 when the player backs out.
            if (*answer == 0 && !Begin()) Close(); // a training has been held; there may be items for another one
            return true;
        }
        if (!Screens::IsPushSoftLabel(GameConstants::SOFT_CLOSE)) return false;
        Close();
        return true;
    }
    // The bonus that is shown runs to the new one.
    void CountBonus() {
        // Dividing the rest by the remaining time spreads the change and ends it exactly. A rest
        // of 30 with 49 frames left goes by 1 and is done after 30 frames. A rest of 120 begins
        // with steps of 2, and the last frame, with a time of 1, takes all that remains. A time
        // below 1 stops before the division.
        const int rest = training_.Bonus() - shownBonus_, time = COUNTS - sinceLoad_;
        if (rest == 0 || time < 1) return;
        int step = rest / time;
        if (step == 0) step = rest > 0 ? 1 : -1;
        shownBonus_ += step;
    }
    void Back() override {
        // StepBack undoes the latest step of loading; once there is nothing to undo, going back
        // closes the window. The close key in Follow closes it at once, whatever is loaded.
        if (!training_.StepBack()) return Close();
        // The shown bonus jumps, because sinceLoad_ is not reset here and CountBonus may have no
        // time left to catch up.
        shownBonus_ = training_.Bonus();
    }
    void Decide(int row) override {
        // Whatever is neither an item nor the row after the items begins the training, which
        // covers the last row as well as BUTTON.
        if (IsItem(row))
            Load(*items_[row]);
        else if (IsNextCart(row))
            TakeNextCart();
        else
            Start();
    }
    void Load(ItemData& item) {
        // A size that the cart does not take gets a message, while an item that is completely
        // loaded is passed over in silence.
        if (!training_.Admits(item.clerkPupType_)) return Refuse(EventIds::EVENT_PUP_ITEMSIZENOTFIT);
        if (training_.LeftOf(item) == 0) return;
        // Has to be read before Add changes the combo, since SoundOf tells a broken combo from a
        // load that had none before it.
        const bool hadCombo = training_.Combo() > 0;
        training_.Add(item);
        AppData::GetInstance().sound.PlaySe(SoundOf(training_.Combo(), hadCombo));
        sinceLoad_ = 0;
    }
    static int SoundOf(int combo, bool hadCombo) { // a scale of six tones, and a flourish above it
        constexpr int TONES = 6;
        if (combo > TONES) return GameConstants::RESSOUND_SND_SE_KIRAN2;
        // The six tones need consecutive ids. A combo of 1 plays the first, 6 plays the first id +
        // 5, and 7 or more gets the flourish.
        if (combo > 0) return GameConstants::RESSOUND_SND_SE_STORY_REGI1 + combo - 1;
        return hadCombo ? GameConstants::RESSOUND_SND_SE_MISS : GameConstants::RESSOUND_SND_06DECIDE;
    }
    void TakeNextCart() {
        if (training_.Cart() == Training::CARTS - 1) return;
        if (training_.IsCartEmpty()) return Refuse(EventIds::EVENT_NOT_PUP_CHANGECART);
        // The old cart's number is kept to compare what both carts admit. Sizes that only the new
        // cart takes get fireworks over their lanes.
        const int before = training_.Cart();
        training_.NextCart();
        sinceCart_ = 0;
        for (int kind = 0; kind < static_cast<int>(CartPusher::LANES.size()); ++kind) {
            if (Training::Admits(before, kind) || !training_.Admits(kind)) continue;
            AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
            AddEffectAnime(MapEffects::EFID_SUB_FIREWORKS, CartPusher::LANES[kind], Bottom() - 73, 0, 0);
        }
        AddEffectAnime(MapEffects::EFID_SUB_DROPITEM, pusher_.CartX(), Bottom() - 42, 0, 0);
    }
    void Start() {
        // The order matters: with something loaded, an empty cart can be given up, and only then
        // is the cost the one that the money is checked against.
        if (training_.Loads().empty()) return Refuse(EventIds::EVENT_PUP_ITEM_NONE);
        if (training_.IsCartEmpty()) training_.StepBack(); // nobody pays for a cart that stays empty
        if (!AppData::GetInstance().save.ChPayMoney(training_.Cost())) return Refuse(EventIds::EVENT_NONE_MONEY);
        // Payment is left to the question window, which works on its own copy of the plan. It is
        // kept in subForm_ so that Follow can read its answer.
        Push(subForm_ = MakeTrainingQuestion(*this)); // only the plan
    }

    // --- Picture
    void Paint(Graphics& g) override {
        const int top = Top(), more = Growth(), bottom = Bottom();
        WindowDrawing::DrawWindow2(g, 238, LEAST_HEIGHT + more, "");
        WindowDrawing::DrawBox3(g, 12, top + 50, 222, top + more + 156);
        WindowDrawing::DrawVerticalScroll(g, 226, top + 51, 5, more + 106, scrollValue_, Count() - 1, ROWS);
        PaintHead(g, top);
        PaintRows(g); // the combo of the first one reaches into the head
        pusher_.Paint(g, training_, clerk_, bottom, frame_);
        PaintLanes(g, bottom - 78);
        pusher_.PaintWords(g, bottom);
        const bool canStart = select_ == BUTTON && !training_.Loads().empty();
        // The button stays within both the window and the screen. At a height of 240 the screen
        // ends at 240 before the window at 242, so it lies at 217; at 262 the window ends first,
        // at 249, and it lies at 226.
        const int screenEnd = (240 + view_->GetGameHeight()) / 2, button = std::min(bottom, screenEnd) - 23;
        Draw_winSelectBox(g, 78, button, 84, canStart, GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, "パワーアップ", 120, button + 6, SC_WINDOW_WHITE, CENTERED, 76);
        if (select_ == BUTTON) DrawFinger(g, 163, button + 11);
    }
    void PaintHead(Graphics& g, int top) const {
        const int line = top + 8, size = Jp() ? 12 : 10;
        DrawString_colorAndFontSize(g, "総EXP:", Jp() ? 156 : 144, line, SC_WINDOW_WHITE, size, LEFT);
        DrawString_colorAndFontSize(g, LT("+<0>", training_.Experience()), 234, line, SC_WINDOW_WHITE, size, RIGHT);
        // Both are checked so that the number stays visible while it is still counting back to
        // NO_BONUS.
        if (training_.Bonus() != Training::NO_BONUS || shownBonus_ != Training::NO_BONUS) PaintBonus(g, top);
        PaintCarts(g, top);
        DrawPanel(g, 17, top + 29, 65, 19, 0xB76D07, 0x984600);
        DrawLabel(g, ItemData::ITEMTOP_STR[ItemData::TYPE_STRENGTHEN], 50, top + 33, SC_WINDOW_WHITE, CENTERED, 60);
        DrawLabel(g, "合計:", 93, top + 34, SC_WINDOW_BLACK, LEFT, 34);
        PaintPrice(g, 215, top + 35, training_.Cost(), training_.Cost());
    }
    // It stands above the window, where the clock may lie, so it has a ground of its own.
    void PaintBonus(Graphics& g, int top) const {
        constexpr int DIGIT = 8, SIGN = 10, HEIGHT = 11;
        const int bounce = sinceLoad_ < PRAISE && training_.Combo() > 0 ? 2 * StepOf(sinceLoad_, 2, 3) : 0;
        // The upper edge is 0 at a height of 240 and -11 at 262. At 240 the bonus would begin at 1
        // - 4 = -3 and is pushed down to 0.
        const int edge = (240 - view_->GetGameHeight()) / 2; // of the screen
        const int y = std::max(top - 4 - bounce, edge), width = DIGIT * NumberDrawing::GetFig(shownBonus_) + SIGN;
        g.FillRect(234 - width, y - 1, width + 2, HEIGHT, BROWN);
        NumberDrawing::Draw_parsent(g, 235, y, shownBonus_, LIGHT_DIGITS, RIGHT);
    }
    // The size of what lies on top, since the next item should be smaller, and all carts, the newest first.
    void PaintCarts(Graphics& g, int top) const {
        constexpr int FIRST = 54, STEP = 15, FROM_OUTSIDE = -47;
        DrawString_colorAndFontSize(g, "TOP", 9, top + 8 + !Jp(), SC_WINDOW_WHITE, 9, LEFT);
        // The check also protects back(), which needs at least one load.
        if (!training_.IsCartEmpty()) PaintSize(g, *training_.Loads().back().item, 28, top + 7);
        // Cuts off the new cart while it slides in from beyond the window's left side.
        g.ClipRect(2, 0, 236, 40);
        for (int cart = 0; cart <= training_.Cart(); ++cart) {
            // The newest cart rests at 54 and older ones at 69, 84 and so on. When a cart is
            // taken, it starts at 54 - 47 = 7, and the one before it at 69 - 15 = 54, just where
            // it stood.
            const int from = cart == training_.Cart() ? FROM_OUTSIDE : -STEP;
            const int x = FIRST + STEP * (training_.Cart() - cart) + RuleMath::RateConvert(sinceCart_, 0, CART_MOVES, from, 0);
            const auto inCart = std::ranges::count(training_.Loads(), cart, &Training::Load::cart);
            WindowDrawing::DrawComSeb(g, x, top + 23, content::RESCOM_SEB_HO_CART + cart, 2);
            if (inCart > 0) NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, inCart, x + 8, top + 16, 0, RIGHT);
        }
        g.PopClip();
    }
    static void PaintSize(Graphics& g, const ItemData& item, int x, int y) {
        Icons::Draw_icon(g, x, y, Icons::ICON_SIZE, ItemData::ICON_SIZE[item.clerkPupType_]);
    }
    // In red if the player cannot pay the sum, of which the price is a part.
    static void PaintPrice(Graphics& g, int right, int y, std::int64_t price, std::int64_t sum) {
        // With 700 in hand and loads for 500, a next cart for 300 is shown in red: the 300 alone
        // could be paid, but not the 800 together.
        const bool canPay = AppData::GetInstance().save.ChPayMoney(sum);
        NumberDrawing::Draw_moneyBill(g, PriceDigits(canPay), right, y, price, 1, RIGHT);
    }

    void PaintRow(Graphics& g, int row, int rowY) const override {
        constexpr int SMALL = 10;
        const int y = rowY + (RowHeight() - PLAIN_ROW) / 2;
        if (IsItem(row)) return PaintItemRow(g, *items_[row], row, y);
        if (!IsNextCart(row)) return DrawString_colorAndFontSize(g, "ﾊﾟﾜｰｱｯﾌﾟへ", 43, y + 2, SC_WINDOW_BLACK, SMALL, LEFT);
        const int next = training_.Cart() + 1;
        const bool isLast = next == Training::CARTS;
        // Gray stands for a cart that TakeNextCart would refuse because the present one is empty.
        // After the last cart the row says MAX instead and stays black.
        const int color = training_.IsCartEmpty() && !isLast ? SC_WINDOW_GRAY : SC_WINDOW_BLACK;
        g.ClipRect(23, y, 16, 16);
        WindowDrawing::DrawComSeb(g, 31, y + 15, content::RESCOM_SEB_HO_CART + std::min(next, Training::CARTS - 1), 1);
        g.PopClip();
        DrawString_colorAndFontSize(g, "次のｶｰﾄへ", 43, y + 2, color, SMALL, LEFT);
        // Has to return before the tables of costs and rates are read, as next is then one beyond
        // the last cart.
        if (isLast) return DrawLabel(g, "MAX", 213, y + 2, SC_WINDOW_BLACK, RIGHT);
        const std::int64_t price = ItemData::PUP_CART_COST[next];
        DrawLabel(g, LT("EXP×<0>", ItemData::PUP_CART_EXPRATE[next]), 106, y + 2, color, LEFT, 33);
        PaintPrice(g, 213, y + 3, price, training_.Cost() + price);
    }
    void PaintItemRow(Graphics& g, const ItemData& item, int row, int y) const {
        const int left = training_.LeftOf(item);
        // The same two conditions as in Load, so a gray row is one that cannot be loaded.
        const bool fits = training_.Admits(item.clerkPupType_) && left > 0;
        const int color = fits ? SC_WINDOW_BLACK : SC_WINDOW_GRAY;
        if (fits) {
            constexpr int SPARKLES = 12, STEP = 3;
            const int evaluation = training_.Evaluate(item);
            PaintSign(g, Icons::ICON_SIGN, evaluation, 25, y + 1);
            // Sparkles run for 12 frames after a load, with pictures 0 to 3 for three frames each.
            if (evaluation >= ItemData::CLERKPUPITEM_EVA_GOOD && sinceLoad_ < SPARKLES)
                WindowDrawing::DrawEffectSeb(g, 32, y + 17, content::RESEFFECT_SEB_EFF_SPARKLE, sinceLoad_ / STEP);
        }
        PaintSize(g, item, 41, y + 1);
        Icons::Draw_icon(g, 58, y, Icons::ICON_ITEM02, item.icon_);
        DrawLabel(g, item.name_, 77, y + 2, color, LEFT, 84);
        DrawLabel(g, LT("×<0>", left), 189, y + 2, color, RIGHT);
        // A negative rank means that the item has none, and it could not index the table either.
        if (item.rankItem_ >= 0)
            Icons::Draw_icon(g, 201, y + 1, Icons::ICON_RANK, ItemData::ITEMRANK_TO_RANKDRAWFRAME[item.rankItem_]);
        // The bubble needs a combo of at least 2 and climbs 4 pixels in the first 4 frames, from y
        // - 17 to y - 21.
        if (row == select_ && sinceLoad_ < PRAISE && training_.Combo() > 1)
            NumberDrawing::Draw_fukidashi(g, LT("<0>ｺﾝﾎﾞ!", training_.Combo()), Jp() ? 31 : 37, y - 17 - std::min(sinceLoad_, 4),
                                          SC_WINDOW_BLUE);
    }
    static void PaintSign(Graphics& g, int family, int evaluation, int x, int y) {
        const int icon = ItemData::CLERKUPITEM_ICON[evaluation];
        // Some evaluations have a negative icon, which stands for no sign at all.
        if (icon >= 0) Icons::Draw_icon(g, x, y, family, icon);
    }

    // Which sizes the cart takes, and how well each would follow.
    void PaintLanes(Graphics& g, int y) const {
        for (int kind = 0; kind < static_cast<int>(CartPusher::LANES.size()); ++kind) {
            if (!training_.Admits(kind)) continue;
            const int x = CartPusher::LANES[kind];
            Icons::Draw_icon(g, x - 7, y, Icons::ICON_SIZE, ItemData::ICON_SIZE[kind]);
            PaintSign(g, Icons::ICON_SIGN01, training_.EvaluateSize(kind), x + 3, y + 7);
        }
        // On the "next cart" row or the button there is no item whose lane an arrow could point
        // at.
        if (!IsItem(select_)) return;
        const ItemData& item = *items_[select_];
        if (training_.Admits(item.clerkPupType_))
            WindowDrawing::DrawComSeb(g, CartPusher::LANES[item.clerkPupType_], y - 1, content::RESCOM_SEB_ARROW04, 3);
    }

    std::vector<Ptr<ItemData>> items_;
    // Both begin at their ends, so nothing moves or counts when the window opens.
    int sinceLoad_ = COUNTS, sinceCart_ = CART_MOVES; // frames
    int shownBonus_ = Training::NO_BONUS;
    CartPusher pusher_;
};

} // namespace

Ref<SubForm> MakeTrainingCarts(const Ref<GuestData>& clerk, const Ptr<ItemData>& gear) {
    return New<TrainingCarts>(clerk, gear);
}

} // namespace lumistra
