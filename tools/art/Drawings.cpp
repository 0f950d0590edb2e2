/*
 * Reads the drawings of a folder and hands out finished pictures. Blocks of pixels become rasters
 * while they are read, whereas draw blocks are kept as lines until someone asks for them. Get then
 * lets Painter carry them out and stores the result, and Painter comes back to Get for drawings
 * inside drawings. Png looks up the colours of one result in the palette and encodes it.
 */
#include "tools/art/Drawings.h"

#include "engine/Files.h"
#include "engine/PictureCodec.h"
#include "tools/art/Painter.h"

namespace lumistra::art {

Drawings::Drawings(const std::string& folder) {
    // ReadPixels checks every letter against the palette, and the palette may stand in a file that
    // is listed later.
    std::vector<packer::SourceBlock> pictures; // wait for the palette
    for (const std::string& name : engine::Files::List(folder)) {
        if (!name.ends_with(SUFFIX)) continue;
        const std::string file = folder + "/" + name;
        for (packer::SourceBlock& block : packer::ReadBlocks(file, packer::ReadSource(file))) {
            if (block.head.Accept("palette"))
                palette_.Read(block);
            else
                pictures.push_back(std::move(block));
        }
    }
    for (packer::SourceBlock& block : pictures) Read(block);
}

void Drawings::Read(packer::SourceBlock& block) {
    if (block.head.Accept("pixels")) {
        ReadPixels(block);
    } else if (block.head.Accept("draw")) {
        const std::string name = block.head.Text();
        block.head.End();
        if (!blocks_.emplace(name, std::move(block.lines)).second) block.head.Fail("there are two drawings " + name);
    } else {
        block.head.Fail("\"" + block.head.Text() + "\" is none of palette, pixels and draw");
    }
}

// Every word of a row belongs to the picture in its column.
void Drawings::ReadPixels(packer::SourceBlock& block) {
    while (block.head.HasMore()) {
        const std::string name = block.head.Text();
        std::vector<std::string> rows;
        for (packer::SourceLine& line : block.lines) {
            rows.push_back(line.Text());
            palette_.Check(rows.back(), line);
            if (rows.back().size() != rows[0].size()) line.Fail("the row of " + name + " is not as long as those above");
        }
        if (rows.empty()) block.head.Fail("the picture has no row");
        Raster raster(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()));
        for (int y = 0; y < raster.Height(); ++y) {
            for (int x = 0; x < raster.Width(); ++x) raster.Set(x, y, rows[y][x]);
        }
        if (!made_.emplace(name, std::move(raster)).second) block.head.Fail("there are two pictures " + name);
    }
    // Each name in the head has taken one word from every row. Words that remain now belong to no
    // picture.
    for (const packer::SourceLine& line : block.lines) line.End();
}

const Raster& Drawings::Get(const std::string& name, const Arguments& arguments, const packer::SourceLine& line,
                            int depth) const {
    // The arguments are sorted by the map, so the same values in another order find the same
    // picture: "tree" with size and color always becomes "tree color=g size=2".
    std::string key = name;
    for (const auto& [word, value] : arguments) key += " " + word + "=" + value;
    const auto made = made_.find(key);
    if (made != made_.end()) return made->second;
    if (!Has(name)) line.Fail("there is no drawing " + name);
    // Drawing may add other pictures to the map before this one is stored. References handed out
    // earlier stay valid, because a std::map does not move its entries.
    return made_.emplace(key, Painter::Draw(*this, name, arguments, line, depth)).first->second;
}

Bytes Drawings::Png(const std::string& name, const packer::SourceLine& line) const {
    const Raster& raster = Get(name, {}, line);
    if (raster.Width() == 0) line.Fail("the drawing " + name + " is empty");
    engine::Picture picture{raster.Width(), raster.Height(), Array<engine::Pixel>(raster.Width() * raster.Height()), true};
    for (int y = 0; y < raster.Height(); ++y) {
        for (int x = 0; x < raster.Width(); ++x) {
            const std::uint32_t argb = palette_.Argb(raster.Get(x, y));
            const auto part = [argb](int shift) { return static_cast<std::uint8_t>(argb >> shift); };
            // The picture is filled from its last row upwards: of 16 rows, row 0 of the raster
            // goes to row 15. The shifts take red, green, blue and alpha out of the ARGB value.
            picture.pixels[(raster.Height() - 1 - y) * raster.Width() + x] = {part(16), part(8), part(0), part(24)};
        }
    }
    return engine::EncodePng(picture);
}

} // namespace lumistra::art
