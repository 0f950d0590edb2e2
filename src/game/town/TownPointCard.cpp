// What one of the eight values of a place is good for, with what the player's shops get from it.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/frame/SubForm.h"
#include "game/town/TownWindows.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Training.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <array>
#include <functional>

namespace lumistra {

using namespace content;

namespace {

constexpr int RIGHT_END = 214, EDGE = Graphics::ANCHOR_RIGHT;

// FindRows prepares the rows once, when the card is made. The card paints them without knowing
// which of the eight values they belong to.
struct Row {
    std::string name;
    // May be empty: the row is then a mere message and stands in the middle.
    std::function<void(Graphics& g, int y)> paint; // its value, at the right
};

MapchipTown& PlaceOf(const Map& shop) {
    // The shop must have a store, as its place on the town map is reached through it.
    return shop.store_->GetMapchipTown();
}

// --- One row a shop

// People move in sooner where it is pleasant. In percent of the slowest.
int GrowthOf(const Map& shop) {
    // Fewer steps mean faster growth, hence the division by them. FASTEST must stay above 0 for
    // that reason.
    constexpr int SLOWEST = 20, FASTEST = 5; // steps until a place is full
    const int quality = Mayor::GetParamEva(PlaceOf(shop).GetTownPoint()[TownTenantData::TP04_ENVIRONMENT]);
    // A quality of 0 takes 20 steps and gives 100 percent, 600 takes 11 and gives 181, and 1000
    // takes 5 and gives 400.
    return 100 * SLOWEST / RuleMath::RateConvert(quality, 0, 1000, SLOWEST, FASTEST);
}

// The values are also the numbers of the pictures in the image, so their order must not change.
enum Sign { PRICE, PEOPLE };
void PaintSign(Graphics& g, Sign frame, int y) {
    WindowDrawing::DrawSeb(g, 140, y, RESCOM_SEB_WINOBJ_TOWN00, RESCOM_IMG_WINOBJ_TOWN00, frame);
}
// Shared by the clerks and the furnishing of a shop: what is used, and the most that is allowed.
void PaintCost(Graphics& g, int y, int used, int most) {
    WindowTools::DrawLabel(g, "ｺｽﾄ", 122, y, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 30);
    NumberDrawing::Draw_divValue(g, RIGHT_END, y + 2, used, most, DARK_DIGITS, EDGE);
}

void PaintShopValue(Graphics& g, const Map& shop, int point, int y) {
    // Industry, popularity and reserve have no case here, because FindRows answers them before it
    // makes a row for each shop.
    switch (point) {
    case TownTenantData::TP00_LIFE:
        PaintSign(g, PEOPLE, y);
        NumberDrawing::DrawNumImageComma(g, DARK_DIGITS, PlaceOf(shop).GetPopulation(), RIGHT_END, y + 2, 0, 0, EDGE);
        break;
    case TownTenantData::TP01_BUSINESS: PaintCost(g, y, Workplaces::CostOf(shop), shop.GetStoreClerkCostMax()); break;
    case TownTenantData::TP03_BUILD: PaintCost(g, y, shop.GetStoreBuildCost(), shop.GetStoreBuildCostMax()); break;
    case TownTenantData::TP04_ENVIRONMENT:
        NumberDrawing::Draw_parsent(g, RIGHT_END, y + 2, GrowthOf(shop), DARK_DIGITS, EDGE);
        break;
    case TownTenantData::TP05_ASSETS:
        PaintSign(g, PRICE, y);
        NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, RIGHT_END, y + 2, PlaceOf(shop).GetLandPrice(), 1, EDGE);
        break;
    }
}

// --- Values of the whole company

void PaintRank(Graphics& g, int y, int value) {
    // The icon is placed by its left side, so it starts 16 before the edge where the numbers of
    // other rows end.
    Icons::Draw_icon(g, RIGHT_END - 16, y, Icons::ICON_RANK, Mayor::GetRankIndex_sumStore(value));
}

// Parks belong to the town and not to the company's shops, so they are searched for among all its
// stores.
std::vector<Row> FindParks() {
    std::vector<Row> rows;
    for (const Ref<Store>& park : UserData::GetInstance().town.storeList_)
        if (park->type_ == Store::TYPE_PARK)
            rows.push_back({TextDrawing::LT(park->name_), [park](Graphics& g, int y) {
                                const MapchipTown& place = park->GetMapchipTown();
                                WindowTools::DrawLabel(g, "お宝", 96, y, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 26);
                                Icons::Draw_icon(g, 124, y, Icons::ICON_RANK,
                                                 RankOfTownPoint(place.GetTownPoint()[TownTenantData::TP07_RESERVE]));
                                WindowTools::DrawLabel(g, "ｽﾃｰｼﾞ", 146, y, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 30);
                                NumberDrawing::Draw_divValue(g, RIGHT_END, y + 2, park->park_.stage, park->park_.stageMax,
                                                             DARK_DIGITS, EDGE);
                            }});
    // Without a park the card still gets one row, which says so.
    if (rows.empty()) rows.push_back({"ｹﾞｯﾄﾁｬﾝｽがありません", nullptr});
    return rows;
}

// Three values are answered early: reserve with the parks, industry and popularity with rows for
// the company. The others get one row for each shop.
std::vector<Row> FindRows(int point) {
    if (point == TownTenantData::TP07_RESERVE) return FindParks();
    // Taken once here and copied into the rows below, so a sum for the company stays as it was
    // when the card opened. The rows of the shops look up their value at each painting.
    const int company = MapchipTown::GetTownPointValueStoreEva(point); // the sum of all shops
    if (point == TownTenantData::TP02_INDUSTRY)
        return {{"ﾊﾟﾜｰｱｯﾌﾟﾎﾞｰﾅｽ", [company](Graphics& g, int y) {
                     NumberDrawing::Draw_parsent(g, RIGHT_END, y + 2, Training::Help(company), DARK_DIGITS, EDGE);
                 }}};
    if (point == TownTenantData::TP06_POPULARITY) {
        // Half of such a chance is the mayor's: the shops alone never show the highest rank.
        const auto rank = [company](Graphics& g, int y) {
            // Brings the sum to the scale of 0 to 1000: half of the greatest sum becomes 500.
            PaintRank(g, y, RuleMath::RateConvert(company, 0, TownTenantData::TP_POINT_STOREEVA_MAX, 0, 1000));
        };
        // The two chances depend on the same sum and so share one way of painting.
        return {{"誘致成功率", rank}, {"ｲﾍﾞﾝﾄ開催成功率", rank}};
    }
    std::vector<Row> rows;
    for (const Ref<Map>& shop : AppData::GetInstance().world.maps_)
        rows.push_back({TextDrawing::LT("<0>号店", shop->store_->figures_.number) + " " +
                            TextDrawing::LT(shop->store_->GetStoreFormData().name_),
                        [shop, point](Graphics& g, int y) { PaintShopValue(g, *shop, point, y); }});
    // Business is the only value with both: a row for each shop, then one for the company. Its sum
    // goes to the rank as it is, without the scaling used for popularity.
    if (point == TownTenantData::TP01_BUSINESS)
        rows.push_back({"店員探索ﾗﾝｸ", [company](Graphics& g, int y) { PaintRank(g, y, company); }});
    return rows;
}

class TownPointCard : public SubForm {
public:
    // The card is created directly and not by its type, so it enters the type itself.
    explicit TownPointCard(int point) : point_(point), rows_(FindRows(point)) { type_ = TYPE_TOWNTENANT_INFO_EXPLAIN_8P; }

private:
    const int point_;
    const std::vector<Row> rows_;

    void Step() override {
        if (IsDecided() || IsBack()) Close();
    }

    void Paint(Graphics& g) override {
        // In the order of the TP numbers, one for each value.
        static constexpr std::array<const char*, TownTenantData::TP_MAX> EFFECTS = {
            "街の人口に影響",   "店員に影響",     "ﾊﾟﾜｰｱｯﾌﾟに影響",     "店内の設置に影響",
            "人口増加率に影響", "街の地価に影響", "施策の成功率に影響", "ｹﾞｯﾄﾁｬﾝｽに影響"};
        constexpr int MIDDLE = 131, LINE = 16, REST = 128, CENTER = 120;
        // The card grows by 16 with each row and stays centered on 131. Three rows make it 176
        // high, from 43 on. There is no scrolling, so the number of rows decides how much of the
        // screen it takes.
        const int rows = static_cast<int>(rows_.size()), height = LINE * rows + REST, top = MIDDLE - height / 2;
        WindowDrawing::DrawWindow2_dialog(g, 238, height, Mayor::ELEMENT_NAME[point_]);
        DrawHosts(g, 30, 210, top + 44);
        WindowDrawing::DrawBox(g, CENTER - 74, top + 20, CENTER + 74, top + 40);
        DrawLabel(g, EFFECTS.at(point_), CENTER, top + 24, SC_WINDOW_BLUE, CENTERED, 140);

        // From here y runs down the card, and what follows the rows is placed relative to where
        // they end. With three rows it goes from 96 to 144, which puts the explanation at 150 and
        // the button at 189.
        int y = top + 53;
        // Drawn before the rows, as it lies behind them, and therefore sized from their number.
        WindowDrawing::DrawBox3(g, 14, y - 4, 225, y + LINE * rows + 2);
        for (const Row& row : rows_) {
            // A row with a value leaves room for it at the right; a message may use 200 instead of
            // 100.
            DrawLabel(g, row.name, row.paint ? 20 : CENTER, y, SC_WINDOW_BLACK, row.paint ? LEFT : CENTERED,
                      row.paint ? 100 : 200);
            if (row.paint) row.paint(g, y);
            y += LINE;
        }
        constexpr int LINE_SPACE = 3;
        TextLayout::Draw(nullptr, g, AppData::GetInstance().tables.townPointExplain_[point_], 17, y + 6, 207, 37, SC_WINDOW_BLACK,
                         LINE_SPACE, LEFT);
        DrawOkButton(g, y + 45);
        TouchAnywhere();
    }
};

} // namespace

// The point must be one of the TP numbers below TP_MAX: the title, the effect and the explanation
// are all looked up with it.
Ref<SubForm> MakeTownPointCard(int point) {
    return New<TownPointCard>(point);
}

} // namespace lumistra
