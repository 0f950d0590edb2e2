#pragma once
// The key that scrambles packaged data files and stored records, a setting of the build. The packer of the content uses it,
// too. What was stored with other values cannot be read.

#include "core/Array.h"
#include "services/Encrypter.h"

#include <cstdint>

namespace lumistra {

inline constexpr std::uint32_t SCRAMBLING_KEY[] = {0x7E702BD3, 0xEAF87963, 0x309021AD, 0x174D1EED, 0x847AE8AF, 0x370A0745,
                                                   0x7A3806D6, 0x851CD0E7, 0x8BA901B9, 0x26EFE80B, 0xA49567D3};

inline Bytes ScramblingKeyBytes() {
    return Encrypter::MakeKey(SCRAMBLING_KEY);
}

} // namespace lumistra
