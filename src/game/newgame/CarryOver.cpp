// Whether a new game takes over what an earlier one has left. Without any such game it opens the next window at once.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ChoiceButton.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <array>

namespace lumistra {

using namespace content;

namespace {

enum { TAKE_OVER, BEGIN_AFRESH, CHOICES };

// Each page shows one slot: page_ picks it, select_ is the button. The window above gives the
// final answer, and this one only passes it on.
class CarryOver : public SubForm {
    // An empty element means that the slot has nothing to take over.
    std::array<std::optional<UserData::CarriedOver>, 2> plays_;

    // page_ must stay below the number of slots, since at() throws beyond it; the cursor in Step
    // is limited to that size.
    const std::optional<UserData::CarriedOver>& Play() const { return plays_.at(static_cast<std::size_t>(page_)); }

    void SetUp() override {
        for (std::size_t slot = 0; slot < plays_.size(); ++slot)
            plays_[slot] = UserData::GetContinueGameData(static_cast<int>(slot));
        // With two empty slots the window moves on without being painted, so its keys need no
        // labels.
        if (plays_[0] || plays_[1])
            SetSoftLabel(GameConstants::softLabels_[GameConstants::SOFT_NONE],
                         GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    }

    void Step() override {
        // This has to come before the test for empty slots. Otherwise Step would push a further
        // window when the one above has closed, instead of closing too.
        if (const std::optional<int> result = Answer(subForm_)) return Close(*result);
        if (!plays_[0] && !plays_[1]) return Begin(-1);
        MoveCursor(page_, static_cast<int>(plays_.size()), Canvas::KEY_UP, Canvas::KEY_DOWN);
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // On an empty page select_ can still be TAKE_OVER, so Play() is asked as well. Slot 1 with
        // data gives 1, without data -1.
        if (IsDecided())
            Begin(select_ == TAKE_OVER && Play() ? page_ : -1);
        else if (IsBack())
            Close(0);
    }
    // The slot is stored before the next window is made, because that window's SetUp reads it:
    // below 0 it starts with a fresh manager. subForm_ keeps the window so that Step can find its
    // answer.
    void Begin(int slot) {
        apdat_->save.newGame_.refrectContinueGameDataSlot_ = slot;
        subForm_ = Make(TYPE_NEWGAME);
        Push(subForm_);
    }

    void Paint(Graphics& g) override {
        if (!plays_[0] && !plays_[1]) return;
        WindowDrawing::DrawWindow2_dialog(g, 229, 162, LT("引き継ぎデータ選択 <0>/2", page_ + 1));
        PaintPages(g);
        Draw_winChara(g, WINCHARA00_PRESIDENT, 38, 99, WINCHARA_SEB_WALK, 1, 0);
        Draw_winChara(g, WINCHARA01_HISHO, 202, 99, WINCHARA_SEB_WALK, 2, 0);
        WindowDrawing::DrawBox3(g, 12, 91, 222, 173);
        DrawLabel(g, LT("セーブデータ<0>", page_ + 1), 120, 75, SC_WINDOW_BLUE, CENTERED);
        if (Play()) {
            PaintPlay(g, *Play());
            DrawTwoChoices(g, 177, select_, "引き継ぐ", "引き継がない");
        } else {
            DrawLabel(g, "引き継ぎデータは", 120, 117, SC_WINDOW_BLACK, CENTERED);
            DrawLabel(g, "作成されていません", 120, 137, SC_WINDOW_BLACK, CENTERED);
            // The only button here is fixed to BEGIN_AFRESH and does not depend on select_.
            DrawChoiceButton(g, 78, 177, BEGIN_AFRESH, BEGIN_AFRESH, "引き継がない", 11);
        }
    }
    void PaintPages(Graphics& g) const {
        const Seb& arrows = *WindowDrawing::GetComSeb(RESCOM_SEB_ARROW02);
        // Both arrows swing outwards by 3 for 8 frames out of 16. They lead to the same page, as 1
        // - page_ is the other one of just two.
        const int out = frame_ % 16 / 8 * 3, other = GameView::VALUE_PAGE | (1 - page_);
        GameView::AddTouch(g, GameView::ID_DLGPAGE, 19 - out, 55, arrows, 0, other, TouchOption::Create({Canvas::KEYID_LEFT}));
        GameView::AddTouch(g, GameView::ID_DLGPAGE, 217 + out, 55, arrows, 1, other, TouchOption::Create({Canvas::KEYID_RIGHT}));
    }

    void PaintPlay(Graphics& g, const UserData::CarriedOver& play) const {
        constexpr int CAPTION = 110, VALUE = 211, LONG_LEVEL = 100;
        // A third digit needs room: from level 100 on the picture moves 5 to the left and the end
        // of the number 5 to the right.
        const int level = play.hero->lv_, shift = level >= LONG_LEVEL ? 5 : 0;
        Draw_winEventRect(g, 24, 94);
        DrawPerson(g, 62, 157, play.hero, 2, frame_);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK03, 45 - shift, 107);
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER11, level, 80 + shift, 106, 0, Graphics::ANCHOR_RIGHT);
        const auto row = [&](int y, std::string_view caption, std::string_view unit, int value) {
            DrawLabel(g, caption, CAPTION, y, SC_WINDOW_BLUE);
            DrawLabel(g, LT(unit, value), VALUE, y, SC_WINDOW_BLACK, RIGHT);
        };
        row(98, "店長数", "<0>人", play.managers);
        row(117, "棚発見", "<0>種", play.shelves);
        row(136, "商品発見", "<0>種", play.goods);
        // Not done by row(), since the coins are drawn with digit pictures instead of text.
        DrawLabel(g, "所持ｺｲﾝ", CAPTION, 155, SC_WINDOW_BLUE);
        NumberDrawing::Draw_coinNum(g, RESCOM_SEB_NUMBER08, VALUE, 156, play.coins, 1, Graphics::ANCHOR_RIGHT);
    }
};

} // namespace

MAKE_SCREEN(CarryOver)

} // namespace lumistra
