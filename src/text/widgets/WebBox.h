#pragma once

namespace lumistra {

// A page of the web inside the program. Not built yet.
class WebBox {
public:
    // The last full-screen page goes back by one; false when there is none.
    static bool BackFullscreen() { return false; }
};

} // namespace lumistra
