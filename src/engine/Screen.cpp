/*
 * Keeps the drawn size as a ratio to the window's, so that a requested resolution grows and
 * shrinks with the window. SetResolution stores only the ratio. The next SetWindowSize applies it
 * and tells by its result whether the size changed, which is when TellSizeListeners is due.
 */
#include "engine/Screen.h"

#include "core/Lasting.h"
#include "engine/Files.h"
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>
#include <vector>

namespace lumistra::engine {

namespace {

constexpr auto& Listeners = Only<std::vector<std::function<void()>>, Screen>;

} // namespace

void Screen::SetResolution(int width, int height, bool fullscreen) {
    SetFullscreen(fullscreen);
    // 1280 in a window 1920 wide gives 2/3; once the window is 2400 wide, 1600 is drawn.
    scaleX_ = static_cast<double>(std::max(width, 1)) / std::max(WindowWidth(), 1);
    scaleY_ = static_cast<double>(std::max(height, 1)) / std::max(WindowHeight(), 1);
}

void Screen::KeepAwake() {
    SDL_DisableScreenSaver();
}

void Screen::Capture(const std::string& path) {
    Window::CaptureNext(CapturePath(path));
}
std::string Screen::CapturePath(const std::string& path) {
    // An absolute path replaces the data folder.
    return std::filesystem::path(Files::DataFolder()) / path;
}

void Screen::OnSizeChanged(std::function<void()> listener) {
    Listeners().push_back(std::move(listener));
}

bool Screen::SetWindowSize(int width, int height) {
    windowWidth_ = width;
    windowHeight_ = height;
    float dpi = 0;
    // SDL returns 0 on success; otherwise the last value stays.
    if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 && dpi > 0) dpi_ = dpi;
    // At least one pixel even for an empty window, as callers divide by these sizes.
    const int newWidth = std::max(1, static_cast<int>(std::lround(width * scaleX_)));
    const int newHeight = std::max(1, static_cast<int>(std::lround(height * scaleY_)));
    const bool isOther = newWidth != width_ || newHeight != height_;
    width_ = newWidth;
    height_ = newHeight;
    return isOther;
}

void Screen::TellSizeListeners() {
    for (const auto& listener : Listeners()) listener();
}

} // namespace lumistra::engine
