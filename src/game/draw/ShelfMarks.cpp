// What appears over an object on the shop floor: its work, its troubles, what it has gained, and details of the one under the
// cursor.

#include "game/draw/ShelfMarks.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/Icons.h"
#include "game/draw/MapPicture.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/SpeechBalloon.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

// It shows what is left to do.
void DrawWorkBar(Graphics& g, const Shelf& shelf, CameraPoint at) {
    // Ten steps of 3 pixels, less the gap after the last, fill 29 of the 31 pixels of the frame
    // and leave a border of one on each side.
    constexpr int LEAST = 10, STEPS = 10, FOR_EACH_STEP = 3;
    const auto& work = *shelf.backyard_;
    const int dish = work.dish, point = work.point;
    // A dish of -1 stands for none and has a fixed goal instead of a table entry. The lower limit
    // also keeps the division below from dividing by zero.
    const int goal = std::max(dish == -1 ? Shelf::BYDP_POINT_MAX : AppData::GetInstance().tables.goodsData_[dish].cookHp_, LEAST);
    // With 25 of 100 points, 2 steps are done and 8 are left, which gives 3 * 8 - 1 = 23 pixels.
    // Rounding down keeps at least one step until the goal is reached, and negative points count
    // as none.
    const int left = point < goal ? STEPS - std::max(point * STEPS / goal, 0) : 0;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_ENERGYBAR, at.x - 15, at.y - 48, {0, 0, 31, 5});
    if (left > 0)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_ENERGYBAR, at.x - 14, at.y - 47, {1, 5, FOR_EACH_STEP * left - 1, 3});
}

// The work record is tested before its fields are read, and DrawWorkBar relies on that test. The
// bar waits until the effect has run for its first interval, and a shelf at work shows it instead
// of the warning.
void DrawWorkOrTrouble(Graphics& g, const Shelf& shelf, CameraPoint at, int hop) {
    const bool works = shelf.backyard_ && shelf.backyard_->state == Shelf::BYDPSTATE_EFF &&
                       shelf.backyard_->stateCount >= Shelf::BYDP_EFF_ANIME[0];
    if (works)
        DrawWorkBar(g, shelf, at);
    else if (shelf.flag_ & Shelf::FLG_IS_DIFFICULTPASSES)
        DrawBalloon(g, at.x, at.y - 64 - hop, " 通りづらい… ", true);
}

// A vacant room says so at all times, with a hopping balloon. An occupied one shows its balloon,
// which stands still, only under the cursor.
void DrawStaffRoom(Graphics& g, const Shelf& shelf, CameraPoint at, int hop, bool isSelected) {
    if (!shelf.clerkRoomData_)
        DrawBalloon(g, at.x, at.y - 64 - hop, " 空室 ");
    else if (isSelected)
        DrawRoomBalloon(g, at.x, at.y - 64, shelf.clerkRoomData_.Lock());
}

// --- The object under the cursor

void DrawMaterial(Graphics& g, const Shelf& shelf, CameraPoint at) {
    // AROUND holds the icon and the sign before the number. A count of 120 has three digits, so
    // the balloon is 54 wide and starts 27 to the left of the centre.
    constexpr int DIGIT = 8, AROUND = 30;
    const int number = shelf.material_.count;
    const int width = DIGIT * NumberDrawing::GetFig(number) + AROUND, left = at.x - width / 2;
    NumberDrawing::Draw_fukidashiBack(g, width, at.x, at.y - 63);
    Icons::Draw_icon(g, left + 2, at.y - 62, Icons::ICON_MATERIAL, shelf.GetMaterialData().icon_);
    NumberDrawing::Draw_multiValue(g, left + 20, at.y - 59, number, DARK_DIGITS, Graphics::ANCHOR_LEFT);
}

void DrawFee(Graphics& g, const Map& map, CameraPoint at) {
    constexpr int DIGIT = 8, AROUND = 15, BILL_SPACE = 2;
    const int fee = map.GetAdmissionFees(false);
    NumberDrawing::Draw_fukidashiBack(g, DIGIT * NumberDrawing::GetFig(fee) + AROUND, at.x, at.y - 63);
    NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, at.x, at.y - 60, fee, BILL_SPACE, Graphics::ANCHOR_CENTER);
}

// At most one balloon appears, since all of them use the same place: the first case that fits
// wins. A map may have no shop, so that is tested before the form of the shop is read.
void DrawDetails(Graphics& g, const Map& map, const Shelf& shelf, CameraPoint at) {
    const ShelfData& type = shelf.GetShelfData();
    if (type.Check(ShelfData::FLAG_WAREHOUSE_SHELF))
        DrawMaterial(g, shelf, at);
    else if (type.setPlace_ == ShelfData::SETPLACE_BACKYARD && std::ranges::any_of(type.setIcon_, IsCookIcon))
        DrawCookBalloon(g, at.x, at.y - 63, type);
    else if (shelf.IsKind(MapchipData::SPSHELFINFO_REGI) && map.store_ &&
             map.store_->GetStoreFormData().regiType_ == StoreFormData::REGITYPE_ADMISSION)
        DrawFee(g, map, at);
}

// --- The queue of bubbles

// The frame with the name of what has risen. Objects of the back yard have names of their own for the same values.
int LabelOf(int id, bool isBackyard) {
    // Chain has one label for both places, and every id not named here, the full stock among them,
    // shares frame 3.
    switch (id) {
    case Shelf::FUKIDASHIID_UP_PRICE: return 0;
    case Shelf::FUKIDASHIID_UP_CHARM: return isBackyard ? 5 : 1;
    case Shelf::FUKIDASHIID_UP_QUALITY: return isBackyard ? 6 : 2;
    case Shelf::FUKIDASHIID_CHAIN: return 4;
    default: return 3;
    }
}

// Each half-tile that the object covers gets its own sparkle, so a larger object sparkles over its
// whole ground.
void DrawRiseSparkles(Graphics& g, const Shelf& shelf, int frame, int lift) {
    for (const HalfTile& cell : shelf.GetBelongAddress2()) {
        const CameraPoint point = Camera::ConvertScreenToCamera(Map::PointOf(cell));
        WindowDrawing::DrawEffectSeb(g, point.x, point.y - lift, RESEFFECT_SEB_EFF_TENANTUP_EFF, frame);
    }
}

// A value that rose: sparkles, then a window that opens and shows by how much.
void DrawRise(Graphics& g, const Shelf& shelf, int id, int age, int value, CameraPoint at) {
    // Phases 0 to 3 are the sparkles, and their number serves directly as the frame of the effect.
    // The window therefore starts at 4.
    enum { WINDOW_OPENS = 4, WINDOW_OPEN, VALUE_SHOWN, VALUE_RESTS };
    // Finds the first end that is later than the age, so the times must ascend. If the ends were
    // 4, 8 and 12, an age of 4 would already be phase 1. After the last end nothing is drawn.
    const auto end = std::ranges::upper_bound(Shelf::FUKIDASHI_TIME_UP, age);
    if (end == Shelf::FUKIDASHI_TIME_UP.end()) return;
    const int phase = static_cast<int>(end - Shelf::FUKIDASHI_TIME_UP.begin());
    if (phase < WINDOW_OPENS) return DrawRiseSparkles(g, shelf, phase, 0);
    const Ptr<Image> window = PictureSets::GetInstance().resEffect_->GetImage(RESEFFECT_IMG_EFF_TENANTUP_WIN);
    // For this phase the last sparkle stays, 7 pixels higher, and three strips of 5 pixels make a
    // window 15 wide in place of the full 32.
    if (phase == WINDOW_OPENS) {
        DrawRiseSparkles(g, shelf, 3, 7);
        for (const auto& [dx, sx] : {std::pair{-7, 0}, {-2, 5}, {3, 27}}) // both edges and a piece of the middle
            g.DrawImage(window, at.x + dx, at.y - 54, sx, 0, 5, 18);
        return;
    }

    const bool isBackyard = shelf.GetShelfData().setPlace_ == ShelfData::SETPLACE_BACKYARD;
    g.DrawImage(window, at.x - 16, at.y - 54);
    constexpr int ROOM = 2, DIGIT = 8, SIDE = 14;
    // Four digits give (4 - 2) * 8 / 2 = 8, so each side moves out by 8 and the window becomes 48
    // wide. One or two digits fit without this.
    if (const int out = (NumberDrawing::GetFig(value) - ROOM) * DIGIT / 2; out > 0) { // more digits move its sides apart
        g.DrawImage(window, at.x - 16 - out, at.y - 54, 0, 0, SIDE, 18);
        g.DrawImage(window, at.x + 16 + out - SIDE, at.y - 54, 32 - SIDE, 0, SIDE, 18);
    }
    // The comparison adds one pixel: the label drops by one when the value appears, and the value
    // drops by one in the last phase.
    WindowDrawing::DrawEffectSeb(g, at.x - 12, at.y - 63 + (phase >= VALUE_SHOWN), RESEFFECT_SEB_EFF_TENANTUP_STR,
                                 LabelOf(id, isBackyard));
    if (phase < VALUE_SHOWN) return;
    const int y = at.y - 51 + (phase == VALUE_RESTS);
    if (id == Shelf::FUKIDASHIID_STOCK_MAX)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_MAX, at.x - 10, y + 2);
    else if (id == Shelf::FUKIDASHIID_CHAIN)
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, at.x, y, 0, Graphics::ANCHOR_CENTER);
    else
        NumberDrawing::Draw_plusValue(g, at.x, y, value, LIGHT_DIGITS, Graphics::ANCHOR_CENTER);
}

// After three hops the old level slides out, and the new one takes its place. The highest one stays.
void DrawLevelUp(Graphics& g, int age, int level, CameraPoint at) {
    // The bubble is one pixel up at ages 6 to 8, 15 to 17 and 24 to 26, then rests.
    constexpr int APPEARS = 3, HOP_TIME = 9, RISES = 6, RESTS = 27, NEW_LEVEL = 72;
    if (age < APPEARS) return;
    const bool isUp = age < RESTS && age % HOP_TIME >= RISES;
    const int y = at.y - isUp;
    NumberDrawing::Draw_fukidashiBack(g, 40, at.x, y - 61);
    // The clip is 14 high, so a shift of 13 is enough to take the picture out at the top and to
    // let the level come in from below its edge.
    g.PushClip(at.x - 26, y - 60, 53, 14);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_RESEARCH01, at.x - 20, y - 65 + RuleMath::RateConvert(age, 30, 39, 0, -13));
    // The level slides in with its old value and is raised at age 72. The value in the bubble must
    // thus be the level before the rise.
    WindowTools::Draw_clerkLv(g, at.x + 17, y - 59 + RuleMath::RateConvert(age, 42, 51, 13, 0),
                              age < NEW_LEVEL ? level : std::min(level + 1, ShelfData::LV_MAX));
    g.PopClip();
}

// Only the front of the queue is drawn; the others wait behind it. The meaning of the value
// depends on the id. Fireworks change their frame every 3 counts and hold the last one.
void DrawFirstBubble(Graphics& g, const Shelf& shelf, CameraPoint at) {
    if (shelf.bubbles_.empty()) return;
    const auto& bubble = shelf.bubbles_.front();
    const int id = bubble.id, age = bubble.count, value = bubble.value;
    if (id == Shelf::FUKIDASHIID_LVUP)
        DrawLevelUp(g, age, value, at);
    else if (id == Shelf::FUKIDASHIID_FIREWORK00)
        WindowDrawing::DrawEffectSeb(g, at.x, at.y - 27, RESEFFECT_SEB_FIREWORKS, std::min(age / 3, 3));
    else if (id == Shelf::FUKIDASHIID_FIREWORK01)
        WindowDrawing::DrawEffectSeb(g, at.x, at.y - 27, RESEFFECT_SEB_DROPITEM, std::min(age / 3, 2));
    else
        DrawRise(g, shelf, id, age, value, at);
}

} // namespace

// Marks are left out while the object is being built and in views other than the main one and that
// for using items. Trouble and bubbles come first and the details last, so that these lie on top.
void DrawShelfMarks(Graphics& g, const Shelf& shelf, const Map& map) {
    constexpr int ROUND = 108;
    constexpr float HEIGHT = 4;
    const int view = Camera::floorView_.state_;
    const bool shows = view == FloorViewState::STATE_MAIN || view == FloorViewState::STATE_ITEMUSE;
    if (shelf.state_ == Shelf::STATE_BUILD || !shows) return;
    const CameraPoint at = Camera::ConvertGlobalToCamera(shelf.GetCenterGPos());
    const int hop = HopOfMark(shelf.stateCnt_, ROUND, HEIGHT);
    // The object under the cursor is recognised by its address, so the caller has to pass the
    // object itself and not a copy.
    const bool isSelected = UserData::GetInstance().camera.camera_subShelf_ == &shelf;
    DrawWorkOrTrouble(g, shelf, at, hop);
    DrawFirstBubble(g, shelf, at);
    if (shelf.IsKind(MapchipData::SPSHELFINFO_CLERKROOM)) DrawStaffRoom(g, shelf, at, hop, isSelected);
    if (isSelected) DrawDetails(g, map, shelf, at);
}

} // namespace lumistra
