/*
 * Hands a log of orders to the platform's view and empties the stored log once that view reports
 * it as sent. SetLog has to come before Show, which otherwise passes an empty text.
 */
#include "game/service/spare/PurchaseLogView.h"

#include "base/StringUtil.h"
#include "game/service/AppPlugin.h"
#include "game/service/store/BillingManager.h"
#include "online/ZelunBase.h"
#include "services/Log.h"

namespace lumistra {

void PurchaseLogView::SetLog(int num, std::string_view text, bool log) {
    num_ = num;
    text_ = util::StringUtil::Replace(text, "<br>", "\n");
    log_ = log;
}

void PurchaseLogView::Show() {
    constexpr int SENT = 1;
    // Any other result keeps the log, so the player can try again.
    if (AppPlugin::ShowPurchaseLog(title_, num_, text_, log_) != SENT) return;
    BillingManager::GetInstance()->ClearPurchaseLog();
    // Saved right after clearing, so that the sent orders don't come back with the next start; a
    // failure is logged and doesn't reach the caller.
    Log::ErrorOnFailure("the emptied log of orders", [] { ZelunBase::GetInstance()->Save(); });
}

} // namespace lumistra
