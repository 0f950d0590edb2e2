#include "game/draw/SpeechBalloon.h"

#include "game/draw/Icons.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "text/language/Language.h"
#include "text/widgets/Balloon.h"
#include "world/person/HumanTables.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

#include <array>
#include <optional>

namespace lumistra {
namespace {

constexpr int TAIL = 20; // from the given place to the point of the tail
constexpr int PICTURE = 16, PICTURE_TOP = 13;

int ColorOf(int text) {
    constexpr int CANNOT_RETURN = 63, NO_MATERIAL = 73;
    switch (text) {
    case CANNOT_RETURN:
    case NO_MATERIAL:
    case HumanTables::FUKIDASHI_NARROW: return Balloon::COLOR_RED;
    case HumanTables::FUKIDASHI_COOK:
    case HumanTables::FUKIDASHI_ROOM_OF: return Balloon::COLOR_BLACK;
    default: return Balloon::COLOR_BLUE;
    }
}

void Draw(Graphics& g, Balloon& balloon, int x, int y) {
    const int color = g.GetColor();
    balloon.Draw(g, static_cast<float>(x), static_cast<float>(y + TAIL));
    g.SetColor(color);
}

} // namespace

// Balloons are kept, as people say the same things all day, until the language changes.
void DrawBalloon(Graphics& g, int x, int y, int text) {
    static std::array<std::optional<Balloon>, HumanTables::FUKIDASHI_STR_END> balloons;
    static int revision = Language::Revision();
    if (revision != Language::Revision()) {
        balloons = {};
        revision = Language::Revision();
    }
    std::optional<Balloon>& balloon = balloons[text];
    if (!balloon) balloon.emplace(HumanTables::GetBubbleText(text), ColorOf(text));
    Draw(g, *balloon, x, y);
}

void DrawBalloon(Graphics& g, int x, int y, int kind, int index) {
    DrawBalloon(g, x, y, HumanTables::GetBubbleKind(kind).texts.at(index));
}

void DrawRoomBalloon(Graphics& g, int x, int y, const Ref<GuestData>& clerk) {
    constexpr int TEXT = HumanTables::FUKIDASHI_ROOM_OF;
    Balloon balloon(HumanTables::GetBubbleText(TEXT), ColorOf(TEXT));
    balloon.SetSpace(PICTURE, 0, 1, 0, [clerk](Graphics& target, float, const RectangleF& left, const RectangleF& right, int) {
        const int faceX = ToInt(left.right) - PICTURE, faceY = ToInt(right.bottom) - PICTURE_TOP;
        WindowTools::Draw_charaBackRect(target, faceX, faceY);
        WindowTools::Draw_charaClip2(target, faceX, faceY, clerk, TO_THE_RIGHT, PICTURE, PICTURE);
    });
    Draw(g, balloon, x, y);
}

bool IsCookIcon(int setIcon) {
    return setIcon >= ShelfData::SETICON_COOK_KILN && setIcon <= ShelfData::SETICON_COOK_REFRIGERATOR &&
           setIcon != ShelfData::SETICON_REGI;
}

void DrawCookBalloon(Graphics& g, int x, int y, const ShelfData& type) {
    constexpr int TEXT = HumanTables::FUKIDASHI_COOK;
    const auto& icons = type.setIcon_;
    Balloon balloon(HumanTables::GetBubbleText(TEXT), ColorOf(TEXT));
    const int space = PICTURE * icons.Length() + 4;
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
