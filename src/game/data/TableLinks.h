#pragma once
// Ties the tables together once they are read: rows that belong to each other, and the special rows that rules ask for by name.

namespace lumistra {

void LinkTables();

} // namespace lumistra
