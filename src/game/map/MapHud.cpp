/*
 * Paints the panel with clock, date and purse, the column below it and the strip of menu icons,
 * reading the game's state anew at each call. Draw_topBar does the standing parts, Draw_topBar2
 * the reports and the touch area over the panel. Most places are counted from the right edge of
 * the view that is shown, and SpeedButtonTop keeps the closed sign, the button and the achievement
 * from overlapping. Touch areas are added while painting, with values that MapForm::SetTouchValue
 * answers. Painting the menu strip also moves its slide on by one step.
 */
#include "game/map/MapHud.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/BottomBar.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/Panels.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "game/menu/MenuEntries.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace lumistra {

using namespace content;

namespace {

constexpr int RIGHT = Graphics::ANCHOR_RIGHT;
constexpr int WIDTH = 120, HEIGHT = 46; // of the panel with clock and purse

const MapViewState& ShownView() {
    return UserData::GetInstance().camera.ShownView();
}
bool IsViewOnTop() {
    return WindowDrawing::IsTopForm(*Screens::GetInstance().frmGame_) ||
           WindowDrawing::IsTopForm(*Screens::GetInstance().frmTown_);
}

// --- Clock and purse

void DrawClock(Graphics& g, int right) {
    constexpr int SMALL = RESCOM_SEB_NUMBER24, Y = 6, COLON = 10;
    const int minutes = static_cast<int>(GameClock::Minutes()), hour = minutes / 60, minute = minutes % 60;
    g.SetColor(183, 180, 178);
    // Degrees run clockwise from twelve o'clock, hence the sine for x and the cosine subtracted
    // from y, which grows downwards.
    const auto hand = [&g, x = static_cast<float>(right - 109), y = 8.0f](float length, int degrees) {
        const float angle = static_cast<float>(degrees) * std::numbers::pi_v<float> / 180;
        g.DrawLine(x, y, std::trunc(x + length * std::sin(angle)), std::trunc(y - length * std::cos(angle)), 1);
    };
    // At 10:30, 630 minutes give 105 * 3 = 315 degrees, halfway between ten and eleven. Afternoon
    // hours go past 360 degrees, which sine and cosine take as another turn.
    hand(4, minutes / 6 * 3); // half a degree a minute, in steps of 3
    hand(5, minute * 6);
    // Before ten the first digit is left out, and the others keep their places.
    if (hour >= 10) NumberDrawing::DrawNumImage(g, SMALL, hour / 10, right - 100, Y);
    NumberDrawing::DrawNumImage(g, SMALL, hour % 10, right - 95, Y);
    WindowDrawing::DrawSeb(g, right - 90, Y, SMALL, RESCOM_IMG_NUMBER23, COLON);
    NumberDrawing::DrawNumImage(g, SMALL, minute / 10, right - 88, Y);
    // 14:47 is shown as 14:45, while the long hand does go on with each minute.
    NumberDrawing::DrawNumImage(g, SMALL, minute % 10 / 5 * 5, right - 83, Y); // 0 or 5
}

void DrawPurse(Graphics& g, int right) {
    AppData& game = AppData::GetInstance();
    const UserData& player = UserData::GetInstance();
    // Year and month are saved from 0 and shown from 1.
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER09, game.save.Int(GameSave::SAVEI_YEAR) + 1, right - 40, 2, -1, RIGHT);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER09, game.save.Int(GameSave::SAVEI_MONTH) + 1, right - 9, 2, -1, RIGHT);
    const std::int64_t money = game.save.Long(GameSave::SAVEL_MONEY);
    // The minus sign is painted separately, so the amount is handed over as a positive number.
    if (money < 0)
        NumberDrawing::Draw_minusValue(g, right - 1, 17, -money, RED_DIGITS);
    else
        NumberDrawing::DrawNumImageComma(g, DARK_DIGITS, money, right - 1, 17, 0, 0, RIGHT);
    NumberDrawing::DrawNumImage(g, DARK_DIGITS, player.purse.researchPoint_[Purse::RP_COIN], right - 60, 32, 0, RIGHT);
    NumberDrawing::DrawNumImage(g, DARK_DIGITS, player.purse.researchPoint_[Purse::RP_HEART], right - 2, 32, 0, RIGHT);
}

// --- Below them

// Not on the first morning of a game, when nobody has opened yet.
bool IsClosedSignShown() {
    constexpr int FIRST_MORNING = 2; // weeks
    // Covers weeks 0 and 1 of month 0. DrawRightColumn and SpeedButtonTop both ask here, so the
    // sign and the room kept for it agree.
    const bool isFirst =
        GameClock::GetNowMonthNum() == 0 && AppData::GetInstance().save.Int(GameSave::SAVEI_WEEK) < FIRST_MORNING;
    return !isFirst && !GameClock::IsOpenStore();
}

// Over the tile. Where it would leave the view or lie on the purse and the button there: beside the tile, beside the purse, or
// below the tile. Soft keys over the view stay free.
CameraPoint PlaceOfTenantCard() {
    constexpr int CARD_WIDTH = 120, CARD_HEIGHT = 69;
    constexpr int PURSE = 66, STRIP = 36, LOWEST = 90; // what lies at the upper, the left and the lower edge of the view
    constexpr int LEFT = 39, BESIDE = 148, ABOVE = 88, BELOW = 78; // from the tile to the card's corner
    const MapViewState& view = ShownView();
    const CameraPoint tile = MapTown::ToCamera(Camera::camera_address);
    // The zoom works from the middle of the view: at a scale of 200, 150 in a view of 400 becomes
    // 200 - 50 * 2 = 100.
    const auto zoomed = [&view](int value, int size) { return size / 2 + (value - size / 2) * view.scale_ / 100; };
    const int x = zoomed(tile.x, view.VIEW_W), y = zoomed(tile.y, view.VIEW_H);
    // A card at besidePurse ends just where the purse begins. If it starts further to the right it
    // would lie under the purse, so its top must not be above 66.
    const int besidePurse = view.VIEW_W - 2 * CARD_WIDTH, top = x - LEFT > besidePurse ? PURSE : 0;
    const bool fitsAbove = y - ABOVE >= top, fitsBeside = x - BESIDE >= STRIP;
    // In a view of 400 by 300 at a scale of 100, a tile at (200, 150) would have its card at (161,
    // 62). That is past 160 and above 66, so the card goes to (52, 66).
    if (!fitsAbove && fitsBeside) return {x - BESIDE, top};
    // Reached with y of at least ABOVE only if the purse is in the way. In a view 320 wide, a tile
    // at (150, 120) has just 2 to its left, so the card goes to (80, 32) and ends at 200, where
    // the purse begins.
    if (!fitsAbove && y >= ABOVE && besidePurse >= STRIP) return {besidePurse, y - ABOVE};
    const int cardY = fitsAbove ? y - ABOVE : std::min(y + BELOW, view.VIEW_H - LOWEST);
    const int keyWidth = GameView::GetSideSoftWidth(), keyHeight = keyWidth * 3 / 5; // as their picture
    // Only a card that reaches down to the soft keys has to keep clear of them, and then on both
    // sides.
    const int keys = cardY + CARD_HEIGHT > view.VIEW_H - keyHeight ? keyWidth : 0;
    // The lower limit must not exceed the upper one, so without keys the view has to be at least
    // 156 wide: 36 for the strip and 120 for the card.
    return {std::clamp(x - LEFT, std::max(STRIP, keys), view.VIEW_W - CARD_WIDTH - keys), cardY};
}

void DrawTenantCard(Graphics& g) {
    MapchipTown* const tile = MapTown::GetMapchip(Camera::camera_address);
    const TownTenantData* const tenant = tile ? tile->GetTenant() : nullptr;
    const int category = tenant ? tenant->GetCategory().id_ : TownTenantDataCategory::ID_ELSE;
    // No tile and a tile without a tenant both end up as ID_ELSE, so tile can't be null below.
    if (category == TownTenantDataCategory::ID_ELSE || category == TownTenantDataCategory::ID_ROAD) return;
    const CameraPoint at = PlaceOfTenantCard();
    TownForm::Draw_buildInfo(g, at.x, at.y, *tile);
}

void DrawCloseMark(Graphics& g, int right) {
    WindowDrawing::DrawComSeb(g, right - 20, 65, RESCOM_SEB_BUILD_SELECTMARK, 0);
    // VALUE_RETURN_MAINSTATE brings the form back to STATE_MAIN. The area is 34 wide and high
    // around the middle of the picture, and the margin adds 4 on each side.
    GameView::AddTouch(g, GameView::ID_BUILD_CLOSEMARK, right - 37, 48, 34, 34, GameView::VALUE_RETURN_MAINSTATE,
                       TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY)->Margin(4, 4, 4, 4));
}

void DrawSpeedButton(Graphics& g, int right, int y) {
    constexpr int NORMAL = 3, FAST = 4;
    static const MyFormBase::Button BUTTON = {
        [](int seb) {
            constexpr int SPACE = 5;
            // The button's box is the picture's own with 5 more on each side, so a picture 20 wide
            // gets a box of 30.
            const Rect size = PictureSets::GetInstance().resFreePlay_->seb[seb]->GetBoundingRect();
            return Box{size.X - SPACE, size.Y - SPACE, size.Width + 2 * SPACE, size.Height + 2 * SPACE};
        },
        [](Graphics& canvas, float x, float top, int seb) {
            PictureSets::GetInstance().resFreePlay_->DrawSeb(canvas, x, top, seb);
        },
        nullptr,
    };
    AppData& game = AppData::GetInstance();
    const int seb = game.save.Int(GameSave::SAVEI_GAME_SPEED) == 1 ? FAST : NORMAL;
    // The width is taken from the picture in use, so both end 1 before the right edge even if they
    // differ in size.
    const int x = right - PictureSets::GetInstance().resFreePlay_->seb[seb]->GetBoundingRect().Width - 1;
    BUTTON.Draw(g, static_cast<float>(x), static_cast<float>(y), MyFormBase::Click(Canvas::KEYID_2, true, true), seb,
                IsViewOnTop());
}

constexpr int SIGN_HEIGHT = 17, BUTTON_HEIGHT = 19;

// Below the clock, a trip and the closed sign.
int SpeedButtonTop() {
    constexpr int TRIP_HEIGHT = 39;
    const int trip = UserData::GetInstance().exploration.IsUnderWay() ? TRIP_HEIGHT : 0;
    // With a trip and the closed sign this is 46 + 39 + 17 = 102, and with neither it is 46.
    return HEIGHT + trip + (IsClosedSignShown() ? SIGN_HEIGHT : 0);
}

void DrawRightColumn(Graphics& g, int right) {
    const UserData& player = UserData::GetInstance();
    const int buttonTop = SpeedButtonTop();
    DrawExploration(g, player.exploration);
    if (IsClosedSignShown()) {
        // The sign comes in from the right during the first 4 closed steps, from right + 7 to
        // right - 53. It fills the 17 that SpeedButtonTop has kept above the button.
        const int x = RuleMath::RateConvert(player.company.figures_.closedSteps, 0, 4, right + 7, right - 53);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_CLOSE, x, buttonTop - SIGN_HEIGHT);
    }
    if (player.camera.isTownField_ && IsMapViewAtRest()) DrawTenantCard(g);
    // The closing mark takes the place of the speed button, so while building the speed can't be
    // changed here.
    if (ShownView().state_ == FloorViewState::STATE_BUILD) // the town's has the same number
        DrawCloseMark(g, right);
    else
        DrawSpeedButton(g, right, buttonTop);
    if (!IsMapViewAtRest()) return;
    const int form = player.camera.isTownField_ ? GameConstants::FORMID_TOWN : GameConstants::FORMID_GAME;
    const int bottom = BottomBar::GetOyBtmBar(BottomBar::BTMBAR_TYPE_POPUP, form);
    DrawReputationUp(g, player.reputation, AppData::GetInstance().popups.GetPopupMessageTopY(bottom));
}

// --- The menu strip

void DrawMenuStrip(Graphics& g) {
    constexpr int ICONS = 5, STEP = 35, SIZE = 34, IN = -37, OUT = -3, SLIDE = MapHud::MENU_SLIDE;
    UserData& player = UserData::GetInstance();
    const bool isOpen = player.camera.miniMenu_[Camera::MINIMENU_STATE] == Camera::MINIMENUSTATE_DISP;
    // One step for each call, so painting twice in a frame would double the speed of the slide.
    // The count goes on rising when the strip is in place, and RateConvert has to keep to its end
    // value.
    const int count = ++player.camera.miniMenu_[Camera::MINIMENU_STATECNT]; // of repaints
    const int x = isOpen ? RuleMath::RateConvert(count, 0, SLIDE, IN, OUT) : RuleMath::RateConvert(count, -SLIDE, 0, OUT, IN);
    const int tabY = GameView::GetInstance()->GetGameHeight() / 2 - 107;
    const int other = isOpen ? Camera::MINIMENUSTATE_HIDE : Camera::MINIMENUSTATE_DISP;
    WindowDrawing::DrawComSeb(g, -1, tabY, RESCOM_SEB_MINIMENU00, isOpen ? 1 : 0);
    // Kind and new state share one number, which SetTouchValue takes apart with KindOf. The tab
    // always carries the state that isn't set now.
    GameView::AddTouch(g, GameView::ID_KEYCLICK, -1, tabY, 20, 20, GameView::VALUE_MINIMENU_STATE | other,
                       TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY)->Margin(0, 15, 10, 5));
    for (int i = 0; i < ICONS; ++i) {
        const int y = tabY + 23 + STEP * i;
        WindowDrawing::DrawComImage(g, RESCOM_IMG_MINIMENU01, x, y);
        Icons::Draw_icon(g, x + 5, y + 7, Icons::ICON_MENU, i);
        if (MenuEntries::HasNews(i)) WindowTools::Draw_newMark(g, x + 1, y + 18, player.frame_);
        // While the strip slides out its icons are still painted, but they can't be touched any
        // more.
        if (isOpen)
            GameView::AddTouch(g, GameView::ID_KEYCLICK, x, y, SIZE, SIZE, GameView::VALUE_MINIMENU_INDEX | i,
                               TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY)->Margin(0, 5, 1, 1));
    }
}

// After a change of map the name of the shop slides in and out again, while the count runs down to 0.
void DrawShopName(Graphics& g) {
    const UserData& player = UserData::GetInstance();
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    constexpr int SHOWN = 34, LEAVING = 4, OUT = -105;
    const int count = player.camera.cnt_mapChange_;
    if (count <= 0 || !map) return;
    // Down to 34 the name comes in, and from 4 to 0 it leaves. Counts between, such as 20, lie
    // outside the second range, so the rest at 0 relies on RateConvert keeping to its end value.
    const int x = count >= SHOWN ? RuleMath::RateConvert(count, Camera::MAPCHANGE_TIME, SHOWN, OUT, 0)
                                 : RuleMath::RateConvert(count, LEAVING, 0, 0, OUT);
    const std::string& name = map->store_->GetStoreFormData().name_;
    const bool isJapanese = WindowDrawing::IsJapaneseStyle();
    const int badge = isJapanese ? 0 : NumberDrawing::IMG_STORENUMBER1_ADDWIDTH;
    // Has to come before the width is measured, and BackFontSize at the end must match it.
    TextDrawing::PushFontSize(g, 10);
    // The text begins at 34 + badge, so 37 leaves 3 free behind it in Japanese and 39 leaves 5
    // elsewhere.
    const int width = g.StringWidth(TextDrawing::LT(name)) + (isJapanese ? 37 : badge + 39);
    g.FillRect(x, 0, width, 17, Graphics::GetColorOfRGB(236, 229, 211));
    g.FillRect(x + 1, 1, width - 2, 15, Graphics::GetColorOfRGB(247, 247, 230));
    g.FillRect(x, 17, width, 1, Graphics::GetColorOfRGB(207, 210, 188));
    if (isJapanese) {
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER03, player.camera.nowMapIndex_ + 1, x + 3, 3);
        WindowDrawing::DrawComSeb(g, x + 12, 2, RESCOM_SEB_CHMAP_STR, 1);
    } else {
        NumberDrawing::Draw_storeNumber1(g, x + 3, 3, RESCOM_SEB_NUMBER03, player.camera.nowMapIndex_ + 1);
    }
    g.SetColor(107, 109, 107);
    g.DrawString(TextDrawing::LT(name), x + 34 + badge, isJapanese ? 2.0f : 5.0f, Graphics::ANCHOR_LEFT_TOP);
    TextDrawing::BackFontSize(g);
}

} // namespace

// --- All together

void MapHud::Draw_topBar(Graphics& g) {
    const int right = ShownView().VIEW_W;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_TOP_BAR, right - WIDTH, 0);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_TOP_BAR, right, 0,
                                {WIDTH - GameView::EDGE, 0, GameView::EDGE, HEIGHT}); // its last column again
    DrawClock(g, right);
    DrawPurse(g, right);
    DrawRightColumn(g, right);
    if (!IsMapViewAtRest()) return;
    DrawMenuStrip(g);
    if (!UserData::GetInstance().camera.isTownField_) DrawShopName(g);
}

void MapHud::Draw_topBar2(Graphics& g) {
    if (!IsMapViewAtRest()) return;
    UserData& player = UserData::GetInstance();
    DrawMonthReport(g, player.report);
    DrawRivalBattle(g, player.battle);
    DrawMonthTreasures(g, player.report);
    DrawAchievement(g, player.reputation, SpeedButtonTop() + BUTTON_HEIGHT + 1);

    // While the report appears, or without a map, the panel takes no touch. Otherwise the map to
    // change to is settled at each painting and travels in the touch value.
    const bool isReporting = player.report.monthReport_.state == MonthReport::MONTHREPORTSTATE_APPEAR;
    if (AppData::GetInstance().world.maps_.empty() || isReporting) return;
    GameView::AddTouch(g, GameView::ID_KEYCLICK, ShownView().VIEW_W - WIDTH, 0, WIDTH, HEIGHT,
                       GameView::VALUE_MAPINDEX_TOPBAR | MapForm::GetMapBeside(1),
                       TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY));
}

} // namespace lumistra
