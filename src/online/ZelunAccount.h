#pragma once

namespace lumistra {

// The player's account with the online services. Not built yet.
class ZelunAccount {
public:
    static bool IsOpendLoginPage() { return false; }
    static void Resume() {}
};

} // namespace lumistra
