#include "game/form/FormManager.h"

#include "app/Dialog.h"
#include "game/form/frame/SubForm.h"
#include "game/main/GameConstants.h"

namespace lumistra {

FormManager::FormManager() {
    SetTargetFps(GameConstants::BASE_FRAMERATE);
}

Ptr<FormManager> FormManager::GetInstance() {
    return static_cast<FormManager*>(FormManagerBase::GetInstance().Get());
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
    const int type = window ? window->type_ : -1, speaker = window ? window->humanCharaIndex_ : -1;
    if (type == SubForm::TYPE_TALK && lastTopFormType_ == SubForm::TYPE_TALK && speaker != lastTopFormChara_)
        window->wait_ = PAUSE;
    lastTopFormType_ = type;
    lastTopFormChara_ = speaker;
}

} // namespace lumistra
