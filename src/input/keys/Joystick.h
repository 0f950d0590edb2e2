#pragma once

namespace lumistra {

// Game controllers and the hints to their buttons. No controller is read in this program.
class Joystick {
public:
    inline static bool AutoDisplayAssign = false;
    static void UpdateOnceButtons() {}
};

} // namespace lumistra
