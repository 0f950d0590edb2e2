#pragma once
// Plays one clip at a time.

#include "core/LiveObjects.h"
#include "core/Ref.h"

#include <array>
#include <atomic>
#include <memory>
#include <vector>

namespace lumistra::engine {

class AudioClip;
class ClipReader;

class AudioChannel : Counted<AudioChannel> {
public:
    static constexpr const char* CLASS_NAME = "AudioChannel";

    AudioChannel();
    ~AudioChannel();
    AudioChannel(const AudioChannel&) = delete;

    void SetClip(Ref<AudioClip> clip); // ends what plays; none leaves the channel empty
    void Play();                       // from the beginning, also what plays already
    void Stop();
    // True from the moment of Play, also while the program is paused, until a clip that does not loop has ended.
    bool IsPlaying() const { return isPlaying_; }

    void SetVolume(float volume); // 0 to 1
    float GetVolume() const { return volume_; }
    void SetPitch(float factor); // 1 is the clip's own
    void SetLoop(bool loop);     // without a gap

private:
    friend class Audio; // calls these with its lock held
    void Open();
    void Close();
    void Feed();

    void Halt();
    bool Queue(unsigned buffer);

    static constexpr int BUFFERS = 8;

    Ref<AudioClip> clip_;
    std::unique_ptr<ClipReader> reader_;
    std::atomic<bool> isPlaying_{false};
    float volume_ = 1, pitch_ = 1;
    bool isLooping_ = false;

    unsigned source_ = 0; // of OpenAL, as the buffers
    std::array<unsigned, BUFFERS> buffers_{};
    std::vector<unsigned> free_; // those that wait to be filled
};

} // namespace lumistra::engine
