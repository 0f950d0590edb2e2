#pragma once
// What the machine knows about its own connections.

namespace lumistra::engine {

bool HasNetworkAddress(); // one by which others could reach it, whether anybody answers there or not

} // namespace lumistra::engine
