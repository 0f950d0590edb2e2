#pragma once
// A contest: whom the player's entrant meets, how the audience votes, and what a win brings.

#include "core/Ref.h"
#include "world/company/BallVote.h"
#include "world/tables/Names.h"

#include <array>
#include <string>
#include <vector>

namespace lumistra {

struct Contest {
    static constexpr int HEARTS_FOR_ALL = 5;
    struct Entrant {
        int evaluation = 0;
        int face = 0, body = 0, gender = 0;
        std::string name, shop;
        Ptr<GoodsData> goods;
    };
    using Entrants = std::array<Entrant, BallVote::GOALS>;

    // The player's clerk or goods in that slot, rivals in the others.
    static Entrants Enter(const ContestData& contest, int ownSlot, const Ref<GuestData>& clerk, const Ptr<GoodsData>& goods);
    static BallVote Vote(const Entrants& entrants); // the better, the more balls
    // Into workYearScore_: 50 is four fifths of what the contest asks for; the spread of the staff around it makes the scale.
    static void RateStaff(const ContestData& contest, const std::vector<Ref<GuestData>>& staff);
    static bool IsJudged(const ContestData& contest, const GoodsData& goods);
    static void End(ContestData& contest, const Ref<GuestData>& clerk, bool hasWon);
};

} // namespace lumistra
