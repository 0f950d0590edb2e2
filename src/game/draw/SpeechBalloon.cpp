#include "game/draw/SpeechBalloon.h"

#include "ContentIds.h"
#include "game/data/GuestData.h"
#include "game/data/ShelfData.h"
#include "game/form/frame/WindowTools.h"
#include "game/main/WindowDrawing.h"
#include "game/sim/person/HumanTables.h"
#include "game/sim/player/Icons.h"
#include "graphics/context/Graphics.h"
#include "text/language/Language.h"
#include "text/widgets/Balloon.h"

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

void Draw(Graphics& g, Balloon& balloon, int dx, int dy) {
    const int color = g.GetColor();
    balloon.Draw(g, static_cast<float>(dx), static_cast<float>(dy + TAIL));
    g.SetColor(color);
}

} // namespace

// Balloons are kept, as people say the same things all day, until the language changes.
void SpeechBalloon::_drawFukidashi(Graphics& g, int dx, int dy, int fukiID) {
    static std::array<std::optional<Balloon>, HumanTables::FUKIDASHI_STR_END> balloons;
    static int revision = Language::Revision();
    if (revision != Language::Revision()) {
        balloons = {};
        revision = Language::Revision();
    }
    const char* text = HumanTables::GetBubbleText(fukiID);
    std::optional<Balloon>& balloon = balloons[static_cast<std::size_t>(fukiID)];
    if (!balloon) balloon.emplace(text, ColorOf(fukiID));
    Draw(g, *balloon, dx, dy);
}

void SpeechBalloon::_drawFukidashi(Graphics& g, int dx, int dy, int fukidashiId, int fukidashiIndex) {
    _drawFukidashi(g, dx, dy, HumanTables::GetBubbleKind(fukidashiId).texts.at(static_cast<std::size_t>(fukidashiIndex)));
}

void SpeechBalloon::_drawFukidashi_ClerkRoom(Graphics& g, int dx, int dy, const Ref<GuestData>& clerk) {
    constexpr int TEXT = HumanTables::FUKIDASHI_ROOM_OF;
    Balloon balloon(HumanTables::GetBubbleText(TEXT), ColorOf(TEXT));
    balloon.SetSpace(PICTURE, 0, 1, 0, [clerk](Graphics& target, float, const RectangleF& left, const RectangleF& right, int) {
        const int x = ToInt(left.right) - PICTURE, y = ToInt(right.bottom) - PICTURE_TOP;
        WindowTools::Draw_charaBackRect(target, x, y);
        WindowTools::Draw_charaClip2(target, x, y, clerk, 1, PICTURE, PICTURE);
    });
    Draw(g, balloon, dx, dy);
}

void SpeechBalloon::_drawFukidashi_CookIcon(Graphics& g, int dx, int dy, const ShelfData& shelfData) {
    constexpr int TEXT = HumanTables::FUKIDASHI_COOK;
    const auto& icons = shelfData.setIcon_;
    Balloon balloon(HumanTables::GetBubbleText(TEXT), ColorOf(TEXT));
    const int space = PICTURE * icons.Length() + 4;
    balloon.SetSpace(0, space, 1, 0, [&](Graphics& target, float, const RectangleF&, const RectangleF& right, int) {
        int x = ToInt(right.left) + 2;
        for (const int icon : icons) {
            const bool isCooking = icon >= ShelfData::SETICON_COOK_KILN && icon <= ShelfData::SETICON_COOK_REFRIGERATOR &&
                                   icon != ShelfData::SETICON_REGI;
            if (!isCooking) continue;
            Icons::Draw_icon(target, x, ToInt(right.bottom) - PICTURE_TOP, Icons::ICON_BUILD, icon);
            x += PICTURE;
        }
    });
    Draw(g, balloon, dx, dy);
}

void SpeechBalloon::Draw_charaFukidasi_cpos(Graphics& g, int dx, int dy, int fukidashiId, int fukidashiIndex) {
    _drawFukidashi(g, dx, dy, fukidashiId, fukidashiIndex);
}

void SpeechBalloon::Draw_charaFukidasiIcon_cpos(Graphics& g, int dx, int dy) {
    WindowDrawing::DrawSeb(g, dx, dy, content::RESCOM_SEB_FUKIDASHI_FEELING, content::RESCOM_IMG_FUKIDASHI_FEELING, 0);
}

} // namespace lumistra
