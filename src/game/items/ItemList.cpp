// The player's items, by kind. Choosing one begins its use: on the shop floor, or for one of the staff.

#include "EventIds.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/ThingIcons.h"
#include "game/items/ItemWindows.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/notice/Notices.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/ItemUse.h"
#include "world/shop/Map.h"
#include "world/shop/Mapchip.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Shows the items in hand on one tab for each type, and begins the use of the one chosen. The tabs
// hold pointers into the table of items and only grow while the window is open: SetUp fills them
// and Follow adds what has come in since. Decide sorts by type and Use by kind of use, which leads
// either to a window for the staff or to UseInShop. That one sets up the shop floor and sends the
// player there.
class ItemList : public ListWindow {
    static constexpr int TABS = static_cast<int>(ItemData::ITEMTOP_STR.size());

    void SetUp() override { AddWhatCameIn(); }
    // What was taken off somebody meanwhile, too. What has been used up stays listed until the window closes.
    void AddWhatCameIn() {
        for (ItemData& item : AppData::GetInstance().tables.itemData_) {
            // The type serves as the index of the tab, so types from TABS upwards are left out, as
            // they would reach past the end of tabs_.
            if (item.haveNum_ < 1 || item.type_ >= TABS) continue;
            auto& tab = tabs_[item.type_];
            // This runs again and again through Follow, so an item already listed must be passed
            // over. Items are told apart by their address in the table. New ones go to the end,
            // which leaves the rows above in place under the cursor.
            if (std::ranges::find(tab, &item, &Ptr<ItemData>::Get) == tab.end()) tab.push_back(&item);
        }
    }
    bool Follow() override {
        AddWhatCameIn();
        return false;
    }
    const std::vector<Ptr<ItemData>>& Items() const { return tabs_[page_]; }
    Rows GetRows() const override { return {19, 77, 196, 16, 7}; }
    int Count() const override { return static_cast<int>(Items().size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }

    void Turn() override { TurnPages(TABS); }
    void Back() override { // what is new has been seen
        // Clears the mark on the whole table, including tabs that were not opened. Choosing an
        // item clears only its own mark.
        for (ItemData& item : AppData::GetInstance().tables.itemData_) item.new_ = false;
        Close();
    }

    void Decide(int row) override {
        ItemData& item = *Items()[row];
        item.new_ = false;
        // Tested before the number in hand, so these lead to their window even when none are left.
        // All other types are refused at 0.
        if (item.type_ == ItemData::TYPE_STRENGTHEN)
            Push(Make(TYPE_PUP)); // where it is loaded on the carts
        else if (item.haveNum_ < 1)
            Refuse(EventIds::EVENT_ITEM_NONE);
        else if (item.type_ == ItemData::TYPE_EQUIP)
            Push(MakeEquip(item));
        else
            Use(item);
    }
    // Everything for the shop floor brings its own refusal along, for when the current map has no
    // place for it. A kind of use that is not listed here does nothing, and the list stays open.
    void Use(ItemData& item) {
        switch (item.useType_) {
        case ItemData::USETYPE_SALE: return UseInShop(item, EventIds::EVENT_ITEMUSE_NOT_SALE);
        case ItemData::USETYPE_DISPLAY_UP:
        case ItemData::USETYPE_DISPLAY_MAX: return UseInShop(item, EventIds::EVENT_ITEMUSE_NOT1);
        case ItemData::USETYPE_BARKER_SPEED_UP: return UseInShop(item, EventIds::EVENT_ITEMUSE_NOT2);
        case ItemData::USETYPE_CHANGE_GROWTYPE: Push(MakeNewCareer(item)); break;
        case ItemData::USETYPE_REST_ALL:
            item.SubItem(); // here already: the rest cannot be called off
            Push(MakeStaffRest(item));
            break;
        case ItemData::USETYPE_STREN_SATISFACTION:
        case ItemData::USETYPE_STREN_RECOVER:
        case ItemData::USETYPE_STREN_AURA: Push(MakeStrengthen(item)); break;
        default: break;
        }
    }
    // The player then points at the thing that it is for.
    static void UseInShop(const ItemData& item, int refusal) {
        AppData& game = AppData::GetInstance();
        // Has to come before the search below, which reads the marks on the tiles to learn whether
        // this item fits anywhere.
        ItemUse::Update_buildable_itemUse(item);
        const auto hasPlace = [](const Mapchip& tile) { return (tile.flag_ & Mapchip::FLAG_BUILD_ABLE_ALL) != 0; };
        // One marked tile is enough. With none the player gets the refusal, and since no mode has
        // been changed yet, the list simply stays as it was.
        if (std::ranges::none_of(game.world.GetNowMap()->mapchip_, hasPlace)) {
            game.events.ExecEvent(refusal, LT(item.name_));
            return;
        }
        const bool isSale = item.useType_ == ItemData::USETYPE_SALE;
        // The mode and the item's id have to be in place before GoMainForm starts STATE_ITEMUSE,
        // which works with that id.
        ShelfData::ChangeTBMode(isSale ? ShelfData::TBMODE_SALE : ShelfData::TBMODE_ITEMUSE, nullptr);
        Screens::GetInstance().frmGame_->value1_ = item.id_; // for STATE_ITEMUSE
        if (isSale) game.events.ExecEventOnce(EventIds::EVENT_INIT_SALE);
        Screens::GetInstance().frmTown_->GoMainForm(UserData::GetInstance().camera.nowMapIndex_, GameForm::STATE_ITEMUSE);
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, "アイテムを使う");
        Draw_titleBarArrow2(g, 190, 35);
        WindowDrawing::DrawBox3(g, 12, 71, 222, 193);
        for (int tab = 0, x = 17; tab < TABS; ++tab, x += 67) {
            PaintPageTab(g, x, 50, tab, ItemData::ITEMTOP_STR[tab]);
            // Each type has one bit in what is asked for: tab 0 asks with 1, tab 1 with 2, tab 2
            // with 4.
            if (ItemData::IsExistNewMark(1 << tab)) Draw_newMark(g, x, 43);
        }
        WindowDrawing::DrawVerticalScroll(g, 226, 72, 5, 122, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // An empty tab has no item to explain, and reading one would go past the end of the list.
        if (select_ >= Count()) return;
        const ItemData& item = *Items()[select_];
        DrawLabel(g, item.type_ == ItemData::TYPE_STRENGTHEN ? "ﾀｯﾁでﾊﾟﾜｰｱｯﾌﾟへ" : item.explain_, 120, 205, SC_WINDOW_WHITE,
                  CENTERED, 224);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const ItemData& item = *Items()[row];
        const int color = item.haveNum_ > 0 ? SC_WINDOW_BLACK : SC_WINDOW_GRAY;
        DrawIconOf(g, 42, y, item);
        DrawLabel(g, item.name_, 60, y + 2, color, LEFT, 100);
        DrawLabel(g, LT("×<0>", item.haveNum_), 189, y + 2, color, RIGHT);
        if (item.new_) Draw_newMark(g, 16, y + 3);
    }

    // Pointers rather than copies, so a number that changes elsewhere shows in the rows at once.
    std::array<std::vector<Ptr<ItemData>>, TABS> tabs_;
};

} // namespace

MAKE_SCREEN(ItemList)

} // namespace lumistra
