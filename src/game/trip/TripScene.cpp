/*
 * Draws what the trip windows have in common and fetches the party and the name of the park for
 * them. The functions keep nothing between calls: a window takes the party when it is set up, and
 * in each picture paints its ground first and then whatever it needs of plate, figures and buttons
 * over it, as later drawing covers earlier.
 */
#include "game/trip/TripScene.h"

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "graphics/sprite/Seb.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

namespace lumistra {

// A copy made at the time of the call, in the order of the list; members whose weak reference no
// longer locks are left out.
TripScene::Party TripScene::TheParty() {
    Party party;
    for (const Weak<GuestData>& member : UserData::GetInstance().exploration.searchJoinList_)
        if (const Ref<GuestData> clerk = member.Lock()) party.push_back(clerk);
    return party;
}

std::string TripScene::ParkName(const Store& park) {
    const Ptr<const MapchipTown> tile = MapTown::GetMapchip(park.address_);
    // Without a tile or a tenant the name is empty.
    const Ptr<const TownTenantData> tenant = tile ? tile->GetMapchipTownData().townTenantData_ : nullptr;
    return tenant ? LT(tenant->name_) : std::string();
}

void TripScene::PaintPark(Graphics& g, std::string_view title) {
    EventWindow::PaintTitle(g, title);
    EventWindow::PaintGround(g, GROUND);
}

void TripScene::PaintPlate(Graphics& g, int x, int y, int width) {
    constexpr int HEIGHT = 16, SHADE = 220;
    g.SetRenderMode(Graphics::OP_ADD, SHADE, 255 - SHADE);
    FillBox(g, x, y, width, HEIGHT, YELLOW_EDGE);
    FillBox(g, x + 1, y + 1, width - 2, HEIGHT - 2, 0xFFCE10);
    FillBox(g, x + 2, y + 2, width - 4, HEIGHT - 4, YELLOW);
    // Back to the default, or what is drawn next would be blended too.
    g.SetRenderMode();
}

void TripScene::PaintStamina(Graphics& g, int y, int stamina, int color) {
    constexpr int FONT = 12, DIGIT = 7, GAP = 4;
    const std::string unit = LT("体力pt");
    // A unit 40 wide with a stamina of 3 digits gives 40 + 4 + 21 = 65, so x = 120 - 32 = 88.
    const int unitWidth = Get_strLen(g, unit, FONT), width = unitWidth + GAP + DIGIT * NumberDrawing::GetFig(stamina),
              x = 120 - width / 2;
    DrawLabel(g, unit, x, y, color);
    NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER11, stamina, x + unitWidth + GAP, y + 1);
}

void TripScene::PaintButton(Graphics& g, int x, int y, int width, int number, int selected, const char* label, bool takesTouch) {
    Draw_winSelectBox(g, x, y, width, number == selected, takesTouch ? GameView::VALUE_SELECT : -1, number);
    DrawLabel(g, label, x + width / 2, y + 5, SC_WINDOW_WHITE, CENTERED, width - 6);
    if (number == selected) PaintFinger(g, content::RESCOM_SEB_FINGER_L, x + width + 2, y + 12, takesTouch);
}

void TripScene::PaintFinger(Graphics& g, int seb, int x, int y, bool moves) {
    WindowDrawing::DrawComSeb(g, x, y, seb, moves ? WindowDrawing::GetComSeb(seb)->GetCurFrame() : 0);
}

void TripScene::PaintFigure(Graphics& g, const Ref<GuestData>& clerk, int x, int y, const PersonPose& pose, int lift) {
    DrawPerson(g, x, y, clerk, {pose.pose, pose.step, pose.facing, pose.step, lift}); // what stirs around him keeps his time
}

} // namespace lumistra
