// Loading the game's pictures and animations at the start, against reading the same archives and decoding their pictures with the
// library alone.

#include "app/ResourceManager.h"
#include "benchmarks/Bench.h"
#include "benchmarks/game/MeasuredGame.h"
#include "core/Errors.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"
#include "world/GameConstants.h"

#include <png.h>

#include <vector>

namespace lumistra::bench {
namespace {

// Both sides go through this same list, so a pack added here is loaded and decoded alike.
constexpr int PACKS[] = {GameConstants::RSRES_COM,      GameConstants::RSRES_MAPCHIP, GameConstants::RSRES_MAPCHIP_NIGHT,
                         GameConstants::RSRES_EFFECT,   GameConstants::RSRES_HUMAN,   GameConstants::RSRES_CLERK,
                         GameConstants::RSRES_FREEPLAY, GameConstants::RSRES_INSTALL};

Ref<const Bytes> Read(int pack) {
    return RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE).ReadSharedRecord(pack);
}

// Each set is new and is disposed of before the next pack, so that no run finds the pictures of an
// earlier one.
void Load() {
    for (const int pack : PACKS) {
        const Ref<ResourceManager> set = New<ResourceManager>();
        set->Load(Read(pack));
        set->Dispose();
    }
}

std::vector<png_byte> Decode(const Bytes& file) {
    // libpng wants the structure zeroed, with its version filled in, before the first call.
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&picture, file.data(), file.size())) throw InvalidOperationException(picture.message);
    // The format is chosen between the two steps of reading: the header is known by now, and the
    // size of the buffer follows from the format. A picture of 10 by 10 needs 400 bytes as RGBA.
    picture.format = PNG_FORMAT_RGBA;
    std::vector<png_byte> pixels(PNG_IMAGE_SIZE(picture));
    // A row stride of 0 means rows without gaps, which is the layout the buffer was sized for.
    png_image_finish_read(&picture, nullptr, pixels.data(), 0, nullptr);
    return pixels;
}
// Like the game, it keeps the pictures of a set together.
void DecodeAll() {
    // The pictures of one pack are released before the next is read, as Load does with its sets.
    // Files other than pictures are listed but not decoded.
    for (const int pack : PACKS) {
        const JarInflater jar(Read(pack));
        const std::vector<std::string> files = *jar.GetFiles();
        std::vector<std::vector<png_byte>> pictures;
        for (const std::string& name : files)
            if (name.ends_with(".png")) pictures.push_back(Decode(*jar.GetData(name)));
        Keep(pictures);
    }
}

// The game is brought to its title first and stays alive while both sides are timed, so its own
// start is not counted.
const Measure loading("loading the game's pictures, against decoding them", 1.5, [] {
    const StartedGame game;
    return TimeRatio(Load, DecodeAll);
});

} // namespace
} // namespace lumistra::bench
