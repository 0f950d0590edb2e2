/*
 * Reads the map of a shop from a block: first the tiles, then the things, doors and areas for
 * people on them. Places in the source are half tiles, two to a tile each way, and covered_ marks
 * those that furniture takes up. Put is the one way into the entries, so things and doors obey the
 * same rules. At the end the constructor walks the map to see that people reach all free places;
 * CheckFurniture is a check of its own, which the constructor does not run.
 */
#include "tools/packer/ShopMap.h"

#include "tools/packer/Source.h"
#include "world/tables/Footprint.h"

#include <algorithm>
#include <set>
#include <utility>

namespace lumistra::packer {

namespace {

// What RoomOf gives for a tile that is neither shop floor nor back yard.
constexpr int OUTDOORS = -1;

} // namespace

ShopMap::ShopMap(SourceBlock& block, const MapTables& tables) : tables_(tables), tiles_(tables.numbers, "mapchip_main") {
    doorChip_ = tiles_.FindChip("door", block.head);
    floorChip_ = tiles_.FindChip("floor", block.head);
    backyardChip_ = tiles_.FindChip("backyard", block.head);
    for (SourceLine& line : block.lines) {
        if (tiles_.ReadLine(line)) {
            // A height above 0 shows that the ground is laid. Its size is fixed from then on, so a
            // later tile line has to fail.
            if (file_.height > 0) line.Fail("the tiles come before what stands on them");
            line.End();
            continue;
        }
        if (file_.height == 0) ReadGround();
        if (line.Accept("put"))
            ReadThing(line);
        else if (line.Accept("door"))
            ReadDoor(line);
        else if (line.Accept("people"))
            ReadArea(line);
        else
            line.Fail("\"" + line.Text() + "\" is none of tile, row, put, door and people");
        line.End();
    }
    // This also has to come before CheckWays, which starts from the first area.
    if (file_.areas.size() < 2) block.head.Fail("people need two places to appear at, to walk from one to the other");
    CheckWays(block.head);
}

void ShopMap::ReadGround() {
    file_.width = tiles_.Width(), file_.height = tiles_.Height();
    file_.ground = Grid<ShopMapFile::Ground>(file_.width, file_.height);
    covered_ = Grid<char>(Width(), Height());
    for (int y = 0; y < file_.height; ++y)
        for (int x = 0; x < file_.width; ++x) file_.ground[y][x] = {tiles_.At(x, y), 0};
}

const ShopMapEntry* ShopMap::FindDoor(HalfTile place) const {
    const auto door = std::ranges::find(file_.entries, place, &ShopMapEntry::at);
    return door == file_.entries.end() || door->id != doorChip_ ? nullptr : &*door;
}

void ShopMap::Put(int chip, HalfTile place, int frame, const SourceLine& line) {
    // Column -1, just left of the map, is allowed for the door of the staff.
    if (place.x < -1 || place.x >= Width() || place.y < 0 || place.y >= Height()) line.Fail("this is outside the map");
    if (FindDoor(place) || IsCovered(place)) line.Fail("something stands there already");
    file_.entries.push_back({chip, place, frame});
    // Doors cover nothing, so that people can walk through their half tile.
    if (chip != doorChip_) Cover(tables_.FindThing(chip), file_.entries.back(), line);
}

// What hangs on a wall leaves the floor free.
void ShopMap::Cover(const ShelfColumns* thing, const ShopMapEntry& entry, const SourceLine& line) {
    if (thing && thing->setType_ != ShelfColumns::SETTYPE_SHELF) return;
    // A chip without a shelf record takes up just the half tile that it stands on.
    for (const HalfTile& place : thing ? FootprintOf(*thing, entry.frame, entry.at) : std::vector{entry.at}) {
        if (!covered_.Contains(place) || RoomOf(place) != RoomOf(entry.at)) line.Fail("the room is too small for it");
        // Marks the half tile and learns in the same step whether it was taken, which finds things
        // that overlap though they stand at different places.
        if (std::exchange(covered_.At(place), true)) line.Fail("something stands there already");
    }
}

void ShopMap::ReadThing(SourceLine& line) {
    const int chip = tiles_.FindChip(line.Text(), line);
    // The numbers are read in declarations, which run in order; as arguments of one call they
    // could be read in any order.
    const int x = line.Number(0, Width() - 1), y = line.Number(0, Height() - 1);
    Put(chip, {x, y}, line.HasMore() ? line.Number(0, FACINGS - 1) : 0, line);
}

// Entrances are two half tiles wide, doors between two rooms one. These stand in the back yard: guests are kept out on the step
// into the half tile of the door.
void ShopMap::ReadDoor(SourceLine& line) {
    const int x = line.Number(-1, Width() - 1), y = line.Number(0, Height() - 1);
    const Way way = line.Accept("down") ? Way::Down : Way::Right;
    if (way == Way::Right && !line.Accept("right")) line.Fail("a door leads right or down");
    const int frame = static_cast<int>(way);
    const HalfTile place{x, y};
    // This comes before the first Put, because the two halves of an entrance touch each other.
    for (const Tile& step : FACING_STEPS)
        if (FindDoor(place + step)) line.Fail("another door touches this one");
    Put(doorChip_, place, frame, line);
    // The door stands on one side of the step that it opens, and this is the other side: a door at
    // 5 4 that leads down opens the step between 5 4 and 5 3, one that leads right the step
    // between 5 4 and 6 4.
    const HalfTile behind = place + (way == Way::Down ? Tile{0, -1} : Tile{1, 0});
    if (behind.x >= Width() || behind.y < 0) line.Fail("the door leads out of the map");
    // Outdoors behind the door makes it an entrance, which gets its second half beside the first.
    // Otherwise it needs the back yard on its own side, except in column -1, which has no tile:
    // RoomOf would take it for column 0, as -1 / 2 is 0.
    if (RoomOf(behind) == OUTDOORS)
        Put(doorChip_, place + (way == Way::Down ? Tile{1, 0} : Tile{0, 1}), frame, line);
    else if (x >= 0 && RoomOf(place) != backyardChip_)
        line.Fail("a door between two rooms stands in the back yard and leads right or down from there");
}

void ShopMap::ReadArea(SourceLine& line) {
    const int x1 = line.Number(0, Width() - 1), y1 = line.Number(0, Height() - 1);
    const int x2 = line.Number(0, Width() - 1), y2 = line.Number(0, Height() - 1);
    // The corners may come in any order. The file counts columns from 1 and rows from the bottom:
    // with a height of 20, the corners 2 3 and 5 4 become columns 3 to 6 and rows 15 to 16.
    file_.areas.push_back(
        {std::min(x1, x2) + 1, Height() - 1 - std::max(y1, y2), std::max(x1, x2) + 1, Height() - 1 - std::min(y1, y2)});
}

int ShopMap::RoomOf(HalfTile place) const {
    const int chip = tiles_.At(place.x / 2, place.y / 2);
    return chip == floorChip_ || chip == backyardChip_ ? chip : OUTDOORS;
}

bool ShopMap::IsOpen(HalfTile from, HalfTile to) const {
    if (to.x < 0 || to.x >= Width() || to.y < 0 || to.y >= Height()) return false;
    // Only the target is looked at, since the walk has already come to the place it starts from.
    if (IsCovered(to)) return false;
    if (RoomOf(from) == RoomOf(to)) return true;
    // Finds the same door from both sides: it stands at the smaller x of a step sideways and at
    // the larger y of a step up or down, as ReadDoor put it. It also has to lead the way of the
    // step, so nobody slips through it sideways.
    const ShopMapEntry* door = FindDoor({std::min(from.x, to.x), std::max(from.y, to.y)});
    return door && static_cast<Way>(door->frame) == (from.x == to.x ? Way::Down : Way::Right);
}

void ShopMap::CheckWays(const SourceLine& head) const {
    const ShopMapFile::Area& first = file_.areas[0];
    // Turns a corner of the first area back into a half tile: column 3 and row 16 at a height of
    // 20 give 2 3.
    std::set<std::pair<int, int>> reached{{first.column1 - 1, Height() - 1 - first.row2}};
    std::vector<std::pair<int, int>> open(reached.begin(), reached.end());
    while (!open.empty()) {
        const HalfTile place{open.back().first, open.back().second};
        open.pop_back();
        for (const Tile& step : FACING_STEPS) {
            const HalfTile next = place + step;
            // insert succeeds once for a half tile, so none is visited twice and the walk ends.
            if (IsOpen(place, next) && reached.insert({next.x, next.y}).second) open.emplace_back(next.x, next.y);
        }
    }
    // This goes over the whole map, so free places outdoors have to be within reach as well.
    for (int y = 0; y < Height(); ++y)
        for (int x = 0; x < Width(); ++x)
            if (!IsCovered({x, y}) && !reached.contains({x, y}))
                head.Fail("nobody gets to the half tile " + std::to_string(x) + " " + std::to_string(y));
}

void ShopMap::CheckFurniture(const SourceLine& head) const {
    bool hasStaffDoor = false, hasStaffRoom = false, hasTill = false, isPaidOnTheSpot = true;
    int offers = 0; // places with goods or dishes
    for (const ShopMapEntry& entry : file_.entries) {
        // Looked at before the entry can be skipped for having no shelf record.
        hasStaffDoor |= entry.at.x < 0;
        const ShelfColumns* const thing = tables_.FindThing(entry.id);
        if (!thing) continue;
        hasStaffRoom |= thing->usePType_ == ShelfColumns::USE_PTYPE_CLERK_RECOVER;
        hasTill |= std::ranges::find(thing->setIcon_, ShelfColumns::SETICON_REGI) != thing->setIcon_.end();
        if (thing->setGoodsType_ == 0) continue;
        ++offers;
        // A single offer that is not paid on the spot makes a till necessary.
        isPaidOnTheSpot &= thing->usePType_ == ShelfColumns::USE_PTYPE_MONEY;
    }
    if (!hasStaffDoor) head.Fail("the staff need a door of their own, at x -1");
    if (!hasStaffRoom) head.Fail("there is no staff room");
    if (offers < 2) head.Fail("a new shop has two places for goods");
    if (!hasTill && !isPaidOnTheSpot) head.Fail("there is no till");
}

} // namespace lumistra::packer
