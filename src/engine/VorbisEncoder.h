#pragma once
// Compresses sound into Ogg Vorbis files, as the program plays them. The same sound gives the same file.

#include "core/Array.h"

#include <span>
#include <string>
#include <utility>
#include <vector>

namespace lumistra::engine {

struct VorbisEncoder {
    int channels = 1, rate = 44100;
    float quality = 0.4f; // -0.1 to 1
    // "LOOPSTART" and "LOOPLENGTH", counted in frames, let music repeat without its opening.
    std::vector<std::pair<std::string, std::string>> tags = {};

    // Samples from -1 to 1, the channels side by side.
    Bytes Encode(std::span<const float> samples) const;
};

} // namespace lumistra::engine
