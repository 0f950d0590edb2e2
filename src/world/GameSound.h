#pragma once
// The game's music, effects and jingles, by their number in the sound set (RESSOUND_).

#include "core/Ref.h"

namespace lumistra {

class ResourceManager;
class SoundBase;

class GameSound {
public:
    Ref<ResourceManager> resSound_;       // none while the game is played without sounds
    Ref<SoundBase> Find(int index) const; // likewise

    void PlayBgm(int bgm); // -1: none from now on, but what plays goes on
    void ResumeBgm();      // music that loops for ever goes on after the device has stopped it
    void StopBgm();
    void PlaySe(int se);
    void PlayJingle(int jingle); // the music is silent meanwhile
    static int GetMainBGM() { return 0; }
    static void SetLoudness(int type, int level); // the settings know five levels of each type, and 0 for none

    // The music is silent until `wait` frames after the sound has ended. None ends it at once.
    void SetJingle(const Ref<SoundBase>& sound, int wait);
    const Ref<SoundBase>& GetJingle() const { return jingle_; }
    void UpdateJingle(); // once a frame

private:
    void ReachBeginning() const;

    int oldBgmId_ = -1;     // the music that was last asked for, with which ResumeBgm goes on
    Ref<SoundBase> jingle_; // none while music can be heard
    int jingleWait_ = 0;    // frames of silence that follow it
};

} // namespace lumistra
