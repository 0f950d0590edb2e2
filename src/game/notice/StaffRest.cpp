// The staff take a rest with cushions and tea, and are refreshed.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/notice/EventWindow.h"
#include "game/notice/Notices.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

// Plays the rest of the staff in two pages and then hands over to the window made by
// MakeRestResult(). SetUp() gathers the clerks in cast_ and gives each a random starting frame in
// drinkFrames_, so both lists go by the same index. Step() moves these frames on during the first
// page, and Paint() turns them into drinking clerks, eight at most. The first End() switches to
// the result and starts its frames anew; the second pushes the next window and closes this one.
class StaffRest : public EventWindow {
public:
    explicit StaffRest(const ItemData& refreshment) : refreshment_(refreshment) { type_ = TYPE_EVENT_ITEMUSE_PHYSICALRECOVER; }

private:
    // Frames of the first page, in rising order. The balloon and the meter run from SIT to RESTED,
    // the glow from REFRESHED until GLOWS_UNTIL, and DONE is the mark that SetUp() gives to play_.
    enum Marks { SIT = 5, RESTED = 105, REFRESHED = 115, GLOWS_UNTIL = 131, DONE = 146 };
    enum Page { REST, RESULT };
    static constexpr int TOLD = 40; // frame of the result
    // Only a reference, used again when the result ends, so the item must outlive this window.
    const ItemData& refreshment_;
    std::vector<int> drinkFrames_; // everyone drinks at another time

    void SetUp() override {
        constexpr int ROUND = 100;
        std::vector<Ref<GuestData>> others;
        for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_)
            (clerk->map_ ? cast_ : others).push_back(clerk); // who works in a shop is seen first
        // Each group is shuffled on its own, since one shuffle after the join would lose the
        // order. With 5 clerks who have a map_ and 6 others, the picture shows all 5 and 3 of the
        // others.
        Shuffle(cast_);
        Shuffle(others);
        cast_.insert(cast_.end(), others.begin(), others.end());
        // Clerks beyond the eight painted get an entry as well, which keeps the index equal to
        // that of cast_.
        for (std::size_t i = 0; i < cast_.size(); ++i) drinkFrames_.push_back(RuleMath::Random(ROUND));
        UserData::GetInstance().music.Change_bgm(GameConstants::RESSOUND_SND_BGM_LOOP_YUTTARI);
        play_.marks = {DONE};
        play_.canHurry = true;
    }

    void Step() override {
        if (page_ == REST) {
            const int pace = Pace(), before = frame_ - 1;
            for (int& frame : drinkFrames_) frame += pace;
            // Asks whether REFRESHED lies within this step, because a pace above 1 could jump over
            // an exact frame. With frame_ 114 and a pace of 4, before is 113, and as 113 < 115 <=
            // 117 the sound plays.
            if (before < REFRESHED && before + pace >= REFRESHED)
                AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        }
        EventWindow::Step();
    }
    void End() override {
        if (page_ == RESULT) {
            Push(MakeRestResult(refreshment_)); // refreshes them, and brings the town's music back
            return Close();
        }
        page_ = RESULT;
        // The result counts from its own start. A frame_ left from the first page, such as 146,
        // would already be past TOLD (40).
        frame_ = 0;
        play_.marks = {TOLD};
        play_.canHurry = false;
    }

    // --- Picture
    void Paint(Graphics& g) override {
        constexpr int SHOWN = 8, MIDDLE = 152;
        PaintTitle(g, "店員の休憩");
        PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK03);
        const int count = std::min(static_cast<int>(cast_.size()), SHOWN);
        // The more clerks, the closer they sit: 30 apart for one, 20 for eight. The row is centred
        // on MIDDLE, so eight clerks start at 152 - 79 = 73 and end at 213.
        const int step = RuleMath::RateConvert(count, 1, SHOWN, 30, 20, false);
        for (int i = 0; i < count; ++i) PaintClerk(g, static_cast<std::size_t>(i), step * i - (count * step - 1) / 2 + MIDDLE);
        const WinCharaSeb pose = page_ == REST ? WINCHARA_SEB_WALK : WINCHARA_SEB_APPLAUSE;
        const int anime = page_ == REST ? 0 : StepOf(frame_, 2, 4);
        Draw_winChara(g, WINCHARA01_HISHO, 26, FEET, pose, TO_THE_RIGHT, anime);
        Draw_winChara(g, WINCHARA00_PRESIDENT, 49, FEET, pose, TO_THE_RIGHT, anime);
        if (page_ == REST && frame_ >= SIT && frame_ < RESTED) NumberDrawing::Draw_fukidashi(g, LT("ゆっくりしてね"), 51, 101);
        // Without clerks nobody could say this, hence the test of count.
        if (page_ == RESULT && frame_ >= TOLD && count > 0)
            NumberDrawing::Draw_fukidashi(g, LT("リフレッシュ!"), MIDDLE - step / 2, 101);

        Draw_baseWinBtmBox(g);
        if (page_ == REST) {
            constexpr int METER = 85, BAR = 83;
            DrawLabel(g, "休憩中", 120, 177, SC_WINDOW_WHITE, CENTERED);
            Draw_clerkExpMeter(g, 79, 198, RuleMath::RateConvert(frame_, SIT, RESTED, 0, BAR), METER);
        } else {
            PaintLines(g, {"店員達の体力が", "回復しました!"}, frame_);
        }
        TakeTouches(g);
    }
    void PaintClerk(Graphics& g, std::size_t who, int x) const {
        constexpr int GLOW_Y = 146, GLOW_STEP = 4, GLOW_LAST = 3;
        const Ref<GuestData>& clerk = cast_[who];
        if (page_ == RESULT)
            return DrawPerson(g, x, FEET, clerk, {Human::SEB_H_CHEER_GLAD, StepOf(frame_), TO_THE_LEFT, frame2_});
        // The clerk's own frame gives the step, and the same step picks the place of the teacup
        // below, so that cup and hand move together. Cushion, person and cup are drawn in this
        // order to lie one above the other.
        const int step = Human::GetAnimeIndex(Human::SEB_H_REST_NONE_ROOM, drinkFrames_[who]);
        const auto put = [&](int frame, const auto& place) {
            WindowDrawing::DrawSeb(g, x + place.x, FEET + place.y, content::RESCOM_SEB_RESTOBJ00, content::RESCOM_IMG_RESTOBJ00,
                                   frame);
        };
        put(1, Human::HAVEOBJ_POS_RESTOBJ00_CUSHION);
        DrawPerson(g, x, FEET, clerk, {Human::SEB_H_REST_NONE_ROOM, step, TO_THE_LEFT, frame2_});
        put(0, Human::HAVEOBJ_POS_RESTOBJ00_TEACUP[TO_THE_LEFT][step]);
        // Each glow picture lasts 4 frames: 115 to 118 show picture 0, and 127 to 130 show picture
        // 3, the last one.
        if (frame_ >= REFRESHED && frame_ < GLOWS_UNTIL)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, x, GLOW_Y, content::RESEFFECT_SEB_EFF_RECOVER01,
                                                           std::min((frame_ - REFRESHED) / GLOW_STEP, GLOW_LAST));
    }
};

} // namespace

Ref<SubForm> MakeStaffRest(const ItemData& refreshment) {
    return New<StaffRest>(refreshment);
}

} // namespace lumistra
