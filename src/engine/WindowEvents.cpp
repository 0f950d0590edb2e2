#include "engine/WindowEvents.h"

#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Keys.h"
#include "engine/Window.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xlib.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <iterator>
#include <thread>
#include <utility>

#include <poll.h>

namespace lumistra::engine {

namespace {

bool isClosing = false, hasNewFocus = false;

constexpr std::pair<SDL_Keycode, int> KEYS[] = {
    {SDLK_KP_PERIOD, keys::KeypadPeriod},
    {SDLK_KP_DIVIDE, keys::KeypadDivide},
    {SDLK_KP_MULTIPLY, keys::KeypadMultiply},
    {SDLK_KP_MINUS, keys::KeypadMinus},
    {SDLK_KP_PLUS, keys::KeypadPlus},
    {SDLK_KP_ENTER, keys::KeypadEnter},
    {SDLK_KP_EQUALS, keys::KeypadEquals},
    {SDLK_KP_0, keys::Keypad0},
    {SDLK_UP, keys::Up},
    {SDLK_DOWN, keys::Down},
    {SDLK_RIGHT, keys::Right},
    {SDLK_LEFT, keys::Left},
    {SDLK_INSERT, keys::Insert},
    {SDLK_HOME, keys::Home},
    {SDLK_END, keys::End},
    {SDLK_PAGEUP, keys::PageUp},
    {SDLK_PAGEDOWN, keys::PageDown},
    {SDLK_RSHIFT, keys::RightShift},
    {SDLK_LSHIFT, keys::LeftShift},
    {SDLK_RCTRL, keys::RightCtrl},
    {SDLK_LCTRL, keys::LeftCtrl},
    {SDLK_RALT, keys::RightAlt},
    {SDLK_LALT, keys::LeftAlt},
    {SDLK_RGUI, keys::RightSystem},
    {SDLK_LGUI, keys::LeftSystem},
};

// -1 for keys that the program does not know.
int KeyCode(const SDL_Keysym& key) {
    if (key.sym > 0 && key.sym <= keys::Delete) return key.sym; // ASCII, as ours
    if (key.sym >= SDLK_KP_1 && key.sym <= SDLK_KP_9) return keys::Keypad1 + key.sym - SDLK_KP_1;
    if (key.sym >= SDLK_F1 && key.sym <= SDLK_F12) return keys::F1 + key.sym - SDLK_F1;
    const auto known = std::ranges::find(KEYS, key.sym, &std::pair<SDL_Keycode, int>::first);
    if (known != std::end(KEYS)) return known->second;
    // Keyboards of other scripts have the Latin letters at the same places.
    const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    return isLetter ? 'a' + key.scancode - SDL_SCANCODE_A : -1;
}

// As Input counts them; -1 for further ones.
int ButtonNumber(int button) {
    switch (button) {
    case SDL_BUTTON_LEFT: return 0;
    case SDL_BUTTON_RIGHT: return 1;
    case SDL_BUTTON_MIDDLE: return 2;
    default: return -1;
    }
}

void TakeMouse(int x, int y) {
    const Window::Position place = Window::ToScreen(static_cast<float>(x), static_cast<float>(y));
    Input::PushMouseMove(place.x, place.y);
}

void TakeFinger(const SDL_TouchFingerEvent& finger, TouchPhase phase) {
    int width = 0, height = 0;
    SDL_GetWindowSize(Window::Handle(), &width, &height);
    const Window::Position place = Window::ToScreen(finger.x * static_cast<float>(width), finger.y * static_cast<float>(height));
    Input::PushFinger(finger.fingerId, phase, place.x, place.y);
}

void TakeEvent(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: isClosing = true; break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::ReleaseAll();
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) hasNewFocus = true;
        break;
    case SDL_KEYDOWN: Input::PushKey(KeyCode(event.key.keysym), true, event.key.repeat != 0); break;
    case SDL_KEYUP: Input::PushKey(KeyCode(event.key.keysym), false); break;
    case SDL_TEXTINPUT: Input::PushText(event.text.text); break;
    case SDL_TEXTEDITING: Input::PushComposition(event.edit.text); break;
    case SDL_TEXTEDITING_EXT: // a long composition, whose text is ours
        Input::PushComposition(event.editExt.text);
        SDL_free(event.editExt.text);
        break;
    case SDL_MOUSEMOTION: TakeMouse(event.motion.x, event.motion.y); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        TakeMouse(event.button.x, event.button.y);
        Input::PushMouseButton(ButtonNumber(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
        break;
    case SDL_MOUSEWHEEL: Input::PushWheel(event.wheel.preciseY); break;
    case SDL_FINGERDOWN: TakeFinger(event.tfinger, TouchPhase::Began); break;
    case SDL_FINGERMOTION: TakeFinger(event.tfinger, TouchPhase::Moved); break;
    case SDL_FINGERUP: TakeFinger(event.tfinger, TouchPhase::Ended); break;
    default: break;
    }
}

} // namespace

void WindowEvents::Start() {
    // Whoever logs out or closes the terminal ends the program as in any other way; under nohup it goes on.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    // X ends the process by itself when its server has gone or somebody has destroyed the window, Wayland closes the window.
    ::XSetIOErrorHandler([](Display*) -> int { Engine::LeaveWithoutDisplay(); });
    ::XSetErrorHandler([](Display*, XErrorEvent*) -> int { Engine::LeaveWithoutDisplay(); });
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
}

// Software drawing waits for ever when the server goes while a picture is shown, and nobody else can end the program then. What
// was saved last has long been written.
void WindowEvents::WatchDisplay() {
    static constexpr std::chrono::seconds TIME_TO_SAVE{5};
    SDL_SysWMinfo window;
    SDL_VERSION(&window.version);
    if (!SDL_GetWindowWMInfo(Window::Handle(), &window) || window.subsystem != SDL_SYSWM_X11) return;
    std::thread([end = pollfd{ConnectionNumber(window.info.x11.display), POLLRDHUP, 0}]() mutable {
        while (::poll(&end, 1, -1) != 1) {
        }
        std::this_thread::sleep_for(TIME_TO_SAVE);
        std::_Exit(1);
    }).detach();
}

void WindowEvents::Take() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) TakeEvent(event);
}

bool WindowEvents::IsAway() {
    return (SDL_GetWindowFlags(Window::Handle()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0;
}

bool WindowEvents::TakeClosing() {
    return std::exchange(isClosing, false);
}

bool WindowEvents::TakeFocus() {
    return std::exchange(hasNewFocus, false);
}

} // namespace lumistra::engine
