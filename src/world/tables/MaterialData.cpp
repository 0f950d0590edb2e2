/*
 * Sets up a material's state for a new game and marks it new when it turns found.
 */
#include "world/tables/MaterialData.h"

namespace lumistra {

void MaterialData::NewGame() {
    Init();
    if (Check(FLAG_INIT)) state_ = STATE_FINDED, stateCnt_ = 0, new_ = false;
}

void MaterialData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED && state == STATE_FINDED) new_ = true;
    state_ = state, stateCnt_ = 0;
}

} // namespace lumistra
