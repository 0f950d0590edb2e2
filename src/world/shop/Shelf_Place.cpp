// The place of an object: what it covers, where its middle is, from where people use it.

#include "world/RuleMath.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/Footprint.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

namespace {

float Between(float percent, float from, float to) {
    return from + (to - from) * percent / 100;
}

} // namespace

std::vector<HalfTile> Shelf::GetBelongAddress2_offset(const ShelfData& shelfData, int direct) {
    return ShelfData::GetFootprint(shelfData, direct, {});
}

std::vector<HalfTile> Shelf::GetBelongAddress2() const {
    return ShelfData::GetFootprint(GetShelfData(), direct_, address2_);
}

// The middle of all that it covers. Drawing asks for it all the time.
Vector3D Shelf::GetCenterGPos() const {
    const Tile toLast = WayToLastCell(GetShelfData(), direct_);
    const auto middle = [](int first, int way) { return HALF_TILE_UNITS * (static_cast<float>(2 * first + way + 1) / 2); };
    return {middle(address2_.x, toLast.x), 0, middle(address2_.y, toLast.y)};
}

Mapchip* Shelf::GetNearBelongMapchips(const Human& human) const {
    Mapchip* nearest = nullptr;
    int least = 0;
    for (const HalfTile& cell : GetBelongAddress2()) {
        Mapchip* tile = human.map_->GetMapchip(cell.InTile());
        if (!tile) continue;
        const int distance = StepsBetween(tile->address_, human.address_);
        if (!nearest || distance < least) {
            nearest = tile;
            least = distance;
        }
    }
    return nearest;
}

int Shelf::GetUseDirect(bool isUseOtherSide) const {
    const ShelfData& type = GetShelfData();
    int turned = direct_;
    switch (type.useDirect_) {
    case ShelfData::USE_DIRECT_REVERSE: turned = direct_ + 2; break;
    case ShelfData::USE_DIRECT_SP1_LEFT: turned = direct_ + 3; break;
    case ShelfData::USE_DIRECT_SP1_RIGHT: turned = direct_ + 1; break;
    case ShelfData::USE_DIRECT_SYMMETRY_LEFT: turned = 3 - direct_; break;
    default: break;
    }
    if (isUseOtherSide && type.useAttitude_ == ShelfData::USE_ATTITUDE_EAT) turned += 2;
    return turned % FACINGS;
}

// The corners follow each other from the one that the facing of the users tells: the way from corner 0 to 1 is the depth of the
// room, and that to 3 its width.
void Shelf::SetConnerGPos() {
    const ShelfData& type = GetShelfData();
    if (!IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM2)) return;
    if (!connerGPos_) connerGPos_.emplace();
    if (type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_2MATH) return; // classrooms are square
    const float size = type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_4MATH ? TILE_UNITS : HALF_TILE_UNITS;
    const auto x = static_cast<float>(HALF_TILE_UNITS * address2_.x), z = static_cast<float>(HALF_TILE_UNITS * address2_.y);
    const std::array<Vector3D, 4> corners = {{{x, 0, z}, {x, 0, z + size}, {x + size, 0, z + size}, {x + size, 0, z}}};
    const int first = GetUseDirect(false);
    for (int i = 0; i < 4; ++i) (*connerGPos_)[i] = corners[(first + i) % 4];
}

// The teacher stands in front of the middle, the pupils in a row on the other side. So far only pupils ask.
Vector3D Shelf::GetMiniClassroom2Pos(bool isUseClerk, int guestOrder, int guestOrderMax) const {
    const auto& [origin, depthEnd, opposite, widthEnd] = connerGPos_.value();
    constexpr float TEACHER_DEPTH = 80, PUPIL_DEPTH = 30, MIDDLE = 50, FIRST = 10, LAST = 90;
    const float depth = isUseClerk ? TEACHER_DEPTH : PUPIL_DEPTH;
    const auto across = [&](float from, float to) {
        if (isUseClerk) return Between(MIDDLE, from, to);
        return RuleMath::RateConvert(static_cast<float>(guestOrder), 0.f, static_cast<float>(guestOrderMax),
                                     Between(FIRST, from, to), Between(LAST, from, to));
    };
    if (GetUseDirect(false) % 2 != 0) return {Between(depth, origin.x_, depthEnd.x_), 0, across(origin.z_, widthEnd.z_)};
    return {across(origin.x_, widthEnd.x_), 0, Between(depth, origin.z_, depthEnd.z_)};
}

} // namespace lumistra
