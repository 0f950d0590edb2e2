#pragma once

#include "core/Ref.h"

namespace lumistra {

// A field that the player fills in the platform's text entry. Not built yet.
class FepPanel {
public:
    static Ptr<FepPanel> Current() { return nullptr; } // the one whose entry is open
    bool Update() { return false; }                    // true: the entry has ended
};

} // namespace lumistra
