#pragma once
// Short animations over a window: icons that slide or rise, sparkles, fireworks. A number, effectSum_, may grow with them.

#include "world/tables/Names.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class WindowEffects {
public:
    // The kinds are MapEffects::EFID_SUB_... Each waits the given frames before it shows. The value is what PUPEFF_SUMEXP adds,
    // and for TRESURE_KIRAKIRA_ the frames until its sparkles are widest apart.
    void AddEffectAnime(int id, int sx, int sy, int wait, int value);
    // Slides, for 8 frames at most.
    void AddEffectIconMove(int x1, int y1, int x2, int y2, int moveTime, int iconType, int iconIndex, int wait);
    // Rises, slows down and rests until endTime. Icon type -1 shows iconIndex as experience.
    void AddEffectIconMoveV0(int x1, int y1, int x2, int y2, int moveTime, int endTime, int iconType, int iconIndex, int wait);
    void UpdateEffect();
    void DrawEffect(Graphics& g) const;
    void RemoveeEffect() { effects_.clear(); }
    bool HasEffects() const { return !effects_.empty(); }

    std::int64_t effectSum_ = 0; // what effects of the kind EFID_SUB_PUPEFF_SUMEXP have added up

private:
    struct Effect {
        int id;
        int count; // below 0 it waits
        int x1, y1, x2 = 0, y2 = 0;
        int value = 0; // of moves, their time
        int endTime = 0;
        int iconType = 0, iconIndex = 0;
    };
    bool Step(Effect& effect);
    static void DrawMoved(Graphics& g, const Effect& effect);

    std::vector<Effect> effects_;
};

} // namespace lumistra
