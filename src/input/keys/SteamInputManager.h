#pragma once

namespace lumistra {

// The controller of a desktop store's edition. None is ever connected here.
class SteamInputManager {
public:
    static constexpr bool HasController() { return false; }
};

} // namespace lumistra
