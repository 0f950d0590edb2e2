// Somebody hands a present to somebody else: the mayor the prize of a higher rank, a loyal guest their thanks, the president a
// badge. They meet, the present changes hands, and all are glad. Holding decide makes it go faster.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/MayorLook.h"
#include "game/map/GameView.h"
#include "game/notice/CountUp.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "game/staff/StaffWindows.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/RankUpPrizeData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Plays the handing over of a present on one time line of frames, given by Marks. A derived scene
// calls HandOver() in SetUp() to build the play and then adds its own places, lines and cues.
// Step() starts the jingle and swaps in the second text as the frames pass, and PaintFront() finds
// where the present is and leaves its look to PaintParcel(). RankUpPresent and GuestThanks end
// after this one page, while BadgePresent adds a second on which satisfaction rises.
class PresentScene : public NoticeWindow {
protected:
    enum Marks {
        MEET = 20,
        MET = 40,
        HOLD_OUT = 60,
        CHANGE_HANDS = 100,
        PUT_DOWN = 120,
        JOY = 130,
        SECOND_TEXT = 160,
        DONE = 200
    };
    static constexpr int LEFT_X = 84, RIGHT_X = 156, LEFT_MEETS = 104, RIGHT_MEETS = 136;

    // Both meet; the giver holds something out, the taker thanks.
    void HandOver(std::string title, int ground, int giver, int taker, const char* gives, const char* thanks) {
        // Stored before c_str() is taken, so that the pointer in play_ leads to the member and not
        // to the parameter.
        title_ = std::move(title);
        giver_ = giver;
        taker_ = taker;
        // A giver from the left walks to 104 and the taker to 136; otherwise the two are
        // exchanged.
        const bool fromLeft = giver < taker; // all scenes place them in this order
        play_ = {.title = title_.c_str(),
                 .cues = {{giver, WALK, MEET, MET, fromLeft ? LEFT_MEETS : RIGHT_MEETS},
                          {taker, WALK, MEET, MET, fromLeft ? RIGHT_MEETS : LEFT_MEETS},
                          {giver, GIVE, HOLD_OUT, CHANGE_HANDS, STAY, gives},
                          {giver, GIVE, CHANGE_HANDS, PUT_DOWN},
                          {taker, GIVE, CHANGE_HANDS, PUT_DOWN},
                          {taker, CHEER, JOY, FOR_GOOD, STAY, thanks},
                          {giver, CHEER, JOY, FOR_GOOD}},
                 .marks = {DONE},
                 .canHurry = true,
                 .ground = ground};
    }
    void Step() override {
        // The frame count may advance by more than one when hurried, so the jingle needs a test
        // for crossing its mark. Going from 128 to 131 passes 130 and plays it; the next step
        // starts from 131 and does not play it again.
        const int before = frame_ - 1;
        EventWindow::Step();
        if (before < jingleAt_ && frame_ >= jingleAt_) AppData::GetInstance().sound.PlayJingle(JINGLE_JOY);
        if (frame_ >= SECOND_TEXT && !secondLines_.empty()) {
            // The exchange empties secondLines_, so this happens once. Setting linesFrom lets the
            // new text unroll from its own start.
            play_.lines = std::exchange(secondLines_, {});
            play_.linesFrom = SECOND_TEXT;
        }
    }
    // Leaves out frame and picture, because the two people meet in the very middle where these
    // would stand.
    void PaintStage(Graphics&) const override {}
    // The present is in the giver's hands, then in those of the other, and always between the two.
    void PaintFront(Graphics& g) const override {
        constexpr int REACH = 13, HANDS = 3;
        // With the giver at 104 and the taker at 136 the present is at 117 until frame 100 and
        // then at 123. For a giver on the right the offset changes its sign.
        const int giver = PlaceOf(giver_), taker = PlaceOf(taker_), toTaker = giver < taker ? REACH : -REACH;
        PaintParcel(g, frame_ < CHANGE_HANDS ? giver + toTaker : taker - toTaker, FEET - HANDS);
    }
    virtual void PaintParcel(Graphics& g, int x, int y) const = 0; // the middle of its lower edge

    std::string title_;
    std::vector<Line> secondLines_;
    int jingleAt_ = JOY;

private:
    int giver_ = 0, taker_ = 0;
};

class RankUpPresent : public PresentScene {
public:
    explicit RankUpPresent(const Ref<GuestData>& mayor) : mayor_(mayor) { type_ = TYPE_EVENT_REPUTATION100_PRIZE; }

private:
    void SetUp() override {
        cast_ = {mayor_};
        HandOver("賞品プレゼント", content::RESCOMSP_IMG_WIN_EVENTBACK03, VISITOR, PRESIDENT, "おめでとう!", "やった!");
        play_.cues.push_back({SECRETARY, APPLAUD, JOY, FOR_GOOD});
        // In the order president, secretary, visitor; the mayor is the visitor and so comes from
        // the right.
        play_.places = {LEFT_X, 64, RIGHT_X};
        play_.lines = {"ﾗﾝｸｱｯﾌﾟ賞品の贈呈です!"};
        play_.linesFrom = AT_ONCE;
        secondLines_ = {LT("<co=000DFF><0></co>を", UserData::GetInstance().reputation.GetRankUpPrizeData().name_),
                        "獲得しました!!"};
    }
    void Paint(Graphics& g) override {
        // Needs a name although nothing reads it: a nameless temporary would be destroyed before
        // the painting below.
        const Disguise look = DressAsMayor(*mayor_);
        PresentScene::Paint(g);
    }
    void PaintParcel(Graphics& g, int x, int y) const override {
        constexpr int SPARKLE = 8;
        WindowDrawing::DrawComSeb(g, x, y, content::RESCOM_SEB_GAME_TRESURE, 0);
        // Three pictures of three frames each: 130 to 132 show 0, 133 to 135 show 1, and 136 to
        // 138 show 2.
        if (frame_ >= JOY && frame_ <= JOY + SPARKLE)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, x, y - 8, content::RESEFFECT_SEB_DROPITEM, (frame_ - JOY) / 3);
    }

    const Ref<GuestData> mayor_;
};

// Hearts from a guest whose favour has reached another level.
class GuestThanks : public PresentScene {
public:
    // The level is copied now, so the text stays the same even if the guest's level changes while
    // the notice is open.
    GuestThanks(const Ref<GuestData>& guest, int hearts) : guest_(guest), level_(guest->lv_), hearts_(hearts) {
        type_ = TYPE_EVENT_GUEST_THANKS;
    }

private:
    void SetUp() override {
        cast_ = {guest_};
        // The first of the staff becomes VISITOR + 1, the taker named in HandOver(); the others
        // only stand by.
        for (const Ref<GuestData>& clerk : ThreeOfTheStaff()) cast_.push_back(clerk);
        const std::string name = GuestData::GetName1(*guest_);
        HandOver(LT("<0>さんからのお礼", name), content::RESCOMSP_IMG_WIN_EVENTBACK04, VISITOR, VISITOR + 1, "いつもありがとう!",
                 "また来てね!");
        play_.places = {-40, -40, LEFT_X, RIGHT_X, 176, 196}; // the first two are not on stage
        // Drops places without a person: with one clerk cast_ has 2 entries and 4 places remain,
        // with three clerks all 6.
        play_.places.resize(VISITOR + cast_.size());
        // Starts after giver and taker, who already have their cues from HandOver().
        for (int other = VISITOR + 2; other < VISITOR + static_cast<int>(cast_.size()); ++other)
            play_.cues.push_back({other, CHEER, JOY, FOR_GOOD});
        play_.lines = {LT("<0>の", name), LT("満足Lvが<0>になり…", level_)};
        secondLines_ = {{NumberDrawing::Draw_heartNum, hearts_, "を"}, "いただきました!"};
        // The jingle waits for the text that names the hearts, at frame 160, where the other
        // scenes play it at 130.
        jingleAt_ = SECOND_TEXT;
    }
    void PaintParcel(Graphics& g, int x, int y) const override {
        WindowDrawing::DrawComSeb(g, x, y, content::RESCOM_SEB_GAME_TRESURE, 13);
    }
    // Runs before the notice closes, so the hearts are credited and the next window is pushed
    // while this one is still open.
    void Grant() override {
        UserData::GetInstance().purse.AddResearchPoint(Purse::RP_HEART, hearts_);
        Push(MakeContentStaff(GuestData::SATISFY_DATA[GuestData::SATISFY_CUSTOMERTHANKS]));
    }

    const Ref<GuestData> guest_;
    const int level_, hearts_;
};

// A badge for one of the staff, who is gladder then.
class BadgePresent : public PresentScene {
public:
    explicit BadgePresent(const Ref<GuestData>& clerk) : clerk_(clerk) { type_ = TYPE_EVENT_BUDGE_PRESENT; }

private:
    enum Pages { HANDED_OVER, RISES };
    static constexpr int PAGE_ENDS = 180, PAUSE = 10, FRAMES_A_POINT = 3;

    void SetUp() override {
        cast_ = {clerk_};
        HandOver("ｽﾀｯﾌﾊﾞｯｼﾞのプレゼント", content::RESCOMSP_IMG_WIN_EVENTBACK02, PRESIDENT, VISITOR, "おめでとう!", "やった!");
        for (const int who : {PRESIDENT, SECRETARY}) play_.cues.push_back({who, APPLAUD, JOY, FOR_GOOD});
        play_.places = {LEFT_X, 64, RIGHT_X};
        // Replaces DONE, so that the first page ends at frame 180.
        play_.marks = {PAGE_ENDS};
        play_.linesFrom = AT_ONCE;
        if (Jp()) play_.lines = {LT("<0>さんに", GuestData::GetName12(*clerk_))};
        // Outside Japanese this is the only line, as the one with the name is left out.
        play_.lines.push_back("ｽﾀｯﾌﾊﾞｯｼﾞをﾌﾟﾚｾﾞﾝﾄ!");
        const int now = clerk_->GetSatisfaction();
        // Begins at the present satisfaction, which stays untouched until Grant(); the rise on
        // screen is only a preview of it.
        count_ = CountUp(now, now + pleasure_, PAUSE, FRAMES_A_POINT);
    }
    void Step() override {
        constexpr bool SOUNDS_WHEN_SKIPPED = true;
        // The first page runs as an ordinary play, and its end calls End() below, after which
        // StepRise() takes over.
        if (page_ == HANDED_OVER) return EventWindow::Step();
        StepRise(count_, SOUNDS_WHEN_SKIPPED);
    }
    // Turns to the second page and does not close. The lines are cleared because the meter takes
    // their space. Closing is left to StepRise(), which calls the base's End() and through it
    // Grant().
    void End() override {
        page_ = RISES;
        play_.lines.clear();
        play_.canHurry = false;
    }
    // Each page has its own measure of being over: the play for the first, the counted value for
    // the second.
    bool IsOver() const override { return page_ == HANDED_OVER ? PresentScene::IsOver() : count_.IsOver(); }
    void Grant() override {
        clerk_->AddSatisfaction(GuestData::SATISFY_BUDGE_PRESENT, pleasure_);
        ++clerk_->career_.badges;
    }

    void PaintParcel(Graphics& g, int x, int y) const override {
        constexpr int BADGE = 14, LOWER = 6;
        const bool isWorn = frame_ >= CHANGE_HANDS; // on the chest
        // From frame 100 the badge follows the clerk and not the hands. It is 14 wide, so taking
        // off 7 centres it, and it hangs 6 lower than when held.
        NumberDrawing::Draw_badgeNum(g, (isWorn ? PlaceOf(VISITOR) : x) - BADGE / 2, y - BADGE + (isWorn ? LOWER : 0), 1, LEFT);
    }
    void PaintFront(Graphics& g) const override {
        PresentScene::PaintFront(g);
        if (page_ == HANDED_OVER) return;
        constexpr int X = 92, Y = 186, LENGTH = 50;
        // The counted value may pass the maximum, but meter and digits stop there: from 2 below
        // it, a gain of 5 shows a rise of 2, while the plus sign still tells 5.
        const int shown = std::min(count_.Value(), GuestData::SATISFACTION_MAXVALUE);
        DrawLabel(g, "満足度", 40, Y - 2, SC_WINDOW_WHITE, LEFT, 48);
        DrawMeter(g, X, Y, LENGTH, RuleMath::RateConvert(shown, 0, GuestData::SATISFACTION_MAXVALUE, 0, LENGTH));
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, shown, 174, Y, 0, RIGHT);
        if (count_.ShowsChange()) NumberDrawing::Draw_plusValue(g, 206, Y - count_.Hop(), pleasure_, LIGHT_DIGITS, RIGHT);
    }

    const Ref<GuestData> clerk_;
    const int pleasure_ = GuestData::SATISFY_DATA[GuestData::SATISFY_BUDGE_PRESENT];
    CountUp count_;
};

} // namespace

Ref<SubForm> MakeRankUpPresent(const Ref<GuestData>& mayor) {
    return New<RankUpPresent>(mayor);
}
Ref<SubForm> MakeGuestThanks(const Ref<GuestData>& guest, int hearts) {
    return New<GuestThanks>(guest, hearts);
}
Ref<SubForm> MakeBadgePresent(const Ref<GuestData>& clerk) {
    return New<BadgePresent>(clerk);
}

} // namespace lumistra
