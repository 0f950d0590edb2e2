#pragma once
// The game's music, effects and jingles, by their number in the sound set (RESSOUND_).

namespace lumistra {

class GameSound {
public:
    void PlayBgm(int bgm); // -1: none from now on, but what plays goes on
    void ResumeBgm();      // music that loops for ever goes on after the device has stopped it
    void StopBgm();
    void PlaySe(int se);
    void PlayJingle(int jingle); // the music is silent meanwhile
    static int GetMainBGM() { return 0; }

private:
    int oldBgmId_ = -1;
};

} // namespace lumistra
