/*
 * Tracks whether a shop look is found; looks known from the start bypass ChangeState and so get no
 * new mark.
 */
#include "world/tables/LayoutData.h"

namespace lumistra {

void LayoutData::Init() {
    state_ = STATE_UNFINDED;
    new_ = false;
}

void LayoutData::NewGame() {
    Init();
    if (Check(FLAG_INIT)) state_ = STATE_FINDED;
}

void LayoutData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED && state == STATE_FINDED) new_ = true;
    state_ = state;
}

} // namespace lumistra
