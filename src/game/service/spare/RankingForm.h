#pragma once
// The button that leads to the rankings, or registers a score there.

#include "graphics/context/Graphics.h"
#include "input/surface/TouchEvent.h"

#include <string>

namespace lumistra {

class RankingForm {
public:
    enum Procedure {         // what a press does
        PROC_TYPE_OPEN = 10, // opens the ranking
        PROC_TYPE_OPEN_ALL,  // nothing, like the last one: the page of all rankings has no button
        PROC_TYPE_SET = 20,  // registers the score
        PROC_TYPE_SET_VIEW,  // registers it, and opens the page that tells what came of it
        PROC_TYPE_SET_OPEN,  // registers it, and opens the ranking meanwhile
        PROC_TYPE_SET_OPEN_ALL
    };

    static void DrawButton(Graphics& g, int x, int y, int type, std::string value, int proc);
    static bool OnTouchEvent(const TouchEvent& e); // false: the button was touched
    static void DoProcRanking(int proc, const std::string& type, const std::string& value);

private:
    static constexpr int BUTTON_VALUE = 20180209;
    inline static std::string type_, value_; // of the button that was drawn last
    inline static int proc_ = 0;
};

} // namespace lumistra
