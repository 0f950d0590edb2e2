// The manager of a shop that had to close asks for work.

#include "EventIds.h"
#include "game/notice/EventWindow.h"
#include "game/notice/Notices.h"
#include "game/staff/StaffWindows.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

class RivalManager : public EventWindow {
public:
    RivalManager(const Ref<GuestData>& manager, RivalManagerComes how) : how_(how) {
        cast_ = {manager};
        type_ = how == RivalManagerComes::FOR_WORK  ? TYPE_EVENT_RIVALMANAGER_APPEAR
                : how == RivalManagerComes::IN_VAIN ? TYPE_EVENT_RIVALMANAGER_APPEARFAIL
                                                    : TYPE_EVENT_RIVALMANAGER_APPEAR2;
    }

private:
    bool IsTurnedAway() const { return how_ == RivalManagerComes::IN_VAIN; }

    void SetUp() override {
        constexpr int OUTSIDE = 252; // with the whole head
        play_ = {.title = "ライバル店の店長",
                 .lines = {"撤退したﾗｲﾊﾞﾙ店の", "店長がやってきました"},
                 .places = {89, 66, OUTSIDE},
                 .cues = {{VISITOR, WALK, 5, 55, 137}},
                 .marks = {105, 145}};
        if (how_ == RivalManagerComes::AGAIN) play_.lines = {"前回あきらめた", "店長が戻ってきました"};
        const std::vector<Cue> welcome = {{PRESIDENT, CHEER, 65, 95},
                                          {SECRETARY, CHEER, 65, 95, STAY, "いらっしゃい"},
                                          {VISITOR, CHEER, 105, 135, STAY, "こんにちは!"},
                                          {PRESIDENT, CHEER, 145, FOR_GOOD},
                                          {SECRETARY, CHEER, 145, FOR_GOOD},
                                          {VISITOR, CHEER, 145, FOR_GOOD}};
        const std::vector<Cue> refusal = {{SECRETARY, STAND, 65, 95, STAY, "一杯です…"},
                                          {VISITOR, STAND, 105, 135, STAY, "残念"},
                                          {VISITOR, WALK, 150, 200, OUTSIDE}};
        std::ranges::copy(IsTurnedAway() ? refusal : welcome, std::back_inserter(play_.cues));
    }

    void End() override {
        if (IsTurnedAway()) {
            UserData::GetInstance().staff.RegistRivalManagerAppear2(*cast_.front()); // comes again once there is room
            Refuse(EventIds::EVENT_MANAGER_NOTADD);
        } else {
            Push(MakeRivalManagerCard(cast_.front()));
        }
        Close();
    }

    const RivalManagerComes how_;
};

} // namespace

Ref<SubForm> MakeRivalManager(const Ref<GuestData>& manager, RivalManagerComes how) {
    return New<RivalManager>(manager, how);
}

} // namespace lumistra
