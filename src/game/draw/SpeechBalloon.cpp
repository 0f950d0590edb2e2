/*
 * Draws balloons with their tails below a given point. Plain texts go through a store that lives
 * as long as the program, and bubbles only look up their text and colour before they take the same
 * way. The balloons for a clerk's room and for cooking are built anew on each call, as they
 * reserve space beside their text and fill it from a callback. All of them end in one helper that
 * places the balloon and restores the colour of the graphics.
 */
#include "game/draw/SpeechBalloon.h"

#include "game/draw/Icons.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "text/language/Language.h"
#include "text/widgets/Balloon.h"
#include "world/person/HumanTables.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <unordered_map>

namespace lumistra {
namespace {

constexpr int TAIL = 20; // from the given place to the point of the tail
constexpr int PICTURE = 16, PICTURE_TOP = 13;

void Draw(Graphics& g, Balloon& balloon, int x, int y) {
    const int color = g.GetColor();
    balloon.Draw(g, static_cast<float>(x), static_cast<float>(y + TAIL));
    g.SetColor(color);
}

} // namespace

// Balloons are kept, as people say the same things all day, until the language changes.
void DrawBalloon(Graphics& g, int x, int y, std::string_view text, bool isTrouble) {
    // The keys only view their text, so its characters must stay alive and unchanged until the
    // entry is cleared.
    static std::unordered_map<std::string_view, Balloon> balloons; // a text always has the same colour
    static int revision = Language::Revision();
    if (revision != Language::Revision()) {
        balloons.clear();
        revision = Language::Revision();
    }
    // A balloon is built only when its text is not yet stored; later calls reuse it, and their
    // isTrouble has no effect.
    Draw(g, balloons.try_emplace(text, text, isTrouble ? Balloon::COLOR_RED : Balloon::COLOR_BLUE).first->second, x, y);
}

void DrawBubble(Graphics& g, int x, int y, int kind, int index) {
    const bool isTrouble = kind == HumanTables::CF_ID_NOTRETURN || kind == HumanTables::CF_ID_CLERK_SHOTAGE_MATERIAL;
    const char* text = HumanTables::GetBubbleKind(kind).texts.at(index);
    // A kind may have no text at an index, and then nothing is drawn.
    if (text) DrawBalloon(g, x, y, text, isTrouble);
}

void DrawRoomBalloon(Graphics& g, int x, int y, const Ref<GuestData>& clerk) {
    Balloon balloon(" の部屋 ", Balloon::COLOR_BLACK);
    balloon.SetSpace(PICTURE, 0, 1, 0, [clerk](Graphics& target, float, const RectangleF& left, const RectangleF& right, int) {
        const int faceX = ToInt(left.right) - PICTURE, faceY = ToInt(right.bottom) - PICTURE_TOP;
        WindowTools::Draw_charaBackRect(target, faceX, faceY);
        WindowTools::DrawBoxedFace(target, faceX, faceY, clerk, TO_THE_RIGHT);
    });
    Draw(g, balloon, x, y);
}

bool IsCookIcon(int setIcon) {
    // Without this exception the list's first entry would pass as a dish.
    constexpr int ALL_DISHES = -1; // what the list begins with
    return setIcon != ALL_DISHES && std::ranges::count(ShelfData::SETICON_COOKLIST, setIcon) > 0;
}

void DrawCookBalloon(Graphics& g, int x, int y, const ShelfData& type) {
    const auto& icons = type.setIcon_;
    Balloon balloon(" 調理 ", Balloon::COLOR_BLACK);
    // Three icons take 3 * 16 + 4 = 52, which leaves 2 free on either side.
    const int space = PICTURE * icons.Length() + 4; // kitchens have no other icons
    // The callback refers to locals of this function, so the balloon must be drawn before it
    // returns.
    balloon.SetSpace(0, space, 1, 0, [&](Graphics& target, float, const RectangleF&, const RectangleF& right, int) {
        int left = ToInt(right.left) + 2;
        for (const int icon : icons) {
            if (!IsCookIcon(icon)) continue;
            Icons::Draw_icon(target, left, ToInt(right.bottom) - PICTURE_TOP, Icons::ICON_BUILD, icon);
            left += PICTURE;
        }
    });
    Draw(g, balloon, x, y);
}

} // namespace lumistra
