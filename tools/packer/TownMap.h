#pragma once
// The map of a town: a picture of tiles. Streets find their shapes themselves.

#include "core/Array.h"
#include "tools/packer/TileRows.h"

namespace lumistra::packer {

struct SourceBlock;

class TownMap {
public:
    TownMap(SourceBlock& block, const RowNumbers& numbers);

    Bytes Packed() const;

private:
    TileRows tiles_;
};

} // namespace lumistra::packer
