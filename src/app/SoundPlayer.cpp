/*
 * Shares a fixed number of channels, the ports, among all sounds and keeps volume and mute for
 * each type. Play hands these settings to the sound, which comes back for a port and, if it loops,
 * enters the playing list; a later change of the settings is passed on to the sounds in that list.
 * On top of this a jingle silences the music for a while, which needs UpdateJingle to be called
 * again and again until the volume is back. Work on ports and channels is sent to the UI thread.
 */
#include "app/SoundPlayer.h"

#include "app/SoundBase.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "engine/AudioChannel.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

constexpr auto& Instance = Only<std::unique_ptr<SoundPlayer>>;

constexpr int PORTS = 4;
constexpr std::int64_t JINGLE_PAUSE = 1000; // ms until the music returns

} // namespace

SoundPlayer& SoundPlayer::GetInstance() {
    if (!Instance()) {
        OnUiThread([] {
            // Looked at again because another thread may have had the player made before this step
            // got its turn on the UI thread.
            if (!Instance()) Instance().reset(new SoundPlayer);
        });
    }
    return *Instance();
}

void SoundPlayer::Init(bool) {
    Dispose();
    GetInstance();
}

void SoundPlayer::Dispose() {
    OnUiThread([] {
        if (Instance()) Instance()->StopAll();
        Instance().reset();
    });
}

SoundPlayer::SoundPlayer() {
    SetPortMax(PORTS);
}
SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::Play(const Ref<SoundBase>& s) {
    if (isSilentMode_) return;
    OnUiThread([&] {
        const Type& type = Of(s->GetSoundType());
        s->Play(type.volume * type.master, type.mute);
    });
}

void SoundPlayer::Stop(const Ref<SoundBase>& s) {
    s->Stop();
}

void SoundPlayer::StopAll() {
    // Each Stop takes the sound out of the list, and so the loop ends. The Ref made for the call
    // keeps the sound alive when the list lets go of it.
    OnUiThread([this] {
        while (!playingList_.empty()) Ref<SoundBase>(playingList_.front())->Stop();
    });
}

// --- By type of sound

void SoundPlayer::SetVolume(int type, int volume) {
    OnUiThread([&] {
        // PlayJingle also sets the music's volume, with playJingleNow_ on, and that must not wipe
        // the remembered value. If the game itself asks for 80 during a jingle, the music stays at
        // 80 afterwards.
        const bool isGamesChoice = type == SoundBase::TYPE_BGM && !playJingleNow_;
        if (isGamesChoice) jingleBgmVolume_ = -1; // the volume from before the jingle does not come back
        Of(type).volume = volume;
        Reflect(type);
    });
}

void SoundPlayer::SetMute(int type, bool mute) {
    OnUiThread([&] {
        Of(type).mute = mute;
        Reflect(type);
    });
}

void SoundPlayer::SetMasterVolume(int type, int vol) {
    type %= SoundBase::TYPE_MAX; // other numbers are allowed here alone
    // A switch rather than a scale: 50 becomes 1 and leaves a volume of 200 as it is, 0 makes it
    // 0.
    Of(type).master = std::clamp(vol, 0, 1);
    OnUiThread([&] { Reflect(type); });
}

void SoundPlayer::ReflectVolumeAndMute() {
    OnUiThread([this] {
        for (int type = 0; type < SoundBase::TYPE_MAX; ++type) Reflect(type);
    });
}

void SoundPlayer::Reflect(int type) {
    const Type& settings = Of(type);
    for (const Ref<SoundBase>& sound : playingList_)
        if (sound->GetSoundType() == type) sound->SetVolume(settings.volume * settings.master, settings.mute);
}

// --- Jingles

void SoundPlayer::PlayJingle(const Ref<SoundBase>& sound) {
    playJingleNow_ = true;
    const Finally end{[this] { playJingleNow_ = false; }};
    if (sound) {
        // A second jingle may begin while the first has the music at 0. The volume remembered
        // first, say 200, is then kept; reading it again would store 0 and leave the music silent.
        if (jingleBgmVolume_ == -1) jingleBgmVolume_ = GetVolume(SoundBase::TYPE_BGM);
        jingleState_ = JingleState::Play;
        jingle_ = sound;
        SetVolume(SoundBase::TYPE_BGM, 0);
        return Play(sound);
    }
    jingleState_ = JingleState::None;
    if (const Ref<SoundBase> last = std::exchange(jingle_, nullptr)) last->Stop();
    if (const int volume = std::exchange(jingleBgmVolume_, -1); volume != -1) SetVolume(SoundBase::TYPE_BGM, volume);
}

void SoundPlayer::UpdateJingle() {
    // A jingle that never got to play, for want of a port or of data, counts as ended too. If the
    // end is noticed at 5000 ms, the first call from 6000 on brings the music back.
    if (jingleState_ == JingleState::Play && (!jingle_ || jingle_->GetState() != SoundBase::PLAYING)) {
        jingleState_ = JingleState::End;
        jingle_.Reset();
        jingleEndTime_ = JSystem::CurrentTimeMillis();
    } else if (jingleState_ == JingleState::End && JSystem::CurrentTimeMillis() - jingleEndTime_ >= JINGLE_PAUSE) {
        PlayJingle(nullptr);
    }
}

// --- Ports

// A free one, or else that of the least important sound, up to the same priority. Sounds that have ended free theirs.
int SoundPlayer::GetPort(int priority) {
    for (int port = 0; port < GetPortMax(); ++port) {
        // A sound that ends by itself keeps its port until somebody asks for one.
        if (At(port).sound && !At(port).component->IsPlaying()) RemovePort(port);
    }
    const auto find = [this](auto matches) {
        const auto found = std::ranges::find_if(port_, matches);
        return found == port_.end() ? NO_PORT : static_cast<int>(found - port_.begin());
    };
    int port = find([](const Port& candidate) { return !candidate.sound; });
    // Say the ports hold priorities 2, 1, 0, 0. An effect with 0 gets the third port, the first
    // match. If all four held 2, it would get NO_PORT, but another looping sound would take over
    // the first port.
    for (int least = SoundBase::MIN_PRIORITY; port == NO_PORT && least <= priority; ++least) {
        port = find([least](const Port& candidate) { return candidate.sound->GetPriority() == least; });
    }
    return port;
}

void SoundPlayer::SetPort(int port, const Ref<SoundBase>& sound) {
    RemovePort(port);
    At(port).component->SetClip(sound->GetData());
    At(port).sound = sound;
}

void SoundPlayer::RemovePort(int port) {
    At(port).component->SetClip(nullptr);
    At(port).sound.Reset();
}

void SoundPlayer::RemovePort(const SoundBase& sound) {
    for (int port = 0; port < GetPortMax(); ++port) {
        if (At(port).sound.Get() == &sound) RemovePort(port);
    }
}

Ptr<engine::AudioChannel> SoundPlayer::GetAudioSource(const SoundBase& sound) const {
    const auto port = std::ranges::find(port_, &sound, [](const Port& candidate) { return candidate.sound.Get(); });
    return port == port_.end() ? nullptr : Ptr<engine::AudioChannel>(port->component);
}

void SoundPlayer::SetPortMax(int max) {
    OnUiThread([&] {
        // Ports that remain keep their channel and sound, so only new ones need a channel.
        port_.resize(max);
        for (Port& port : port_) {
            if (!port.component) port.component = std::make_unique<engine::AudioChannel>();
        }
    });
}

void SoundPlayer::AddPlayingList(const Ref<SoundBase>& sb) {
    // Listed once at most, however often it is added.
    if (std::ranges::find(playingList_, sb) == playingList_.end()) playingList_.push_back(sb);
}

void SoundPlayer::RemovePlayingList(const SoundBase& sb) {
    std::erase_if(playingList_, [&sb](const Ref<SoundBase>& sound) { return sound.Get() == &sb; });
}

} // namespace lumistra
