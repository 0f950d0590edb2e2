// Stands for every window that is not there yet: it closes at once, as if the player had gone back.

#include "game/form/frame/SubForm.h"
#include "services/Log.h"

namespace lumistra {

namespace {

class Unbuilt : public SubForm {
    void Step() override {
        Log::DebugLog("There is no window " + std::to_string(type_) + " yet");
        Close();
    }
};

} // namespace

MAKE_SCREEN(Unbuilt)

} // namespace lumistra
