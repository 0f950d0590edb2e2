#pragma once
// The echo of the room in which a sound is played.

#include "tools/packer/Instrument.h"

namespace lumistra::packer {

// The amount is the echo's share, from 0 to 1.
void AddRoom(Samples& sound, double amount);

} // namespace lumistra::packer
