// The bubbles and badges over the plots of the town.

#include "game/draw/MapObjects.h"

#include "ContentIds.h"
#include "game/draw/DrawList.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "world/town/Store.h"

namespace lumistra {
namespace {

using namespace content;
constexpr int LEFT = Graphics::ANCHOR_LEFT;

// How many months a building site still needs.
void DrawMonthsLeft(Graphics& g, int x, int y, int months) {
    // The back is drawn first, since the small picture and the digits lie on it.
    NumberDrawing::Draw_fukidashiBack(g, 43, x, y + 12, true);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_TOWN10, x - 21, y + 15);
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, months, x + 2, y + 15, 0, LEFT);
}

void DrawVacant(Graphics& g, int x, int y, int rank) {
    WindowDrawing::DrawComImage(g, RESCOM_IMG_TOWN_VACANT, x - 23, y);
    // The rank stands 3 further left in Japanese than in other languages.
    Icons::Draw_icon(g, x + (TextDrawing::Jp() ? 9 : 12), y + 1, Icons::ICON_RANK, rank);
}

// The badge of an own shop with its number, or with a word when a manager runs it alone.
void DrawOwnShop(Graphics& g, int x, int y, int number) {
    const bool isJapaneseStyle = WindowDrawing::IsJapaneseStyle();
    WindowDrawing::DrawComImage(g, RESCOM_IMG_MTOWN_MARK00, x - 19, y + 8);
    // A number of -1 is the NONE from the town's picture, given for shops without a map and for
    // those run by a manager. It must be caught before the number branches, which would draw it as
    // digits.
    if (number == -1 && isJapaneseStyle) {
        WindowDrawing::DrawComSeb(g, x - 17, y + 9, RESCOM_SEB_WINOBJ_TOWN12, 1);
    } else if (number == -1) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_TOWN12, x - 21, y + 9);
    } else if (isJapaneseStyle) {
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER03, number, x - 15, y + 10, 0, LEFT);
        WindowDrawing::DrawComSeb(g, x - 6, y + 9, RESCOM_SEB_CHMAP_STR, 1);
    } else {
        // Half of the added width is taken off x, so that the wider form of the number stays in
        // the middle of the badge.
        NumberDrawing::Draw_storeNumber1(g, x - NumberDrawing::IMG_STORENUMBER1_ADDWIDTH / 2 - 15, y + 10, RESCOM_SEB_NUMBER03,
                                         number);
    }
}

} // namespace

// Takes apart the records that InsertMark has made: the id tells the kind, and the meaning of the
// frame depends on it, being months for a site, a rank for a free plot and a number for an own
// shop. Parks and rivals ignore it. Since SITE_BADGE shares this switch with the shop types, its
// value must differ from theirs.
void DrawTownMark(Graphics& g, const DrawList::DrawObject& object) {
    const int x = object.x, y = object.y;
    switch (object.id) {
    case SITE_BADGE: return DrawMonthsLeft(g, x, y, object.frame);
    case Store::TYPE_VACANT: return DrawVacant(g, x, y, object.frame);
    case Store::TYPE_PARK: return WindowDrawing::DrawComImage(g, RESCOM_IMG_TOWN_GETCHANCE, x - 23, y);
    case Store::TYPE_STORE_MY: return DrawOwnShop(g, x, y, object.frame);
    case Store::TYPE_STORE_RIVAL:
        // First the badge, then the rival's sign on it; the other order would cover the sign.
        WindowDrawing::DrawComImage(g, RESCOM_IMG_MTOWN_MARK01, x - 19, y + 8);
        return WindowDrawing::DrawComImage(g, RESCOM_IMG_MTOWN_MARK_RIVAL, x - 17, y + 10);
    // Kinds without a picture here draw nothing.
    default: return;
    }
}

} // namespace lumistra
