// The picture of an object's card, page by page.

#include "game/goods/ShelfCard.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Chips.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/shop/Map.h"
#include "world/shop/MiniNode.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MaterialData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

constexpr int CAPTION = Rgb(0xFFEB09);
constexpr int WHITE = WindowTools::SC_WINDOW_WHITE, LEFT = WindowTools::LEFT, RIGHT = WindowTools::RIGHT,
              CENTERED = WindowTools::CENTERED, RIGHT_EDGE = Graphics::ANCHOR_RIGHT;

// A number grows to the left from its edge, so figures of different lengths end at the same place.
struct Column {
    int caption, icon, number; // left edges, and the right edge of the number
};

void DrawSmall(Graphics& g, const std::string& text, int x, int y, int color = WHITE, int size = 10) {
    WindowTools::DrawString_colorAndFontSize(g, text, x, y, color, size, LEFT);
}
void DrawCaption(Graphics& g, const std::string& text, int x, int y) {
    DrawSmall(g, text, x, y + 2, CAPTION, TextDrawing::Jp() ? 10 : 8);
}

} // namespace

void ShelfCard::Paint(Graphics& g) {
    const int shelves = static_cast<int>(shelves_.size());
    std::string title = LT("<0>号店 <1>", std::to_string(shop_->store_->figures_.number) + "\t" + Type().name_);
    // Number() counts from 0 and the title from 1. A card of a kind has no place among others and
    // leaves this out.
    if (shelves > 0) title += LT(" <0>/<1>", std::to_string(Number() + 1) + "\t" + std::to_string(shelves));
    WindowDrawing::DrawWindow2(g, 238, 197, title);
    WindowDrawing::DrawBox3(g, 12, 52, 222, 174);
    if (Page() == MAIN_PAGE)
        PaintMainPage(g);
    else if (Page() < FirstEffectPage())
        PaintRange(g);
    else
        PaintEffects(g);
    WindowDrawing::DrawVerticalScroll(g, 226, 51, 5, 125, Page(), Pages() - 1, 1, GameView::VALUE_SCROLL);
    if (shelves > 1) Draw_titleBarArrow2(g, 190, 35);
    PaintBottom(g);
    TouchAnywhere();
}

// --- The first page

void ShelfCard::PaintMainPage(Graphics& g) const {
    PaintPicture(g);
    DrawBrownPanel(g, 84, 56, 134, 46);
    if (HasLevel()) PaintLevel(g);
    PaintCosts(g);
    DrawBrownPanel(g, 16, 104, 202, 66);
    // Only a placed object gets the bar and its touch area, since Step() opens a window for
    // nothing else. The bar has to be filled before PaintContents() writes on it.
    if (Shown()) {
        FillBox(g, 22, 108, 190, 16, SC_WINDOW_SELECT);
        GameView::AddTouch(g, GameView::ID_RECT, 22, 108, 190, 16, GameView::VALUE_SELECT,
                           TouchOption::Create()->Margin(20, 20, 20, 20));
    }
    PaintContents(g);
    PaintValues(g);
    PaintTownPoints(g);
}

void ShelfCard::PaintPicture(Graphics& g) const {
    constexpr int ICON = 16;
    const Ptr<Shelf> shelf = Shown();
    const ShelfData& type = Type();
    DrawPanel(g, 16, 56, 66, 46, 0xAF961E, 0xE3CB59);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK00, 18, 58);
    DrawObject(g, type, 17, 57, 64, 44, shelf.Get());
    int x = 17;
    for (const int icon : type.setIcon_) {
        // A negative entry is an empty slot and takes no room, as x moves on only after a drawn
        // icon: 3, -1, 5 gives icons at 17 and 33.
        if (icon < 0) continue;
        Icons::Draw_icon(g, x, 57, Icons::ICON_BUILD, icon);
        x += ICON;
    }
    // The id is tested first, because below 0 no material has been chosen and there is no data to
    // ask for. The icon goes into the same corner as the first of the icons above.
    if (GetUse() == Use::Material && shelf && shelf->material_.id >= 0)
        Icons::Draw_icon(g, 17, 57, Icons::ICON_MATERIAL, shelf->GetMaterialData().icon_);
}

// Not larders, staff rooms, tills, what stands outside the shop and what nobody uses.
bool ShelfCard::HasLevel() const {
    const ShelfData& type = Type();
    const Ptr<const MapchipData> chip = type.GetMapchipData();
    const Use use = GetUse();
    // A till is told by its map chip and not by its use: GetUse() gives Tickets only where the
    // shop takes admission, and None for a till elsewhere.
    if (use == Use::Material || use == Use::Room || (chip && chip->spShelfInfo_ == MapchipData::SPSHELFINFO_REGI)) return false;
    return type.setPlace_ != ShelfData::SETPLACE_OUTSTORE && !type.Check(ShelfData::FLAG_USE_STOP);
}

// The goods gain experience on racks, everything else by being used.
void ShelfCard::PaintLevel(Graphics& g) const {
    constexpr int LENGTH = 85;
    const ShelfData& type = Type();
    const Ptr<Shelf> shelf = Shown();
    // These hold for whatever gains experience by being used, and are read from the kind. Racks
    // replace all three below.
    int level = type.lv_, progress = type.guestUseNum_, need = ShelfData::GetLvUpExp(type.lv_, type);
    if (type.IsDisplayShelfData()) {
        const GoodsData* const goods = shelf ? shelf->GetGoodsData() : nullptr;
        // A placed rack without goods has no level to show, so its panel keeps only the costs.
        if (shelf && !goods) return;
        level = goods ? goods->lv_ : 1;
        progress = goods ? goods->exp_ : 0;
        // For a rack that is not placed, level 1 and an empty meter are shown. The need of 1 keeps
        // the range given to RateConvert from being empty.
        need = goods ? goods->GetLvUpExp(level) : 1;
    }
    Draw_clerkLv(g, 126, 59, level);
    // Maps 0 to need onto 0 to 83, which is the length of the meter less 2.
    Draw_clerkExpMeter(g, 130, 61, RuleMath::RateConvert(progress, 0, need, 0, LENGTH - 2), LENGTH);
    if (type.IsDisplayShelfData() && !shelf) return; // it depends on the goods how much is missing
    // Progress may have reached or passed the need; what is missing then shows as 0 and not as a
    // negative number.
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, std::max(need - progress, 0), 151, 73, 0, RIGHT_EDGE);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_SHELF00, 154, 73);
}

int ShelfCard::ValueOf(int param) const {
    const Ptr<Shelf> shelf = Shown();
    return shelf ? shelf->param_[param] : Type().xlsInitParam_[param].low;
}

void ShelfCard::PaintCosts(Graphics& g) const {
    const Ptr<Shelf> shelf = Shown();
    const auto draw = [&](const char* caption, int y, int cost) {
        DrawSmall(g, caption, 91, y);
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, 211, y + 1, cost, 1, RIGHT_EDGE);
    };
    // The fee stands where other objects have their level and meter. The two never meet, because
    // HasLevel() is false for every till.
    if (GetUse() == Use::Tickets) draw("入場料金", 65, shop_->store_->figures_.fees);
    // A larder shows the price of its material in place of the upkeep, and no cost at all while it
    // has no material.
    if (GetUse() != Use::Material)
        draw(ShelfData::PARAM_NAME[ShelfData::PARAM_UPKEEP], 87, ValueOf(ShelfData::PARAM_UPKEEP));
    else if (shelf && shelf->material_.id >= 0)
        draw("仕入れ費", 87, shelf->GetMaterialData().stockCost_);
}

void ShelfCard::PaintContents(Graphics& g) const {
    constexpr int Y = 110;
    const Use use = GetUse();
    const Ptr<Shelf> shelf = Shown();
    const auto say = [&](const char* text) { DrawLabel(g, text, 120, Y, WHITE, CENTERED, 125); };
    if (use == Use::Menu) return say("お店のメニュー設定");
    if (use == Use::Tickets) return say("入場料金を変更する");
    if (use == Use::Material) {
        // Looks through the whole material table and not just at what this larder holds: one
        // material that is both found and new is enough for the mark.
        const auto isNew = [](const MaterialData& material) {
            return material.state_ == MaterialData::STATE_FINDED && material.new_;
        };
        if (shelf && std::ranges::any_of(AppData::GetInstance().tables.materialData_, isNew)) Draw_newMark(g, 34, Y);
        return say("仕入れる材料の変更");
    }
    const bool isRoom = use == Use::Room;
    DrawLabel(g, isRoom ? "店員" : "商品", 25, Y, shelf ? WHITE : CAPTION);
    // The room is tested before Lock(), so an empty one falls through to the last branch.
    if (isRoom && shelf && shelf->clerkRoomData_) {
        const Ref<GuestData> clerk = shelf->clerkRoomData_.Lock();
        DrawHead(g, 70, 134, clerk, {.count = frame2_});
        DrawLabel(g, GuestData::GetName12(*clerk), Jp() ? 93 : 81, Y, WHITE, LEFT, 80);
        Draw_clerkLv(g, 210, Y - 1, clerk->lv_);
    } else if (use == Use::Goods && shelf && shelf->GetGoodsData()) {
        PaintGoods(g);
    } else {
        // Reached by an empty room, an empty rack, a kind that is not placed, and an object whose
        // use is None.
        DrawLabel(g, "なし", 93, Y, WHITE);
    }
}

void ShelfCard::PaintGoods(Graphics& g) const {
    constexpr int MATERIAL = 44;
    // Neither the object nor its goods are tested here; PaintContents() calls this only after it
    // has found both.
    const GoodsData& goods = *Shown()->GetGoodsData();
    DrawIconOf(g, 75, 107, goods);
    DrawLabel(g, goods.name_, 93, 110, WHITE, LEFT, 76);
    Draw_clerkLv(g, 210, 109, goods.lv_);
    // Each material takes 44 across, with its amount 16 to the right of the icon: the second has
    // its icon at 61 and its amount at 77. Every entry is used as an index into the material
    // table, so it has to be a valid one.
    for (int i = 0; i < goods.material_data_.Length(); ++i) {
        Icons::Draw_icon(g, 17 + MATERIAL * i, 87, Icons::ICON_MATERIAL,
                         AppData::GetInstance().tables.materialData_[goods.material_data_[i]].icon_);
        NumberDrawing::Draw_multiValue(g, 33 + MATERIAL * i, 90, goods.material_num_[i], LIGHT_DIGITS, LEFT);
    }
}

bool ShelfCard::IsWorkplace() const {
    const Use use = GetUse();
    // The place is asked for as well, because kitchen objects in the back yard share Use::Menu
    // with the guests' tables, which are no workplace.
    return use == Use::Room || use == Use::Material || Type().setPlace_ == ShelfData::SETPLACE_BACKYARD;
}

void ShelfCard::PaintValues(Graphics& g) const {
    constexpr int TOP = 131, LINE = 19;
    const bool hasPrice = HasLevel() && !IsWorkplace(); // else there is only one column, which stands in the middle
    const Column right = En() ? Column{136, 165, 211} : Column{138, 167, 213};
    const Column middle = En() ? Column{69, 126, 172} : Column{80, 109, 155};
    // The rank icon and the number come from the same value, and both lines use the same column,
    // so they stay aligned wherever the column stands.
    const auto drawRated = [&](int y, int param, const char* name) {
        const Column& at = hasPrice ? right : middle;
        DrawCaption(g, name, at.caption, y);
        Icons::Draw_icon(g, at.icon, y, Icons::ICON_RANK, Mayor::GetRankIndex(ValueOf(param)));
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, ValueOf(param), at.number, y + 1, 0, RIGHT_EDGE);
    };
    // The parameters are the same for a workplace; only the captions change.
    drawRated(TOP, ShelfData::PARAM_CHARM, IsWorkplace() ? ShelfData::PARAM_NAME_ENVIRONMENT : "魅力");
    drawRated(TOP + LINE, ShelfData::PARAM_QUALITY, IsWorkplace() ? ShelfData::PARAM_NAME_EFFICIENCY : "品質");
    if (hasPrice) PaintPriceAndStock(g, TOP, TOP + LINE);
}
void ShelfCard::PaintPriceAndStock(Graphics& g, int priceY, int stockY) const {
    constexpr int RANKS = 6, HIGH_PRICE = 8, SLOW_AT_FIRST = -60; // the best rank begins at so many percent of the highest price
    const Ptr<Shelf> shelf = Shown();
    const Column at = En() ? Column{23, 52, 128} : Column{25, 54, 130};
    // A kind that is not placed shows a price of 0 and a stock of 0 of 0, unlike the rated values,
    // for which ValueOf() gives the least possible.
    const int price = shelf ? shelf->param_[ShelfData::PARAM_PRICE] : 0;
    DrawCaption(g, Type().Check(ShelfData::FLAG_DISP_PRICE0) ? "価値" : "単価", at.caption, priceY);
    // Multiplied before it is divided, so that whole numbers lose little: a highest price of 5000
    // puts the start of the best rank at 5000 * 8 / 100 = 400.
    Icons::Draw_icon(g, at.icon, priceY, Icons::ICON_RANK,
                     RuleMath::Easing(0, RANKS, ShelfData::data_priceMax * HIGH_PRICE / 100, price, SLOW_AT_FIRST));
    NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, at.number, priceY + 1, price, 1, RIGHT_EDGE);
    DrawCaption(g, "陳列", at.caption, stockY);
    NumberDrawing::Draw_divValue(g, at.number, stockY + 1, shelf ? shelf->goods_.count : 0, shelf ? shelf->GetStockMax() : 0,
                                 LIGHT_DIGITS, RIGHT_EDGE);
}

void ShelfCard::PaintTownPoints(Graphics& g) const {
    constexpr int STEP = 21;
    const Ptr<Shelf> shelf = Shown();
    for (int point = 0; point < ShelfData::LANDP_MAX; ++point) {
        const int value = shelf ? shelf->landP_.At(point) : Type().xlsInitLandP_[point];
        // The icon is drawn even without points, so each kind of point keeps its place. The number
        // is centred 8 to the right of the icon's left edge: for point 2 the icon is at 79 and the
        // number at 87.
        Icons::Draw_icon(g, 37 + STEP * point, 175, Icons::ICON_8ELEMENT, point);
        if (value > 0)
            NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER23, value, 45 + STEP * point, 189, 0, Graphics::ANCHOR_CENTER);
    }
}

// --- The other pages

void ShelfCard::PaintRange(Graphics& g) const {
    constexpr int TILE = 20, HALF = 10, SIDE = 13;
    constexpr int X = 97, Y = 94; // where the object stands, in the middle of a field with so many tiles on each side
    constexpr HalfTile MIDDLE = {10, 10};
    const int blink = StepOf(frame2_);
    // The field is far larger than the panel: the tile of row 0 and column 0 lies at 97 - 240 =
    // -143. The clip must be popped at the end, or the scroll bar and the bottom text, which
    // Paint() draws later, would be cut off too.
    g.ClipRect(15, 55, 205, 117);
    // Row 6 and column 6 fall on X, Y. One column further goes 20 right and 10 down, one row
    // further 20 right and 10 up.
    for (int row = 0; row < SIDE; ++row)
        for (int column = 0; column < SIDE; ++column)
            WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_SHELF01, X + TILE * (row + column - (SIDE - 1)),
                                        Y + HALF * (column - row));
    // The range is worked out as if the object stood at MIDDLE, so it can be shown for a kind
    // without a place. A node at 11, 10 is drawn at 97 + 20 = 117 and 94 + 10 = 104, on the tile
    // of row 6 and column 7.
    for (const MiniNode* const node : ShelfData::GetEffRangeList(Type(), 0, MIDDLE, *shop_)) {
        const HalfTile at = node->address2_;
        WindowDrawing::DrawSeb(g, X + TILE * (at.x + at.y - MIDDLE.x - MIDDLE.y), Y + HALF * (at.x - at.y),
                               RESCOM_SEB_BUILDRECT01, RESCOM_IMG_BUILDRECT01, blink);
    }
    // Drawn last, to stand on top of the blinking tiles.
    if (const Ptr<const MapchipData> chip = Type().GetMapchipData()) DrawMapchip(g, X, Y, 0, *chip);
    g.PopClip();
}

void ShelfCard::PaintEffects(Graphics& g) const {
    // On page 3 of an object with a range, (3 - 2) * 6 = 6 is the first effect, the seventh in the
    // list. The second condition of the loop ends a last page that is not full.
    const int first = (Page() - FirstEffectPage()) * EFFECTS_ON_PAGE;
    for (int row = 0; row < EFFECTS_ON_PAGE && first + row < static_cast<int>(effects_.size()); ++row)
        PaintEffect(g, effects_[first + row], 61 + 19 * row);
}

void ShelfCard::PaintEffect(Graphics& g, const Effect& effect, int y) const {
    constexpr int RIGHT_END = 212;
    const Ref<Shelf> cause = shop_->GetShlefFormUid(effect[ShelfData::SURROUNDEFFIDX_SHELFUID]);
    // The effect names its cause by uid only. If the shop finds no such object, the row stays
    // blank and the rows below keep their places.
    if (!cause) return;
    const int kind = effect[ShelfData::SURROUNDEFFIDX_EFFTYPE], size = Jp() ? 12 : 11;
    const auto say = [&](const std::string& text, int x) {
        // The name has to end before the type at 141, so its letters shrink to the width that is
        // left: 98 from 41, or 117 from 22.
        DrawString_colorAndFontSize(g, text, x, y, SC_WINDOW_BLACK, Get_strFitLen_fontSize(g, LT(text), size, 139 - x), LEFT);
    };
    const bool showsGoods = Type().IsDisplayShelfData();
    // A running sale takes the whole row, without a name or a value.
    if (showsGoods && kind == ShelfData::SURROUNDEFFTYPE_SALE && (cause->flag_ & Shelf::FLG_SALE) != 0)
        return DrawLabel(g, "SALE開催中!（価格50%、利用率UP）", 28, y, SC_WINDOW_BLACK, LEFT, 184);
    // Chains and the two effects of popularity get no icon, yet on a rack their names still begin
    // at 41, in line with the others.
    const bool hasIcon = showsGoods && kind != ShelfData::SURROUNDEFFTYPE_CHAIN &&
                         kind != ShelfData::SURROUNDEFFTYPE_BONUS_POPULAR && kind != ShelfData::SURROUNDEFFTYPE_NOT_POPULAR;
    if (hasIcon && cause->GetGoodsData()) DrawIconOf(g, 22, y - 2, *cause->GetGoodsData());
    say(ShelfData::GetSurroundElementName(*cause, effect), showsGoods ? 41 : 22);
    DrawLabel(g, ShelfData::SURROUNDEFFTYPE_NAME.at(kind), 141, y, SC_WINDOW_BLACK, LEFT, 34);

    if (kind == ShelfData::SURROUNDEFFTYPE_CHAIN) {
        constexpr int PERCENT_SIGN = 0, SIGN_WIDTH = 10;
        // The strength of a chain comes from the chain that the cause belongs to, not from a value
        // in the effect. The number ends at 202, where the percent sign begins.
        const int percent = cause->chain_.count * ShelfData::SURROUNDEFFTYPE_VALUE_CHAIN;
        NumberDrawing::Draw_plusValue(g, RIGHT_END - SIGN_WIDTH, y + 1, percent, LIGHT_DIGITS, RIGHT_EDGE);
        return WindowDrawing::DrawComSeb(g, RIGHT_END - SIGN_WIDTH, y + 1, RESCOM_SEB_MENURT01, PERCENT_SIGN);
    }
    const int value = Shelf::ValueOfEffect(effect);
    // A price is always drawn as money. Other values carry their sign, and a value of 0 draws
    // nothing.
    if (kind == ShelfData::SURROUNDEFFTYPE_PRICE)
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, RIGHT_END, y + 1, value, 1, RIGHT_EDGE);
    else if (value > 0)
        NumberDrawing::Draw_plusValue(g, RIGHT_END, y + 1, value, LIGHT_DIGITS, RIGHT_EDGE);
    else if (value < 0)
        NumberDrawing::Draw_minusValue(g, RIGHT_END, y + 1, -value, RED_DIGITS);
}

void ShelfCard::PaintBottom(Graphics& g) const {
    constexpr int WIDTH = 226;
    if (Page() == MAIN_PAGE) {
        const std::string text = LT(Type().explain_);
        return DrawString2_colorAndFontSize(g, text, 120, 205, WHITE, Get_strFitLen_fontSize(g, text, Jp() ? 12 : 10, WIDTH),
                                            CENTERED);
    }
    if (Page() < FirstEffectPage()) return DrawLabel(g, "集客範囲に通路を敷きましょう", 120, 205, WHITE, CENTERED, WIDTH);
    // Not tested for null below: there is a page of effects only while effects_ has entries, and
    // FindEffects() leaves it empty when no object is shown.
    const Ptr<Shelf> shelf = Shown();
    const auto say = [&](const std::string& text, int x) {
        DrawString_colorAndFontSize(g, text, x, 205, WHITE, Jp() ? 12 : 10, LEFT);
    };
    say(LT("設置 <0>", Words::YearsAndMonths(shelf->use_.monthsHere)), 135);
    // The rank counts from 0, so 0 is shown as first place.
    if (Type().Check(ShelfData::FLAG_OLDER_COUNT)) say(LT("店内順位 <0>位", shelf->use_.monthRank + 1), 29);
}

} // namespace lumistra
