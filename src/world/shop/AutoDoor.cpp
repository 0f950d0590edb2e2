// How doors are made from the walls, and how they open.

#include "world/shop/AutoDoor.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/ShopMapFile.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

// ChangeShutter sets the count to 0, so a moving shutter comes to rest on the 17th step after it
// was set going. At rest the count runs on, but changes no state here.
void UpdateShutter(AutoDoor& door) {
    ++door.shutterCount;
    if (door.shutterCount < AutoDoor::AD_SHUTTER_OPEN_TIME) return;
    if (door.shutterState == AutoDoor::AD_SHUTTERSTATE_TO_CLOSE)
        door.ChangeShutter(AutoDoor::AD_SHUTTERSTATE_CLOSE);
    else if (door.shutterState == AutoDoor::AD_SHUTTERSTATE_TO_OPEN)
        door.ChangeShutter(AutoDoor::AD_SHUTTERSTATE_OPEN);
}

// Entrances stay shut behind their shutter and before the shop opens.
bool MayOpen(const AutoDoor& door) {
    if (!door.IsEntrance()) return true;
    return door.shutterState == AutoDoor::AD_SHUTTERSTATE_OPEN &&
           (GameClock::IsOpenStore() || GameClock::timeDay_disp_hour >= UserData::GetInstance().company.figures_.opens);
}

} // namespace

// The cells of the door, and those on its other side: one further along x, or one back along y.
bool AutoDoor::IsInTrigger(HalfTile place) const {
    // An entrance passed along x with halves at (4, 6) and (4, 7) covers x 4 to 5 and y 6 to 7.
    // Passed along y with halves at (4, 6) and (5, 6), it covers x 4 to 5 and y 5 to 6. Inner
    // doors use their first half for both ends, as the second may be missing.
    const HalfTile first = First(), last = IsEntrance() ? Second() : First();
    const int x1 = first.x, x2 = frame == ALONG_X ? last.x + 1 : last.x;
    const int y1 = frame == ALONG_X ? first.y : first.y - 1, y2 = last.y;
    return x1 <= place.x && place.x <= x2 && y1 <= place.y && place.y <= y2;
}

// A half joins the half beside it. In the map files a door between two rooms has only one.
void Map::Regist_autoDoor(const ShopMapEntry& half, bool isEntrance) {
    const int type = isEntrance ? AutoDoor::AUTODOORTYPE_AUTODOOR : AutoDoor::AUTODOORTYPE_INSTORE;
    const auto holds = [&half](const AutoDoor& door) { return door.First() == half.at || door.Second() == half.at; };
    // A half that a door already holds changes nothing when it is registered again.
    if (std::ranges::any_of(autoDoorList_, holds)) return;

    for (AutoDoor& door : autoDoorList_) {
        const bool isHalf = door.Second().x == -1 && door.frame == half.frame && door.type == type;
        if (!isHalf || !AreWithin(1, door.First(), half.at)) continue;
        door.SetSecond(half.at);
        const bool liesAlongY = half.frame == AutoDoor::ALONG_X;
        int& one = liesAlongY ? door.y1 : door.x1;
        int& other = liesAlongY ? door.y2 : door.x2;
        // IsInTrigger runs from the first half to the second, so the smaller must come first:
        // halves found at y 7 and then 6 become 6 and 7.
        if (other < one) std::swap(one, other);
        return;
    }

    AutoDoor& door = autoDoorList_.emplace_back();
    door.frame = half.frame;
    door.type = type;
    door.x1 = half.at.x;
    door.y1 = half.at.y;
    door.SetSecond({-1, -1});
    // `shut` counts upwards to shut; 0 would be a door that stands open.
    door.shut = AutoDoor::AUTODOOR_OPENTIME;
    door.shutterState = AutoDoor::AD_SHUTTERSTATE_CLOSE;
    door.shutterCount = 3 * AutoDoor::AD_SHUTTER_ANIME_ONETIME; // at rest
}

// Each call is one step. With somebody in the trigger a shut door opens in ten steps, and `wait`
// is held at 40. When all have left, 40 steps run down `wait`, and only then does `shut` climb
// back to 10. Whoever leaves before it is fully open leaves no new wait behind.
void Map::Update_autoDoor() {
    for (AutoDoor& door : autoDoorList_) {
        if (door.IsEntrance()) UpdateShutter(door);
        const auto opens = [&door](const Ref<Human>& human) {
            return !human->IsPasser() && !(human->flag_ & Human::FLG_NOTDISP) && door.IsInTrigger(human->address2_);
        };
        if (MayOpen(door) && std::ranges::any_of(humans_.Elements(), opens)) {
            door.shut = std::max(door.shut - 1, 0);
            if (door.shut == 0) door.wait = AutoDoor::AUTODOOR_OPENWAIT;
        } else if (door.wait >= 1) {
            // A falling shutter ends the wait, so the door starts to shut on the next step.
            const bool closesAtOnce = door.shutterState == AutoDoor::AD_SHUTTERSTATE_TO_CLOSE;
            door.wait = closesAtOnce ? 0 : door.wait - 1;
        } else {
            door.shut = std::min(door.shut + 1, AutoDoor::AUTODOOR_OPENTIME);
        }
    }
}

// Gives the first door in the list whose first half is within two steps, which need not be the
// nearest. The pointer leads into the list, so do not keep it when doors are added.
AutoDoor* Map::GetAutoDoorData(int x2, int y2) {
    constexpr int NEAR = 2;
    const auto isNear = [&](const AutoDoor& door) { return StepsBetween(door.First(), {x2, y2}) <= NEAR; };
    const auto door = std::ranges::find_if(autoDoorList_, isNear);
    return door == autoDoorList_.end() ? nullptr : &*door;
}

AutoDoor* Map::FindAutoDoor(HalfTile first) {
    const auto door = std::ranges::find(autoDoorList_, first, &AutoDoor::First);
    return door == autoDoorList_.end() ? nullptr : &*door;
}

} // namespace lumistra
