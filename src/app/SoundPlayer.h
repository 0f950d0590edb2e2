#pragma once
// Plays music and effects, from any thread. A few sounds are heard at a time, each through a port; a more important one takes
// the port of a lesser one. Volume and mute of each type act at once on what is looping. A jingle silences the music until a
// second after its end.

#include "core/Ref.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace lumistra {

namespace engine {
class AudioChannel;
}
class SoundBase;

class SoundPlayer {
public:
    static SoundPlayer& GetInstance();
    static void Init(bool usePort = true); // begins anew, with ports in any case
    static void Dispose();                 // stops everything; the next call of GetInstance begins anew
    ~SoundPlayer();

    void Play(const Ref<SoundBase>& s);
    void Stop(const Ref<SoundBase>& s);
    void StopAll(); // all that is looping

    // --- By type of sound
    void SetVolume(int type, int volume); // 0 to 255
    int GetVolume(int type) const { return Of(type).volume; }
    void SetMute(int type, bool mute);
    bool IsMute(int type) const { return Of(type).mute; }
    void SetMasterVolume(int type, int vol); // 0 is off, anything above is on
    void ReflectVolumeAndMute();

    // --- Jingles. Those of this game are in world/GameSound.h.
    void PlayJingle(const Ref<SoundBase>& sound); // none ends it
    void UpdateJingle();                          // once a frame

    void Suspend() { suspend2_ = true; } // the program is in the background; the engine silences it
    void Resume() { suspend2_ = false; }
    bool IsSuspended() const { return suspend2_; }

    // --- For devices with a silent mode, or with music of another program; this one tells of neither.
    bool IsSilentMode() const { return isSilentMode_; } // nothing is played
    bool IsOtherAudioPlay() const { return isOtherAudioPlay_; }
    void UpdateOtherAudioPlay() {}
    void OnReceive(Ptr<Object> /*context*/, Ptr<Object> /*intent*/) {}

    // --- Ports, on the UI thread
    static constexpr int NO_PORT = -1;
    int GetPort(int priority); // for a sound of that priority
    void SetPort(int port, const Ref<SoundBase>& sound);
    void RemovePort(int port);
    void RemovePort(const SoundBase& sound);
    Ptr<engine::AudioChannel> GetAudioSource(const SoundBase& sound) const; // none when it is not heard
    void SetPortMax(int max);
    int GetPortMax() const { return static_cast<int>(port_.size()); }

    void AddPlayingList(const Ref<SoundBase>& sb);
    void RemovePlayingList(const SoundBase& sb);
    const std::vector<Ref<SoundBase>>& GetPlayingList() const { return playingList_; } // the looping ones

private:
    struct Port {
        std::unique_ptr<engine::AudioChannel> component;
        Ref<SoundBase> sound;
    };
    enum class JingleState { None, Play, End };
    struct Type {
        int volume = 127;
        bool mute = false;
        int master = 1; // 0 or 1
    };

    SoundPlayer();
    Type& Of(int type) { return types_.at(type); }
    const Type& Of(int type) const { return types_.at(type); }
    Port& At(int port) { return port_.at(port); }
    void Reflect(int type);

    std::array<Type, 2> types_;
    std::vector<Port> port_;
    std::vector<Ref<SoundBase>> playingList_;
    bool suspend2_ = false, isSilentMode_ = false, isOtherAudioPlay_ = false;

    JingleState jingleState_ = JingleState::None;
    Ref<SoundBase> jingle_;
    std::int64_t jingleEndTime_ = 0; // ms
    int jingleBgmVolume_ = -1;       // of the music before the jingle; -1: none is kept
    bool playJingleNow_ = false;     // PlayJingle itself sets volumes
};

} // namespace lumistra
