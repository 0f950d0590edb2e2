#pragma once
// Takes what the window system reports. Keys, pointers and text go on to Input; the state of the window itself stays here
// until the frame loop asks.

namespace lumistra::engine {

class WindowEvents {
public:
    static void Start();        // before the window opens
    static void WatchDisplay(); // after that
    static void Take();

    // Minimised or hidden. A window that only lost the keyboard is still there for its player.
    static bool IsAway();
    // The player or the system closes the program: true once for each time.
    static bool TakeClosing();
    static bool TakeFocus(); // the window has got the keyboard: also once for each time
};

} // namespace lumistra::engine
