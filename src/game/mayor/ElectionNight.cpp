// The votes for a new mayor are counted. Before that, another window shows what people think of the candidates.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "game/draw/Disguise.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Random.h"
#include "game/mayor/MayorWindows.h"
#include "game/notice/Notices.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/town/Election.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// draw: DrawPerson or DrawHead
void PaintCandidate(decltype(WindowTools::DrawPerson)& draw, Graphics& g, const Election::Candidate& candidate, int x, int y,
                    const PersonPose& pose = {}) {
    // One shared figure serves for every candidate. It gets this candidate's face, body and gender
    // through look, which has to stay in scope until draw is done. Without the figure nothing is
    // painted.
    const Ref<GuestData>& figure = GuestData::data_winInfoCharaData_;
    if (!figure) return;
    const Disguise look(*figure, candidate.face, candidate.body, candidate.gender);
    draw(g, x, y, figure, pose);
}

// Shows the candidates with their scores and one remark, picked once on opening so that it doesn't
// change from frame to frame.
class Poll : public SubForm {
public:
    explicit Poll(const Election& election) : election_(election) { type_ = TYPE_MAYOR_ELECTION_INFO; }

private:
    // A copy, so the window keeps its own candidates whatever happens to the election it was made
    // from.
    const Election election_;
    int remark_ = 0;
    // The first one is for a mayor who leads and names nobody. The next two are about who leads, the last ones about the
    // player's.
    static constexpr std::array REMARKS = {"さすが現職候補です", "が圧倒的ですね", "が優勢ですね", "に注目です!", "を応援します"};

    void SetUp() override {
        const auto& candidates = election_.Candidates();
        // front() below needs at least one candidate. With none, remark_ stays 0.
        if (candidates.empty()) return;
        // The incumbent has to be first in the list and first in rank. Only then can remark 0,
        // which names nobody, be picked; the remarks about the player's candidate have rate 0 in
        // that case.
        const bool isMayorAhead = candidates.front().post == Election::INCUMBENT && candidates.front().rank == 0;
        remark_ = RuleMath::GetAryRateIndex2(isMayorAhead ? std::array{40, 40, 40, 0, 0} : std::array{0, 40, 40, 40, 20});
    }
    void Step() override {
        if (frame_ == 1) UserData::GetInstance().music.Change_bgm(GameConstants::RESSOUND_SND_BGM_LOOP_DONDOKO);
        if (IsDecided()) Close();
    }
    // What tips people give before the vote: the favourite, the next one and the outsider.
    static int SignOf(const Election::Candidate& candidate) {
        static constexpr std::array SIGNS = {3, 2, -1, -1, 0};
        // rank must lie between 0 and 4. Rank 1, for example, gives picture 2, while ranks 2 and 3
        // give -1, for which Paint leaves the icon out.
        return SIGNS[candidate.rank];
    }
    std::string Remark() const {
        constexpr int FIRST_OF_OWN = 3;
        const std::string words = LT(REMARKS[remark_]);
        if (remark_ == 0) return words;
        // Remarks 1 and 2 look for the candidate of rank 0, remarks 3 and 4 for the one with the
        // clerk's looks. If nobody fits, the line stays empty.
        for (const Election::Candidate& each : election_.Candidates())
            if (remark_ < FIRST_OF_OWN ? each.rank == 0 : each.looks == Election::LOOKS_OF_CLERK) return each.GetName() + words;
        return {};
    }
    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        WindowDrawing::DrawWindow2(g, 238, 197, "立候補者情報");
        WindowDrawing::DrawBox3(g, 12, 70, 222, 176);
        WindowDrawing::DrawBox3(g, 12, 177, 222, 196);
        WindowDrawing::DrawVerticalScroll(g, 226, 71, 5, 105, 0, 4, 5);
        DrawLabel(g, "候補者", 24, 54, SC_WINDOW_BLACK, LEFT, 70);
        DrawLabel(g, "選挙前の人気調査", 165, 54, SC_WINDOW_BLACK, CENTERED, 110);
        int y = 76;
        for (const Election::Candidate& each : election_.Candidates()) {
            PaintCandidate(DrawHead, g, each, 33, y + 24);
            DrawLabel(g, each.GetName(), 46, y + 1, SC_WINDOW_BLACK, LEFT, 110);
            if (const int sign = SignOf(each); sign >= 0) Icons::Draw_icon(g, 160, y + 1, Icons::ICON_SIGN, sign);
            NumberDrawing::Draw_scoreValue(g, 214, y + 2, each.score, DARK_DIGITS, RIGHT);
            y += 20;
        }
        DrawLabel(g, Remark(), 20, 181, SC_WINDOW_BLACK, LEFT, 172);
        // The figure is taller than its place beside the remark, so only the part within these 24
        // by 21 pixels shows.
        g.ClipRect(194, 175, 24, 21);
        Draw_winChara(g, WINCHARA01_HISHO, 206, 203);
        g.PopClip();
        constexpr int WIDTH = 100;
        DrawOkButton(g, 202, true, "選挙ｽﾀｰﾄ!", WIDTH);
        TouchAnywhere();
    }
};

// Runs through three phases, each with its own frame count from 0: panels slide in, votes are
// counted, the winner is shown. Step alone moves phases and votes on; the painting methods derive
// every position and pose from phase_, count_ and the candidates' modes.
class ElectionNight : public SubForm {
    enum Phase { INTRODUCTION, COUNT, RESULT };
    // The values double as the picture number of the pose in PaintFigure, so their order matters.
    enum Gift { STANDS, GIVES, BOWS }; // the steps of the pose
    // Frames of the introduction: a panel comes every EACH, a finger points at the player's candidate, the title changes at
    // STARTS.
    static constexpr int EACH = 21, POINTS_FROM = 136, POINTS_UNTIL = 186, STARTS = 196, INTRODUCED = 247;
    // Frames of the result: the title changes at TOLD, the winner is shown, and from DONE on a key ends it.
    static constexpr int TOLD = 10, ANNOUNCED = 56, FIREWORK_ENDS = 68, DONE = 83;
    static constexpr int SLIDE = 16; // as long as panels and titles take to their places

    // The candidates must be ready before the first frame, when the poll takes its copy of them.
    void SetUp() override { election_.Prepare(); }
    void Enter(Phase phase) {
        phase_ = phase;
        count_ = 0;
    }
    void Step() override {
        // The early return keeps count_ at 0, so the introduction starts from its beginning after
        // the poll.
        if (frame_ == 1) return static_cast<void>(Push(MakePoll(election_)));
        ++count_;
        if (phase_ == INTRODUCTION) {
            // Holding the key doubles the speed: 124 frames instead of 247. count_ then skips
            // numbers, so the introduction has to compare with >= and <, not with ==.
            if (canvas_->CheckKeyState(Canvas::KEY_SELECT)) ++count_;
            if (count_ >= INTRODUCED) Enter(COUNT);
        } else if (phase_ == COUNT) {
            // One step of the count each frame; the election itself decides when it is over.
            election_.Step();
            if (election_.IsCounted()) Enter(RESULT);
        } else {
            // An exact comparison is enough here, since count_ grows by one in this phase, and it
            // makes the sound play just once.
            if (count_ == ANNOUNCED) Announce();
            if (count_ >= DONE && IsDecided()) End();
        }
    }
    bool HasWon() const { return election_.Leader().looks == Election::LOOKS_OF_CLERK; }
    void Announce() const {
        AppData& game = AppData::GetInstance();
        if (HasWon())
            game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        else
            game.sound.PlayJingle(GameConstants::RESSOUND_SND_SE_KANASHIMI);
    }
    void End() {
        // The new mayor's window is made while the clerk is still a clerk; TakeOffice follows.
        if (HasWon()) Push(MakeNewMayor(Election::GetClerk())); // seen before what the office does for the clerk
        election_.TakeOffice();
        if (!HasWon()) {
            Refuse(EventIds::EVENT_SELECTION_LOSE);
            // Only a defeat brings back the town's music here.
            UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        }
        Close();
    }

    // A new title slides down to its place.
    int TitleAbove() const {
        // Returns by how many pixels the title is still too high. At count 196 of the introduction
        // it is 16, at 204 it is 8, from 212 on 0. Before the change the old title rests at 0, and
        // during the count the title doesn't slide at all.
        if (phase_ == COUNT) return 0;
        const int since = count_ - (phase_ == INTRODUCTION ? STARTS : TOLD);
        return since < 0 ? 0 : std::max(SLIDE - since, 0);
    }
    std::string Title() const {
        // In the first 10 frames of the result neither this line nor the next applies, so the
        // final number of votes stays readable a little longer.
        if (phase_ == RESULT && count_ >= TOLD) return LT("開票終了");
        if (phase_ == INTRODUCTION) return LT(count_ < STARTS ? "市長選開票" : "市長選開票スタート!!");
        std::int64_t votes = 0;
        for (const Election::Candidate& each : election_.Candidates()) votes += each.votes;
        return LT("市長選開票  投票数<0>票(<1>%)",
                  NumberDrawing::CommaSeparate(votes) + "\t" + std::to_string(election_.Progress()));
    }
    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        DrawTitleBar(g, 1, 10, 238);
        // Cuts off a sliding title above the bar, so it seems to come out from under the edge.
        g.ClipRect(1, 10, 238, 20);
        DrawLabel(g, Title(), 120, 14 - TitleAbove(), SC_WINDOW_WHITE, CENTERED, 228);
        g.PopClip();
        for (int i = 0; i < static_cast<int>(election_.Candidates().size()); ++i) PaintPanel(g, i);
        if (phase_ == RESULT && count_ >= DONE) Draw_btmCursor(g, 229, 228, count_ - DONE);
        // The introduction reacts to a key held down, the later phases to a single press, and the
        // touch areas follow that.
        if (phase_ == INTRODUCTION)
            HoldAnywhere();
        else
            TouchAnywhere();
    }
    // The player has been told that this one wins.
    bool IsAnnounced(const Election::Candidate& each) const {
        // Compares addresses, so the candidate must be a reference into election_'s own list; a
        // copy would not be recognized.
        return phase_ == RESULT && count_ >= ANNOUNCED && &each == &election_.Leader();
    }
    // Panels slide in one after the other; who gives up shakes and sinks.
    void PaintPanel(Graphics& g, int i) const {
        constexpr int SINKS = 30, HEIGHT = 35;
        const Election::Candidate& each = election_.Candidates()[i];
        // The row of one who is gone stays empty: places depend on the index, and the others don't
        // move up.
        if (each.mode == Election::GONE) return;
        const int top = 36 + 38 * i;
        int x = 7, y = top;
        if (phase_ == INTRODUCTION) {
            // Panel 2 starts at count 42 and has come from x = -233 to 7 by count 58; min holds it
            // there.
            const int since = count_ - EACH * i;
            if (since < 0) return;
            x = RuleMath::Easing(-233, 7, SLIDE, std::min(since, SLIDE), 60);
        } else if (each.mode == Election::DROPS_OUT) {
            x = 6 + Lib::Random(3);
            // Stays in place for the first 30 frames, then sinks by the height of a row until
            // DROP_TIME.
            y += RuleMath::RateConvert(each.count, SINKS, Election::DROP_TIME, 0, HEIGHT);
        }
        const bool isOwn = each.looks == Election::LOOKS_OF_CLERK, wins = IsAnnounced(each);
        // Clips to the panel's own row, so a sinking panel disappears at its lower edge instead of
        // covering the next one, 38 pixels further down.
        g.ClipRect(0, top, 240, HEIGHT);
        DrawPanel(g, x, y, 224, 34, wins ? YELLOW_EDGE : 0xC0CCF6, wins ? YELLOW : SC_WINDOW_WHITE);
        PaintFigure(g, each, x, y, phase_ == INTRODUCTION && count_ - EACH * i < SLIDE);
        DrawLabel(g, each.GetName(), x + 36, y + 11, isOwn ? SC_WINDOW_RED : SC_WINDOW_BLACK, LEFT, 72);
        PaintVotes(g, each, x + 110, y);
        if (isOwn && phase_ == INTRODUCTION && count_ >= POINTS_FROM && count_ < POINTS_UNTIL)
            WindowDrawing::DrawComSeb(g, x + 8 - 3 * StepOf(count_, 2, 5), y + 19, content::RESCOM_SEB_FINGER_R, 0);
        g.PopClip();
    }
    // Dropping out goes before cheering, and cheering before the bag.
    static int PoseOf(const Election::Candidate& each, bool cheers, Gift gift) {
        if (each.mode == Election::DROPS_OUT) return Human::SEB_H_CHEER_SAD;
        if (cheers) return Human::SEB_H_CHEER;
        return gift == STANDS ? Human::SEB_H_WALK : Human::SEB_H_GET;
    }
    void PaintFigure(Graphics& g, const Election::Candidate& each, int x, int y, bool comes) const {
        constexpr int BAG = 17; // a large one, held to the right
        // Cheers on three occasions: as the announced winner, when the count says so, and while
        // the panel slides in.
        const bool cheers = IsAnnounced(each) || (phase_ == COUNT && each.mode == Election::CHEER) || comes;
        const Gift gift = phase_ == COUNT && each.mode == Election::PRESENT ? GiftStep(each.count) : STANDS;
        PaintCandidate(DrawPerson, g, each, x + 20, y + 32,
                       {PoseOf(each, cheers, gift), cheers ? StepOf(frame2_) : gift, each.IsIn() ? TO_THE_RIGHT : each.facing});
        if (gift == GIVES)
            WindowDrawing::DrawSeb(g, x + 30, y + 33, content::RESCOM_SEB_SHOPBAG00, content::RESCOM_IMG_SHOPBAG00, BAG);
        if (!IsAnnounced(each)) return;
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_HUNT_ROSETTE, x + 2, y + 18);
        // Shown for 12 frames, three for each picture, so pictures 0 to 3 appear.
        if (count_ < FIREWORK_ENDS)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, x + 8, y + 24, content::RESEFFECT_SEB_FIREWORKS,
                                                           (count_ - ANNOUNCED) / 3);
    }
    void PaintVotes(Graphics& g, const Election::Candidate& each, int x, int y) const {
        constexpr int MOST = 100;
        // A full bar stands for one and a half times the largest share, which leaves room on the
        // right. If that share is 1000, the scale ends at 1500 and 750 votes fill 50 of 100
        // pixels. The lower limit of 1 avoids an empty range when the share is 0.
        const int length = RuleMath::RateConvert(each.votes, 0, std::max(election_.LargestShare() * 3 / 2, 1), 0, MOST);
        FillBox(g, x, y + 2, 112, 31, 0x6FABE0);
        FillBox(g, x + 6, y + 7, MOST, 7, 0x000000);
        FillBox(g, x + 6, y + 7, length, 7, IsAnnounced(each) ? 0xFF0000 : 0x9CFF0C);
        if (phase_ == COUNT && (each.mode == Election::CHEER || each.mode == Election::PRESENT))
            PaintSparkle(g, each.count, x + 6 + length, y + 10);
        DrawLabel(g, LT("<0>票", NumberDrawing::CommaSeparate(each.votes)), x + 107, y + 18, SC_WINDOW_WHITE, RIGHT, 100);
    }
    // Whoever wins people over for a while shines at the end of the bar.
    static void PaintSparkle(Graphics& g, int count, int x, int y) {
        constexpr int FROM = 10, UNTIL = 30, SMALL = 6, HALF = 5;
        // HALF centers the sparkle on the tip of the bar, which moves as votes come in.
        if (count >= FROM && count < UNTIL)
            WindowDrawing::DrawComSeb(g, x - HALF, y - HALF, content::RESCOM_SEB_WINOBJ_CLERK05, SMALL + StepOf(count - FROM));
    }
    // Candidates hold out a bag and bow, again and again.
    static Gift GiftStep(int count) {
        constexpr int ROUND = 26, GIVES_FROM = 3, BOWS_FROM = 23;
        // Within each 26 frames, 0 to 2 stand, 3 to 22 hold out the bag and 23 to 25 bow. Count
        // 30, for example, is step 4 of the second round: GIVES.
        const int step = count % ROUND;
        if (step < GIVES_FROM) return STANDS;
        return step < BOWS_FROM ? GIVES : BOWS;
    }

    Election election_;
    Phase phase_ = INTRODUCTION;
    int count_ = 0; // frames of the phase
};

} // namespace

Ref<SubForm> MakePoll(const Election& election) {
    return New<Poll>(election);
}

MAKE_SCREEN(ElectionNight)

} // namespace lumistra
