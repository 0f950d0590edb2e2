/*
 * Stores one file in the folder, encoded if its name marks it as data. The comparison comes after
 * the encoding, because the disk holds the encoded bytes.
 */
#include "tools/packer/PackedFiles.h"

#include "engine/Files.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/ScramblingKey.h"

namespace lumistra::packer {

void PackedFiles::Write(std::string_view name, std::span<const std::uint8_t> content) const {
    Bytes stored(content);
    if (AssetReader::IsData(name)) Encrypter::Encode(stored, ScramblingKeyBytes());
    const std::string path = folder_ + "/" + std::string(name);
    if (engine::Files::Read(path) != stored) engine::Files::Write(path, stored);
}

} // namespace lumistra::packer
