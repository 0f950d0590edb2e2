/*
 * Turns the screen offsets of the chips into offsets on the ground, and looks up a chip's main
 * town point and its layout. Setting_mapchipDataOffGPos works on the whole table, so the rows must
 * be loaded before it runs.
 */
#include "world/tables/MapchipData.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/LayoutData.h"

#include <algorithm>

namespace lumistra {

namespace {

MapchipData::GroundOffsets OnGround(const MapchipData::Offsets& offsets, const Vector3D& origin) {
    MapchipData::GroundOffsets ground;
    for (int i = 0; i < FACINGS; ++i) {
        const Vector3D point = Camera::ConvertScreenToGlobal({offsets[i].x, -offsets[i].y});
        // Only x and z are taken relative to the drawing point; the height stays as converted.
        ground[i] = {point.x_ - origin.x_, point.y_, point.z_ - origin.z_};
    }
    return ground;
}

} // namespace

void MapchipData::Setting_mapchipDataOffGPos() {
    const Vector3D origin = Camera::ConvertScreenToGlobal({0, -20}); // the drawing point of a chip
    for (MapchipData& chip : AppData::GetInstance().tables.mapchipData_) {
        chip.offGPos = OnGround(chip.offPos_, origin);
        chip.offGPos2 = OnGround(chip.offPos2_, origin);
        chip.offGPosClerk = OnGround(chip.offPosClerk_, origin);
    }
}

int MapchipData::GetTopLandPIdex() const {
    const auto top = std::ranges::max_element(landP_);
    // On a tie the first point wins.
    return top == landP_.end() || *top <= 0 ? 0 : static_cast<int>(top - landP_.begin());
}

int MapchipData::GetBelongLayoutNo() const {
    const auto& layouts = AppData::GetInstance().tables.layoutData_;
    const auto found = std::ranges::find_if(layouts, [this](const LayoutData& layout) {
        return std::ranges::find(layout.mapchipDataList_, id_) != layout.mapchipDataList_.end();
    });
    // The first layout that lists the chip counts; position 0 becomes number 1.
    return found == layouts.end() ? 1 : static_cast<int>(found - layouts.begin()) + 1;
}

} // namespace lumistra
