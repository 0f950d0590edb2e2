/*
 * Reads a clip's format and loop from its Vorbis data and decodes it at once if it is short. For a
 * long one samples_ stays empty, which tells ClipReader to decode from file_.
 */
#include "engine/AudioClip.h"

#include "engine/DebugLog.h"
#include "engine/Resources.h"
#include "engine/VorbisFile.h"

namespace lumistra::engine {

constexpr int KEPT_SECONDS = 6;

AudioClip::AudioClip(Bytes file) : file_(std::move(file)) {
    VorbisFile sound(file_);
    channels_ = sound.Channels();
    rate_ = sound.Rate();
    frames_ = loopEnd_ = sound.Frames();

    // Without tags the loop is the whole clip; with only LOOPSTART 1000 in 5000 frames it is 1000
    // to 5000.
    const long start = sound.Tag("LOOPSTART").value_or(0), end = start + sound.Tag("LOOPLENGTH").value_or(frames_ - start);
    if (0 <= start && start < end && end <= frames_) {
        loopStart_ = start;
        loopEnd_ = end;
    }

    if (frames_ > KEPT_SECONDS * rate_) return;
    samples_ = Array<std::int16_t>(static_cast<int>(frames_ * channels_));
    sound.Read(samples_.data(), frames_);
}

Ref<AudioClip> AudioClip::Load(std::string_view path) {
    OptBytes file = Resources::Read(std::string(path) + ".ogg");
    if (!file) return nullptr;
    try {
        return New<AudioClip>(std::move(*file));
    } catch (const FormatException& e) {
        // A damaged clip is logged and then counts as missing.
        DebugLog::Write(std::string(path) + ": " + e.Message());
        return nullptr;
    }
}

} // namespace lumistra::engine
