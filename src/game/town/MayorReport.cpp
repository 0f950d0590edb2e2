// Once a year the mayor tells what the town has taken in and will spend: first the sum counts up, then the player may look at
// where it comes from.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/TownBuildings.h"

namespace lumistra {

using namespace content;

namespace {

// Both windows of the report share the sum and the picture. Each works out the sum again in its
// own SetUp, so nothing has to be handed from one to the other.
class MayorScene : public SubForm {
protected:
    int budget_ = 0;

    void SetUp() override { budget_ = TownBuildings().GetMayorWindowTax(); }

    void PaintMayor(Graphics& g, int boxBottom) const {
        constexpr int TILE = 60;
        DrawDialog(g, 211, 79, boxBottom, "来年の予算");
        // The tiles start at 28, 88, 148 and 208, and the last one would stick out at the right.
        // The clip cuts it off at 211 and must be taken back before the mayor is drawn.
        g.ClipRect(28, 82, 183, 53, true);
        for (int x = 28; x < 211; x += TILE) Draw_winEventBack(g, RESCOMSP_IMG_WIN_EVENTBACK03, x, 55);
        g.PopClip();
        Draw_mayorSet(g, 122, 122, UserData::GetInstance().mayor.GetNowMayorData(), frame_);
    }
};

// The sum counts up.
class MayorBudget : public MayorScene {
    // The sum stands at 0 until BEGIN and is complete at COUNTED. The ten frames up to DONE leave
    // time to read it.
    static constexpr int BEGIN = 10, COUNTED = 70, DONE = 80; // frames

    void SetUp() override {
        // Has to come first, since it fills the budget_ that is stored below.
        MayorScene::SetUp();
        // The budget is set before the counting starts. The animation is only for show, and
        // skipping it changes nothing in the game.
        UserData::GetInstance().mayor.mayor_.budget = budget_;
    }
    void Step() override {
        if (frame_ < DONE) return SkipTo({DONE});
        // The proposal is pushed before this window closes.
        Screens::Push(Make(TYPE_TOWN_ALL_MAYORREPORT_TOP));
        Close();
    }

    void Paint(Graphics& g) override {
        constexpr int HOP = 6;
        PaintMayor(g, 192);
        if (frame_ >= COUNTED)
            NumberDrawing::Draw_fukidashi(g, LT("がんばります!"), 121,
                                          73 - ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame_ - COUNTED)));
        DrawLabel(g, "来年の予算", 39, 145);
        NumberDrawing::Draw_moneyBill2(g, RESCOM_SEB_NUMBER08, 200, 146,
                                       RuleMath::RateConvert(frame_, BEGIN, COUNTED, 0, budget_, true), 3,
                                       Graphics::ANCHOR_RIGHT);
        const UserData& player = UserData::GetInstance();
        DrawLabel(g, "市長", 39, 168, SC_WINDOW_BLUE);
        DrawLabel(g, player.mayor.GetMayorName(), Jp() ? 85 : 79, 168, SC_WINDOW_BLACK, LEFT, 72);
        Draw_clerkLv(g, 200, 168, player.mayor.GetMayorLv());
        TouchAnywhere();
    }
};

// What the mayor proposes.
class MayorProposal : public MayorScene {
    // BUTTONS is the number of buttons and serves as the limit for the cursor.
    enum Buttons { END, DETAILS, BUTTONS };

    void Step() override {
        MoveCursor(select_, BUTTONS, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (!IsDecided()) return;
        // The details open on top and this window stays, so the report is not over yet: the music
        // and the events below wait until the player chooses to close.
        if (select_ == DETAILS) return static_cast<void>(Screens::Push(Make(TYPE_TOWN_ALL_MAYOR2)));
        AppData& game = AppData::GetInstance();
        UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        // The end of the yearly window is told only where the town builds in this process, and
        // before the return to the main state.
        if (TownTenantData::TOWNBUILD_PROCESS) game.events.ExecEvent(EventIds::EVENT_END_CLERKYEARWINDOW);
        game.events.ExecEvent(EventIds::EVENT_RETURN_STATEMAIN);
        Close();
    }

    void Paint(Graphics& g) override {
        PaintMayor(g, 160);
        PaintSentence(g);
        DrawTwoButtons(g, 166, select_, "閉じる", "詳細");
    }
    // Two pieces of text around the sum, together in the middle.
    void PaintSentence(Graphics& g) const {
        constexpr int CENTER = 120, Y = 142, DIGIT = 8, BILL = 21, WIDTH = 180;
        // The sum's width is needed first, because the texts share what it leaves. With four
        // digits it takes 8 * 4 + 21 = 53, which leaves 127 for both.
        const int sumWidth = DIGIT * NumberDrawing::GetFig(budget_) + BILL;
        const std::string begin = LT("来年の街の予算は"), end = LT("になります");
        // Both texts are measured as one, so that they get the same size.
        const int size = Get_strFitLen_fontSize(g, begin + end, Jp() ? 12 : 11, WIDTH - sumWidth);
        const int beginWidth = Get_strLen(g, begin, size), endWidth = Get_strLen(g, end, size);
        // With texts of 70 and 40 around a sum of 53, half is 81: the sentence runs from 39 to
        // 201, and the sum starts at 111.
        const int half = (beginWidth + sumWidth + endWidth) / 2;
        DrawString_colorAndFontSize(g, begin, CENTER - half, Y, SC_WINDOW_BLACK, size, LEFT);
        NumberDrawing::Draw_moneyBill2(g, RESCOM_SEB_NUMBER08, CENTER - half + beginWidth + 2, Y + 1, budget_, 1,
                                       Graphics::ANCHOR_LEFT);
        DrawString_colorAndFontSize(g, end, CENTER + half, Y, SC_WINDOW_BLACK, size, RIGHT);
    }
};

} // namespace

MAKE_SCREEN(MayorBudget)
MAKE_SCREEN(MayorProposal)

} // namespace lumistra
