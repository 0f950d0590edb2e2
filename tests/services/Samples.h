#pragma once
// Small valid files for tests.

#include "core/Array.h"

#include <string>
#include <utility>
#include <vector>

namespace lumistra::samples {

Bytes Archive(const std::vector<std::pair<std::string, std::string>>& entries);

} // namespace lumistra::samples
