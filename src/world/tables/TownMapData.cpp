#include "world/tables/TownMapData.h"

#include "world/RuleMath.h"

namespace lumistra {

void TownMapData::Init() {
    state_ = STATE_UNFINDED;
    new_ = false;
    isGameStart = false;
}

void TownMapData::NewGame() {
    Init();
    if (Check(FLAG_INIT)) state_ = STATE_FINDED, stateCnt_ = 0;
}

void TownMapData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED) new_ = true;
    state_ = state, stateCnt_ = 0;
}

IntPair TownMapData::GetRivalAppearRate() const {
    constexpr IntPair LOW = {3, 1}, MIDDLE = {8, 2}, HIGH = {13, 3};
    constexpr int MIDDLE_EVA = 50, HIGH_EVA = 100;
    const auto between = [this](int eva1, int eva2, const IntPair& rate1, const IntPair& rate2) {
        return IntPair{RuleMath::RateConvert(rivalAppearEva_, eva1, eva2, rate1[0], rate2[0], true),
                       RuleMath::RateConvert(rivalAppearEva_, eva1, eva2, rate1[1], rate2[1], true)};
    };
    return rivalAppearEva_ < MIDDLE_EVA ? between(0, MIDDLE_EVA, LOW, MIDDLE) : between(MIDDLE_EVA, HIGH_EVA, MIDDLE, HIGH);
}

} // namespace lumistra
