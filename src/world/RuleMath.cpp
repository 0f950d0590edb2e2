/*
 * Holds the longer calculations of the rules: weighted draws, curves of movement and distances on
 * the ground. The draws take their numbers from the shared generator, so each one shifts the
 * results of later draws, while the curves and the geometry depend on their arguments alone.
 */
#include "world/RuleMath.h"

#include "world/MapEffects.h"

namespace lumistra {

int RuleMath::GetAryRateIndex(std::span<const int> thresholds) {
    if (thresholds.empty()) ThrowOutOfRange(-1, 0);
    // The last threshold is the total: with {5, 8, 10} a drawn 6 is not below 5 but below 8, which
    // gives index 1.
    const int drawn = Random(thresholds.back());
    for (std::size_t i = 0; i < thresholds.size(); ++i)
        if (drawn < thresholds[i]) return static_cast<int>(i);
    return 0;
}

int RuleMath::GetAryRateIndex2(std::span<const int> weights) {
    int sum = 0;
    for (const int weight : weights) sum += weight;
    // Random(0) would answer an unbounded number, so this case is settled before drawing.
    if (sum == 0) return 0;
    int drawn = Random(sum);
    for (std::size_t i = 0; i < weights.size(); ++i) {
        if (drawn < weights[i]) return static_cast<int>(i);
        // Taking off each weight that was passed saves building sums: with {5, 3, 2} a drawn 6
        // becomes 1, which is below 3, so index 1.
        drawn -= weights[i];
    }
    return 0;
}

// It slows down until it is at the top after half the time, and goes on falling in the same way.
float RuleMath::GetParabolaValue(float distance, int time, int nowCnt) {
    const int half = time / 2;
    const float start = MapEffects::SetVStop(distance, half), change = MapEffects::SetAStop(distance, half);
    const auto count = static_cast<float>(nowCnt);
    // A hop of 12 in 10 steps starts at 6 and changes by -1.2: it is at 12 at steps 4 and 5 and
    // back at 0 at step 9. Later steps would be negative and are held at 0.
    return std::max(start * count + change * count * (count + 1) * 0.5f, 0.0f);
}

std::vector<float> RuleMath::SetMoveData1(float distance, int time) {
    float speed = MapEffects::SetVStop(distance, time);
    const float change = MapEffects::SetAStop(distance, time);
    std::vector<float> ways(static_cast<std::size_t>(time));
    float way = 0;
    for (float& covered : ways) {
        // Changing the speed first makes the last entry the full distance: 10 in 5 steps gives 4,
        // 7, 9, 10, 10.
        speed += change;
        covered = way += speed;
    }
    return ways;
}

float RuleMath::GetDistanceFromPos(const Vector3D& a, const Vector3D& b, const Vector3D& c) {
    // A negative product means that c lies beyond this end, where the end itself is nearest, not
    // the line.
    if (Dot(b - a, c - a) < 0) return Abs(c, a);
    if (Dot(a - b, c - b) < 0) return Abs(c, b);
    return std::abs(Cross(b - a, c - a)) / Abs(a, b);
}

Vector3D RuleMath::GetCrossPoint(const Vector3D& a, const Vector3D& b, const Vector3D& c, bool limit) {
    const Vector3D line = b - a;
    // The share of the way from a to b. For a at (0, 0), b at (4, 0) and c at (1, 3) it is 4 / 16,
    // which gives the point (1, 0).
    const float t = Dot(line, c - a) / Dot(line, line);
    if (limit && t <= 0) return a;
    if (limit && t >= 1) return b;
    return {a.x_ + t * line.x_, 0, a.z_ + t * line.z_};
}

} // namespace lumistra
