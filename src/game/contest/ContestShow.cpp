// A contest on its stage: three entrants, a host who comments, and an audience that votes with balls.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/contest/ContestWindows.h"
#include "game/draw/Disguise.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/map/GameView.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Contest.h"
#include "world/person/Human.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// Plays a contest from the greeting to the closing curtain and reports the result. SetUp picks the
// player's place, fills the entrants and builds the vote from them; Step then goes through the
// scenes in order, with count_ as the clock of the present one, and leaves the two voting scenes
// to Vote. The painting works out what to show from scene_, count_ and vote_. End hands the result
// to Contest, brings back the music of the town and closes with 0, which the forms below take as
// the sign to close too.
class ContestShow : public SubForm, public ContestStep {
public:
    ContestShow(ContestData& contest, const Ref<GuestData>& clerk, const Ptr<GoodsData>& goods)
        : ContestStep{contest}, clerk_(clerk), goods_(goods) {
        type_ = TYPE_CONTEST_MAIN;
    }

private:
    // The order matters. Step goes on by adding 1, the painting compares scenes with < and >, and
    // Comment uses the scene as an index into its lines.
    enum Scene {
        GREETING,
        INTRODUCTION,
        ENTRANTS,
        BEGINS,
        BEHIND_CURTAIN,
        PERFORM,
        CURTAIN_OPENS,
        JUDGES,
        AUDIENCE,
        VOTE,
        LAST_VOTE,
        COUNTED,
        WINNER,
        HEARTS,
        CURTAIN_CLOSES,
    };
    static constexpr int LINE = 10, CURTAIN = 65, CHEER = 20; // frames until a scene is told
    // An ordinary scene is told after 10 frames and moves on at 50, one with CHEER after 20 and
    // 100.
    static constexpr int WAITS = 5;                           // times as long, and it goes on by itself
    static constexpr int THROWS = 10;                         // frames from one ball to the next
    // Tied to the boxes of the vote, so that one slot number serves for the entrant, its score and
    // its box.
    static constexpr int ENTRANT_COUNT = BallVote::GOALS;
    using Entrant = Contest::Entrant;

    bool IsForGoods() const { return contest_.joinType_ == ContestData::JOINTYPE_GOODS; }
    // Also tells PaintComment when to show the cursor. The voting scenes get LINE as well, but
    // their end depends on the balls and not on this.
    static int Length(int scene) {
        if (scene == CURTAIN_OPENS || scene == CURTAIN_CLOSES) return CURTAIN;
        return scene == WINNER || scene == HEARTS ? CHEER : LINE;
    }

    // --- Course
    void SetUp() override {
        Load_resComContest();
        // Before Contest::Enter, which needs the place to put the player's entrant there.
        own_ = RuleMath::Random(ENTRANT_COUNT);
        ballsLeft_ = contest_.ballNum_;
        entrants_ = Contest::Enter(contest_, own_, clerk_, goods_);
        // Needs the finished entrants, so it has to follow Contest::Enter.
        vote_ = Contest::Vote(entrants_);
        UserData::GetInstance().music.Change_bgm(GameConstants::RESSOUND_SND_BGM_LOOP_DONDOKO);
    }
    // The one way to change scenes, since the clock has to restart each time. Step counts up
    // first, so the first step of a new scene sees 1.
    void Enter(int scene) {
        scene_ = scene;
        count_ = 0;
    }
    // A press tells the scene at once, and then leads to the next one. The vote takes no presses.
    void Step() override {
        ++count_;
        // True for one step of the scene only, so the jingle sounds once. A press cannot jump back
        // to 1, as it sets count_ to the full length.
        if (scene_ == WINNER && count_ == 1)
            AppData::GetInstance().sound.PlayJingle(HasWon() ? GameConstants::RESSOUND_SND_SE_YOROKOBI
                                                             : GameConstants::RESSOUND_SND_SE_KANASHIMI);
        // Before the presses are looked at, so the vote can neither be hurried nor skipped.
        if (scene_ == VOTE || scene_ == LAST_VOTE) return Vote();
        vote_.Step(); // until no box is lit
        const int length = Length(scene_);
        // The last scene never moves on by itself: without a press the closed curtain stays, and
        // End is not reached.
        const bool isTold = count_ >= length, isLast = scene_ == CURTAIN_CLOSES;
        // The opening curtain goes on as soon as it is open, at 65 frames; the other scenes leave
        // five times their length for reading.
        const bool waitsNoLonger = scene_ == CURTAIN_OPENS || count_ >= WAITS * length;
        if (IsDecided()) {
            // The painting follows count_, so the jump shows the scene in its final state. Only
            // the next press leaves it.
            if (!isTold)
                count_ = length;
            else if (isLast)
                End();
            else
                Enter(scene_ + 1);
        } else if (isTold && !isLast && waitsNoLonger) {
            Enter(scene_ + 1);
        }
    }
    void Vote() { // ends in COUNTED, after one more ball for each tie
        // Counted from the start of the scene: the first ball flies at frame 10, the second at 20.
        if (ballsLeft_ > 0 && count_ % THROWS == 0) {
            // Marks the last ball of the regular vote only. In LAST_VOTE it stays false, although
            // one ball is left there too.
            const bool isLast = scene_ == VOTE && ballsLeft_ == 1;
            vote_.Throw(isLast);
            --ballsLeft_;
        }
        // Runs in the frames without a throw as well, so that the balls already in the air keep
        // moving.
        vote_.Step();
        // The tie may be judged only when no ball is left to throw or still under way, since one
        // of those could change the score.
        if (ballsLeft_ > 0 || !vote_.Balls().empty()) return;
        if (!vote_.IsTied()) return Enter(COUNTED);
        // Entering LAST_VOTE restarts the clock, so the extra ball comes ten frames later. If that
        // leaves a tie, the same scene is entered again.
        ballsLeft_ = 1;
        Enter(LAST_VOTE);
    }
    // Both sides are slot numbers. It means something only after the vote, so the painting asks
    // for it from WINNER on.
    bool HasWon() const { return vote_.Winner() == own_; }

    void End() {
        // For goods clerk_ is null and is passed on as it is.
        Contest::End(contest_, clerk_, HasWon());
        UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        Close(0);
    }

    // --- Picture
    static constexpr int STAGE_TOP = 35, HALF_WIDTH = 120;
    // The slots stand at 76, 123 and 170.
    static int SlotX(int slot) { return 76 + 47 * slot; }

    // The order makes the layers. PaintSlot draws the back of each box, then come the balls, then
    // the fronts, so that a ball drops into its box. The curtain covers all of these, while
    // entries and comment come after it and stay visible when it is closed.
    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        const int number = UserData::GetInstance().company.figures_.contests;
        DrawTitleBar(g, 1, 2, 238);
        DrawLabel(g, LT("第<0>回  ", number) + LT(contest_.name_) + LT("  ﾗﾝｸ<0>", contest_.rank_), 120, 6, SC_WINDOW_WHITE,
                  CENTERED, 228);
        FillBox(g, 0, 22, 240, 105, 0x4C2B00);
        for (int x = 0; x < 240; x += 60) DrawPicture(g, content::RESCONTEST_IMG_WALL, x, STAGE_TOP);
        for (int slot = 0; slot < ENTRANT_COUNT; ++slot) PaintSlot(g, slot);
        if (scene_ >= WINNER) PaintOutcome(g);
        PaintHost(g, 104);
        PaintBalls(g);
        for (int slot = 0; slot < ENTRANT_COUNT; ++slot) PaintGoal(g, slot, true);
        PaintCurtain(g);
        PaintBallsLeft(g);
        // The entries slide in during ENTRANTS and then remain to the end.
        if (scene_ >= ENTRANTS)
            for (int slot = 0; slot < ENTRANT_COUNT; ++slot) PaintEntry(g, slot);
        PaintComment(g);
        TouchAnywhere();
    }
    static void DrawPicture(Graphics& g, int image, int x, int y) {
        g.DrawImage(PictureSets::GetInstance().resComContest_->GetImage(image), static_cast<float>(x), static_cast<float>(y));
    }
    static void DrawSprite(Graphics& g, int seb, int x, int y, int frame) {
        const ResourceManager& set = *PictureSets::GetInstance().resComContest_;
        // An index beyond the set, or an empty place in it, draws nothing.
        if (seb < set.seb.Length() && set.seb[seb])
            set.seb[seb]->DrawFrame(g, static_cast<float>(x), static_cast<float>(y), *set.img, frame, Seb::ALL);
    }
    // Holds back the cheering and the word of regret until frame 6 of WINNER, the frame in which
    // the falling crown lands.
    bool IsOutcomeKnown() const {
        constexpr int SUSPENSE = 5; // frames
        return scene_ > WINNER || (scene_ == WINNER && count_ > SUSPENSE);
    }

    void PaintSlot(Graphics& g, int slot) const {
        const Entrant& entrant = entrants_[slot];
        const int x = SlotX(slot);
        DrawPicture(g, content::RESCONTEST_IMG_SCORE, x - 22, 37);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, vote_.Score(slot), x, 39, 0, CENTERED);
        if (scene_ == AUDIENCE && slot == own_) DrawPicture(g, content::RESCONTEST_IMG_MARKER, x - 5, 28 - 3 * StepOf(count_));
        DrawPicture(g, content::RESCONTEST_IMG_STAND, x - 23, 84);
        // Six frames on the ground, then six in the air. The flag doubles as the step of the pose,
        // and lifts the goods from 93 to 84.
        const bool cheers = IsOutcomeKnown() && slot == vote_.Winner(), jumps = cheers && frame2_ % 12 >= 6;
        PaintFigure(g, entrant, x, 87, cheers ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK, jumps);
        if (entrant.goods) DrawIconOf(g, x - 8, jumps ? 84 : 93, *entrant.goods); // above the goal
        PaintGoal(g, slot, false);
    }
    static void PaintHost(Graphics& g, int y) {
        Draw_winChara(g, WINCHARA00_PRESIDENT, 217, y);
        DrawPicture(g, content::RESCONTEST_IMG_HOST_STAND, 200, y - 10);
    }
    static void PaintFigure(Graphics& g, const Entrant& entrant, int x, int y, int pose, int step) {
        const Ref<GuestData>& figure = GuestData::data_winInfoCharaData_;
        if (!figure) return;
        // One and the same figure stands for each entrant, so its look has to be set up before
        // DrawPerson, and again for the next one.
        const Disguise look(*figure, entrant.face, entrant.body, entrant.gender);
        DrawPerson(g, x, y, figure, {pose, step, TO_THE_RIGHT});
    }
    // The boxes for the balls hop onto the stage one after the other.
    void PaintGoal(Graphics& g, int slot, bool isFront) const {
        constexpr int DELAY = 10, HEIGHT = 6, TIME = 6, LIT = 1, FRONT = 2;
        // In JUDGES each box starts ten frames after the one before: slot 2 hops from frame 20 to
        // 26. In the other scenes the age is fixed at TIME, which means standing still.
        const int age = scene_ == JUDGES ? count_ - DELAY * slot : TIME;
        // A negative age is a box whose turn has not come yet. From WINNER on the boxes are gone.
        if (scene_ < JUDGES || scene_ > COUNTED || age < 0) return;
        const int y = BallVote::LEVEL_TOP + 1 - (age < TIME ? ToInt(RuleMath::GetParabolaValue(HEIGHT, TIME, age)) : 0);
        // Two choices make the picture number: 0 back, 1 back lit, 2 front, 3 front lit.
        DrawSprite(g, content::RESCONTEST_SEB_GOAL, SlotX(slot) - 1, y, (isFront ? FRONT : 0) + (vote_.Shines(slot) ? LIT : 0));
        if (isFront) NumberDrawing::DrawNumImage(g, DARK_DIGITS, slot + 1, SlotX(slot), y - 12, 0, CENTERED);
    }
    void PaintOutcome(Graphics& g) const {
        constexpr int FALLS = 6, FROM = 25;
        // Drawn over the player's entrant only, whoever won. The crown is gone when the curtain
        // closes, the word of regret stays.
        if (HasWon()) {
            if (scene_ > HEARTS) return;
            // Falls from 25 pixels above its place within six frames. Capping the count keeps it
            // at 0 afterwards.
            const int height = scene_ == WINNER ? RuleMath::Easing(FROM, 0, FALLS, std::min(count_, FALLS), 60) : 0;
            DrawSprite(g, content::RESCONTEST_SEB_CROWN, SlotX(own_), 42 - height, 0);
        } else if (IsOutcomeKnown()) {
            NumberDrawing::Draw_fukidashi(g, LT("残念…"), SlotX(own_), 37);
        }
    }
    void PaintBalls(Graphics& g) const {
        constexpr int HUNDREDTHS = 100;
        g.ClipRect(0, 0, 240, 126);
        // Balls are kept in hundredths of a pixel, with y counted upwards from LEVEL_TOP: a y of
        // 500 is drawn 5 pixels above it.
        for (const BallVote::Ball& ball : vote_.Balls())
            DrawSprite(g, content::RESCONTEST_SEB_BALL, ball.x / HUNDREDTHS, BallVote::LEVEL_TOP - ball.y / HUNDREDTHS,
                       ball.color);
        g.PopClip();
    }
    void PaintBallsLeft(Graphics& g) const {
        constexpr int SLIDES = 6, SLIDES_AFTER = 30, AWAY = -52;
        // Appears at frame 30 of JUDGES, after the third box has landed at 26, and stays through
        // the extra ball.
        if (scene_ < JUDGES || scene_ > LAST_VOTE || (scene_ == JUDGES && count_ < SLIDES_AFTER)) return;
        const int slide = scene_ == JUDGES ? RuleMath::Easing(AWAY, 0, SLIDES, std::min(count_ - SLIDES_AFTER, SLIDES), 80) : 0;
        DrawString_colorAndFontSize(g, LT("残 <0>票", ballsLeft_), 2 + slide, 116, SC_WINDOW_WHITE, 9, LEFT);
    }
    // How far each half of the curtain is away from the middle.
    int CurtainOpening() const {
        if (scene_ < CURTAIN_OPENS) return 0;
        // Opens from 0 to 120 in 65 frames, so frame 13 gives 24.
        if (scene_ == CURTAIN_OPENS) return RuleMath::RateConvert(count_, 0, CURTAIN, 0, HALF_WIDTH);
        if (scene_ == CURTAIN_CLOSES) return RuleMath::RateConvert(count_, 0, CURTAIN, HALF_WIDTH, 0);
        return HALF_WIDTH;
    }
    void PaintCurtain(Graphics& g) const {
        constexpr int FOLD = 16, RIGHT_SIDE = 210;
        const int open = CurtainOpening();
        g.ClipRect(0, STAGE_TOP, 240, 90);
        // Eight folds on each side, mirrored about the middle and moved outwards by the opening.
        // Fully open, nothing is drawn, as the folds would lie outside the stage.
        for (int fold = 0; open < HALF_WIDTH && fold < HALF_WIDTH; fold += FOLD) {
            DrawPicture(g, content::RESCONTEST_IMG_CURTAIN, HALF_WIDTH - FOLD - fold - open, STAGE_TOP);
            DrawPicture(g, content::RESCONTEST_IMG_CURTAIN, HALF_WIDTH + fold + open, STAGE_TOP);
        }
        DrawSprite(g, content::RESCONTEST_SEB_CURTAIN_SIDE, 0, STAGE_TOP, 0);
        DrawSprite(g, content::RESCONTEST_SEB_CURTAIN_SIDE, RIGHT_SIDE, STAGE_TOP, 1);
        g.PopClip();
        // After the clip is lifted, because the clip ends at 125, where this edge begins.
        FillBox(g, 0, 125, 240, 2, 0x3D2200); // the edge of the stage
    }
    void PaintEntry(Graphics& g, int slot) const {
        constexpr int SLIDES = 14, DELAY = 17, AWAY = -240;
        // Slot 2 starts at frame 34 and is in place at 48, just before the scene can move on by
        // itself at 50. An entry whose time has not come is left out.
        const int since = scene_ == ENTRANTS ? count_ - DELAY * slot : SLIDES;
        if (since < 0) return;
        const Entrant& entrant = entrants_[slot];
        const int x = RuleMath::Easing(AWAY, 0, SLIDES, std::min(since, SLIDES), 30), y = 130 + 24 * slot;
        const bool isOwn = slot == own_;
        const std::string name = isOwn && clerk_ ? GuestData::GetName1(*clerk_) : entrant.name; // a full one has no room
        const int color = isOwn ? SC_WINDOW_RED : SC_WINDOW_BLACK;
        DrawPanel(g, x + 3, y, 233, 21, 0xFFCB2F, isOwn ? 0xFFF8DC : 0xFFAC41);
        FillBox(g, x + 5, y + 2, 34, 18, 0xFF5821);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, slot + 1, x + 8, y + 7);
        if (entrant.goods) {
            DrawIconOf(g, x + 19, y + 3, *entrant.goods);
        } else {
            g.ClipRect(static_cast<float>(x + 17), static_cast<float>(y + 2), 21, 18);
            // Drawn 30 below the top of the entry and clipped to 18 pixels, so only the upper part
            // of the figure shows.
            PaintFigure(g, entrant, x + 28, y + 30, Human::SEB_H_WALK, 0);
            g.PopClip();
        }
        DrawLabel(g, entrant.shop, x + 44, y + 4, color, LEFT, 96);
        DrawLabel(g, entrant.goods ? LT(entrant.goods->name_) : LT("<0>さん", name), x + 144, y + 4, color, LEFT, 86);
    }

    std::string Comment() const {
        static constexpr std::array LINES = {"ついに始まりましたね！",
                                             "出場選手の紹介です。",
                                             "あなどれない相手ですね。",
                                             "審査が開始された模様です。",
                                             "カーテンの向こうで",
                                             "今まさに…戦っています。",
                                             "すばらしい実技でしたね！",
                                             "さっそく審査に移ります！",
                                             "客席から審査結果が投げられます。",
                                             "客席から審査結果が投げられます。",
                                             "決戦投票です！",
                                             "結果がでました。",
                                             "<0>選手の勝利です!!",
                                             "全員に参加賞",
                                             "本日もありがとうございました。"};
        // Stops the build if a scene is added without its line, which would otherwise shift the
        // lines or read past the end.
        static_assert(LINES.size() == CURTAIN_CLOSES + 1); // one for each scene
        // Looked up in each scene, even before the vote is over, but only the line for WINNER has
        // a place for the name.
        const Entrant& winner = entrants_[vote_.Winner()];
        if (scene_ == CURTAIN_OPENS && IsForGoods()) return LT("すばらしい商品でしたね！");
        // Relies on each entrant in a goods contest having goods, the rivals too.
        if (scene_ == WINNER && IsForGoods()) return LT("<0>の勝利です!!", LT(winner.goods->name_));
        return LT(LINES[scene_], winner.name);
    }
    void PaintHearts(Graphics& g, int middle, int y) const {
        constexpr int FONT = 12, NUMBER = 20;
        const std::string before = Comment(), after = LT("を差し上げます");
        // Centres text, number and text as one piece, with 20 pixels kept for the number. Texts of
        // 72 and 84 make 176, so with the middle at 103 the line starts at 15.
        const int width = Get_strLen(g, before, FONT), x = middle - (width + NUMBER + Get_strLen(g, after, FONT)) / 2;
        DrawLabel(g, before, x, y);
        NumberDrawing::Draw_heartNum(g, DARK_DIGITS, x + width, y + 2, Contest::HEARTS_FOR_ALL, 0, LEFT);
        DrawLabel(g, after, x + width + NUMBER, y);
    }
    void PaintComment(Graphics& g) const {
        constexpr int WIDTH = 214, MIDDLE = 103, TEXT_WIDTH = 176, BOX = 38;
        // The picture is 240 high in the middle of the view, so half of what the view has more
        // lies below it. A height of 240 gives 202, one of 320 gives 242.
        const int top = (view_->GetGameHeight() + 240) / 2 - BOX; // at the lower edge of the view
        WindowDrawing::DrawBox(g, 8, top, 232, top + 24);
        // The clip widens from 1 to 214 over ten frames and so writes the comment out. During the
        // vote it is full from the start, since the line is the same as in AUDIENCE.
        const int shown = scene_ == VOTE || scene_ == LAST_VOTE ? WIDTH : RuleMath::RateConvert(count_, 0, LINE, 1, WIDTH);
        g.ClipRect(12, top, static_cast<float>(shown), 24);
        if (scene_ == HEARTS)
            PaintHearts(g, MIDDLE, top + 6);
        else
            DrawLabel(g, Comment(), MIDDLE, top + 6, SC_WINDOW_BLACK, CENTERED, TEXT_WIDTH);
        g.PopClip();
        PaintHost(g, top + 37);
        // Shown once a press would lead on, with its own count from 0. The vote takes no presses,
        // so it gets no cursor.
        if (scene_ != VOTE && scene_ != LAST_VOTE && count_ >= Length(scene_))
            Draw_btmCursor(g, 194, top + 16, count_ - Length(scene_));
    }

    const Ref<GuestData> clerk_; // either one of the staff enters
    const Ptr<GoodsData> goods_; // or these goods
    int own_ = 0;                // place of the player's entrant
    Contest::Entrants entrants_;
    BallVote vote_;
    int scene_ = GREETING, count_ = 0; // count_: frames of this scene
    int ballsLeft_ = 0;
};

} // namespace

// Each of the two overloads leaves the other kind null, and Comment and PaintEntry rely on that to
// tell staff from goods.
Ref<SubForm> MakeContestShow(ContestData& contest, const Ref<GuestData>& clerk) {
    return New<ContestShow>(contest, clerk, nullptr);
}
Ref<SubForm> MakeContestShow(ContestData& contest, GoodsData& goods) {
    // Keeps the address of the goods, so they have to stay in place until the show is over.
    return New<ContestShow>(contest, nullptr, &goods);
}

} // namespace lumistra
