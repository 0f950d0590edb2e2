/*
 * Feeds made-up SDL events through the queue and checks what Input reports for them. The order is
 * fixed: push the events, let WindowEvents take them, then begin a frame, after which the presses
 * can be asked for.
 */
#include "engine/WindowEvents.h"

#include "engine/Input.h"
#include "engine/Keys.h"
#include "tests/support/TestHost.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace lumistra::engine {
namespace {

// SDL copies the event into its queue, so the caller may change and send it again.
void Send(SDL_Event event) {
    SDL_PushEvent(&event);
}

TEST(WindowEventsTest, KeysHaveTheirOwnCodes) {
    const test::TestHost host;
    // A Latin letter counts by what the key says, another script by where the key lies. The number
    // pad runs on from 256, so its 9 is 265.
    const struct {
        SDL_Keycode key;
        SDL_Scancode place;
        int code;
    } cases[] = {
        {SDLK_a, SDL_SCANCODE_Q, 'a'}, // a French keyboard
        {0x444, SDL_SCANCODE_A, 'a'},  // a Cyrillic one
        {SDLK_ESCAPE, SDL_SCANCODE_ESCAPE, keys::Escape},
        {SDLK_KP_0, SDL_SCANCODE_KP_0, 256},
        {SDLK_KP_9, SDL_SCANCODE_KP_9, 265},
        {SDLK_KP_ENTER, SDL_SCANCODE_KP_ENTER, 271},
        {SDLK_F12, SDL_SCANCODE_F12, 293},
        {SDLK_UP, SDL_SCANCODE_UP, 273},
    };
    for (const auto& [key, place, code] : cases) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym = {place, key, 0, 0};
        Send(event);
        event.type = SDL_KEYUP;
        // Both events wait in the queue together. The press shows in the first frame and the
        // release only in the second, so a quick tap is not lost.
        Send(event);
        WindowEvents::Take();
        Input::BeginFrame(0);
        EXPECT_TRUE(Input::GetKeyDown(code)) << code;
        Input::BeginFrame(0);
        EXPECT_TRUE(Input::GetKeyUp(code)) << code;
    }
}

TEST(WindowEventsTest, PointersCountFromTheLowerLeftCorner) {
    const test::TestHost host{{.width = 200, .height = 100}};
    SDL_Event mouse{.type = SDL_MOUSEBUTTONDOWN};
    mouse.button.button = SDL_BUTTON_RIGHT;
    // SDL counts from the top: 10 down in a window 100 high is 90 up.
    mouse.button.x = 150, mouse.button.y = 10;
    Send(mouse);
    SDL_Event finger{.type = SDL_FINGERDOWN};
    finger.tfinger.fingerId = 99;
    // Fingers come as fractions of the window: 0.25 * 200 and 0.5 * 100 are both 50.
    finger.tfinger.x = 0.25f, finger.tfinger.y = 0.5f;
    Send(finger);
    WindowEvents::Take();
    Input::BeginFrame(0);
    EXPECT_TRUE(Input::GetMouseButtonDown(1));
    EXPECT_EQ(Input::MouseX(), 150);
    EXPECT_EQ(Input::MouseY(), 90);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].x, 50);
    EXPECT_EQ(Input::Touches()[0].y, 50);
}

} // namespace
} // namespace lumistra::engine
