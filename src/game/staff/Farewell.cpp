// Somebody leaves the staff, and a present behind.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/notice/EventWindow.h"
#include "game/staff/StaffWindows.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/company/Workplaces.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

namespace lumistra {

namespace {

class Farewell : public SubForm {
public:
    explicit Farewell(const Ref<GuestData>& clerk) : clerk_(clerk) { type_ = TYPE_CLERK_DISMISSAL_EFF; }

private:
    // Frame numbers of the scene, in rising order. The farewell words stand from 10 to 39, the
    // walk lasts from 50 to 79, the chest opens at 90, the present is at its height at 100, and
    // from 130 on the window waits for the player.
    enum Marks { SPEAKS = 10, SAID = 40, WALKS = 50, GONE = 80, OPENS = 90, RISEN = 100, DONE = 130 };

    void Step() override {
        // Whoever skips to OPENS comes in one frame later.
        if (frame_ == OPENS + 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        // Every step before DONE ends here, so a press can only skip ahead. The present and the
        // dismissal come with the first confirmation after that, both in the same step, and
        // neither has happened while the scene still plays.
        if (frame_ < DONE) return SkipTo({SAID, OPENS, DONE});
        if (!IsDecided()) return;
        constexpr bool IS_NEW = false;
        present_.AddItem(IS_NEW);
        Workplaces::Dismiss(clerk_);
        Close();
    }

    void Paint(Graphics& g) override {
        const std::string name = GuestData::GetCallName(*clerk_);
        EventWindow::PaintTitle(g, LT("<0>さんとお別れ…", name));
        EventWindow::PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK02);
        Draw_winEventRect(g, 82, 80);
        if (frame_ >= WALKS) PaintPresent(g);
        if (frame_ < GONE) PaintClerk(g); // a tired one would leave drops of sweat in the air
        Draw_baseWinBtmBox(g);
        PaintText(g);
        if (frame_ >= DONE) Draw_btmCursor(g, 229, 219, frame_ - DONE);
        TouchAnywhere();
    }
    void PaintClerk(Graphics& g) const {
        const bool walks = frame_ >= WALKS;
        // Runs from 120 to 166 during the walk, for example 143 at frame 65. The clip below ends
        // at 156, so the figure slips out behind the edge of the picture. The speech is drawn
        // after the clip is lifted and is not cut.
        const int x = RuleMath::RateConvert(frame_, WALKS, GONE, 120, 166);
        g.ClipRect(84, 82, 72, 73);
        DrawPerson(g, x, 149, clerk_, {.step = walks ? WalkStep(frame_) : 0, .facing = TO_THE_RIGHT, .count = frame2_});
        g.PopClip();
        if (frame_ >= SPEAKS && frame_ < SAID) NumberDrawing::Draw_fukidashi(g, LT("さよなら"), x, 98);
    }
    void PaintPresent(Graphics& g) const {
        constexpr int CHEST = content::RESCOM_SEB_GAME_TRESURE, CHEST_IMG = content::RESCOM_IMG_GAME_TRESURE;
        constexpr float HEIGHT = 20;
        WindowDrawing::DrawSeb(g, 120, 149, CHEST, CHEST_IMG, frame_ < OPENS ? 0 : 1);
        if (frame_ < OPENS) return;
        // The parabola is given twice the rise, 20 frames, so that its peak of 20 falls on RISEN:
        // from 123 up to 103, the same height as the fixed value that takes over, without a jump.
        const int y = frame_ < RISEN ? 123 - ToInt(RuleMath::GetParabolaValue(HEIGHT, 2 * (RISEN - OPENS), frame_ - OPENS)) : 103;
        DrawIconOf(g, 112, y, present_);
        if (frame_ >= DONE) return WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_GET, 106, y - 20);
        if (frame_ < RISEN) return;
        // Four sparks move apart from the middle of the present, from 2 to 12 pixels over 20
        // frames, so 7 at frame 110.
        const int out = RuleMath::RateConvert(frame_, RISEN, RISEN + 20, 2, 12);
        for (const int x : {-out, out})
            for (const int dy : {-out, out})
                WindowDrawing::DrawSeb(g, 120 + x, y + 16 + dy, CHEST, CHEST_IMG, 4 + StepOf(frame_, 2, 2));
    }
    void PaintText(Graphics& g) const {
        constexpr int FIRST_LINE = 21, ALL = 63;
        // The height of the clip uncovers the text from the top, with 21 pixels to a line. The
        // first line appears from frame 40 to 61, the other two from 90 to 130; at frame 110 it is
        // 42, two whole lines.
        const int shown = frame_ < OPENS ? RuleMath::RateConvert(frame_, SAID, SAID + FIRST_LINE, 0, FIRST_LINE)
                                         : RuleMath::RateConvert(frame_, OPENS, DONE, FIRST_LINE, ALL);
        if (shown == 0) return;
        g.ClipRect(0, 161, 240, shown);
        DrawLabel(g, "そっと宝箱を残していった…", 120, 165, SC_WINDOW_WHITE, CENTERED, 228);
        DrawLabel(g, "なんと中身は", 120, 186, SC_WINDOW_WHITE, CENTERED, 228);
        EventWindow::PaintWords(g, LT("ｱｲﾃﾑ「<co=000DFF><0></co>」だった。", LT(present_.name_)), 207);
        g.PopClip();
    }

    const Ref<GuestData> clerk_;
    // Asked for once and kept, so that the icon, the name and the item handed over are the same.
    // It is initialised from clerk_, which therefore has to be declared before it.
    ItemData& present_ = GuestData::GetClerkFarewellItem(*clerk_); // another one by chance at each call
};

} // namespace

Ref<SubForm> MakeFarewell(const Ref<GuestData>& clerk) {
    return New<Farewell>(clerk);
}

} // namespace lumistra
