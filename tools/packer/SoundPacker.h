#pragma once
// Plays the tunes and effects that text files describe, and packs them as the game's set of sounds.

#include "tools/packer/Source.h"
#include "tools/packer/Tune.h"

#include <map>
#include <string>
#include <vector>

namespace lumistra::packer {

class PackedFiles;

class SoundPacker {
public:
    explicit SoundPacker(const std::vector<std::string>& files);
    void Write(const PackedFiles& files) const;

private:
    struct Sound {
        std::string name;
        Tune tune;
    };

    Instruments instruments_;
    std::map<int, Sound> sounds_;
};

} // namespace lumistra::packer
