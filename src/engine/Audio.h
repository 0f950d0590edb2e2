#pragma once
// The sound device, and the thread that feeds all playing channels. Without a sound card everything takes its time as usual
// and nothing is heard.

#include <mutex>

namespace lumistra::engine {

class AudioChannel;

class Audio {
public:
    static void Open();                 // otherwise the first channel does, and waits for it
    static void SetPaused(bool paused); // the program is in the background
    static void Reset();                // opens the sound device again

private:
    friend class AudioChannel;
    static std::mutex& Lock(); // guards what channels own of the device
    static void Add(AudioChannel& channel);
    static void Remove(AudioChannel& channel);
    static void FeedSoon();

    struct Mixer;
    static Mixer& TheMixer();
};

} // namespace lumistra::engine
