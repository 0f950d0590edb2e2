#pragma once
// The window's drawing surface. All sizes are pixels of the picture that is drawn, and every question may be asked on any
// thread.

#include <functional>
#include <string>

namespace lumistra::engine {

enum class Orientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, Auto = 5 };

class Screen {
public:
    static int Width();
    static int Height();
    static float Dpi();

    // Draws in another size and stretches the result to the window. The reported size follows within a frame.
    static void SetResolution(int width, int height, bool fullscreen);

    // From the window's shape; a request is only remembered, for the player decides on the window.
    static Orientation GetOrientation();
    static void RequestOrientation(Orientation orientation);

    // What the program last asked for, not the window's state, which is the player's.
    static bool IsFullscreen();
    static void SetFullscreen(bool fullscreen);

    static void KeepAwake();

    // Writes the next finished picture as a PNG file and returns at once. The file appears whole; a relative path starts at
    // the player's data folder.
    static void Capture(std::string path);

    // Called on the UI thread after every change of size, before the next callback of the frame.
    static void OnSizeChanged(std::function<void()> listener);
};

} // namespace lumistra::engine
