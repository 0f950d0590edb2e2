#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace lumistra::text {

// A language pack as it was saved, in any form of Unicode: its first sign tells which. Without one it is UTF-8.
std::string ReadPack(std::span<const std::uint8_t> data);

} // namespace lumistra::text
