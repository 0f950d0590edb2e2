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

struct Range {
    int min, max;
};

// By mood: its weight for the worst and the best cook, how long it lasts, the progress of a step, the chance of a tackle in 1000.
constexpr Range RESEARCHPMODE_RATE[Research::RESEARCHPMODE_MAX] = {{35, 60}, {55, 5}, {10, 35}, {25, 25}};
constexpr Range RESEARCHPMODE_TIME[Research::RESEARCHPMODE_MAX] = {{60, 80}, {130, 160}, {80, 100}, {60, 80}};
constexpr int RESERCHPMODE_V[Research::RESEARCHPMODE_MAX] = {10, 7, 13, 10};
constexpr int RESEARCHMODE_TACKLE_RATE[Research::RESEARCHPMODE_MAX] = {6, 1, 15, 9};
// By suitability: the chance of experience in 1000, and what it adds to its amount.
constexpr int RESEARCHPITEM_EXP_RATE[] = {7, 13, 15, 20, 30};
constexpr int RESEARCHEVA_COMBI[] = {0, 50, 100, 150, 350};
constexpr int RESEARCHEVA_CLERK = 700;
constexpr int COMBI_USED = 1, COMBI_NONE = 2; // of an item that was used before; of an empty slot

constexpr int TURN_RATE = 4;   // in 1000
constexpr int TACKLE_DUE = 80; // percent of an item at which a tackle must have been
constexpr int BUBBLE_TIME = 30;
constexpr int RESEARCHP_TACKLE_ANIME[Research::RESEARCHP_TACKLE_PROCESS_MAX] = {5, 60, 8, 4, 8, 4, 8, 4, 35};
constexpr int RESEARCHP_TACKLE_RATE[] = {60, 30, 10};                                          // for one, two or three attacks
constexpr int RESEARCHP_TACKLE_FUKIDASHI_RATE[][3] = {{90, 10, 0}, {10, 80, 10}, {0, 10, 90}}; // and how loud the call is then

// How large a gain is, and the icon that shows it.
constexpr int ITEMEXP_EFFICON_TERM[] = {50, 200, 500, 1000};
constexpr int ITEMEXP_EFFICON_INDEX[] = {2, 1, 0, 3};
constexpr int EXP_MAX = 9999;

int Percent(const Research::ResearchItemP& item) {
    return Div(item[Research::RESEARCHITEMP_VALUE] * 100, item[Research::RESEARCHITEMP_GOAL]);
}

} // namespace

void Research::Regist_research(const Ref<GuestData>& clerkData, const StoreFormData& storeFormData,
                               const std::array<Ptr<ItemData>, RESEARCH_ITEMS>& itemDatas, const GoodsData& goodsData) {
    researchClerkData_ = clerkData;
    Change_researchState(!GameClock::IsResearchTime() || !clerkData || clerkData->map_ ? RESEARCHPSTATE_WAIT
                                                                                       : RESEARCHPSTATE_APPEAR);
    researchP_[RESEARCHP_PLAYMODE] = RESEARCHPMODE_NORMAL;
    researchP_[RESEARCHP_PLAYMODECNT] = 0;
    researchP_[RESEARCHP_ITEMINDEX] = 0;
    researchP_[RESEARCHP_STOREFORM] = storeFormData.id_;
    researchP_[RESEARCHP_GOODS] = goodsData.id_;
    researchP_[RESEARCHP_DIRECT] = 1;
    for (int i = 0; i < RESEARCH_ITEMS; ++i) {
        const ItemData* item = itemDatas[i].Get();
        const bool wasUsed = item && std::find(itemDatas.begin(), itemDatas.begin() + i, itemDatas[i]) != itemDatas.begin() + i;
        const int combi = wasUsed ? COMBI_USED : GetResearchGetExpItemCombi(storeFormData, item);
        const int eva = clerkData ? GetResearchGetExpEva(*clerkData, storeFormData, item, combi) : 0;
        researchItemP_[i] = {item ? item->id_ : -1, combi, 0, RESEARCHITEMP_GOAL_VALUE, 5, eva, 0, 1, 0};
    }
    Stage::Now().ResearchBegins();
}

int Research::GetResearchGetExpItemCombi(const StoreFormData& storeFormData, const ItemData* itemData) {
    return itemData ? itemData->combiStoreForm_[storeFormData.id_] : COMBI_NONE;
}

int Research::GetResearchGetExpEva(const GuestData& clerkData, const StoreFormData&, const ItemData* itemData, int combi) {
    if (!itemData) return 0;
    return RuleMath::RateConvert(clerkData.GetParamEva(GuestData::PARAM_COOKING), 0, 1000, 0, RESEARCHEVA_CLERK, true) +
           RESEARCHEVA_COMBI[combi];
}

bool Research::IsResearching() const {
    return researchP_[RESEARCHP_STATE] != RESEARCHPSTATE_WAIT && researchP_[RESEARCHP_STATE] != RESEARCHPSTATE_NONE;
}

bool Research::IsResearching(const GuestData& clerkData) const {
    return IsResearching() && researchClerkData_ && researchClerkData_->uid_ == clerkData.uid_;
}

bool Research::IsClerkInShop() const {
    return researchClerkData_ && researchClerkData_->map_;
}

int Research::GetCookingEva() const {
    return researchClerkData_ ? researchClerkData_->GetParamEva(GuestData::PARAM_COOKING) : 0;
}

Research::ResearchItemP& Research::CurrentItem() {
    return researchItemP_[std::min(researchP_[RESEARCHP_ITEMINDEX], RESEARCH_ITEMS - 1)];
}

void Research::Change_researchState(int state) {
    researchP_[RESEARCHP_STATE] = state;
    researchP_[RESEARCHP_STATECNT] = 0;
    if (state != RESEARCHPSTATE_TACKLE) return;
    researchP_[RESEARCHP_DIRECT] = 1;
    const int attacks = 1 + RuleMath::GetAryRateIndex2(RESEARCHP_TACKLE_RATE);
    const bool isForced = Percent(CurrentItem()) >= TACKLE_DUE && researchP_[RESEARCHP_PLAYMODE_TACKLENUM_ONEITEM] == 0;
    researchP_[RESEARCHP_TACKLENUM] = isForced ? 1 : attacks;
    researchP_[RESEARCHP_FUKIDASHIID] =
        RuleMath::GetAryRateIndex2(RESEARCHP_TACKLE_FUKIDASHI_RATE[researchP_[RESEARCHP_TACKLENUM] - 1]);
}

void Research::Update_research() {
    if (researchP_[RESEARCHP_STATE] == RESEARCHPSTATE_NONE) {
        researchEffect_.clear();
        return;
    }
    const bool isTime = GameClock::IsResearchTime();
    if (researchP_[RESEARCHP_STATE] == RESEARCHPSTATE_MAIN && !isTime) Change_researchState(RESEARCHPSTATE_LEAVE);
    if (researchP_[RESEARCHP_STATE] == RESEARCHPSTATE_WAIT && isTime && !IsClerkInShop())
        Change_researchState(RESEARCHPSTATE_APPEAR);
    Update_researchEffect();
    CatchUpExperience();

    const int count = ++researchP_[RESEARCHP_STATECNT];
    switch (researchP_[RESEARCHP_STATE]) {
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
        if (count >= BUBBLE_TIME) Change_researchState(RESEARCHPSTATE_END);
        break;
    case RESEARCHPSTATE_END:
        if (count >= RESEARCHPTIME_APPEAR) FinishResearch();
        break;
    default: break;
    }
}

void Research::CatchUpExperience() {
    ResearchItemP& current = CurrentItem();
    for (ResearchItemP& item : researchItemP_) {
        int& steps = item[RESEARCHITEMP_GETEXP_CNT];
        if (steps <= 0) continue;
        const int rest = item[RESEARCHITEMP_GETEXP_GOAL] - item[RESEARCHITEMP_GETEXP_VALUE];
        if (&item == &current && rest > 0)
            item[RESEARCHITEMP_GETEXP_VALUE] += std::min(steps < rest ? rest / steps + 1 : 1, rest);
        --steps;
    }
}

void Research::Work() {
    if (++researchP_[RESEARCHP_PLAYMODECNT] >= researchP_[RESEARCHP_PLAYMODETIME] && ChangeMood()) return;
    if (RuleMath::Random(1000) < TURN_RATE) researchP_[RESEARCHP_DIRECT] = 3 - researchP_[RESEARCHP_DIRECT];

    ResearchItemP& item = CurrentItem();
    if (RuleMath::Random(1000) < RESEARCHPITEM_EXP_RATE[item[RESEARCHITEMP_COMBI]]) {
        const int icon = SetGetItemExp(std::min(researchP_[RESEARCHP_ITEMINDEX], RESEARCH_ITEMS - 1));
        AddEffectResearchGetExp(researchP_[RESEARCHP_DIRECT] == 1 ? 41 : 24, -20, icon, 0);
    }
    const int mood = researchP_[RESEARCHP_PLAYMODE];
    item[RESEARCHITEMP_VALUE] += RESERCHPMODE_V[mood];

    const bool isLucky = RuleMath::Random(1000) < RESEARCHMODE_TACKLE_RATE[mood];
    if (isLucky || (Percent(item) >= TACKLE_DUE && researchP_[RESEARCHP_PLAYMODE_TACKLENUM_ONEITEM] == 0))
        StartTackle();
    else if (item[RESEARCHITEMP_VALUE] >= item[RESEARCHITEMP_GOAL])
        FinishItem();
}

bool Research::ChangeMood() {
    const int cooking = GetCookingEva();
    std::array<int, RESEARCHPMODE_MAX> weights;
    for (std::size_t i = 0; i < weights.size(); ++i)
        weights[i] = RuleMath::RateConvert(cooking, 0, 1000, RESEARCHPMODE_RATE[i].min, RESEARCHPMODE_RATE[i].max, true);
    const int mood = RuleMath::GetAryRateIndex2(weights);
    const Range time = RESEARCHPMODE_TIME[mood];
    researchP_[RESEARCHP_PLAYMODE] = mood;
    researchP_[RESEARCHP_PLAYMODECNT] = 0;
    researchP_[RESEARCHP_PLAYMODETIME] = time.min + RuleMath::Random(time.max - time.min + 1);
    researchP_[RESEARCHP_PLAYMODE_TACKLENUM] = 0;
    const bool isShown = mood == RESEARCHPMODE_SLEEP || mood == RESEARCHPMODE_TRYHARD;
    if (isShown) Change_researchState(RESEARCHPSTATE_FUKIDASHI);
    return isShown;
}

void Research::StartTackle() {
    Change_researchState(RESEARCHPSTATE_TACKLE); // which asks whether it is the item's first
    ++researchP_[RESEARCHP_PLAYMODE_TACKLENUM];
    ++researchP_[RESEARCHP_PLAYMODE_TACKLENUM_ONEITEM];
}

void Research::FinishItem() {
    ResearchItemP& item = CurrentItem();
    item[RESEARCHITEMP_VALUE] = item[RESEARCHITEMP_GOAL];
    researchP_[RESEARCHP_PLAYMODE_TACKLENUM_ONEITEM] = 0;
    const int next = ++researchP_[RESEARCHP_ITEMINDEX];
    if (next >= RESEARCH_ITEMS || researchItemP_[next][RESEARCHITEMP_ITEM] < 0) Change_researchState(RESEARCHPSTATE_PRI_END);
}

namespace {

// Each mark of the call has a sound of its own.
void SoundCall(const Research& research) {
    const int since = research.researchP_[Research::RESEARCHP_PROCESSCNT] - Research::CALL_BEGINS,
              mark = since / Research::CALL_STEP;
    const bool comesNow = since >= 0 && since % Research::CALL_STEP == 0;
    if (comesNow && mark <= research.researchP_[Research::RESEARCHP_FUKIDASHIID] && research.Is_drawResearch())
        AppData::GetInstance().PlaySe(GameConstants::RESSOUND_SND_SE_STORY_REGI1 + mark);
}

} // namespace

void Research::Tackle() {
    int& process = researchP_[RESEARCHP_PROCESS];
    int& count = researchP_[RESEARCHP_PROCESSCNT];
    ++count;
    if (process == RESEARCHP_TACKLE_PROCESS_01_CALL) SoundCall(*this);
    if (count < RESEARCHP_TACKLE_ANIME[process]) return;
    count = 0;

    const int attacks = researchP_[RESEARCHP_TACKLENUM];
    const auto drawn = [](int min, int max) { return min + RuleMath::Random(max - min + 1); };
    switch (process) {
    case RESEARCHP_TACKLE_PROCESS_02_ATTACK: GainExperience(drawn(1, attacks == 1 ? 4 : 3)); break;
    case RESEARCHP_TACKLE_PROCESS_04_ATTACK: GainExperience(attacks == 2 ? drawn(2, 5) : drawn(1, 4)); break;
    case RESEARCHP_TACKLE_PROCESS_06_ATTACK: GainExperience(drawn(4, 9)); break;
    default: break;
    }
    const bool wasLast = (process == RESEARCHP_TACKLE_PROCESS_03_WAIT && attacks == 1) ||
                         (process == RESEARCHP_TACKLE_PROCESS_05_WAIT && attacks == 2);
    process = wasLast ? RESEARCHP_TACKLE_PROCESS_08_WAIT : process + 1;
    if (process < RESEARCHP_TACKLE_PROCESS_MAX) return;
    process = 0;
    Change_researchState(RESEARCHPSTATE_MAIN);
}

void Research::GainExperience(int times) {
    for (int i = 0; i < times; ++i) {
        const int icon = SetGetItemExp(std::min(researchP_[RESEARCHP_ITEMINDEX], RESEARCH_ITEMS - 1));
        AddEffectResearchGetExp(44, -26, icon, 2 * i);
    }
    AppData::GetInstance().PlaySe(GameConstants::RESSOUND_SND_SE_BU);
}

int Research::SetGetItemExp(int itemIndex) {
    ResearchItemP& slot = researchItemP_.at(itemIndex);
    int mean = 0;
    if (slot[RESEARCHITEMP_ITEM] >= 0) {
        const ItemData& item = AppData::GetInstance().itemData_[slot[RESEARCHITEMP_ITEM]];
        mean = RuleMath::RateConvert(slot[RESEARCHITEMP_GETEXP_EVA], 0, 1000, item.researchGetExp_[0], item.researchGetExp_[1],
                                     true);
    }
    const int gain = RuleMath::Clamp(RandomBetween(mean - mean / 10, mean + mean / 10), 0, EXP_MAX);
    slot[RESEARCHITEMP_GETEXP_GOAL] = std::min(slot[RESEARCHITEMP_GETEXP_GOAL] + gain, EXP_MAX);
    slot[RESEARCHITEMP_GETEXP_CNT] = RESEARCHPITEM_CNT_TIME;

    constexpr int LAST = static_cast<int>(std::size(ITEMEXP_EFFICON_TERM)) - 1;
    int tier = 0;
    while (tier < LAST && gain >= ITEMEXP_EFFICON_TERM[tier]) ++tier;
    const bool seemsMore = RuleMath::Random(100) < 15;
    const bool seemsLess = RuleMath::Random(100) < 15;
    return ITEMEXP_EFFICON_INDEX[RuleMath::Clamp(tier + seemsMore - seemsLess, 0, LAST)];
}

void Research::AddEffectResearchGetExp(int px, int py, int icon, int wait) {
    constexpr int RISE_TIME = 10;
    const int speed = RandomBetween(-25, 25);
    const auto height = static_cast<float>(RandomBetween(15, 35));
    researchEffect_.push_back({0, -wait, px * 100, py * 100, speed * 10, ToInt(AppData::SetVStop(height, RISE_TIME) * 100),
                               ToInt(AppData::SetAStop(height, RISE_TIME) * 100), icon});
}

void Research::Update_researchEffect() {
    constexpr int OUT_OF_VIEW = 15;
    std::erase_if(researchEffect_, [](Effect& effect) {
        if (effect.cnt++ < 0) return false;
        effect.x += effect.vx;
        effect.vy += effect.ay;
        effect.y -= effect.vy;
        return effect.y / 100 >= OUT_OF_VIEW;
    });
}

void Research::FinishResearch() {
    AppData& game = AppData::GetInstance();
    Change_researchState(RESEARCHPSTATE_NONE);
    std::array<Ptr<ItemData>, RESEARCH_ITEMS> items;
    int experience = 0;
    for (int i = 0; i < RESEARCH_ITEMS; ++i) {
        if (const int id = researchItemP_[i][RESEARCHITEMP_ITEM]; id >= 0) items[i] = &game.itemData_[id];
        experience += researchItemP_[i][RESEARCHITEMP_GETEXP_VALUE];
    }

    const Ptr<GoodsCombiData> recipe = GoodsCombiData::ChGoodsCombiData(game.goodsData_[researchP_[RESEARCHP_GOODS]], items);
    bool isNew = false;
    if (recipe) {
        recipe->ChangeState(GoodsCombiData::STATE_FINDED);
        GoodsData& product = game.goodsData_[recipe->goods_product_];
        isNew = product.state_ != GoodsData::STATE_FINDED;
        if (isNew) product.lv_ = 1, product.exp_ = 0;
    }
    Stage::Now().ResearchEnds(isNew ? recipe : nullptr, researchClerkData_.Lock(), experience,
                              game.storeFormData_[researchP_[RESEARCHP_STOREFORM]]);

    ReturnToShop();
    for (const Ref<Map>& map : game.maps_) map->RefreshClerkList();
    if (researchClerkData_) {
        int& strength = researchClerkData_->nowPhysical_;
        strength = std::max(strength - researchClerkData_->GetParam(GuestData::PARAM_PHYSICAL) / 2, 0);
    }
}

void Research::ReturnToShop() {
    if (IsClerkInShop()) UserData::GetInstance().AppearClerk(researchClerkData_.Lock(), researchClerkData_->map_.Lock());
}

bool Research::Is_drawResearch() const {
    return IsResearching() && Stage::Now().IsViewAtRest();
}

} // namespace lumistra
