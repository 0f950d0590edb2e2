// Before a trip: whether the staff shall be called, for some hearts; some of them come; and the party stands ready to be sent
// off.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/SubForm.h"
#include "game/trip/TripScene.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/TripVolunteers.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// The first of the windows before a trip: it takes the hearts and opens TripGathering, which opens
// the list of participants; the departure is reached from there. Each hands the park on to the
// next.
class TripCall : public SubForm {
public:
    explicit TripCall(const Ref<Store>& park) : park_(park) { type_ = TYPE_COMPANYTRIP_RECRUIT; }

private:
    Cost Price() const { return {.hearts = park_->GetParkSearchCost()}; }

    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // select_ 0 is the button that calls; the other button and a step back just close.
        if (IsDecided() && select_ == 0)
            Call();
        else if (IsDecided() || IsBack())
            Close();
    }
    void Call() {
        // Asked before paying, so that no hearts are spent when nobody can come. If the payment
        // fails, Close is not reached and the question stays.
        if (!TripVolunteers::AreThere()) return Refuse(EventIds::EVENT_CLERK0);
        if (!Price().Pay(Purse::RECORD_ID_ELSE)) return;
        Push(MakeTripGathering(park_));
        Close();
    }

    void Paint(Graphics& g) override {
        const Cost price = Price();
        DrawDialog(g, 211, 79, 160);
        DrawSecretary(g);
        NumberDrawing::Draw_heartNum(g, PriceDigits(price.CanPay()), 120, 128, price.hearts, 2, CENTERED);
        DrawLabel(g, "お宝探しの募集をします", 121, 143, SC_WINDOW_BLACK, CENTERED, 176);
        DrawTwoButtons(g, 166, select_, "募集する", "待って!");
    }

    const Ref<Store> park_;
};

// The secretary calls, and some of the staff come.
class TripGathering : public TripScene {
public:
    explicit TripGathering(const Ref<Store>& park) : TripScene(TYPE_COMPANYTRIP_RECRUITANIME, park) {}

private:
    // Run through in this order. Move goes on by time, except from GATHER, which ends when
    // everybody has arrived. QUIET, CALL and LISTEN take 10 + 35 + 5 = 50 Moves before the
    // gathering begins.
    enum Phase { QUIET, CALL, LISTEN, GATHER, READY };
    static constexpr std::array LENGTHS = {10, 35, 5, 0, 10}; // frames; all gather in their own time
    static constexpr std::array WORDS = {"楽しみ", "わいわい", "準備万端!", "どこ行くの", "ワクワク"};
    static constexpr int SILENT = -1, SECRETARY_X = 64, LEFTMOST = 101, RIGHTMOST = 200;

    struct Volunteer {
        Ref<GuestData> clerk;
        int goal;
        int count = 0; // frames since he set off; negative until then
        int x = 260;
        int words = SILENT, wordsFrom = 0; // which of WORDS, and the count at which he says them
        bool IsThere() const { return count >= 0 && x == goal; }
    };
    std::vector<Volunteer> volunteers_;
    int phase_ = QUIET, count_ = 0;

    // --- Who comes
    void SetUp() override {
        // The places come first, because ChooseTimes deals the delays in the sorted order of
        // volunteers_.
        ChoosePlaces(TripVolunteers::Call());
        ChooseTimes();
    }
    // Each has a place of his own, rather near the secretary.
    void ChoosePlaces(const Party& party) {
        constexpr int PLACES = 8;
        // One weight for a place; it drops to 0 when the place is taken, so nobody shares one.
        // That holds for up to eight people.
        std::array<int, PLACES> weights;
        for (int i = 0; i < PLACES; ++i) weights[i] = RuleMath::Easing(130, 100, PLACES - 1, i, 70);
        for (const Ref<GuestData>& clerk : party) {
            const int place = RuleMath::GetAryRateIndex2(weights);
            weights[place] = 0;
            volunteers_.push_back({clerk, RuleMath::RateConvert(place, 0, PLACES - 1, LEFTMOST, RIGHTMOST)});
        }
        // The smallest goal comes first and so sets off first: those who walk furthest need not
        // pass others who already stand.
        std::ranges::sort(volunteers_, {}, &Volunteer::goal);
    }
    // When each sets off, one after the other, and what he says when.
    void ChooseTimes() {
        constexpr int FIRST = 5, NEXT = 7, SPREAD = 20, TALKATIVE = 45;
        int delay = FIRST;
        for (Volunteer& volunteer : volunteers_) {
            // Counts up to 0 in GATHER, and from there he walks. The first waits 5 Moves, each
            // further one at least 7 more than the one before.
            volunteer.count = -delay;
            if (Happens(TALKATIVE)) {
                volunteer.words = RuleMath::Random(static_cast<int>(WORDS.size()));
                // This is compared with count, which begins at -delay. With a delay of 30 and 20
                // drawn he speaks at count 50, which is Move 80 of the gathering.
                volunteer.wordsFrom = delay + RandomBetween(5, 40); // who comes later lets more time pass
            }
            delay += RuleMath::Random(SPREAD) + NEXT;
        }
    }

    // --- How they come
    void Step() override {
        // Pace() is read once, before the loop: when READY begins in the middle, the remaining
        // Moves still run.
        for (int i = phase_ == GATHER ? Pace() : 1; i > 0; --i) Move();
        // No press is heeded until READY has lasted 10 Moves; after that it waits for one.
        if (phase_ != READY || count_ < LENGTHS[READY] || !IsDecided()) return;
        Push(MakeParticipants(park_));
        Close();
    }
    void Move() {
        constexpr int SPEED = 2;
        // Goes on in READY, so that someone who has arrived can still say his words.
        if (phase_ >= GATHER)
            for (Volunteer& volunteer : volunteers_) ++volunteer.count;
        ++count_;
        if (phase_ == GATHER) {
            // A goal of 200 takes (260 - 200) / 2 = 30 Moves. For an odd distance max cuts the
            // last step short, so that x meets the goal.
            for (Volunteer& volunteer : volunteers_)
                if (volunteer.count >= 0) volunteer.x = std::max(volunteer.x - SPEED, volunteer.goal);
            // True at once for an empty list.
            if (std::ranges::all_of(volunteers_, &Volunteer::IsThere)) Enter(READY);
        } else if (phase_ < READY && count_ >= LENGTHS[phase_]) {
            Enter(phase_ + 1);
        }
    }
    void Enter(int phase) {
        phase_ = phase;
        count_ = 0;
        if (phase == GATHER) frame_ = 0;
    }

    // --- Picture
    void Paint(Graphics& g) override {
        constexpr int SPEAKS_FOR = 40;
        PaintPark(g, "お宝探しの募集");
        const bool calls = phase_ >= CALL && phase_ <= GATHER;
        Draw_winChara(g, WINCHARA01_HISHO, SECRETARY_X, FEET, calls ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK, TO_THE_RIGHT,
                      calls ? StepOf(frame2_) : 0);
        // Those who walk in start at 260 and come into sight at its edge; the bubbles are drawn
        // after PopClip and are not cut by it.
        g.ClipRect(1, 78, 238, 80);
        for (const Volunteer& volunteer : volunteers_)
            if (volunteer.count >= 0)
                PaintFigure(g, volunteer.clerk, volunteer.x, FEET, {.step = volunteer.IsThere() ? 0 : WalkStep(volunteer.count)});
        g.PopClip();
        if (phase_ == CALL) NumberDrawing::Draw_fukidashi(g, LT("みんな集まれー!"), SECRETARY_X, BUBBLE);
        for (const Volunteer& volunteer : volunteers_) {
            const int spoken = volunteer.count - volunteer.wordsFrom;
            if (volunteer.words != SILENT && spoken >= 0 && spoken < SPEAKS_FOR)
                NumberDrawing::Draw_fukidashi(g, LT(WORDS[volunteer.words]), volunteer.x, BUBBLE);
        }
        Draw_baseWinBtmBox(g);
        if (phase_ >= GATHER) EventWindow::PaintLines(g, {"お宝探しの呼びかけに", "多数のｽﾀｯﾌが集まってます!!"}, frame_);
        if (phase_ == READY && count_ >= LENGTHS[READY]) Draw_btmCursor(g, 229, 217, count_ - LENGTHS[READY]);
        if (phase_ == GATHER)
            HoldAnywhere();
        else
            TouchAnywhere();
    }
};

// The party stands ready; the player sends it off.
class TripDeparture : public TripScene {
public:
    // Opened from the list of participants, which closes as well if the answer is 0.
    explicit TripDeparture(const Ref<Store>& park) : TripScene(TYPE_COMPANYTRIP_RECRUITLIST_TOP, park) {}

private:
    // Frames after the yes: hop below 10, bubble from 10 to 39, walk to the left from 40 to 100.
    enum Marks { LANDS = 10, LEAVES = 40, GONE = 100 };
    enum Page { QUESTION, FAREWELL };
    Party party_;
    bool isHurried_ = false;

    void SetUp() override { party_ = TheParty(); }
    void Step() override {
        constexpr int HURRY = 4;
        if (page_ == QUESTION) return Ask();
        if (IsDecided()) isHurried_ = true;
        // Leaps to the walk, then adds 4 a step: from 40 the mark of 100 is reached after at most
        // 15 steps.
        if (isHurried_) frame_ = frame_ < LEAVES ? int{LEAVES} : frame_ + HURRY;
        if (frame_ < GONE) return;
        UserData::GetInstance().exploration.Regist_search(*park_);
        Close(0);
    }
    void Ask() {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided()) {
            // Closes without an answer of 0, so the list of participants stays open with its
            // party.
            if (select_ != 0) return Close();
            page_ = FAREWELL;
            frame_ = 0;
        } else if (IsBack()) {
            Close();
        }
    }

    // --- Picture
    void Paint(Graphics& g) override {
        PaintPark(g, "お宝探しの募集");
        constexpr int PLATE_Y = 82, PLATE = 86;
        PaintPlate(g, 120 - PLATE / 2, PLATE_Y, PLATE);
        PaintStamina(g, PLATE_Y + 2, UserData::GetInstance().exploration.PartyStrength(), SC_WINDOW_BLACK);
        g.ClipRect(1, 78, 238, 80);
        PaintParty(g);
        g.PopClip();
        if (page_ == FAREWELL && frame_ >= LANDS && frame_ < LEAVES)
            NumberDrawing::Draw_fukidashi(g, LT("行ってきます!"), 120, BUBBLE);
        Draw_baseWinBtmBox(g);
        PaintGoal(g);
        PaintAnswer(g, 45, 0, "出発する");
        PaintAnswer(g, 144, 1, "考え直す");
        if (page_ == FAREWELL && !isHurried_) TouchAnywhere();
    }
    void PaintAnswer(Graphics& g, int x, int number, const char* label) const {
        constexpr int Y = 195, WIDTH = 60;
        const bool isAsked = page_ == QUESTION;
        PaintButton(g, x, Y, WIDTH, number, select_, label, isAsked);
        // PaintButton already sets a finger to the right of the chosen button; this one stands at
        // its left.
        if (number == select_) PaintFinger(g, content::RESCOM_SEB_FINGER_R, x - 2, Y + 12, isAsked);
    }
    void PaintGoal(Graphics& g) const {
        constexpr int Y = 172;
        const std::string caption = LT("行き先:"),
                          park = LT("<0> ｽﾃｰｼﾞ<1>", ParkName(*park_) + "\t" + std::to_string(park_->park_.stage));
        // If Jp() is false, caption and park form one centred line; otherwise they start at fixed
        // places, x 25 and 84.
        if (!Jp()) return DrawLabel(g, caption + " " + park, 120, Y, SC_WINDOW_WHITE, CENTERED, 220);
        DrawLabel(g, caption, 25, Y, SC_WINDOW_WHITE);
        DrawLabel(g, park, 84, Y, SC_WINDOW_WHITE, LEFT, 146);
    }
    void PaintParty(Graphics& g) const {
        constexpr int HOP = 8, WAY = -220;
        // Three stand 66 wide, from 87 to 153; eight 156 wide, from 42 to 198.
        const int count = static_cast<int>(party_.size()), spread = RuleMath::RateConvert(count, 3, 8, 66, 156);
        const bool jumps = page_ == FAREWELL && frame_ < LANDS;
        const int rise = jumps ? ToInt(RuleMath::GetParabolaValue(HOP, LANDS, frame_)) : 0;
        const int way = page_ == FAREWELL ? RuleMath::RateConvert(frame_, LEAVES, GONE, 0, WAY) : 0;
        // Backwards, so that the first, who leads the way to the left, is drawn on top.
        for (int i = count - 1; i >= 0; --i) {
            // A single figure gets the middle, as the range from 0 to count - 1 would be empty.
            const int x = count == 1 ? 120 : RuleMath::RateConvert(i, 0, count - 1, 120 - spread / 2, 120 + spread / 2);
            PaintFigure(g, party_[i], x + way, FEET,
                        {jumps ? Human::SEB_H_JAMP_GLAD : Human::SEB_H_WALK, jumps ? 1 : WalkStep(frame_)}, rise);
        }
    }
};

} // namespace

Ref<SubForm> MakeTripCall(const Ref<Store>& park) {
    return New<TripCall>(park);
}
Ref<SubForm> MakeTripGathering(const Ref<Store>& park) {
    return New<TripGathering>(park);
}
Ref<SubForm> MakeTripDeparture(const Ref<Store>& park) {
    return New<TripDeparture>(park);
}

} // namespace lumistra
