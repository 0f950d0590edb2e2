// Buying a product, from the question to the store until it is delivered. On workers.

#include "game/service/store/BillingManager.h"

#include "app/Dialog.h"
#include "base/Hooks.h"
#include "game/service/ZelunText.h"
#include "online/ZelunBase.h"
#include "services/Http.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

namespace {

void TellError(const std::string& text) {
    OnUiThread([&] { ui::Dialog(ui::Dialog::DIALOG_ERROR, ZelunText::LT("ｴﾗｰ"), text).Show(); });
}

std::string ServerText(const std::string& otherwise) {
    return Http::GetErrorCode() == Http::HTTP_OK ? otherwise : Http::GetErrorText();
}

// During maintenance the player learns how the goods will come.
std::string UnfinishedText() {
    const std::string text = ServerText(ZelunText::LT("購入が正常に完了しませんでした。"));
    if (text.find(ZelunText::LT("サーバーメンテナンス中です。")) != std::string::npos)
        return ZelunText::LT(
            "サーバーメンテナンス中です。\n\n時間を置いてから\n以下の方法で商品が届きます。\n\n・購入履歴から復元\n・"
            "アプリ再起動");
    if (text.find("Server is under maintenance.") != std::string::npos)
        return "The server is currently undergoing maintenance.\n\nPlease try again later and follow the steps below to receive "
               "your products.\n・Restore your purchases from the Purchase History menu.\n・Restart the app.";
    return text;
}

} // namespace

void BillingManager::CheckPaymentMaintenance() {
    if (ZelunBase::GetInstance()->GetPaymentMoney() != -1) return;
    TellError(ServerText(ZelunText::LT("通信に失敗しました")));
    throw IOException("the ledger is out of reach");
}

bool BillingManager::LaunchPurchaseFlow(const Ref<BillingItem>& item) {
    ZelunBase& client = *ZelunBase::GetInstance();
    // Where paid currency is on offer, nothing at all is sold without the ledger.
    if (std::ranges::any_of(itemList_, [this](const Ref<BillingItem>& other) {
            return !other->Check(BillingItem::FLAG_NOTSALE) && IsPaymentProduct(other->GetProductId());
        }))
        CheckPaymentMaintenance();
    client.AccessCounter(ZelunBase::ACCESSCOUNT_COMMON, "shop");
    const std::optional<lumistra::Purchase> purchase = StoreBase::LaunchPurchaseFlow(item->GetProductId());
    if (!purchase) return false;
    try {
        Settle(item, *purchase);
        UpdateApplyTask(true);
    } catch (const std::exception&) {
        TellError(UnfinishedText());
        throw;
    }
    return true;
}

// Makes a paid product the player's. The ledger hears of it first; when it is silent its line is put off.
void BillingManager::Settle(const Ref<BillingItem>& item, const lumistra::Purchase& purchase) {
    if (IsPaymentProduct(item->GetProductId())) {
        ZelunBase::GetInstance()->AddPaymentMoney(item->GetProductId(), purchase.GetOrderId(), purchase.GetToken(),
                                                  item->GetProvisionValue(), PaymentDataRecord::ACT_NORMAL_BUY, false);
        CompletePayment(purchase);
    }
    OnUiThread([&] { Purchase(item, purchase); });
}

void BillingManager::Purchase(const Ref<BillingItem>& item, const lumistra::Purchase& purchase) {
    BillingItem::Standing& own = item->standing_;
    own.purchase = purchase;
    own.state = BillingItem::STATE_PURCHASED;
    own.isNew = true;
    own.isProvided = false;
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, &purchase);
    ZelunBase::GetInstance()->AccessCounter(ZelunBase::ACCESSCOUNT_COMMON, "purchase"); // which also saves all of this
    UploadLog();
}

// One that fails does not hold up the others; the first failure is thrown at the end. What is settled arrives as soon as no
// window is open.
void BillingManager::ProcessIncompletePayments() {
    std::exception_ptr failure;
    for (const Receipt& receipt : GetIncompletePayments()) {
        const Ref<BillingItem> item = GetItem(receipt.GetProductID());
        if (!item) continue;
        try {
            Settle(item, receipt.GetPurchase());
            SetDue();
        } catch (const std::exception&) {
            if (!failure) failure = std::current_exception();
        }
    }
    if (failure) std::rethrow_exception(failure);
}

bool BillingManager::CallRestoreFlow(std::string& message) {
    const bool isJapanese = IsJapanese();
    if (Restore() != RestoreResult::Complete) {
        message = isJapanese ? "復元エラー" : "Error";
        return false;
    }
    const bool isRestored = Log::InfoOnFailure("restoring", [this] {
        UpdateBillingItems(false);
        UpdateApplyTask(false);
    });
    message = isJapanese ? "課金情報の復元が完了しました。" : "Purchase info restored.";
    if (!isRestored) message = Http::GetErrorText();
    return isRestored;
}

} // namespace lumistra
