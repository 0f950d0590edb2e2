#pragma once
// A sound clip. A short one is decoded once and kept, so that effects start at once; a long one is decoded while it plays.

#include "core/Array.h"
#include "core/LiveObjects.h"
#include "core/Ref.h"

#include <cstdint>
#include <string_view>

namespace lumistra::engine {

class AudioClip : public Object, Counted<AudioClip> {
public:
    static constexpr const char* CLASS_NAME = "AudioClip";

    // A packaged clip by its path without ending, such as "Data/sound/door"; none where there is no such clip.
    static Ref<AudioClip> Load(std::string_view path);

    explicit AudioClip(Bytes file); // Ogg Vorbis with one or two channels

private:
    friend class ClipReader;

    Bytes file_;                  // a long clip is decoded from it while it plays
    Array<std::int16_t> samples_; // of a short one, the channels side by side
    int channels_ = 0, rate_ = 0;
    long frames_ = 0;                  // one frame has a sample of each channel
    long loopStart_ = 0, loopEnd_ = 0; // a looping clip goes from the end of its loop back to the start of it
};

} // namespace lumistra::engine
