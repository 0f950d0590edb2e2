#pragma once
// Which buttons of a controller stand for keys while the program runs in the engine's editor. A developer writes them into a
// file, with the numbers that are printed on the controller:
//
//     Up = 13
//     A = 1

#include <string>
#include <string_view>

namespace lumistra {

class EditorPad {
public:
    static constexpr std::string_view FILE_NAME = "editor_pad.txt"; // in the data folder

    static EditorPad Load();                    // without the file no button stands for a key
    void Read(std::string_view text);           // what is no assignment is passed over
    const std::string& ButtonOf(int key) const; // of a key of the keyboard; empty where it has none

    // Held, went down or up in this frame; false without a name.
    static bool GetKey(std::string_view name);
    static bool GetKeyDown(std::string_view name);
    static bool GetKeyUp(std::string_view name);

    std::string Up, Right, Down, Left, A, B, L, R;
    std::string Num0, Num1, Num2, Num3, Num4, Num5, Num6, Num7, Num8, Num9;
    std::string Mode; // no key has it
};

} // namespace lumistra
