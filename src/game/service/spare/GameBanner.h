#pragma once
// A strip of the maker's own pictures, for as long as no advert has loaded there. They take turns, and lead to the maker's site.

#include "base/JRandom.h"
#include "base/JSystem.h"
#include "core/Ref.h"
#include "input/surface/SurfaceBase.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class Image;

class GameBanner : public SurfaceBase {
public:
    static constexpr const char* FILENAMES[] = {"friend_banner_00.png", "park_banner_00.png", "park_banner_01.png",
                                                "park_banner_02.png",   "park_banner_03.png", "park_banner_04.png"};

    const char* ClassName() const override { return "GameBanner"; }
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}
    void Draw(Graphics& g) override;
    void OnTouchEvent(TouchEvent& e) override;

    bool Visible() const;
    // The first picture is that of friends; afterwards any other than the present one.
    std::vector<int> Candidates() const;

private:
    void Load();

    Ref<Image> image_;
    int current_ = -1;
    std::int64_t currentBeginTime_ = 0;
    const std::int64_t showBeginTime_ = JSystem::CurrentTimeMillis();
    JRandom random_;
};

} // namespace lumistra
