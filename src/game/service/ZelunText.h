#pragma once
// The texts of the online screens are translated like all others.

#include "world/Words.h"

namespace lumistra {

using ZelunText = Words;

} // namespace lumistra
