/*
 * Runs all sound through one mixer, which owns the OpenAL device and a detached thread. The thread
 * sleeps until a channel plays, then works in rounds: it replaces a lost device and lets playing
 * channels refill their buffers. One lock guards the device, the channel list and the flags, and
 * FeedSoon wakes the thread after a change. Where no device opens, the thread takes the samples
 * from a loopback device in real time and drops them.
 */
#include "engine/Audio.h"

#include "core/Lasting.h"
#include "engine/AudioChannel.h"
#include "engine/DebugLog.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <cstdlib>
#include <thread>
#include <vector>

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace lumistra::engine {

namespace {

using Time = std::chrono::steady_clock; // sound keeps real time, also in tests that have a clock of their own

// At 44100 Hz the 8 buffers of a channel, 2048 frames each, last about 370 ms, so a late round
// does not empty them.
constexpr auto FEED_INTERVAL = std::chrono::milliseconds(20);
constexpr int SILENT_RATE = 44100;
constexpr int SILENT_FRAMES = 1024;

} // namespace

struct Audio::Mixer {
    Mixer();

    void Open();
    void OpenSilence();
    void Reset();
    void PauseDevice() const;
    bool IsLost() const;
    [[noreturn]] void Work();
    bool HasWork() const;
    void PassTime();

    std::mutex lock; // guards everything here and the sources of the channels
    std::condition_variable asked;
    std::vector<AudioChannel*> channels;
    bool isPaused = false;
    bool isOver = false; // the process ends, and the sound library before this thread

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool isSilent = false;       // there is no sound card, and the thread takes the sound off the device
    Time::time_point takenUntil; // how far the thread has come with that
};

Audio::Mixer::Mixer() {
    Open();
    std::thread([this] { Work(); }).detach();
    // Waits for the lock, so a round under way ends first. After that HasWork stays false and the
    // thread no longer calls OpenAL.
    std::atexit([] {
        const std::lock_guard guard(TheMixer().lock);
        TheMixer().isOver = true;
    });
}

void Audio::Mixer::Open() {
    device = alcOpenDevice(nullptr);
    context = device ? alcCreateContext(device, nullptr) : nullptr;
    isSilent = context == nullptr;
    if (isSilent) OpenSilence();
    alcMakeContextCurrent(context);
    PauseDevice();
}

void Audio::Mixer::OpenSilence() {
    DebugLog::Write("no sound device: the program runs silent");
    if (device) alcCloseDevice(device);
    device = alcLoopbackOpenDeviceSOFT(nullptr);
    const ALCint attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, SILENT_RATE, 0};
    context = alcCreateContext(device, attributes);
    takenUntil = Time::now();
}

// Needs the lock. Sources and buffers belong to the context, so channels drop them before it goes
// and make new ones after. Their readers stay, so a playing clip goes on, without what was still
// queued.
void Audio::Mixer::Reset() {
    for (AudioChannel* channel : channels) channel->Close();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
    Open();
    for (AudioChannel* channel : channels) channel->Open();
}

void Audio::Mixer::PauseDevice() const {
    if (isSilent) return;
    if (isPaused)
        alcDevicePauseSOFT(device);
    else
        alcDeviceResumeSOFT(device);
}

// The player has pulled out the headphones, or the sound server has ended.
bool Audio::Mixer::IsLost() const {
    ALCint isConnected = 1;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return isConnected == 0;
}

void Audio::Mixer::Work() {
    std::unique_lock guard(lock);
    for (;;) {
        if (!HasWork()) {
            asked.wait(guard, [this] { return HasWork(); });
            // Otherwise PassTime would make up for the idle time at once, with 430 steps after ten
            // seconds.
            takenUntil = Time::now();
        }
        if (IsLost()) Reset();
        if (isSilent) PassTime();
        for (AudioChannel* channel : channels) {
            if (channel->IsPlaying()) channel->Feed();
        }
        asked.wait_for(guard, FEED_INTERVAL);
    }
}

bool Audio::Mixer::HasWork() const {
    return !isPaused && !isOver && std::ranges::any_of(channels, &AudioChannel::IsPlaying);
}

void Audio::Mixer::PassTime() {
    static std::int16_t unheard[2 * SILENT_FRAMES];
    // 1024 / 44100 s is about 23.2 ms. The seconds turn into the clock's finer unit before the
    // division, which would otherwise give 0.
    constexpr Time::duration step = Time::duration(std::chrono::seconds(SILENT_FRAMES)) / SILENT_RATE;
    // Only whole steps are taken: after 50 ms two, and the other 3.6 ms count in the next round.
    for (; Time::now() - takenUntil >= step; takenUntil += step) alcRenderSamplesSOFT(device, unheard, SILENT_FRAMES);
}

Audio::Mixer& Audio::TheMixer() {
    return Only<Mixer>(); // its thread runs until the process ends
}

void Audio::Open() {
    TheMixer();
}

std::mutex& Audio::Lock() {
    return TheMixer().lock;
}

void Audio::Add(AudioChannel& channel) {
    // Lock makes the mixer on first use, so the context exists before the channel's source.
    const std::lock_guard guard(Lock());
    channel.Open();
    TheMixer().channels.push_back(&channel);
}

// Once this returns, the thread cannot reach the channel any more.
void Audio::Remove(AudioChannel& channel) {
    const std::lock_guard guard(Lock());
    channel.Close();
    std::erase(TheMixer().channels, &channel);
}

void Audio::FeedSoon() {
    TheMixer().asked.notify_one();
}

void Audio::SetPaused(bool paused) {
    const std::lock_guard guard(Lock());
    TheMixer().isPaused = paused;
    TheMixer().PauseDevice();
    FeedSoon();
}

void Audio::Reset() {
    const std::lock_guard guard(Lock());
    TheMixer().Reset();
}

} // namespace lumistra::engine
