#pragma once

#include "core/Ref.h"

namespace lumistra {

// Saves the game between two updates of the forms. Not built yet.
class SaveRecorderBase {
public:
    static Ptr<SaveRecorderBase> GetInstance() { return nullptr; }
    void Lock() {}
    void Unlock(bool /*forced*/) {}
};

} // namespace lumistra
