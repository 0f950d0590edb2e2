/*
 * Adds echoes to a sound in place. Each sample goes through six walls side by side, whose mean
 * then passes three blurs in a row. The sound keeps its length, so echoes beyond its end are lost.
 */
#include "tools/packer/Room.h"

namespace lumistra::packer {

namespace {

// Walls at different distances throw the sound back again and again, duller each time.
class Wall {
public:
    explicit Wall(std::size_t distance) : echo_(distance) {}

    float Next(float sound) {
        constexpr float KEPT = 0.78f, DULLNESS = 0.35f;
        // Read before it is overwritten, the cell holds what came in one distance ago. A lone 1
        // returns as 1, then as 0.65 * 0.78 = 0.507; a KEPT of 1 or more could keep it from dying
        // away.
        const float echo = echo_[at_];
        dull_ = echo + (dull_ - echo) * DULLNESS;
        echo_[at_] = sound + dull_ * KEPT;
        at_ = (at_ + 1) % echo_.size();
        return echo;
    }

private:
    Samples echo_;
    std::size_t at_ = 0;
    float dull_ = 0;
};

// Blurs single echoes into a wash without colouring it.
class Blur {
public:
    explicit Blur(std::size_t length) : kept_(length) {}

    float Next(float sound) {
        constexpr float SHARE = 0.5f;
        // A lone 1 leaves as -0.5, then as 0.75 and 0.375, one length apart.
        const float before = kept_[at_], after = before - sound * SHARE;
        kept_[at_] = sound + after * SHARE;
        at_ = (at_ + 1) % kept_.size();
        return after;
    }

private:
    Samples kept_;
    std::size_t at_ = 0;
};

} // namespace

void AddRoom(Samples& sound, double amount) {
    if (amount <= 0) return;
    Wall walls[] = {Wall(1557), Wall(1617), Wall(1491), Wall(1422), Wall(1277), Wall(1356)};
    Blur blurs[] = {Blur(556), Blur(441), Blur(225)};
    for (float& sample : sound) {
        float echo = 0;
        for (Wall& wall : walls) echo += wall.Next(sample) / std::size(walls);
        for (Blur& blur : blurs) echo = blur.Next(echo);
        sample += echo * static_cast<float>(amount);
    }
}

} // namespace lumistra::packer
