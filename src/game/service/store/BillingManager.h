#pragma once
// The store's products, what waits to be given to the player, and the log of all orders. Only requests run on workers; products,
// queue and log belong to the UI thread.
//
// An order that was paid gives once what it promises, wherever the program ends: its receipt is marked as consumed, the task that
// gives the goods is queued, and both are stored in one commit. The task lives in the game that gets the goods, so that a loaded
// game has either the one or the other.

#include "base/Single.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/service/store/ApplyTask.h"
#include "game/service/store/PurchaseRecord.h"
#include "game/service/store/StoreBase.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class BillingManager : public StoreBase, public Single<BillingManager> {
public:
    void Init(std::span<const service_settings::Product> table, std::string_view paymentProduct,
              const std::vector<std::string>& subscriptionNames = {});
    void Finish() {}

    // --- Stored: in the service's record, and in each game
    Bytes Write() const;
    void Load(const Bytes& data);
    Bytes WriteGame() const;
    void LoadGame(const Bytes& data); // empty: the game has nothing of the store
    void NewGame(bool take);          // take: what was bought once counts in the new game, too

    // --- Products
    const std::vector<Ref<BillingItem>>& GetItemListAll() const { return itemList_; }
    std::vector<Ref<BillingItem>> GetItemList(bool game) const;
    const std::vector<std::vector<Ref<BillingItem>>>& GetItemGroup() const { return itemGroup_; } // series, and single ones
    Ref<BillingItem> GetItem(int id) const;
    Ref<BillingItem> GetItem(std::string_view productId) const;
    std::vector<Ref<BillingItem>> GetSales() const; // what the player may buy now

    // --- On workers (BillingManager_Refresh.cpp, BillingManager_Purchase.cpp)
    // Asks the store and, once in a run, the service (marketPHP) what the player owns; with detail also for prices and texts.
    void UpdateBillingItems(bool detail, bool marketPHP = true);
    bool NeedsRefresh() const { return needsRefresh_; }    // the store has told something since
    bool LaunchPurchaseFlow(const Ref<BillingItem>& item); // buys it; throws what the player was told
    bool CallRestoreFlow(std::string& message);            // false: it failed; the message is for the player either way
    void ConnectRegistMarketPurchase();                    // tells the service what is new in the log

    // --- The queue (BillingManager_Queue.cpp)
    bool AddApplyTask(const Ref<ApplyTask>& task, bool force = false); // false: it waits already, and was not forced
    std::vector<Ref<ApplyTask>> GetApplyTaskList(bool game) const;
    int SearchApplyTask(const ApplyTask& task) const; // -1: it does not wait
    bool RemoveApplyTask(const ApplyTask& task);
    // Gives what may be given now. What is used up only with notice: then the game is stored at once, and a report opens.
    void UpdateApplyTask(bool notice);
    virtual bool IsDue() { return isDue_; } // something may have become deliverable
    void SetDue() { isDue_ = true; }
    virtual bool ExecuteApplyTask(const Ref<ApplyTask>& task); // false: not now
    virtual void Provisioning(const Ref<ApplyTask>& task);
    virtual void Cancel(const Ref<ApplyTask>& task);
    virtual bool CheckPlayingGame() const { return prepareGame_; }

    // --- The log
    const std::vector<PurchaseRecord>& GetPurchaseLog() const { return purchaseLog_; }
    void ClearPurchaseLog() { purchaseLog_.clear(); }
    void AddPurchaseLog(const std::string& productId, int state, Ptr<const lumistra::Purchase> purchase);

protected:
    virtual void TakePurchaseItem(BillingItem& item, bool take);
    virtual std::string GetMarketPurchaseFooterParam() const { return ""; }
    virtual void SaveTogether() = 0; // everything, in one commit; throws when it is not safely stored
    void OnInitialized() override { needsRefresh_ = true; }
    void OnOrder() override { needsRefresh_ = true; }

private:
    class Undo;
    struct MarketOrder {
        std::string productId, orderId;
    };

    // --- The queue
    bool CheckRegistApply(const Ref<BillingItem>& item, int type) const;
    void RegistApplyTask(bool notice);
    bool Deliver(const Ref<BillingItem>& item);
    void LogProvision(const BillingItem& item);
    void TakeOpenOrder(BillingItem& item);
    void ForgetGame(); // that was played before

    // --- Refresh
    std::vector<MarketOrder> ConnectGetMarketPurchase();
    bool TakeOver(const Inventory& inventory, const std::vector<MarketOrder>& orders); // whether the player owns more than before
    bool OwnFromStore(const Ref<BillingItem>& item, const lumistra::Purchase& purchase);
    bool OwnFromService(BillingItem& item, const std::vector<MarketOrder>& orders);
    void Disown(const Ref<BillingItem>& item);
    std::string UpdateDetails(); // the first product that the store does not know
    bool IsKnownOrder(const std::string& orderId) const;

    // --- Purchase
    void CheckPaymentMaintenance();
    void Settle(const Ref<BillingItem>& item, const lumistra::Purchase& purchase);
    // Hides the type Purchase within this class: that is lumistra::Purchase here.
    void Purchase(const Ref<BillingItem>& item, const lumistra::Purchase& purchase);
    void ProcessIncompletePayments();
    void UploadLog(); // on a worker of its own

    std::vector<Ref<BillingItem>> itemList_; // as in the table
    std::vector<std::vector<Ref<BillingItem>>> itemGroup_;
    std::vector<Ref<ApplyTask>> applyTaskList_;
    std::vector<PurchaseRecord> purchaseLog_;
    bool confirm_ = false;          // only kept in the games
    bool prepareGame_ = false;      // a new game is being set up, which counts as playing
    bool recoveryCheck_ = false;    // the service was asked in this run for orders that the saves have lost
    bool bootCheckRestore_ = false; // this run has looked whether the last one ended while something was bought
    std::atomic<bool> needsRefresh_{false}, isDue_{false};
};

} // namespace lumistra
