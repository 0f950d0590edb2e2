// Three ways to run the company, through the windows of the menu. The careful player keeps a reserve and does a little of
// everything, the greedy one spends all there is, the lazy one only agrees to what comes up.

#include "app/FormBase.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/lists/ListWindow.h"
#include "game/map/TownForm.h"
#include "game/menu/MenuEntries.h"
#include "game/staff/StaffWindows.h"
#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/ExchangeSort.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Hiring.h"
#include "world/company/Training.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <tuple>

namespace lumistra::test {

namespace {

// What all shops earned or spent last month. December's report turns the page when it ends.
std::int64_t LastMonths(int record) {
    AppData& app = AppData::GetInstance();
    std::int64_t sum = 0;
    // Adding 11 instead of taking away 1 keeps the index from going negative: month 0 gives 11 %
    // 12 = 11, month 5 gives 16 % 12 = 4.
    const int month = (app.save.Int(GameSave::SAVEI_MONTH) + 11) % 12;
    const bool isReportOpen = UserData::GetInstance().report.monthReport_.state != MonthReport::MONTHREPORTSTATE_NONE;
    // Only December can lie in last year's page. While the report is still open its numbers stand
    // under this year, and reading the other page then would give figures a year old.
    const int year = month == GameConstants::DECEMBER && !isReportOpen ? Store::RECORD_LAST_YEAR : Store::RECORD_THIS_YEAR;
    for (const Ref<Map>& map : app.world.maps_) sum += map->store_->record_[year][month].at(record);
    return sum;
}

// More staff, and better ones, cost more from now on.
bool CanPayHigherWages(int more = 0) {
    // Expenses, with the planned addition, may reach half of the income. With an income of 1000
    // and expenses of 450, up to 50 more is accepted. If nothing is recorded yet, 0 <= 0 holds and
    // a call without an addition says yes.
    return 2 * (LastMonths(Store::RECORD_EXPENSE) + more) <= LastMonths(Store::RECORD_INCOME);
}

int PriceOf(const GoodsData& goods) {
    return goods.GetParam(ShelfData::PARAM_PRICE, nullptr);
}

bool IsRack(const Shelf& shelf) {
    return shelf.GetShelfData().IsDisplayShelfData();
}

// So many goods would come to light with a shop of this kind, while no shop sells them.
int CountMissed(const StoreFormData& form) {
    // A kind that is already there counts as 0, so in ChooseForm it falls behind each kind that
    // still has something to bring.
    if (ScriptedPlayer::HasShopOf(form)) return 0;
    return static_cast<int>(std::ranges::count_if(AppData::GetInstance().tables.goodsData_, [&](const GoodsData& goods) {
        return goods.state_ != GoodsData::STATE_FINDED && !goods.storeForm_.IsEmpty() && GoodsData::IsCanAppear(form, goods);
    }));
}

// The kind that is missed most, or else the dearest that can be paid, rather another one than those that are there.
Ptr<StoreFormData> ChooseForm(std::int64_t money) {
    Ptr<StoreFormData> best;
    const auto rank = [](const StoreFormData& form) {
        // Tuples compare from left to right: the number of missed goods decides, then a kind that
        // is not yet FINDED, and the cost only after that. A form that brings 3 goods for 100
        // beats one that brings 1 for 900.
        return std::tuple(CountMissed(form), form.state_ != StoreFormData::STATE_FINDED, form.openingCost_);
    };
    // Callers pass what remains after reserves, which can be negative. If no form can be paid, the
    // result stays null and the callers skip their plan. The strict comparison keeps the first of
    // equals.
    for (StoreFormData& form : AppData::GetInstance().tables.storeFormData_)
        if (form.state_ != StoreFormData::STATE_UNFINDED && form.openingCost_ <= money && (!best || rank(form) > rank(*best)))
            best = &form;
    return best;
}

Ref<Map> PoorestShop() {
    // The whole of this year's page is added up, unlike LastMonths, which takes a single month.
    const auto salesOf = [](const Ref<Map>& map) {
        int sales = 0;
        for (const Store::Month& month : map->store_->record_[Store::RECORD_THIS_YEAR]) sales += month[Store::RECORD_INCOME];
        return sales;
    };
    // There must be at least one shop, since the result of the search is dereferenced. Play
    // returns early when there is none. Of equal shops the first in the list is taken.
    return *std::ranges::min_element(AppData::GetInstance().world.maps_, {}, salesOf);
}

int FreeSlot(const Map& map) {
    // Slot 0 is passed over here, which leaves 0 free to mean that no slot is empty.
    for (int slot = 1; slot < Map::CLERK_SLOTS; ++slot)
        if (!map.clerkDatas_.at(slot)) return slot;
    return 0;
}
int StaffOf(const Ref<Map>& map) {
    // Slot 0 counts here too, although SpreadStaff does not move whoever stands there.
    return static_cast<int>(std::ranges::count_if(map->clerkDatas_, [](const Weak<GuestData>& clerk) { return !!clerk; }));
}

// Helpers go where fewer work, as far as the budget of that shop allows.
void SpreadStaff() {
    const auto& maps = AppData::GetInstance().world.maps_;
    // Each pass moves one helper from the fullest shop to the emptiest, and both are looked up
    // anew because the last move changed the counts. The limit of three passes for each shop
    // bounds the loop: 4 shops allow 12.
    for (std::size_t moves = 0; moves < 3 * maps.size(); ++moves) {
        const Ref<Map> few = *std::ranges::min_element(maps, {}, StaffOf), many = *std::ranges::max_element(maps, {}, StaffOf);
        int last = Map::CLERK_SLOTS - 1;
        Workplaces places;
        while (last > 0 && !places.At({many, last})) --last;
        const int free = FreeSlot(*few);
        // A difference of one is left alone, since moving a helper would only turn 4 and 3 into 3
        // and 4, and the next pass would turn it back. From 5 and 3 it makes 4 and 4. With a
        // single shop both are the same one and it ends here.
        if (StaffOf(many) < StaffOf(few) + 2 || last == 0 || free == 0) return;
        // The move is made first and judged afterwards, because the cost of the shop is taken from
        // the staff that stands in it.
        places.Exchange({many, last}, {few, free});
        if (Workplaces::CostOf(*few) <= few->GetStoreClerkCostMax()) continue;
        // Too expensive, so the helper goes back. The search ends as well, since the next pass
        // would pick the same shops and the same helper again.
        places.Exchange({few, free}, {many, last});
        return;
    }
}

bool IsManager(const Ref<GuestData>& clerk) {
    // An empty slot yields a null clerk, which counts as no manager, so callers can pass the
    // result of At directly.
    return clerk && clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER;
}

// Whom a shop has no budget for.
void SendSurplusToBreakRoom() {
    // Slots are emptied from the last one down, and only until the shop is within its budget.
    // Managers are passed over, so a shop can stay over budget if only they are left. The target
    // index is the size of the break room, one behind its last entry, and is read again for each
    // move.
    Workplaces places;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (int slot = Map::CLERK_SLOTS - 1; slot >= 0 && Workplaces::IsOverBudget(*map); --slot)
            if (const Ref<GuestData> clerk = places.At({map, slot}); clerk && !IsManager(clerk))
                places.Exchange({map, slot}, {nullptr, static_cast<int>(places.BreakRoom().size())});
}

// Only who works in no shop and is not away can stand for mayor, or stay in office.
bool MayStand(const Ref<GuestData>& clerk) {
    // A mayor in office need not be free to go, but like the others must be a manager without a
    // shop.
    const bool isMayor = UserData::GetInstance().staff.GetBelongId(*clerk) == Staff::BELONG_MAYOR;
    return IsManager(clerk) && !clerk->map_ && (isMayor || Workplaces::IsFreeToGo(*clerk));
}

void FreeManager() {
    // One candidate is enough, so nobody is moved if somebody may stand already. Otherwise the
    // first manager found outside slot 0 is released, and the return ends both loops.
    if (std::ranges::any_of(UserData::GetInstance().staff.clerkDataList_.Elements(), MayStand)) return;
    Workplaces places;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (int slot = Map::CLERK_SLOTS - 1; slot > 0; --slot)
            if (IsManager(places.At({map, slot}))) return places.Exchange({map, slot}, {nullptr, 0});
}

// Candidates are listed by level.
int CandidateRow() {
    const UserData& player = UserData::GetInstance();
    std::vector<Ref<GuestData>> managers;
    // The result is a row of the window, so the same people must be gathered as are listed there:
    // managers who are away take no row, while those who work in a shop do, though they may not
    // stand.
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_)
        if (IsManager(clerk) && player.staff.GetBelongId(*clerk) != Staff::BELONG_LEAVESTORE) managers.push_back(clerk);
    ExchangeSort(managers, [](const Ref<GuestData>& a, const Ref<GuestData>& b) { return a->lv_ > b->lv_; });
    return static_cast<int>(std::ranges::find_if(managers, MayStand) - managers.begin());
}

// Of the managers who may take over the shop that earns least: who works there, or nowhere, and is not away.
int NewOwnerRow() {
    const UserData& player = UserData::GetInstance();
    const Ref<Map> shop = PoorestShop();
    // Counts only the managers that the window lists. If the first is mayor, the second works in
    // another shop and the third is free, the mayor takes no row, the second is row 0 and the
    // result is 1.
    int row = 0;
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) {
        const int belongs = player.staff.GetBelongId(*clerk);
        if (!IsManager(clerk) || belongs == Staff::BELONG_MAYOR || belongs == Staff::BELONG_LEAVESTORE) continue;
        if ((!clerk->map_ || clerk->map_ == shop) && Workplaces::IsFreeToGo(*clerk)) return row;
        ++row;
    }
    // Nobody fits, so the first row is tried. Answer picks random rows on the frames that follow.
    return 0;
}

// Turns to the first applicant whose wage can be paid.
bool FindPayable(SubForm& card) {
    const auto& applicants = dynamic_cast<const Candidates&>(card).applicants_;
    // The wage is added to last month's expenses, so the same half of income limits it as in
    // CanPayHigherWages.
    const auto isPayable = [](const Ref<GuestData>& applicant) { return CanPayHigherWages(applicant->GetSallary()); };
    const auto found = std::ranges::find_if(applicants, isPayable);
    // The page stays as it was, and Answer drops the wish for staff.
    if (found == applicants.end()) return false;
    card.page_ = static_cast<int>(found - applicants.begin());
    return true;
}

} // namespace

// --- Windows

// False: back. Otherwise the window is decided as it stands.
bool ScriptedPlayer::Answer(SubForm& window) {
    // On a way through the menu each window decides once. One that comes again and again asks for what cannot be.
    constexpr int ENOUGH = 20, LEAVE = 2, LET_PASS = 1, GIVE_UP = 1;
    // On a way through the menu a window is done when it opens a second time, or after more than
    // 20 frames on top. Elsewhere only its openings count, and more than 20 are needed.
    const bool isDone = isInMenu_ ? opened_[window.type_] > 1 || framesOnTop_ > ENOUGH : opened_[window.type_] > ENOUGH;
    // Most rows are worked out on the first frame only, so that later frames do not undo a choice.
    // A missing label is treated like an empty one: there is no way back.
    const bool isFirst = framesOnTop_ == 0, hasWayBack = !window.GetRightSoftLabel().value_or("").empty();
    switch (window.type_) {
    case SubForm::TYPE_DIALOG:
    case SubForm::TYPE_STORE_CLOSURE:
        window.select_ = 0;                                                     // yes
        // Once the choice of a contest clerk has opened more than 20 times, the question is agreed
        // to even when done, because going back would lead to that choice again.
        return !isDone || opened_[SubForm::TYPE_CONTEST_SELECT_CLERK] > ENOUGH; // nobody can take part this year
    case SubForm::TYPE_MAPCREATE_SHOP:
        if (form_) window.select_ = form_->id_;
        return framesOnTop_ < ENOUGH;
    case SubForm::TYPE_EVENT_MANAGE_SURVIVAL:
        // Each shop is compared with the money on its own, and one that is down and cannot be
        // rebuilt is enough to give up.
        for (const Ref<Store>& shop : udat.town.storeList_)
            if (shop->battle_.stamina == 0 && !app.save.ChPayMoney(udat.battle.GetStoreReBuildCost(*shop)))
                window.select_ = GIVE_UP;
        return true;
    case SubForm::TYPE_COIN_CONFIRM:
    case SubForm::TYPE_EVENT_GETCHANCE_RECHALLENGE: window.select_ = isDone; return true; // yes, if there are coins
    case SubForm::TYPE_CLERK_PUP_EFF_STARTINFO:
    case SubForm::TYPE_CLERK_EMPLOY: window.select_ = 0; return !isDone;
    case SubForm::TYPE_CLERK_EMPLOY3_RIVALMANAGER:
        if (udat.purse.researchPoint_[Purse::RP_COIN] <
            Hiring::GetEmployCoinNum(*dynamic_cast<Candidates&>(window).applicants_.front()))
            window.select_ = LEAVE;
        return true;
    case SubForm::TYPE_CLERK_EMPLOY3:
        // Only the careful player, whose thrift is 10, looks at wages. If nobody can be paid,
        // wantsStaff_ becomes false, and with it the list of applicants is left too.
        if (isFirst && thrift_ > 1) wantsStaff_ = wantsStaff_ && FindPayable(window);
        return wantsStaff_ && !isDone;
    case SubForm::TYPE_CLERK_EMPLOY3_LIST: return wantsStaff_ && !isDone;
    case SubForm::TYPE_CLERK_MANAGE_NEWOPEN:
    // The staff is moved directly and not through the window, which is therefore left at once.
    case SubForm::TYPE_CLERK_MANAGE2: SendSurplusToBreakRoom(); return false;
    case SubForm::TYPE_MAYOR_CANDIDACY:
        // Has to come before the selection window, whose row is that of the first manager who may
        // stand.
        if (isFirst) FreeManager();
        if (isDone) window.select_ = LET_PASS;
        return true;
    case SubForm::TYPE_MAYOR_CANDIDACY_SELECT:
        if (isFirst) window.select_ = CandidateRow();
        return true;
    // From here on the hiring windows are answered with back, until Play sets the wish again.
    case SubForm::TYPE_EVENT_GET_OBJECT: wantsStaff_ = false; return true;
    case SubForm::TYPE_GUEST_ADVERTISE: return !isDone && CanAdvertise();
    case SubForm::TYPE_RESEARCH_GOODS_SHOP:
    case SubForm::TYPE_RESEARCH_GOODS_GOODS:
        if (isFirst) window.select_ = ResearchRow(window);
        return !isDone;
    case SubForm::TYPE_RESEARCH_GOODS_CHARA:
        if (isFirst) window.select_ = FittestManager();
        return !isDone;
    case SubForm::TYPE_RESEARCH_GOODS_ITEM:
        // ChooseBoosts presses the button of the window itself, so a second call would choose on
        // top of the first.
        if (isFirst && !isDone) ChooseBoosts(window);
        return !isDone;
    case SubForm::TYPE_CONTEST_TOP:
        if (isFirst) window.select_ = Random(2);
        return opened_[SubForm::TYPE_CONTEST_SELECT_CLERK] <= ENOUGH;
    case SubForm::TYPE_CONTEST_SELECT_SHOP:
    case SubForm::TYPE_CONTEST_SELECT_GOODS:
        if (isFirst) window.select_ = ContestRow(window);
        return true;
    case SubForm::TYPE_CONTEST_SELECT_CLERK: // who is not away, if anybody
        // A new row is drawn on each frame, so a clerk who cannot go is followed by another. The
        // training window below draws once and then keeps its row.
        return !isDone && Pick(window, udat.staff.clerkDataList_.Size());
    case SubForm::TYPE_CLERK_PUP_CHARA: return !isDone && Pick(window, isFirst ? udat.staff.clerkDataList_.Size() : 0);
    case SubForm::TYPE_STORE_CLOSURE_CLERK:
        // If the computed row was not accepted, the window is still there on the next frame and
        // random rows are tried until it is done.
        window.select_ = isFirst ? NewOwnerRow() : Random(udat.staff.clerkDataList_.Size());
        return !isDone;
    case SubForm::TYPE_MAYOR_PETITION:
        if (isFirst) window.select_ = PetitionRow();
        return !isDone;
    case SubForm::TYPE_CLERK_PUP_ITEM:
        if (isFirst && !isDone) LoadCarts(window);
        return !isDone && framesOnTop_ < ENOUGH;
    case SubForm::TYPE_BUILD: return isBuilding_;
    case SubForm::TYPE_SHELF_INFO_GOODSCHANGE_BUILD:
    // The build windows are only agreed to while isBuilding_ is set. At other times the answer is
    // back.
    case SubForm::TYPE_MATERIAL_SELECT_BUILD: window.select_ = contents_; return isBuilding_;
    case SubForm::TYPE_SHOP_ITEM: window.select_ = ItemData::TYPE_STRENGTHEN; return !isDone;
    case SubForm::TYPE_SHOP_ITEM2:
        // This must happen once. A second call would skip what is already in the basket without
        // counting its price, and spend the full allowance again on the rest.
        if (framesOnTop_ == 1) FillBasket();
        return !isDone;
    // A window without a way back goes on being decided after it is done, up to 20 openings, since
    // back would not close it.
    default: return !isDone || (!hasWayBack && opened_[window.type_] <= ENOUGH);
    }
}

// Who is listed first is invited.
bool ScriptedPlayer::CanAdvertise() const {
    const auto isOffered = [](const Ref<GuestData>& guest) { return guest->state_ == GuestData::STATE_UNFINDED_ADVERTISE; };
    const auto first = std::ranges::find_if(app.tables.guestData_, isOffered);
    // The test for the end comes before the guest is read. Money for thrift_ times the fee is
    // asked for: at a fee of 500 the careful player needs 5000, the greedy one 500. Widening first
    // keeps the product out of int.
    return first != app.tables.guestData_.end() && app.save.ChPayMoney(std::int64_t{thrift_} * (*first)->advertiseCost_);
}

bool ScriptedPlayer::Pick(SubForm& window, int count) {
    // With a count of 0 the row stays as it is. The result is true in both cases, so that Answer
    // can join the call to its condition.
    if (count > 0) window.select_ = Random(count);
    return true;
}

// What brings buildings, festivals and techniques comes first.
int ScriptedPlayer::PetitionRow() {
    std::vector<int> worth;
    for (const PolicyData& policy : app.tables.policyData_) {
        // Policies that are not listed get no entry, so that an index into worth is a row of the
        // window.
        if (!policy.ChMayorRoomPolicyListUp()) continue;
        const bool isSpecial = policy.type_ == PolicyData::TYPE_ATTENTION_ADD || policy.type_ == PolicyData::TYPE_FESTIVAL ||
                               policy.type_ == PolicyData::TYPE_EXTENSION_TECHNOLOGY;
        // Busy or too expensive ones get 0, ordinary ones 1 to 3 and special ones 3 to 5. An
        // ordinary policy can thus draw level with a special one at 3, and then the upper row
        // wins.
        worth.push_back(policy.IsBusy() || !policy.CanPay() ? 0 : 1 + Random(3) + 2 * isSpecial);
    }
    return worth.empty() ? 0 : static_cast<int>(std::ranges::max_element(worth) - worth.begin());
}

// As many carts as thrift allows, with some items in each. Who spends all there is, and can pay for all carts, keeps the items
// for the last one, where they count most. Below the items stand "next cart" and "begin".
void ScriptedPlayer::LoadCarts(SubForm& window) {
    constexpr int IN_CART = 4;
    std::vector<Ptr<const ItemData>> listed;
    // Rows are numbered once, before loading begins, and keep their numbers. That is why the stock
    // is tested again for each pick below.
    for (const ItemData& item : app.tables.itemData_)
        if (item.type_ == ItemData::TYPE_STRENGTHEN && item.haveNum_ > 0) listed.push_back(&item);
    // With 5 items the rows are 0 to 4, "next cart" is 5 and "begin" is 6.
    const int nextCart = static_cast<int>(std::ssize(listed)), begin = nextCart + 1;
    int carts = 0;
    for (std::int64_t cost = 0; carts < Training::CARTS; ++carts) {
        // The cost adds up over the carts. If the first two came to 400 together, the careful
        // player would take the second only with 4000 in hand, the greedy one with 400.
        cost += ItemData::PUP_CART_COST[carts];
        if (thrift_ * cost > app.save.Long(GameSave::SAVEL_MONEY)) break;
    }
    for (int cart = 0; cart < carts; ++cart) {
        // Holds for all carts but the last, which then gets up to four items while the ones before
        // get a single one.
        const bool isOnTheWay = thrift_ == 1 && carts == Training::CARTS && cart < carts - 1;
        const int load = isOnTheWay ? 1 : IN_CART;
        for (int i = 0; i < load; ++i) {
            std::vector<int> fitting;
            for (int row = 0; row < nextCart; ++row) {
                const ItemData& item = *listed[row];
                if (item.haveNum_ > 0 && Training::Admits(cart, item.clerkPupType_)) fitting.push_back(row);
            }
            // Nothing in stock fits this cart, so the training starts with what is loaded. As this
            // comes before "next cart" is pressed, no empty cart is added.
            if (fitting.empty()) return Choose(window, begin);
            if (cart > 0 && i == 0) Choose(window, nextCart);
            Choose(window, fitting[Random(static_cast<int>(fitting.size()))]);
        }
    }
    // Reached when all carts are loaded, and also when not even the first could be paid and the
    // loop did not run.
    Choose(window, begin);
}

void ScriptedPlayer::Visit(int entry) {
    const MenuEntries::Entry& menu = MenuEntries::Get(entry);
    // isBusy is optional and is tested before it is called. An entry that is closed or busy is
    // passed over without any notice to the caller.
    if (!menu.IsOpen() || (menu.isBusy && menu.isBusy())) return;
    Visit(SubForm::Make(menu.screen));
}

void ScriptedPlayer::Visit(const Ref<SubForm>& window) {
    // If the game does not come to rest, the visit is dropped. The counts are cleared for each
    // visit, because Answer lets a window decide only on its first opening, and isInMenu_ must be
    // set before the window is pushed.
    if (!Until([&] { return IsAtRest(); })) return;
    opened_.clear();
    isInMenu_ = true;
    Screens::Push(window);
    // The result is not used, since the flag has to be reset whether or not the game came to rest.
    Until([&] { return IsAtRest(); });
    isInMenu_ = false;
}

// --- Decisions of a month

namespace {

struct Pace {
    int racks, racksAMonth, staff; // for each shop
};
// The steady pace adds one rack a month to each shop up to 12 and hires while there are fewer than
// five people for each shop, so below 15 with three shops.
constexpr Pace STEADY = {12, 1, 5}, BOLD = {24, 3, 8}, GREEDY = {24, 6, 10};

int RacksOf(const Map& map) {
    return static_cast<int>(
        std::ranges::count_if(map.shelfList_.Elements(), [](const Ref<Shelf>& shelf) { return IsRack(*shelf); }));
}

// In autumn, when the newest one has had three years to find its guests.
bool TriesAnotherShop() {
    constexpr int YEAR = 12, NOVEMBER = 10, PAUSE = 35;
    const int month = GameClock::GetNowMonthNum();
    // Months are counted through from the start, so this holds for 10, 22, 34, 46 and so on. In
    // month 46 a shop opened in month 11 is just old enough with 35, while one opened in month 12
    // puts it off to month 58.
    return month % YEAR == NOVEMBER && std::ranges::all_of(AppData::GetInstance().world.maps_, [&](const Ref<Map>& map) {
               return month - map->store_->figures_.openedMonth >= PAUSE;
           });
}

} // namespace

void ScriptedPlayer::Play(Style style) {
    // The lazy style plans nothing here. The code below also needs a shop, for example to look for
    // the poorest one.
    if (app.world.maps_.empty() || style == Style::Lazy) return;
    constexpr int MONTHS_KEPT = 3, KEPT = 10'000, RICH = 8, RACK = 2000, SEARCH = 10'000;
    const bool isCareful = style == Style::Careful;
    const auto money = [&] { return app.save.Long(GameSave::SAVEL_MONEY); };
    // With expenses of 5000 last month the careful player keeps 3 * 5000 + 10000 = 25000, and
    // turns bold above 200000. The greedy one keeps nothing.
    const std::int64_t reserve = isCareful ? MONTHS_KEPT * LastMonths(Store::RECORD_EXPENSE) + KEPT : 0;
    isBold_ = !isCareful || money() > RICH * reserve;
    const Pace& pace = !isCareful ? GREEDY : isBold_ ? BOLD : STEADY;
    thrift_ = isCareful ? 10 : 1;
    wantsStaff_ = false;
    // The order matters: GuessRecipe judges prices by Allowance, which reads isBold_, and
    // ChooseSubject starts from the recipe if there is one.
    recipe_ = GuessRecipe();
    subject_ = ChooseSubject();
    SpreadStaff();

    // A copy, because the list of shops can change while racks are built. For the same reason
    // IsOpen is asked before each rack and again after the last.
    const std::vector<Ref<Map>> open = app.world.maps_;
    for (const Ref<Map>& map : open) {
        // With 22 racks at the bold pace this is min(3, 24 - 22) = 2. A shop that has more than
        // its pace asks for gives a negative number, and the loop does not run.
        const int wanted = std::min(pace.racksAMonth, pace.racks - RacksOf(*map));
        for (int i = 0; i < wanted && IsOpen(*map) && money() > reserve + RACK; ++i) BuildRack(*map);
        if (!IsOpen(*map)) continue;
        ShowBestGoods(*map);
        if (isCareful) SetAdmission(*map);
    }
    if (app.world.maps_.empty()) return;
    if (isCareful) PlanMenu();
    if (isCareful) Visit(MenuEntries::MENU_MANAGE_GUIDELINE);
    const int shops = static_cast<int>(app.world.maps_.size());
    constexpr int FIRST_YEAR = 12, QUARTER = 4;
    // A careful player with a single shop goes shopping only every fourth month after the first
    // year: 12, 16, 20 and so on.
    const bool saves = isCareful && shops == 1 && GameClock::GetNowMonthNum() >= FIRST_YEAR; // for the second one
    if (money() > reserve && (!saves || GameClock::GetNowMonthNum() % QUARTER == 0)) GoShopping(style);
    // Set just before the search, because Answer refuses the hiring windows without it. Only the
    // careful player asks whether higher wages can be paid.
    wantsStaff_ = udat.staff.clerkDataList_.Size() < pace.staff * shops && (!isCareful || CanPayHigherWages());
    if (wantsStaff_ && money() > reserve + (isCareful ? SEARCH : 0)) Visit(MenuEntries::MENU_CLERK_SEARCH);
    // Works out the amount at each call, so the second use sees what the first has spent. With
    // 50000 in hand and a reserve of 30000 the careful player gives 10000.
    const auto luxury = [&] { return isCareful ? (money() - reserve) / 2 : money(); };
    if (isBold_) InviteAttraction(luxury());
    OpenLock(luxury());
    if (shops == GameConstants::MAP_MAX && TriesAnotherShop()) MakeRoom(money() - 2 * reserve);
    // The size is read again, since MakeRoom may have handed a shop over. The site is looked for
    // with what the opening leaves, as both have to be paid.
    if (app.world.maps_.size() < GameConstants::MAP_MAX)
        if (const Ptr<StoreFormData> form = ChooseForm(money() - 2 * reserve))
            if (const Ptr<const MapchipTown> site = FindSite(money() - 2 * reserve - form->openingCost_)) OpenShop(form, *site);
}

// The shop that earns least is handed over when one that brings new goods, or a much larger one, can follow it.
void ScriptedPlayer::MakeRoom(std::int64_t money) {
    const Ptr<const StoreFormData> form = ChooseForm(money);
    const Ptr<const MapchipTown> site = form ? FindSite(money - form->openingCost_) : nullptr;
    // A payable kind and site must be found before anything is given up, or a shop would go
    // without one to follow it.
    if (!site || !Plots::IsNumManagerOpenStore()) return;
    const Ref<Map> poorest = PoorestShop();
    const MapchipTown& place = poorest->store_->GetMapchipTown();
    constexpr int FEW = 2, LARGER = 2;
    // More than two missed goods are needed, so at least three, or a map index at least two above
    // that of the present place.
    if (CountMissed(*form) > FEW || StoreFormData::GetMapFileIndex(*site) >= StoreFormData::GetMapFileIndex(place) + LARGER)
        HandOver(poorest);
}

// Boosts and what they are for, advertising, and favours of the mayor.
void ScriptedPlayer::GoShopping(Style style) {
    constexpr int QUARTER = 4, OFTEN = 3, AS_OFTEN_AS_CAN_BE = 12;
    // Shopping comes first, because research and training draw on the boosts that are held.
    Visit(MenuEntries::MENU_SHOP_ITEM);
    Visit(MenuEntries::MENU_MANAGE_RESEARCH);
    Visit(MenuEntries::MENU_MANAGE_ADVERTISE);
    // The last case turns a comparison into a number: one training in months 3, 7, 11 and so on,
    // otherwise none.
    const int trainings = style == Style::Greedy ? AS_OFTEN_AS_CAN_BE
                          : !CanPayHigherWages() ? 0
                          : isBold_              ? OFTEN
                                                 : GameClock::GetNowMonthNum() % QUARTER == QUARTER - 1;
    // Each training is a visit of its own, since a window decides only once in each.
    for (int i = 0; i < trainings; ++i) Visit(MenuEntries::MENU_CLERK_POWERUP);
    Visit(MenuEntries::MENU_SHOP_DEMAND);
}

std::vector<GoodsData*> ScriptedPlayer::GoodsFor(const StoreFormData& form, const ShelfData& type) {
    std::vector<GoodsData*> fitting;
    // The pointers lead into the table itself, so they own nothing, and ChangeGoods can be given
    // the entry that ShowBestGoods picks.
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_)
        if (goods.state_ == GoodsData::STATE_FINDED && goods.setGoodsType_ == type.setGoodsType_ &&
            GoodsData::IsCanAppear(form, type, goods))
            fitting.push_back(&goods);
    return fitting;
}

GoodsData* ScriptedPlayer::BestInStock(const std::vector<GoodsData*>& goods) {
    GoodsData* best = nullptr;
    for (GoodsData* const one : goods)
        if (one->haveNum_ > 0 && (!best || PriceOf(*one) > PriceOf(*best))) best = one;
    return best;
}

void ScriptedPlayer::ShowBestGoods(Map& map) {
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        if (!IsRack(*shelf)) continue;
        GoodsData* const best = BestInStock(GoodsFor(map.store_->GetStoreFormData(), shelf->GetShelfData()));
        const Ptr<const GoodsData> now = shelf->GetGoodsData();
        // An empty rack takes whatever is in stock, a filled one only something dearer, so goods
        // of the same price are not swapped. Stock is looked up anew for each rack.
        if (best && (!now || PriceOf(*best) > PriceOf(*now))) shelf->ChangeGoods(*best, map);
    }
}

} // namespace lumistra::test
