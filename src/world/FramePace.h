#pragma once
// Makes up for a slow machine: measures the pictures of each second and says how many steps a frame should run.

#include <array>
#include <cstdint>
#include <vector>

namespace lumistra {

class FramePace {
public:
    static constexpr int FPS_SECONDS = 5; // that count

    void InitFpsBoost();  // measures anew; until then the steps stay as they are
    bool CheckFpsBoost(); // once a frame; whether the machine is slow
    int GetFpsSkipNum();  // steps for this frame

    // Lib_Development gives very slow machines more steps.
    int aveFps_ = 0;
    std::vector<int> frameSkipList_ = {1};

private:
    void SetFrameSkipList();

    std::array<int, FPS_SECONDS> fpsAve_{};
    int fpsAveFocus_ = 0, fpsCount_ = 0;
    int frameSkipCount_ = 0;
    bool frameSkip_ = false;
    std::int64_t nextTime_ = 0;
};

} // namespace lumistra
