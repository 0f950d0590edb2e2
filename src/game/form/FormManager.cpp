/*
 * Changes the current screen without losing windows still waiting to open, and holds a talk back
 * when the speaker changes. PreUpdate compares the top window with the type and speaker stored by
 * its previous call, so both must be stored on each call, whatever is on top.
 */
#include "game/form/FormManager.h"

#include "app/Dialog.h"
#include "game/form/frame/SubForm.h"
#include "game/main/GameConstants.h"

#include <vector>

namespace lumistra {

FormManager::FormManager() {
    SetTargetFps(GameConstants::BASE_FRAMERATE);
}

Ptr<FormManager> FormManager::GetInstance() {
    return static_cast<FormManager*>(FormManagerBase::GetInstance().Get());
}

void FormManager::ChangeView(const Ref<FormBase>& view) {
    struct Unseen {
        Ref<SubForm> window;
        int mode;
    };
    std::vector<Unseen> unseen; // in their order
    for (int i = 0; i < GetFormsNum(); ++i) {
        const Ref<SubForm> window = As<SubForm>(GetForm(i));
        // Windows that have begun, and the current form itself, are not carried over.
        const bool isWaiting = window && window != GetCurrentForm() && window->CheckUsable() && !window->HasBegun();
        if (isWaiting) unseen.push_back({window, window->GetProcessMode()});
    }
    ChangeCurrentForm(view);
    for (const auto& [window, mode] : unseen) {
        // The mode was read before the change and is written back, so nothing the change does to
        // it lasts. Pushing in the old order keeps the stacking.
        window->SetProcessMode(mode);
        Push(window);
    }
}

bool FormManager::DoTerminationDialog() {
    ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, "確認");
    dialog.SetText("ゲームを終了します");
    return dialog.Show() == ui::Dialog::BUTTON_YES;
}

// When one talk follows another and somebody else speaks, the picture rests for a moment between them.
void FormManager::PreUpdate() {
    constexpr int PAUSE = 5;
    FormManagerBase::PreUpdate();
    const Ref<SubForm> window = As<SubForm>(GetTopForm());
    // With -1 as the type, a talk that follows no window gets no pause.
    const int type = window ? window->type_ : -1, speaker = window ? window->humanCharaIndex_ : -1;
    if (type == SubForm::TYPE_TALK && lastTopFormType_ == SubForm::TYPE_TALK && speaker != lastTopFormChara_)
        window->wait_ = PAUSE;
    lastTopFormType_ = type;
    lastTopFormChara_ = speaker;
}

} // namespace lumistra
