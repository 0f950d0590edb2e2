#pragma once
// The button that leads to the player's account. Held for long it forgets the account.

#include "graphics/context/Graphics.h"
#include "input/surface/TouchEvent.h"

#include <cstdint>

namespace lumistra {

class LoginForm {
public:
    static void DrawButton(Graphics& g, int x, int y);
    static bool OnTouchEvent(const TouchEvent& e); // false: the button was touched

private:
    static constexpr int BUTTON_VALUE = 1;
    inline static std::int64_t touchBegin_ = 0; // 0: nobody holds it, or its time is over
};

} // namespace lumistra
