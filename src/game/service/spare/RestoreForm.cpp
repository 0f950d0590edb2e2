#include "game/service/spare/RestoreForm.h"

#include "game/frame/SubForm.h"
#include "game/service/store/BillingManager.h"

namespace lumistra {

void RestoreForm::SetUp() {
    restoring_.Start([] {
        std::string message;
        BillingManager::GetInstance()->CallRestoreFlow(message);
        return message;
    });
}

void RestoreForm::Step() {
    const auto outcome = restoring_.Take();
    if (!outcome) return;
    // Each opens right above this screen: the message shows when the next screen has closed.
    if (next_) Push(next_);
    const std::string message = outcome->value.value_or(outcome->text);
    if (!message.empty()) Push(SubForm::MakeDialog(message));
    Pop();
}

} // namespace lumistra
