#pragma once
// The numbers of keys and controller buttons. A key is one bit, as on the keypad of a phone: digits, star and pound, four
// directions and select, four soft keys under the labels of the screen, six keys of the application, and a back key.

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

    // Only for questions, never held: KEY_BACK, whether Backspace or Escape went down in this frame (KEY_B_BACK is Backspace,
    // held like any key), and the buttons of a controller. These share their low bits with the digits and are told apart by the
    // two bits of KEY_GAMEPAD.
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
    static constexpr int JOYSTICK_INDEX_A = 0, JOYSTICK_INDEX_B = 1, JOYSTICK_INDEX_X = 2, JOYSTICK_INDEX_Y = 3,
                         JOYSTICK_INDEX_StickL = 4, JOYSTICK_INDEX_StickR = 5, JOYSTICK_INDEX_L = 6, JOYSTICK_INDEX_R = 7,
                         JOYSTICK_INDEX_ZL = 8, JOYSTICK_INDEX_ZR = 9, JOYSTICK_INDEX_Plus = 10, JOYSTICK_INDEX_Minus = 11,
                         JOYSTICK_INDEX_Left = 12, JOYSTICK_INDEX_Up = 13, JOYSTICK_INDEX_Right = 14, JOYSTICK_INDEX_Down = 15,
                         JOYSTICK_INDEX_StickLLeft = 16, JOYSTICK_INDEX_StickLUp = 17, JOYSTICK_INDEX_StickLRight = 18,
                         JOYSTICK_INDEX_StickLDown = 19, JOYSTICK_INDEX_StickRLeft = 20, JOYSTICK_INDEX_StickRUp = 21,
                         JOYSTICK_INDEX_StickRRight = 22, JOYSTICK_INDEX_StickRDown = 23, JOYSTICK_INDEX_MAX = 24,
                         JOYSTICK_INDEX_LeftSL = 24, JOYSTICK_INDEX_LeftSR = 25, JOYSTICK_INDEX_RightSL = 26,
                         JOYSTICK_INDEX_RightSR = 27, JOYSTICK_INDEX_Dpad = 28, JOYSTICK_INDEX_Lanalog = 29,
                         JOYSTICK_INDEX_Ranalog = 30, JOYSTICK_INDEX_Home = 31, JOYSTICK_INDEX_DpadN = 32,
                         JOYSTICK_INDEX_DpadALL = 33, JOYSTICK_INDEX_DpadUD = 34, JOYSTICK_INDEX_DpadLR = 35,
                         JOYSTICK_INDEX_LanalogN = 36, JOYSTICK_INDEX_LanalogALL = 37, JOYSTICK_INDEX_LanalogUD = 38,
                         JOYSTICK_INDEX_LanalogLR = 39, JOYSTICK_INDEX_RanalogN = 40, JOYSTICK_INDEX_RanalogALL = 41,
                         JOYSTICK_INDEX_RanalogUD = 42, JOYSTICK_INDEX_RanalogLR = 43;
};

// The same codes by short names. Wherever a key code is asked for, these serve too.
struct Keys : private KeyCodes {
    static constexpr int None = -1, Left = KEY_LEFT, Right = KEY_RIGHT, Up = KEY_UP, Down = KEY_DOWN, Select = KEY_SELECT,
                         Num0 = KEY_0, Num1 = KEY_1, Num2 = KEY_2, Num3 = KEY_3, Num4 = KEY_4, Num5 = KEY_5, Num6 = KEY_6,
                         Num7 = KEY_7, Num8 = KEY_8, Num9 = KEY_9, Pound = KEY_POUND, Asterisk = KEY_ASTERISK, Soft1 = KEY_SOFT1,
                         Soft2 = KEY_SOFT2, Soft3 = KEY_SOFT3, Soft4 = KEY_SOFT4, User1 = KEY_USER1, User2 = KEY_USER2,
                         User3 = KEY_USER3, User4 = KEY_USER4, User5 = KEY_USER5, User6 = KEY_USER6, BBack = KEY_B_BACK,
                         Back = KEY_BACK, A = KEY_A, B = KEY_B, X = KEY_X, Y = KEY_Y, L = KEY_L, R = KEY_R, ZL = KEY_ZL,
                         ZR = KEY_ZR, Plus = KEY_PLUS, Minus = KEY_MINUS, LStickLeft = KEY_LSTICK_LEFT,
                         LStickRight = KEY_LSTICK_RIGHT, LStickUp = KEY_LSTICK_UP, LStickDown = KEY_LSTICK_DOWN,
                         RStickLeft = KEY_RSTICK_LEFT, RStickRight = KEY_RSTICK_RIGHT, RStickUp = KEY_RSTICK_UP,
                         RStickDown = KEY_RSTICK_DOWN;
};

} // namespace lumistra
