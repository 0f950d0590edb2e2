// The gauge that a leaving guest shows: what it has gathered flows in step by step, over as many levels as it fills.

#include "world/person/Experience.h"

#include "world/RuleMath.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <array>

namespace lumistra {

void Experience::Start(const GuestData& kind, int percent, int wait) {
    waitTime = wait;
    shown = start = kind.exp_;
    level = kind.lv_;
    gathered = added = gathered * percent / 100;
    ChangeState(EXPSTATE_05_WAIT);
}

bool Experience::IsLvUp() const {
    return shown >= GuestData::GetFavorLvUpExp(level);
}

namespace {

// The part of the experience that the gauge takes in at this step.
int NextShare(const Experience& exp) {
    constexpr int LONGEST = 30;
    const int all = exp.added, count = exp.stateCount;
    const int time = std::min(3 * all, LONGEST);
    if (count >= time) return exp.gathered;
    const auto sumAt = [&](int step) { return RuleMath::RateConvert(step, 0, time, 0, all); };
    return sumAt(count) - sumAt(count - 1);
}

bool IsStateOver(const Experience& exp) {
    constexpr std::array<int, Experience::EXPSTATE_END> EXP_ANIME = {0, 0, 0, 5, 20, 5, 0, 12}; // steps of each state
    switch (exp.state) {
    case Experience::EXPSTATE_05_WAIT: return exp.stateCount >= exp.waitTime;
    case Experience::EXPSTATE_5_ANIME: return exp.gathered < 1;
    default: return exp.stateCount >= EXP_ANIME.at(exp.state);
    }
}

} // namespace

int Experience::Update() {
    if (state == EXPSTATE_0_NONE) return 0;
    ++stateCount;
    ++levelUpCount;
    if (state == EXPSTATE_5_ANIME && gathered > 0) {
        const int share = NextShare(*this);
        shown += share;
        gathered -= share;
        // Only what the gauge shows; Human::AddFavor tells what the kind gets.
        if (share > 0 && IsLvUp()) shown -= GuestData::GetFavorLvUpExp(level++);
    }
    if (!IsStateOver(*this)) return 0;
    if (state == EXPSTATE_6_WAIT) return Finish();
    ChangeState(state + 1);
    return 0;
}

int Experience::Finish() {
    if (state == EXPSTATE_0_NONE) return 0;
    ChangeState(EXPSTATE_0_NONE);
    return added;
}

} // namespace lumistra
