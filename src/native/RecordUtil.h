#pragma once
// Saves that an earlier program left on the device: there are none on this platform.

#include "core/Array.h"

#include <optional>
#include <string>

namespace lumistra {

class RecordUtil {
public:
    static OptBytes GetOldSave(const std::string&) { return std::nullopt; }
};

} // namespace lumistra
