#pragma once
// The numbers of keys and controller buttons. A key is one bit, as on the keypad of a phone: digits, star and pound, four
// directions and select, four soft keys under the labels of the screen, six keys of the application, and a back key.

#include <cstdint>

namespace lumistra {

struct KeyCodes {
    static constexpr int KEYID_0 = 0, KEYID_1 = 1, KEYID_2 = 2, KEYID_3 = 3, KEYID_4 = 4, KEYID_5 = 5, KEYID_6 = 6, KEYID_7 = 7,
                         KEYID_8 = 8, KEYID_9 = 9, KEYID_ASTERISK = 10, KEYID_POUND = 11, KEYID_GAMEPAD1 = 12,
                         KEYID_GAMEPAD2 = 13, KEYID_LEFT = 16, KEYID_UP = 17, KEYID_RIGHT = 18, KEYID_DOWN = 19,
                         KEYID_SELECT = 20, KEYID_SOFT1 = 21, KEYID_SOFT2 = 22, KEYID_SOFT3 = 23, KEYID_SOFT4 = 24,
                         KEYID_USER1 = 25, KEYID_USER2 = 26, KEYID_USER3 = 27, KEYID_USER4 = 28, KEYID_USER5 = 29,
                         KEYID_USER6 = 30, KEYID_B_BACK = 31;

    static constexpr int KEY_0 = 1 << KEYID_0, KEY_1 = 1 << KEYID_1, KEY_2 = 1 << KEYID_2, KEY_3 = 1 << KEYID_3,
                         KEY_4 = 1 << KEYID_4, KEY_5 = 1 << KEYID_5, KEY_6 = 1 << KEYID_6, KEY_7 = 1 << KEYID_7,
                         KEY_8 = 1 << KEYID_8, KEY_9 = 1 << KEYID_9, KEY_ASTERISK = 1 << KEYID_ASTERISK,
                         KEY_POUND = 1 << KEYID_POUND, KEY_LEFT = 1 << KEYID_LEFT, KEY_UP = 1 << KEYID_UP,
                         KEY_RIGHT = 1 << KEYID_RIGHT, KEY_DOWN = 1 << KEYID_DOWN, KEY_SELECT = 1 << KEYID_SELECT,
                         KEY_SOFT1 = 1 << KEYID_SOFT1, KEY_SOFT2 = 1 << KEYID_SOFT2, KEY_SOFT3 = 1 << KEYID_SOFT3,
                         KEY_SOFT4 = 1 << KEYID_SOFT4, KEY_USER1 = 1 << KEYID_USER1, KEY_USER2 = 1 << KEYID_USER2,
                         KEY_USER3 = 1 << KEYID_USER3, KEY_USER4 = 1 << KEYID_USER4, KEY_USER5 = 1 << KEYID_USER5,
                         KEY_USER6 = 1 << KEYID_USER6, KEY_B_BACK = 1 << KEYID_B_BACK;

    // Only for questions, never held: a press of the back key in this frame, and the buttons of a controller. These share
    // their low bits with the digits and are told apart by the two bits of KEY_GAMEPAD.
    static constexpr int KEY_GAMEPAD1 = 1 << KEYID_GAMEPAD1, KEY_GAMEPAD2 = 1 << KEYID_GAMEPAD2,
                         KEY_GAMEPAD = KEY_GAMEPAD1 | KEY_GAMEPAD2, KEY_BACK = 0x8001;
    static constexpr int KEY_A = KEY_GAMEPAD1 | 1, KEY_B = KEY_GAMEPAD1 | 2, KEY_X = KEY_GAMEPAD1 | 4, KEY_Y = KEY_GAMEPAD1 | 8,
                         KEY_L = KEY_GAMEPAD1 | 16, KEY_R = KEY_GAMEPAD1 | 32, KEY_ZL = KEY_GAMEPAD1 | 64,
                         KEY_ZR = KEY_GAMEPAD1 | 128, KEY_PLUS = KEY_GAMEPAD1 | 256, KEY_MINUS = KEY_GAMEPAD1 | 512;
    static constexpr int KEY_LSTICK_LEFT = KEY_GAMEPAD2 | 1, KEY_LSTICK_RIGHT = KEY_GAMEPAD2 | 2,
                         KEY_LSTICK_UP = KEY_GAMEPAD2 | 4, KEY_LSTICK_DOWN = KEY_GAMEPAD2 | 8,
                         KEY_RSTICK_LEFT = KEY_GAMEPAD2 | 16, KEY_RSTICK_RIGHT = KEY_GAMEPAD2 | 32,
                         KEY_RSTICK_UP = KEY_GAMEPAD2 | 64, KEY_RSTICK_DOWN = KEY_GAMEPAD2 | 128;

    // Events of a phone's canvas. Keys and touches do not come by them.
    static constexpr int TIMER_EXPIRED_EVENT = 0, RESUME_VM_EVENT = 1, KEY_RELEASED_EVENT = 2, KEY_PRESSED_EVENT = 3;

    // The buttons of a controller, and their pictures. From JOYSTICK_INDEX_MAX on there are only pictures.
    enum JoystickIndex : int {
        JOYSTICK_INDEX_A,
        JOYSTICK_INDEX_B,
        JOYSTICK_INDEX_X,
        JOYSTICK_INDEX_Y,
        JOYSTICK_INDEX_StickL,
        JOYSTICK_INDEX_StickR,
        JOYSTICK_INDEX_L,
        JOYSTICK_INDEX_R,
        JOYSTICK_INDEX_ZL,
        JOYSTICK_INDEX_ZR,
        JOYSTICK_INDEX_Plus,
        JOYSTICK_INDEX_Minus,
        JOYSTICK_INDEX_Left,
        JOYSTICK_INDEX_Up,
        JOYSTICK_INDEX_Right,
        JOYSTICK_INDEX_Down,
        JOYSTICK_INDEX_StickLLeft,
        JOYSTICK_INDEX_StickLUp,
        JOYSTICK_INDEX_StickLRight,
        JOYSTICK_INDEX_StickLDown,
        JOYSTICK_INDEX_StickRLeft,
        JOYSTICK_INDEX_StickRUp,
        JOYSTICK_INDEX_StickRRight,
        JOYSTICK_INDEX_StickRDown,
        JOYSTICK_INDEX_MAX,
        JOYSTICK_INDEX_LeftSL = JOYSTICK_INDEX_MAX,
        JOYSTICK_INDEX_LeftSR,
        JOYSTICK_INDEX_RightSL,
        JOYSTICK_INDEX_RightSR,
        JOYSTICK_INDEX_Dpad,
        JOYSTICK_INDEX_Lanalog,
        JOYSTICK_INDEX_Ranalog,
        JOYSTICK_INDEX_Home,
        JOYSTICK_INDEX_DpadN,
        JOYSTICK_INDEX_DpadALL,
        JOYSTICK_INDEX_DpadUD,
        JOYSTICK_INDEX_DpadLR,
        JOYSTICK_INDEX_LanalogN,
        JOYSTICK_INDEX_LanalogALL,
        JOYSTICK_INDEX_LanalogUD,
        JOYSTICK_INDEX_LanalogLR,
        JOYSTICK_INDEX_RanalogN,
        JOYSTICK_INDEX_RanalogALL,
        JOYSTICK_INDEX_RanalogUD,
        JOYSTICK_INDEX_RanalogLR
    };
};

// The same codes by short names. Wherever a key code is asked for, these serve too.
class Keys {
public:
    enum Key : int {
        None = -1,
        Left = KeyCodes::KEY_LEFT,
        Right = KeyCodes::KEY_RIGHT,
        Up = KeyCodes::KEY_UP,
        Down = KeyCodes::KEY_DOWN,
        Select = KeyCodes::KEY_SELECT,
        Num0 = KeyCodes::KEY_0,
        Num1 = KeyCodes::KEY_1,
        Num2 = KeyCodes::KEY_2,
        Num3 = KeyCodes::KEY_3,
        Num4 = KeyCodes::KEY_4,
        Num5 = KeyCodes::KEY_5,
        Num6 = KeyCodes::KEY_6,
        Num7 = KeyCodes::KEY_7,
        Num8 = KeyCodes::KEY_8,
        Num9 = KeyCodes::KEY_9,
        Pound = KeyCodes::KEY_POUND,
        Asterisk = KeyCodes::KEY_ASTERISK,
        Soft1 = KeyCodes::KEY_SOFT1,
        Soft2 = KeyCodes::KEY_SOFT2,
        Soft3 = KeyCodes::KEY_SOFT3,
        Soft4 = KeyCodes::KEY_SOFT4,
        User1 = KeyCodes::KEY_USER1,
        User2 = KeyCodes::KEY_USER2,
        User3 = KeyCodes::KEY_USER3,
        User4 = KeyCodes::KEY_USER4,
        User5 = KeyCodes::KEY_USER5,
        User6 = KeyCodes::KEY_USER6,
        BBack = KeyCodes::KEY_B_BACK,
        Back = KeyCodes::KEY_BACK,
        A = KeyCodes::KEY_A,
        B = KeyCodes::KEY_B,
        X = KeyCodes::KEY_X,
        Y = KeyCodes::KEY_Y,
        L = KeyCodes::KEY_L,
        R = KeyCodes::KEY_R,
        ZL = KeyCodes::KEY_ZL,
        ZR = KeyCodes::KEY_ZR,
        Plus = KeyCodes::KEY_PLUS,
        Minus = KeyCodes::KEY_MINUS,
        LStickLeft = KeyCodes::KEY_LSTICK_LEFT,
        LStickRight = KeyCodes::KEY_LSTICK_RIGHT,
        LStickUp = KeyCodes::KEY_LSTICK_UP,
        LStickDown = KeyCodes::KEY_LSTICK_DOWN,
        RStickLeft = KeyCodes::KEY_RSTICK_LEFT,
        RStickRight = KeyCodes::KEY_RSTICK_RIGHT,
        RStickUp = KeyCodes::KEY_RSTICK_UP,
        RStickDown = KeyCodes::KEY_RSTICK_DOWN
    };

    constexpr Keys(Key key) : key_(key) {}
    constexpr operator int() const { return key_; }

private:
    Key key_;
};

} // namespace lumistra
