#pragma once
// How loud music and sounds are: the settings know five levels of each, and 0 for none.

#include "app/SoundBase.h"
#include "app/SoundPlayer.h"

namespace lumistra {

inline int VolumeOf(int level) {
    return level * SoundBase::MAX_VOLUME / 5;
}

inline void SetLoudness(int type, int level) {
    SoundPlayer& player = SoundPlayer::GetInstance();
    player.SetVolume(type, VolumeOf(level));
    player.SetMute(type, level == 0);
}

} // namespace lumistra
