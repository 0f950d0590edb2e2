#pragma once
// What a finished research gives. All goods of the form learn, those that were researched most of all; their items may also
// improve them. The windows let the experience flow before the player's eyes and apply it at the end.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <span>
#include <vector>

namespace lumistra {

class ResearchGains {
public:
    static constexpr int FLOW_FROM = 15, FLOW_UNTIL = 75; // frames in which experience flows

    struct Gain {
        Ptr<GoodsData> goods;
        int levelBefore = 0, level = 0;
        int levels = 0;               // gained
        int exp = 0, stillToCome = 0; // towards the next level

        int NewUnits() const; // every third level brings one; dishes have none
    };
    struct Strength { // of a shop against its rivals
        int before = 0, after = 0;
    };
    using Bonus = std::array<int, 3>; // by ShelfData::PARAM_..., price to quality

    ResearchGains() = default;
    // The items are rows of the table, -1 for empty slots.
    ResearchGains(const StoreFormData& form, GoodsData& researched, std::span<const int> items, int experience);

    const std::vector<Gain>& Gains() const { return gains_; } // what was researched comes first
    const Bonus& GetBonus() const { return bonus_; }
    const Map* Shop() const { return shop_.Get(); } // whose values hold
    const std::vector<Strength>& Strengths() const { return strengths_; }

    bool HasBonus() const { return bonus_ != Bonus{}; }
    void ApplyBonus();
    void Flow(int frame);
    std::vector<const Gain*> Risen() const; // found goods that have reached new levels
    bool Apply();                           // levels, experience and units; true if a shop is stronger now
    // The new levels let the player hear of further goods. Answers those that are found by level now, for Discover.
    std::vector<Ptr<GoodsData>> Finish();

    static constexpr int COINS_FOR_NEW_GOODS = 2;
    static void Discover(GoodsData& goods); // the player has them from now on

private:
    static void FlowInto(Gain& gain, int frame);
    static void UpdateShelves();

    std::vector<Gain> gains_;
    Bonus bonus_{};
    Ref<Map> shop_;
    std::vector<Strength> strengths_;
};

} // namespace lumistra
