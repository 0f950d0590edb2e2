#pragma once
// The window's drawing surface. All sizes are pixels of the picture that is drawn, and every question may be asked on any
// thread.

#include <atomic>
#include <functional>
#include <string>

namespace lumistra::engine {

enum class Orientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, Auto = 5 };

class Screen {
public:
    static int Width() { return width_; }
    static int Height() { return height_; }
    static int WindowWidth() { return windowWidth_; } // the device's own pixels, whatever resolution is drawn
    static int WindowHeight() { return windowHeight_; }
    static float Dpi() { return dpi_; }

    // Draws in another size and stretches the result to the window. The reported size follows within a frame.
    static void SetResolution(int width, int height, bool fullscreen);

    // From the window's shape. A request changes nothing, for the player decides on the window.
    static Orientation GetOrientation() { return Width() > Height() ? Orientation::LandscapeLeft : Orientation::Portrait; }
    static void RequestOrientation(Orientation) {}

    // What the program last asked for, not the window's state, which is the player's.
    static bool IsFullscreen() { return isFullscreen_; }
    static void SetFullscreen(bool fullscreen) { isFullscreen_ = fullscreen; }

    static void KeepAwake();

    // Writes the next picture that is shown to a PNG file. The file appears when it is complete.
    static void Capture(const std::string& path);
    // Where that file is: a relative path starts in the player's data folder.
    static std::string CapturePath(const std::string& path);

    // Adds a listener that is called on the UI thread after every change of size, before the frame's next callback.
    static void OnSizeChanged(std::function<void()> listener);

    // For the window: its present size in pixels; true when the size of the screen changes with it.
    static bool SetWindowSize(int width, int height);
    static void TellSizeListeners();

private:
    inline static std::atomic<int> width_{0}, height_{0}, windowWidth_{0}, windowHeight_{0};
    inline static std::atomic<float> dpi_{96};
    inline static std::atomic<bool> isFullscreen_{false};
    inline static double scaleX_ = 1, scaleY_ = 1; // of the resolution that was asked for
};

} // namespace lumistra::engine
