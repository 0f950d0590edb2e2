#pragma once
// Whether a saved game that was just read could have been played. A number that no game can have would stop the world long after,
// or spoil the next save; here it refuses the record.

namespace lumistra {

void CheckClock(); // before anything else is read
void CheckWorld(); // when all objects have found each other

} // namespace lumistra
