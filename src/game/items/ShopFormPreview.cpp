/*
 * Draws a small scene for one kind of shop: two things out of a fixed table and the first of the
 * staff, walking. The id of the kind picks the row in PREVIEWS, and depth comes from the order of
 * drawing alone, since what is drawn later covers what was drawn before. So a row names its rear
 * thing first, and a flag tells whether the person is drawn before both things or after them.
 */
#include "game/items/ShopFormPreview.h"

#include "ThingIds.h"
#include "game/draw/Chips.h"
#include "game/draw/PersonView.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/columns/StoreFormColumns.h"

#include <array>

namespace lumistra {

namespace {

struct Thing {
    int shelf, x, y, facing, goods;
};
struct Preview {
    std::array<Thing, 2> things; // the one behind first
    int staffX, staffY;
    bool isStaffBehind;
};

using Things = ThingIds;
// The id_ of a form is the index here, so the rows have to keep the order of those ids.
constexpr Preview PREVIEWS[] = {
    {{{{Things::SHELF_RACK, 169, 108, 0, Things::GOODS_NOTEBOOK}, {Things::SHELF_WAGON, 113, 113, 0, Things::GOODS_SOAP}}},
     160,
     130,
     false},
    {{{{Things::SHELF_TABLE_ONE, 164, 107, 0, 0}, {Things::SHELF_BOILER, 113, 113, 0, 0}}}, 160, 130, false},
    {{{{Things::SHELF_STATUE_STAND, 169, 108, 0, Things::GOODS_BUST},
       {Things::SHELF_SHOWCASE, 113, 113, 0, Things::GOODS_OLD_VASE}}},
     160,
     130,
     false},
    {{{{Things::SHELF_GRILL, 167, 114, 0, Things::GOODS_CORN}, {Things::SHELF_STALL_COUNTER, 115, 114, 0, Things::GOODS_SKEWER}}},
     156,
     118,
     true},
};

void DrawThing(Graphics& g, const Thing& thing) {
    constexpr int OPAQUE = 255;
    const ShelfData& shelf = AppData::GetInstance().tables.shelfData_[thing.shelf];
    DrawMapchip2(g, thing.x, thing.y, thing.facing, *shelf.GetMapchipData(), DISPMODE_NOW, 0, OPAQUE, shelf, thing.facing, false,
                 thing.goods);
}

// The person is set up first and then drawn by a second call that takes only the place. With
// nobody on the staff the things stand alone.
void DrawStaff(Graphics& g, int x, int y, int frame) {
    const auto& staff = UserData::GetInstance().staff.clerkDataList_.Elements();
    if (staff.empty()) return;
    PersonView::SetDispPlayerData(Human::SEB_H_WALK, staff[0], 0, 1, frame);
    PersonView::DrawDispPlayer(g, x, y);
}

} // namespace

void DrawShopFormPreview(Graphics& g, const StoreFormColumns& form, int frame) {
    // Ids from 4 on have no row. Leaving before ClipRect keeps each clip paired with its PopClip.
    if (form.id_ >= std::ssize(PREVIEWS)) return;
    const Preview& preview = PREVIEWS[form.id_];
    g.ClipRect(100, 64, 127, 70, true);
    if (preview.isStaffBehind) DrawStaff(g, preview.staffX, preview.staffY, frame);
    for (const Thing& thing : preview.things) DrawThing(g, thing);
    if (!preview.isStaffBehind) DrawStaff(g, preview.staffX, preview.staffY, frame);
    g.PopClip();
}

} // namespace lumistra
