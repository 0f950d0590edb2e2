/*
 * Reads and writes a town map through one description of its layout: Size and Content take either
 * a reader or a writer, so both directions pass the same fields in the same order. The size must
 * come first, since Read makes the cells from it before Content fills them.
 */
#include "world/town/TownMapFile.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/Log.h"
#include "world/save/SavedFields.h"

namespace lumistra {

namespace {

void Size(auto& io, auto& file) {
    io.Short(file.width), io.Short(file.height);
}

void Content(auto& io, auto& file) {
    for (auto& cell : file.cells) io.Short(cell.chip), io.Short(cell.frame);
    const auto rect = [](auto& fields, auto& area) { fields.Places(area.from), fields.Places(area.to); };
    io.List(file.rects1, rect), io.List(file.rects2, rect);
    io.List(file.points, [](auto& fields, auto& point) { fields.Places(point); });
}

} // namespace

TownMapFile TownMapFile::Read(std::span<const std::uint8_t> data) {
    ByteArrayInputStream stream(data);
    SaveReader io(stream);
    TownMapFile file;
    Size(io, file);
    if (file.width <= 0 || file.height <= 0) throw IOException("a town without tiles");
    file.cells.resize(static_cast<std::size_t>(file.width) * static_cast<std::size_t>(file.height));
    // Cells that the data doesn't reach keep NO_CHIP and frame 0. Size stands outside, so data too
    // short for it fails.
    try {
        Content(io, file);
    } catch (const EOFException&) {
        Log::Info("TownMapFile.Read", std::current_exception());
    }
    return file;
}

Bytes TownMapFile::Write() const {
    ByteArrayOutputStream stream;
    SaveWriter io(stream);
    Size(io, *this);
    Content(io, *this);
    return stream.ToByteArray();
}

} // namespace lumistra
