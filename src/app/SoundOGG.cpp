/*
 * Plays a sound through one of the player's ports. A start asks the player for a port, binds the
 * sound to it and then sets up the channel found there. No method keeps the channel: it is looked
 * up again at each use, since another sound may have taken the port meanwhile. Looping sounds also
 * enter the player's list, through which later volume changes reach them.
 */
#include "app/SoundOGG.h"

#include "app/SoundPlayer.h"
#include "base/Graph.h"
#include "base/Hooks.h"
#include "engine/AudioChannel.h"
#include "engine/AudioClip.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

namespace {

// How loud a volume is, from 0 to 1. Speakers of desktops get a gentler curve.
float Loudness(int volume) {
    constexpr int EDITOR_PERCENT = 10;
    constexpr int CURVE_END = 204, BEND = -50; // up to this volume the curve rises, so bent,
    constexpr float CURVE_TOP = 0.6f;          // to this loudness
    // Whole numbers: in the editor 255 becomes 25, which on the plain scale is a loudness of about
    // 0.1.
    if (Config::HOST_EDITOR) volume = volume * EDITOR_PERCENT / 100;
    if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return static_cast<float>(volume) / SoundBase::MAX_VOLUME;
    return volume < SoundBase::MAX_VOLUME ? Graph::Easing(0.0f, CURVE_TOP, CURVE_END, volume, BEND) : 1;
}

} // namespace

Ref<SoundOGG> SoundOGG::Load(std::string_view file) {
    return New<SoundOGG>(engine::AudioClip::Load(file.substr(0, file.rfind('.'))), TYPE_SE, LOOP_NONE);
}

Ref<SoundOGG> SoundOGG::Load(InputStream&) {
    throw InvalidOperationException("load:ストリームからのロードは対応していません。");
}
Ref<SoundOGG> SoundOGG::Load(const Bytes&) {
    throw InvalidOperationException("load:バイナリからのロードは対応していません。");
}

void SoundOGG::Play(int volume, bool mute) {
    OnUiThread([&] {
        try {
            Start(volume, mute);
        } catch (const std::exception&) {
            Log::Info("SoundOGG.play", std::current_exception());
            Stop();
        }
    });
}

void SoundOGG::Start(int volume, bool mute) {
    SoundPlayer& player = SoundPlayer::GetInstance();
    if (GetState() == PLAYING) {
        SetVolume(volume, mute);
        return player.GetAudioSource(*this)->Play();
    }
    // A sound that has ended may still hold its port and a place in the list. Giving both up first
    // keeps it from ever holding two ports.
    Stop();
    // A muted effect takes no port from the others, while muted music does start and runs on
    // silently.
    if (mute && type_ == TYPE_SE) return;
    if (!data_) throw InvalidOperationException("there is no sound file for " + name_);
    // Looping sounds get 2, music played once 1, effects 0. Later requests for a port compare this
    // value with their own.
    priority_ = loop_ != LOOP_NONE ? MAX_PRIORITY : type_ == TYPE_BGM ? NORM_PRIORITY : MIN_PRIORITY;
    const int port = player.GetPort(priority_);
    if (port == SoundPlayer::NO_PORT) return;
    // Must come before the volume: SetVolume finds the channel through the port, and without one
    // it returns with nothing done.
    player.SetPort(port, ThisRef(this));
    SetVolume(volume, mute);
    const Ptr<engine::AudioChannel> channel = player.GetAudioSource(*this);
    channel->SetLoop(loop_ != LOOP_NONE);
    if (loop_ != LOOP_NONE) player.AddPlayingList(ThisRef(this));
    channel->SetPitch(pitch_);
    channel->Play();
}

void SoundOGG::SetVolume(int volume, bool mute) {
    OnUiThread([&] {
        const Ptr<engine::AudioChannel> channel = SoundPlayer::GetInstance().GetAudioSource(*this);
        if (!channel) return;
        const float level = Loudness(volume) * static_cast<float>(baseVolume_) / MAX_VOLUME;
        channel->SetVolume(mute ? 0 : std::clamp(level, 0.0f, 1.0f));
    });
}

void SoundOGG::Stop() {
    OnUiThread([this] {
        SoundPlayer::GetInstance().RemovePort(*this);
        SoundPlayer::GetInstance().RemovePlayingList(*this);
    });
}

int SoundOGG::GetState() const {
    if (!data_) return NO_DATA;
    return OnUiThread([this] {
        const Ptr<engine::AudioChannel> channel = SoundPlayer::GetInstance().GetAudioSource(*this);
        // PAUSED also stands for a sound that was never started, has ended or has lost its port.
        return channel && channel->IsPlaying() ? PLAYING : PAUSED;
    });
}

void SoundOGG::Dispose() {
    Stop();
    SoundBase::Dispose();
}

} // namespace lumistra
