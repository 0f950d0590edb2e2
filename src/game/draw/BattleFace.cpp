/*
 * Draws the face of a shop's manager and the numbers for its strength. For an own shop the face is
 * found through the shop's map and the staff; for any other, one shared figure is dressed up for
 * the length of the call. The two drawing functions don't depend on each other.
 */
#include "game/draw/BattleFace.h"

#include "ContentIds.h"
#include "game/draw/Disguise.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

// Who runs an own shop; none when it has no manager.
Ref<GuestData> ManagerOf(const Store& store) {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        if (map->store_ == &store) {
            const GuestData* manager = map->GetClerkManagerData();
            // A map without a manager ends the search with none, and the box then stays empty.
            return manager ? UserData::GetInstance().staff.GetClerkData(manager->uid_) : nullptr;
        }
    return nullptr;
}

} // namespace

void DrawBattleFace(Graphics& g, int x, int y, const Store& store) {
    WindowTools::Draw_charaBackRect(g, x, y);
    if (store.type_ == Store::TYPE_STORE_MY) {
        if (const Ref<GuestData> manager = ManagerOf(store)) WindowTools::DrawBoxedFace(g, x, y, manager, TO_THE_RIGHT);
        return;
    }
    // A rival's manager is no person of the tables: a figure wears the looks until this function ends.
    const Ref<GuestData>& figure = GuestData::data_winInfoCharaData_;
    if (!figure) return;
    const auto& looks = store.battle_;
    // Needs a name: a temporary would end before the face is drawn.
    const Disguise disguise(*figure, looks.face, looks.body, looks.gender);
    WindowTools::DrawBoxedFace(g, x, y, figure, TO_THE_LEFT);
}

void DrawStrength(Graphics& g, int x, int y, int now, int most) {
    constexpr int SMALL_DIGITS = content::RESCOM_SEB_NUMBER23, DIGIT_WIDTH = 8, SLASH_WIDTH = 7, LOWER = 3;
    // With 120 left, the slash stands 24 to the right of x, and the smaller maximum starts 7 after
    // it.
    const int slash = x + DIGIT_WIDTH * NumberDrawing::GetFig(now);
    NumberDrawing::DrawNumImage(g, DARK_DIGITS, now, x, y);
    WindowDrawing::DrawComSeb(g, slash, y, DARK_DIGITS, NumberDrawing::SLASH_FRAME);
    NumberDrawing::DrawNumImage(g, SMALL_DIGITS, most, slash + SLASH_WIDTH, y + LOWER);
}

} // namespace lumistra
