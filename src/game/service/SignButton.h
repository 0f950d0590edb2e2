#pragma once
// Signs of the framework as buttons on the game's picture, at half their size: language, account, ranking, move to another
// device. A touched one is larger and lit.

namespace lumistra {

class Graphics;
class TouchEvent;

class SignButton {
public:
    // At a place in the whole view. The value is a number that no other sign and no form has, by which touches find the button.
    static void Draw(Graphics& g, int sign, int x, int y, int value);
    static bool IsTouched(const TouchEvent& e, int value);
};

} // namespace lumistra
