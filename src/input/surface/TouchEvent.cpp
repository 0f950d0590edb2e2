/*
 * Makes a line of text from an event: the name of its type, then the id and value of its area.
 */
#include "input/surface/TouchEvent.h"

#include "input/surface/TouchComponent.h"

namespace lumistra {

// The pinches have no name here, and show their number.
std::string TouchEvent::ToString() const {
    // Indexed by the type itself, so the order must follow the constants from TYPE_DOWN = 0 to
    // TYPE_CANCEL = 10.
    static constexpr const char* NAMES[] = {"TYPE_DOWN",      "TYPE_UP",        "TYPE_ENTER", "TYPE_LEAVE",
                                            "TYPE_MOVE",      "TYPE_CLICK",     "TYPE_LOST",  "TYPE_DRAG",
                                            "TYPE_GRID_DRAG", "TYPE_CELL_DRAG", "TYPE_CANCEL"};
    std::string name = "NONE[" + std::to_string(type) + "]";
    if (type >= TYPE_DOWN && type <= TYPE_CANCEL) name = NAMES[type];
    if (type == TYPE_ON) name = "TYPE_ON";
    // The event needs its component here, as both numbers are read from it.
    return "TouchEvent:" + name + " (" + std::to_string(component->id) + "," + std::to_string(component->value) + ")";
}

} // namespace lumistra
