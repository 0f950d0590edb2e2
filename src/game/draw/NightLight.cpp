/*
 * Maps the steps left to morning, if the clock gives them, from 255 at 50 left to 0 at 30 left; at
 * -1, nightSteps from 30 to 50 become 0 to 255.
 */
#include "game/draw/NightLight.h"

#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/time/GameClock.h"

namespace lumistra {

int NightLight::GetStrength() {
    constexpr int FULL = 255;
    const int toMorning = GameClock::GetCntToMoning();
    if (toMorning != -1)
        return RuleMath::RateConvert(NIGHTEFFECT_FADEOUT_TIME.back() - toMorning, 0, NIGHTEFFECT_FADEOUT_TIME[0], FULL, 0, true);
    const int night = UserData::GetInstance().shops.company_.nightSteps;
    return RuleMath::RateConvert(night, NIGHTEFFECT_TIME[1], NIGHTEFFECT_TIME[2], 0, FULL, true);
}

} // namespace lumistra
