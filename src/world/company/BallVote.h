#pragma once
// The audience votes with coloured balls, which it throws at three goals. What falls in or near a goal counts for it.

#include <array>
#include <vector>

namespace lumistra {

class BallVote {
public:
    static constexpr int GOALS = 3;
    static constexpr int LEVEL_TOP = 125; // y of the stage's floor, in the window
    struct Ball {
        int x, y;            // hundredths of a pixel; y grows upward from the floor
        int vx, vy, ay, vy2; // vy is the throw, vy2 the steady way to the height of the goal
        int color;
        int bounces = 0;
    };

    explicit BallVote(const std::array<int, GOALS>& weights = {}) : weights_(weights) {} // how often each goal is aimed at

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

    std::array<int, GOALS> weights_, scores_{}, shines_{};
    std::vector<Ball> balls_;
};

} // namespace lumistra
