/*
 * Turns the sound and instrument blocks of text sources into Ogg files and a list that names them.
 * The constructor goes through all files first, builds instruments at once and sets sounds aside,
 * and makes the tunes only afterwards. A name or number that comes twice ends it with a
 * SourceException. Write then plays and encodes each tune and lists its file under its number.
 */
#include "tools/packer/SoundPacker.h"

#include "engine/VorbisEncoder.h"
#include "tools/packer/PackedFiles.h"
#include "tools/packer/ResourceSets.h"

#include <algorithm>

namespace lumistra::packer {

// Tunes may use the instruments of all files.
SoundPacker::SoundPacker(const std::vector<std::string>& files) {
    std::vector<SourceBlock> sounds;
    for (const std::string& file : files) {
        for (SourceBlock& block : ReadBlocks(file, ReadSource(file))) {
            if (block.head.Accept("sound")) {
                sounds.push_back(std::move(block));
            } else if (block.head.Accept("instrument")) {
                Instrument instrument(block);
                if (!instruments_.emplace(instrument.Name(), instrument).second)
                    block.head.Fail("there are two " + instrument.Name());
            } else {
                block.head.Fail("\"" + block.head.Text() + "\" is none of sound and instrument");
            }
        }
    }
    // The heads come here with the word "sound" already taken, so number and name are next. This
    // waits for the last file because a tune is built from instruments_ as it stands at that
    // moment.
    for (SourceBlock& block : sounds) {
        const int number = block.head.Number(0, ResourceSets::HIGHEST_NUMBER);
        const std::string name = block.head.Text();
        block.head.End();
        const bool isKnown =
            std::any_of(sounds_.begin(), sounds_.end(), [&](const auto& one) { return one.second.name == name; });
        // Names must differ as well as numbers, since Write makes the file name from them and two
        // sounds would go to one file.
        if (isKnown) block.head.Fail("there are two sounds " + name);
        if (!sounds_.emplace(number, Sound{name, Tune(block, instruments_)}).second)
            block.head.Fail("there are two sounds " + std::to_string(number));
    }
}

void SoundPacker::Write(const PackedFiles& files) const {
    std::map<int, std::string> entries;
    for (const auto& [number, sound] : sounds_) {
        const std::string file = sound.name + ".ogg";
        entries.emplace(number, file);
        files.Write("sound/" + file, engine::VorbisEncoder{.rate = SAMPLE_RATE}.Encode(sound.tune.Play()));
    }
    files.Write("sound/snd.txt", ResourceSets::ListText(entries));
}

} // namespace lumistra::packer
