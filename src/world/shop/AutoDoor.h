#pragma once
// A door of a shop that opens by itself. Entrances have a shutter, too, and a line of people who wait for it.

#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

struct AutoDoor {
    // Saved in this order.
    int frame = 0; // how people pass: ALONG_X, ALONG_Y. The halves lie side by side across it
    int type = 0;  // AUTODOORTYPE_...
    int x1 = 0, y1 = 0;
    int x2 = 0; // -1 while only one half is known
    int y2 = 0;
    int shut = 0; // 0 open to AUTODOOR_OPENTIME shut
    int wait = 0; // steps that it stays open with nobody near
    int shutterState = 0, shutterCount = 0;
    int work = 0; // how far it is from whoever looks for the nearest entrance

    enum { ALONG_X, ALONG_Y };
    enum { AUTODOORTYPE_AUTODOOR, AUTODOORTYPE_INSTORE }; // an entrance; between two rooms
    enum { AD_SHUTTERSTATE_OPEN, AD_SHUTTERSTATE_CLOSE, AD_SHUTTERSTATE_TO_OPEN, AD_SHUTTERSTATE_TO_CLOSE };
    static constexpr int AUTODOOR_OPENTIME = 10, AUTODOOR_OPENWAIT = 40;
    static constexpr int AD_SHUTTER_OPEN_TIME = 17, AD_SHUTTER_ANIME_ONETIME = 4;

    std::vector<int> order_; // people who wait in front, by uid

    bool IsEntrance() const { return type == AUTODOORTYPE_AUTODOOR; }
    HalfTile First() const { return {x1, y1}; }
    HalfTile Second() const { return {x2, y2}; }
    void SetSecond(HalfTile place) { x2 = place.x, y2 = place.y; }
    void ChangeShutter(int state) {
        shutterState = state;
        shutterCount = 0;
    }
    // Whoever stands here opens the door; nothing may be built here.
    bool IsInTrigger(HalfTile place) const;
};

} // namespace lumistra
