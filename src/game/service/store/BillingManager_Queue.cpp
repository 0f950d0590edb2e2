// From a paid order to the player. `UpdateApplyTask` looks for products that were paid and not given, or given and not owned any
// more (`RegistApplyTask`), makes a task of each, and carries out those that may be carried out now (`ExecuteApplyTask`).

#include "game/service/store/BillingManager.h"

#include "base/Hooks.h"
#include "online/ZelunBase.h"

#include <algorithm>

namespace lumistra {

// --- The queue

int BillingManager::SearchApplyTask(const ApplyTask& task) const {
    const auto found = std::ranges::find_if(applyTaskList_, [&](const Ref<ApplyTask>& other) { return task.Equals(*other); });
    return found == applyTaskList_.end() ? -1 : static_cast<int>(found - applyTaskList_.begin());
}

bool BillingManager::AddApplyTask(const Ref<ApplyTask>& task, bool force) {
    if (!force && SearchApplyTask(*task) >= 0) return false;
    applyTaskList_.push_back(task);
    return true;
}

bool BillingManager::RemoveApplyTask(const ApplyTask& task) {
    const int index = SearchApplyTask(task);
    if (index >= 0) applyTaskList_.erase(applyTaskList_.begin() + index);
    return index >= 0;
}

std::vector<Ref<ApplyTask>> BillingManager::GetApplyTaskList(bool game) const {
    std::vector<Ref<ApplyTask>> tasks;
    for (const Ref<ApplyTask>& task : applyTaskList_)
        if (task->IsGameApply() == game) tasks.push_back(task);
    return tasks;
}

// --- Delivery

// Everything as it was, unless the new state is stored.
class BillingManager::Undo {
public:
    Undo(BillingManager& store, const Ref<BillingItem>& item)
        : store_(store), item_(item), standing_(item->standing_), receipts_(store.receipts_), tasks_(store.applyTaskList_),
          log_(store.purchaseLog_) {}
    ~Undo() {
        if (isKept_) return;
        item_->standing_ = standing_;
        store_.receipts_ = receipts_;
        store_.applyTaskList_ = tasks_;
        store_.purchaseLog_ = log_;
    }
    void Keep() { isKept_ = true; }

private:
    BillingManager& store_;
    const Ref<BillingItem> item_;
    const BillingItem::Standing standing_;
    const std::vector<Receipt> receipts_;
    const std::vector<Ref<ApplyTask>> tasks_;
    const std::vector<PurchaseRecord> log_;
    bool isKept_ = false;
};

// What was paid becomes a parcel for the game that is being played. Both are stored, or neither.
bool BillingManager::Deliver(const Ref<BillingItem>& item) {
    Undo undo(*this, item);
    BillingItem::Standing& own = item->standing_;
    const Ptr<const lumistra::Purchase> purchase = own.purchase ? Ptr<const lumistra::Purchase>(&*own.purchase) : nullptr;
    // What only the service knew of has no receipt that could be consumed.
    const bool isOpen = own.isRecovered || (purchase && ConsumeItem(*purchase));
    own.state = BillingItem::STATE_SALE;
    if (!isOpen) { // it was delivered before, or has no receipt
        undo.Keep();
        return false;
    }
    own.isRecovered = false;
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::CONSUME, purchase);
    AddApplyTask(New<ApplyTask>(item, ApplyTask::TYPE_PROVISION, true));
    SaveTogether();
    undo.Keep();
    return true;
}

// To give: what is owned and not in effect, or is used up. To take back: what is in effect and no longer owned.
bool BillingManager::CheckRegistApply(const Ref<BillingItem>& item, int type) const {
    if (item->Check(BillingItem::FLAG_GAMEONLY) && !CheckPlayingGame()) return false;
    if (SearchApplyTask(ApplyTask(item, type, true)) >= 0) return false;
    const bool isConsumable = item->Check(BillingItem::FLAG_CONSUME), isProvided = item->standing_.isProvided;
    if (type == ApplyTask::TYPE_PROVISION) return item->IsPurchased() && (isConsumable || !isProvided);
    return !isConsumable && isProvided && !item->IsPurchased();
}

void BillingManager::RegistApplyTask(bool notice) {
    bool isDelivered = false;
    for (const Ref<BillingItem>& item : itemList_) {
        if (CheckRegistApply(item, ApplyTask::TYPE_CANCEL)) {
            AddApplyTask(New<ApplyTask>(item, ApplyTask::TYPE_CANCEL, notice));
        } else if (CheckRegistApply(item, ApplyTask::TYPE_PROVISION)) {
            if (!item->Check(BillingItem::FLAG_CONSUME))
                AddApplyTask(New<ApplyTask>(item, ApplyTask::TYPE_PROVISION, notice));
            else if (notice)
                isDelivered |= Deliver(item);
        }
    }
    if (isDelivered) UploadLog();
}

// A task may bring others or take some away, so each look begins anew.
void BillingManager::UpdateApplyTask(bool notice) {
    if (!IsInitialized()) return;
    OnUiThread([&] {
        if (notice) isDue_ = false;
        RegistApplyTask(notice);
        const bool isPlaying = CheckPlayingGame();
        for (std::size_t i = 0; i < applyTaskList_.size();) {
            const Ref<ApplyTask> task = applyTaskList_[i++];
            const bool mustWait = task->IsGameApply() && !isPlaying;
            if (task->lock_ || mustWait) continue;
            task->lock_ = true;
            if (ExecuteApplyTask(task))
                i = 0;
            else
                task->lock_ = false;
        }
    });
}

bool BillingManager::ExecuteApplyTask(const Ref<ApplyTask>& task) {
    if (task->GetType() == ApplyTask::TYPE_CANCEL)
        Cancel(task);
    else
        Provisioning(task);
    return true;
}

void BillingManager::Provisioning(const Ref<ApplyTask>& task) {
    RemoveApplyTask(*task);
    if (const Ref<BillingItem>& item = task->GetItem()) {
        item->standing_.isProvided = true;
        LogProvision(*item);
        if (std::exchange(item->standing_.isNew, false)) UploadLog();
        TakeOpenOrder(*item);
    }
    ZelunBase::GetInstance()->SetReserveSave(task->IsGameApply());
}

// The order that was consumed is the one that arrives now; the product may have been ordered again meanwhile.
void BillingManager::LogProvision(const BillingItem& item) {
    const auto isConsumed = [&](const PurchaseRecord& record) {
        return record.GetProductId() == item.GetProductId() && record.GetState() == PurchaseRecord::CONSUME;
    };
    const std::optional<lumistra::Purchase>& purchase = item.standing_.purchase;
    if (const auto record = std::ranges::find_if(purchaseLog_, isConsumed); record != purchaseLog_.end())
        record->ChangeState(PurchaseRecord::PROVISION, nullptr);
    else
        AddPurchaseLog(item.GetProductId(), PurchaseRecord::PROVISION, purchase ? &*purchase : nullptr);
}

// The product may have been ordered more than once: the next look delivers the next order.
void BillingManager::TakeOpenOrder(BillingItem& item) {
    if (!item.Check(BillingItem::FLAG_CONSUME)) return;
    if (!item.IsPurchased()) {
        const Ptr<const Receipt> receipt = FindOpenReceipt(item.GetProductId());
        if (!receipt) return;
        item.standing_.purchase = receipt->GetPurchase();
        item.standing_.state = BillingItem::STATE_PURCHASED;
        AddPurchaseLog(item.GetProductId(), PurchaseRecord::PURCHASE, &*item.standing_.purchase);
    }
    isDue_ = true;
}

void BillingManager::Cancel(const Ref<ApplyTask>& task) {
    RemoveApplyTask(*task);
    if (task->GetItem()) task->GetItem()->standing_.isProvided = false;
    ZelunBase::GetInstance()->SetReserveSave(task->IsGameApply());
}

} // namespace lumistra
