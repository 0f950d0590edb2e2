/*
 * Finds a tile's chip in the shared table, adds wall arrays to a tile that has none, and writes
 * and reads these arrays for the save. The chip, its frame and the tile's own flags stay out of
 * the stream.
 */
#include "world/shop/Mapchip.h"

#include "world/AppData.h"
#include "world/save/SavedFields.h"
#include "world/tables/MapchipData.h"

namespace lumistra {

MapchipData* Mapchip::GetMapchipData() const {
    return mapchipDataId_ == -1 ? nullptr : &AppData::GetInstance().tables.mapchipData_[mapchipDataId_];
}

void Mapchip::Setting_wallData() {
    if (HasWalls()) return;
    wallData_ = Array<std::uint8_t>(WALLS);
    std::ranges::fill(wallData_, NO_WALL);
    wallFrame_ = Array<std::uint8_t>(WALLS);
    wallFlag_ = Array<std::int32_t>(WALLS);
}

void Mapchip::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    io.Bool(HasWalls());
    if (HasWalls()) io.Bytes(wallData_), io.Bytes(wallFrame_), io.Ints(wallFlag_);
}

// A tile that was saved without walls keeps those of the map file.
void Mapchip::Deserialize(InputStream& stream) {
    // Reads in the order in which Serialize writes. The flag comes first because the arrays follow
    // only when it is true.
    SaveReader io(stream);
    bool hasWalls = false;
    io.Bool(hasWalls);
    if (!hasWalls) return;
    Setting_wallData();
    io.Bytes(wallData_), io.Bytes(wallFrame_), io.Ints(wallFlag_);
}

} // namespace lumistra
