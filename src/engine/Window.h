#pragma once
// The window with its OpenGL ES context. Drawing goes to a picture of its own, and the last finished one is kept: it stays on
// the screen while nothing is painted, lies under the engine's dialogs, and can be read.

#include "core/Errors.h"
#include "engine/PictureCodec.h"

#include <functional>
#include <string>
#include <string_view>

struct SDL_Window;

namespace lumistra::engine {

// The machine offers no usable GPU context.
class NoGpuException final : public Exception {
public:
    using Exception::Exception;
    const char* ClassName() const noexcept override { return "NoGpuException"; }

    // What the player is told, in the language of a code like "ja-JP", with the technical reason.
    std::string PlayerText(std::string_view language) const;
};

class Window {
public:
    // The size is in points; a smaller desktop makes the window smaller in the same shape. Throws NoGpuException.
    static void Open(const std::string& title, int width, int height);
    static void Close();
    static bool IsOpen();
    static SDL_Window* Handle();

    // Takes over the size of the window, or the resolution that was asked for, and tells the listeners of Screen. Only between
    // frames. The last picture is stretched to the new size.
    static void UpdateSize();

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
