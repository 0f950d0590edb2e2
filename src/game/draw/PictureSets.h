#pragma once
// The sets of pictures and sprite animations that the game has loaded. A set is none until then.

#include "core/Ref.h"

namespace lumistra {

class ResourceManager;

class PictureSets {
public:
    static PictureSets& GetInstance();

    Ref<ResourceManager> resCom_;              // windows, icons, digits and whatever else many screens show
    Ref<ResourceManager> resMapChip_;          // a shop's tiles and things
    Ref<ResourceManager> resMapChipNight_;     // the same at night
    Ref<ResourceManager> resMapChipTown_;      // the town in the present season
    Ref<ResourceManager> resMapChipTownNight_; // and at night
    Ref<ResourceManager> resEffect_;
    Ref<ResourceManager> resHuman_; // guests
    Ref<ResourceManager> resClerk_; // staff
    Ref<ResourceManager> resComBuild_;
    Ref<ResourceManager> resComEventBack_;
    Ref<ResourceManager> resComContest_;
    Ref<ResourceManager> resComChara_; // portraits
    Ref<ResourceManager> resComNews_;
    Ref<ResourceManager> resFreePlay_; // system buttons, menu tabs, banners
    Ref<ResourceManager> resInstall_;

    void ChangeMapchipTownResourceManager(int season); // the town looks like it from now on

private:
    PictureSets();
    ~PictureSets();
};

} // namespace lumistra
