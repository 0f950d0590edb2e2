// The secretary looks around, has an idea and runs off to find staff.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/kit/Lib_Random.h"
#include "game/notice/EventWindow.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Hiring.h"

namespace lumistra {

namespace {

class ClerkSearchScene : public SubForm {
    // Frame numbers of frame_ at which the parts begin, in ascending order, as SkipTo and the
    // comparisons below need them.
    enum Marks { LOOKS = 10, THINKS_UNTIL = 46, HAS_IDEA = 66, HOPS = 76, RUNS = 84, IS_GONE = 104, IS_TOLD = 124 };

    void SetUp() override { way_ = Lib::Random(2) == 0 ? -1 : 1; }
    void Step() override {
        // Until she runs, a skip leads to the next of these marks. The run itself cannot be
        // skipped, and a decision counts from IS_GONE on.
        if (frame_ < RUNS) return SkipTo({HAS_IDEA, HOPS, RUNS});
        if (!IsDecided() || frame_ < IS_GONE) return;
        // The search begins here and not with the payment; the answer 1 then tells ClerkSearch to
        // close as well.
        Hiring::SetClerkSearch();
        Close(1);
    }

    int Facing() const {
        constexpr int TURN = 12;
        if (frame_ >= HAS_IDEA) return way_ > 0 ? TO_THE_RIGHT : TO_THE_LEFT;
        if (frame_ < LOOKS || frame_ >= THINKS_UNTIL) return TO_THE_LEFT;
        // The 36 frames of looking around hold three turns of 12: right from 10, left from 22,
        // right from 34. From 46 she faces left until the idea comes.
        return StepOf(frame_ - LOOKS, 2, TURN) == 0 ? TO_THE_RIGHT : TO_THE_LEFT;
    }

    void Paint(Graphics& g) override {
        constexpr int X = 120, FEET_Y = 153, HOP = 12, WAY = 140, STEP = 3, STEPS = 4;
        EventWindow::PaintTitle(g, "新しいスタッフの雇用");
        EventWindow::PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK01);
        if (frame_ < IS_GONE) {
            // The hop fills the 8 frames from 76 to 83; outside them she stands on the ground.
            const int up =
                frame_ >= HOPS && frame_ < RUNS ? ToInt(RuleMath::GetParabolaValue(HOP, RUNS - HOPS, frame_ - HOPS)) : 0;
            // From 120 she moves 140 to either side, to 260 or -20, which is beyond the clipped
            // width of 240. Before RUNS this has to be 0, as step takes 0 for standing.
            const int away = RuleMath::RateConvert(frame_, RUNS, IS_GONE, 0, WAY * way_);
            // Adding STEP starts the run with picture 1, so that her first moving frames do not
            // show the standing picture 0.
            const int step = away == 0 ? 0 : StepOf(frame_ - RUNS + STEP, STEPS, STEP);
            g.ClipRect(0, 78, 240, 80);
            Draw_winChara(g, WINCHARA01_HISHO, X + away, FEET_Y - up, WINCHARA_SEB_WALK, Facing(), step);
            g.PopClip();
            if (frame_ >= LOOKS && frame_ < THINKS_UNTIL) NumberDrawing::Draw_fukidashi(g, LT("うーん"), X, 102);
            if (frame_ >= HAS_IDEA && frame_ < HOPS) Icons::Draw_icon(g, 109, 100, Icons::ICON_SURPRISE, 0);
        }
        Draw_baseWinBtmBox(g);
        // The text runs on its own time, which is 0 at HOPS and negative before.
        EventWindow::PaintLines(g, {"人材を探しに行きました。", "しばらく時間がかかります。"}, frame_ - HOPS);
        if (frame_ >= IS_TOLD) Draw_btmCursor(g, 229, 217, frame_ - IS_TOLD);
        TouchAnywhere();
    }

    int way_ = 1; // or -1, to the left
};

} // namespace

MAKE_SCREEN(ClerkSearchScene)

} // namespace lumistra
