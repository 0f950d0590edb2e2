/*
 * Keeps the settings of a sound and passes a change on to the channel it is heard through, if the
 * player has given it one. Without a channel the value waits in its field until the next start.
 */
#include "app/SoundBase.h"

#include "app/SoundPlayer.h"
#include "base/Hooks.h"
#include "engine/AudioChannel.h"

namespace lumistra {

SoundBase::SoundBase(Ref<engine::AudioClip> clip, int type, int loop) : data_(std::move(clip)), type_(type), loop_(loop) {}

void SoundBase::SetLoop(int loop) {
    loop_ = loop;
    OnUiThread([&] {
        if (const auto channel = SoundPlayer::GetInstance().GetAudioSource(*this)) channel->SetLoop(loop == LOOP_INFINITY);
    });
}

void SoundBase::SetPitch(float pitch) {
    pitch_ = pitch;
    OnUiThread([&] {
        if (const auto channel = SoundPlayer::GetInstance().GetAudioSource(*this)) channel->SetPitch(pitch);
    });
}

void SoundBase::SetBaseVolume(int volume) {
    baseVolume_ = volume;
    const SoundPlayer& player = SoundPlayer::GetInstance();
    // The virtual SetVolume mixes the base volume in, so the field must be set before.
    SetVolume(player.GetVolume(type_), player.IsMute(type_));
}

void SoundBase::Dispose() {
    OnUiThread([this] { data_.Reset(); });
    type_ = TYPE_BGM;
}

} // namespace lumistra
