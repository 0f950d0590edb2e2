#pragma once
// The music of the game screens: the town's own, of which a beginning leads into a loop, or another tune for a while. And what is
// heard of a person in view.

#include "world/tables/Places.h"

namespace lumistra {

class Music {
public:
    static constexpr int TOWN_MUSIC = 0;
    int bgmId_ = TOWN_MUSIC;
    int loopNum_ = -1;

    void Change_bgm(int bgmId, int loopNum = -1); // after the title tune, loopNum 0 goes on with the town's loop
    void Update_bgm();                            // each frame of a game screen
    void PlayMainBgm();
    void ChMainBgmMaeFinish();

    static void PlaySeMain(int se, const CameraPoint& cpos);

private:
    int MainTrack() const; // -1 when the town has no music
};

} // namespace lumistra
