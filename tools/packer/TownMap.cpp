#include "tools/packer/TownMap.h"

#include "base/ByteArrayOutputStream.h"
#include "services/StreamUtil.h"
#include "tools/packer/Source.h"

namespace lumistra::packer {

TownMap::TownMap(SourceBlock& block, const RowNumbers& numbers) : tiles_(numbers, "mapchip_town") {
    for (SourceLine& line : block.lines) {
        if (!tiles_.ReadLine(line)) line.Fail("\"" + line.Text() + "\" is none of tile and row");
        line.End();
    }
    if (tiles_.Height() == 0) block.head.Fail("the town has no rows");
}

Bytes TownMap::Packed() const {
    constexpr int EMPTY_LISTS = 3;
    ByteArrayOutputStream stream;
    StreamUtil::WriteShort(stream, tiles_.Width());
    StreamUtil::WriteShort(stream, tiles_.Height());
    for (int y = tiles_.Height() - 1; y >= 0; --y) {
        for (int x = 0; x < tiles_.Width(); ++x) {
            StreamUtil::WriteShort(stream, tiles_.At(x, y));
            StreamUtil::WriteShort(stream, 0); // frame
        }
    }
    for (int i = 0; i < EMPTY_LISTS; ++i) StreamUtil::WriteShort(stream, 0);
    return stream.ToByteArray();
}

} // namespace lumistra::packer
