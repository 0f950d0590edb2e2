// The course of a research: outside opening hours the cook appears and works through the items, now eagerly, now half asleep. Now
// and then, and at least once for each item, comes a tackle: a call, then one to three attacks, which bring much experience.
// While the shop is open the work rests.

#include "world/company/Research.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"

#include <algorithm>

namespace lumistra {

namespace {

struct Mood {
    Range weight; // for the worst and the best cook
    Range time;   // that it lasts
    int progress; // of a step
    int tackles;  // the chance of one, in 1000
};
constexpr Mood MOODS[Research::RESEARCHPMODE_MAX] = {
    {{35, 60}, {60, 80}, 10, 6},   // RESEARCHPMODE_NORMAL
    {{55, 5}, {130, 160}, 7, 1},   // RESEARCHPMODE_SLEEP
    {{10, 35}, {80, 100}, 13, 15}, // RESEARCHPMODE_TRYHARD
    {{25, 25}, {60, 80}, 10, 9},   // RESEARCHPMODE_MEAL
};
constexpr int EXPERIENCE_RATE[] = {7, 13, 15, 20, 30}; // by how well an item suits the shop; in 1000

constexpr int USED_BEFORE = 1; // how well an item suits then
constexpr int TURN_RATE = 4;   // in 1000
constexpr int TACKLE_DUE = 80; // percent of an item at which a tackle must have been
constexpr int BUBBLE_TIME = 30;
constexpr int RESEARCHP_TACKLE_ANIME[Research::RESEARCHP_TACKLE_PROCESS_MAX] = {5, 60, 8, 4, 8, 4, 8, 4, 35};
constexpr int RESEARCHP_TACKLE_RATE[] = {60, 30, 10};                                          // for one, two or three attacks
constexpr int RESEARCHP_TACKLE_FUKIDASHI_RATE[][3] = {{90, 10, 0}, {10, 80, 10}, {0, 10, 90}}; // and how loud the call is then

int Percent(const Research::ItemInUse& item) {
    return Div(item.value * 100, item.goal);
}

// A recipe that these items make is known from now on. Answers it if the player does not have its goods yet.
Ptr<GoodsCombiData> FindNewRecipe(const GoodsData& researched, const std::array<Ptr<ItemData>, Research::RESEARCH_ITEMS>& items) {
    const Ptr<GoodsCombiData> recipe = GoodsCombiData::ChGoodsCombiData(researched, items);
    if (!recipe) return nullptr;
    recipe->ChangeState(GoodsCombiData::STATE_FINDED);
    GoodsData& product = AppData::GetInstance().tables.goodsData_[recipe->goods_product_];
    if (product.state_ == GoodsData::STATE_FINDED) return nullptr;
    product.lv_ = 1; // the window makes it known (ResearchGains::Discover)
    product.exp_ = 0;
    return recipe;
}

// Each mark of the call has a sound of its own.
void SoundCall(const Research& research) {
    const int since = research.project_.processCount - Research::CALL_BEGINS, mark = since / Research::CALL_STEP;
    const bool comesNow = since >= 0 && since % Research::CALL_STEP == 0;
    if (comesNow && mark <= research.project_.words && research.Is_drawResearch())
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_STORY_REGI1 + mark);
}

} // namespace

void Research::Regist_research(const Ref<GuestData>& clerkData, const StoreFormData& storeFormData,
                               const std::array<Ptr<ItemData>, RESEARCH_ITEMS>& itemDatas, const GoodsData& goodsData) {
    researchClerkData_ = clerkData;
    const bool begins = GameClock::IsResearchTime() && clerkData && !HasWorkplace();
    Change_researchState(begins ? RESEARCHPSTATE_APPEAR : RESEARCHPSTATE_WAIT);
    project_.mood = RESEARCHPMODE_NORMAL;
    project_.moodCount = 0;
    project_.item = 0;
    project_.storeForm = storeFormData.id_;
    project_.goods = goodsData.id_;
    project_.direction = 1;
    for (int i = 0; i < RESEARCH_ITEMS; ++i) {
        const ItemData* item = itemDatas[i].Get();
        const bool wasUsed = item && std::ranges::count(std::span(itemDatas).first(i), itemDatas[i]) > 0;
        const int combi = wasUsed ? USED_BEFORE : GetResearchGetExpItemCombi(storeFormData, item);
        const int eva = clerkData ? GetResearchGetExpEva(*clerkData, item, combi) : 0;
        items_[i] = {.item = item ? item->id_ : -1,
                     .suits = combi,
                     .goal = RESEARCHITEMP_GOAL_VALUE,
                     .speed = 5,
                     .rating = eva,
                     .gain = 1};
    }
    Stage::Now().ResearchBegins();
}

bool Research::IsResearcher(const GuestData& clerkData) const {
    return IsUnderWay() && researchClerkData_ == &clerkData;
}

bool Research::IsResearching(const GuestData& clerkData) const {
    return IsResearching() && IsResearcher(clerkData);
}

bool Research::HasWorkplace() const {
    return researchClerkData_ && researchClerkData_->map_;
}

int Research::GetCookingEva() const {
    return researchClerkData_ ? researchClerkData_->GetParamEva(GuestData::PARAM_COOKING) : 0;
}

Research::ItemInUse& Research::CurrentItem() {
    return items_[std::min(project_.item, RESEARCH_ITEMS - 1)];
}

void Research::Change_researchState(int state) {
    project_.state = state;
    project_.stateCount = 0;
    if (state != RESEARCHPSTATE_TACKLE) return;
    project_.direction = 1;
    const int attacks = 1 + RuleMath::GetAryRateIndex2(RESEARCHP_TACKLE_RATE);
    const bool isForced = Percent(CurrentItem()) >= TACKLE_DUE && project_.itemAttacks == 0;
    project_.attacks = isForced ? 1 : attacks;
    project_.words = RuleMath::GetAryRateIndex2(RESEARCHP_TACKLE_FUKIDASHI_RATE[project_.attacks - 1]);
}

void Research::Update_research() {
    if (!IsUnderWay()) {
        researchEffect_.clear();
        return;
    }
    const bool isTime = GameClock::IsResearchTime();
    if (project_.state == RESEARCHPSTATE_MAIN && !isTime) Change_researchState(RESEARCHPSTATE_LEAVE);
    // Whoever works in a shop gets the task to leave it first (StaffTasks.cpp, StartResearch).
    if (project_.state == RESEARCHPSTATE_WAIT && isTime && !HasWorkplace()) Change_researchState(RESEARCHPSTATE_APPEAR);
    Update_researchEffect();
    CatchUpExperience();

    const int count = ++project_.stateCount;
    switch (project_.state) {
    case RESEARCHPSTATE_APPEAR:
        if (count >= RESEARCHPTIME_APPEAR) Change_researchState(RESEARCHPSTATE_MAIN);
        break;
    case RESEARCHPSTATE_MAIN: Work(); break;
    case RESEARCHPSTATE_TACKLE: Tackle(); break;
    case RESEARCHPSTATE_FUKIDASHI:
        if (count >= BUBBLE_TIME) Change_researchState(RESEARCHPSTATE_MAIN);
        break;
    case RESEARCHPSTATE_LEAVE:
        if (count < RESEARCHPTIME_APPEAR) break;
        Change_researchState(RESEARCHPSTATE_WAIT); // first: nobody comes to the shop during a research
        ReturnToShop();
        break;
    case RESEARCHPSTATE_PRI_END:
        if (count >= RESEARCHPITEM_CNT_TIME) Change_researchState(RESEARCHPSTATE_END);
        break;
    case RESEARCHPSTATE_END:
        if (count >= RESEARCHPTIME_APPEAR) FinishResearch();
        break;
    default: break;
    }
}

void Research::Work() {
    if (++project_.moodCount >= project_.moodTime && ChangeMood()) return;
    if (RuleMath::Random(1000) < TURN_RATE) project_.direction = 3 - project_.direction;

    ItemInUse& item = CurrentItem();
    if (RuleMath::Random(1000) < EXPERIENCE_RATE[item.suits]) {
        const int handsX = project_.direction == 1 ? 41 : 24, handsY = -20; // of the cook, in the panel
        AddEffectResearchGetExp(handsX, handsY, SetGetItemExp(), 0);
    }
    const Mood& mood = MOODS[project_.mood];
    item.value += mood.progress;

    const bool isLucky = RuleMath::Random(1000) < mood.tackles;
    if (isLucky || (Percent(item) >= TACKLE_DUE && project_.itemAttacks == 0))
        StartTackle();
    else if (item.value >= item.goal)
        FinishItem();
}

bool Research::ChangeMood() {
    const int cooking = GetCookingEva();
    std::array<int, RESEARCHPMODE_MAX> weights;
    for (std::size_t i = 0; i < weights.size(); ++i) weights[i] = MOODS[i].weight.AtRating(cooking);
    const int mood = RuleMath::GetAryRateIndex2(weights);
    project_.mood = mood;
    project_.moodCount = 0;
    project_.moodTime = MOODS[mood].time.Draw();
    project_.moodAttacks = 0;
    const bool isShown = mood == RESEARCHPMODE_SLEEP || mood == RESEARCHPMODE_TRYHARD;
    if (isShown) Change_researchState(RESEARCHPSTATE_FUKIDASHI);
    return isShown;
}

void Research::StartTackle() {
    Change_researchState(RESEARCHPSTATE_TACKLE); // which asks whether it is the item's first
    ++project_.moodAttacks;
    ++project_.itemAttacks;
}

void Research::FinishItem() {
    ItemInUse& item = CurrentItem();
    item.value = item.goal;
    project_.itemAttacks = 0;
    const int next = ++project_.item;
    if (next >= RESEARCH_ITEMS || items_[next].item < 0) Change_researchState(RESEARCHPSTATE_PRI_END);
}

void Research::Tackle() {
    int& process = project_.process; // one after the other, and after the last attack on to 08
    int& count = project_.processCount;
    ++count;
    if (process == RESEARCHP_TACKLE_PROCESS_01_CALL) SoundCall(*this);
    if (count < RESEARCHP_TACKLE_ANIME[process]) return;
    count = 0;

    const int attacks = project_.attacks;
    switch (process) {
    case RESEARCHP_TACKLE_PROCESS_02_ATTACK: GainExperience(Range{1, attacks == 1 ? 4 : 3}.Draw()); break;
    case RESEARCHP_TACKLE_PROCESS_04_ATTACK: GainExperience((attacks == 2 ? Range{2, 5} : Range{1, 4}).Draw()); break;
    case RESEARCHP_TACKLE_PROCESS_06_ATTACK: GainExperience(Range{4, 9}.Draw()); break;
    default: break;
    }
    const bool wasLast = (process == RESEARCHP_TACKLE_PROCESS_03_WAIT && attacks == 1) ||
                         (process == RESEARCHP_TACKLE_PROCESS_05_WAIT && attacks == 2);
    process = wasLast ? RESEARCHP_TACKLE_PROCESS_08_WAIT : process + 1;
    if (process < RESEARCHP_TACKLE_PROCESS_MAX) return;
    process = 0;
    Change_researchState(RESEARCHPSTATE_MAIN);
}

void Research::FinishResearch() {
    AppData& game = AppData::GetInstance();
    Change_researchState(RESEARCHPSTATE_NONE);
    std::array<Ptr<ItemData>, RESEARCH_ITEMS> items;
    int experience = 0;
    for (int i = 0; i < RESEARCH_ITEMS; ++i) {
        if (const int id = items_[i].item; id >= 0) items[i] = &game.tables.itemData_[id];
        experience += items_[i].gain;
    }

    const Ptr<GoodsCombiData> recipe = FindNewRecipe(game.tables.goodsData_[project_.goods], items);
    Stage::Now().ResearchEnds(recipe, researchClerkData_.Lock(), experience, game.tables.storeFormData_[project_.storeForm]);

    ReturnToShop();
    for (const Ref<Map>& map : game.world.maps_) map->RefreshClerkList();
    if (researchClerkData_) {
        int& strength = researchClerkData_->nowPhysical_;
        strength = std::max(strength - researchClerkData_->GetParam(GuestData::PARAM_PHYSICAL) / 2, 0);
    }
}

void Research::ReturnToShop() {
    if (HasWorkplace()) UserData::GetInstance().arrivals.AppearClerk(researchClerkData_.Lock(), researchClerkData_->map_.Lock());
}

bool Research::Is_drawResearch() const {
    return IsResearching() && Stage::Now().IsViewAtRest();
}

// --- What it takes

int Research::HeartsFor(std::span<const Ptr<ItemData>> items) {
    int hearts = 0;
    for (const Ptr<ItemData>& item : items) hearts += item->researchCost_;
    return hearts;
}

bool Research::IsTooTired(const GuestData& clerk) {
    constexpr int WHOLE = 100, TIRED = 20;
    return Div(clerk.nowPhysical_ * WHOLE, clerk.GetParam(GuestData::PARAM_PHYSICAL)) <= TIRED;
}

int Research::CoinsToRecover(const GuestData& clerk) {
    constexpr int LEAST = 2, FOR_A_COIN = 300;
    return clerk.GetParam(GuestData::PARAM_PHYSICAL) / FOR_A_COIN + LEAST;
}

} // namespace lumistra
