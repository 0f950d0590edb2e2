#pragma once
// What the tables know of each other: which object a chip shows, which building a town tile belongs to, and the rows that rules
// ask for by name.

namespace lumistra {

void LinkTables(); // each time that the tables have been read

} // namespace lumistra
