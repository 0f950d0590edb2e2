#pragma once
// Scripts as the tables hold them: rows of numbers, each a command or a condition with its operands.

#include "core/Array.h"

#include <cstdint>

namespace lumistra {

using ScriptLine = Array<std::int32_t>;
using Script = Array<ScriptLine>;

} // namespace lumistra
