#pragma once
// The store of another platform: it is never there.

namespace lumistra {

class SteamManager {
public:
    static bool Initialized() { return false; }
};

} // namespace lumistra
