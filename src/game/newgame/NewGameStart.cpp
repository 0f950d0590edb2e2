// How a new game begins: what it takes over from an earlier one, then the name of the shop, its manager and its kind, and the
// town.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/Motion.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/newgame/ChoiceRows.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/YearResult.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"

#include <algorithm>
#include <array>

namespace lumistra {

using namespace content;

namespace {

enum { TAKE_OVER, BEGIN_AFRESH, CHOICES };

// Offers the two slots page by page and hands the chosen one to NewGameStart through the save's
// newGame_. It reads no back key: it closes only with the answer of the window it has pushed.
class CarryOver : public SubForm {
    // NewGameStart tests for a slot below 0, so this must stay negative.
    static constexpr int NOTHING = -1; // instead of a slot
    std::array<std::optional<UserData::CarriedOver>, 2> plays_;

    bool HasNothing() const { return !plays_[0] && !plays_[1]; } // then the next window opens at once
    // A reference, because MoveCursor changes the page through it.
    int& Slot() { return page_; }                                // each page shows one
    const std::optional<UserData::CarriedOver>& Play() const { return plays_.at(page_); }

    void SetUp() override {
        for (std::size_t slot = 0; slot < plays_.size(); ++slot)
            plays_[slot] = UserData::GetContinueGameData(static_cast<int>(slot));
    }

    void Step() override {
        // Goes first. With nothing to take over, the next line would otherwise open NewGameStart
        // again after it has answered.
        if (const std::optional<int> result = Answer(subForm_)) return Close(*result);
        if (HasNothing()) return Begin(NOTHING);
        MoveCursor(Slot(), static_cast<int>(plays_.size()), Canvas::KEY_UP, Canvas::KEY_DOWN);
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // A slot is passed on only if its page has data; TAKE_OVER can be selected on an empty
        // page as well.
        if (IsDecided()) Begin(select_ == TAKE_OVER && Play() ? Slot() : NOTHING);
    }
    void Begin(int slot) {
        // Must be set before the window is pushed, as its SetUp chooses the manager by it.
        apdat_->save.newGame_.refrectContinueGameDataSlot_ = slot;
        Push(subForm_ = Make(TYPE_NEWGAME));
    }

    void Paint(Graphics& g) override {
        if (HasNothing()) return;
        WindowDrawing::DrawWindow2_dialog(g, 229, 162, LT("引き継ぎデータ選択 <0>/2", Slot() + 1));
        DrawPageArrows(g, 55, GameView::VALUE_PAGE, Slot(), static_cast<int>(plays_.size()));
        Draw_winChara(g, WINCHARA00_PRESIDENT, 38, 99, WINCHARA_SEB_WALK, TO_THE_RIGHT);
        Draw_winChara(g, WINCHARA01_HISHO, 202, 99);
        WindowDrawing::DrawBox3(g, 12, 91, 222, 173);
        DrawLabel(g, LT("セーブデータ<0>", Slot() + 1), 120, 75, SC_WINDOW_BLUE, CENTERED);
        if (Play()) {
            PaintPlay(g, *Play());
            DrawTwoChoices(g, 177, select_, "引き継ぐ", "引き継がない");
        } else {
            DrawLabel(g, "引き継ぎデータは", 120, 117, SC_WINDOW_BLACK, CENTERED);
            DrawLabel(g, "作成されていません", 120, 137, SC_WINDOW_BLACK, CENTERED);
            // Without data there is nothing to choose, so the button is marked as selected
            // whatever select_ holds.
            DrawChoiceButton(g, 78, 177, BEGIN_AFRESH, BEGIN_AFRESH, "引き継がない", 11);
        }
    }
    void PaintPlay(Graphics& g, const UserData::CarriedOver& play) const {
        constexpr int CAPTION = 110, VALUE = 211, LONG_LEVEL = 100;
        // Level 99 leaves the picture at 45 and ends the number at 80; level 100 moves them to 40
        // and 85 for the third digit.
        const int level = play.hero->lv_, shift = level >= LONG_LEVEL ? 5 : 0;
        Draw_winEventRect(g, 24, 94);
        DrawPerson(g, 62, 157, play.hero, {.step = WalkStep(frame_), .count = frame_});
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK03, 45 - shift, 107);
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER11, level, 80 + shift, 106, 0, Graphics::ANCHOR_RIGHT);
        const auto row = [&](int y, std::string_view caption, std::string_view unit, int value) {
            DrawLabel(g, caption, CAPTION, y, SC_WINDOW_BLUE);
            DrawLabel(g, LT(unit, value), VALUE, y, SC_WINDOW_BLACK, RIGHT);
        };
        row(98, "店長数", "<0>人", play.managers);
        row(117, "棚発見", "<0>種", play.shelves);
        row(136, "商品発見", "<0>種", play.goods);
        DrawLabel(g, "所持ｺｲﾝ", CAPTION, 155, SC_WINDOW_BLUE);
        NumberDrawing::Draw_coinNum(g, DARK_DIGITS, VALUE, 156, play.coins, 1, Graphics::ANCHOR_RIGHT);
    }
};

// The first three are also the indexes of LINES in Paint; START has its own button.
enum { NAME, MANAGER, SHOP_FORM, START, ROWS };

// Collects the player's choices in the save's newGame_ and in the shared manager. MANAGER, NAME
// and START open further windows, but only the answer from the choice of the town ends this one.
// Finish is the sole way out and passes the result both to the title and to CarryOver.
class NewGameStart : public SubForm {
    // Points into the table of forms, since the choice stores such a pointer beyond the life of
    // this window.
    std::vector<Ptr<StoreFormData>> forms_;
    int form_ = 0;
    const Ref<GuestData> manager_ = GuestData::data_heroCharaData_;

    // Static, so that the callback for the shop's name reaches it without holding the window.
    static NewGameChoice& Choice() { return AppData::GetInstance().save.newGame_; }

    void SetUp() override {
        // Only an empty name is filled; one entered earlier survives a return to this window.
        if (Choice().newGameName_.empty()) Choice().newGameName_ = "にぎやかストア";
        const int slot = Choice().refrectContinueGameDataSlot_;
        if (slot < 0) {
            // Asked before the reset, while the manager is still as the last visit left him. A
            // name that came with an earlier game must not count as typed, so the default names
            // are set below.
            if (manager_->Check(GuestData::FLAG_USE_CONTINUEDATA)) Choice().newGame_changeName_ = false; // nobody typed it
            GuestData::Reset_heroCharaData();
        } else {
            udat_->ReflectContinueGameData_heroClerkData(manager_, slot);
        }
        // Comes after both branches because the given name depends on the gender of the manager
        // who results from them.
        if (!Choice().newGame_changeName_) {
            manager_->name1_ = GuestData::NEWGAME_FAMILYNAME;
            manager_->name2_ = GuestData::NEWGAME_NAME.at(manager_->gender_);
        }
        const bool hasAll = NewGameChoice::IsForDevelopers();
        for (StoreFormData& form : apdat_->tables.storeFormData_)
            if (form.Check(StoreFormData::FLAG_INIT_SELECT) || (hasAll && !form.Check(StoreFormData::FLAG_TESTDATA)))
                forms_.push_back(&form);
        // Needs at least two forms in the list, and otherwise at least one: ChooseForm uses at(),
        // which throws beyond the end.
        if (hasAll) form_ = 1;
        // Paint follows the stored pointer without a test, so it must be set before the first
        // painting.
        ChooseForm();
    }

    void Step() override {
        // TownChoice closes with 1 once a town is taken. Any other answer leaves this window open.
        if (const std::optional<int> town = Answer(subForm_); town == 1) return Finish(TitleForm::NEWGAME_BEGINS);
        MoveCursor(select_, ROWS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        // Left and right belong to the selected row: here they change the form, on START the
        // number of the map.
        if (select_ == SHOP_FORM && MoveCursor(form_, static_cast<int>(forms_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT))
            ChooseForm();
        // Paint shows this number only to developers, though the keys change it for everybody.
        if (select_ == START) MoveCursor(Choice().newGame_mapNo_, StoreFormData::SCALES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided())
            Decide();
        else if (IsBack())
            Finish(0);
    }

    void ChooseForm() { Choice().newGameStoreFormData_ = forms_.at(form_); }

    void Decide() {
        switch (select_) {
        case NAME:
            // 14 is twice the seven full-width characters of the caption. Without a text the name
            // stays as it was.
            return TitleForm::SetName("お店の名前(全角７文字)", LT(Choice().newGameName_), 14, [](const OptText& name) {
                if (name) Choice().newGameName_ = *name;
                FormManagerBase::GetInstance()->DrawAllForms();
            });
        // Confirming the form only leads on to the start button.
        case SHOP_FORM: select_ = START; return;
        default: break;
        }
        const Ref<SubForm> next = Make(select_ == MANAGER ? TYPE_NEWGAME2 : TYPE_NEWGAME_MAPSELECT);
        // Only the window for the town is remembered. FirstManager also closes with 1, so with its
        // window in subForm_ Step would take that for a chosen town and begin the game.
        if (select_ == START) subForm_ = next;
        Push(next);
    }

    // With 0 back to the title. A game takes its manager from the player's choice.
    void Finish(int result) {
        // Copies the manager's values into the choice on every way out, also on the way back to
        // the title.
        NewGameChoice& choice = Choice();
        choice.newGame_faceImg_ = manager_->faceImg_;
        choice.newGame_gender_ = manager_->gender_;
        choice.newGame_growType_ = manager_->growType_;
        choice.newGame_bonusPElse_ = manager_->bonusPElse_;
        for (std::size_t i = 0; i < choice.newGame_bonusP_.size(); ++i)
            choice.newGame_bonusP_[i] = manager_->bonusP_.At(static_cast<int>(i));
        // The title reads its result from this field, so it is set before the window closes.
        Screens::GetInstance().frmTitle_->newGame_form_result_ = result;
        Close(result); // for CarryOver, which closes with it
    }

    void Paint(Graphics& g) override {
        static constexpr std::array<ChoiceRow, 3> LINES = {
            {{"お店の名前", 53, 18}, {"最初の店長", 72, 36}, {"最初のお店", 109, 49}}};
        WindowDrawing::DrawWindow2(g, 238, 197, "新規ゲームスタート");
        WindowDrawing::DrawBox3(g, 15, 50, 224, 161);
        // Name and manager open a window when touched; the form is only selected, as its arrows
        // change it.
        for (int i = 0; i < 3; ++i) ChoiceRows::DrawRow(g, LINES[i], i, select_ == i, i != SHOP_FORM);
        constexpr int X = ChoiceRows::MIDDLE;
        DrawLabel(g, LT(Choice().newGameName_), X, 56, SC_WINDOW_BLACK, CENTERED, 100);
        DrawPerson(g, ChoiceRows::VALUE_X + 16, 105, manager_, {.count = frame_});
        DrawLabel(g, manager_->name1_, X + 12, 76, SC_WINDOW_BLACK, CENTERED, 90);
        DrawLabel(g, "能力を変更する", X + 12, 92, SC_WINDOW_GRAY, CENTERED, 90);
        const StoreFormData& form = *Choice().newGameStoreFormData_;
        // For developers the number of the map follows the name, such as 02.
        const std::string size = NewGameChoice::IsForDevelopers() ? " 0" + std::to_string(Choice().newGame_mapNo_) : "";
        // A form without this flag is in the list only for developers, and red sets it apart.
        DrawLabel(g, LT(form.name_) + size, X, 113, form.Check(StoreFormData::FLAG_INIT_SELECT) ? SC_WINDOW_BLACK : SC_WINDOW_RED,
                  CENTERED, 100);
        Icons::Draw_icon(g, X - 12, 128, Icons::ICON_STOREFORM, form.icon_);
        ChoiceRows::DrawCount(g, form_, static_cast<int>(forms_.size()), X + 50, 143);
        // In use even when another row is selected; the touch then selects this row along with the
        // key.
        ChoiceRows::DrawArrows(g, 127, SHOP_FORM, true);
        Draw_winSelectBox(g, 78, 170, 84, select_ == START, GameView::VALUE_SELECT, START);
        DrawLabel(g, "スタート", 120, 175, SC_WINDOW_WHITE, CENTERED);
        if (select_ == START) DrawFinger(g, 164, 183);
        ChoiceRows::DrawHint(g, "経営するお店の情報を入力してね", 204);
    }
};

// Points from which each icon of a rank counts. The last number has no icon of its own.
constexpr std::array<std::int64_t, 7> PLAYPOINT_RANK = {10000, 25000, 50000, 75000, 100000, 150000, 1000000};

// The towns, with the player's best result in each.
class TownChoice : public ListWindow {
    // Holds pointers into the table, so the address that Decide stores does not end with this
    // window.
    std::vector<Ptr<TownMapData>> towns_;

    void SetUp() override {
        for (TownMapData& town : apdat_->tables.townMapData_)
            if (town.Check(TownMapData::FLAG_INIT) || NewGameChoice::IsForDevelopers()) towns_.push_back(&town);
    }
    // Three rows of 46 from 54 on end at 192, inside the box; PaintRow frames 44 of each and
    // leaves 2 between them.
    Rows GetRows() const override { return {15, 54, 202, 46, 3}; }
    int Count() const override { return static_cast<int>(towns_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    // Does not check the row, so callers need one below Count().
    TownMapData& Town(int row) const { return *towns_[row]; }

    void Decide(int row) override {
        apdat_->save.newGame_.newGameTownMapData_ = &Town(row);
        // NewGameStart waits for exactly this 1, and the town must be stored by then.
        Close(1);
    }

    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int GREY = Rgb(0xA2A2A2), BLUE = Rgb(0x001EFF), RIGHT_EDGE = 212;
        // A record of 0 is a real result and is shown as a number.
        constexpr int NEVER_PLAYED = -1;
        g.DrawRect(15, y, 201, 44, GREY);
        DrawLabel(g, Town(row).name_, 24, y + 6);
        OutlineBox(g, 84, y + 22, 18, 16, 0xF5BC2D);
        FillBox(g, 85, y + 23, 16, 14, 0xF9D885);
        const std::int64_t record = YearPoints::BestIn(Town(row));
        DrawLabel(g, "記録", 108, y + 26, record == NEVER_PLAYED ? BLUE : SC_WINDOW_BLACK);
        if (record == NEVER_PLAYED) return DrawLabel(g, "未挑戦", RIGHT_EDGE, y + 26, BLUE, RIGHT);
        // Counts the thresholds reached: 60000 passes 10000, 25000 and 50000 and gets icon 3,
        // while less than 10000 gets icon 0. A record of 1000000 reaches all seven and is held at
        // icon 6.
        const auto reached = std::ranges::count_if(PLAYPOINT_RANK, [record](std::int64_t points) { return record >= points; });
        Icons::Draw_icon(g, 86, y + 24, Icons::ICON_RANK, std::min(static_cast<int>(reached), 6));
        DrawLabel(g, CommaSeparate(record), RIGHT_EDGE, y + 26, SC_WINDOW_BLACK, RIGHT);
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, "進出するマップを選択");
        WindowDrawing::DrawBox3(g, 12, 51, 220, 194);
        WindowDrawing::DrawVerticalScroll(g, 222, 51, 4, 143, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g); // the finger lies on the bar
        // An empty list has no selected town whose text could be read.
        if (Count() > 0) ChoiceRows::DrawHint(g, Town(select_).explain_, 204);
    }
};

} // namespace

MAKE_SCREEN(CarryOver)
MAKE_SCREEN(NewGameStart)
MAKE_SCREEN(TownChoice)

} // namespace lumistra
