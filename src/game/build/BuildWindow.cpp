/*
 * Sorts what a shop can build into tabs and turns the chosen cell into the state that placing
 * works with. SetUp finds the shop and fills tabs_, Step reads the keys and passes the selected
 * cell to Choose, which treats tools, locked objects and free ones differently. The choice travels
 * in static fields of ShelfData, set before the shop floor or a further list opens. When SetUp
 * hands over to the shop floor or closes, tabs_ stays empty and Step reads no keys. Turning a tab
 * also resets select_ and scrollValue_, as both refer to the shown tab.
 */
#include "game/build/BuildWindow.h"

#include "EventIds.h"
#include "game/build/BuildWindows.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "game/map/TownForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchEvent.h"
#include "world/AppData.h"
#include "world/ExchangeSort.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

// Cells hold the id_ of an object and it is used as an index here, so the two have to agree. Tools
// and EMPTY are no valid entries.
ShelfData& BuildWindow::ObjectOf(int entry) {
    return AppData::GetInstance().tables.shelfData_[entry];
}
bool BuildWindow::IsLocked(const ShelfData& object) {
    return object.state_ == ShelfData::STATE_FINDED_KEY;
}
// Only kinds with this flag are counted; for all others haveNum_ says nothing about whether they
// can be built.
bool BuildWindow::HasNoneLeft(const ShelfData& object) {
    return object.Check(ShelfData::FLAG_SHELF_NUMBER) && object.haveNum_ == 0;
}

// --- What there is to build

// What only some kinds of shops have comes first; what is still locked comes last.
BuildWindow::Tabs BuildWindow::GetTabs(Ptr<const StoreFormData> shopForm) {
    // Without a shopForm nothing is offered, and the tabs hold just the tools and empty cells.
    const auto isOffered = [&](const ShelfData& object) {
        return object.state_ != ShelfData::STATE_UNFINDED && shopForm && object.IsCanAppear(*shopForm);
    };
    Tabs tabs;
    // Two passes, first the objects bound to certain shops, then those with an empty list. After
    // the sort below, this order can matter only between equal values of dispOlderNo_.
    for (const bool isForAll : {false, true})
        for (const ShelfData& object : AppData::GetInstance().tables.shelfData_)
            if (object.belongStoreFormData_.IsEmpty() == isForAll && isOffered(object))
                tabs.at(object.category_).push_back(object.id_);

    for (std::vector<int>& cells : tabs) {
        ExchangeSort(cells, [](int a, int b) { return ObjectOf(a).dispOlderNo_ < ObjectOf(b).dispOlderNo_; });
        // Stable, so that the free and the locked objects each keep the order of the sort.
        std::ranges::stable_partition(cells, [](int object) { return !IsLocked(ObjectOf(object)); });
    }
    // The tools follow the first object.
    tabs[0].insert(tabs[0].begin() + (tabs[0].empty() ? 0 : 1), {ShelfData::TENANTID_DESTRUCT, ShelfData::TENANTID_MOVE});
    // Filled up with EMPTY to whole rows and at least six cells: 7 cells become 8, while 3 would
    // become 4 and are raised to 6. ReadKeys relies on it, since a left cell then has a right
    // neighbour.
    for (std::vector<int>& cells : tabs) {
        const std::size_t wholeRows = (cells.size() + COLUMNS - 1) / COLUMNS * COLUMNS;
        cells.resize(std::max<std::size_t>(wholeRows, COLUMNS * ROWS), EMPTY);
    }
    return tabs;
}

const Ref<Map>& BuildWindow::Shop() const {
    return AppData::GetInstance().world.GetMap(shopIndex_);
}

void BuildWindow::SetUp() {
    Load_resComBuild();
    UserData& player = UserData::GetInstance();
    shopIndex_ = player.camera.nowMapIndex_;
    // The shop may be missing; then the window closes before anything reads its store.
    if (!Shop()) return Close();
    if (player.camera.isTownField_) { // the shop floor opens a window of its own
        player.camera.cnt_mapChange_ = Camera::MAPCHANGE_TIME;
        return Screens::GetInstance().frmTown_->GoMainForm(shopIndex_, GameForm::STATE_BUILD_STARTWINDOW);
    }
    // From here on no tab is empty, which Step uses to tell a window in use from one that was left
    // during SetUp.
    tabs_ = GetTabs(&Shop()->store_->GetStoreFormData());
    if (chosen_ != EMPTY) FindChosen();
}

// Opens the tab that holds the earlier choice and scrolls to its row; cell 7 lies in row 7 / 2 =
// 3. If the shop does not offer it, the selection stays as it was.
void BuildWindow::FindChosen() {
    for (std::size_t tab = 0; tab < tabs_.size(); ++tab) {
        const auto cell = std::ranges::find(tabs_[tab], chosen_);
        if (cell == tabs_[tab].end()) continue;
        page_ = static_cast<int>(tab);
        select_ = static_cast<int>(cell - tabs_[tab].begin());
        return KeepVisible(select_ / COLUMNS, ROWS);
    }
}

int BuildWindow::Selected() const {
    // A selection outside the tab counts as an empty cell, so callers need no check of their own.
    return select_ >= 0 && select_ < static_cast<int>(Cells().size()) ? Cells()[select_] : EMPTY;
}

// --- Keys and touches

void BuildWindow::Step() {
    constexpr int OPENED = 3; // steps until it takes keys
    hop_ = std::max(hop_ - 1, 0);
    if (tabs_[0].empty()) return; // on the way to the shop floor
    if (frame_ >= OPENED) ReadKeys();

    // Read after the keys, so that a decision in the same step goes to the cell just reached.
    const int entry = Selected();
    SetSoftLabel(GameConstants::softLabels_[IsObject(entry) ? GameConstants::SOFT_INFO : GameConstants::SOFT_NONE],
                 GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    if (entry != EMPTY && IsDecided()) {
        Choose(entry);
    } else if (IsBack()) {
        // Leaving with the back key marks everything as seen, in all tabs. Choosing an object
        // clears only its own mark.
        for (ShelfData& object : AppData::GetInstance().tables.shelfData_) object.new_ = false;
        Close();
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_INFO) && !IsLocked(ObjectOf(entry))) { // only shown for objects
        Push(MakeShelfCard(Shop(), ObjectOf(entry)));
    }
}

// Left and right lead over the edge into the next tab.
void BuildWindow::ReadKeys() {
    const int count = static_cast<int>(Cells().size());
    MoveUpAndDown(count, COLUMNS);
    // Taken after the move up or down and before left or right changes the column.
    const bool isRight = select_ % COLUMNS == COLUMNS - 1;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        if (isRight) {
            --select_;
        } else {
            TurnTab(-1);
            // Comes in at the right edge of the top row: left from cell 4 leads to cell 1 of the
            // tab before. This has to follow TurnTab, which sets select_ to 0.
            select_ = COLUMNS - 1;
        }
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        if (isRight)
            TurnTab(1);
        else
            ++select_;
    }
    KeepVisible(select_ / COLUMNS, ROWS);
}

void BuildWindow::TurnTab(int step) {
    // Adding TABS keeps the remainder from being negative: from tab 0 a step of -1 gives (0 - 1 +
    // 5) % 5 = 4. Steps of more than one come from clicks on a tab.
    page_ = (page_ + step + TABS) % TABS;
    select_ = scrollValue_ = 0;
}

// The arrows beside the tab and the tabs themselves turn when they are clicked. All else is left to the view, which also presses
// the key of an arrow that is held.
bool BuildWindow::OnTouchEvent(TouchEvent& e) {
    constexpr float SPEED = 10;
    const int id = e.component->id, value = e.component->value;
    int step = 0;
    if (id == GameView::ID_ARROW) {
        // Other events of an arrow go on to the view, which needs them to press the key.
        if (e.type != TouchEvent::TYPE_CLICK) return true;
        const bool isLeft = value == Canvas::KEYID_LEFT;
        step = isLeft ? -1 : 1;
        const Ptr<TouchEffect> flight = view_->AddEffect(TouchEffect::ID_BUTTON, e.component->paintX, e.component->paintY,
                                                         isLeft ? GameView::TEX_LEFT_ARW_L : GameView::TEX_RIGHT_ARW_L, nullptr);
        if (flight) flight->vx_ = static_cast<float>(step) * SPEED;
    } else if (id == GameView::ID_DLGSEL && GameView::KindOf(value) == GameView::VALUE_BUILDCATEGORY) {
        if (e.type != TouchEvent::TYPE_CLICK) return false;
        // The distance to the clicked tab: from tab 1 to tab 4 it is 3. For the tab already shown
        // it is 0, and the selection stays.
        step = GameView::NumberOf(value) - page_;
    } else {
        return true;
    }
    if (step != 0) TurnTab(step);
    return false;
}

int BuildWindow::GetTouchValue(int type, int index) {
    return GameView::KindOf(type) == GameView::VALUE_BUILDWINDOW_MAPINDEX ? shopIndex_ : SubForm::GetTouchValue(type, index);
}
void BuildWindow::SetTouchValue(int type, int value) {
    if (GameView::KindOf(type) != GameView::VALUE_BUILDWINDOW_MAPINDEX) return SubForm::SetTouchValue(type, value);
    // The value has to name an existing shop, since its store is read below. The camera moves
    // along, so that the map in view and the list belong to the same shop. The tab stays, but its
    // cells may be others, so the selection starts again at the top.
    shopIndex_ = value;
    UserData& player = UserData::GetInstance();
    player.camera.ChangeMap(player.camera.isTownField_, value);
    tabs_ = GetTabs(&Shop()->store_->GetStoreFormData());
    select_ = scrollValue_ = 0;
    hop_ = HOP_TIME;
}

// --- Choosing

std::int64_t BuildWindow::PriceOf(int entry) {
    if (entry == ShelfData::TENANTID_MOVE) return ShelfData::COST_MOVE;
    if (!IsObject(entry)) return ShelfData::COST_DESTRUCT;
    const ShelfData& object = ObjectOf(entry);
    return IsLocked(object) ? object.unlockCost_ : object.buildCost_;
}

void BuildWindow::Choose(int entry) {
    GameSave& save = AppData::GetInstance().save;
    // Also for a locked object, which is of no use to who could not build it afterwards.
    const std::int64_t price = IsObject(entry) ? ObjectOf(entry).buildCost_ : PriceOf(entry);
    // A price of 0 skips the question about money.
    if (price > 0 && !save.ChPayMoney(price)) return Refuse(EventIds::EVENT_NONE_MONEY);
    if (entry == ShelfData::TENANTID_DESTRUCT) return StartTool(entry, ShelfData::TBMODE_D_TENANT);
    if (entry == ShelfData::TENANTID_MOVE) return StartTool(entry, ShelfData::TBMODE_M_TENANT1);

    ShelfData& object = ObjectOf(entry);
    if (IsLocked(object)) {
        // The two costs are tested one after the other, not as a sum. With a build cost of 500 and
        // an unlock cost of 300, a player with 400 is already refused above.
        if (!save.ChPayMoney(object.unlockCost_)) return Refuse(EventIds::EVENT_NONE_MONEY);
        Push(MakeUnlockObject(Shop(), object));
        return;
    }
    // Comes after the lock, so a locked object can be unlocked whatever its stock.
    if (HasNoneLeft(object)) {
        AppData::GetInstance().events.ExecEvent(EventIds::EVENT_NOTSELECT_SHELF_NOTHAVE, object.name_);
        return;
    }
    ChooseObject(object);
}

// A tool has no object, hence the nullptr; its negative entry takes the place of an object's id in
// buildGameDataIndex.
void BuildWindow::StartTool(int entry, int mode) {
    ShelfData::ChangeTBMode(mode, nullptr);
    ShelfData::buildGameDataIndex = entry;
    // Takes no arguments, so the mode and the index have to be set before it.
    Placing::Update_buildable();
    GoAndPlace();
}

void BuildWindow::GoAndPlace() const {
    Screens::GetInstance().frmTown_->GoMainForm(shopIndex_, GameForm::STATE_BUILD);
}

// Shelves ask for their goods first, stores for their material.
void BuildWindow::ChooseObject(ShelfData& object) {
    AppData& game = AppData::GetInstance();
    object.new_ = false;
    ShelfData::buildGameDataIndex = object.id_;
    ShelfData::buildMapchipDirect = 0;
    const bool isRoad = object.setType_ == ShelfData::SETTYPE_ROAD;
    ShelfData::ChangeTBMode(isRoad ? ShelfData::TBMODE_B_ROAD1 : ShelfData::TBMODE_B_TENANT, &object);
    ShelfData::SetHelpMsgForce(object.explain_);
    Placing::Update_buildable();
    if (object.IsDisplayShelfData()) {
        Push(MakeGoodsForNewShelf(Shop(), object));
        return;
    }
    if (!object.Check(ShelfData::FLAG_WAREHOUSE_SHELF)) return GoAndPlace();
    // Asked before the event runs, as running it may change the answer.
    const bool isFirst = !game.events.CheckAlreadyEvent(EventIds::EVENT_INIT_BUILD_WAREHOUSE);
    game.events.ExecEvent(isFirst ? EventIds::EVENT_INIT_BUILD_WAREHOUSE : EventIds::EVENT_SELECT_MATERIAL);
    Push(MakeMaterialList(Shop()));
}

Ref<SubForm> MakeBuildWindow(int chosen) {
    return New<BuildWindow>(chosen);
}

MAKE_SCREEN(BuildWindow)

} // namespace lumistra
