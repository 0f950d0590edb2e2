#pragma once
// Runs the game's screens: 20 frames a second, a pause before somebody else speaks, and the save with which whoever leaves finds
// the game as it was.

#include "app/FormManagerBase.h"
#include "core/Ref.h"

#include <cstdint>

namespace lumistra {

class MapForm;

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
    Ref<MapForm> PlayedView() const; // none where no game is played
    bool CanBeLeft() const;
    void KeepLastMoment();

    // The window on top in the frame before; -1: there was none.
    int lastTopFormType_ = -1;
    int lastTopFormChara_ = -1;

    std::int64_t momentTime_ = 0;  // when the game was last kept in memory
    std::int64_t writtenTime_ = 0; // and when that was written, or the game began
};

} // namespace lumistra
