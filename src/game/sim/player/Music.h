#pragma once
// The music of the game screens: the town's own, of which a beginning leads into a loop, or another tune for a while.

namespace lumistra {

class Music {
public:
    int bgmId_ = 0; // 0: the town's
    int loopNum_ = -1;

    void Change_bgm(int bgmId, int loopNum = -1); // after the title tune, 0 goes on with the town's loop
    void Update_bgm();                            // each frame of a game screen
    void PlayMainBgm();
    void ChMainBgmMaeFinish();

private:
    int MainTrack() const; // -1 when the town has no music
};

} // namespace lumistra
