#pragma once
// Gives the samples of a clip from its start to its end, or round its loop without a gap.

#include "core/Ref.h"
#include "engine/AudioClip.h"

#include <cstdint>
#include <memory>

namespace lumistra::engine {

class VorbisFile;

class ClipReader {
public:
    explicit ClipReader(Ref<AudioClip> clip);
    ~ClipReader();

    int Channels() const { return clip_->channels_; }
    int Rate() const { return clip_->rate_; }
    // Less than asked for only at the end of a clip that does not loop.
    long Read(std::int16_t* to, long frames, bool loop);

private:
    long ReadOn(std::int16_t* to, long frames);
    void Seek(long frame);

    const Ref<AudioClip> clip_;
    std::unique_ptr<VorbisFile> file_;
    long position_ = 0;
};

} // namespace lumistra::engine
