// Panels of the town: the plot or park on offer, and the card of the tile at the cursor.

#include "ContentIds.h"
#include "game/draw/Chips.h"
#include "game/draw/Disguise.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <array>
#include <string>

namespace lumistra {

using namespace content;

namespace {

constexpr int BLACK = WindowTools::SC_WINDOW_BLACK, WHITE = WindowTools::SC_WINDOW_WHITE, RED = WindowTools::SC_WINDOW_RED,
              BLUE = WindowTools::SC_WINDOW_BLUE;
constexpr int LEFT = WindowTools::LEFT, CENTERED = WindowTools::CENTERED, RIGHT = WindowTools::RIGHT;

// Background of the offer panel. It is painted from the outside in, each layer over the one
// before, so the order of the calls matters.
void DrawPanelBack(Graphics& g, int center, int bottom) {
    // Fills the panel shrunk by inset on every side: 234 by 78 at inset 0, 232 by 76 at 1 and 230
    // by 74 at 2. Of the outer two layers only a line one pixel wide remains visible.
    const auto fill = [&](int inset, int red, int green, int blue) {
        g.FillRect(center - 117 + inset, bottom - TownForm::OFFER_HEIGHT + inset, 234 - 2 * inset, 78 - 2 * inset,
                   Graphics::GetColorOfRGB(red, green, blue));
    };
    fill(0, 134, 76, 67);
    fill(1, 255, 249, 235);
    fill(2, 225, 147, 111);
    WindowDrawing::Draw_gradation(g, center - 114, bottom - 76, 228, 72, 0xFFCD58, 0xFEDE93);
    WindowDrawing::DrawBox(g, center - 112, bottom - 74, center + 104, bottom - 12);
    WindowDrawing::DrawComSeb(g, center + 73, bottom - 15, RESCOM_SEB_WND_OBJ04, 8);
    // The figure is cut to a window of 19 by 16 pixels. The clip must be popped again, or it would
    // also cut everything drawn later.
    g.PushClip(center + 83, bottom - 19, 19, 16);
    WindowTools::Draw_winChara(g, WindowTools::WINCHARA01_HISHO, center + 92, bottom + 8);
    g.PopClip();
}

// One of the two arrows that turn to another offer; side is -1 for the left and 1 for the right,
// and hop moves it outwards. With a hop of 4 they stand at center - 96 and center + 96.
void DrawArrow(Graphics& g, int center, int y, int side, int hop, int keyID) {
    const int x = center + side * (92 + hop), frame = side > 0 ? 1 : 0;
    // Two copies, the second 10 pixels nearer to the middle.
    for (const int shift : {0, 10}) WindowDrawing::DrawComSeb(g, x - side * shift, y, RESCOM_SEB_WINOBJ_TOWN01, frame);
    // The first two margins are swapped between the sides, so the touch areas mirror each other.
    const Ptr<TouchOption> option =
        side > 0 ? TouchOption::Create()->Margin(10, 30, 15, 15) : TouchOption::Create()->Margin(30, 10, 15, 15);
    // The area moves along with the hop and leans towards the second copy: from x - 18 for the
    // right arrow, from x - 7 for the left. Its value carries the key of that direction, so touch
    // and key can share one path.
    GameView::AddTouch(g, GameView::ID_RECT, side > 0 ? x - 18 : x - 7, y - 12, 24, 25, GameView::VALUE_KEY | keyID, option);
}

// Text in size 11. Places that measure a caption to put something behind it must use the same
// size.
void Say(Graphics& g, std::string_view text, int x, int y, int color = BLACK, int anchor = LEFT) {
    WindowTools::DrawString_colorAndFontSize(g, text, x, y, color, 11, anchor);
}

} // namespace

// --- On offer

bool TownForm::HasOffer() const {
    // True only while the player is choosing. The matching MOVE states do not count, so
    // DrawOverlay goes back to the common bottom bar during them.
    const int state = GetState();
    return state == STATE_VACANT_SELECT || state == STATE_COMPANYTRIP_SELECT || state == STATE_FIRST_BUILD_MYSTORE_SELECT;
}

void TownForm::Draw_vacantSelect(Graphics& g) {
    const int count = static_cast<int>(udat_->town.vacantList_.size());
    const bool isTrip = GetState() == STATE_COMPANYTRIP_SELECT;
    // Must come before SelectedOffer, which hands out a reference to an offer and so needs one to
    // exist.
    if (count == 0) return;
    const int center = view_->GetGameWidth() / 2, bottom = view_->GetGameHeight(), middle = bottom / 2;
    const MapchipTown& chip = SelectedOffer();

    // A trip is titled with the name of the park, if it has a tenant. A new shop gets the next
    // number: with two shops running, the title speaks of shop 3.
    std::string title = isTrip ? LT("お宝探し") + (chip.GetTenant() ? " " + LT(chip.GetTenant()->name_) : "")
                               : LT("新規出店 <0>号店", static_cast<std::int64_t>(apdat_->world.maps_.size()) + 1);
    // The index counts from 0 but is shown from 1: index 0 of four offers reads "1/4". A single
    // offer gets no counter.
    if (count > 1) title += "  " + std::to_string(vacantIndex_ + 1) + "/" + std::to_string(count);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_BAR, center - 119, middle - 75);
    WindowTools::DrawLabel(g, title, center, middle - 71, WHITE, CENTERED);

    // With another window on top the buttons disappear, and their touch areas with them. A park
    // has just the one button; its details are on the second page of the panel instead.
    if (WindowDrawing::IsTopForm(*this)) {
        DrawOfferButton(g, 0, isTrip ? "でかける" : "出店する", center, bottom - 103);
        if (!isTrip) DrawOfferButton(g, 1, "この場所の詳細", center, bottom - 128);
    }
    if (count > 1) {
        constexpr int HOP_TIME = 12;
        // The hop repeats every 12 counts and is 4 pixels high: count 30 leaves 6, the middle of
        // the hop.
        const int hop = ToInt(RuleMath::GetParabolaValue(4, HOP_TIME, stateCnt_ % HOP_TIME));
        DrawArrow(g, center, middle - 13, -1, hop, Canvas::KEYID_LEFT);
        DrawArrow(g, center, middle - 13, 1, hop, Canvas::KEYID_RIGHT);
    }
    DrawPanelBack(g, center, bottom);
    if (isTrip)
        DrawParkOffer(g, chip, center, bottom);
    else
        DrawPlotOffer(g, chip, center, bottom);
}

void TownForm::DrawOfferButton(Graphics& g, int number, std::string_view label, int center, int y) const {
    // For plots page_ is the number of the chosen button. For a park it turns the pages of the
    // panel, so the only button is always marked.
    const bool isSelected = page_ == number || GetState() == STATE_COMPANYTRIP_SELECT; // where page_ is that of the park
    WindowTools::Draw_winSelectBox(g, center - 67, y, 134, isSelected, GameView::VALUE_PAGE, number);
    WindowTools::DrawLabel(g, label, center + 1, y + 5, WHITE, CENTERED);
    if (isSelected) WindowTools::DrawFinger(g, center + 57, y + 11);
}

// Shows either the terms of the plot or the reason why no shop can be opened there.
void TownForm::DrawPlotOffer(Graphics& g, const MapchipTown& chip, int center, int bottom) {
    const bool isFirst = GetState() == STATE_FIRST_BUILD_MYSTORE_SELECT;
    const int left = center - 96, right = center + 85;
    const std::size_t shops = apdat_->world.maps_.size();
    // OpenShop refuses for the same two reasons in the same order. A change to one of these rules
    // has to be made in both places, or the panel would promise what the button denies.
    if (!isFirst && !Plots::HasRoomForStore()) {
        Say(g, TextDrawing::LT("<0>店舗経営中です。", static_cast<std::int64_t>(shops)), center, bottom - 64, RED, CENTERED);
        Say(g, "出店するにはどこかの店舗を", center, bottom - 48, RED, CENTERED);
        Say(g, "手放しましょう。", center, bottom - 32, RED, CENTERED);
        return;
    }
    if (!isFirst && !Plots::IsNumManagerOpenStore()) {
        Say(g, "出店できません。", center, bottom - 57, RED, CENTERED);
        Say(g, "店長クラスが足りません。", center, bottom - 41, RED, CENTERED);
        return;
    }
    constexpr int ROW = 18;
    // Three rows, 18 pixels apart, at 66, 48 and 30 above the bottom.
    const int row1 = bottom - 66, row2 = row1 + ROW, row3 = row2 + ROW;
    Say(g, "規模", left, row1);
    Say(g, StoreFormData::MAPSCALE_NAME.at(StoreFormData::GetMapFileIndex(chip)), right, row1, BLACK, RIGHT);
    Say(g, "ﾉﾙﾏ :年間売上", left, row2);
    const char* const price = Jp() ? "費用:" : "費用:_2"; // "Plot:", where the other one reads "Total:"
    Say(g, price, left, row3);
    Say(g, "期限:", center + 19, row3);
    // The first shop has neither a time limit nor a sales quota, so both rows say so in words.
    Say(g, isFirst ? "なし" : "1年間", right, row3, BLACK, RIGHT);
    if (isFirst)
        Say(g, "なし", right, row2, BLACK, RIGHT);
    else
        NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, right, row2 + 1, chip.GetLandPriceQuotaValue(), 1, Graphics::ANCHOR_RIGHT);
    // The same call that OpenShop makes before it asks for the money, so the price shown is the
    // price checked there.
    const std::int64_t cost = chip.GetLandPriceQuotaCost_openStore(isFirst);
    // A cost of 0 counts as payable without asking the purse. The number starts 3 pixels behind
    // the caption, whose width depends on the language and is therefore measured.
    NumberDrawing::Draw_moneyBill(g, PriceDigits(cost == 0 || apdat_->save.ChPayMoney(cost)),
                                  left + WindowTools::Get_strLen(g, LT(price), 11) + 3, row3 + 1, cost, 1, Graphics::ANCHOR_LEFT);
}

void TownForm::DrawParkOffer(Graphics& g, const MapchipTown& chip, int center, int bottom) {
    // Needs a chip with a store, and on the second page also with a tenant: neither is tested.
    // Draw_vacantSelect calls this only for the parks of a trip.
    const Store& park = *chip.store_;
    const int cost = park.GetParkSearchCost();
    WindowDrawing::DrawVerticalScroll(g, center + 107, bottom - 70, 4, 54, page_, 1, 1);
    // Page 0 explains the trip, and any other value shows the park. The cost stands on both, but
    // only the second picks its digits by whether the hearts suffice.
    if (page_ == 0) {
        Say(g, "お宝探しの旅に出る", center, bottom - 63, BLACK, CENTERED);
        Say(g, "スタッフを派遣して収穫に行きます。", center, bottom - 47, BLACK, CENTERED);
        Say(g, "費用", center - 47, bottom - 31, BLUE);
        NumberDrawing::Draw_heartNum(g, DARK_DIGITS, center + 41, bottom - 30, cost, 1, Graphics::ANCHOR_RIGHT);
        return;
    }
    const int left = center - 2, right = center + 90;
    DrawMapchipTown(g, center - 80, bottom - 38, 0, chip.GetMapchipTownData());
    Say(g, chip.GetTenant()->name_, center - 60, bottom - 66, BLACK, CENTERED);
    Say(g, "埋蔵", left, bottom - 63, BLUE);
    // Japanese has a fixed place for the icon. Other languages need it behind the translated
    // caption, with 5 pixels between.
    const int iconX = Jp() ? center + 27 : left + WindowTools::Get_strLen(g, LT("埋蔵"), 11) + 5;
    Icons::Draw_icon(g, iconX, bottom - 63, Icons::ICON_RANK, park.GetParkSearchDifficultEvaicon());
    NumberDrawing::DrawNumImage(g, DARK_DIGITS, chip.townPoint_[TownTenantData::TP07_RESERVE], right, bottom - 62, 0,
                                Graphics::ANCHOR_RIGHT);
    Say(g, "ｽﾃｰｼﾞ", left, bottom - 47, BLUE);
    NumberDrawing::Draw_div(g, right, bottom - 46, park.park_.stage, park.park_.stageMax, DARK_DIGITS);
    Say(g, "費用", left, bottom - 31, BLUE);
    NumberDrawing::Draw_heartNum(g, PriceDigits(udat_->purse.ChPayResearchPoint(Purse::RP_HEART, cost)), right, bottom - 30, cost,
                                 1, Graphics::ANCHOR_RIGHT);
}

// --- The card of a tile

namespace {

// Whose head the card shows: a rival's manager, the manager of an own shop, or the one who runs it alone.
struct ShopOnCard {
    // Empty when no shop stands on the tile; DrawTitle then uses the name of the tenant.
    std::string name;
    // May be null for an own shop without a manager. The card then has a name but no head.
    Ref<GuestData> manager;
    // Set only for a rival, whose looks DrawHead reads from it. It points to the store of the chip
    // and is not owned.
    const Store* rival = nullptr;
};

// Looks for a rival first, then for an own shop, and last for one that is run by its manager
// alone, which is found by its address and not by the store of the tile.
ShopOnCard FindShop(const MapchipTown& chip) {
    const AppData& game = AppData::GetInstance();
    const UserData& player = UserData::GetInstance();
    const Store* const store = chip.store_.Get();
    // Every rival borrows the first entry of the guest table. DrawHead gives it the looks of this
    // rival.
    if (store && store->type_ == Store::TYPE_STORE_RIVAL) return {"ﾗｲﾊﾞﾙ店", game.tables.guestData_[0], store};
    if (store && store->type_ == Store::TYPE_STORE_MY) {
        const GuestData* const manager = chip.map_ ? chip.map_->GetClerkManagerData() : nullptr;
        return {store->GetStoreFormData().name_, manager ? player.staff.GetClerkData(manager->uid_) : nullptr};
    }
    if (const Staff::StoreLeave* const shop = FindDelegatedShop(chip.address_))
        return {game.tables.storeFormData_[shop->storeForm].name_, player.staff.GetClerkData(shop->manager)};
    // Nothing found: empty name, no manager, no rival.
    return {};
}

void DrawHead(Graphics& g, int x, int y, const ShopOnCard& shop) {
    const auto draw = [&] {
        WindowTools::DrawHead(g, x, y, shop.manager, {.facing = TO_THE_RIGHT, .count = UserData::GetInstance().frame_});
    };
    if (!shop.manager) return;
    // Own managers are drawn as they are. Only a rival goes on to the disguise.
    if (!shop.rival) return draw();
    const auto& looks = shop.rival->battle_;
    constexpr int UNKNOWN = -1;
    // A rival whose face is not known yet gets no head at all, since the borrowed guest would show
    // instead.
    if (looks.face == UNKNOWN) return;
    // Must remain a named object: a temporary would end with this statement, before draw() runs.
    const Disguise disguise(*shop.manager, looks.face, looks.body, looks.gender); // until the head is drawn
    draw();
}

void DrawTitle(Graphics& g, int ox, int oy, const MapchipTown& chip) {
    constexpr int FONT_SIZE = 12, WIDTH = 110, HEAD = 17;
    const ShopOnCard shop = FindShop(chip);
    // Without a shop the tenant's name is centered and limited to WIDTH. A tile without a tenant
    // keeps an empty title.
    if (shop.name.empty()) {
        if (const TownTenantData* const tenant = chip.GetTenant())
            WindowTools::DrawLabel(g, tenant->name_, ox + 60, oy + 6, BLACK, CENTERED, WIDTH);
        return;
    }
    const std::string name = TextDrawing::LT(shop.name);
    // Head and name are centered as one block. A name 43 pixels wide gives (43 + 17) / 2 = 30, so
    // the text ends at ox + 90, starts at ox + 47, and the head is placed at ox + 36.
    const int half = (WindowTools::Get_strLen(g, name, FONT_SIZE) + HEAD) / 2;
    WindowTools::DrawString_colorAndFontSize(g, name, ox + 60 + half, oy + 6, BLACK, FONT_SIZE, RIGHT);
    DrawHead(g, ox - half + 66, oy + 28, shop);
}

using Generations = std::array<int, MapchipTown::GENERATIONS>;

// How many kinds of guests of each age would come to a shop here.
Generations CountGuests(MapchipTown& chip) {
    // The braces set all counts to 0, which the loop relies on.
    Generations counts{};
    // Goes through the whole guest table and counts entries, not visitors: one kind that is drawn
    // here adds 1, however often it would come.
    for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
        if (guest->charaType_ == GuestData::CHARATYPE_GUEST && guest->IsDrawnTo(chip)) ++counts.at(guest->generation_);
    return counts;
}

// Over the card of a building that would give way to a larger shop.
void DrawShopSize(Graphics& g, int ox, int oy, const MapchipTown& chip) {
    constexpr int FONT_SIZE = 11, HEIGHT = 15, MARGIN = 5, RIGHT_EDGE = 118;
    const int size = StoreFormData::GetMapFileIndex(chip);
    // Index 0 is the smallest size and gets no tag, nor does a tile where no new shop could be
    // opened.
    if (size == 0 || !Plots::IsNewOpenStoreMapchip(&chip)) return;
    // The index counts from 0, the level from 1: index 1 reads as level 2.
    const std::string text = TextDrawing::LT("出店: Lv<0>", size + 1);
    // The right edge is fixed and the tag grows to the left. A text of 50 pixels gives a width of
    // 60 and a start at ox + 58.
    const int width = WindowTools::Get_strLen(g, text, FONT_SIZE) + 2 * MARGIN, x = ox + RIGHT_EDGE - width;
    g.FillRect(x, oy - HEIGHT, width, HEIGHT, Graphics::GetColorOfRGB(134, 76, 67));
    // One pixel of the darker color remains at the left, top and right. The inner part reaches
    // down to oy, so no line separates the tag from the card.
    g.FillRect(x + 1, oy - HEIGHT + 1, width - 2, HEIGHT - 1, Graphics::GetColorOfRGB(255, 205, 88));
    Say(g, text, x + MARGIN, oy - HEIGHT + 2);
}

void DrawGenerations(Graphics& g, int ox, int y, const Generations& counts) {
    constexpr int DIGIT = 6;
    for (int i = 0; i < MapchipTown::GENERATIONS; ++i) {
        // One column for each generation, 17 pixels apart: the third stands at ox + 58.
        const int x = ox + 24 + 17 * i, count = counts[i];
        // An age without guests gets an empty field instead of a face with a 0.
        if (count == 0) {
            g.FillRect(x - 8, y - 2, 16, 16, Graphics::GetColorOfRGB(206, 232, 139));
            continue;
        }
        Icons::Draw_icon(g, x - 8, y - 2, Icons::ICON_GENERATION, i);
        // The white patch fits the number of digits: a count of 12 has two and makes it 13 pixels
        // wide.
        const int width = DIGIT * NumberDrawing::GetFig(count) + 1;
        g.FillRect(x - width / 2, y + 8, width, 7, Graphics::WHITE); // the face would show between the digits
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER23, count, x, y + 8, 0, Graphics::ANCHOR_CENTER);
    }
}

} // namespace

// Draws the card of one tile with its upper left corner at ox, oy: title, land price, people and
// ages. The background has to come first. The size tag is drawn above oy, outside the card.
void TownForm::Draw_buildInfo(Graphics& g, int ox, int oy, MapchipTown& chip) {
    constexpr int PRICE = 0, CUSTOMERS = 1, AGES = 2, RESIDENTS = 3; // frames of the captions
    constexpr int YEN = 17, PEOPLE = 18, NO_UNIT = 10;               // frames of the units, and the room without one
    const int priceY = oy + 24, peopleY = oy + 37, agesY = oy + 51;
    // A park has a store as well, but counts as no shop and shows residents. Rival shops do count.
    const bool isShop = chip.store_ && chip.store_->type_ != Store::TYPE_PARK, hasYen = TextDrawing::Jp();
    const auto caption = [&](int frame, int y) { WindowDrawing::DrawComSeb(g, ox + 2, y, RESCOM_SEB_WINOBJ_TOWN00, frame); };
    const auto unit = [&](int frame, int y) { WindowDrawing::DrawSeb(g, ox + 107, y, DARK_DIGITS, RESCOM_IMG_NUMBER08, frame); };
    WindowDrawing::DrawComImage(g, RESCOM_IMG_MTOWN_INFOBACK, ox, oy);
    DrawTitle(g, ox, oy, chip);
    DrawShopSize(g, ox, oy, chip);

    caption(PRICE, priceY);
    // Without the yen sign the number moves 10 pixels to the right, into the room the sign would
    // take.
    NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, ox + 105 + (hasYen ? 0 : NO_UNIT), priceY, chip.GetLandPrice(), 1,
                                  Graphics::ANCHOR_RIGHT);
    if (hasYen) unit(YEN, priceY);

    caption(isShop ? CUSTOMERS : RESIDENTS, peopleY);
    // A tile without a tenant is treated like a house, so its population is shown.
    const int category = chip.GetTenant() ? chip.GetTenant()->GetCategory().id_ : TownTenantDataCategory::ID_HOUSE;
    const bool isEmpty = category == TownTenantDataCategory::ID_ELSE || category == TownTenantDataCategory::ID_ROAD;
    // Roads and the tiles of ID_ELSE show 0, whatever GetPopulation would say. For shops no unit
    // follows, and the number moves into its room.
    NumberDrawing::DrawNumImageComma(g, DARK_DIGITS, isEmpty ? 0 : chip.GetPopulation(), ox + 105 + (isShop ? NO_UNIT : 0),
                                     peopleY, 0, 0, Graphics::ANCHOR_RIGHT);
    if (!isShop) unit(PEOPLE, peopleY + 1);

    caption(AGES, agesY);
    // Counted anew each time the card is drawn, so it follows changes in town without any stored
    // result.
    DrawGenerations(g, ox, agesY, CountGuests(chip));
}

} // namespace lumistra
