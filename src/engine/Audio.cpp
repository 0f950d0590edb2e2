#include "engine/Audio.h"

#include "engine/AudioClip.h"
#include "engine/DebugLog.h"

#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace lumistra::engine {

namespace {

constexpr int BUFFERS = 4;
constexpr int BUFFERS_A_SECOND = 20;
constexpr auto REFILL_INTERVAL = std::chrono::milliseconds(15);
constexpr int SILENT_RATE = 44100;

class Mixer;
Mixer& TheMixer();

} // namespace

// The OpenAL side of a channel. Everything here is guarded by the mixer's lock.
struct AudioChannel::Voice {
    ALuint source = 0;
    std::array<ALuint, BUFFERS> buffers{};
    Ref<AudioClip> clip;
    std::unique_ptr<ClipReader> reader;
    std::deque<long> queued;  // the first frame of each queued buffer
    std::vector<ALuint> free; // buffers that wait to be filled
    float volume = 1, pitch = 1;
    bool isLooping = false, isPlaying = false;

    void Open();
    void Close();
    void Start(long frame);
    void Stop();
    void Refill();
    long Frame() const;
};

namespace {

// Owns the sound device and refills the playing voices on a thread of its own. Without a device it mixes into nothing, so
// that every sound still takes its time.
class Mixer {
public:
    Mixer() {
        Open();
        std::thread([this] { Work(); }).detach();
    }

    void Add(AudioChannel::Voice& voice) {
        const std::lock_guard guard(lock);
        voice.Open();
        voices_.push_back(&voice);
    }
    void Remove(AudioChannel::Voice& voice) {
        const std::lock_guard guard(lock);
        voice.Close();
        std::erase(voices_, &voice);
    }
    void SetPaused(bool paused) {
        const std::lock_guard guard(lock);
        isPaused = paused;
        for (const AudioChannel::Voice* voice : voices_) {
            if (voice->isPlaying) paused ? alSourcePause(voice->source) : alSourcePlay(voice->source);
        }
    }
    void Reset() {
        const std::lock_guard guard(lock);
        for (AudioChannel::Voice* voice : voices_) voice->Close();
        alcMakeContextCurrent(nullptr);
        if (context_) alcDestroyContext(context_);
        if (device_) alcCloseDevice(device_);
        Open();
        for (AudioChannel::Voice* voice : voices_) {
            voice->Open();
            if (voice->isPlaying) voice->Start(voice->reader ? voice->reader->Position() : 0);
        }
    }

    std::mutex lock;
    bool isPaused = false;

private:
    void Open() {
        renderSilence_ = nullptr;
        device_ = alcOpenDevice(nullptr);
        context_ = device_ ? alcCreateContext(device_, nullptr) : nullptr;
        if (!context_) OpenSilent();
        alcMakeContextCurrent(context_);
    }
    void OpenSilent() {
        DebugLog::Write("no sound device: the program runs silent");
        if (device_) alcCloseDevice(device_);
        const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
        device_ = open ? open(nullptr) : nullptr;
        if (!device_) return;
        const ALCint format[] = {
            ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, SILENT_RATE, 0};
        context_ = alcCreateContext(device_, format);
        renderSilence_ = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(device_, "alcRenderSamplesSOFT"));
    }
    void Work() {
        auto last = std::chrono::steady_clock::now();
        std::array<std::int16_t, 2 * 4096> unheard{};
        for (;;) {
            std::this_thread::sleep_for(REFILL_INTERVAL);
            const std::lock_guard guard(lock);
            const auto now = std::chrono::steady_clock::now();
            auto frames = std::chrono::duration_cast<std::chrono::microseconds>(now - last).count() * SILENT_RATE / 1'000'000;
            last = now;
            for (; renderSilence_ && context_ && frames > 0; frames -= 4096) {
                renderSilence_(device_, unheard.data(), static_cast<ALCsizei>(std::min<long long>(frames, 4096)));
            }
            if (isPaused) continue;
            for (AudioChannel::Voice* voice : voices_) {
                if (voice->isPlaying) voice->Refill();
            }
        }
    }

    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    LPALCRENDERSAMPLESSOFT renderSilence_ = nullptr;
    std::vector<AudioChannel::Voice*> voices_;
};

Mixer& TheMixer() {
    static Mixer& mixer = *new Mixer; // its thread runs until the process ends
    return mixer;
}

} // namespace

void AudioChannel::Voice::Open() {
    alGenSources(1, &source);
    alGenBuffers(BUFFERS, buffers.data());
    alSourcef(source, AL_GAIN, volume);
    alSourcef(source, AL_PITCH, pitch);
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    free.assign(buffers.begin(), buffers.end());
}

void AudioChannel::Voice::Close() {
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    alDeleteSources(1, &source);
    alDeleteBuffers(BUFFERS, buffers.data());
    queued.clear();
}

void AudioChannel::Voice::Start(long frame) {
    Stop();
    if (!clip) return;
    reader = std::make_unique<ClipReader>(clip->GetData());
    reader->Seek(frame);
    isPlaying = true;
    Refill();
    if (TheMixer().isPaused) alSourcePause(source);
}

void AudioChannel::Voice::Stop() {
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    queued.clear();
    free.assign(buffers.begin(), buffers.end());
    isPlaying = false;
}

void AudioChannel::Voice::Refill() {
    ALint processed = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &processed);
    for (; processed > 0; --processed) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        free.push_back(buffer);
        if (!queued.empty()) queued.pop_front();
    }
    const AudioClip::Data& data = *clip->GetData();
    const long frames = data.rate / BUFFERS_A_SECOND;
    thread_local std::vector<std::int16_t> samples;
    samples.resize(static_cast<std::size_t>(frames * data.channels));
    while (!free.empty()) {
        const long first = reader->Position();
        const long count = reader->Read(samples.data(), frames, isLooping);
        if (count == 0) break;
        alBufferData(free.back(), data.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                     static_cast<ALsizei>(count * data.channels * 2), data.rate);
        alSourceQueueBuffers(source, 1, &free.back());
        free.pop_back();
        queued.push_back(first);
    }
    if (queued.empty()) {
        isPlaying = false;
        return;
    }
    ALint state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) alSourcePlay(source);
}

long AudioChannel::Voice::Frame() const {
    if (queued.empty()) return 0;
    ALint offset = 0;
    alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
    const long size = clip->GetData()->rate / BUFFERS_A_SECOND;
    const auto index = std::min<std::size_t>(static_cast<std::size_t>(offset / size), queued.size() - 1);
    return queued[index] + offset % size;
}

AudioChannel::AudioChannel() : voice_(std::make_unique<Voice>()) {
    TheMixer().Add(*voice_);
}
AudioChannel::~AudioChannel() {
    TheMixer().Remove(*voice_);
}

void AudioChannel::SetClip(Ref<AudioClip> clip) {
    const std::lock_guard guard(TheMixer().lock);
    voice_->Stop();
    voice_->clip = std::move(clip);
}

const Ref<AudioClip>& AudioChannel::GetClip() const {
    return voice_->clip;
}

void AudioChannel::Play() {
    const std::lock_guard guard(TheMixer().lock);
    voice_->Start(0);
}

void AudioChannel::Stop() {
    const std::lock_guard guard(TheMixer().lock);
    voice_->Stop();
}

bool AudioChannel::IsPlaying() const {
    const std::lock_guard guard(TheMixer().lock);
    return voice_->isPlaying;
}

void AudioChannel::SetVolume(float volume) {
    const std::lock_guard guard(TheMixer().lock);
    voice_->volume = volume < 0 ? 0 : volume > 1 ? 1 : volume;
    alSourcef(voice_->source, AL_GAIN, voice_->volume);
}

void AudioChannel::SetPitch(float factor) {
    const std::lock_guard guard(TheMixer().lock);
    voice_->pitch = factor > 0.01f ? factor : 0.01f;
    alSourcef(voice_->source, AL_PITCH, voice_->pitch);
}

void AudioChannel::SetLoop(bool loop) {
    const std::lock_guard guard(TheMixer().lock);
    voice_->isLooping = loop;
}

float AudioChannel::GetTime() const {
    const std::lock_guard guard(TheMixer().lock);
    return voice_->clip ? static_cast<float>(voice_->Frame()) / static_cast<float>(voice_->clip->GetData()->rate) : 0;
}

void AudioChannel::SetTime(float seconds) {
    const std::lock_guard guard(TheMixer().lock);
    if (voice_->isPlaying) voice_->Start(static_cast<long>(seconds * static_cast<float>(voice_->clip->GetData()->rate)));
}

void Audio::SetPaused(bool paused) {
    TheMixer().SetPaused(paused);
}
void Audio::Reset() {
    TheMixer().Reset();
}

} // namespace lumistra::engine
