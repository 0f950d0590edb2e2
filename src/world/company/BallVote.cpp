/*
 * Simulates a vote by thrown balls. Throw picks a goal by weight and works out a flight that leads
 * there, and Step moves the balls, lets them bounce off the bars and removes those that have
 * landed. Land adds to the scores, from which Winner and IsTied read the result, so it is final
 * only when no balls are left.
 */
#include "world/company/BallVote.h"

#include "world/Chance.h"
#include "world/RuleMath.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

constexpr int PERCENT = 100;
constexpr int PIXEL = 100; // places and sizes are hundredths of one
constexpr int WIDTH = 240 * PIXEL;
constexpr std::array GOAL_X = {7500, 12200, 17000}; // the middles of the openings
constexpr int GOAL_Y = 2000, OPENING = 150, BAR_WIDTH = 1600, BAR_TOP = 1500, BALL_W = 200, BALL_H = 400;
// The weights add up to 88: they are shares, not percentages.
constexpr std::array WORTH = {1, 3, 10}, COLOR_WEIGHTS = {57, 23, 8}; // by colour
constexpr int BEST_COLOR = 2;

// Between these percentages of the value.
int Part(int value, int least, int most) {
    return value * RandomBetween(least, most) / PERCENT;
}

} // namespace

void BallVote::Throw(bool isLast) {
    constexpr int EDGE = 12, HANDS = 10, HANDS_RANGE = 15; // pixels
    constexpr int MIDDLE = 1;
    const bool fromLeft = RuleMath::Random(2) == 0;
    const int off = RuleMath::Random(EDGE) * PIXEL;
    const int x = fromLeft ? off : WIDTH - off, y = (HANDS + RuleMath::Random(HANDS_RANGE)) * PIXEL;
    const int goal = RuleMath::GetAryRateIndex2(weights_);

    int strain = 100; // percent; more for a goal that is farther
    if (goal == MIDDLE) strain = 120;
    // The far goal is the last one from the left side and the first one from the right.
    if (goal == (fromLeft ? GOALS - 1 : 0)) strain = 150;
    const int effort = RuleMath::Random(PERCENT) * strain / PERCENT;
    const int height = RuleMath::RateConvert(effort, 0, PERCENT - 1, 20, 55) * PIXEL;
    // The more effort and the farther to the right, the longer it flies.
    const int time = RuleMath::RateConvert(effort, 0, PERCENT - 1, 6, 14) + 4 * (goal + 1) + 8, half = time / 2;

    // Two movements add up: vy and ay make an arc that peaks at height after half the time, and
    // vy2 shifts it steadily from the hand to the goal. A height of 2000 with half at 9 gives vy
    // 500 and ay -55, rounded toward zero.
    balls_.push_back({.x = x,
                      .y = y,
                      .vx = (GOAL_X[goal] - x) / time,
                      .vy = 2 * height / (half - 1),
                      .ay = -2 * height / (half * (half - 1)),
                      .vy2 = (GOAL_Y - y) / time,
                      .color = isLast ? BEST_COLOR : RuleMath::GetAryRateIndex2(COLOR_WEIGHTS)});
}

void BallVote::Step() {
    for (int& shine : shines_) shine = std::max(shine - 1, 0);
    for (Ball& ball : balls_) {
        const int before = ball.x;
        ball.x += ball.vx;
        // Speed changes before place; the arc from Throw is worked out for this order.
        ball.vy += ball.ay;
        ball.y += ball.vy + ball.vy2;
        Bounce(ball, before);
    }
    // Land also counts the score, which works because erase_if asks once for each ball.
    std::erase_if(balls_, [this](const Ball& ball) { return Land(ball); });
}

// Each goal stands between two bars, which throw a ball back from their sides and tops.
void BallVote::Bounce(Ball& ball, int before) const {
    for (const int goal : GOAL_X) {
        // For the goal at 7500 the bars reach from 5750 to 7350 and from 7650 to 9250.
        for (const int left : {goal - OPENING - BAR_WIDTH, goal + OPENING}) {
            const int right = left + BAR_WIDTH, ballLeft = ball.x - BALL_W / 2, ballRight = ballLeft + BALL_W;
            const bool isBeside = ballLeft > right || ballRight < left;
            const bool isAboveOrBelow = ball.y > BAR_TOP || ball.y + BALL_H < 0;
            if (isBeside || isAboveOrBelow) continue;
            const bool hitsSide = ball.y + BALL_H <= BAR_TOP || ballLeft < left;
            if (hitsSide) {
                ball.vx = -Part(ball.vx, 20, 80);
                // The place before the step tells from which side the ball came: for the bar from
                // 5750 to 7350, one from 6000 is put back to 5750.
                ball.x = before < left + BAR_WIDTH / 2 ? left : right;
                continue;
            }
            constexpr int TURNS_BACK = 30;
            // Mirrors the depth it sank in: 1400 becomes 1600.
            ball.y = BAR_TOP + std::abs(BAR_TOP - ball.y);
            const int speed = Part(ball.vx, 50, 90);
            ball.vx = Happens(TURNS_BACK) ? -speed : speed;
            ball.vy = -Part(ball.vy, 60, 90);
            // The aimed flight is over; from here only the throw's own speed and ay move it up and
            // down.
            ball.vy2 = 0;
            ++ball.bounces;
        }
    }
}

bool BallVote::Land(const Ball& ball) {
    constexpr int DEPTH = -1500, MOST_BOUNCES = 4, REACH = 950, SHINE_FRAMES = 5;
    if (ball.y >= DEPTH && ball.bounces <= MOST_BOUNCES) return false;
    for (std::size_t goal = 0; goal < GOAL_X.size(); ++goal) {
        // 950 is half the opening and half a bar, so the reaches of two goals never overlap. A
        // ball outside them all vanishes without a score.
        if (std::abs(ball.x - GOAL_X[goal]) > REACH) continue;
        scores_[goal] += WORTH[ball.color];
        shines_[goal] = SHINE_FRAMES;
        break;
    }
    return true;
}

int BallVote::Winner() const {
    return static_cast<int>(std::ranges::max_element(scores_) - scores_.begin());
}
// Before anything has scored, three zeros are a tie as well.
bool BallVote::IsTied() const {
    return std::ranges::count(scores_, *std::ranges::max_element(scores_)) > 1;
}

} // namespace lumistra
