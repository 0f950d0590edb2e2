/*
 * Draws notices and the help line as text on one strip. DrawPopupMessages works out how far each
 * notice has risen, clips at the lower edge and hands them to DrawMessage, which chooses by id
 * between a guest's new level, a text with an amount in it and plain text. Each of these ways
 * starts with DrawStrip, whose answer is the left edge from which the rest is placed. `bottom` is
 * the lower edge of a single strip, and y grows downward.
 */
#include "game/draw/MessageBar.h"

#include "ContentIds.h"
#include "base/StringUtil.h"
#include "game/draw/BottomBar.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "text/language/Language.h"
#include "text/richtext/Tags.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

using namespace content;

constexpr int TEXT_X = 12, TEXT_Y = -21; // from the side's soft keys and the bar's bottom line

// The strip behind the text. Answers where it begins.
int DrawStrip(Graphics& g, int bottom) {
    constexpr int CAP = 10, HEIGHT = 21, MIDDLE = 205, END = 15;
    // The 35 is what both caps and the end take, 10 + 10 + 15, so the strip fills the room between
    // the soft keys: at a width of 300 without keys the middle gets 265, and the end runs from 285
    // to 300.
    const int side = GameView::GetSideSoftWidth(), width = GameView::GetInstance()->GetGameWidth() - 2 * side - 35;
    const int y = bottom - 26;
    BottomBar::Draw_repeatImg(g, *WindowDrawing::GetComImage(RESCOM_IMG_HISHO_TALK), MIDDLE,
                              {{{side, y, 0, 0, CAP, HEIGHT},
                                {side + CAP, y, CAP, 0, width, HEIGHT},
                                {side + CAP + width, y, CAP + MIDDLE, 0, CAP, HEIGHT}}});
    // The end lies behind the second cap in the picture, at 2 * 10 + 205 = 225, and is drawn once,
    // apart from the pieces for the repeated drawing.
    WindowDrawing::DrawComImage(g, RESCOM_IMG_HISHO_TALK, side + 2 * CAP + width, y, {2 * CAP + MIDDLE, 0, END, HEIGHT});
    return side;
}
void SetTextColor(Graphics& g) {
    g.SetColor(30, 30, 30);
}

// The amount stands in the text in place of the tag.
void DrawAmount(Graphics& g, std::string_view text, std::string_view tag, int bottom, int mode, std::int64_t value) {
    std::vector<std::string> parts = util::StringUtil::Split(text, tag);
    // Makes sure of two parts: a text without the tag gets an empty second one, so the amount
    // follows the text, and whatever stands behind a second tag is dropped.
    parts.resize(2);
    const std::string &text1 = parts[0], &text2 = parts[1];
    const int x = DrawStrip(g, bottom) + TEXT_X, y = bottom + TEXT_Y;
    // Color tags take no room on the screen, so they must not count in the width.
    const auto widthOf = [&g](std::string_view text) { return g.StringWidth(text::RemoveColorTags(text)); };
    const std::int64_t amount = std::abs(value);
    constexpr int ICON_AND_DIGIT[] = {28, 25, 27}; // with the gaps, by mode
    // The first digit is part of the number by mode, each further one adds 8: 1234 as money takes
    // 28 + 8 * 3 = 52.
    const int amountX = x + widthOf(text1), amountWidth = ICON_AND_DIGIT[mode] + 8 * (NumberDrawing::GetFig(amount) - 1);

    SetTextColor(g);
    g.DrawString2(text1, x, y);
    const int digits = value < 0 ? RED_DIGITS : DARK_DIGITS;
    constexpr auto DRAW_NUMBER =
        std::array{NumberDrawing::Draw_moneyBill, NumberDrawing::Draw_heartNum, NumberDrawing::Draw_coinNum};
    // The mode picks the function by its place in the array, so the order there, that of the
    // widths above and the HELPMSG_MODE_ values have to agree. The amount has lost its sign; red
    // digits show it.
    DRAW_NUMBER.at(mode)(g, digits, amountX + 3, y, amount, 1, Graphics::ANCHOR_LEFT);
    // Set again, so that the second part does not depend on the color that drawing the number
    // leaves behind.
    SetTextColor(g);
    g.DrawString2(text2, amountX + amountWidth + widthOf(text2), y, Graphics::ANCHOR_RIGHT);
}

// "Purse", the bill and by how much more it holds.
void DrawWalletIncrease(Graphics& g, int side, int y, int increase) {
    constexpr const char* WALLET = "財布";
    g.SetColor(WindowTools::SC_WINDOW_BLUE);
    if (Language::Japanese()) {
        g.DrawString(WALLET, side + 134, y - 23);
        Icons::Draw_icon(g, side + 158, y - 24, Icons::ICON_MONEYBILL, 0);
        return NumberDrawing::Draw_plusValue(g, side + 172, y - 22, increase, LIGHT_DIGITS, Graphics::ANCHOR_LEFT);
    }
    // Other languages are laid out from the right: the value ends at side + 224, and the word
    // moves left as the number gets longer.
    const int width = g.StringWidth(WALLET);
    const int x = side + 196 - width - 8 * g.StringWidth(std::to_string(increase)) / 6; // drawn digits are 8 wide, letters 6
    g.DrawString(WALLET, x, y - 23);
    Icons::Draw_icon(g, x + width + 6, y - 24, Icons::ICON_MONEYBILL, 0);
    NumberDrawing::Draw_plusValue(g, side + 224, y - 22, increase, LIGHT_DIGITS, Graphics::ANCHOR_RIGHT);
}

void DrawGuestLevelUp(Graphics& g, int y, const PopupMessages::GuestLevelUp& levelUp) {
    const int side = DrawStrip(g, y);
    // The level is read from the guest while drawing, whereas the increase of the wallet comes
    // with the message.
    const Ref<GuestData>& guest = AppData::GetInstance().tables.guestData_[levelUp.guest];
    WindowTools::DrawPerson(g, side + 14, y - 10, guest, {Human::SEB_H_CHEER_GLAD, 1, TO_THE_RIGHT});
    const int x = side + 26; // beside the figure
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK03, x, y - 22);
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, guest->lv_, x + 23, y - 21, 0, Graphics::ANCHOR_CENTER);
    g.SetColor(WindowTools::SC_WINDOW_BLACK);
    g.DrawString(GuestData::GetName1(*guest), x + 35, y - 23);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_RESEARCH01, x + 46, y - 38);
    DrawWalletIncrease(g, side, y, levelUp.walletIncrease);
}

// The tag given here has to be the one in the message's text, or the amount ends up behind the
// text instead of inside it.
void DrawMessage(Graphics& g, const PopupMessages::PopupMessage& message, int bottom) {
    switch (message.id) {
    case PopupMessages::PUPID_GUEST_LVUP: DrawGuestLevelUp(g, bottom, message.levelUp); break;
    case PopupMessages::PUPID_GET_STOREINOCOME:
    case PopupMessages::PUPID_GET_MONEY:
    case PopupMessages::PUPID_KEEPCOST:
    case PopupMessages::PUPID_SUPPOLEMENTATION_MATERIAL:
        DrawAmount(g, message.text, "<money>", bottom, PopupMessages::HELPMSG_MODE_MONEY, message.value);
        break;
    case PopupMessages::PUPID_GET_HEART:
        DrawAmount(g, message.text, "<heart>", bottom, PopupMessages::HELPMSG_MODE_HEART, message.value);
        break;
    case PopupMessages::PUPID_GET_COIN:
        DrawAmount(g, message.text, "<coin>", bottom, PopupMessages::HELPMSG_MODE_COIN, message.value);
        break;
    default: DrawHelpMessage(g, message.text, bottom);
    }
}

} // namespace

void DrawPopupMessages(Graphics& g, const PopupMessages& popups, int bottom) {
    constexpr int BELOW = 20; // messages rise from behind the lower edge
    constexpr int FULL_HEIGHTS[PopupMessages::MOVING] = {PopupMessages::POPMEG_H2, PopupMessages::POPMEG_H1};
    const auto& messages = popups.GetPopupMessages();
    const int shown = std::min(static_cast<int>(messages.size()), PopupMessages::MOVING);
    // The first message lies lowest, and each further one is lifted by the heights of those before
    // it. With heights of 20 and 15, the first is drawn at `bottom` and the second 15 above it.
    int heights[PopupMessages::MOVING] = {}, y = bottom + BELOW;
    for (int i = 0; i < shown; ++i) {
        heights[i] = PopupMessages::HeightOf(messages[i], FULL_HEIGHTS[i]);
        y -= heights[i];
    }

    g.PushClip(0, 0, UserData::GetInstance().camera.ShownView().VIEW_W, bottom);
    // From the highest to the lowest, so that a lower strip covers the one above it where they
    // overlap.
    for (int i = shown - 1; i >= 0; --i) {
        // The check is needed: at height 0 the lowest strip would still stick out 6 above the
        // edge, 20 down and 26 up.
        if (heights[i] > 0) DrawMessage(g, messages[i], y);
        y += heights[i];
    }
    g.PopClip();
}

void DrawHelpMessage(Graphics& g, std::string_view text, int bottom) {
    const int side = DrawStrip(g, bottom);
    SetTextColor(g);
    // This step of building has a text of its own. No notices show meanwhile.
    const bool choosesRoadEnd =
        Camera::floorView_.state_ == FloorViewState::STATE_BUILD && ShelfData::buildMode == ShelfData::TBMODE_B_ROAD2;
    g.DrawString2(choosesRoadEnd ? "終点を選択" : text, side + TEXT_X, bottom + TEXT_Y);
}

} // namespace lumistra
