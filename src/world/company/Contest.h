#pragma once
// A contest: whom the player's entrant meets, how the audience votes, and what a win brings.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <array>
#include <string>
#include <vector>

namespace lumistra {

// The audience votes with coloured balls, which it throws at three goals. What falls in or near a goal counts for it.
class BallVote {
public:
    static constexpr int GOALS = 3, LEVEL_TOP = 125; // the floor of the stage, in the window
    struct Ball {
        int x, y;            // hundredths of a pixel; y grows upward from the floor
        int vx, vy, ay, vy2; // vy is the throw, vy2 the steady way to the height of the goal
        int color;
        int bounces = 0;
    };

    explicit BallVote(const std::array<int, GOALS>& chances = {}) : chances_(chances) {}

    void Throw(bool isLast); // the last one of the main vote is worth most
    void Step();

    const std::vector<Ball>& Balls() const { return balls_; }
    int Score(int goal) const { return scores_[goal]; }
    bool Shines(int goal) const { return shines_[goal] > 0; } // it has just been hit
    int Winner() const;                                       // the first one with the highest score
    bool IsTied() const;

private:
    void Bounce(Ball& ball, int before) const;
    bool Land(const Ball& ball); // true: it has come to rest

    std::array<int, GOALS> chances_, scores_{}, shines_{};
    std::vector<Ball> balls_;
};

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
    // Into workYearScore_: 50 is as good as the contest is hard, and the spread of the staff around that makes the scale.
    static void RateStaff(const ContestData& contest, const std::vector<Ref<GuestData>>& staff);
    static bool IsJudged(const ContestData& contest, const GoodsData& goods);
    static void End(ContestData& contest, const Ref<GuestData>& clerk, bool hasWon);
};

} // namespace lumistra
