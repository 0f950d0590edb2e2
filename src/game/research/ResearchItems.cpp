// With which items goods are researched: up to three, each for some hearts. Hearts and items are taken when the player agrees,
// and the research begins.

#include "ContentIds.h"
#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/notice/ViewChange.h"
#include "game/research/ResearchTools.h"
#include "game/research/ResearchWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Whether the player agrees to the cost.
class ResearchQuestion : public SubForm, public ResearchPlan {
public:
    // Takes a copy of the plan, so the cost and items shown are those at the moment of asking.
    explicit ResearchQuestion(const ResearchPlan& plan) : ResearchPlan(plan) { type_ = TYPE_RESEARCH_START_CONFIRM; }

private:
    void Step() override {
        // select_ is both the cursor and the answer: 0 is yes, 1 is no. ResearchItems::Follow
        // relies on 0 meaning agreement, and the back key closes with 1, the same as no.
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided())
            Close(select_);
        else if (IsBack())
            Close(1);
    }
    void Paint(Graphics& g) override {
        DrawDialog(g, 211, 79, 160);
        Draw_event02Back(g, 28, 82, 28, 38, 183, 42);
        DrawPerson(g, 120, 112, researcher_, {.count = frame_});
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_RESEARCH_DESK, 105, 100);
        DrawLabel(g, "費用", 44, 128, SC_WINDOW_BLUE, LEFT, 27);
        // Worked out by the same function as GetCost in the items window, so the hearts shown here
        // match the amount that Begin charges for the same items.
        NumberDrawing::Draw_heartNum(g, DARK_DIGITS, 72, 128, Research::HeartsFor(chosen_), 3, LEFT);
        DrawLabel(g, "ｱｲﾃﾑ", Jp() ? 126 : 123, 128, SC_WINDOW_BLUE, LEFT, 28);
        ResearchTools::DrawItems(g, *form_, chosen_, 154, 126);
        DrawLabel(g, "研究を始めます", 128, 143, SC_WINDOW_BLACK, CENTERED, 165);
        DrawTwoButtons(g, 166, select_, "はい", "いいえ");
    }
};

// Collects the items in chosen_, in the order in which they were added; one item may occur there
// several times. Cost, counts and marks are derived from that list, and the stock stays untouched
// until Begin has taken the payment.
class ResearchItems : public ListWindow, public ResearchPlan {
public:
    explicit ResearchItems(const ResearchPlan& plan) : ResearchPlan(plan) { type_ = TYPE_RESEARCH_GOODS_ITEM; }

private:
    // Points into the item table and is filled once by SetUp. A row number is an index into this
    // list, whereas BUTTON is no row and must not be passed to Item.
    std::vector<Ptr<ItemData>> held_; // the rows

    void SetUp() override {
        for (ItemData& item : AppData::GetInstance().tables.itemData_)
            if (item.type_ == ItemData::TYPE_STRENGTHEN && item.haveNum_ > 0) held_.push_back(&item);
        // Without a strengthening item in stock there is nothing to choose, so this has to follow
        // the loop that fills the rows.
        CloseIfEmpty(EventIds::EVENT_ITEM0_STRENGTH);
    }

    int Count() const override { return static_cast<int>(held_.size()); }
    Rows GetRows() const override { return {19, 67, 196, 19, 7}; }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    Ptr<ItemData> Item(int row) const { return held_[row]; }
    // Since choosing doesn't lower the stock, this count is what tells how many units of an item
    // are already spoken for.
    int ChosenOf(Ptr<ItemData> item) const { return static_cast<int>(std::ranges::count(chosen_, item)); }

    bool Add(Ptr<ItemData> item) {
        // Two limits apply: the total number of items, and the units held of this one. With two
        // units held and both chosen, a third is refused even if a place is free. The result tells
        // Decide whether anything was added.
        if (static_cast<int>(chosen_.size()) >= Research::RESEARCH_ITEMS || ChosenOf(item) >= item->haveNum_) return false;
        chosen_.push_back(item);
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
        return true;
    }
    // Of several like ones the last that was added.
    void TakeBack(Ptr<ItemData> item) {
        // Searching backwards finds the latest one. The base of a reverse iterator lies one
        // element further on, hence std::next: with A, B, A and A to take back, the search stops
        // at index 2, the step leads to index 1, whose base is index 2 again, and A, B remain.
        const auto last = std::ranges::find(chosen_.rbegin(), chosen_.rend(), item);
        if (last != chosen_.rend()) chosen_.erase(std::next(last).base());
    }

    // Begins when the question is answered with yes, and asks it when the start key is pressed; that needs an item.
    bool Follow() override {
        // The answer is dealt with before the keys. If the payment fails, Begin returns false and
        // the window carries on as usual with the items still chosen.
        const bool hasAgreed = Answer(subForm_) == 0;
        if (hasAgreed && Begin()) return true;
        const bool canStart = !chosen_.empty();
        // Set anew on each call, so that the start label appears with the first item and
        // disappears when the last one is taken back.
        SetSoftLabel(GameConstants::softLabels_[canStart ? GameConstants::SOFT_START : GameConstants::SOFT_NONE],
                     GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
        if (!canStart || !Screens::IsPushSoftLabel(GameConstants::SOFT_START)) return false;
        Ask();
        return true;
    }
    void Turn() override {
        // On the button there is no item under the cursor, and select_ would not be a valid index
        // into held_.
        if (select_ == BUTTON) return;
        if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT))
            TakeBack(Item(select_));
        else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT))
            Add(Item(select_));
    }
    void Decide(int row) override {
        // On a row, a successful Add ends the matter. If it fails because three are chosen or no
        // unit is left, the same press leads to the question. With one unit held, the first press
        // adds it and the second asks.
        if (row != BUTTON && Add(Item(row))) return; // when no more fits, deciding goes on
        if (chosen_.empty())
            Push("アイテムを設定して下さい");
        else
            Ask();
    }
    void Back() override {
        // Each press undoes the latest addition, whichever row the cursor is on, and only an empty
        // choice closes the window. With three items chosen it takes a fourth press to leave.
        if (chosen_.empty()) return Close();
        chosen_.pop_back();
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
    }

    // Computed from chosen_ on each call and not stored, so the display, the check before asking
    // and the payment can't drift apart.
    Cost GetCost() const { return {.hearts = Research::HeartsFor(chosen_)}; }
    void Ask() {
        // Checked before the question, so that the player isn't asked to agree to a cost that
        // can't be met. Begin still heeds the result of the payment itself.
        if (!GetCost().CanPay()) return Refuse(EventIds::EVENT_NONE_HEART);
        // Kept in subForm_ so that Follow can read its answer later.
        Push(subForm_ = MakeResearchQuestion(*this));
    }
    bool Begin() {
        // The payment comes first: if it fails, no item has been taken and no research registered.
        if (!GetCost().Pay(Purse::RECORD_ID_ELSE)) return false;
        // A fixed number of places, as the registration expects. Add never lets chosen_ grow
        // beyond RESEARCH_ITEMS, which keeps the index below in range.
        std::array<Ptr<ItemData>, Research::RESEARCH_ITEMS> items;
        for (std::size_t i = 0; i < chosen_.size(); ++i) {
            items[i] = chosen_[i];
            // Runs once for each entry, so an item chosen twice is taken twice.
            chosen_[i]->SubItem();
        }
        // Registered before the window closes, while the plan that this window owns still exists.
        UserData::GetInstance().research.Regist_research(researcher_, *form_, items, *goods_);
        Push(MakeChangeToFloor());
        Close();
        return true;
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 218, "");
        WindowDrawing::DrawBox3(g, 12, 61, 222, 204);
        DrawLabel(g, "費用：", 6, 19, SC_WINDOW_WHITE, LEFT, 40);
        const int hearts = UserData::GetInstance().purse.researchPoint_[Purse::RP_HEART];
        // Cost and hearts held read as a fraction: the cost ends at 72, the slash follows at 73
        // and the hearts held start at 81. The style of the cost digits depends on whether it can
        // be paid.
        NumberDrawing::Draw_heartNum(g, PriceDigits(GetCost().CanPay(), true), 72, 20, GetCost().hearts, 0, RIGHT);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, "D", 73, 20); // a slash
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, hearts, 81, 20);
        ResearchTools::DrawItems(g, *form_, chosen_, 181, 17);
        PaintTab(g, 17, 40, ItemData::ITEMTOP_STR[ItemData::TYPE_STRENGTHEN]);
        ResearchTools::DrawGoodsLine(g, *goods_);
        WindowDrawing::DrawVerticalScroll(g, 226, 62, 5, 143, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // The button lights up only when something is chosen, since deciding on it with an empty
        // choice brings just a message.
        Draw_winSelectBox(g, 78, 210, 84, select_ == BUTTON && !chosen_.empty(), GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, "開始する", 120, 216, SC_WINDOW_WHITE, CENTERED, 78);
        if (select_ == BUTTON) DrawFinger(g, 163, 221);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const Ptr<ItemData> item = Item(row);
        // The current choice counts as used before, so the mark tells what one more unit would do:
        // it drops as soon as the first unit of that item is chosen.
        ResearchTools::DrawSuitability(g, *form_, item, chosen_, 25, y + 2);
        DrawIconOf(g, 41, y + 1, *item);
        DrawLabel(g, item->name_, 60, y + 3, SC_WINDOW_BLACK, LEFT, 82);
        DrawLabel(g, LT("×<0>", item->haveNum_), 167, y + 3, SC_WINDOW_BLACK, RIGHT);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, ChosenOf(item), 192, y + 4, 2, RIGHT);
        // The arrow stands for the right key, which Turn applies to the selected row, so other
        // rows go without it.
        if (row != select_) return;
        // Adds one more.
        GameView::AddTouch(g, GameView::ID_ARROW_UD, 207, y + 9, *WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW00), 0,
                           Canvas::KEYID_RIGHT, TouchOption::Create()->Margin(18, 8, 2, 2)->Flag(TouchOption::FLAG_MAX_PRIORITY));
    }
};

// The news that a research has begun; it goes on while the shop is closed.
class ResearchBegins : public SubForm {
    void Step() override {
        // Happens on one frame only, so that the music isn't changed again while the window stays
        // open.
        if (frame_ == 1) UserData::GetInstance().music.Change_bgm(GameConstants::RESSOUND_SND_BGM_TITLE_MAE, Music::TOWN_FOLLOWS);
        if (IsDecided()) Close();
    }
    void Paint(Graphics& g) override {
        constexpr int PALE = Rgb(0xFCF8F0), TEXT_WIDTH = 200;
        OutlineBox(g, 10, 93, 220, 71, 0xFFFFFF);
        OutlineBox(g, 11, 94, 218, 69, 0xA3EEFF);
        WindowDrawing::Draw_gradation(g, 12, 95, 217, 68, 0x82D4FF, 0x06A8FF);
        FillBox(g, 13, 107, 215, 18, 0x529AFF);
        const UserData& player = UserData::GetInstance();
        // Begin registers the project before this lookup can make sense: the form is read from the
        // research record, not from a plan.
        const StoreFormData& form = AppData::GetInstance().tables.storeFormData_[player.research.project_.storeForm];
        DrawLabel(g, LT(form.name_) + " " + LT("研究開始!"), 120, 110, SC_WINDOW_WHITE, CENTERED, TEXT_WIDTH);
        DrawString_colorAndFontSize(g, "閉店中に進行します", 120, 139, PALE, 10, CENTERED);
        // One pose for both hosts keeps them in step.
        const int pose = StepOf(frame_);
        DrawHosts(g, 37, 206, 160, WINCHARA_SEB_CHEER, pose);
        TouchAnywhere();
    }
};

} // namespace

Ref<SubForm> MakeResearchItems(const ResearchPlan& plan) {
    return New<ResearchItems>(plan);
}
Ref<SubForm> MakeResearchQuestion(const ResearchPlan& plan) {
    return New<ResearchQuestion>(plan);
}

MAKE_SCREEN(ResearchBegins)

} // namespace lumistra
