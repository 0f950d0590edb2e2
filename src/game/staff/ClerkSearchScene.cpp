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

class ClerkSearchScene : public EventWindow {
    enum Marks { LOOKS = 10, TURN = 12, THINKS_UNTIL = 46, HAS_IDEA = 66, HOPS = 76, RUNS = 84, IS_GONE = 104, IS_TOLD = 124 };

    void SetUp() override {
        play_ = {.title = "新しいスタッフの雇用", .ground = content::RESCOMSP_IMG_WIN_EVENTBACK01};
        runsRight_ = Lib::Random(2);
    }
    void Step() override {
        if (frame_ < RUNS) return SkipTo({HAS_IDEA, HOPS, RUNS});
        if (IsDecided() && frame_ >= IS_GONE) End();
    }
    void End() override {
        Hiring::SetClerkSearch();
        Close(1);
    }

    int Facing() const {
        if (frame_ >= HAS_IDEA) return runsRight_ == 1 ? TO_THE_RIGHT : TO_THE_LEFT;
        if (frame_ < LOOKS || frame_ >= THINKS_UNTIL) return TO_THE_LEFT;
        return (frame_ - LOOKS) / TURN % 2 == 0 ? TO_THE_RIGHT : TO_THE_LEFT;
    }

    void Paint(Graphics& g) override {
        constexpr int X = 120, FEET_Y = 153, HOP = 12, WAY = 140, STEP = 3, STEPS = 4;
        PaintTitle(g, play_.title);
        PaintGround(g, play_.ground);
        if (frame_ < IS_GONE) {
            const int up =
                frame_ >= HOPS && frame_ < RUNS ? ToInt(RuleMath::GetParabolaValue(HOP, RUNS - HOPS, frame_ - HOPS)) : 0;
            const int away = RuleMath::RateConvert(frame_, RUNS, IS_GONE, 0, 2 * WAY * runsRight_ - WAY);
            const int step = away == 0 ? 0 : ((frame_ - RUNS) / STEP + 1) % STEPS;
            g.ClipRect(0, 78, 240, 80);
            Draw_winChara(g, WINCHARA01_HISHO, X + away, FEET_Y - up, WINCHARA_SEB_WALK, Facing(), step);
            g.PopClip();
            if (frame_ >= LOOKS && frame_ < THINKS_UNTIL) NumberDrawing::Draw_fukidashi(g, LT("うーん"), X, 102);
            if (frame_ >= HAS_IDEA && frame_ < HOPS) Icons::Draw_icon(g, 109, 100, Icons::ICON_SURPRISE, 0);
        }
        Draw_baseWinBtmBox(g);
        PaintLines(g, {"人材を探しに行きました。", "しばらく時間がかかります。"}, frame_ - HOPS);
        if (frame_ >= IS_TOLD) Draw_btmCursor(g, 229, 217, frame_ - IS_TOLD);
        TouchAnywhere();
    }

    int runsRight_ = 0; // or else, with 0, to the left
};

} // namespace

MAKE_SCREEN(ClerkSearchScene)

} // namespace lumistra
