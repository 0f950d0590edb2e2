#pragma once
// Writes resource archives as JarInflater reads them.

#include "base/ByteArrayOutputStream.h"
#include "core/Array.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class JarWriter {
public:
    // Names count without their case; a second entry of the same name is a failure.
    void Add(std::string_view name, std::span<const std::uint8_t> content);
    void Add(std::string_view name, std::string_view text) { Add(name, AsBytes(text)); }
    Bytes Write() const;

private:
    struct Entry {
        std::string name;
        int offset = 0, size = 0;
    };

    std::vector<Entry> entries_;
    ByteArrayOutputStream data_;
};

} // namespace lumistra
