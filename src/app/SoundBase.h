#pragma once
// A sound, music or effect, and how it is to be played. It is heard while one of the player's ports holds it.

#include "core/LiveObjects.h"
#include "core/Ref.h"

#include <string>

namespace lumistra {

namespace engine {
class AudioClip;
}

class SoundBase : public Object, Counted<SoundBase> {
public:
    static constexpr const char* CLASS_NAME = "SoundBase";

    static constexpr int TYPE_BGM = 0, TYPE_SE = 1, TYPE_MAX = 2;
    static constexpr int LOOP_NONE = 0, LOOP_INFINITY = -1, LOOP_MAX = 255;                     // the last two play without end
    static constexpr int MIN_PRIORITY = 0, NORM_PRIORITY = 1, MAX_PRIORITY = 2, MAX_PRIO = 255; // the last one is not used
    static constexpr int NO_DATA = 0, READY = 1, PLAYING = 2, PAUSED = 3;                       // READY is never answered
    static constexpr int MAX_VOLUME = 255, MAX_VOLUME_SPF = 127;                                // the second one is not used
    static constexpr int EVENT_END = -1, EVENT_LOOP = -2, EVENT_PAUSE = -3;                     // never raised

    SoundBase(Ref<engine::AudioClip> clip, int type, int loop);

    // The player calls these with its volume of the sound's type.
    virtual void Play(int volume, bool mute) = 0; // from the start, also when it plays already
    virtual void SetVolume(int volume, bool mute) = 0;
    virtual void Stop() = 0;
    virtual int GetState() const = 0;
    virtual void Dispose(); // the object stays, without data

    const std::string& GetName() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    std::string ToString() const { return "[" + name_ + "] Sound"; }
    int GetSoundType() const { return type_; }
    void SetSoundType(int type) { type_ = type; }
    int GetLoop() const { return loop_; }
    void SetLoop(int loop);
    float GetPitch() const { return pitch_; }
    void SetPitch(float pitch);
    void SetBaseVolume(int volume); // of this sound among the others, 0 to 255
    int GetPriority() const { return priority_; }
    const Ref<engine::AudioClip>& GetData() const { return data_; }

protected:
    std::string name_;
    Ref<engine::AudioClip> data_;
    int type_, loop_;
    int priority_ = NORM_PRIORITY; // when ports are short; given at each play
    float pitch_ = 1;
    int baseVolume_ = MAX_VOLUME;
};

} // namespace lumistra
