#include "engine/AudioChannel.h"

#include "engine/Audio.h"
#include "engine/ClipReader.h"

#include <algorithm>
#include <mutex>

#include <AL/al.h>

namespace lumistra::engine {

constexpr int BUFFER_FRAMES = 2048; // all buffers of a channel together last a third of a second

AudioChannel::AudioChannel() {
    Audio::Add(*this);
}
AudioChannel::~AudioChannel() {
    Audio::Remove(*this);
}

void AudioChannel::SetClip(Ref<AudioClip> clip) {
    const std::lock_guard guard(Audio::Lock());
    Halt();
    clip_ = std::move(clip);
}

void AudioChannel::Play() {
    const std::lock_guard guard(Audio::Lock());
    Halt();
    if (!clip_) return;
    isPlaying_ = true;
    Audio::FeedSoon();
}

void AudioChannel::Stop() {
    const std::lock_guard guard(Audio::Lock());
    Halt();
}

void AudioChannel::SetVolume(float volume) {
    const std::lock_guard guard(Audio::Lock());
    volume_ = std::clamp(volume, 0.0f, 1.0f);
    alSourcef(source_, AL_GAIN, volume_);
}

void AudioChannel::SetPitch(float factor) {
    const std::lock_guard guard(Audio::Lock());
    pitch_ = std::max(factor, 0.01f);
    alSourcef(source_, AL_PITCH, pitch_);
}

void AudioChannel::SetLoop(bool loop) {
    const std::lock_guard guard(Audio::Lock());
    isLooping_ = loop;
}

void AudioChannel::Open() {
    alGenSources(1, &source_);
    alGenBuffers(BUFFERS, buffers_.data());
    alSourcef(source_, AL_GAIN, volume_);
    alSourcef(source_, AL_PITCH, pitch_);
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
    free_.assign(buffers_.begin(), buffers_.end());
}

void AudioChannel::Close() {
    alDeleteSources(1, &source_);
    alDeleteBuffers(BUFFERS, buffers_.data());
}

void AudioChannel::Halt() {
    isPlaying_ = false;
    reader_.reset();
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    free_.assign(buffers_.begin(), buffers_.end());
}

void AudioChannel::Feed() {
    ALint state = 0, heard = 0; // in this order: a source that has stopped has played all its buffers
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; --heard) alSourceUnqueueBuffers(source_, 1, &free_.emplace_back());

    if (!reader_) reader_ = std::make_unique<ClipReader>(clip_);
    while (!free_.empty() && Queue(free_.back())) free_.pop_back();
    isPlaying_ = free_.size() < BUFFERS;
    if (isPlaying_ && state != AL_PLAYING) alSourcePlay(source_); // at the start, or when this came too late
}

// Fills the buffer with what comes next; false at the end of the clip.
bool AudioChannel::Queue(unsigned buffer) {
    std::array<std::int16_t, 2 * BUFFER_FRAMES> samples;
    const long frames = reader_->Read(samples.data(), BUFFER_FRAMES, isLooping_);
    if (frames == 0) return false;
    if (reader_->Channels() == 1) { // OpenAL would place a single channel in the room, and play it more quietly
        for (long i = frames - 1; i >= 0; --i) samples[2 * i] = samples[2 * i + 1] = samples[i];
    }
    const auto bytes = static_cast<ALsizei>(frames * 2 * sizeof(std::int16_t));
    alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), bytes, reader_->Rate());
    alSourceQueueBuffers(source_, 1, &buffer);
    return true;
}

} // namespace lumistra::engine
