// The menu of all shops of a form that cooks: dishes by the equipment that they need. The player takes them on and off; no shop
// may be left with nothing to serve.

#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/DimView.h"
#include "game/frame/Screens.h"
#include "game/frame/ThingIcons.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/shops/ShopWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

// Lists the dishes of a shop's form in tabs and lets the player switch each one on or off. SetUp
// has the shop work out what it can cook, builds the tabs and notes which shops must keep a dish.
// Turn and Decide change isMenu_ in the common table of goods at once, so a change counts for all
// shops of the form and there is no way to cancel it. Back is the gate: it keeps the window open
// while a noted shop has an empty menu, and otherwise has all shops update theirs.
class DishMenu : public ListWindow {
public:
    explicit DishMenu(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_STORE_SELLINFO; }

private:
    const Ref<Map> shop_;
    static constexpr int ALL = -1; // instead of an equipment; SETICON_COOKLIST begins with it
    struct Tab {
        int equipment;
        // These point into the table of goods, so the table must stay in place while the window is
        // open.
        std::vector<Ptr<GoodsData>> dishes;
    };
    std::vector<Tab> tabs_;
    int tab_ = 0;
    // Prices take the place of the names in the first column; the rest of the row stays.
    bool showsPrices_ = false;
    std::vector<Ref<Map>> servingShops_; // this one, and others that serve something: none may lose its last dish

    Rows GetRows() const override { return {19, 67, 197, 19, 7}; }
    const std::vector<Ptr<GoodsData>>& Dishes() const { return tabs_[tab_].dishes; }
    int Count() const override { return static_cast<int>(Dishes().size()); }
    // As SetUp has found for this shop.
    static bool CanServe(const GoodsData& dish) { return dish.provideMenuInfo_ == GoodsData::PROVIDEMENUINFO_PROVIDE; }
    // Both are needed: a dish can be switched on in the common table while this shop lacks what it
    // takes to cook it.
    static bool IsServed(const Ptr<GoodsData>& dish) { return CanServe(*dish) && dish->isMenu_; }
    // Of what the shop could cook nothing is on the menu.
    static bool HasEmptyMenu(const Ref<Map>& shop) {
        const StoreFormData& form = shop->store_->GetStoreFormData();
        bool canServe = false;
        for (const GoodsData& dish : AppData::GetInstance().tables.goodsData_) {
            // The shop itself is asked here, because provideMenuInfo_ in the dish holds the answer
            // for the shop of this window only.
            if (!dish.IsDishOf(form) || shop->GetProvideMenuInfo(dish) != GoodsData::PROVIDEMENUINFO_PROVIDE) continue;
            if (dish.isMenu_) return false;
            canServe = true;
        }
        // A shop that can cook nothing is not called empty, so it cannot hold the player in the
        // window. One that can cook two dishes is empty while both are off, and no longer once
        // either is on.
        return canServe;
    }
    static int Served(const Tab& tab) { return static_cast<int>(std::ranges::count_if(tab.dishes, IsServed)); }

    // --- The tabs
    // The first one has all dishes and is always there. In the others a dish stands in the tab of its first equipment, one that
    // needs none in every tab; a tab of such dishes alone is left out.
    void SetUp() override {
        Load_resComBuild();
        // This comes first, since CanServe reads what it leaves in the dishes.
        shop_->Update_provideMenuNum();
        for (const int equipment : ShelfData::SETICON_COOKLIST) {
            Tab tab{equipment, {}};
            // The tab of all dishes is kept even when it is empty. Dishes and Count read
            // tabs_[tab_] without a test, so there must be at least one tab.
            bool isNeeded = equipment == ALL;
            for (GoodsData& dish : AppData::GetInstance().tables.goodsData_) {
                if (!dish.IsDishOf(shop_->store_->GetStoreFormData())) continue;
                const bool needsNothing = dish.needCookIcon_.IsEmpty();
                // Only the first equipment decides. A dish that needs 3 and 5 stands under all
                // dishes and under 3, but not under 5.
                if (equipment != ALL && !needsNothing && dish.needCookIcon_[0] != equipment) continue;
                tab.dishes.push_back(&dish);
                // Dishes that need nothing go into the tab but do not make it worth showing.
                isNeeded = isNeeded || !needsNothing;
            }
            if (isNeeded) tabs_.push_back(std::move(tab));
        }
        // Other shops whose menu is empty already are left out, or the player would be kept here
        // for a lack that was there before. This shop is noted in either case.
        for (const Ref<Map>& shop : AppData::GetInstance().world.maps_)
            if (shop == shop_ || !HasEmptyMenu(shop)) servingShops_.push_back(shop);
        CloseIfEmpty(EventIds::EVENT_COOKMENU_NONE);
    }

    // --- Keys
    bool Follow() override { // a touch on an arrow asks for another tab
        if (page3_ == tab_) return false;
        // An arrow at either end asks for a tab that does not exist. With four tabs, 4 becomes 3
        // and -1 becomes 0.
        tab_ = std::clamp(page3_, 0, static_cast<int>(tabs_.size()) - 1);
        // Written back, so that the next call finds both equal and does not reset the list again.
        page3_ = tab_;
        // The new tab may be shorter, and the old row could lie beyond its end.
        select_ = scrollValue_ = 0;
        return true;
    }
    void Turn() override {
        if (Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE)) showsPrices_ = !showsPrices_;
        // An empty tab has no row to read, but names and prices can still be switched above.
        if (Count() == 0) return;
        GoodsData& dish = *Dishes()[select_];
        // Left and right do the same: each flips the dish, and a held key flips it again at every
        // repeat.
        const bool isPressed = canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT);
        if (isPressed && CanServe(dish)) dish.isMenu_ = !dish.isMenu_;
    }
    void Decide(int row) override {
        GoodsData& dish = *Dishes()[row];
        // A dish that cannot be cooked keeps its state; the player is told why instead.
        if (CanServe(dish))
            dish.isMenu_ = !dish.isMenu_;
        else
            AppData::GetInstance().events.ExecEvent(EventIds::EVENT_NOTPROVIDE_COOK, dish.name_);
    }
    void Back() override {
        // The first shop with an empty menu is named by its number and the window stays open. If
        // shop 2 could cook a single dish and it was switched off here, the message says 2.
        if (const auto hungry = std::ranges::find_if(servingShops_, HasEmptyMenu); hungry != servingShops_.end()) {
            const int number = (*hungry)->store_->figures_.number;
            AppData::GetInstance().events.ExecEvent(EventIds::EVENT_PROVIDE_ONE_OR_MORE, std::to_string(number));
            return;
        }
        // The switches were set in the table only; the shops take them over here, once the whole
        // menu is accepted.
        for (const Ref<Map>& shop : AppData::GetInstance().world.maps_) shop->Update_menu();
        Close();
    }

    // --- Picture
    static constexpr int NAME_X = 36, EQUIPMENT_X = 108, MATERIAL_X = 156, STATE_X = 196;

    void Paint(Graphics& g) override {
        constexpr int HEADING = 45, Y = 216;
        const int count = static_cast<int>(tabs_.size());
        WindowDrawing::DrawWindow2(g, 238, 218,
                                   LT("お店の売り物情報") + " " + std::to_string(tab_ + 1) + "/" + std::to_string(count));
        WindowDrawing::DrawBox3(g, 12, 61, 222, 204);
        DrawPageArrows(g, 25, GameView::VALUE_PAGE3, tab_, count);
        PaintTab(g);
        DrawLabel(g, "器具", EQUIPMENT_X + 14, HEADING, SC_WINDOW_BLACK, CENTERED, 43);
        const int width = Jp() ? 26 : 21; // in English a larger word would read as one phrase with the next
        DrawLabel(g, "材料", MATERIAL_X + 8, HEADING, SC_WINDOW_BLACK, CENTERED, width);
        DrawLabel(g, "提供", STATE_X, HEADING, SC_WINDOW_BLACK, CENTERED, 30);
        WindowDrawing::DrawVerticalScroll(g, 226, 62, 5, 143, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // This number counts the open tab alone, while the charm beside it is that of the shop.
        DrawLabel(g, LT("提供  <0>種類", Served(tabs_[tab_])), 14, Y, SC_WINDOW_WHITE, LEFT, 96);
        DrawLabel(g, LT("魅力") + " +" + std::to_string(GoodsData::MENU_CHARM * shop_->provideMenuNum_) + "% UP", 224, Y,
                  SC_WINDOW_WHITE, RIGHT, 104);
    }
    void PaintTab(Graphics& g) const {
        const int equipment = tabs_[tab_].equipment;
        DrawPanel(g, 17, 41, 65, 19, 0xB76D07, 0x984600);
        if (equipment == ALL) return DrawLabel(g, "全料理", 50, 45, SC_WINDOW_WHITE, CENTERED, 60);
        DrawLabel(g, "器具", 22, 45, SC_WINDOW_WHITE, LEFT, 38);
        Icons::Draw_icon(g, 63, 43, Icons::ICON_BUILD, equipment);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int ICON = 16, FONT = 10, SHORTAGE = Rgb(0xFF5353);
        const GoodsData& dish = *Dishes()[row];
        DrawIconOf(g, 20, y - 2, dish);
        if (showsPrices_)
            NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, EQUIPMENT_X - 6, y + 4,
                                          dish.GetParam(ShelfData::PARAM_PRICE, shop_.Get()), 0, RIGHT);
        else
            DrawString_colorAndFontSize(g, dish.name_, NAME_X, y + 4, CanServe(dish) ? SC_WINDOW_BLACK : SC_WINDOW_GRAY,
                                        Get_strFitLen_fontSize(g, LT(dish.name_), FONT, EQUIPMENT_X - NAME_X - 3), LEFT);
        const bool lacksEquipment = dish.provideMenuInfo_ == GoodsData::PROVIDEMENUINFO_SHORTAGE_KITCHEN;
        // The icons stand at 108, 124 and 140; a fourth would cover the material at 156. All are
        // shaded together, as the state does not tell which equipment is lacking.
        for (int i = 0; i < dish.needCookIcon_.Length(); ++i)
            PaintNeed(g, EQUIPMENT_X + ICON * i, y + 1, Icons::ICON_BUILD, dish.needCookIcon_[i], lacksEquipment);
        // Only the first material is drawn, but it stands for all of them: it is shaded when the
        // shop holds none.
        if (!dish.material_data_.IsEmpty())
            PaintNeed(g, MATERIAL_X, y + 1, Icons::ICON_MATERIAL, dish.material_data_[0], !HoldsSomeMaterial(dish));
        if (CanServe(dish))
            DrawLabel(g, dish.isMenu_ ? "ON" : "OFF", STATE_X, y + 3, SC_WINDOW_BLACK, CENTERED);
        else
            DrawLabel(g, lacksEquipment ? "器具不足" : "材料不足", STATE_X - 3, y + 3, SHORTAGE, CENTERED, 40);
    }
    // One material is enough, even if it is not the one drawn. A dish without materials gives
    // false, so the caller tests for that first.
    bool HoldsSomeMaterial(const GoodsData& dish) const {
        for (int i = 0; i < dish.material_data_.Length(); ++i)
            if (shop_->HoldsMaterial(dish, i)) return true;
        return false;
    }
    static void PaintNeed(Graphics& g, int x, int y, int icons, int icon, bool isMissing) {
        constexpr int SHADE = 60, SIZE = 15;
        Icons::Draw_icon(g, x, y, icons, icon);
        // Without fine pictures the icon stays bright, and the last column alone tells of the
        // lack.
        if (isMissing && AppData::GetInstance().system.HasFinePictures()) DimBox(g, x, y, SIZE, SIZE, SHADE);
    }
};

} // namespace

// The shop must have its store set, as the window reads the form through it without a test.
Ref<SubForm> MakeDishMenu(const Ref<Map>& shop) {
    return New<DishMenu>(shop);
}

} // namespace lumistra
