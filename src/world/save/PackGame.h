#pragma once
// The game that is being played, as the record that is stored.

#include "core/Array.h"

namespace lumistra {

Bytes PackGame();

} // namespace lumistra
