/*
 * Writes content sources and picture sheets for a test below its data folder, and sets up the
 * reading of what is packed from them.
 */
#include "tests/tools/SourceFolder.h"

#include "engine/Files.h"
#include "engine/PictureCodec.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/ScramblingKey.h"

namespace lumistra::test {

// Both settings are static, so they hold for the whole program and outlast this folder.
SourceFolder::SourceFolder() {
    Encrypter::SetEncryptionKey(ScramblingKeyBytes());
    AssetReader::SetSecurity(true);
}

std::string SourceFolder::Add(std::string_view name, std::string_view text) const {
    engine::Files::Write(PathOf(name), AsBytes(text));
    return PathOf(name);
}

void SourceFolder::AddSheet(std::string_view name, int width, int height) const {
    engine::Picture sheet{width, height, Array<engine::Pixel>(width * height), true};
    for (int i = 0; i < width * height; ++i) {
        // With a width of 10, pixel 23 gets red 3 and green 2. Places repeat beyond 256 in either
        // direction.
        sheet.pixels[i] = {static_cast<std::uint8_t>(i % width), static_cast<std::uint8_t>(i / width), 0, 255};
    }
    engine::Files::Write(PathOf(name), engine::EncodePng(sheet));
}

} // namespace lumistra::test
