// Where the next festival will be: people gather, the mayor keeps them waiting, and there is joy or sorrow.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/kit/Lib_Random.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownMapData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// Announces where the next festival is held: a crowd walks in, the answer is held back, and then
// people cheer or weep. Step() is the clock. It counts frames in count_, moves step_ on and starts
// the tune and the jingle, while Paint() and its helpers derive texts, poses and places from these
// two fields. SetUp() must have run before, since painting relies on the crowd and the venue name
// it chooses. The flag isElsewhere_ decides the name, the jingle, the last words and which steps
// are passed through.
constexpr std::array<const char*, 11> OTHER_TOWNS = {"トナリノタウン", "ふんばりタウン", "みどりタウン", "みなとタウン",
                                                     "たんぽぽタウン", "ひだまりタウン", "さざなみ公国", "ｵｵﾃﾞﾝｼﾃｨ",
                                                     "こがねタウン",   "ゆうひタウン",   "首都圏タウン"};

// Has steps instead of a play, and only the look of a notice.
class FestivalVenue : public NoticeWindow {
public:
    FestivalVenue(const PolicyData& festival, bool isElsewhere) : festival_(festival), isElsewhere_(isElsewhere) {
        type_ = TYPE_EVENT_FESTIVAL_ANNOUNCE;
    }

private:
    enum Steps { AWAY, WALK_IN, GATHERED, OPENING, QUESTION, SILENCE, HEARTBEAT, LAST_MOMENT, ANSWER, JUMP, BREATH, END };
    // One length for each step, in the order of Steps. A new step needs its entry at the same
    // position, and END must stay last because it sizes the array.
    static constexpr std::array<int, END + 1> LENGTHS = {5, 20, 15, 30, 30, 5, 30, 5, 30, 10, 20, 30}; // frames
    // The president stands farthest to the right, at 94, and 94 - 105 = -11 puts even that place
    // beyond the left edge.
    static constexpr int FESTIVAL_TUNE = GameConstants::RESSOUND_SND_BGM_LOOP_DONDOKO, PEOPLE = 6, OFF_STAGE = -105;

    int Length() const { return LENGTHS[step_]; }

    void SetUp() override {
        std::vector<Ref<GuestData>> known;
        const auto& guests = AppData::GetInstance().tables.guestData_;
        for (const Ref<GuestData>& guest : guests)
            if (guest->IsKnownGuest()) known.push_back(guest);
        // Keeps the list from being empty for the draws below when no guest is known yet.
        if (known.empty()) known.push_back(guests[0]);
        // Each place is drawn separately, so one guest may stand in the crowd twice. PaintCrowd()
        // reads exactly PEOPLE entries of cast_.
        for (int i = 0; i < PEOPLE; ++i) cast_.push_back(Lib::Random(known));
        // Chosen once and kept, because a draw at each painting would change the town from frame
        // to frame.
        venue_ = LT(isElsewhere_ ? OTHER_TOWNS[Lib::Random(static_cast<int>(OTHER_TOWNS.size()))]
                                 : UserData::GetInstance().mayor.GetTownMapData().name_);
    }

    void Step() override {
        if (frame_ == 1) UserData::GetInstance().music.Change_bgm(FESTIVAL_TUNE);
        // While a step waits, count_ goes on growing. A press before the step has run its length
        // does nothing: in OPENING one at frame 12 of 30 is passed over, and from frame 30 on it
        // counts.
        if (++count_ < Length() || (Waits() && !IsDecided())) return;
        if (step_ == END) return End();
        // step_ is still LAST_MOMENT here, so the jingle starts in the same call that brings in
        // ANSWER.
        if (step_ == LAST_MOMENT) AppData::GetInstance().sound.PlayJingle(isElsewhere_ ? JINGLE_SORROW : JINGLE_JOY);
        const bool isSorrow = step_ == ANSWER && isElsewhere_; // nobody jumps for joy
        // Sorrow goes from ANSWER straight to END, while joy passes through JUMP and BREATH first.
        step_ = isSorrow ? END : static_cast<Steps>(step_ + 1);
        count_ = 0;
    }
    bool Waits() const { return step_ == OPENING || step_ == LAST_MOMENT || step_ == END; } // until a press
    // Puts the town's music back before closing; the base's Grant() is not called, as this scene
    // has nothing to give.
    void End() override {
        UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        Close();
    }

    std::vector<Line> Lines() const {
        if (step_ < OPENING) return {};
        if (step_ == OPENING) return {"開催地を発表します!"};
        if (step_ < ANSWER) return {"次の開催地は…"};
        if (!isElsewhere_) return {LT("<0>になりました!!", venue_)};
        return {LT("<0>になりました…。", venue_), "次回また頑張りましょう…。"};
    }
    const char* Words() const {
        if (step_ == HEARTBEAT || step_ == LAST_MOMENT) return "ドキドキ";
        if (step_ == JUMP) return "やった！";
        if (step_ != END || !IsActive()) return nullptr;
        return isElsewhere_ ? "しくしく" : "万歳！";
    }
    bool IsActive() const { // they speak and cheer again and again
        // Frames 0 to 23 of a round are active, 24 to 33 are a pause, and frame 34 starts the next
        // round.
        constexpr int ROUND = 34, ACTIVE = 24;
        return count_ % ROUND < ACTIVE;
    }

    void Paint(Graphics& g) override {
        PaintTitle(g, LT("<0>開催地の発表", festival_.eventName_));
        PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK05);
        // Cuts people and podium off at the stage. It has to be popped before the text box is
        // drawn, which lies outside.
        g.ClipRect(1, 78, 238, 80);
        PaintCrowd(g);
        PaintPodium(g);
        g.PopClip();
        Draw_baseWinBtmBox(g);
        const bool unrolls = step_ == OPENING || step_ == QUESTION || (step_ == ANSWER && isElsewhere_);
        // Text unrolls only in steps that bring new words. The steps after them show it whole, and
        // the joyful answer appears at once.
        PaintLines(g, Lines(), unrolls ? RuleMath::RateConvert(count_, 0, Length(), 0, UNROLLED) : UNROLLED);
        if (Waits() && count_ >= Length()) Draw_btmCursor(g, 229, 217, count_ - Length());
        TouchAnywhere();
    }

    void PaintCrowd(Graphics& g) const {
        constexpr int JUMP_HEIGHT = 6, ROW = 3;
        const bool walks = step_ == WALK_IN, jumps = step_ == JUMP, cheers = step_ == END && !isElsewhere_;
        int away = 0; // from the places at which all will stand
        if (step_ == AWAY) away = OFF_STAGE;
        // At frame 10 of 20 everybody is still about 52 pixels to the left of their place.
        if (walks) away = RuleMath::RateConvert(count_, 0, Length(), OFF_STAGE, 0);
        const int up = jumps ? ToInt(RuleMath::GetParabolaValue(JUMP_HEIGHT, Length(), count_)) : 0;
        const bool raisesArms = jumps || (cheers && IsActive());
        const int step = raisesArms ? 1 : walks ? WalkStep(count_) : 0;
        for (int i = 0; i < PEOPLE; ++i) {
            // Two rows of three: person 0 stands at x 17, y 145 and person 3 at x 7, y 150. The
            // nearer row comes later in the loop and so covers the other.
            const int x = 17 + 17 * (i % ROW) - 10 * (i / ROW) + away, y = 145 + 5 * (i / ROW);
            const int motion = jumps ? Human::SEB_H_JAMP_GLAD : cheers ? Human::SEB_H_CHEER_GLAD : 0;
            DrawPerson(g, x, y, cast_[i], {motion, step, TO_THE_RIGHT, frame2_, up});
        }
        const bool weeps = step_ == END && !cheers;
        const WinCharaSeb pose = jumps || cheers ? WINCHARA_SEB_CHEER : weeps ? WINCHARA_SEB_SAD : WINCHARA_SEB_WALK;
        const int frame = weeps ? StepOf(count_) : step;
        Draw_winChara(g, WINCHARA01_HISHO, 72 + away, 148 - up, pose, TO_THE_RIGHT, frame);
        Draw_winChara(g, WINCHARA00_PRESIDENT, 94 + away, 144 - up, pose, TO_THE_RIGHT, frame);
        if (const char* words = Words()) NumberDrawing::Draw_fukidashi(g, LT(words), 94, 92 - up);
    }
    void PaintPodium(Graphics& g) const {
        constexpr int PODIUM_X = 138, WIDTH = 102, PLANK = 17;
        constexpr int EDGE = 0x573343, BOARDS = 0xEEC287, FRONT = 0xC6895C, JOINT = 0x8E5549, SCREEN_EDGE = 0x46406A,
                      SCREEN = 0xCCF6E7;
        FillBox(g, PODIUM_X, 129, WIDTH, 22, EDGE);
        FillBox(g, PODIUM_X + 1, 130, WIDTH, 8, BOARDS);
        FillBox(g, PODIUM_X + 1, 139, WIDTH, 11, FRONT);
        // Joints fall at 155, 172, 189, 206 and 223; the next would be 240, the podium's end.
        for (int x = PODIUM_X + PLANK; x < PODIUM_X + WIDTH; x += PLANK) FillBox(g, x, 139, 1, 11, JOINT);
        FillBox(g, 174, 83, 60, 29, EDGE);
        FillBox(g, 175, 84, 58, 27, SCREEN_EDGE);
        FillBox(g, 177, 86, 54, 23, SCREEN);
        Draw_mayorSet(g, 204, 136, UserData::GetInstance().mayor.GetNowMayorData(), frame2_);
        constexpr int MIDDLE = 196, RIGHT_EDGE = 230, FONT = 12;
        const std::string call = venue_ + "!";
        if (step_ >= ANSWER)
            NumberDrawing::Draw_fukidashi(g, call, std::min(MIDDLE, RIGHT_EDGE - Get_strLen(g, call, FONT) / 2), 88,
                                          isElsewhere_ ? SC_WINDOW_BLACK : SC_WINDOW_BLUE);
    }

    // Only a reference, so the policy must outlive the notice.
    const PolicyData& festival_;
    const bool isElsewhere_;
    std::string venue_;
    Steps step_ = AWAY;
    int count_ = 0; // frames of the step
};

} // namespace

Ref<SubForm> MakeFestivalVenue(const PolicyData& festival, bool isElsewhere) {
    return New<FestivalVenue>(festival, isElsewhere);
}

} // namespace lumistra
