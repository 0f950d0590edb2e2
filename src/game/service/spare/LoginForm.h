#pragma once
// The button that leads to the player's account. Held for long it forgets the account.

#include "graphics/context/Graphics.h"
#include "input/surface/TouchEvent.h"

#include <cstdint>
#include <string>

namespace lumistra {

class LoginForm {
public:
    static void DrawButton(Graphics& g, int x, int y);
    static bool OnTouchEvent(const TouchEvent& e); // false: the button was touched

private:
    static constexpr int BUTTON_VALUE = 1;
    inline static std::int64_t touchBegin_ = 0; // 0: nobody holds it
};

// The button that leads to the rankings, or registers a score there.
class RankingForm {
public:
    enum Procedure {
        PROC_TYPE_OPEN = 10,
        PROC_TYPE_OPEN_ALL,
        PROC_TYPE_SET = 20,
        PROC_TYPE_SET_VIEW,
        PROC_TYPE_SET_OPEN,
        PROC_TYPE_SET_OPEN_ALL
    };

    static void DrawButton(Graphics& g, int x, int y, int type, std::string value, int proc);
    static bool OnTouchEvent(const TouchEvent& e);
    static void DoProcRanking(int proc, const std::string& type, const std::string& value);

private:
    static constexpr int BUTTON_VALUE = 20180209;
    inline static std::string type_, value_; // of the button that was drawn last
    inline static int proc_ = 0;
};

} // namespace lumistra
