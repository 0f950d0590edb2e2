// What the player owns, as the store and the service tell it. On workers. `UpdateBillingItems` asks both and takes over their
// answers, then fetches prices and texts, and at last delivers what was paid and is still open.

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
    for (const Ref<BillingItem>& item : itemList_) {
        if (const Ptr<const lumistra::Purchase> purchase = inventory.GetPurchase(item->GetProductId())) {
            isChanged |= OwnFromStore(item, *purchase);
            continue;
        }
        isChanged |= OwnFromService(*item, orders);
        if (item->IsPurchased() && !item->standing_.isRecovered) Disown(item); // neither the store nor the service knows of it
    }
    if (isChanged) isDue_ = true;
    return isChanged;
}

// What the store knows as bought is the player's.
bool BillingManager::OwnFromStore(const Ref<BillingItem>& item, const lumistra::Purchase& purchase) {
    item->standing_.isRecovered = false;
    item->standing_.purchase = purchase;
    if (item->IsPurchased()) return false;
    item->standing_.state = BillingItem::STATE_PURCHASED;
    RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_CANCEL, false));
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, &purchase);
    return true;
}

// Products that are used up, of which only the service has an open order, come back to players who have lost their saves.
// Of several orders the last one comes in this run, the others after later starts.
bool BillingManager::OwnFromService(BillingItem& item, const std::vector<MarketOrder>& orders) {
    if (!item.Check(BillingItem::FLAG_CONSUME)) return false;
    bool isFound = false;
    for (const MarketOrder& order : orders) {
        if (order.productId != item.GetProductId() || IsKnownOrder(order.orderId)) continue;
        item.standing_.purchase = lumistra::Purchase::OfOrder(order.orderId);
        item.standing_.isRecovered = true;
        item.standing_.state = BillingItem::STATE_PURCHASED;
        isFound = true;
    }
    return isFound;
}

void BillingManager::Disown(const Ref<BillingItem>& item) {
    item->standing_.state = BillingItem::STATE_SALE;
    RemoveApplyTask(ApplyTask(item, ApplyTask::TYPE_PROVISION, false));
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
    Bytes reply;
    try {
        ConnectRegistMarketPurchase(); // what was consumed is no longer open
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
