#pragma once
// What the table says about a chip, a kind of floor, wall, door or object of a shop.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct MapchipColumns : BaseData {
    static constexpr const char* TABLE = "mapchip_main";
    static constexpr int FLAG_GROUND = 1, FLAG_ROAD = 2;
    static constexpr int FLAG_DIV_DRAW = 4;         // drawn in halves, each at a depth of its own
    static constexpr int FLAG_GROUND_ABLE_MOVE = 8; // people can walk on it
    static constexpr int FLAG_GROUND_ENTRY_OK = 16;
    static constexpr int FLAG_OUT_MAPCHIP = 32;                                // the street and its pavement
    static constexpr int FLAG_INSTOREGROUND_CHANGE = 64, FLAG_OFFSCREEN = 128; // shows the layout's floor; around the shop
    static constexpr int FLAG_NONEROOF_WALL = 256, FLAG_NIGHT_EFFECT = 512;
    static constexpr int FLAG_SEASONS = 1024; // its frames exist for summer, autumn, winter and spring
    enum {
        TYPE_NONE,
        TYPE_FLOOR_OUT,
        TYPE_IN_STORE,
        TYPE_FLOOR_OUT_WALK,
        TYPE_DOOR,
        TYPE_WALL_IN,
        TYPE_WALL_OUT,
        TYPE_SHELF,
        TYPE_WALL_IN_BASE,
        TYPE_WALL_OUT_BASE,
        TYPE_DOOR_INSTORE,
        TYPE_ROOF,
    };
    enum { SETPLACE_INSTORE, SETPLACE_BACKYARD, SETPLACE_OUTSTORE }; // as in ShelfColumns
    // Objects with a drawing rule of their own
    enum {
        SPSHELFINFO_NORMAL,
        SPSHELFINFO_SP1,
        SPSHELFINFO_SP2,
        SPSHELFINFO_TABLE,
        SPSHELFINFO_FOUNTAIN,
        SPSHELFINFO_CLERKROOM,
        SPSHELFINFO_BICYCLE_SHED,
        SPSHELFINFO_PAINTING,
        SPSHELFINFO_STONESTATUE,
        SPSHELFINFO_SP_KITCHEN1,
        SPSHELFINFO_SP_KITCHEN2,
        SPSHELFINFO_KITCHEN_DOOR,
        SPSHELFINFO_BACKYARD_TABLE,
        SPSHELFINFO_GLASSCASE,
        SPSHELFINFO_CLOTHES_HANGERRACK,
        SPSHELFINFO_CLOTHES_WAGON,
        SPSHELFINFO_BOOK,
        SPSHELFINFO_BOOK_WAGON,
        SPSHELFINFO_REGI,
        SPSHELFINFO_MINICLASSROOM,
        SPSHELFINFO_MINICLASSROOM2,
        SPSHELFINFO_SINK,
        SPSHELFINFO_WAREHOUSE,
        SPSHELFINFO_ONE_TABLE,
        SPSHELFINFO_BACKYARD_AQUARIUM,
    };
    using Offsets = Ints<int, FACINGS, CameraPoint>; // pixels from the chip, by facing

    std::string name_;
    int img_ = 0, seb_ = 0;
    int type_ = 0;
    int setPlace_ = 0;    // what may be built on it: objects of the same place
    int layoutIndex_ = 0; // unused
    int spShelfInfo_ = 0;
    int depth_ = 0;
    Offsets offPos_, offPos2_, offPosClerk_; // where the first guest stands, further ones, and staff
    int walkCost_ = 0;
    Array<int> landP_;          // town points
    int layoutChangePrice_ = 0; // of a tile
    int doorInData_ = 0;        // the inner doors that go with this inner wall
    int tableChairInfo_ = 0;    // MapchipData::TABLECHAIR_DATA

    COLUMNS(id_, name_, img_, seb_, type_, setPlace_, layoutIndex_, spShelfInfo_, depth_, offPos_, offPos2_, offPosClerk_,
            walkCost_, landP_, layoutChangePrice_, doorInData_, tableChairInfo_, flag_);
};

} // namespace lumistra
