// What the player owns, as the store and the service tell it. On workers.

#include "game/service/store/BillingManager.h"

#include "base/Hooks.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "game/service/ZelunText.h"
#include "online/ZelunBase.h"
#include "services/Http.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

void BillingManager::UpdateBillingItems(bool detail, bool marketPHP) {
    needsRefresh_ = false;
    OnUiThread([this] { TakeEvents(); });
    if (!IsInitialized()) return;
    if (!std::exchange(bootCheckRestore_, true) && GetRestoreRequest() == DUE) Restore();

    std::vector<std::string> ids;
    for (const Ref<BillingItem>& item : itemList_)
        if (!item->Check(BillingItem::FLAG_NOTSALE)) ids.push_back(item->GetProductId());
    std::vector<MarketOrder> orders;
    if (marketPHP && !recoveryCheck_) orders = ConnectGetMarketPurchase();
    // In one step: the player may go on buying.
    const bool isChanged = OnUiThread([&] { return TakeOver(QueryInventory(ids), orders); });
    const std::string unknownProduct = detail || HasIncompletePayments() ? UpdateDetails() : "";
    recoveryCheck_ = true;
    if (isChanged) Log::ErrorOnFailure("the store's products", [] { ZelunBase::GetInstance()->Save(); });
    // Whoever has paid must not wait for another product's fault.
    ProcessIncompletePayments();
    if (!unknownProduct.empty()) throw IOException(ZelunText::LT("存在しないサービスID:<0>", unknownProduct));
}

bool BillingManager::IsKnownOrder(const std::string& orderId) const {
    return FindOrder(orderId) || std::ranges::any_of(purchaseLog_, [&](const PurchaseRecord& record) {
               return record.GetOrderId() == orderId && record.Had(PurchaseRecord::CONSUME);
           });
}

bool BillingManager::TakeOver(const Inventory& inventory, const std::vector<MarketOrder>& orders) {
    bool isChanged = false;
    const auto buy = [&](const Ref<BillingItem>& item, const lumistra::Purchase& purchase, bool isRecovered) {
        item->standing_.purchase = purchase;
        item->standing_.isRecovered = isRecovered;
        item->standing_.state = BillingItem::STATE_PURCHASED;
        isChanged = true;
    };
    for (const Ref<BillingItem>& item : itemList_) {
        BillingItem::Standing& own = item->standing_;
        if (const Ptr<const lumistra::Purchase> purchase = inventory.GetPurchase(item->GetProductId())) {
            // The store knows the purchase: it is the player's.
            own.isRecovered = false;
            own.purchase = *purchase;
            if (item->IsPurchased()) continue;
            buy(item, *purchase, false);
            RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_CANCEL, false));
            AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, purchase);
            continue;
        }
        // Only the service has an open order of it: what is used up comes back to who has lost the saves.
        for (const MarketOrder& order : orders)
            if (order.productId == item->GetProductId() && item->Check(BillingItem::FLAG_CONSUME) && !IsKnownOrder(order.orderId))
                buy(item, lumistra::Purchase::OfOrder(order.orderId), true);
        // Nobody knows it any more: it is for sale again.
        if (item->IsPurchased() && !own.isRecovered) {
            own.state = BillingItem::STATE_SALE;
            RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_PROVISION, false));
        }
    }
    if (isChanged) isDue_ = true;
    return isChanged;
}

// A series has the details of its first product.
std::string BillingManager::UpdateDetails() {
    std::string unknown;
    for (const std::vector<Ref<BillingItem>>& group : itemGroup_) {
        const Ref<BillingItem>& first = group.front();
        if (first->Check(BillingItem::FLAG_NOTSALE)) continue;
        Log::InfoOnFailure("details of " + first->GetProductId(), [&] {
            const Inventory inventory = QueryInventory({first->GetProductId()});
            const Ptr<const SkuDetails> details = inventory.GetSkuDetails(first->GetProductId());
            if (!details && unknown.empty()) unknown = first->GetProductId();
            if (!details) return;
            OnUiThread([&] {
                first->SetDetails(*details);
                for (const Ref<BillingItem>& other : group) other->SetDetails(*first);
            });
        });
    }
    return unknown;
}

// --- The service's books

// Orders that the service has as open, for players who have lost their saves.
std::vector<BillingManager::MarketOrder> BillingManager::ConnectGetMarketPurchase() {
    ZelunBase& client = *ZelunBase::GetInstance();
    std::vector<MarketOrder> orders;
    if (!client.CheckUserId()) return orders;
    ConnectRegistMarketPurchase();
    Bytes reply;
    try {
        reply = Http::Connect(client.MakeUrl("get_market_purchase.php" + ZelunBase::MakeQuery("state", 0)) +
                                  GetMarketPurchaseFooterParam(),
                              std::nullopt, true);
    } catch (const IOException& failure) {
        if (!failure.Message().starts_with("404 Not Found")) throw;
    }
    for (const std::string& line : StringUtil::Split(utf8::Clean(AsText(reply)), "\n", true))
        if (const std::vector<std::string> fields = StringUtil::Split(line, ","); fields.size() > 1)
            orders.push_back({fields[0], fields[1]});
    return orders;
}

void BillingManager::ConnectRegistMarketPurchase() {
    ZelunBase& client = *ZelunBase::GetInstance();
    if (!client.CheckUserId()) return;
    std::vector<std::string> lines = OnUiThread([this] {
        std::vector<std::string> pending;
        for (const PurchaseRecord& record : purchaseLog_)
            if (record.IsToSend()) pending.push_back(record.Line());
        return pending;
    });
    if (lines.empty()) return;
    const Bytes body(AsBytes(StringUtil::Join("\t", lines)));
    Http::Connect(client.MakeUrl("regist_market_purchase.php", body) + GetMarketPurchaseFooterParam(), body, true);
    // What has changed meanwhile goes with the next request.
    OnUiThread([&] {
        for (PurchaseRecord& record : purchaseLog_)
            if (std::ranges::find(lines, record.Line()) != lines.end()) record.SetSent();
    });
}

void BillingManager::UploadLog() {
    if (!ZelunBase::GetInstance()->CheckUserId()) return;
    JThread([] {
        Log::InfoOnFailure("the log of orders", [] {
            if (const Ptr<BillingManager> store = GetInstance()) store->ConnectRegistMarketPurchase();
        });
    }).Start();
}

} // namespace lumistra
