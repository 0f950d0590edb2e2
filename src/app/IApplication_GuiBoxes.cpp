// The boxes that the application draws itself, where the platform's are switched off.

#include "app/Dialog.h"
#include "app/DialogForm.h"
#include "app/IApplication.h"
#include "engine/DialogBox.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "graphics/screen/Canvas.h"

#include <algorithm>

namespace lumistra {

void IApplication::OpenGUI(int mode, std::unique_ptr<engine::DialogBox> box, std::vector<int> results) {
    guiMode_ = mode;
    guiBox_ = std::move(box);
    guiResults_ = std::move(results);
    guiResult_ = 0;
    guiFrame_ = engine::Engine::FrameCount(); // the key that opened it is not for the box
    Canvas::GetInstance().ClearKeyBuffer();
}

void IApplication::StartGUI_Input(const std::string& title, const std::string& text, int, const std::string& positive,
                                  const std::string& negative) {
    OpenGUI(GUI_MODE_INPUT, std::make_unique<engine::DialogBox>(title, text, "", negative, positive),
            {ui::Dialog::BUTTON_CANCEL, ui::Dialog::BUTTON_OK});
    inputText_ = text;
}

void IApplication::StartGUI_Dialog(int type, const std::string& title, const std::string& msg, const OptText& cmds) {
    DialogForm::Buttons buttons = DialogForm::GetButtons(type, cmds);
    OpenGUI(GUI_MODE_DIALOG, std::make_unique<engine::DialogBox>(title, msg, std::move(buttons.labels)),
            std::move(buttons.results));
}

// Asked several times in a frame, it hears the frame's input once.
bool IApplication::UpdateGUI() {
    const long long frame = engine::Engine::FrameCount();
    if (guiMode_ == GUI_MODE_NONE || std::exchange(guiFrame_, frame) == frame) return false;
    for (const engine::InputEvent& event : engine::Input::Events()) {
        const int button = guiBox_->Handle(event);
        if (button == engine::DialogBox::NONE) continue;
        EndGUI(button < static_cast<int>(guiResults_.size()) ? guiResults_[button] : button);
        return true;
    }
    if (guiBox_->Line()) inputText_ = guiBox_->Line()->WholeText();
    return false;
}

// A message answers with the button that has the focus.
void IApplication::CancelGUI_Dialog() {
    if (guiMode_ == GUI_MODE_NONE) return;
    const auto focus = static_cast<std::size_t>(guiBox_->Focus());
    EndGUI(guiMode_ == GUI_MODE_DIALOG && focus < guiResults_.size() ? guiResults_[focus] : ui::Dialog::BUTTON_CANCEL);
}

void IApplication::EndGUI(int result) {
    constexpr int GUARD_TIME = 100; // milliseconds in which the key that closed the box does nothing else
    if (guiBox_->Line()) inputText_ = guiBox_->Line()->WholeText();
    guiMode_ = GUI_MODE_NONE;
    guiResult_ = result;
    guiBox_.reset();
    Canvas::GetInstance().SetInputGuard(GUARD_TIME);
}

void IApplication::DrawGUI() {
    if (guiMode_ == GUI_MODE_NONE || UpdateGUI()) return;
    InitGUI(static_cast<float>(std::max(1, std::min(GetWidth(), GetHeight()) / DESIGN_SIZE)));
    guiBox_->Draw();
}

} // namespace lumistra
