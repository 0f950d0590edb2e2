#pragma once
// What a training brings to one of the staff, or to a thing that they wear: experience, levels and with them better abilities. A
// window lets it all rise before the player's eyes and applies it at the end.

#include "core/Ref.h"
#include "world/RuleMath.h"
#include "world/tables/GuestData.h"

#include <array>
#include <cstdint>

namespace lumistra {

class TrainingGains {
public:
    using Params = std::array<int, GuestData::CLERKP_MAX>;

    TrainingGains() = default;
    TrainingGains(const Ref<GuestData>& clerk, Ptr<ItemData> item); // the clerk learns where there is no item

    void Add(std::int64_t exp);
    void Apply() const;

    int Level() const { return level_; }
    int Levels() const { return level_ - firstLevel_; } // gained
    int Exp() const { return static_cast<int>(exp_); }  // towards the next level
    int Needed() const;                                 // for it
    std::int64_t Total() const { return total_; }
    const Params& Before() const { return before_; }
    const Params& Gained() const { return gained_; } // how much the abilities rise

    static int PointsOfLevel() { return RuleMath::Random(100) >= 80 ? 2 : 1; }
    // Points that new levels bring to somebody, spread as it suits the growth type. The player may give them to other abilities,
    // or keep some for later.
    static Params DrawPoints(const GuestData& clerk, int levels);
    static void GivePoints(GuestData& clerk, const Params& points, int kept, int levels);

private:
    void AddPoints() const;
    void CountGained();

    Ref<GuestData> clerk_;
    Ptr<ItemData> item_;
    int level_ = 0, firstLevel_ = 0;
    std::int64_t exp_ = 0, total_ = 0;
    Params before_{}, gained_{}; // abilities
    Params points_{};            // that the new levels bring, before mood and teamwork
};

} // namespace lumistra
