/*
 * Starts careers unfound or, with FLAG_INIT, found without a new mark; leaving the unfound state
 * later sets that mark.
 */
#include "world/tables/GrowTypeData.h"

namespace lumistra {

void GrowTypeData::Init() {
    state_ = STATE_UNFINDED;
    new_ = false;
}

void GrowTypeData::NewGame() {
    Init();
    if (Check(FLAG_INIT)) state_ = STATE_FINDED, stateCnt_ = 0;
}

void GrowTypeData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED) new_ = true;
    state_ = state, stateCnt_ = 0;
}

} // namespace lumistra
