#pragma once
// Runs the game's screens: 20 frames a second, a pause before somebody else speaks, and the save with which whoever leaves finds
// the game as it was.

#include "app/FormManagerBase.h"

namespace lumistra {

class FormManager : public FormManagerBase {
public:
    FormManager();
    static Ptr<FormManager> GetInstance(); // none without a running program

    // The shop floor or the town becomes the only form, but for the windows that nobody has seen yet: they show over it.
    void ChangeView(const Ref<FormBase>& view);

    void PreUpdate() override;

protected:
    void OnProcessEvent(const AppEvent& event) override;

private:
    bool CanBeLeft() const;

    // The window on top in the frame before; -1: there was none.
    int lastTopFormType_ = -1;
    int lastTopFormChara_ = -1;
};

} // namespace lumistra
