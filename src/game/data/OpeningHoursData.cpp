/*
 * Tracks which opening hours are found and which of those are marked new; a new game resets both
 * and finds the initial ones without a mark, unlike ChangeState.
 */
#include "game/data/OpeningHoursData.h"

#include "game/main/AppData.h"

#include <algorithm>

namespace lumistra {

void OpeningHoursData::Init() {
    state_ = STATE_UNFINDED;
    new_ = false;
}

void OpeningHoursData::NewGame() {
    Init();
    if (Check(FLAG_INIT)) state_ = STATE_FINDED;
}

void OpeningHoursData::ChangeState(int state) {
    if (state == STATE_FINDED && state_ != STATE_FINDED) new_ = true;
    state_ = state;
}

bool OpeningHoursData::IsExistNew() {
    return std::ranges::any_of(AppData::GetInstance().openingHoursData_, &OpeningHoursData::new_);
}

} // namespace lumistra
