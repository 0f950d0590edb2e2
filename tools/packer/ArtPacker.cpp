/*
 * Turns source files into the pictures, animations and list entries of resource sets. A set line
 * chooses the targets, and the sheet and seb blocks below it add to them until the next set line.
 * A sheet is first loaded or drawn and reshaped, then stored, and then its remaining lines number
 * it as an image and cut animations from its cells. What is known of a set's images and frame
 * counts gathers in contents_, which later blocks look up, so the order of the sources matters.
 */
#include "tools/packer/ArtPacker.h"

#include "engine/Files.h"
#include "engine/PictureCodec.h"
#include "tools/packer/CellGrid.h"
#include "tools/packer/PieceAnimation.h"
#include "tools/packer/Source.h"

#include <algorithm>
#include <filesystem>
#include <ranges>
#include <utility>

namespace lumistra::packer {

namespace {

constexpr const char* SUFFIX = ".png"; // a sheet without it is drawn
// The message in SetSize spells out the 512, so both have to change together.
constexpr int LARGEST_SIDE = 512, LARGEST_SCALE = 4;

std::string FileName(const SetName& set, int animation) {
    return set.list + std::to_string(animation) + ".seb";
}

// Frames of these sets are mostly drawn with a picture that the game names, and then nothing is mirrored but the small goods.
bool IsDrawnAsItLies(const SetName& set) {
    return set.archive == "common" || set.archive == "effect";
}
bool IsGoods(int animation) {
    constexpr int FIRST = 107, LAST = 114;
    return animation >= FIRST && animation <= LAST;
}

// The same cells, counted row by row, in another number of columns.
engine::Picture Fold(const engine::Picture& sheet, const Size& cell, int columns) {
    const int before = sheet.width / cell.Width, cells = before * (sheet.height / cell.Height);
    const int width = columns * cell.Width, height = (cells + columns - 1) / columns * cell.Height;
    engine::Picture folded{width, height, Array<engine::Pixel>(width * height), sheet.hasAlpha};
    // Pixels are stored with the bottom row first, hence the count from the top is turned round.
    // In the 48 x 48 example, cell 5 with y = 0 is 16 rows from the top, so it starts in stored
    // row 31 at x = 32.
    const auto rowOf = [&cell](auto& picture, int columns, int number, int y) {
        const int fromTop = number / columns * cell.Height + y;
        return picture.pixels.begin() + (picture.height - 1 - fromTop) * picture.width + number % columns * cell.Width;
    };
    for (int number = 0; number < cells; ++number)
        for (int y = 0; y < cell.Height; ++y)
            std::copy_n(rowOf(sheet, before, number, y), cell.Width, rowOf(folded, columns, number, y));
    return folded;
}

// A sheet's lines tell what it is before they tell what is made of it.
struct Sheet {
    Sheet(SourceLine& head, const art::Drawings& drawings) : name(head.Text()) {
        content = name.ends_with(SUFFIX) ? ReadFile(head) : drawings.Png(name, head);
        // Drawn sheets are decoded as well, since the size is taken from the finished PNG.
        const std::optional<engine::Picture> picture = engine::DecodePicture(content);
        if (!picture) head.Fail(name + " is no picture");
        SetSize(*picture, head);
        // This comes last because ReadFile and the messages need the name as written. From here on
        // it is the file's name in the set: "../a/door.png" and a drawing "door" both become
        // "door.png".
        name = std::filesystem::path(name).filename().replace_extension(SUFFIX).string();
    }

    Bytes ReadFile(const SourceLine& head) const {
        // The path is relative to the folder of the source file that names it, not to the working
        // directory.
        const std::string path = (std::filesystem::path(head.File()).parent_path() / name).string();
        OptBytes data = engine::Files::Read(path);
        if (!data) head.Fail("there is no " + path);
        return std::move(*data);
    }

    void SetSize(const engine::Picture& picture, const SourceLine& line) {
        if (picture.width > LARGEST_SIDE || picture.height > LARGEST_SIDE) line.Fail(name + " is larger than 512 pixels");
        // Both sizes start out the same; a scale line then changes just the drawn one.
        pixels = size = Size(picture.width, picture.height);
    }

    // False: the line tells what is made of it.
    bool Read(SourceLine& line) {
        if (line.Accept("scale"))
            ReadScale(line);
        else if (line.Accept("size"))
            CheckSize(line);
        else if (line.Accept("fold"))
            ReadFold(line);
        else
            return false;
        line.End();
        return true;
    }
    void CheckSize(SourceLine& line) const {
        // Compares with the size as drawn, so below a "scale 2" a file of 64 x 32 has to be given
        // as 32 x 16.
        const int width = line.Number(1, LARGEST_SIDE), height = line.Number(1, LARGEST_SIDE);
        if (width != size.Width || height != size.Height)
            line.Fail("the picture has " + std::to_string(size.Width) + " x " + std::to_string(size.Height));
    }
    void ReadScale(SourceLine& line) {
        const int scale = line.Number(1, LARGEST_SCALE);
        // Divides the file's pixels and not the present size, so a second scale line replaces the
        // first instead of adding to it. Sides of 48 x 32 allow 2, giving 24 x 16, but not 3.
        if (pixels.Width % scale != 0 || pixels.Height % scale != 0) line.Fail("the picture's sides are no multiple of it");
        size = Size(pixels.Width / scale, pixels.Height / scale);
    }

    void ReadFold(SourceLine& line) {
        const int width = line.Number(1, pixels.Width), height = line.Number(1, pixels.Height);
        // The content can be decoded without a test: the constructor has already done it, and
        // later content comes from EncodePng.
        const engine::Picture folded = Fold(*engine::DecodePicture(content), Size(width, height), line.Number(1, LARGEST_SIDE));
        // Checks the new sides before the content is replaced. It also sets the drawn size back to
        // the file's, so a scale line belongs below the fold.
        SetSize(folded, line);
        content = engine::EncodePng(folded);
    }

    std::string Entry(const SetName& set) const {
        std::string entry = name + ",pt";
        // A size is written just when it differs from the file's: door.png of 64 x 32 at scale 2
        // gives "door.png,pt,32x16".
        if (size != pixels) entry += "," + std::to_string(size.Width) + "x" + std::to_string(size.Height);
        // The framework lets go of its pictures while they aren't shown: these keep their file to come back from.
        return set.archive == ResourceSets::FRAMEWORK ? entry + ",bin" : entry;
    }

    std::string name;
    Bytes content;
    Size pixels, size; // of the file, and as it is drawn
};

} // namespace

void ArtPacker::Read(const std::string& file) {
    // Targets don't carry over from one file to the next, but contents_ does, so a set can build
    // on what an earlier file put into another.
    targets_.clear();
    for (SourceBlock& block : ReadBlocks(file, ReadSource(file))) {
        SourceLine& head = block.head;
        if (head.Accept("set"))
            ReadSets(head);
        else if (targets_.empty())
            head.Fail("a set line is missing above");
        else if (head.Accept("sheet"))
            ReadSheet(block);
        else if (head.Accept("seb"))
            ReadAnimation(block);
        else
            head.Fail("\"" + head.Text() + "\" is none of set, sheet and seb");
    }
}

void ArtPacker::ReadSets(SourceLine& head) {
    targets_.clear();
    prefix_.clear();
    while (head.HasMore()) {
        // The word "as" ends the names, and what follows becomes the prefix for the identifiers.
        // Without it the prefix stays empty and ReadNumber adds no identifiers.
        if (head.Accept("as")) {
            prefix_ = head.Text();
            head.End();
            return;
        }
        const std::string name = head.Text();
        // Without a slash the position is cut to the name's length, so the whole name is the first
        // part and the second is empty. The content is kept under the full name, slash included.
        const std::size_t slash = std::min(name.find('/'), name.size());
        targets_.push_back({{name.substr(0, slash), slash < name.size() ? name.substr(slash + 1) : ""}, &contents_[name]});
    }
    if (targets_.empty()) head.Fail("the set's name is missing");
}

void ArtPacker::ReadSheet(SourceBlock& block) {
    Sheet sheet(block.head, drawings_);
    block.head.End();
    // Sheet::Read works on the lines as the search runs, and the first one it doesn't know stops
    // it. The sheet must be final here, because its content is stored next and the grid is built
    // on its drawn size.
    const auto made = std::ranges::find_if_not(block.lines, [&](SourceLine& line) { return sheet.Read(line); });
    for (const Target& target : targets_) sets_.AddFile(target.name, sheet.name, sheet.content, block.head);

    CellGrid grid(sheet.size);
    // Holds from one image line to the next, so a seb line uses the nearest image above it. Cells
    // and anchor stay in the grid in the same way.
    int image = Sprite::TEXID_NONE;
    for (SourceLine& line : std::ranges::subrange(made, block.lines.end())) {
        if (line.Accept("image")) {
            image = ReadNumber(line, "IMG");
            for (const Target& target : targets_) {
                sets_.AddEntry(target.name, ResourceSets::IMAGES, image, sheet.Entry(target.name), line);
                AddImage(target, image, sheet.size, line);
            }
        } else if (line.Accept("cells")) {
            grid.ReadCells(line);
        } else if (line.Accept("anchor")) {
            grid.ReadAnchor(line);
        } else if (line.Accept("seb")) {
            if (image == Sprite::TEXID_NONE) line.Fail("an image line is missing above");
            // The frames are read through a callback because the number and names come before them
            // on the same line, and AddAnimation takes those first.
            AddAnimation(line, [&] { return grid.ReadFrames(line, image); });
        } else {
            line.Fail("\"" + line.Text() + "\" is none of image, cells, anchor and seb; size, scale and fold come first");
        }
        line.End();
    }
}

void ArtPacker::ReadAnimation(SourceBlock& block) {
    AddAnimation(block.head, [&] {
        // Pieces are looked up among the images of the first target alone, though the result goes
        // to all of them. Those images have to be read before this block.
        PieceAnimation animation(targets_[0].content->images);
        for (SourceLine& line : block.lines) animation.ReadLine(line);
        if (animation.File().frameCount == 0) block.head.Fail("the animation has no frame");
        return animation.File();
    });
    // The head is closed at the end, after AddAnimation has taken the number and names from it.
    block.head.End();
}

// Lights are drawn over the picture of the day.
void ArtPacker::AddImage(const Target& target, int number, const Size& size, const SourceLine& line) const {
    // A number that is already there keeps its first size, as emplace doesn't overwrite.
    target.content->images.emplace(number, size);
    for (const auto& [night, day] :
         {std::pair("mapchipShopNight", "mapchipShop"), std::pair("mapchipTownNight", "mapchipTown01")}) {
        // A night picture needs one of the same number and drawn size in the day set, and that one
        // must have been read earlier. Other sets pass without a check.
        if (target.name.archive != night) continue;
        const auto byDay = contents_.find(day);
        if (byDay == contents_.end() || !byDay->second.images.contains(number)) line.Fail("there is no such picture by day");
        if (byDay->second.images.at(number) != size) line.Fail("by day the picture has another size");
    }
}

int ArtPacker::ReadNumber(SourceLine& line, const char* kind) {
    const int number = line.Number(0, ResourceSets::HIGHEST_NUMBER);
    while (line.HasName()) {
        // Names are read even without a prefix, so that the words after them can be reached. With
        // the prefix "SHOP", the kind "IMG" and the name "DOOR", the identifier is SHOP_IMG_DOOR.
        const std::string name = line.Text();
        if (!prefix_.empty()) ids_.Add(prefix_ + "_" + kind + "_" + name, number, line);
    }
    return number;
}

void ArtPacker::AddAnimation(SourceLine& line, const std::function<SebFile()>& readFrames) {
    const int number = ReadNumber(line, "SEB");
    const SebFile animation = readFrames();
    // One mirrored sprite in any layer marks the whole animation.
    const bool isMirrored = std::ranges::any_of(
        animation.layers, [](const SebFile::Layer& layer) { return std::ranges::any_of(layer, &Sprite::ReverseU); });
    const Bytes content = animation.Write();
    for (const Target& target : targets_) {
        // The number matters just for mirrored animations in "common" and "effect": there 107 to
        // 114 may pass and the others fail.
        if (isMirrored && IsDrawnAsItLies(target.name) && !IsGoods(number))
            line.Fail("the game draws this one as it lies: draw both sides");
        sets_.AddFile(target.name, FileName(target.name, number), content, line);
        sets_.AddEntry(target.name, ResourceSets::ANIMATIONS, number, FileName(target.name, number), line);
        target.content->frames.emplace(number, animation.frameCount);
    }
}

} // namespace lumistra::packer
