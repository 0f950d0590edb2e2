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
    if (next_) FormBase::Push(next_);
    const std::string message = outcome->value.value_or(outcome->text);
    if (!message.empty()) FormBase::Push(SubForm::MakeDialog(message));
    Pop();
}

} // namespace lumistra
