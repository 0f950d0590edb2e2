// The picture of the town: the sky at once, all else as records in the draw list. Depths are camera heights: what stands lower on
// the screen is in front.

#include "game/draw/Town.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/Chips.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapObjects.h"
#include "game/draw/MapPicture.h"
#include "game/draw/Motion.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/image/Image.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

constexpr int FULL_BRIGHTNESS = DrawList::FULL_BRIGHTNESS, NIGHT_BRIGHTNESS = 100;
constexpr int NIGHT_FADE_TIME = 20; // steps, into the night and out of it
constexpr int SIGN_HEIGHT = 30;
constexpr int BELOW_POINT = 19; // so far a tile reaches below its drawing point
constexpr int NONE = -1;

// The countdown to the morning is asked first, so that it wins over the night's own count. Both
// fades are given 20 steps: the first runs from 20 down to 0 towards full brightness, the second
// from 0 up to 20 towards 100.
int Brightness() {
    const int toMorning = GameClock::GetCntToMoning();
    if (toMorning != -1) return RuleMath::RateConvert(toMorning, NIGHT_FADE_TIME, 0, NIGHT_BRIGHTNESS, FULL_BRIGHTNESS);
    if (GameClock::nowTimeDay < GameClock::TIMEDAY_NIGHT) return FULL_BRIGHTNESS;
    const int night = UserData::GetInstance().company.figures_.nightSteps;
    return RuleMath::RateConvert(night, 0, NIGHT_FADE_TIME, FULL_BRIGHTNESS, NIGHT_BRIGHTNESS);
}

// A chip without a picture counts as 0 high, so the tests of the view go on with an empty height
// instead of using a null image.
int HeightOf(const MapchipTownData& chip) {
    const Ptr<Image> image = PictureSets::GetInstance().resMapChipTown_->GetImage(chip.img_);
    return image ? image->GetHeight() : 0;
}

int LookAt(Tile place, const MapchipTownData& chip) {
    return LookOf(place, *PictureSets::GetInstance().resMapChipTown_->seb[chip.seb_]);
}

// The box reaches from the top of the picture to 19 below the drawing point, and a sign makes it
// 30 higher. A picture 50 high with a sign gives a height of 80, from at.y - 61 to at.y + 19.
// Without the addition a sign would vanish while the building under it is just below the view.
bool IsTileInView(const MapchipTown& mapchip, const CameraPoint& at) {
    const MapchipTownData& chip = mapchip.GetMapchipTownData();
    const bool hasSign = chip.Check(MapchipTownData::FLAG_VACANT) || mapchip.store_ || mapchip.IsAwaited();
    const int height = HeightOf(chip) + (hasSign ? SIGN_HEIGHT : 0);
    return IsInView(Camera::townView_, at.x, at.y - height + BELOW_POINT, MapTown::STEP_W, height);
}

// --- Beyond the edge of the town: its sea and its rails go on, and its woods stand as far outside as those that they show are
// within.

const MapchipTownData& ChipAt(int x, int y) {
    // The clamp turns a place outside into the nearest edge tile. It must stay, because the answer
    // of GetMapchip is used without a test for null.
    return MapTown::GetMapchip(std::clamp(x, 0, MapTown::MAPCHIP_WNUM - 1), std::clamp(y, 0, MapTown::MAPCHIP_HNUM - 1))
        ->GetMapchipTownData();
}

// A place beyond the edge shows the one that lies as far within.
int Mirrored(int index, int count) {
    // With a count of 40, index -1 gives 0, -3 gives 2, 40 gives 39 and 42 gives 37. It mirrors
    // only once: further out than the map is wide the result is outside again, and ChipAt clamps
    // it.
    return index < 0 ? -1 - index : index >= count ? 2 * count - 1 - index : index;
}

// The nearest edge tile is asked before the mirrored one, so that sea and rails run on without a
// gap. Of the mirrored tiles only woods are taken over; a building or a road there becomes plain
// ground.
const MapchipTownData& LandAt(Tile place) {
    const MapchipTownData& edge = ChipAt(place.x, place.y);
    if (edge.Check(MapchipTownData::FLAG_SEA) || edge.Check(MapchipTownData::FLAG_LINE)) return edge;
    const MapchipTownData& within = ChipAt(Mirrored(place.x, MapTown::MAPCHIP_WNUM), Mirrored(place.y, MapTown::MAPCHIP_HNUM));
    return within.Check(MapchipTownData::FLAG_FOREST) ? within : *MapchipTownData::mapchipTownData_plain;
}

void InsertLandBeyond(Tile place, int brightness) {
    const MapchipTownData& chip = LandAt(place);
    const CameraPoint at = MapTown::ToCamera(place);
    const int height = HeightOf(chip);
    if (!IsInView(Camera::townView_, at.x, at.y - height + BELOW_POINT, MapTown::STEP_W, height)) return;
    InsertMapchipTown(at, LookAt(place, chip), chip, brightness);
}

// --- Within

void InsertMark(int kind, int frame, int x, int y, int depth) {
    // The kind travels as the record's id and the number as its frame; DrawTownMark reads them
    // back from there. The place is the mark's own, not that of the tile.
    DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_MAPCHIPTOWN_FUKIDASHI, kind, depth, {0, 0, frame}, {x, y});
}

// What lay here before something was built: rails stay, all else is plain ground.
void InsertOldGround(const MapchipTown& mapchip, const CameraPoint& at, int brightness) {
    const auto& chips = AppData::GetInstance().tables.mapchipTownData_;
    const int old = mapchip.mapchipDataIdOld_;
    // The test for NONE must come first, since -1 is no index into the table.
    const bool isRail = old != NONE && chips[old].Check(MapchipTownData::FLAG_LINE);
    const MapchipTownData& ground = isRail ? chips[old] : *MapchipTownData::mapchipTownData_plain;
    InsertMapchipTown(at, LookAt(mapchip.address_, ground), ground, brightness);
}

// The fence around an attraction that is being decided, with the months that this takes.
void InsertSite(const MapchipTown& mapchip, const CameraPoint& at) {
    // The corners lie at depth at.y + 31 and the badge below at at.y + 32, so the badge is in
    // front of its own fence.
    for (int corner = 0; corner < 4; ++corner)
        DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2, 0, at.y + 31,
                                                 {RESCOM_IMG_BUILDRECT, RESCOM_SEB_BUILDRECT, RED_CORNERS + corner}, at);
    // An attraction may cover several tiles. Only the part with index 0 goes on to the badge, so
    // that it appears once.
    if (mapchip.GetMapchipTownData().dataIndex_ != 0) return;
    const TownTenantData* tenant = mapchip.GetTenant();
    const int time = tenant ? tenant->attractionTime_ * GameConstants::ONEHOUR_FRAMENUM : 0;
    // Months that have begun count as whole ones, hence the + 1. At the very start this is one too
    // many: for three months and a count of 0 it gives 4, which the minimum below brings back to
    // 3. One step after the first month it gives 2. Without a tenant the total is 0 and the limit
    // is left out.
    const int total = time / GameConstants::MONTH_FRAMENUM, left = (time - mapchip.stateCnt_) / GameConstants::MONTH_FRAMENUM + 1;
    InsertMark(SITE_BADGE, total > 0 ? std::min(left, total) : left, at.x + 20, at.y - 33, at.y + 32);
}

// Free plots and parks have a sign that hops and can be touched.
void InsertHoppingSign(MapchipTown& mapchip, const CameraPoint& at, int type, int frame) {
    constexpr int ROUND = 108;
    constexpr float HEIGHT = 4;
    // The hop is taken off y, so the sign rises.
    const int y = at.y - HopOfMark(mapchip.stateCnt_, ROUND, HEIGHT) - 27;
    InsertMark(type, frame, at.x + 20, y, at.y + 11);
    // The touch place uses the same y as the sign and so hops with it. Its x is the left edge of
    // the picture: the mark is placed at at.x + 20, and DrawTownMark draws it 23 further left.
    // Change these numbers together.
    mapchip.touchDrawPos_getChance_ = {at.x - 3, y};
}

void InsertSign(MapchipTown& mapchip, const CameraPoint& at) {
    if (mapchip.GetMapchipTownData().Check(MapchipTownData::FLAG_VACANT)) {
        InsertHoppingSign(mapchip, at, Store::TYPE_VACANT, Mayor::GetRankIndex(mapchip.GetLandPrice()));
    } else if (mapchip.store_ && mapchip.store_->type_ == Store::TYPE_PARK) {
        // In this state a park has no sign, and its touch place stays at the -1 that DrawTown has
        // set.
        if (Camera::townView_.state_ != TownViewState::STATE_COMPANYTRIP_CLEAR)
            InsertHoppingSign(mapchip, at, Store::TYPE_PARK, mapchip.store_->figures_.number);
    } else if (mapchip.store_) {
        // Without a map the shop has no number to show; NONE makes DrawOwnShop write a word in its
        // place.
        const int number = mapchip.map_ ? mapchip.store_->figures_.number : NONE;
        InsertMark(mapchip.store_->type_, number, at.x + 20, at.y - 33, at.y + 11);
    }
}

// The state of the tile decides which records it gets. A tile being built shows only the building
// site; a finished one shows its chip and its sign; in other states the old ground shows, with a
// fence on it if something is awaited.
void InsertTile(MapchipTown& mapchip, const CameraPoint& at, int brightness) {
    switch (mapchip.state_) {
    case MapchipTown::STATE_BUILD: {
        constexpr int HALF_BUILT = 99;
        // The comparison serves as the frame: 0 up to a count of 99, 1 from 100 on.
        DrawList::GetInstance().InsertDrawObject(
            DrawList::GOBJTYPE_COM_SEB2, 0, at.y + 10,
            {RESCOM_IMG_TOWN_BUILD00, RESCOM_SEB_TOWN_BUILD00, mapchip.stateCnt_ > HALF_BUILT}, at, brightness);
        break;
    }
    case MapchipTown::STATE_MAIN:
        InsertMapchipTown(at, LookAt(mapchip.address_, mapchip.GetMapchipTownData()), mapchip.GetMapchipTownData(), brightness);
        InsertSign(mapchip, at);
        break;
    default:
        InsertOldGround(mapchip, at, brightness);
        if (mapchip.IsAwaited()) InsertSite(mapchip, at);
    }
}

void InsertDelegatedShops(const VisibleTiles& tiles) {
    for (const auto& shop : UserData::GetInstance().staff.storeLeaveList_) {
        const Tile tile = PlaceOfDelegated(shop);
        const MapchipTown* mapchip = MapTown::GetMapchip(tile);
        // A shop may lie outside the map or the visible tiles; the null test comes first because
        // the tile is used right after it.
        if (!mapchip || !tiles.Contains(tile)) continue;
        const MapchipTownData& chip = mapchip->GetMapchipTownData();
        const CameraPoint at = MapTown::ToCamera(tile);
        // Added to the chip's own depth: on a road 11 is enough, elsewhere the mark gets 71.
        const int inFront = chip.Check(MapchipTownData::FLAG_TOWNROAD) ? 11 : 71; // before the buildings of the next tiles, too
        InsertMark(Store::TYPE_STORE_MY, NONE, at.x + 20, at.y - 33, at.y + chip.depth_ + inFront);
    }
}

void InsertFestivals() {
    struct Place {
        CameraPoint at;
        int depth;
    };
    // Five places in a shallow V: the middle one is lowest on the screen and in front, the outer
    // two are 6 higher and 2 further back. A visitor's place is used as the index without a check
    // and so must be 0 to 4.
    constexpr Place EVENTPEOPLE_OFF_POS[] = {{{10, 8}, -2}, {{15, 11}, -1}, {{20, 14}, 0}, {{25, 11}, -1}, {{30, 8}, -2}};
    const UserData& player = UserData::GetInstance();
    const auto pointOf = [](const auto& record) { return MapTown::ToCamera({record.x, record.y}); };
    for (const auto& visitor : player.arrivals.eventPeopleList_) {
        const CameraPoint at = pointOf(visitor);
        if (!IsInView(Camera::townView_, at.x, at.y - 11, 40, 40)) continue;
        const Place& place = EVENTPEOPLE_OFF_POS[visitor.place];
        DrawList::GetInstance().InsertDrawObject(
            DrawList::GOBJTYPE_COM_SEB2, 0, at.y + place.depth + 19,
            {RESCOM_IMG_OBJ_FESTIVALCHARA, RESCOM_SEB_OBJ_FESTIVALCHARA, StepOf(visitor.count, 2, 8)}, at + place.at);
    }
    const auto& festivals = player.arrivals.eventPolicyList_;
    // A board's name is covered if another board stands in front, less than 18 lower and less than
    // 96 to the side. One that is 10 lower and 50 to the right covers it, one that is 18 lower
    // does not. At equal heights the addresses decide, so that of two boards just one covers the
    // other and no board covers itself.
    const auto isNameCovered = [&](const auto& festival) {
        constexpr int WIDTH = 96, NAME_BOTTOM = 18;
        return std::ranges::any_of(festivals, [&](const auto& other) {
            const CameraPoint behind = pointOf(festival), at = pointOf(other);
            const bool isInFront = at.y > behind.y || (at.y == behind.y && &other > &festival);
            return isInFront && at.y - behind.y < NAME_BOTTOM && std::abs(at.x - behind.x) < WIDTH;
        });
    };
    for (const auto& festival : festivals) {
        const CameraPoint at = pointOf(festival);
        if (IsInView(Camera::townView_, at.x - 30, at.y - 31, 100, 60))
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_POLICY_EVENTBOARD, festival.policy, at.y + 12,
                                                     {.frame = isNameCovered(festival)}, {at.x - 26, at.y - 40});
    }
}

} // namespace

// Empties the touch places, then goes through the visible tiles and adds the shops run by managers
// and the festivals. The sky must come first, as it is painted directly, while the rest only
// becomes records.
void DrawTown(Graphics& g) {
    DrawSky(g, Camera::townView_, MapTown::MAPCHIP_TOP_SPOS().y, MapTown::MAPCHIP_BTM_SPOS().y);
    // Reset for the whole map, not just for what is visible: a tile that gets no sign below, or
    // has left the view, must not keep the touch place of an earlier picture.
    for (MapchipTown& mapchip : AppData::GetInstance().world.mapchipTown_) mapchip.touchDrawPos_getChance_ = {-1, -1};

    // High buildings reach into the view from below.
    VisibleTiles tiles = GetVisibleTiles(Camera::townView_, Camera::ConvertScreenToAddress_wm);
    // The larger y is at the top, so the range grows by adding there and subtracting at the
    // bottom: rows 20 down to 10 become 23 down to 3.
    tiles = {tiles.left - 7, tiles.top + 3, tiles.right + 5, tiles.bottom - 7};
    const int brightness = Brightness();
    for (int y = tiles.top; y >= tiles.bottom; --y) {
        for (int x = tiles.left; x <= tiles.right; ++x) {
            MapchipTown* const mapchip = MapTown::GetMapchip(x, y);
            // No tile here means that the place is outside the map, where the land is only
            // scenery.
            if (!mapchip) {
                InsertLandBeyond({x, y}, brightness);
                continue;
            }
            const CameraPoint at = MapTown::ToCamera({x, y});
            if (IsTileInView(*mapchip, at)) InsertTile(*mapchip, at, brightness);
        }
    }
    InsertDelegatedShops(tiles);
    InsertFestivals();
}

void DrawTileFrame(Graphics& g, const Tile& tile, int corners) {
    const CameraPoint at = MapTown::ToCamera(tile);
    // The value of corners is the first of four frames in a row, one for each corner.
    for (int corner = 0; corner < 4; ++corner) WindowDrawing::DrawComSeb(g, at.x, at.y, RESCOM_SEB_BUILDRECT, corners + corner);
}

void InsertBorderOfTown(const Border& border) {
    AppData& game = AppData::GetInstance();
    // Goes through the whole map instead of the visible tiles, as those are found for the town's
    // view and the border belongs to another one.
    for (const MapchipTown& mapchip : game.world.mapchipTown_) {
        const MapchipTownData& chip = mapchip.GetMapchipTownData();
        const CameraPoint at = MapTown::ToCamera(mapchip.address_);
        const int height = HeightOf(chip);
        if (chip.Check(MapchipTownData::FLAG_TOWNROAD) && // the border is that of the shop's view, as in InsertBorderOfShop
            IsInBorder(Camera::floorView_, border, at.x, at.y - height + BELOW_POINT, MapTown::STEP_W, height))
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_MAPCHIPTOWN, chip.id_, at.y,
                                                     {chip.img_, chip.seb_, LookAt(mapchip.address_, chip)}, at,
                                                     GameConstants::TOWNMAPCHIP_ALPHA);
    }
}

} // namespace lumistra
