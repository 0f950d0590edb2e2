// The panel on which a shop and its rival compare their sales.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "game/draw/BattleFace.h"
#include "game/draw/Chips.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

using namespace content;

// CARD_HEIGHT is the step from one row of cards to the next. SLIDE is both the way the cards
// travel and the distance of the own column from the middle of the view. METER_WIDTH counts only
// the filling; the frame around it is 2 wider.
constexpr int CARD_HEIGHT = 46, SLIDE = 120, METER_WIDTH = 73, EDGING = 80;

// Where things stand on the cards, which mirror each other.
struct CardLayout {
    // Horizontal offsets from the left edge of a card. The one for sales is an edge to align to:
    // the right end of the figure on the own card, the left end on the rival's.
    int shop, face, meter, strength, sales;
};
constexpr CardLayout OWN_CARD = {1, 1, 41, 44, 117}, RIVAL_CARD = {79, 103, 4, 6, 3};
constexpr const CardLayout& CardOf(bool isOwn) {
    return isOwn ? OWN_CARD : RIVAL_CARD;
}

// The table holds ends counted from the start of the battle, not lengths. A phase therefore begins
// at the end of the one before it, and its length is the difference of the two.
int EndOf(int phase) {
    return RivalBattle::MRRIVALCOMMON_ANIME.at(phase);
}

// Both meters empty from the side that faces the opponent: the own filling keeps to the left end
// of its frame, the rival's to the right end.
void DrawMeter(Graphics& g, int x, int y, const RivalBattle::Fighter& fighter, bool isOwn) {
    const int width = RuleMath::RateConvert(fighter.staminaShown, 0, fighter.staminaMax, 0, METER_WIDTH);
    const int meterX = x + CardOf(isOwn).meter;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_BATTLE_METER, meterX, y + 34, {0, 0, METER_WIDTH + 2, 9});
    // A rival's filling of 50 starts 1 + 23 = 24 pixels into the frame and ends at 74, which
    // leaves one pixel of border in a frame of 75.
    const int empty = isOwn ? 0 : METER_WIDTH - width; // to the left of the filling
    if (width > 0) WindowDrawing::DrawComImage(g, RESCOM_IMG_BATTLE_METER, meterX + 1 + empty, y + 35, {1, 9, width, 7});
}

// Only own shops show their number. A rival gets a mark in the opposite corner, and the number
// passed for it is ignored.
void DrawNumberPlate(Graphics& g, int x, int y, int number, bool isOwn) {
    if (!isOwn) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_MTOWN_MARK_RIVAL, x + 85, y + 33);
    } else if (WindowDrawing::IsJapaneseStyle()) {
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, number, x + 1, y + 31);
        WindowDrawing::DrawComSeb(g, x + 10, y + 33, RESCOM_SEB_CHMAP_STR, 1);
    } else {
        NumberDrawing::Draw_storeNumber1(g, x + 1, y + 31, DARK_DIGITS, number);
    }
}

// First what it has sold, then how much strength is left.
void DrawFigure(Graphics& g, int x, int y, const RivalBattle::Fighter& fighter, int frame, bool isOwn) {
    // As only own cards draw the caption, a row without an own shop has none.
    const auto drawCaption = [&](int image) {
        if (isOwn) WindowDrawing::DrawComImage(g, image, x + OWN_CARD.strength, y + 4); // for both cards
    };
    if (frame >= EndOf(RivalBattle::MRRCA_06_WAIT)) {
        drawCaption(RESCOM_IMG_BATTLE_STRENGTH);
        return DrawStrength(g, x + CardOf(isOwn).strength, y + 19, fighter.staminaShown, fighter.staminaMax);
    }
    drawCaption(RESCOM_IMG_BATTLE_SALES);
    // The figure counts up during phase 03 alone. Nothing is clamped here: the elapsed time passed
    // on is negative before that phase and exceeds its length afterwards.
    const int start = EndOf(RivalBattle::MRRCA_02_WAIT), time = EndOf(RivalBattle::MRRCA_03_SALE) - start;
    const int sale = RuleMath::Easing(0, fighter.sale, time, frame - start, EDGING);
    NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, x + CardOf(isOwn).sales, y + 19, sale, 1,
                                  isOwn ? Graphics::ANCHOR_RIGHT : Graphics::ANCHOR_LEFT);
}

void DrawVersus(Graphics& g, int x, int y, int frame) {
    constexpr int HOP = 4;
    const int appeared = EndOf(RivalBattle::MRRCA_01_APPEAR);
    // These limits are the ones between which DrawRivalBattle keeps the cards still, so the sign
    // never has to slide with them.
    if (frame < appeared || frame >= EndOf(RivalBattle::MRRCA_08_WAIT)) return;
    const int hop = frame - appeared < HOP ? ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame - appeared)) : 0;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_BATTLE_VERSUS, x, y - hop);
}

void DrawFighter(Graphics& g, int x, int y, const Store& store, const RivalBattle::Fighter& fighter, int frame) {
    const bool isOwn = fighter.type == RivalBattle::MRRIVALPTYPE_MYSTORE;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_BATTLE_CARD, x, y);
    const CardLayout& layout = CardOf(isOwn);
    const MapchipTown& tile = store.GetMapchipTown();
    DrawMapchipTown(g, x + layout.shop, y + 12, tile.mapchipFrame_, tile.GetMapchipTownData());
    DrawBattleFace(g, x + layout.face, y + 15, store);
    if (isOwn) DrawVersus(g, x + 108, y, frame);
    DrawFigure(g, x, y, fighter, frame, isOwn);
    DrawNumberPlate(g, x, y, fighter.storeNo, isOwn);
    DrawMeter(g, x, y, fighter, isOwn);
    // The damage starts 18 pixels to the left and reaches its place 5 frames later. Its left end
    // then stands at the middle of the meter: 41 + 36 + 1 = 78 on the own card.
    if (const int hit = EndOf(RivalBattle::MRRCA_05_DAMAGE); frame >= hit && fighter.damageShown > 0) {
        constexpr int SLIDE_TIME = 5;
        const int slide = RuleMath::RateConvert(frame, hit, hit + SLIDE_TIME, -18, 0);
        NumberDrawing::Draw_minusValue(g, x + layout.meter + METER_WIDTH / 2 + 1 + slide, y + 32, fighter.damageShown, RED_DIGITS,
                                       Graphics::ANCHOR_LEFT);
    }
}

} // namespace

void DrawRivalBattle(Graphics& g, const RivalBattle& battle) {
    const int frame = static_cast<int>(battle.rivalLevel_.frame);
    const int appear = EndOf(RivalBattle::MRRCA_00_WAIT), appeared = EndOf(RivalBattle::MRRCA_01_APPEAR),
              leave = EndOf(RivalBattle::MRRCA_08_WAIT), gone = EndOf(RivalBattle::MRRCA_09_CLOSE);
    if (!battle.IsUnderWay() || frame < appear) return;

    const OverlayArea area = GetOverlayArea();
    int slide = 0, alpha = 255;
    if (frame < appeared) {
        slide = RuleMath::Easing(-SLIDE, 0, appeared - appear, frame - appear, EDGING);
        alpha = RuleMath::RateConvert(frame, appear, appeared, 0, 255);
    } else if (frame >= leave) {
        slide = RuleMath::Easing(0, -SLIDE, gone - leave, frame - leave, EDGING);
        alpha = RuleMath::RateConvert(frame, leave, gone, 255, 0);
    }
    // In a view 240 wide, own cards end their way at x = -120 and rival cards at 240. In one 300
    // wide, own cards stop at -90, so fading has to hide the rest.
    const bool isTranslucent = area.width > 2 * SLIDE; // what slides out would still be in the view
    if (isTranslucent) g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    const std::size_t rows = std::max(battle.fighters_[0].size(), battle.fighters_[1].size());
    // The longer side sets the height, and both columns start at the same top. Three rows in a
    // view 240 high start at 120 - 69 = 51.
    const int top = area.height / 2 - CARD_HEIGHT * static_cast<int>(rows) / 2;
    // Rivals come first, because the sign drawn with an own card stands close to the seam and may
    // reach over the rival's card.
    for (const int side : {RivalBattle::MRRIVALPTYPE_RIVAL, RivalBattle::MRRIVALPTYPE_MYSTORE}) {
        const int x = side == RivalBattle::MRRIVALPTYPE_MYSTORE ? area.width / 2 - SLIDE + slide : area.width / 2 - slide;
        // Fighters and shops are matched by index. A shop that no longer exists is skipped, and
        // its row stays empty without moving the others.
        for (std::size_t i = battle.fighters_[side].size(); i-- > 0;) // from below: no roof hides the number of the shop above it
            if (const Ref<Store> store = battle.mrRivalStoreList_[side].at(i).Lock())
                DrawFighter(g, x, top + CARD_HEIGHT * static_cast<int>(i), *store, battle.fighters_[side][i], frame);
    }
    if (isTranslucent) g.PopRenderMode();
}

} // namespace lumistra
