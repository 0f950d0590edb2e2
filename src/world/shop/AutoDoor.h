#pragma once
// A door of a shop that opens by itself. Entrances have a shutter, too, and a line of people who wait for it.

#include "core/Array.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

enum AutoDoorIndex {
    ADIDX_FRAME,    // 0: the halves differ in y, 1: in x
    ADIDX_DOORTYPE, // AutoDoor::AUTODOORTYPE_...
    ADIDX_ADDRESS2_X1,
    ADIDX_ADDRESS2_Y1,
    ADIDX_ADDRESS2_X2, // -1 while only one half is known
    ADIDX_ADDRESS2_Y2,
    ADIDX_DOORCNT,  // how far the door is shut: 0 open to AUTODOOR_OPENTIME shut
    ADIDX_OPENWAIT, // steps that it stays open with nobody near
    ADIDX_SHUTTER_STATE,
    ADIDX_SHUTTER_STATECNT,
    ADIDX_WORK_VALUE,
    ADIDX_MAX,
};

struct AutoDoor : Ints<AutoDoorIndex, ADIDX_MAX> {
    enum { AUTODOORTYPE_AUTODOOR, AUTODOORTYPE_INSTORE }; // an entrance; between two rooms
    enum { AD_SHUTTERSTATE_OPEN, AD_SHUTTERSTATE_CLOSE, AD_SHUTTERSTATE_TO_OPEN, AD_SHUTTERSTATE_TO_CLOSE };
    static constexpr int AUTODOOR_OPENTIME = 10, AUTODOOR_OPENWAIT = 40;
    static constexpr int AD_SHUTTER_OPEN_TIME = 17, AD_SHUTTER_ANIME_ONETIME = 4;

    std::vector<int> order_; // people who wait in front, by uid

    bool IsEntrance() const { return (*this)[ADIDX_DOORTYPE] == AUTODOORTYPE_AUTODOOR; }
    HalfTile First() const { return {(*this)[ADIDX_ADDRESS2_X1], (*this)[ADIDX_ADDRESS2_Y1]}; }
    HalfTile Second() const { return {(*this)[ADIDX_ADDRESS2_X2], (*this)[ADIDX_ADDRESS2_Y2]}; }
    void SetSecond(HalfTile place) { (*this)[ADIDX_ADDRESS2_X2] = place.x, (*this)[ADIDX_ADDRESS2_Y2] = place.y; }
    void ChangeShutter(int state) {
        (*this)[ADIDX_SHUTTER_STATE] = state;
        (*this)[ADIDX_SHUTTER_STATECNT] = 0;
    }
    // Whoever stands here opens the door; nothing may be built here.
    bool IsInTrigger(HalfTile place) const;
};

} // namespace lumistra
