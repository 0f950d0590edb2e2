#pragma once
// The window with its OpenGL ES context. Drawing goes to a picture of its own, and the last finished one is kept: it stays on
// the screen while nothing is painted, lies under the engine's dialogs, and can be read.

#include "core/Errors.h"
#include "engine/PictureCodec.h"

#include <functional>
#include <string>

struct SDL_Window;

namespace lumistra::engine {

// There is no display, or the machine offers no usable GPU context. The message is the technical reason.
LUMISTRA_EXCEPTION(NoDisplayException, Exception);
LUMISTRA_EXCEPTION(NoGpuException, Exception);

class Window {
public:
    // The size is in points; a smaller desktop makes the window smaller in the same shape. Throws one of the above. Without a
    // display it opens only for those who ask SDL_VIDEODRIVER for "offscreen".
    static void Open(const std::string& title, int width, int height);
    static void Close();
    static bool IsOpen();
    static SDL_Window* Handle();

    // Takes over the size of the window, or the resolution that was asked for, and tells the listeners of Screen. Only between
    // frames. The last picture is stretched to the new size.
    static void UpdateSize();
    // For dialogs, which may open in the middle of a frame: while one lives, the screen follows the window without its
    // listeners. The frame goes on with the size that it began with.
    class SizeOfDialog {
    public:
        SizeOfDialog();
        ~SizeOfDialog();
        SizeOfDialog(const SizeOfDialog&) = delete;
        void Update();

    private:
        const int width_, height_;
    };

    // The frame's picture: starts black. One that is never finished is dropped, and the one before it stays.
    static void BeginPicture();
    static void FinishPicture();

    // Shows the last finished picture. What drawOver draws lies on top for this once.
    static void Show(const std::function<void()>& drawOver = nullptr);
    // The picture as it was shown last.
    static Picture Read();
    // Writes the next picture that is shown to a PNG file; from any thread.
    static void CaptureNext(const std::string& path);

    // A place in the window, in points from its upper left corner, as screen pixels from the lower left one.
    struct Position {
        float x, y;
    };
    static Position ToScreen(float x, float y);
};

} // namespace lumistra::engine
