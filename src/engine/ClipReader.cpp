/*
 * Copies frames from a clip's kept samples, or decodes them from its file, and tracks the position
 * for both.
 */
#include "engine/ClipReader.h"

#include "engine/VorbisFile.h"

#include <algorithm>

namespace lumistra::engine {

ClipReader::ClipReader(Ref<AudioClip> clip) : clip_(std::move(clip)) {
    if (clip_->samples_.IsEmpty()) file_ = std::make_unique<VorbisFile>(clip_->file_);
}

ClipReader::~ClipReader() = default;

long ClipReader::Read(std::int16_t* to, long frames, bool loop) {
    const long end = loop ? clip_->loopEnd_ : clip_->frames_;
    long done = 0;
    while (done < frames) {
        // One call can cross the seam: with a loop from 1000 to 5000, 2048 frames from 4900 are
        // 100, then 1948 from 1000.
        if (loop && position_ >= end) Seek(clip_->loopStart_);
        const long count = ReadOn(to + done * Channels(), std::min(frames - done, end - position_));
        if (count == 0) break;
        done += count;
    }
    return done;
}

long ClipReader::ReadOn(std::int16_t* to, long frames) {
    if (file_)
        frames = file_->Read(to, frames);
    else
        std::copy_n(clip_->samples_.data() + position_ * Channels(), frames * Channels(), to);
    // The decoder may give less than asked, so only what came counts.
    position_ += frames;
    return frames;
}

void ClipReader::Seek(long frame) {
    if (file_) file_->Seek(frame);
    position_ = frame;
}

} // namespace lumistra::engine
