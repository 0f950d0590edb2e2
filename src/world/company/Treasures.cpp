/*
 * Fills the boxes found while exploring a park and hands their contents to the player.
 * FillTreasureBoxes takes the usual rank from the reserve points of the park's tile and the number
 * of things from its stage. Each thing gets a rank first, then a kind, and the box a strength from
 * both count and ranks. FinishStage clears the list of found boxes, so they must be filled before
 * it runs. Treasure::Take books a single thing.
 */
#include "world/company/Treasures.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// How often one to seven things are found, by the stage of the park.
constexpr std::array<std::array<int, 7>, Store::PARKSTAGELV_MAX> COUNT_WEIGHTS = {{{40, 36, 18, 0, 0, 0, 0},
                                                                                   {30, 40, 25, 4, 0, 0, 0},
                                                                                   {5, 30, 40, 16, 4, 0, 0},
                                                                                   {0, 20, 48, 25, 9, 4, 0},
                                                                                   {0, 10, 48, 30, 9, 4, 4}}};

// Mostly up to the usual one, at times that one or a little more.
int DrawRank(int usual) {
    constexpr int ORDINARY = 80, ONE_MORE = 50, TWO_MORE = 20; // percent
    // With a usual rank of 3, four draws in five give 0 to 3 evenly. Of the rest, half stay at 3,
    // 30 percent give 4 and 20 percent give 5.
    if (Happens(ORDINARY)) return std::min(RuleMath::Random(usual + 1), ItemData::RANK_MAX);
    const int luck = RuleMath::Random(100);
    int rank = usual;
    if (luck < ONE_MORE) ++rank;
    if (luck < TWO_MORE) ++rank;
    return std::min(rank, ItemData::RANK_MAX);
}

bool FitsOneShop(const ShelfData& shelf) {
    // An object counts if at least one of the player's shops can have it. Without shops no object
    // qualifies.
    return std::ranges::any_of(AppData::GetInstance().world.maps_,
                               [&](const Ref<Map>& shop) { return shelf.IsCanAppear(shop->store_->GetStoreFormData()); });
}

using Candidates = std::array<std::vector<Treasure>, 3>; // objects, items, money

Candidates OfRank(int rank) {
    AppData& game = AppData::GetInstance();
    Candidates found;
    for (const ShelfData& shelf : game.tables.shelfData_)
        if (shelf.Check(ShelfData::FLAG_SHELF_NUMBER) && shelf.shelfRank_ == rank && shelf.state_ == ShelfData::STATE_FINDED &&
            FitsOneShop(shelf))
            found[Treasure::SHELF].push_back({Treasure::SHELF, shelf.id_, rank});
    for (const ItemData& item : game.tables.itemData_)
        if (item.rankItem_ == rank) found[Treasure::ITEM].push_back({Treasure::ITEM, item.id_, rank, item.dropItemRate_});

    constexpr int LEAST_SUMS = 3, LEAST = 100, WHOLE = 100;
    const int things = static_cast<int>(found[Treasure::SHELF].size() + found[Treasure::ITEM].size());
    // 40 things bring 8 to 27 sums. The minimum keeps the money list from being empty, so Draw has
    // a kind to choose even for a rank without objects or items.
    const int sums = std::max(things * (RuleMath::Random(50) + 20) / 100, LEAST_SUMS); // 20 to 69 percent as many
    for (int i = 0; i < sums; ++i) {
        // For rank 2 the usual sum is 3000. The draw gives 600 to 3570, which is then cut to whole
        // hundreds, so 3500 at most.
        const int money = (RuleMath::Random(100) + 20) * (1000 * rank + 1000) / 100; // 20 to 119 percent of what is usual
        found[Treasure::MONEY].push_back({Treasure::MONEY, std::max(money / WHOLE * WHOLE, LEAST), rank});
    }
    return found;
}

// Adds one thing of the rank, if the draw yields any.
void Draw(std::vector<Treasure>& contents, int rank) {
    std::array chances = {48, 45, 7}; // objects, items, money
    const Candidates candidates = OfRank(rank);
    // A kind without candidates loses its chance, so the draw below cannot land on an empty list.
    for (std::size_t kind = 0; kind < candidates.size(); ++kind)
        if (candidates[kind].empty()) chances[kind] = 0;
    const std::vector<Treasure>& things = candidates[RuleMath::GetAryRateIndex2(chances)];
    std::vector<int> weights;
    for (const Treasure& treasure : things) weights.push_back(treasure.weight);
    // Happens when the items are chosen and all of them have a drop rate of 0. A weighted draw
    // would have nothing to choose from, so the box gets one thing less.
    if (std::ranges::all_of(weights, [](int weight) { return weight == 0; })) return;
    contents.push_back(things[RuleMath::GetAryRateIndex2(weights)]);
}

// The more there is in a box, and the higher its ranks, the stronger it is, in whole hundreds: a bag with three things of rank 5
// has 600 to 900, one with seven of them 1600 to 2300.
int DrawStrength(int count, int ranks, bool isGreen) {
    constexpr int MOST = 7, BEST = 1500, PERCENT = 105, HUNDRED = 100;
    // Hundredths keep the fraction that whole numbers would lose: ranks of 7 in total over two
    // things make 350, not 3.
    const int meanRank = count == 0 ? 0 : 100 * ranks / count; // in hundredths
    const auto byCount = [count](int ofOne, int ofSeven) { return RuleMath::RateConvert(count, 1, MOST, ofOne, ofSeven); };
    const auto eased = [meanRank](int worst, int best) { return RuleMath::Easing(worst, best, BEST, meanRank, -70); };
    const auto evenly = [meanRank](int worst, int best) { return RuleMath::RateConvert(meanRank, 0, BEST, worst, best); };

    // One thing and seven things each have their own curve over the mean rank, and the count picks
    // a place between the two.
    const int base = byCount(eased(100, 500), eased(600, 7500));
    const int luck = RuleMath::Random(byCount(evenly(10, 100), evenly(300, 1500)));
    const int strength = ((isGreen ? base * 120 / 100 : base) + luck) * PERCENT / 100;
    // At least 100, because FillTreasureBoxes uses a strength of 0 as its mark for the weakest
    // box.
    return std::max(strength / HUNDRED, 1) * HUNDRED;
}

TreasureBox FillBox(bool isGreen, int stage, int usualRank) {
    TreasureBox box{isGreen, 0, {}};
    // The draw gives an index from 0, hence the one added. The stage must lie within the table,
    // which the caller's clamp ensures.
    int draws = RuleMath::GetAryRateIndex2(COUNT_WEIGHTS[stage - 1]) + 1;
    // Two or three more than an ordinary box of the same stage.
    if (isGreen) draws += RuleMath::Random(2) + 2;
    int ranks = 0;
    for (int i = 0; i < draws; ++i) {
        const int rank = DrawRank(usualRank);
        Draw(box.contents, rank);
        ranks += rank; // counts also where nothing was found
    }
    box.strength = DrawStrength(static_cast<int>(box.contents.size()), ranks, isGreen);
    return box;
}

} // namespace

std::vector<TreasureBox> FillTreasureBoxes(const Store& park) {
    constexpr int OF_A_RANK = 100; // so much of the rating
    const Ptr<const MapchipTown> tile = MapTown::GetMapchip(park.address_);
    // Without a tile at the park's address the reserve counts as 0, and the usual rank is drawn
    // from that.
    const int reserve = tile ? tile->townPoint_[TownTenantData::TP07_RESERVE] : 0;
    const int usualRank = Mayor::GetParamEva(reserve) / OF_A_RANK;
    // FinishStage leaves a finished park one stage past its last, and the table of counts has no
    // row beyond the top stage.
    const int stage = std::clamp(park.park_.stage, Store::PARKSTAGELV_MIN, Store::PARKSTAGELV_MAX);

    std::vector<TreasureBox> boxes;
    for (const int kind : UserData::GetInstance().exploration.searchTresureList_)
        boxes.push_back(FillBox(kind == Exploration::SEARCHOBJTRESURE_GREENBOX, stage, usualRank));
    // With no boxes there is no weakest one, and the result of min_element could not be
    // dereferenced.
    if (boxes.empty()) return boxes;

    // The weakest box drops to 0 and is passed over below, so it holds no experience. Among equals
    // it is the first, and a single box is always the weakest.
    std::ranges::min_element(boxes, {}, &TreasureBox::strength)->strength = 0;
    for (TreasureBox& box : boxes)
        if (box.strength != 0) {
            // A strength of 2000 brings about 300 to 400 experience. It is added after the
            // strength was drawn and so does not raise it.
            const int percent = RandomBetween(15, 20);
            box.contents.push_back({Treasure::EXPERIENCE, box.strength * percent / 100, 1});
        }
    return boxes;
}

// The park has nothing more to give after its last stage.
void FinishStage(Store& park) {
    UserData& player = UserData::GetInstance();
    // Cleared before the test of the stage, so that no found box remains, whether or not the park
    // goes on.
    player.exploration.searchTresureList_.clear();
    if (++park.park_.stage <= park.park_.stageMax) return;
    player.town.removalStoreAddress_ = park.address_;
    Stage::Now().ChangeToTown(TownViewState::STATE_COMPANYTRIP_CLEAR);
}

// The kind decides what value means: a row in the table of objects or items, or else an amount,
// which has no name.
std::string Treasure::Name() const {
    const MasterData& tables = AppData::GetInstance().tables;
    if (kind == SHELF) return tables.shelfData_[value].name_;
    if (kind == ITEM) return tables.itemData_[value].name_;
    return {};
}

void Treasure::Take() const {
    AppData& game = AppData::GetInstance();
    switch (kind) {
    case SHELF: {
        ShelfData& shelf = game.tables.shelfData_[value];
        shelf.AddShelf(1);
        shelf.new_ = true;
        return;
    }
    case ITEM: return game.tables.itemData_[value].AddItem(true);
    case MONEY: game.save.AddMoney(value, Purse::RECORD_ID_EVENT); return;
    case EXPERIENCE:
        // Each member who still exists gets the full value, not a share of it. Those who are gone
        // are skipped.
        for (const Weak<GuestData>& member : UserData::GetInstance().exploration.searchJoinList_)
            if (const Ref<GuestData> clerk = member.Lock()) clerk->AddExp(value);
    }
}

} // namespace lumistra
