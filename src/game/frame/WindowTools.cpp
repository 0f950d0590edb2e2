// What most windows begin with.

#include "game/frame/WindowTools.h"

#include "ContentIds.h"
#include "game/draw/Chips.h"
#include "game/draw/PersonView.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

using namespace content;

void WindowTools::DrawLabel(Graphics& g, std::string_view text, int x, int y, int color, int anchor, int width) {
    // The colour stays set in g after the call.
    g.SetColor(color);
    // A width of 0 or less means no limit.
    if (width > 0)
        TextDrawing::DrawStringWidth(g, text, x, y, anchor, width);
    else
        g.DrawString(text, x, y, anchor);
}

void WindowTools::DrawDialog(Graphics& g, int width, int boxTop, int boxBottom, std::string_view title) {
    constexpr int HEIGHT = 144, CENTER = 120, EDGE = 11;
    WindowDrawing::DrawWindow2_dialog(g, width, HEIGHT, title);
    // The box keeps 11 pixels from both sides of the window. At width 200 the window covers 20 to
    // 219 and the box 31 to 208.
    const int left = CENTER - width / 2 + EDGE;
    WindowDrawing::DrawBox3(g, left, boxTop, left + width - 2 * EDGE - 1, boxBottom);
}

// Drawing the button also registers its touch area with GameView, which reports VALUE_SELECT
// joined with the number. The number must therefore stay clear of the bits of VALUE_SELECT.
void WindowTools::DrawDialogButton(Graphics& g, int x, int y, int number, int selected, std::string_view label) {
    constexpr int WIDTH = 84, CENTER = 120, WIDE = 30, TO_THE_TEXT = 5;
    constexpr int NARROW = 1; // a touch between two answers is none
    const bool isSelected = number == selected;
    WindowDrawing::DrawComSeb(g, x, y, RESCOM_SEB_WIN_SELECTBOX, isSelected ? 0 : 1);
    DrawLabel(g, label, x + 42, y + 5, SC_WINDOW_WHITE, CENTERED, 76);
    // Margins are wide towards the outside and narrow towards a neighbour. At x = 31 the button
    // ends at 115, left of the centre, so it gets 30 on the left and 1 on the right; at x = 126 it
    // is the other way round. A single button at 78 crosses the centre and gets 30 on both sides.
    // Upwards it is just 5, to keep off the text.
    GameView::AddTouch(
        g, GameView::ID_DLGSEL, x, y, WIDTH, 23, GameView::VALUE_SELECT | number,
        TouchOption::Create()->Margin(x > CENTER ? NARROW : WIDE, x + WIDTH < CENTER ? NARROW : WIDE, TO_THE_TEXT, WIDE));
    if (isSelected) DrawFinger(g, x + 85, y + 13);
}
void WindowTools::DrawChoiceButton(Graphics& g, int x, int y, int number, int selected, std::string_view label, int finger,
                                   bool isAsking) {
    constexpr int WIDTH = 84;
    // Without isAsking the type is -1, for which the box adds no touch area; the finger is left
    // out below as well. The chosen button still keeps its selected look.
    Draw_winSelectBox(g, x, y, WIDTH, number == selected, isAsking ? GameView::VALUE_SELECT : -1, number);
    DrawLabel(g, label, x + WIDTH / 2, y + 5, SC_WINDOW_WHITE, CENTERED, WIDTH - 8);
    if (isAsking && number == selected) DrawFinger(g, x + WIDTH + 1, y + finger);
}
void WindowTools::DrawTwoButtons(Graphics& g, int y, int selected, std::string_view first, std::string_view second,
                                 bool isAsking) {
    constexpr int FINGER = 13;
    // The boxes cover 31 to 115 and 126 to 210, evenly around the middle of the window. The
    // numbers 0 and 1 are what a touch reports and what selected is compared with.
    DrawChoiceButton(g, 31, y, 0, selected, first, FINGER, isAsking);
    DrawChoiceButton(g, 126, y, 1, selected, second, FINGER, isAsking);
}
void WindowTools::DrawTwoChoices(Graphics& g, int y, int selected, std::string_view first, std::string_view second) {
    constexpr int FINGER = 11;
    // Slightly closer together than in DrawTwoButtons, at 34 to 118 and 125 to 209, with the
    // finger two pixels higher. These two always take touches.
    DrawChoiceButton(g, 34, y, 0, selected, first, FINGER);
    DrawChoiceButton(g, 125, y, 1, selected, second, FINGER);
}

void WindowTools::DrawTitleBar(Graphics& g, int x, int y, int width) {
    constexpr int EDGE = 2;
    const Ref<Image>& bar = WindowDrawing::GetComImage(RESCOM_IMG_WND_BAR);
    const int height = bar->GetHeight(), right = bar->GetWidth() - EDGE;
    // Cuts the picture into a left end, a middle and a right end, so that the ends can keep their
    // 2 pixels at any width. A bar 20 wide gives a middle of 16 from column 2 and a right end from
    // column 18.
    WindowDrawing::Draw_extendImg_yoko(g, bar, x, y, width, {0, 0, EDGE, height}, {EDGE, 0, right - EDGE, height},
                                       {right, 0, EDGE, height});
}

void WindowTools::DrawSideArrows(Graphics& g, int left, int right, int y, int outward, int inward, int up, int down) {
    const Seb& arrows = *WindowDrawing::GetComSeb(RESCOM_SEB_ARROW00);
    // Margin takes left before right, so outward and inward change places between the arrows. With
    // outward 20 and inward 5, the left arrow gets 20 and 5, the right one 5 and 20.
    GameView::AddTouch(g, GameView::ID_ARROW, left, y, arrows, 0, Canvas::KEYID_LEFT,
                       TouchOption::Create()->Margin(outward, inward, up, down));
    GameView::AddTouch(g, GameView::ID_ARROW, right, y, arrows, 1, Canvas::KEYID_RIGHT,
                       TouchOption::Create()->Margin(inward, outward, up, down));
}

void WindowTools::DrawFinger(Graphics& g, int x, int y) {
    // The frame is read from the shared animation and not advanced here, so fingers drawn in the
    // same frame move alike, however many there are.
    WindowDrawing::DrawComSeb(g, x, y, RESCOM_SEB_FINGER_L, WindowDrawing::GetComSeb(RESCOM_SEB_FINGER_L)->GetCurFrame());
}
void WindowTools::StepFingers() {
    // These animations are shared by all windows that draw them. A second call in a frame would
    // make the fingers move twice as fast.
    for (const int finger : {RESCOM_SEB_FINGER_L, RESCOM_SEB_FINGER_R, RESCOM_SEB_FINGER_D})
        WindowDrawing::GetComSeb(finger)->Frame();
}

void WindowTools::DrawPerson(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose) {
    // SetDispPlayerData stores the looks and DrawDispPlayer draws what was stored, so the two
    // calls belong together in this order.
    PersonView::SetDispPlayerData(pose.pose, person, pose.step, pose.facing, pose.count, pose.scale, PersonView::dispHuman_[0],
                                  pose.lift);
    PersonView::DrawDispPlayer(g, x, y);
}
void WindowTools::DrawHead(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose) {
    // The lift of the pose is not passed on; a head is drawn as if it were 0.
    PersonView::SetDispPlayerData(pose.pose, person, pose.step, pose.facing, pose.count, pose.scale);
    PersonView::DrawDispPlayerHead(g, x, y);
}

void WindowTools::DrawObject(Graphics& g, const ShelfData& object, int x, int y, int width, int height, const Shelf* placed) {
    const Ptr<MapchipData> picture = object.GetMapchipData();
    // Leaves before the clip is set, so that ClipRect and PopClip stay paired.
    if (!picture) return;
    const CameraPoint offset = GetWindowDrawOffPos(object);
    g.ClipRect(x, y, width, height);
    // Centres the standard object box in the given one, then adds the object's own offset. If the
    // given box is smaller, the difference is negative and the clip cuts both sides alike.
    DrawMapchip(g, x + (width - OBJECT_BOX_WIDTH) / 2 + offset.x, y + (height - OBJECT_BOX_HEIGHT) / 2 + offset.y, 0, *picture,
                placed);
    g.PopClip();
}

void WindowTools::DrawTownChip(Graphics& g, const MapchipTownData& chip, int centerX, int centerY) {
    constexpr int HALF_WIDTH = 20, HALF_HEIGHT = 10;       // of a tile
    const CameraPoint middle = chip.GetDrawCenterOffPos(); // from that of a single tile
    // Goes from the middle of the ground to the corner of a tile of 40 x 20. With an offset of 0,
    // a centre of 120, 100 draws at 100, 90.
    DrawMapchipTown(g, centerX - HALF_WIDTH + middle.x, centerY - HALF_HEIGHT + middle.y, 0, chip);
}

void WindowTools::TouchAnywhere() {
    // The lowest priority leaves buttons in the same window their own touches.
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}
void WindowTools::HoldAnywhere() {
    // Reports the select key itself, where TouchAnywhere reports a dialog command.
    GameView::AddTouch(GameView::ID_KEYPRESS, GameView::VALUE_KEY | Canvas::KEYID_SELECT,
                       TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

} // namespace lumistra
