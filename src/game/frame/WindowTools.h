#pragma once
// What the windows of the game are drawn with. A window is 240 x 240 in size; positions count from its upper left corner.

#include "core/Ref.h"
#include "core/Rgb.h"
#include "game/draw/Motion.h"
#include "graphics/context/Graphics.h"
#include "world/tables/Names.h"

#include <string_view>

namespace lumistra {

class TouchOption;

// How somebody stands in a window.
inline constexpr int TO_THE_RIGHT = 1, TO_THE_LEFT = 2;
struct PersonPose {
    int pose = 0; // Human::SEB_H_...
    int step = 0; // of the pose
    int facing = TO_THE_LEFT;
    int count = 0; // frames so far, for what stirs around the person
    int lift = 0;  // above the ground, on which the shadow stays
    int scale = 100;
};

class WindowTools {
public:
    // --- Colours of texts
    static constexpr int SC_WINDOW_BLACK = Rgb(0x422B19), SC_WINDOW_RED = Graphics::RED, SC_WINDOW_BLUE = Rgb(0x2754FF),
                         SC_WINDOW_SELECT = Rgb(0xFFA207), SC_WINDOW_GRAY = Rgb(0x8C7668), SC_WINDOW_WHITE = Graphics::WHITE;
    // --- Colours of boxes
    static constexpr int BROWN = Rgb(0x6A4621), BROWN_EDGE = Rgb(0xD8BFB6), YELLOW = Rgb(0xFFFFA0), YELLOW_EDGE = Rgb(0xFFA400),
                         BOX_LINE = Rgb(0xF1D3BE);
    static constexpr int LEFT = Graphics::ANCHOR_LEFT_TOP, CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP,
                         RIGHT = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP;

    // --- What most windows begin with
    // A text in the player's language; with a width it shrinks until it fits.
    static void DrawLabel(Graphics& g, std::string_view text, int x, int y, int color = SC_WINDOW_BLACK, int anchor = LEFT,
                          int width = 0);
    // A window in the middle, 144 high, and in it a light box between these rows.
    static void DrawDialog(Graphics& g, int width, int boxTop, int boxBottom, std::string_view title = "メッセージ");
    // A button 85 wide that selects its number and decides; a finger, so far below y, points at the selected one. The first of
    // these takes touches far around it, too.
    static void DrawDialogButton(Graphics& g, int x, int y, int number, int selected, std::string_view label);
    static void DrawChoiceButton(Graphics& g, int x, int y, int number, int selected, std::string_view label, int finger = 13,
                                 bool isAsking = true);
    // Two of them below a dialog, and two in a window of the full width.
    static void DrawTwoButtons(Graphics& g, int y, int selected, std::string_view first, std::string_view second,
                               bool isAsking = true); // once answered, they only stay in view
    static void DrawTwoChoices(Graphics& g, int y, int selected, std::string_view first, std::string_view second);
    // Arrows on both sides of a value act as the keys to the left and right. A touch may miss them by so much.
    static void DrawSideArrows(Graphics& g, int left, int right, int y, int outward = 0, int inward = 0, int up = 0,
                               int down = 0);
    static void DrawFinger(Graphics& g, int x, int y); // it points to the left
    static void StepFingers();                         // once a frame
    static void DrawPerson(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose = {});
    static void DrawHead(Graphics& g, int x, int y, const Ref<GuestData>& person, const PersonPose& pose = {});
    // A kind of object as it stands in a shop, or one that does, cut to the box.
    static void DrawObject(Graphics& g, const ShelfData& object, int x, int y, int width, int height,
                           const Shelf* placed = nullptr);
    // A building of the town with the middle of its ground there.
    static void DrawTownChip(Graphics& g, const MapchipTownData& chip, int centerX, int centerY);
    static void DrawTitleBar(Graphics& g, int x, int y, int width);
    // A touch anywhere that no other area takes decides.
    static void TouchAnywhere();
    static void HoldAnywhere(); // acts as the decide key held down

    // --- Boxes (WindowTools_Boxes.cpp). Plain ones take colours as 0xRRGGBB; an outline lies around width and height.
    static void FillBox(Graphics& g, int x, int y, int width, int height, int rgb);
    static void OutlineBox(Graphics& g, int x, int y, int width, int height, int rgb);
    static void DrawPanel(Graphics& g, int x, int y, int width, int height, int edge, int ground); // filled, with an outline
    static void DrawBrownPanel(Graphics& g, int x, int y, int width, int height) {
        DrawPanel(g, x, y, width, height, BROWN_EDGE, BROWN);
    }
    static void DrawYellowPanel(Graphics& g, int x, int y, int width, int height) {
        DrawPanel(g, x, y, width, height, YELLOW_EDGE, YELLOW);
    }
    // A row 23 high and width + 1 wide, like an outline. A touch selects the value of its kind and decides; kind -1 takes none.
    static void Draw_winSelectBox(Graphics& g, int ox, int oy, int width, bool isSelect, int type, int value,
                                  Ptr<TouchOption> opt = nullptr) {
        Draw_winSelectBoxAddH(g, ox, oy, width, isSelect, type, value, opt, 0);
    }
    static void Draw_winSelectBoxAddH(Graphics& g, int ox, int oy, int width, bool isSelect, int type, int value,
                                      Ptr<TouchOption> opt, int addH);
    static void Draw_baseWinBtmBox(Graphics& g, int ox = 1, int oy = 159, int w = 238, int h = 67); // orange, for a scene's text
    static void Draw_charaBackRect(Graphics& g, int dx, int dy);                                    // 16 x 16
    static void Draw_newMark(Graphics& g, int dx, int dy, int updateCnt);
    static void Draw_btmCursor(Graphics& g, int dx, int dy, int frame);       // "go on"
    static void Draw_clerkLv(Graphics& g, int ox, int oy, int clerkLv);       // ends at ox
    static void DrawMeter(Graphics& g, int x, int y, int length, int filled); // 10 high, with an edge around the length
    static void Draw_clerkExpMeter(Graphics& g, int ox, int oy, int drawLen, int maxLen);

    // --- Scenes and figures (WindowTools_Figures.cpp)
    static void Draw_winEventBack(Graphics& g, int imgId, int ox, int oy); // a picture of the set "eventBack"
    static void Draw_winEventBack(Graphics& g, int imgId, int ox, int oy, int sx, int sy, int w, int h);
    // The wall behind hosts and scenes, from sx, sy on.
    static void Draw_event02Back(Graphics& g, int ox, int oy, int sx = 0, int sy = 0, int w = 240, int h = 80);
    static void DrawSecretary(Graphics& g);                     // in front of the office, in a dialog whose box begins at 79
    static void Draw_winEventRect(Graphics& g, int ox, int oy); // a frame 76 wide, for a person
    static void Draw_fadeOutImg(Graphics& g, int dx, int dy, int w, int h); // pieces join without seams
    static void Draw_fadeOutBack(Graphics& g);                              // the whole view

    enum WinChara { WINCHARA00_PRESIDENT, WINCHARA01_HISHO, WINCHARA02_RADISH, WINCHARA03_MORTAN, WINCHARA04_POLKA };
    enum WinCharaSeb {
        WINCHARA_SEB_WALK,
        WINCHARA_SEB_APPLAUSE,
        WINCHARA_SEB_CHEER,
        WINCHARA_SEB_SAD,
        WINCHARA_SEB_GET,
        WINCHARA_SEB_MAX
    };
    static void Draw_winChara(Graphics& g, WinChara charaId, int dx, int dy, WinCharaSeb winCharaSeb = WINCHARA_SEB_WALK,
                              int direct = TO_THE_LEFT, int animeIndex = 0);
    static void DrawFrame_winChara(Graphics& g, int ox, int oy, int sebId, int frame);
    // President and secretary look at each other.
    static void DrawHosts(Graphics& g, int left, int right, int y, WinCharaSeb pose = WINCHARA_SEB_WALK, int step = 0);
    // Head and shoulders, cut to the box.
    static void Draw_charaClip2(Graphics& g, int dx, int dy, const Ref<GuestData>& guestData, int direct, int clipW, int clipH);
    // A face down to its chin, which rises a little over the box of Draw_charaBackRect.
    static void DrawBoxedFace(Graphics& g, int dx, int dy, const Ref<GuestData>& guestData, int direct);
    // A staff person in the mayor's looks, as DrawMayor of MayorLook.h draws it.
    static void Draw_mayorSet(Graphics& g, int dx, int dy, const Ref<GuestData>& clerkData, int updateCnt,
                              int direct = TO_THE_LEFT);
    static void Load_resComBuild();
    static void Load_resComContest();
    static void Load_resComNews();
    static void Load_resComEventBack();
    static void Load_resComChara();

    // --- Texts in a colour and size (WindowTools_Texts.cpp). Those with 2 understand tags and line breaks.
    static void DrawString_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color, int fontSize,
                                            int anchor);
    static void DrawString2_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color, int fontSize,
                                             int anchor);
    // color2: the outline, or the shadow
    static void DrawStringBold_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color1, int color2,
                                                int fontSize, int anchor, float outline = Graphics::GetOutlineWidth());
    static void DrawStringBold2_colorAndFontSize(Graphics& g, std::string_view str, int ox, int oy, int color1, int color2,
                                                 int fontSize, int anchor);
    static void DrawString_shadow(Graphics& g, std::string_view str, int ox, int oy, int color1, int color2, int fontSize,
                                  int anchor);
    static int Get_strLen(Graphics& g, std::string_view str, int fontSize);
    // The largest size, from the first one down to 6, in which the text is narrower than termLen.
    static int Get_strFitLen_fontSize(Graphics& g, std::string_view str, int initFontSize, int termLen);
};

} // namespace lumistra
