#pragma once
// The folder of packed files that the game reads. Files that would not change are left alone.

#include "core/Array.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace lumistra::packer {

class PackedFiles {
public:
    explicit PackedFiles(std::string folder) : folder_(std::move(folder)) {}

    // Scrambled where the game expects it.
    void Write(std::string_view name, std::span<const std::uint8_t> content) const;
    void Write(std::string_view name, std::string_view text) const { Write(name, AsBytes(text)); }

private:
    std::string folder_;
};

} // namespace lumistra::packer
