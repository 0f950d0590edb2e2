// The secretary calls, and some of the staff come for the trip.

#include "game/draw/NumberDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/ToldScreen.h"
#include "game/map/GameView.h"
#include "game/trip/TripScene.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/company/TripVolunteers.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Plays the arrival of those whom TripVolunteers::Call() gives. SetUp draws lots for places, times
// and words; Step then drives Move, which advances the phases and the walkers, and opens the list
// of participants at the end.
class TripGathering : public TripScene {
public:
    explicit TripGathering(const Ref<Store>& park) : TripScene(TYPE_COMPANYTRIP_RECRUITANIME, park) {}

private:
    enum Phase { QUIET, CALL, LISTEN, GATHER, READY };
    // Moves that a phase lasts, by Phase. The 0 of GATHER is not used as a length: that phase ends
    // when the last volunteer has arrived. For READY it is the wait before the player can go on.
    static constexpr std::array LENGTHS = {10, 35, 5, 0, 10};
    static constexpr std::array WORDS = {"楽しみ", "わいわい", "準備万端!", "どこ行くの", "ワクワク", "まかせて!"};
    static constexpr int SILENT = -1, SECRETARY_X = 64, LEFTMOST = 101, RIGHTMOST = 200;

    struct Volunteer {
        Ref<GuestData> clerk;
        int goal;
        int count = 0; // frames; below 0 he has not set off
        // Starts beyond the right edge of the clip, which ends at 239.
        int x = 260;
        int words = SILENT, wordsFrom = 0;
        bool IsThere() const { return count >= 0 && x == goal; }
    };
    std::vector<Volunteer> volunteers_;
    int phase_ = QUIET, count_ = 0;

    // --- Who comes
    void SetUp() override {
        // Places first: this fills and sorts volunteers_, over which ChooseWords then hands out
        // the times.
        ChoosePlaces(TripVolunteers::Call());
        ChooseWords();
    }
    // Each has a place of his own, rather near the secretary.
    void ChoosePlaces(const Party& party) {
        constexpr int PLACES = 8;
        std::array<int, PLACES> weights;
        for (int i = 0; i < PLACES; ++i) weights[static_cast<std::size_t>(i)] = RuleMath::Easing(130, 100, PLACES - 1, i, 70);
        for (const Ref<GuestData>& clerk : party) {
            const int place = RuleMath::GetAryRateIndex2(weights);
            // A taken place loses its weight so that it is not drawn twice. This needs a party of
            // at most eight; a ninth would find nothing but zeros.
            weights[static_cast<std::size_t>(place)] = 0;
            volunteers_.push_back({clerk, RuleMath::RateConvert(place, 0, PLACES - 1, LEFTMOST, RIGHTMOST, true)});
        }
        // Nearest to the secretary first. As the times are dealt in this order, whoever has the
        // longest way sets off first and need not pass those who already stand.
        std::ranges::sort(volunteers_, {}, &Volunteer::goal);
    }
    void ChooseWords() {
        constexpr int FIRST = 5, NEXT = 7, SPREAD = 20, TALKATIVE = 45, KINDS = 5;
        int delay = FIRST;
        for (Volunteer& volunteer : volunteers_) {
            volunteer.count = -delay;
            if (RuleMath::Random(100) < TALKATIVE) {
                volunteer.words = RuleMath::Random(KINDS);
                // Measured on his own count, which starts at -delay. With a delay of 12 and 10
                // drawn, wordsFrom is 22: he sets off at Move 12 of the gathering and speaks at
                // Move 34.
                volunteer.wordsFrom = delay + RandomBetween(5, 40);
            }
            delay += RuleMath::Random(SPREAD) + NEXT;
        }
    }

    // --- How they come
    void Step() override {
        constexpr int HURRY = 4, READ = 50; // then it goes on by itself
        // Asked before the loop: if the last one arrives in the first of four Moves, the other
        // three still run and count towards READY.
        const bool isHeld = phase_ == GATHER && canvas_->CheckKeyState(Canvas::KEY_SELECT);
        for (int i = 0; i < (isHeld ? HURRY : 1); ++i) Move();
        // Below a count of 10 a press does nothing, from 10 to 49 it goes on, and at 50 no press
        // is needed.
        if (phase_ != READY || count_ < LENGTHS[READY] || (count_ < READ && !IsDecided())) return;
        Screens::Push(MakeParticipants(park_));
        Close();
    }
    void Move() {
        constexpr int SPEED = 2;
        if (phase_ >= GATHER)
            for (Volunteer& volunteer : volunteers_) ++volunteer.count;
        ++count_;
        if (phase_ == GATHER) {
            // Walks 2 a Move; max stops him exactly on his goal, which IsThere needs. From 260 to
            // 101 the last step would otherwise go from 102 to 100.
            for (Volunteer& volunteer : volunteers_)
                if (volunteer.count >= 0) volunteer.x = std::max(volunteer.x - SPEED, volunteer.goal);
            // With no volunteers this holds at once.
            if (std::ranges::all_of(volunteers_, &Volunteer::IsThere)) Enter(READY);
        } else if (phase_ < READY && count_ >= LENGTHS[static_cast<std::size_t>(phase_)]) {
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
        Draw_winChara(g, WINCHARA01_HISHO, SECRETARY_X, FEET, calls ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK, 1,
                      calls ? frame2_ % 12 / 6 : 0);
        g.ClipRect(1, 78, 238, 80, true);
        for (const Volunteer& volunteer : volunteers_)
            if (volunteer.count >= 0)
                PaintFigure(g, volunteer.clerk, volunteer.x, FEET, 2, 0, volunteer.IsThere() ? 0 : volunteer.count / 4 % 4);
        g.PopClip();
        if (phase_ == CALL) NumberDrawing::Draw_fukidashi(g, LT("みんな集まれー!"), SECRETARY_X, BUBBLE);
        for (const Volunteer& volunteer : volunteers_) {
            const int spoken = volunteer.count - volunteer.wordsFrom;
            if (volunteer.words != SILENT && spoken >= 0 && spoken < SPEAKS_FOR)
                NumberDrawing::Draw_fukidashi(g, LT(WORDS[static_cast<std::size_t>(volunteer.words)]), volunteer.x, BUBBLE);
        }
        Draw_baseWinBtmBox(g);
        if (phase_ >= GATHER)
            EventWindow::PaintLines(g, {"お宝探しの呼びかけに", LT("<0>人が集まりました!", static_cast<int>(volunteers_.size()))},
                                    frame_);
        if (phase_ == READY && count_ >= LENGTHS[READY]) Draw_btmCursor(g, 229, 217, count_ - LENGTHS[READY]);
        if (phase_ == GATHER)
            HoldAnywhere();
        else
            TouchAnywhere();
    }
};

} // namespace

Ref<SubForm> MakeTripGathering(const Ref<Store>& park) {
    return New<TripGathering>(park);
}

TOLD_SCREEN(TripGathering)

} // namespace lumistra
