#include "engine/Screen.h"

#include "core/Lasting.h"
#include "engine/Files.h"
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <utility>
#include <vector>

namespace lumistra::engine {

namespace {

struct State {
    std::atomic<int> width{0}, height{0}, windowWidth{0}, windowHeight{0};
    std::atomic<float> dpi{96};
    std::atomic<bool> isFullscreen{false};
    double scaleX = 1, scaleY = 1; // of the resolution that was asked for
    std::vector<std::function<void()>> listeners;
};

State& The() {
    static State& state = Lasting(new State);
    return state;
}

} // namespace

int Screen::Width() {
    return The().width;
}
int Screen::Height() {
    return The().height;
}

int Screen::WindowWidth() {
    return The().windowWidth;
}
int Screen::WindowHeight() {
    return The().windowHeight;
}

float Screen::Dpi() {
    return The().dpi;
}

void Screen::SetResolution(int width, int height, bool fullscreen) {
    SetFullscreen(fullscreen);
    The().scaleX = static_cast<double>(std::max(width, 1)) / std::max(WindowWidth(), 1);
    The().scaleY = static_cast<double>(std::max(height, 1)) / std::max(WindowHeight(), 1);
}

Orientation Screen::GetOrientation() {
    return Width() > Height() ? Orientation::LandscapeLeft : Orientation::Portrait;
}

bool Screen::IsFullscreen() {
    return The().isFullscreen;
}
void Screen::SetFullscreen(bool fullscreen) {
    The().isFullscreen = fullscreen;
}

void Screen::KeepAwake() {
    SDL_DisableScreenSaver();
}

void Screen::Capture(const std::string& path) {
    Window::CaptureNext(CapturePath(path));
}
std::string Screen::CapturePath(const std::string& path) {
    return std::filesystem::path(Files::DataFolder()) / path;
}

void Screen::OnSizeChanged(std::function<void()> listener) {
    The().listeners.push_back(std::move(listener));
}

bool Screen::SetWindowSize(int width, int height) {
    State& state = The();
    state.windowWidth = width;
    state.windowHeight = height;
    float dpi = 0;
    if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 && dpi > 0) state.dpi = dpi;
    const int newWidth = std::max(1, static_cast<int>(std::lround(width * state.scaleX)));
    const int newHeight = std::max(1, static_cast<int>(std::lround(height * state.scaleY)));
    const bool isOther = newWidth != state.width || newHeight != state.height;
    state.width = newWidth;
    state.height = newHeight;
    return isOther;
}

void Screen::TellSizeListeners() {
    for (const auto& listener : The().listeners) listener();
}

} // namespace lumistra::engine
