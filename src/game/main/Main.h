#pragma once
// The game's application object: starts the game and runs its forms frame by frame.

#include "app/IApplication.h"
#include "game/form/FormManager.h"

namespace lumistra {

class Main : public IApplication {
public:
    Main();
    void OnConfigure() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override { forms_.OnDraw(); }

private:
    FormManager forms_;
};

} // namespace lumistra
