// The panel on which the player chooses a shop or the town.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

constexpr int CENTERED = WindowTools::CENTERED;
constexpr int WHITE = WindowTools::SC_WINDOW_WHITE, BLACK = WindowTools::SC_WINDOW_BLACK;

// The card is as high as it is wide for touches. DrawMapChoice also uses this to space the row,
// and the right arrow's offset of 36 in DrawArrows depends on it.
constexpr int CARD_WIDTH = 33;

void DrawCard(Graphics& g, int x, int middle, int mapIndex, bool isSelected) {
    WindowDrawing::DrawComSeb(g, x, middle - 19, RESCOM_SEB_CHMAP_BACK01, isSelected ? 0 : 1);
    // The index of the map is packed into the value of the touch area, which tells the cards apart
    // although they share one id.
    GameView::AddTouch(g, GameView::ID_RECT, x, middle - 19, CARD_WIDTH, CARD_WIDTH,
                       GameView::Join(GameView::VALUE_MAPINDEX, mapIndex), TouchOption::Create()->Margin(15, 15, 15, 15));
    // The town's index stands for no shop, so it must be dealt with before a map and its store are
    // looked up.
    if (mapIndex == Camera::MAPINDEX_TOWN) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_CHMAP_OBJ00, x + 4, middle - 18);
        WindowDrawing::DrawComSeb(g, x + 5, middle - 1, RESCOM_SEB_CHMAP_STR, 0);
        return;
    }
    const Store& store = *AppData::GetInstance().world.GetMap(mapIndex)->store_;
    Icons::Draw_icon(g, x + 4, middle - 22, Icons::ICON_STOREFORM, store.GetStoreFormData().icon_);
    // In the Japanese style the number stands at 2 and the word after it at 11. Otherwise the word
    // comes first at 2 and the number follows at 24.
    const bool isNumberFirst = WindowDrawing::IsJapaneseStyle();
    WindowDrawing::DrawComSeb(g, x + (isNumberFirst ? 11 : 2), middle - 1, RESCOM_SEB_CHMAP_STR, 1);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER03, mapIndex + 1, x + (isNumberFirst ? 2 : 24), middle); // its number
}

// x is the left edge of the chosen card. The arrows stand on both sides of it and carry the left
// and right keys, so a touch on them can be handled as a key. Their first two margins are
// mirrored.
void DrawArrows(Graphics& g, int x, int middle) {
    const Seb& arrow = *WindowDrawing::GetComSeb(RESCOM_SEB_ARROW00);
    GameView::AddTouch(g, GameView::ID_ARROW_CLICK, x - 7, middle - 8, arrow, 0, Canvas::KEYID_LEFT,
                       TouchOption::Create()->Margin(10, 7, 13, 13));
    GameView::AddTouch(g, GameView::ID_ARROW_CLICK, x + 36, middle - 8, arrow, 1, Canvas::KEYID_RIGHT,
                       TouchOption::Create()->Margin(7, 10, 13, 13));
}

void DrawTitlePlate(Graphics& g, std::string_view title, int center, int middle) {
    constexpr int WIDTH = 165;
    WindowTools::DrawTitleBar(g, center - WIDTH / 2, middle - 64, WIDTH);
    WindowTools::DrawLabel(g, title, center, middle - 60, WHITE, CENTERED);
}

// At the lower edge of the view: a title and two rows, by their upper edges.
struct InfoBox {
    int center, title, first, second;
};
InfoBox DrawInfoBox(Graphics& g, int center, int bottom) {
    // The offsets below follow from these heights and must change with them: 85 - 18 = 67 and 67 -
    // 22 = 45. The last row ends 27 pixels above the lower edge of the view.
    constexpr int WIDTH = 236, ROW = 18, HIGH_ROW = 22, HEIGHT = ROW + HIGH_ROW + ROW;
    const InfoBox box = {center, bottom - 85, bottom - 67, bottom - 45};
    const int left = center - WIDTH / 2;
    g.FillRect(left, box.title, WIDTH, ROW, Graphics::GetColorOfRGB(255, 115, 0));
    g.FillRect(left, box.first, WIDTH, HIGH_ROW, Graphics::GetColorOfRGB(247, 246, 246));
    g.FillRect(left, box.second, WIDTH, ROW, Graphics::GetColorOfRGB(239, 228, 176));
    g.SetColor(135, 34, 34);
    // The outline lies one pixel outside the three rows, so it covers none of their colours.
    g.DrawRect(left - 1, box.title - 1, WIDTH + 1, HEIGHT + 1);
    return box;
}

void DrawTownInfo(Graphics& g, const InfoBox& box) {
    const UserData& player = UserData::GetInstance();
    WindowTools::Draw_mayorSet(g, box.center + 87, box.second + 13, player.mayor.GetNowMayorData(), player.frame_);
    WindowTools::DrawLabel(g, TextDrawing::LT("<0>市長", player.mayor.GetMayorName()), box.center - 107, box.title + 3, WHITE,
                           WindowTools::LEFT, 90);
    WindowTools::DrawLabel(g, TextDrawing::LT("任期 あと<0>ヶ月", player.mayor.mayor_.monthsLeft), box.center - 12, box.title + 3,
                           WHITE, WindowTools::LEFT, 80);
    WindowTools::DrawLabel(g, "街の予算", box.center - 107, box.first + 5);
    NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, box.center + 28, box.first + 6, player.mayor.mayor_.budget, 1,
                                  Graphics::ANCHOR_CENTER);
    WindowTools::DrawLabel(g, "街の評価", box.center - 107, box.second + 3);
    NumberDrawing::Draw_star(g, box.center + 28, box.second + 4, player.mayor.GetCityStarNum(), 5, Graphics::ANCHOR_CENTER);
}

// What a new shop must still earn, and what the secretary thinks of it.
void DrawQuotaInfo(Graphics& g, const Map& map, const InfoBox& box) {
    const Store& store = *map.store_;
    const int monthsLeft = store.quota_.months - store.quota_.monthCount;
    // This falls below zero when more has been earned than was asked for while the quota is not
    // yet marked as met. It is therefore held at 0 where it is drawn.
    const std::int64_t moneyLeft = store.quotaSums_.value - store.quotaSums_.sum;
    WindowTools::DrawLabel(g, TextDrawing::LT("<0>号店 出店ﾁｬﾚﾝｼﾞ", store.figures_.number), box.center - 111, box.title + 4,
                           WHITE, WindowTools::LEFT, 130);
    WindowTools::DrawLabel(g, TextDrawing::LT("残り <0>ヶ月", monthsLeft), box.center + 111, box.title + 4, WHITE,
                           WindowTools::RIGHT, 84);
    WindowTools::DrawLabel(g, "残りﾉﾙﾏ", box.center - 111, box.first + 6);
    NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, box.center + 114, box.first + 7, std::max<std::int64_t>(moneyLeft, 0), 1,
                                  Graphics::ANCHOR_RIGHT);

    constexpr int FONT_SIZE = 12, PORTRAIT = 26;
    const std::string comment = RivalBattle::GetQuotaComment(map);
    // Portrait and text are centred as one block. For a text of 94 pixels half is 60: the block
    // starts at center - 60, and the text, set from the right, runs from center - 34 to center +
    // 60. That leaves the 26 pixels for the portrait.
    const int half = (WindowTools::Get_strLen(g, comment, FONT_SIZE) + PORTRAIT) / 2;
    // The portrait is placed by a point 27 below the top of a row that is only 18 high, so the
    // clip cuts it to the row. It must be lifted before the text is drawn, which lies outside it.
    g.PushClip(box.center - half, box.second, 25, 18);
    WindowTools::Draw_winChara(g, WindowTools::WINCHARA01_HISHO, box.center - half + 11, box.second + 27);
    g.PopClip();
    WindowTools::DrawString2_colorAndFontSize(g, comment, box.center + half, box.second + 3, BLACK, FONT_SIZE,
                                              WindowTools::RIGHT);
}

std::string TitleOf(int mapIndex) {
    // As in DrawCard, the town leaves before the lookup of a store.
    if (mapIndex == Camera::MAPINDEX_TOWN) return UserData::GetInstance().mayor.GetTownMapData().name_;
    const Store& store = *AppData::GetInstance().world.GetMap(mapIndex)->store_;
    // The tab parts the two values that fill <0> and <1>.
    return TextDrawing::LT("<0>号店 <1>", std::to_string(store.figures_.number) + "\t" + store.GetStoreFormData().name_);
}

} // namespace

void DrawMapChoice(Graphics& g, const Camera& camera) {
    const auto& maps = AppData::GetInstance().world.maps_;
    const int shops = static_cast<int>(maps.size());
    const int width = GameView::GetInstance()->GetGameWidth(), height = GameView::GetInstance()->GetGameHeight();
    const int center = width / 2, middle = height / 2;
    constexpr int PIECE = 12;
    // The strip is repeated from the left edge until the width is covered, and the last piece may
    // run past it.
    for (int x = 0; x < width; x += PIECE) WindowDrawing::DrawComImage(g, RESCOM_IMG_CHMAP_BACK00, x, (height - 67) / 2 - 2);

    // The town first, then the shops.
    const int gap = RuleMath::RateConvert(shops + 1, 2, 5, 28, 2);
    // There is one gap fewer than there are cards. With one shop the row is 28 + 2 * 33 = 94 wide,
    // so it starts at center - 47 and ends at center + 47.
    const int first = center - (shops * gap + (shops + 1) * CARD_WIDTH) / 2;
    // Cards are numbered with the town as 0, so the shop with index 0 is card 1. The loop below
    // takes the 1 away again.
    const int selected = camera.isTownField_ ? 0 : camera.nowMapIndex_ + 1;
    for (int card = 0; card <= shops; ++card)
        DrawCard(g, first + card * (gap + CARD_WIDTH), middle, card == 0 ? Camera::MAPINDEX_TOWN : card - 1, card == selected);
    DrawArrows(g, first + selected * (gap + CARD_WIDTH), middle);

    // Without shops there is no map to refer to, so title and box are left out, even for the town.
    if (shops > 0) {
        DrawTitlePlate(g, TitleOf(camera.isTownField_ ? Camera::MAPINDEX_TOWN : camera.nowMapIndex_), center, middle);
        // The map is looked up even while the town is chosen, so nowMapIndex_ has to be a valid
        // index then too.
        const Map& map = *maps[camera.nowMapIndex_];
        // The town has its box at all times here, a shop just while its quota is open. After that
        // a shop shows its title alone.
        if (camera.isTownField_)
            DrawTownInfo(g, DrawInfoBox(g, center, height));
        else if (map.store_->quota_.isMet == Store::ISNOT_QUOTACLEAR)
            DrawQuotaInfo(g, map, DrawInfoBox(g, center, height));
    }
    // A touch anywhere else closes the panel.
    GameView::AddTouch(GameView::ID_KEYCLICK, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

} // namespace lumistra
