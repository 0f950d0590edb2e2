#pragma once
// How often this process has looked up a host or opened a connection to one.

namespace lumistra::test {

int CountNetworkUses();

} // namespace lumistra::test
