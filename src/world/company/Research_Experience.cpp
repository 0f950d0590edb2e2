// How much experience the items of a research give, and the icons that fly up with it.

#include "world/company/Research.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/MapEffects.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>

namespace lumistra {

namespace {

// What the best cook adds to the rating of an item, and the item by how well it suits the shop.
constexpr int BEST_COOK = 700, SUITABILITY[] = {0, 50, 100, 150, 350};
constexpr int EMPTY_SLOT = 2;                                             // suits as well as that
constexpr int GAIN_TIERS[] = {50, 200, 500}, TIER_ICONS[] = {2, 1, 0, 3}; // the icon for less than each, and for more
constexpr int EXP_MAX = 9999;

} // namespace

int Research::GetResearchGetExpItemCombi(const StoreFormData& storeFormData, const ItemData* itemData) {
    return itemData ? itemData->combiStoreForm_[storeFormData.id_] : EMPTY_SLOT;
}

int Research::GetResearchGetExpEva(const GuestData& clerkData, const ItemData* itemData, int combi) {
    if (!itemData) return 0;
    return RuleMath::RateConvert(clerkData.GetParamEva(GuestData::PARAM_COOKING), 0, 1000, 0, BEST_COOK) + SUITABILITY[combi];
}

void Research::GainExperience(int times) {
    constexpr int ITEM_X = 44, ITEM_Y = -26; // that is attacked, in the panel
    for (int i = 0; i < times; ++i) AddEffectResearchGetExp(ITEM_X, ITEM_Y, SetGetItemExp(), 2 * i);
    AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_BU);
}

int Research::SetGetItemExp() {
    ItemInUse& slot = CurrentItem();
    const int mean = slot.item < 0 ? 0 : AppData::GetInstance().tables.itemData_[slot.item].researchGetExp_.AtRating(slot.rating);
    const int gain = RuleMath::Clamp(RandomBetween(mean - mean / 10, mean + mean / 10), 0, EXP_MAX);
    slot.gainGoal = std::min(slot.gainGoal + gain, EXP_MAX);
    slot.gainCount = RESEARCHPITEM_CNT_TIME;

    constexpr int LAST = static_cast<int>(std::size(TIER_ICONS)) - 1;
    const int tier = RuleMath::FirstAbove(gain, GAIN_TIERS);
    const bool seemsMore = Happens(15);
    const bool seemsLess = Happens(15);
    return TIER_ICONS[RuleMath::Clamp(tier + seemsMore - seemsLess, 0, LAST)];
}

void Research::AddEffectResearchGetExp(int px, int py, int icon, int wait) {
    constexpr int RISE_TIME = 10;
    const int speed = RandomBetween(-25, 25);
    const auto height = static_cast<float>(RandomBetween(15, 35));
    researchEffect_.push_back({.cnt = -wait,
                               .x = px * 100,
                               .y = py * 100,
                               .vx = speed * 10,
                               .vy = ToInt(MapEffects::SetVStop(height, RISE_TIME) * 100),
                               .ay = ToInt(MapEffects::SetAStop(height, RISE_TIME) * 100),
                               .icon = icon});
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

// Only of the item in use. What has not been shown when the next one's turn comes is lost.
void Research::CatchUpExperience() {
    ItemInUse& current = CurrentItem();
    for (ItemInUse& item : items_) {
        int& steps = item.gainCount;
        if (steps <= 0) continue;
        const int rest = item.gainGoal - item.gain;
        if (&item == &current && rest > 0) item.gain += RuleMath::ShareOfStep(rest, steps);
        --steps;
    }
}

} // namespace lumistra
