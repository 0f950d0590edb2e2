// In the engine's editor a run can be recorded and repeated: the replay takes the place of the mouse.

#include "app/ActionReplay.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "engine/Screen.h"
#include "graphics/screen/Canvas.h"

namespace lumistra {

using Modes = ActionReplay::Modes;

bool Canvas::IsReplaying() {
    return ActionReplay::ActiveMode() == Modes::Play;
}

// The replay's mouse in this frame, or none: then the player's own counts. The end of a replay ends the program.
std::optional<Canvas::Mouse> Canvas::ReadReplay(bool& isCaptureAsked) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    isReplayInput_ = false;
    if (ActionReplay::ActiveMode() == Modes::None || forms->IsCapturing()) return std::nullopt;
    if (ActionReplay::ActiveMode() == Modes::Record && !forms->IsPause()) ActionReplay::Push(isCaptureAsked);
    const std::optional<ActionReplay::Record> record = ActionReplay::Pop();
    if (!record) {
        if (ActionReplay::IsOver()) IApplication::instance_->Terminate();
        return std::nullopt;
    }
    const auto [left, right] = record->button_;
    isReplayInput_ = left || right;
    if (ActionReplay::IsCaptureEnabled()) isCaptureAsked = record->capture_;
    return Mouse{left, right, record->position_.x_, static_cast<float>(engine::Screen::Height()) - record->position_.y_,
                 record->wheel_};
}

} // namespace lumistra
