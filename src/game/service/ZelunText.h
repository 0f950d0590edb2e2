#pragma once
// Another name for Words, by which the online code translates its texts. Screens have LT itself.

#include "world/Words.h"

namespace lumistra {

using ZelunText = Words;

} // namespace lumistra
