/*
 * Holds the rows of the tables against the sets of pictures and gathers a fault for whatever a row
 * names and its set lacks. Check hands each table to the method for its name, which reads the
 * records and asks ExpectImage, ExpectFrames or ExpectIcon about them. These three don't stop at a
 * fault but pass it to Add, so that one run tells about all rows. Tables with other names only
 * lend their row numbers.
 */
#include "tools/packer/PictureRules.h"

#include "tools/packer/TableRecords.h"
#include "world/tables/Places.h"
#include "world/tables/columns/GoodsColumns.h"
#include "world/tables/columns/GuestColumns.h"
#include "world/tables/columns/ItemColumns.h"
#include "world/tables/columns/MapchipColumns.h"
#include "world/tables/columns/MapchipTownColumns.h"
#include "world/tables/columns/MaterialColumns.h"

namespace lumistra::packer {

namespace {

using Chip = MapchipColumns;

// Things that move, or have layers with goods between them, have several frames for each facing. What is drawn in two halves
// has one as a whole, too.
int FramesPerFacing(const Chip& chip) {
    constexpr int WHOLE = 1, HALVES = 2;
    // The flag for halves counts only for kinds without a case here: such a chip needs 1 + 2 = 3
    // frames, while a kind with a case keeps its own number.
    switch (chip.spShelfInfo_) {
    case Chip::SPSHELFINFO_SP2: return 4;
    case Chip::SPSHELFINFO_SP1:
    case Chip::SPSHELFINFO_BOOK:
    case Chip::SPSHELFINFO_CLERKROOM: return 3;
    case Chip::SPSHELFINFO_FOUNTAIN:
    case Chip::SPSHELFINFO_BACKYARD_AQUARIUM:
    case Chip::SPSHELFINFO_SP_KITCHEN1:
    case Chip::SPSHELFINFO_SP_KITCHEN2:
    case Chip::SPSHELFINFO_KITCHEN_DOOR:
    case Chip::SPSHELFINFO_CLOTHES_HANGERRACK:
    case Chip::SPSHELFINFO_CLOTHES_WAGON:
    case Chip::SPSHELFINFO_BOOK_WAGON: return 2;
    default: return chip.Check(Chip::FLAG_DIV_DRAW) ? WHOLE + HALVES : WHOLE;
    }
}

int FramesOf(const Chip& chip) {
    // A road needs one frame whatever its type is, so this comes before the types.
    if (chip.Check(Chip::FLAG_ROAD)) return 1;
    switch (chip.type_) {
    case Chip::TYPE_FLOOR_OUT:
    case Chip::TYPE_IN_STORE:
    case Chip::TYPE_FLOOR_OUT_WALK: return 1;
    case Chip::TYPE_DOOR:
    case Chip::TYPE_DOOR_INSTORE: return 2;
    case Chip::TYPE_ROOF: return 4;
    case Chip::TYPE_WALL_IN:
    case Chip::TYPE_WALL_OUT:
    case Chip::TYPE_WALL_IN_BASE:
    case Chip::TYPE_WALL_OUT_BASE: return 8;
    // What has no case above is drawn once for every facing, so a chip in halves needs 3 * FACINGS
    // frames.
    default: return FACINGS * FramesPerFacing(chip);
    }
}

} // namespace

void PictureRules::Check() {
    // Reading the records takes the row numbers, so those of all tables are gathered in a loop of
    // their own, before the first record is read.
    for (const DataTable& table : tables_) table.AddNumbers(numbers_);
    for (const DataTable& table : tables_) {
        if (table.Name() == MapchipColumns::TABLE) CheckShopChips(table);
        if (table.Name() == MapchipTownColumns::TABLE) CheckTownChips(table);
        if (table.Name() == GuestColumns::TABLE) CheckPeople(table);
        if (table.Name() == ItemColumns::TABLE) CheckItems(table);
        if (table.Name() == GoodsColumns::TABLE) CheckGoods(table);
        if (table.Name() == MaterialColumns::TABLE) CheckMaterials(table);
    }
    faults_.Tell();
}

void PictureRules::CheckShopChips(const DataTable& table) {
    for (const Chip& chip : ReadRecords<Chip>(table, numbers_)) {
        // A row without a type needs neither picture nor animation.
        if (chip.type_ == Chip::TYPE_NONE) continue;
        ExpectImage(table, chip.id_, "img_", "mapchipShop", chip.img_);
        ExpectFrames(table, chip.id_, "mapchipShop", chip.seb_, FramesOf(chip));
    }
}

void PictureRules::CheckTownChips(const DataTable& table) {
    for (const MapchipTownColumns& chip : ReadRecords<MapchipTownColumns>(table, numbers_)) {
        // -1 stands for no picture. Any other number has to exist in the sets of all four seasons,
        // and a season that lacks it gets a fault of its own.
        if (chip.img_ == -1) continue;
        for (const char* season : {"mapchipTown00", "mapchipTown01", "mapchipTown02", "mapchipTown03"}) {
            ExpectImage(table, chip.id_, "img_", season, chip.img_);
            ExpectFrames(table, chip.id_, season, chip.seb_, 1);
        }
    }
}

// Staff wear the uniforms of a set of their own.
void PictureRules::CheckPeople(const DataTable& table) {
    for (const GuestColumns& person : ReadRecords<GuestColumns>(table, numbers_)) {
        if (person.charaType_ == GuestColumns::CHARATYPE_PASSER) continue; // never comes
        const bool isStaff = person.charaType_ == GuestColumns::CHARATYPE_CLERK;
        // The face comes from "human" for staff as well; only the body depends on the kind of
        // person.
        ExpectImage(table, person.id_, "faceImg_", "human", person.faceImg_);
        ExpectImage(table, person.id_, "bodyImg_", isStaff ? "clerk" : "human", person.bodyImg_);
    }
}

// Each type has a sheet, which windows cut.
void PictureRules::CheckItems(const DataTable& table) {
    constexpr Size CELL{14, 14};
    constexpr IconSheet SHEETS[] = {{519, CELL}, {539, CELL}, {540, CELL}};
    // The type is the index of the sheet: an item of type 1 is held against picture 539. Types
    // outside 0 to 2 have no sheet here and are passed over without a fault.
    for (const ItemColumns& item : ReadRecords<ItemColumns>(table, numbers_))
        if (item.type_ >= 0 && item.type_ < std::ssize(SHEETS)) ExpectIcon(table, item.id_, SHEETS[item.type_], item.icon_);
}

// Each kind has two sheets: small ones for what stands in the shop, larger ones for windows. Statues and paintings are a part of
// what they stand on.
void PictureRules::CheckGoods(const DataTable& table) {
    using Goods = GoodsColumns;
    constexpr Size SMALL{8, 7}, LARGE{16, 16};
    // Kinds that share a sheet, like the two of clothing, have an entry each. A new kind for
    // windows needs its entry here, or its goods are reported.
    static const std::map<int, IconSheet> SHEETS = {
        {Goods::ICONTYPE_MAIN_GAMESHOP, {542, SMALL}},  {Goods::ICONTYPE_MAIN_BREAD, {543, SMALL}},
        {Goods::ICONTYPE_MAIN_BOOK, {548, SMALL}},      {Goods::ICONTYPE_MAIN_CLOTHING, {557, SMALL}},
        {Goods::ICONTYPE_MAIN_CLOTHING2, {557, SMALL}}, {Goods::ICONTYPE_WIN_GAMESHOP, {549, LARGE}},
        {Goods::ICONTYPE_WIN_BREAD, {550, LARGE}},      {Goods::ICONTYPE_WIN_MUSEUM, {551, LARGE}},
        {Goods::ICONTYPE_WIN_CLOTHING, {552, LARGE}},   {Goods::ICONTYPE_WIN_BOOK, {553, LARGE}},
        {Goods::ICONTYPE_WIN_STANDFOOD, {554, LARGE}},  {Goods::ICONTYPE_COM_BERGER, {555, LARGE}},
        {Goods::ICONTYPE_COM_RAMEN, {556, LARGE}}};
    for (const Goods& goods : ReadRecords<Goods>(table, numbers_)) {
        // icon_ holds pairs: a kind, and right behind it the number of the cell on the sheet of
        // that kind. A kind that is not in the map is a fault for windows, but not in the shop,
        // where goods may do without a sheet.
        for (const int at : {Goods::ICONIDX_MAINTYPE, Goods::ICONIDX_WINTYPE}) {
            const auto sheet = SHEETS.find(goods.icon_[at]);
            if (sheet != SHEETS.end())
                ExpectIcon(table, goods.id_, sheet->second, goods.icon_[at + 1]);
            else if (at == Goods::ICONIDX_WINTYPE)
                Add(table, goods.id_, "icon_", "there are no pictures of kind " + std::to_string(goods.icon_[at]));
        }
    }
}

void PictureRules::CheckMaterials(const DataTable& table) {
    constexpr IconSheet SHEET{528, {15, 15}};
    for (const MaterialColumns& material : ReadRecords<MaterialColumns>(table, numbers_))
        ExpectIcon(table, material.id_, SHEET, material.icon_);
}

void PictureRules::ExpectIcon(const DataTable& table, int row, const IconSheet& sheet, int icon) {
    // This reports a missing sheet. The return below then keeps at() from throwing and the row
    // from getting a second fault about cells that nobody can count.
    ExpectImage(table, row, "icon_", "common", sheet.picture);
    const auto common = sets_.find("common");
    if (common == sets_.end() || !common->second.images.contains(sheet.picture)) return;
    const Size whole = common->second.images.at(sheet.picture);
    // Only whole cells count: a sheet of 35 by 16 with cells of 8 by 7 has 4 * 2 = 8, so icons go
    // from 0 to 7.
    const int cells = (whole.Width / sheet.cell.Width) * (whole.Height / sheet.cell.Height);
    if (icon < 0 || icon >= cells)
        Add(table, row, "icon_", "picture " + std::to_string(sheet.picture) + " has " + std::to_string(cells) + " cells");
}

void PictureRules::ExpectImage(const DataTable& table, int row, std::string_view column, std::string_view set, int image) {
    const auto content = sets_.find(set);
    // A set that does not exist at all is reported like a missing picture.
    if (content == sets_.end() || !content->second.images.contains(image))
        Add(table, row, column, std::string(set) + " has no picture " + std::to_string(image));
}

void PictureRules::ExpectFrames(const DataTable& table, int row, std::string_view set, int animation, int frames) {
    const auto content = sets_.find(set);
    const bool exists = content != sets_.end() && content->second.frames.contains(animation);
    // A missing set or animation counts as one with 0 frames, so the same fault covers it. More
    // frames than needed are fine.
    const int count = exists ? content->second.frames.at(animation) : 0;
    if (count < frames)
        Add(table, row, "seb_",
            "animation " + std::to_string(animation) + " of " + std::string(set) + " has " + std::to_string(count) + " of " +
                std::to_string(frames) + " frames");
}

void PictureRules::Add(const DataTable& table, int row, std::string_view column, const std::string& fault) {
    // The row is the id_ of the record, from which the table finds the place in the source that
    // the fault names.
    faults_.Add(table.Place(row).Place() + ": " + std::string(column), fault);
}

} // namespace lumistra::packer
