/*
 * Watches a running game for breaches of its rules and collects them as texts. One part compares
 * the game with what it was at the previous call: people and their bills, books, stocks,
 * treasures, attractions and petitions. The other part looks at the present state alone or counts
 * hours, and then hands over all texts and empties the list. The first part must have run before
 * the second, which reads the people it has noted. A new month or another save drops most of what
 * is remembered, so that nothing is compared across it.
 */
#include "tests/game/GameLaws.h"

#include "engine/DebugLog.h"
#include "tests/game/ScriptedPlayer.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <utility>

namespace lumistra::test {

namespace {

AppData& Game() {
    return AppData::GetInstance();
}
UserData& Player() {
    return UserData::GetInstance();
}
int Month() {
    return Game().save.Int(GameSave::SAVEI_MONTH);
}

} // namespace

// The same text is kept once until the list is handed over, however often the rule is broken.
void GameLaws::Expect(bool isSound, const std::string& text) {
    if (!isSound && std::ranges::count(faults_, text) == 0) faults_.push_back(text);
}

// Empty lists have nothing to compare, so the next call only takes notes.
void GameLaws::Forget() {
    shops_.clear();
    attractions_.clear();
    stays_.clear();
    gaps_.clear();
    stocks_.clear();
    treasures_.clear();
    paidByThoseWhoLeft_ = 0;
}

// The order matters. Whether the shops have changed is settled first, because books and treasures
// make allowance for it. People come before the books, which add up their bills. Being at rest is
// noted last, so that until then the member still tells of the previous call.
void GameLaws::Watch() {
    const std::pair<const void*, int> month = {Game().save.save_.Get(), GameClock::GetNowMonthNum()};
    // The exchange gives back the old pair and stores the new one. The save's own address is part
    // of it, so another game in the same month counts as a change too.
    if (std::exchange(month_, month) != month) Forget();
    std::vector<std::uint64_t> shops;
    for (const Ref<Map>& map : Game().world.maps_) shops.push_back(map->Serial());
    // Serial numbers are compared, not the number of shops, so one that leaves while another opens
    // is noticed.
    hasOtherShops_ = std::exchange(shops_, shops) != shops;
    WatchPeople();
    WatchBooks();
    WatchStocks();
    WatchTreasures();
    WatchAttractions();
    WatchPetitions();
    wasAtRest_ = ScriptedPlayer::IsAtRest();
}

// --- What guests pay

namespace {

constexpr int HAS_PAID = Human::FLG_FINISH_REGI;

bool PaysAt(int regiType, const Human& guest) {
    return guest.GetStoreFormData()->regiType_ == regiType;
}

// What has been sold but is not booked yet.
std::int64_t SalesAtWork(const Human& clerk) {
    std::int64_t sum = 0;
    for (const Command& command : clerk.queue_.list_)
        if (command.v[0] == Human::SCR_GET_INCOME) sum += command.v[1];
    return sum;
}

// Staff and passers-by pay without a bill.
std::int64_t FeeWithoutBill(const Human& human) {
    const Ref<Shelf> shelf = human.IsGuest() ? nullptr : human.GetTargetShelf();
    const bool isPaid = shelf && shelf->GetShelfData().usePType_ == ShelfData::USE_PTYPE_MONEY;
    return isPaid ? shelf->param_[ShelfData::PARAM_PRICE] : 0;
}

// The object that asked its own price for the last thing on the bill, if any did.
Ref<Shelf> SellerBesideBill(const Human& guest) {
    // The bill must not be empty. The caller sees to that by asking only when it has just grown.
    const auto& entry = guest.wallet_.buyList.back();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(entry.shelfUid, *guest.map_);
    // The object may have been removed since, and then there is no seller. Otherwise the thing
    // must be paid for, and either be free itself or come from an object that also shows goods.
    return shelf && entry.isPaid == 1 && (entry.isFree == 1 || shelf->GetGoodsData()) ? shelf : nullptr;
}

// Serial numbers as keys let a price be compared with the one of the previous call, even if the
// object now stands elsewhere.
std::map<std::uint64_t, int> Prices() {
    std::map<std::uint64_t, int> prices;
    for (const Ref<Map>& map : Game().world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) prices[shelf->Serial()] = shelf->param_[ShelfData::PARAM_PRICE];
    return prices;
}

// With admission the whole party pays at once: a fee of 300 for four makes 1200. Otherwise it is
// what the wallet still has to pay.
std::int64_t BillOf(const Human& guest) {
    if (PaysAt(StoreFormData::REGITYPE_ADMISSION, guest))
        return guest.map_->GetAdmissionFees(true) * std::ssize(guest.group_->sub_);
    return guest.wallet_.GetBuyListPrice(false);
}

} // namespace

void GameLaws::WatchPeople() {
    // Everybody is struck off first, and whoever is met in a shop is put back. Those still without
    // a person at the end have left.
    for (auto& [serial, stay] : stays_) stay.person = nullptr;
    feesWithoutBill_ = priceChanges_ = 0;
    const std::map<std::uint64_t, int> older = std::exchange(prices_, Prices());
    for (const Ref<Map>& map : Game().world.maps_)
        for (const Ref<Human>& human : map->humans_) {
            Stay& stay = stays_[human->Serial()];
            stay.person = human;
            stay.name = "shop " + std::to_string(map->mapIndex_) + ": person " + std::to_string(human->uid_) + " ";
            // The sum with the paid things less the sum without them leaves what was paid on the
            // spot.
            stay.paidOnTheSpot = human->wallet_.GetBuyListPrice(true) - human->wallet_.GetBuyListPrice(false);
            const std::int64_t fee = FeeWithoutBill(*human);
            // The larger of the old and the new fee counts, since the person may have paid for
            // either since the last call: a change from an object at 50 to one at 30 counts 50.
            feesWithoutBill_ += std::max(std::exchange(stay.fee, fee), fee);
            if (!human->IsGuest()) continue;
            const std::size_t bought = human->wallet_.buyList.size(), company = human->group_->sub_.size();
            const bool hasJoined = std::exchange(stay.company, company) != company; // and what others had bought is on the bill
            // The exchange stands first in the condition, so the number of things is remembered
            // even when a change in the company makes the rest not count.
            if (std::exchange(stay.bought, bought) < bought && !hasJoined)
                if (const Ref<Shelf> seller = SellerBesideBill(*human)) {
                    const auto& entry = human->wallet_.buyList.back();
                    const int price = prices_[seller->Serial()];
                    // The price on the bill counts elsewhere already, so only the rest is added:
                    // an object at 80 with goods at 30 adds 50, while with a free thing it adds
                    // the full 80.
                    stay.besideBill += price - (entry.isFree == 1 ? 0 : entry.price);
                    // The guest may have paid just before the price changed, so the difference is
                    // allowed for: from 100 to 50 gives 50.
                    if (const auto before = older.find(seller->Serial()); before != older.end())
                        priceChanges_ += std::abs(price - before->second);
                }
            // The bill is taken only in the call in which the flag appears, since the exchange
            // gives the old value and stay.hasPaid then holds the new one. Later calls leave the
            // amount as it is.
            if (human->IsLeader() && !std::exchange(stay.hasPaid, (human->flag_ & HAS_PAID) != 0) && stay.hasPaid)
                stay.paid = BillOf(*human);
            // What is owed at the till is kept apart and does not count as paid while the guest is
            // still in the shop.
            const bool owes = !stay.hasPaid && PaysAt(StoreFormData::REGITYPE_REGI, *human);
            stay.owes = owes ? human->wallet_.GetBuyListPrice(false) : 0;
        }
    // Amounts of people who have gone move to a common sum, so the total of the bills does not
    // fall: a guest who paid 500 takes it out of the list and adds it there. After this, each
    // entry left has a person, which later code relies on.
    std::erase_if(stays_, [this](const auto& entry) {
        const Stay& stay = entry.second;
        if (stay.person) return false;
        // Whoever was sent home beside the exit, or from a shop that has gone, has paid at last: the books tell.
        paidByThoseWhoLeft_ += stay.paid + stay.owes + stay.paidOnTheSpot + stay.besideBill;
        return true;
    });
}

// --- The books of the month

namespace {

// In January the same month of older years is added as well. That does no harm, as only changes of
// the sum are looked at.
std::int64_t SumOfShops(int column) {
    std::int64_t sum = 0;
    for (const Ref<Map>& map : Game().world.maps_)
        for (const auto& year : map->store_->record_) // until the year's report ends, January is in the older one
            if (Month() == 0 || &year == &map->store_->record_.front()) sum += year[Month()][column];
    return sum;
}

std::int64_t Profit(const auto& rows) {
    return std::accumulate(rows.begin(), rows.end(), std::int64_t{0},
                           [](std::int64_t sum, const auto& row) { return sum + row[Purse::INCOME] - row[Purse::SPENDING]; });
}

// Stays the same as long as every change is booked: 100 owned with 20 in and 5 out gives 85, and
// so does 110 after 10 more have come in and been booked.
std::int64_t OwnedAndBooked(int currency) {
    const auto& book = Player().purse.recordRp_.at(currency).at(Month());
    return Player().purse.researchPoint_.at(currency) - (book[Purse::INCOME] - book[Purse::SPENDING]);
}

} // namespace

// Each rule is a difference that should stay as it was, whatever its size. Money of 1000 with a
// profit of 200 leaves 800, and a booked sale of 50 leaves 1050 less 250, again 800.
void GameLaws::WatchBooks() {
    // The names, the enum and the list of gaps below must keep the same order, as one index serves
    // all three.
    static constexpr std::array NAMES = {"money", "hearts", "coins", "sales", "running costs", "bills"};
    enum { MONEY, HEARTS, COINS, SALES, COSTS, BILLS };
    const auto& book = Player().purse.records_.at(Month());
    const std::int64_t sales = SumOfShops(Store::RECORD_INCOME);
    const std::int64_t received = book[Purse::RECORD_ID_GOODS][Purse::INCOME];
    std::int64_t spent = 0, bills = paidByThoseWhoLeft_, atWork = 0;
    for (const auto& heading : book) spent += heading[Purse::SPENDING];
    spent -= book[Purse::RECORD_ID_ATTRACTION][Purse::SPENDING]; // no shop pays for it
    for (const auto& [serial, stay] : stays_) {
        bills += stay.paid + stay.paidOnTheSpot + stay.besideBill;
        // The staff have taken this money but not booked it, so without it a sale in progress
        // would look like a gap.
        atWork += SalesAtWork(*stay.person);
    }
    const std::vector<std::int64_t> gaps = {Game().save.Long(GameSave::SAVEL_MONEY) - Profit(book),
                                            OwnedAndBooked(Purse::RP_HEART),
                                            OwnedAndBooked(Purse::RP_COIN),
                                            sales - received,
                                            SumOfShops(Store::RECORD_EXPENSE) - spent,
                                            bills - received - atWork};
    // At either end of its range a balance cannot follow the books any further, so a difference
    // there proves nothing.
    const auto isAtLimit = [](int currency) {
        const int owned = Player().purse.researchPoint_.at(currency);
        return owned == 0 || owned == Purse::RESEARCHPOINT_MAX;
    };
    // After a new start the old gaps are empty and the loop does nothing.
    for (std::size_t i = 0; i < gaps_.size(); ++i) {
        if ((i == HEARTS && isAtLimit(Purse::RP_HEART)) || (i == COINS && isAtLimit(Purse::RP_COIN))) continue;
        // Costs are compared only if the game was at rest at the previous call and is at rest now.
        if (i == COSTS && !(wasAtRest_ && ScriptedPlayer::IsAtRest())) continue;
        if ((i == SALES || i == COSTS) && hasOtherShops_) continue; // a shop's books go with it
        // Bills may lag behind the money received, as some people pay without one: a passer-by's
        // 30 lowers this gap by 30. It may fall by such fees and changes of price together, by any
        // amount if the shops have changed, and rise by changes of price alone.
        const std::int64_t change = gaps[i] - gaps_[i];
        // In a shop that leaves people also pay for what they have just in hand.
        const bool isExplained =
            i == BILLS && change <= priceChanges_ && (hasOtherShops_ || -change <= feesWithoutBill_ + priceChanges_);
        Expect(change == 0 || isExplained, std::string(NAMES[i]) + " and the books differ by " + std::to_string(change));
    }
    gaps_ = gaps;
}

// --- Goods, counted objects and gear: in stock, in shops and worn

namespace {

// One list in three parts: goods, objects, gear, each placed by its id. What is in use is added to
// what is in stock, so moving things changes nothing: five in stock become four and one on a
// shelf.
std::vector<int> CountStocks() {
    AppData& game = Game();
    std::vector<int> goods(game.tables.goodsData_.Length()), objects(game.tables.shelfData_.Length()),
        gear(game.tables.itemData_.Length());
    for (const GoodsData& row : game.tables.goodsData_) goods[row.id_] = row.haveNum_;
    for (const ShelfData& row : game.tables.shelfData_) objects[row.id_] = row.haveNum_;
    for (const ItemData& row : game.tables.itemData_) gear[row.id_] = row.haveNum_;
    for (const Ref<Map>& map : game.world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            if (const GoodsData* const shown = shelf->GetGoodsData()) ++goods[shown->id_];
            // Only objects whose number is limited count; the others can be placed without using
            // up any stock.
            if (shelf->GetShelfData().Check(ShelfData::FLAG_SHELF_NUMBER)) ++objects[shelf->shelfDataId_];
        }
    for (const Ref<GuestData>& clerk : Player().staff.clerkDataList_)
        for (int slot = 0; slot < GuestData::EQUIP_SLOTS; ++slot)
            if (clerk->equip_[slot] >= 0) ++gear[clerk->equip_[slot]];
    goods.insert(goods.end(), objects.begin(), objects.end());
    goods.insert(goods.end(), gear.begin(), gear.end());
    return goods;
}

} // namespace

void GameLaws::WatchStocks() {
    std::vector<int> stocks = CountStocks();
    // Where gear begins: 50 goods, 30 objects and 20 items make 100 entries, and gear starts at
    // 80.
    const std::size_t items = stocks.size() - Game().tables.itemData_.Length();
    for (std::size_t i = 0; i < stocks_.size(); ++i) {
        const bool isUsed = i >= items && !(wasAtRest_ && ScriptedPlayer::IsAtRest()); // in a window
        // More than can be kept in stock may shrink, since what comes back from a shop finds no
        // room there.
        Expect(stocks[i] >= stocks_[i] || stocks_[i] > GoodsData::HAVE_MAX || isUsed,
               "kind " + std::to_string(i) + " of goods, objects and items has become fewer");
    }
    stocks_ = std::move(stocks);
}

// They lie in the shop until somebody holds them up, or the shop leaves and the player gets them.
void GameLaws::WatchTreasures() {
    std::map<std::uint64_t, bool> treasures;
    for (const Ref<Map>& map : Game().world.maps_)
        for (const Ref<Item>& item : map->itemList_)
            if (item->type_ == Item::TYPE_ITEM) treasures[item->Serial()] = item->state_ == Item::STATE_GET;
    const auto gone =
        std::ranges::count_if(treasures_, [&](const auto& old) { return !old.second && !treasures.contains(old.first); });
    const auto found = std::ssize(Player().report.mainGetItemList_), received = found - std::exchange(found_, found);
    // When a shop leaves, no more may vanish than the player's list has grown by since the
    // previous call.
    Expect(gone == 0 || (hasOtherShops_ && gone <= received), "a treasure has gone that nobody picked up");
    treasures_ = std::move(treasures);
}

// Whatever was invited stays, or leaves bare ground when it does not come.
void GameLaws::WatchAttractions() {
    std::vector<Tile> attractions;
    for (const MapchipTown& tile : Game().world.mapchipTown_) {
        const TownTenantData* const tenant = tile.GetTenant();
        if (tile.IsAwaited() || (tenant && tenant->GetCategory().id_ == TownTenantDataCategory::ID_ATTRACTION))
            attractions.push_back(tile.address_);
    }
    for (const Tile& place : attractions_)
        Expect(!Game().world.mapchipTown_.At(place).IsRoad(), "an attraction has become a road");
    attractions_ = std::move(attractions);
}

// Whoever asks for buildings gets some, unless the town is full.
void GameLaws::WatchPetitions() {
    constexpr int MANY = 10;
    const auto works = std::ranges::count(Game().world.mapchipTown_, MapchipTown::STATE_BUILD, &MapchipTown::state_);
    // Only a growing number of building sites counts as a beginning. One finished just as another
    // starts hides it, which is why a single petition without works is no fault yet.
    const bool isAnyBegun = works > std::exchange(works_, works);
    std::set<int> petitions;
    for (const PolicyData& petition : Game().tables.policyData_) {
        if (petition.type_ != PolicyData::TYPE_TENANT_ADD || petition.state_ != PolicyData::STATE_ACTING) continue;
        petitions.insert(petition.id_);
        // A petition counts once, when it starts to act, and not in each call while it lasts.
        if (petitions_.contains(petition.id_)) continue;
        petitionsInVain_ = isAnyBegun ? 0 : petitionsInVain_ + 1;
        // Told when the tenth in a row has brought nothing, and not again for the eleventh. Any
        // works begun with a new petition set the count back to 0.
        Expect(petitionsInVain_ != MANY, "petitions build nothing");
    }
    petitions_ = std::move(petitions);
}

// --- Each hour

std::vector<std::string> GameLaws::Ask() {
    for (const std::string& fault : TestWorld::Faults()) Expect(false, fault);
    AskStaff();
    AskLinks();
    AskPrices();
    AskTrain();
    AskEnds();
    // Compared with the count at the previous call, so each failure in between is told once.
    const int failures = engine::Failures::Count();
    Expect(std::exchange(failures_, failures) == failures, "a failure was swallowed");
    return std::exchange(faults_, {});
}

// Each has one place of work, is there or away, and is paid by that shop.
void GameLaws::AskStaff() {
    const UserData& player = Player();
    const auto& maps = Game().world.maps_;
    std::set<int> numbers;
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) {
        const std::string name = "staff " + std::to_string(clerk->uid_) + " ";
        // Inserting fails if the number is there already, which means that two members of staff
        // share it.
        Expect(numbers.insert(clerk->uid_).second, name + "is two persons");
        std::ptrdiff_t slots = 0, persons = 0;
        for (const Ref<Map>& map : maps) {
            slots += std::ranges::count_if(map->clerkDatas_, [&](const auto& slot) { return slot == clerk.Get(); });
            persons +=
                std::ranges::count_if(map->humans_.Elements(), [&](const auto& human) { return human->clerkData_ == clerk; });
            // The checks below are for shops that have this person on their list; being there as a
            // person alone is not enough.
            if (!std::ranges::any_of(map->clerkDatas_, [&](const auto& slot) { return slot == clerk.Get(); })) continue;
            Expect(clerk->map_ == map.Get(), name + "works elsewhere than its shop says");
            Expect(clerk->shopWorkMapIndex_ < static_cast<int>(maps.size()), name + "is paid by no shop");
        }
        // Exactly one place for somebody with a shop, none for somebody without.
        Expect(slots == (clerk->map_ ? 1 : 0), name + "has " + std::to_string(slots) + " places of work");
        Expect(persons <= 1, name + "is in two places");
        Expect(persons == 0 || !(player.exploration.IsSearching(*clerk) && player.research.IsResearching(*clerk)),
               name + "has two affairs");
        Expect(!clerk->clerkRoom_ || clerk->clerkRoom_->clerkRoomData_ == clerk.Get(), name + "has somebody else's room");
    }
}

void GameLaws::AskLinks() {
    const UserData& player = Player();
    const auto& maps = Game().world.maps_;
    const int shops = static_cast<int>(maps.size());
    const auto isEmployed = [&](int uid) { return !!player.staff.GetClerkData(uid); };
    for (int i = 0; i < shops; ++i) {
        const Map& map = *maps[i];
        const std::string name = "shop " + std::to_string(i) + " ";
        Expect(map.mapIndex_ == i, name + "has another number");
        // The link must hold both ways: the plot that the shop's store names has to name this very
        // shop.
        Expect(map.store_ && MapTown::GetMapchip(map.store_->address_)->map_ == &map, name + "is not on its plot");
        for (const Ref<Item>& item : map.itemList_)
            Expect(item->state_ != Item::STATE_GET || item->stateCnt_ <= MapEffects::EFTIME_GETTRESURE.back(),
                   name + "has a treasure that is held up for ever");
    }
    for (const auto& treasure : player.report.mainGetItemList_)
        Expect(treasure.mapId < GameConstants::MAP_MAX, "a treasure was found in a shop that never was");
    for (const auto& shop : player.staff.storeLeaveList_) Expect(isEmployed(shop.manager), "a shop is run by somebody who left");
    if (player.research.project_.state != Research::RESEARCHPSTATE_NONE)
        Expect(player.research.researchClerkData_ && isEmployed(player.research.researchClerkData_->uid_),
               "somebody who left does research");
    for (const Weak<GuestData>& clerk : player.exploration.searchJoinList_)
        Expect(player.exploration.trip_.state == Exploration::SEARCHSTATE_NONE || (clerk && isEmployed(clerk->uid_)),
               "somebody who left is on the trip");
    // One hour of following nobody is allowed; only a second in a row is a fault.
    const bool isLost = player.camera.camera_state_ == Camera::CAMERASTATE_CHASE && !player.camera.camera_subPlayer_;
    hoursOfLostChase_ = isLost ? hoursOfLostChase_ + 1 : 0; // the view notices it with the next step
    Expect(hoursOfLostChase_ < 2, "the camera follows nobody");
}

// An object costs half of it while it is on sale, and no longer.
void GameLaws::AskPrices() {
    for (const Ref<Map>& map : Game().world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            // The price is worked out anew on the object itself, and the exchange puts the old
            // values back, so the check leaves nothing changed.
            const auto shown = shelf->param_;
            shelf->Update_param(*map);
            const int price = std::exchange(shelf->param_, shown)[ShelfData::PARAM_PRICE];
            // At least two thirds of the new price must be shown. With 90, a shown 60 passes and
            // 45, the half, does not, while a price slightly out of date is still let through.
            Expect(shelf->flag_ & Shelf::FLG_SALE || 3 * shown[ShelfData::PARAM_PRICE] >= 2 * price,
                   "shop " + std::to_string(map->mapIndex_) + " sells at half price without a sale");
        }
}

// It runs wherever there is a railway, and stops at the stations that are there.
void GameLaws::AskTrain() {
    const auto& town = Game().world.mapchipTown_;
    const auto has = [](int flag) { return [flag](const MapchipTown& tile) { return tile.GetMapchipTownData().Check(flag); }; };
    // While something invited is on its way or has failed to come, rails and stations may not fit
    // together yet, so the check waits.
    const bool isChanging = std::ranges::any_of(
        town, [](const MapchipTown& tile) { return tile.IsAwaited() || tile.state_ == MapchipTown::STATE_ATTRACTION_NONE; });
    if (isChanging || !ScriptedPlayer::IsAtRest()) return;
    const Train& train = Player().train;
    // A start of -1 stands for no train.
    Expect(train.run_.startX != -1 || std::ranges::none_of(town, has(MapchipTownData::FLAG_LINE)), "the railway has no train");
    for (const Tile& stop : train.trainStationAddressList_)
        Expect(has(MapchipTownData::FLAG_STATION)(town.At(stop)), "the train stops where no station is");
}

namespace {

// It stands behind others, and could use something else at once. The longer the line, the less that has to draw it. What only one
// party uses at a time is free for moments.
bool WaitsForNothing(const Human& human) {
    const Ref<Shelf> shelf = human.IsGuest() && human.IsLeader() ? human.GetTargetShelf() : nullptr;
    if (!shelf || shelf->GetMapchipData().spShelfInfo_ == MapchipData::SPSHELFINFO_REGI) return false;
    const auto& line = shelf->userGroupList_.Elements();
    // Counted from 0, so more than 1 means at least two parties in front. A party that is not in
    // the line gets the line's length and is ruled out below.
    const auto place = std::ranges::find(line, human.group_) - line.begin();
    return place > 1 && place < std::ssize(line) &&
           std::ranges::any_of(human.map_->shelfList_.Elements(), [&](const Ref<Shelf>& other) {
               // The other object's charm is multiplied by the place in line: at place 3, a charm
               // of 30 is enough against 90, while at place 2 it would take 45.
               return commands::HasRoomFor(*human.group_, *other) && other->GetStockRate() > 0 && human.ChUseShelf(*other) &&
                      !other->GetShelfData().Check(ShelfData::FLAG_NOTUSE_EXIST_USER) &&
                      other->GetParam(ShelfData::PARAM_CHARM) * place >= shelf->GetParam(ShelfData::PARAM_CHARM);
           });
}

} // namespace

void GameLaws::AskEnds() {
    constexpr int A_DAY = 24, PATIENCE = 3;
    for (auto& [serial, stay] : stays_) {
        const Human& human = *stay.person;
        // What a person is about, in five numbers. If any of them changes, the hours start again
        // from 0.
        std::vector<int> affair = {human.shoppingState_, human.goState_, human.work_.taskState, human.work_.id,
                                   human.queue_.FirstOpcode()};
        stay.hours = affair == stay.affair ? stay.hours + 1 : 0;
        stay.affair = std::move(affair);
        const bool isSameLine = std::exchange(stay.line, human.useShelf_.uid) == human.useShelf_.uid;
        // A new line starts at 1 and each further hour in it adds one, so the third hour is the
        // fault. An hour without a better choice sets it back to 0.
        stay.idleHours = !WaitsForNothing(human) ? 0 : isSameLine ? stay.idleHours + 1 : 1;
        // Comparing for the exact number tells a long wait once, not again with every hour that
        // follows.
        Expect(stay.idleHours != PATIENCE, stay.name + "stands in a long line while something is free");
        Expect(stay.hours != A_DAY, stay.name + "has done nothing else for a day: state " + std::to_string(human.shoppingState_) +
                                        ", way " + std::to_string(human.goState_) + ", work " + std::to_string(human.work_.id) +
                                        ", command " + std::to_string(human.queue_.FirstOpcode()));
    }
}

} // namespace lumistra::test
