#pragma once
// Inside a sound clip: the compressed file or the samples of a short one, and a reader that decodes them piece by piece.

#include "core/Array.h"
#include "engine/Audio.h"

#include <cstdint>
#include <memory>

#include <vorbis/vorbisfile.h>

namespace lumistra::engine {

struct AudioClip::Data {
    Bytes file;                  // empty when the samples are kept
    Array<std::int16_t> samples; // channels side by side
    int channels = 1, rate = 44100;
    long frames = 0;                 // one frame has a sample of each channel
    long loopStart = 0, loopEnd = 0; // a looping clip goes from the end back to the start of its loop
};

class ClipReader {
public:
    struct Stream;

    explicit ClipReader(std::shared_ptr<const AudioClip::Data> clip);
    ~ClipReader();

    // Fills as many frames as there are; a looping clip never runs out.
    long Read(std::int16_t* to, long frames, bool loop);
    void Seek(long frame);
    long Position() const { return position_; }

private:
    long ReadOnce(std::int16_t* to, long frames);

    std::shared_ptr<const AudioClip::Data> clip_;
    std::unique_ptr<Stream> stream_;
    long position_ = 0;
};

} // namespace lumistra::engine
