#pragma once
// Explains once how a game controller moves the cursor over the screen. It stays as long as the cursor is there.

#include "app/LibraryFormBase.h"

namespace lumistra {

class ControllerForm : public LibraryFormBase {
public:
    ControllerForm() : LibraryFormBase(FORMID_CONTROLLER, true) {}
    const char* ClassName() const override { return "ControllerForm"; }
    static void Start(); // shows it, the first time

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    inline static bool disp_ = false;
    int frame_ = 0;
};

} // namespace lumistra
