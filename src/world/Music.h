#pragma once
// The music of the game screens: the town's own, of which a beginning leads into a loop, or another tune for a while. And what is
// heard of a person in view.

#include "world/tables/Places.h"

namespace lumistra {

class Music {
public:
    static constexpr int TOWN_MUSIC = 0;   // instead of a track; track 0 itself is only heard as a town's
    static constexpr int TOWN_FOLLOWS = 0; // as loopNum of the title tune: the town's loop follows it, not its own
    int bgmId_ = TOWN_MUSIC;
    int loopNum_ = -1;

    void Change_bgm(int bgmId, int loopNum = -1);
    void Update_bgm();         // each frame of a game screen
    void PlayMainBgm();        // the beginning of the town's music
    void ChMainBgmMaeFinish(); // its loop, when the beginning has ended

    static void PlaySeMain(int se, const CameraPoint& cpos); // in a shop only if the place is in view

private:
    int MainTrack() const; // -1 when the town has no music
};

} // namespace lumistra
