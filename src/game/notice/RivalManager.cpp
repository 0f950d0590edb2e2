// The manager of a shop that had to close asks for work.

#include "EventIds.h"
#include "game/frame/Screens.h"
#include "game/notice/EventWindow.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

class RivalManager : public EventWindow {
    bool IsTurnedAway() const { return type_ == TYPE_EVENT_RIVALMANAGER_APPEARFAIL; }

    void SetUp() override {
        cast_ = {guestData_};
        play_ = {.title = "ライバル店の店長",
                 .lines = {"撤退したﾗｲﾊﾞﾙ店の", "店長がやってきました"},
                 .places = {89, 66, 246},
                 .cues = {{VISITOR, WALK, 5, 55, 137}},
                 .marks = {105, 145}};
        if (type_ == TYPE_EVENT_RIVALMANAGER_APPEAR2) play_.lines = {"前回あきらめた", "店長が戻ってきました"};
        const std::vector<Cue> welcome = {{PRESIDENT, CHEER, 65, 95},
                                          {SECRETARY, CHEER, 65, 95, STAY, "いらっしゃい"},
                                          {VISITOR, CHEER, 105, 135, STAY, "こんにちは!"},
                                          {PRESIDENT, CHEER, 145, FOR_GOOD},
                                          {SECRETARY, CHEER, 145, FOR_GOOD},
                                          {VISITOR, CHEER, 145, FOR_GOOD}};
        const std::vector<Cue> refusal = {{SECRETARY, STAND, 65, 95, STAY, "一杯です…"},
                                          {VISITOR, STAND, 105, 135, STAY, "残念"},
                                          {VISITOR, WALK, 150, 200, 246}};
        std::ranges::copy(IsTurnedAway() ? refusal : welcome, std::back_inserter(play_.cues));
    }

    void End() override {
        if (IsTurnedAway()) {
            UserData::GetInstance().RegistRivalManagerAppear2(*guestData_);
            Refuse(EventIds::EVENT_MANAGER_NOTADD);
        } else {
            const Ref<SubForm> card = Make(TYPE_CLERK_EMPLOY3_RIVALMANAGER);
            card->guestData_ = guestData_;
            Screens::Push(card);
        }
        Close();
    }
};

} // namespace

MAKE_SCREEN(RivalManager)

} // namespace lumistra
