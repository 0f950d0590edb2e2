#pragma once
// Sound: clips that are decoded while they play, and channels that play them. Without a sound card everything behaves the
// same and nothing is heard.

#include "core/LiveObjects.h"
#include "core/Ref.h"

#include <memory>
#include <string>
#include <string_view>

namespace lumistra::engine {

class AudioClip : public Object, Counted<AudioClip> {
public:
    static constexpr const char* CLASS_NAME = "AudioClip";

    // A packaged clip by its path without ending, such as "Data/sound/door"; none where there is no such clip.
    static Ref<AudioClip> Load(std::string_view path);

    const std::string& Path() const { return path_; }
    float Seconds() const { return seconds_; }

    struct Data;
    const std::shared_ptr<const Data>& GetData() const { return data_; }

private:
    std::string path_;
    float seconds_ = 0;
    std::shared_ptr<const Data> data_;
};

class AudioChannel : Counted<AudioChannel> {
public:
    static constexpr const char* CLASS_NAME = "AudioChannel";

    AudioChannel();
    ~AudioChannel();
    AudioChannel(const AudioChannel&) = delete;

    void SetClip(Ref<AudioClip> clip); // none stops
    const Ref<AudioClip>& GetClip() const;
    void Play(); // from the beginning
    void Stop();
    // True from the moment of Play, also while the program is paused, until a clip that does not loop has ended.
    bool IsPlaying() const;

    void SetVolume(float volume); // 0 to 1
    void SetPitch(float factor);
    void SetLoop(bool loop); // without a gap
    float GetTime() const;
    void SetTime(float seconds);

    struct Voice;

private:
    std::unique_ptr<Voice> voice_;
};

class Audio {
public:
    static void SetPaused(bool paused); // the program is in the background
    static void Reset();                // opens the sound device again
};

} // namespace lumistra::engine
