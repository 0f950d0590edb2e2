// The party stands ready; the player sends it off.

#include "game/draw/NumberDrawing.h"
#include "game/frame/ToldScreen.h"
#include "game/trip/TripScene.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

// Runs in two pages: QUESTION waits for an answer, then FAREWELL lets frame_ run through the marks
// while the party hops, speaks and walks off to the left. The trip is registered at the end of the
// farewell, not at the press of the button.
class TripDeparture : public TripScene {
public:
    explicit TripDeparture(const Ref<Store>& park) : TripScene(TYPE_COMPANYTRIP_RECRUITLIST_TOP, park) {}

private:
    // Frames of the farewell: the hop lasts until 10, the bubble shows from 10 to 39, the walk
    // goes from 40 to 100.
    enum Marks { LANDS = 10, LEAVES = 40, GONE = 100 };
    enum Page { QUESTION, FAREWELL };
    Party party_;
    bool isHurried_ = false;

    void SetUp() override { party_ = TheParty(); }
    void Step() override {
        constexpr int HURRY = 4;
        if (page_ == QUESTION) return Ask();
        if (IsDecided()) isHurried_ = true;
        // A press during the hop or the bubble leaps to frame 40; after that 4 is added in each
        // step, so the walk of 60 frames takes at most 15 more steps.
        if (isHurried_) frame_ = frame_ < LEAVES ? int{LEAVES} : frame_ + HURRY;
        if (frame_ < GONE) return;
        UserData::GetInstance().exploration.Regist_search(*park_);
        // The answer 0 tells the list of participants that the trip has begun, so that it closes
        // too.
        Close(0);
    }
    void Ask() {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided()) {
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
        PaintStamina(g, PLATE_Y + 2, Stamina(party_), SC_WINDOW_BLACK);
        g.ClipRect(1, 78, 238, 80, true);
        PaintParty(g);
        g.PopClip();
        if (page_ == FAREWELL && frame_ >= LANDS && frame_ < LEAVES)
            NumberDrawing::Draw_fukidashi(g, LT("行ってきます!"), 120, BUBBLE);
        Draw_baseWinBtmBox(g);
        const std::string goal = ParkName(*park_) + "\t" + std::to_string(park_->park_.stage);
        DrawLabel(g, LT("行き先:") + " " + LT("<0> ステージ<1>", goal), 120, 172, SC_WINDOW_WHITE, CENTERED, 220);
        constexpr int BUTTON_Y = 194, WIDTH = 64;
        PaintButton(g, 45, BUTTON_Y, WIDTH, 0, select_, "出発する", page_ == QUESTION);
        PaintButton(g, 131, BUTTON_Y, WIDTH, 1, select_, "考え直す", page_ == QUESTION);
        if (page_ == FAREWELL && !isHurried_) TouchAnywhere();
    }
    void PaintParty(Graphics& g) const {
        constexpr int HOP = 8, WAY = -220;
        const int count = static_cast<int>(party_.size()), spread = RuleMath::RateConvert(count, 3, 8, 66, 156, true);
        const bool jumps = page_ == FAREWELL && frame_ < LANDS;
        const int rise = jumps ? ToInt(RuleMath::GetParabolaValue(HOP, LANDS, frame_)) : 0;
        // With eight in the party the last stands at 120 + 78 = 198; moved by -220 he ends at -22,
        // beyond the left edge of the clip.
        const int way = page_ == FAREWELL ? RuleMath::RateConvert(frame_, LEAVES, GONE, 0, WAY, true) : 0;
        // From last to first, so that whoever walks in front is drawn over those behind him.
        for (int i = count - 1; i >= 0; --i) {
            // One alone has no range of places to be spread over, hence the fixed middle.
            const int x = count == 1 ? 120 : RuleMath::RateConvert(i, 0, count - 1, 120 - spread / 2, 120 + spread / 2, true);
            PaintFigure(g, party_[static_cast<std::size_t>(i)], x + way, FEET, 2, jumps ? Human::SEB_H_JAMP_GLAD : 0,
                        jumps ? 1 : frame_ % 16 / 4, rise);
        }
    }
};

} // namespace

Ref<SubForm> MakeTripDeparture(const Ref<Store>& park) {
    return New<TripDeparture>(park);
}

TOLD_SCREEN(TripDeparture)

} // namespace lumistra
