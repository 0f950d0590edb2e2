/*
 * Opens the SDL window with its GL context and leads each frame through pictures of its own before
 * it reaches the screen. BeginPicture clears drawn, FinishPicture swaps it with finished, and Show
 * copies finished, or composed when something is drawn over it, to the window. State holds the
 * window, the context and these pictures; the pictures exist from the first UpdateSize in Open
 * until Close. A new size comes in through TakeWindowSize, and the pictures are made anew when it
 * changes the screen.
 */
#include "engine/Window.h"

#include "core/Lasting.h"
#include "core/Ref.h"
#include "engine/DebugLog.h"
#include "engine/Files.h"
#include "engine/RenderTexture.h"
#include "engine/Renderer.h"
#include "engine/Screen.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <cstring>
#include <mutex>
#include <utility>

namespace lumistra::engine {

namespace {

constexpr const char* OFFSCREEN = "offscreen";

struct State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    int width = 0, height = 0; // pixels

    Ref<RenderTexture> drawn;    // the frame at work
    Ref<RenderTexture> finished; // the last whole one
    Ref<RenderTexture> composed; // that one with what lies over it
    // Read and WriteCapture take this one, so a capture includes what was drawn over the frame.
    Ref<RenderTexture> shown;    // one of the last two

    // Guards capturePath alone, which CaptureNext may set from any thread. The other members have
    // no lock.
    std::mutex captureLock;
    std::string capturePath;
};

constexpr auto& The = Only<State>;

// Takes SDL's last error as the message, so it has to follow the failed call directly.
[[noreturn]] void ThrowNoGpu() {
    throw NoGpuException(SDL_GetError());
}

// What fits on the desktop, in the same shape.
void FitToDesktop(int& width, int& height) {
    // Taken off the usable height, since the size asked for is that of the content without its
    // frame.
    constexpr int TITLE_BAR = 40;
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0 || desktop.w < 1 || desktop.h <= TITLE_BAR) return;
    // The 1.0 keeps a window that fits from growing. For 1600 x 1200 on a usable desktop of 1280 x
    // 940 the factors are 0.8 and 900 / 1200 = 0.75; the smaller one gives 1200 x 900.
    const double scale =
        std::min({1.0, static_cast<double>(desktop.w) / width, static_cast<double>(desktop.h - TITLE_BAR) / height});
    width = static_cast<int>(width * scale);
    height = static_cast<int>(height * scale);
}

// Which library SDL loads depends on the attributes.
void SetAttributes() {
    // The window's own buffer needs no depth or stencil, because frames are drawn into a
    // RenderTexture and only copied to it.
    constexpr std::pair<SDL_GLattr, int> ATTRIBUTES[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_ALPHA_SIZE, 0},
        {SDL_GL_DEPTH_SIZE, 0},
        {SDL_GL_STENCIL_SIZE, 0},
    };
    for (const auto& [attribute, value] : ATTRIBUTES) SDL_GL_SetAttribute(attribute, value);
}

// Graphics libraries lose memory whenever they are unloaded, so they stay.
bool LoadGraphics() {
    SetAttributes();
    return SDL_GL_LoadLibrary(nullptr) == 0;
}

// Only after video is initialised; before that SDL has no driver to name.
bool IsOffscreen() {
    return std::strcmp(SDL_GetCurrentVideoDriver(), OFFSCREEN) == 0;
}

// Where no display answers, SDL falls back to the offscreen driver by itself. Only who asked for that one wants it.
bool IsOffscreenWanted() {
    const char* wanted = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    // The hint may be a list of drivers, so it is enough that the name occurs in it.
    return wanted && std::strstr(wanted, OFFSCREEN);
}

// Each failure shuts video down again, so that SDL_WasInit in Open stays false and the next Open
// tries from the start.
void InitVideo() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw NoDisplayException(SDL_GetError());
    if (IsOffscreen() && !IsOffscreenWanted()) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw NoDisplayException("only the offscreen driver answers");
    }
    if (LoadGraphics()) return;
    // Copied before the shutdown, which may overwrite SDL's error text.
    const std::string reason = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw NoGpuException(reason);
}

// May throw with the window made and no context. Open then calls Close, which copes with either
// one missing.
void MakeWindow(const std::string& title, int width, int height) {
    The().window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                    SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!The().window) ThrowNoGpu();
    The().context = SDL_GL_CreateContext(The().window);
    if (!The().context) ThrowNoGpu();
}

// A desktop may give a new window another size, which has to be known before the first frame.
void AwaitFinalSize() {
    constexpr int STEPS = 10, STEP_MILLISECONDS = 10;
    for (int i = 0; i < STEPS; ++i) {
        // Lets SDL learn the new size while the events stay queued for whoever polls them later.
        // The whole wait is about 100 ms.
        SDL_PumpEvents();
        SDL_Delay(STEP_MILLISECONDS);
    }
}

Ref<RenderTexture> MakePicture() {
    return New<RenderTexture>(Screen::Width(), Screen::Height(), RenderTexture::ForWindow());
}

// True when the size of the screen changes with it. A minimised window has none.
bool TakeWindowSize() {
    State& state = The();
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(state.window, &width, &height);
    // The last valid size stays in force while there is none.
    if (width < 1 || height < 1) return false;
    state.width = width;
    state.height = height;
    return Screen::SetWindowSize(width, height);
}

void MakePictures() {
    State& state = The();
    // Held here so that the last picture outlives its replacement and can be stretched into the
    // new one. There is none on the first call.
    const Ref<RenderTexture> old = state.finished;
    state.drawn = MakePicture();
    state.finished = MakePicture();
    state.composed = MakePicture();
    state.shown = state.finished;
    if (old) old->CopyTo(*state.finished);
    Renderer::SetScreen(state.drawn);
}

void WriteCapture() {
    std::string path;
    {
        const std::lock_guard guard(The().captureLock);
        // Emptied as it is taken, so one request gives one file. The lock ends here, and
        // CaptureNext need not wait for the encoding and writing.
        path = std::exchange(The().capturePath, {});
    }
    if (!path.empty()) Failures::Contain("screenshot", [&] { Files::Write(path, EncodePng(Window::Read())); });
}

// Where no graphics card draws, each picture takes memory and gives it back. The system would get it, and clear it for the next
// picture, which could make that twice as slow.
void KeepMemoryForPictures() {
    // Blocks below 32 MB then come from the heap instead of a mapping of their own, and up to 64
    // MB of free memory at its top stays with the process.
    constexpr int MEGABYTE = 1 << 20;
    ::mallopt(M_MMAP_THRESHOLD, 32 * MEGABYTE);
    ::mallopt(M_TRIM_THRESHOLD, 64 * MEGABYTE);
}

} // namespace

void Window::Open(const std::string& title, int width, int height) {
    if (IsOpen()) throw InvalidOperationException("the window is open already");
    KeepMemoryForPictures();
    // Has to be set before the graphics library is loaded.
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    // Close leaves video initialised, so a second Open skips this.
    if (!SDL_WasInit(SDL_INIT_VIDEO)) InitVideo();
    try {
        const bool hasDesktop = !IsOffscreen();
        if (hasDesktop) FitToDesktop(width, height);
        MakeWindow(title, width, height);
        Renderer::Start();
        if (hasDesktop) AwaitFinalSize();
        UpdateSize();
    } catch (...) {
        Close();
        throw;
    }
}

void Window::Close() {
    State& state = The();
    // The pictures go first, while the context they were made in still exists.
    state.drawn = state.finished = state.composed = state.shown = nullptr;
    Renderer::Stop();
    if (state.context) {
        GpuName::FreeDead();
        GpuName::ForgetContext();
        // Each handle is null before its object is destroyed, so Close may be called again or
        // after half an Open.
        SDL_GL_DeleteContext(std::exchange(state.context, nullptr));
    }
    if (state.window) SDL_DestroyWindow(std::exchange(state.window, nullptr));
}

bool Window::IsOpen() {
    return The().window != nullptr;
}
SDL_Window* Window::Handle() {
    return The().window;
}

void Window::UpdateSize() {
    State& state = The();
    // Without pictures, as on the first call, they are made even if the size of the screen did not
    // change.
    if (!TakeWindowSize() && state.drawn) return;
    MakePictures();
    Screen::TellSizeListeners();
}

Window::SizeOfDialog::SizeOfDialog() : width_(Screen::WindowWidth()), height_(Screen::WindowHeight()) {}
Window::SizeOfDialog::~SizeOfDialog() {
    // With the old size back, the next UpdateSize notices the change and tells the listeners. Only
    // composed was replaced meanwhile; drawn and finished kept their size.
    if (Screen::SetWindowSize(width_, height_)) The().composed = MakePicture();
}
void Window::SizeOfDialog::Update() {
    if (TakeWindowSize()) The().composed = MakePicture();
}

void Window::BeginPicture() {
    Renderer::SetScreen(The().drawn);
    Renderer::ClearColor({0, 0, 0, 1});
    Renderer::ClearDepth();
    Renderer::ClearStencil();
}

void Window::FinishPicture() {
    // What is still waiting to be drawn belongs to this picture, so it goes out before the swap.
    Renderer::Flush();
    std::swap(The().drawn, The().finished);
    Renderer::SetScreen(The().drawn);
}

void Window::Show(const std::function<void()>& drawOver) {
    State& state = The();
    state.shown = state.finished;
    if (drawOver) {
        // Drawing over a copy leaves finished as it was, so Show can repeat it without the
        // overlay.
        state.finished->CopyTo(*state.composed);
        const TargetScope target(state.composed);
        drawOver();
        state.shown = state.composed;
    }
    // Only after shown is set, since the capture reads that picture.
    WriteCapture();
    state.shown->CopyToWindow(state.width, state.height);
    SDL_GL_SwapWindow(state.window);
    GpuName::FreeDead();
}

Picture Window::Read() {
    // Needs an open window; without one there is no picture to read.
    RenderTexture& shown = *The().shown;
    const int width = shown.Width(), height = shown.Height();
    return {width, height, shown.Read({0, 0, width, height}), false};
}

void Window::CaptureNext(const std::string& path) {
    const std::lock_guard guard(The().captureLock);
    The().capturePath = path;
}

Window::Position Window::ToScreen(float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(The().window, &width, &height);
    // The y axis turns over. With a window of 800 x 600 points and a screen of 1600 x 1200 pixels,
    // the point (200, 150) becomes (400, 1200 - 300 = 900).
    return {x * static_cast<float>(Screen::Width()) / static_cast<float>(std::max(width, 1)),
            Screen::Height() - y * static_cast<float>(Screen::Height()) / static_cast<float>(std::max(height, 1))};
}

} // namespace lumistra::engine
