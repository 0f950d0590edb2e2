// The picture of the town, and what its scenes show.

#include "ContentIds.h"
#include "game/draw/BottomBar.h"
#include "game/draw/Chips.h"
#include "game/draw/DrawList.h"
#include "game/draw/EffectPictures.h"
#include "game/draw/MapObjects.h"
#include "game/draw/MessageBar.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Panels.h"
#include "game/draw/Town.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/map/MapHud.h"
#include "game/map/TownForm.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/BuildingInvitation.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace lumistra {

using namespace content;

namespace {

// A sand cloud at the given point. The count is divided by 3, so each picture lasts three counts:
// 3, 4 and 5 all give picture 1.
void DrawDust(Graphics& g, int x, int y, int count) {
    WindowDrawing::DrawEffectSeb(g, x, y, RESEFFECT_SEB_SANDCLOUD00, count / 3);
}

} // namespace

// --- The world

void TownForm::DrawWorld(Graphics& g) {
    // The list for depth sorting is one shared instance, so it must be emptied before anything of
    // this frame goes in. The train has to be inserted before Zsort, and the objects are drawn
    // only once they are sorted. Effects and marks come later and so lie over them.
    DrawList::GetInstance().ClearZSortObjects();
    DrawTown(g);
    InsertTrain(udat_->train);
    DrawList::GetInstance().Zsort();
    DrawZSortObjects(g);
    DrawMapEffects(g, apdat_->effects);
    // What lies on top depends on the state. Every state not named here ends in DrawMarks, which
    // itself draws nothing unless a plot or park is being chosen.
    switch (GetState()) {
    case STATE_MAIN:
        DrawMapCursor(g, udat_->camera);
        Draw_rivalArea(g);
        break;
    case STATE_BUILD:
    case STATE_FIRST_BUILD_MYSTORE:
        // The preview comes first, so that the cursor stays visible over it.
        DrawPlacing(g);
        DrawMapCursor(g, udat_->camera);
        break;
    default: DrawMarks(g);
    }
}

// Blinks a preview of the building to be placed at the cursor: the attracted one in STATE_BUILD,
// otherwise the player's own shop.
void TownForm::DrawPlacing(Graphics& g) {
    constexpr int PERIOD = 20;
    const Ptr<TownTenantData> tenant =
        GetState() == STATE_BUILD ? TownTenantData::townTenantData_attraction : TownTenantData::townTenantData_myStore;
    // Without a tenant, or with the cursor off the map, nothing is drawn and effect_pos keeps its
    // last value.
    if (!tenant || !MapTown::IsInMap(Camera::camera_address)) return;
    const CameraPoint at = MapTown::ToCamera(Camera::camera_address);
    // Stored on every call, also in the half of the period in which the preview is hidden.
    TownTenantData::effect_pos = at;
    // Shown for ten counts and hidden for ten: count 27 leaves 7 and shows it, count 34 leaves 14
    // and hides it.
    if (stateCnt_ % PERIOD < PERIOD / 2) DrawMapchipTown(g, at.x, at.y, 0, tenant->GetMapchipTownData());
}

// Frames around the plots or parks on offer, and a white one around the chosen one.
void TownForm::DrawMarks(Graphics& g) {
    const int state = GetState();
    const bool isTrip = state == STATE_COMPANYTRIP_SELECT || state == STATE_COMPANYTRIP_MOVE;
    const bool isPlot = state == STATE_VACANT_SELECT || state == STATE_VACANT_MOVE || state == STATE_FIRST_BUILD_MYSTORE_SELECT ||
                        state == STATE_FIRST_BUILD_MYSTORE_MOVE;
    // In the trip states vacantList_ holds parks, and each gets a red frame. They are drawn before
    // the white frame, which therefore wins on the chosen tile. Plots get no red frames.
    if (isTrip)
        for (const Ptr<MapchipTown>& park : udat_->town.vacantList_) DrawTileFrame(g, park->address_, RED_CORNERS);
    // The check against the map also protects the next line, which uses the result of GetMapchip
    // without testing it.
    if (!(isTrip || isPlot) || !MapTown::IsInMap(selectAddress_)) return;
    const MapchipTownData& plot = MapTown::GetMapchip(selectAddress_)->GetMapchipTownData();
    const CameraPoint at = MapTown::ToCamera(selectAddress_);
    // Only the plain vacant plot is painted again, recognised by being the very record in the
    // table and not by its contents. Any other building keeps the picture it got with the town.
    if (&plot == MapchipTownData::mapchipTownData_vacant.Get()) // houses may stand before it
        DrawMapchipTown(g, at.x, at.y, 0, plot);
    DrawTileFrame(g, selectAddress_, WHITE_CORNERS);
}

// How far a shop at the cursor competes with others.
void TownForm::Draw_rivalArea(Graphics& g) {
    // Null when the cursor is off the map. Parks and tiles without a store have no rival area, and
    // the marks are also left out when fine pictures are off.
    const MapchipTown* const center = MapTown::GetMapchip(Camera::camera_address);
    if (!center || !center->store_ || center->store_->type_ == Store::TYPE_PARK ||
        !AppData::GetInstance().system.HasFinePictures())
        return;
    constexpr int EDGE = Store::RIVALBATTLE_ADDRESS_DIS;
    for (const Tile& offset : TownGrowth::RIVAL_AREA) {
        const Tile tile = center->address_ + offset;
        // Only the rim of the area is marked. The larger of the two distances counts, so an offset
        // of (EDGE, 1) is drawn while (EDGE - 1, EDGE - 1) is skipped. Rim tiles beyond the map
        // are left out.
        if (std::max(std::abs(offset.x), std::abs(offset.y)) < EDGE || !MapTown::IsInMap(tile)) continue;
        const CameraPoint at = MapTown::ToCamera(tile);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_MTOWN_RECT, at.x, at.y);
    }
}

// --- Over the world

void TownForm::DrawOverlay(Graphics& g) {
    const int state = GetState();
    const bool isTop = WindowDrawing::IsTopForm(*this);
    const bool hasSigns = state == STATE_MAIN || state == STATE_FIRST_BUILD_MYSTORE;
    // Signs can be touched only while no other form lies over the town and the info window is
    // closed.
    if (hasSigns && isTop && !udat_->camera.ChOpenInfoWindow()) AddSignTouches(g);
    // At most one of these is drawn. Popups and help text need the town to be the top form, but
    // the map choice is drawn regardless.
    if (state == STATE_MAIN && isTop)
        DrawPopupMessages(g, apdat_->popups, BottomBar::GetOyBtmBar(BottomBar::BTMBAR_TYPE_POPUP, GameConstants::FORMID_TOWN));
    else if ((state == STATE_BUILD || state == STATE_FIRST_BUILD_MYSTORE) && isTop)
        DrawHelpMessage(g, ShelfData::tbmode_helpMsg, look_.VIEW_H - 20);
    else if (state == STATE_CHANGE_MAP)
        DrawMapChoice(g, udat_->camera);
    // Drawn before the bars, so signs and fireworks near the edge pass beneath them.
    DrawScene(g);
    MapHud::Draw_topBar(g);
    MapHud::Draw_topBar2(g);
    // The panel of the offer takes the place of the common bar at the bottom. That bar gets the
    // running count only in STATE_MAIN and stands at 0 in other states.
    if (HasOffer())
        Draw_vacantSelect(g);
    else
        BottomBar::Draw_btmBarCommonStoreInfo(g, false, state == STATE_MAIN ? stateCnt_ : 0);
    DrawResearch(g, udat_->research);
    DrawRoulette(g, udat_->roulette);
    if (state == STATE_MAIN) DrawBanner(g);
    if (state == STATE_CAPTURE) DrawCapturePrompt(g);
    // Covers all that was drawn before, bars included, so it has to stay behind them in the order.
    // Only the fade comes later.
    if (dispBackAllBalck_) g.FillRect(0, 0, look_.VIEW_W + GameView::EDGE, look_.VIEW_H + GameView::EDGE, Graphics::BLACK);
    if (state == STATE_FADEOUT) SubForm::Draw_fadeOutBack(g);
}

// The camera has brought the place to the middle of the view.
void TownForm::DrawScene(Graphics& g) {
    const int count = processStepCnt_, x = look_.VIEW_W / 2, y = look_.VIEW_H / 2;
    // In this step the camera has not been moved yet, so the middle of the view is not the place
    // of the scene.
    if (processStep_ == SCENE_CAMERA) return;
    const bool isSign = processStep_ == SCENE_SIGN, isEffect = processStep_ == SCENE_EFFECT;
    switch (GetState()) {
    case STATE_WITHDRAWAL: {
        // The sign starts 15 pixels too high and reaches its place at SLIDE_TIME. In later steps
        // the offset is 0 and the sign rests.
        const int slide = isSign ? RuleMath::RateConvert(count, 0, SLIDE_TIME, -15, 0) : 0;
        WindowDrawing::DrawComSeb(g, x, y - 36 + slide, RESCOM_SEB_WINOBJ_TOWN09, 0);
        // No limit on the count is needed, because StepWithdrawal leaves this step after
        // DUST_TIME. The failed attraction below stays in it longer and does need one.
        if (isEffect) DrawDust(g, x, y, count);
        break;
    }
    case STATE_ATTRACTION_SUCCESS: {
        const int hop = isSign ? ToInt(RuleMath::GetParabolaValue(12, SLIDE_TIME, count)) : 0;
        WindowDrawing::DrawComSeb(g, x, y - 37 - hop, RESCOM_SEB_WINOBJ_TOWN11, 0);
        constexpr std::array<CameraPoint, 3> FIREWORKS = {{{-26, -48}, {30, -54}, {-14, -67}}};
        for (int i = 0; isEffect && i < 3; ++i) {
            // Each firework starts FIREWORK_WAIT after the one before. The third has age 0 at
            // twice that wait; until then its age is negative and it is skipped. StepAttraction
            // reckons the length of the step from the same numbers.
            const int age = count - FIREWORK_WAIT * i;
            if (age >= 0 && age < FIREWORK_TIME)
                WindowDrawing::DrawEffectSeb(g, x + FIREWORKS[i].x, y + FIREWORKS[i].y, RESEFFECT_SEB_FIREWORKS, age / 3);
        }
        break;
    }
    case STATE_ATTRACTION_FAIL:
        NumberDrawing::Draw_fukidashi(g, "失敗", x, y - 56, SubForm::SC_WINDOW_BLUE);
        if (isEffect && count < DUST_TIME) DrawDustOverSite(g);
        break;
    case STATE_COMPANYTRIP_CLEAR:
        NumberDrawing::Draw_fukidashi(g, "クリア―", x, y - 36, SubForm::SC_WINDOW_BLUE);
        if (isEffect) DrawDust(g, x, y, count);
        break;
    default: break;
    }
}

// One cloud for each tile of the building at removalStoreAddress_, so a large site is covered
// entirely. The clouds share processStepCnt_ and move alike.
void TownForm::DrawDustOverSite(Graphics& g) const {
    const MapchipTown* const place = MapTown::GetMapchip(udat_->town.removalStoreAddress_);
    if (!place) return;
    for (const MapchipTown* const tile : BuildingInvitation::TilesOf(*place)) {
        const CameraPoint at = MapTown::ToCamera(tile->address_);
        DrawDust(g, at.x + 20, at.y + 10, processStepCnt_);
    }
}

// Tells that a building is being attracted. The bar opens, shows its text and closes.
void TownForm::DrawBanner(Graphics& g) {
    const AppData& game = AppData::GetInstance();
    const auto& company = UserData::GetInstance().company.figures_;
    if (company.attractionState != Company::SHOPMANAGEP_ATTRACTIONSTATE_START) return;
    // Three moments on the scale of attractionCount: before the first the bar opens, from the
    // second on it closes, and the third is the end of the closing.
    const auto& [opened, closes, closed] = Company::SHOPMANAGEP_ATTRACTION_ANIME;
    constexpr int NARROW = 20, WIDE = 238, EDGING = 80;
    const int count = company.attractionCount;
    const int x = Camera::townView_.VIEW_W / 2, y = Camera::townView_.VIEW_H / 2;
    const bool opens = count < opened, isClosing = count >= closes;
    int width = WIDE;
    if (opens) width = RuleMath::Easing(NARROW, WIDE, opened, count, EDGING);
    // Closing is timed from its own start, hence both the length and the count are taken relative
    // to closes.
    if (isClosing) width = RuleMath::Easing(WIDE, NARROW, closed - closes, count - closes, EDGING);
    // Half the width is taken off the middle, so the bar grows evenly to both sides: at 238 it
    // starts 119 pixels to the left.
    SubForm::DrawTitleBar(g, x - width / 2, y - 70, width);
    // The text needs the full width and is therefore drawn only between opening and closing.
    if (opens || isClosing) return;
    const TownTenantData& tenant = game.tables.townTenantData_[company.attraction];
    SubForm::DrawLabel(g, LT("<0>の誘致開始！", tenant.name_), x, y - 66, SubForm::SC_WINDOW_WHITE, SubForm::CENTERED);
}

} // namespace lumistra
