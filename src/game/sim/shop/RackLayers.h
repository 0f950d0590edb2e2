#pragma once
// Racks that show their goods in layers, from the bottom up.

#include "game/data/MapchipData.h"

namespace lumistra {

inline int LayersOf(int spShelfInfo) {
    switch (spShelfInfo) {
    case MapchipData::SPSHELFINFO_SP1:
    case MapchipData::SPSHELFINFO_BOOK: return 3;
    case MapchipData::SPSHELFINFO_SP2: return 4;
    case MapchipData::SPSHELFINFO_SP_KITCHEN1:
    case MapchipData::SPSHELFINFO_SP_KITCHEN2:
    case MapchipData::SPSHELFINFO_CLOTHES_HANGERRACK:
    case MapchipData::SPSHELFINFO_CLOTHES_WAGON:
    case MapchipData::SPSHELFINFO_BOOK_WAGON: return 2;
    default: return 0;
    }
}

} // namespace lumistra
