#pragma once
// The way to the platform's store: opens it with the products of this game, hears what happens there, and keeps the receipts.
// What an order gives is decided above. The store hears that an order is finished only when its receipt is on disk; until then it
// delivers the order again at every start.

#include "base/JThread.h"
#include "core/Ref.h"
#include "game/service/store/Inventory.h"
#include "game/service/store/Json.h"
#include "game/service/store/Receipt.h"
#include "services/ServiceSettings.h"

#include <atomic>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class StoreBase {
public:
    static constexpr const char* RESTORE_KEY = "_restore_transactions";
    enum RestoreRequest { UNDECIDED = -1, NOT_DUE, DUE };
    enum class RestoreResult { Complete, Faild };

    virtual ~StoreBase() = default;

    // Paid currency, of which the ledger must know, has one of the payment products (commas between them) as a piece of its id.
    void Init(std::span<const service_settings::Product> table, std::string_view paymentProduct,
              const std::vector<std::string>& subscriptionNames = {});
    bool IsInitialized() const { return isOpen_; } // the store has opened
    void TakeEvents();                             // what happened in the store; on the UI thread, once a frame

    // Waits for the player and the store, on workers only. None: nothing was bought.
    std::optional<Purchase> LaunchPurchaseFlow(const std::string& productId);
    Inventory QueryInventory(const std::vector<std::string>& productIds) const;

    bool IsPaymentProduct(std::string_view productId) const;
    void CompletePayment(const Purchase& purchase); // fails for one without a time
    bool IsCompletePayment(const Purchase& purchase) const;
    bool ConsumeItem(const Purchase& purchase); // false: it has no receipt, or was consumed before

    // Orders of paid currency of which the ledger has not heard yet.
    bool HasIncompletePayments() const { return !GetIncompletePayments().empty(); }
    std::vector<Receipt> GetIncompletePayments() const;
    const std::vector<Receipt>& GetReceipts() const { return receipts_; }

    // Whether the next run should ask for what was being bought when this one ended. This platform's store tells it anyway.
    static int GetRestoreRequest();
    static void SetRestoreRequest(int request);
    RestoreResult Restore();

protected:
    virtual void OnInitialized() {}
    virtual void OnOrder() {}                                             // one came that nobody waits for
    virtual void SaveReceipts() = 0;                                      // throws when they are not safely stored
    Ptr<const Receipt> FindOpenReceipt(std::string_view productId) const; // of an order that was paid and not delivered
    Ptr<const Receipt> FindOrder(std::string_view orderId) const;

    void SaveReceiptSection(OutputStream& stream) const;
    void LoadReceiptSection(InputStream& stream);

    std::vector<Receipt> receipts_; // in the order in which they came

private:
    bool ProcessPurchase(const std::string& productId, const std::string& receipt); // false: the store must keep the order
    void KeepReceipt(const Receipt& receipt);
    bool BeginFlow(const std::string& productId); // false: the store does not sell it now
    bool IsAwaited(const std::string& productId) const { return !isPurchaseProcessed_ && wantedProduct_ == productId; }
    void EndFlow(const std::string& productId, std::optional<Purchase> bought);
    std::vector<StoreProduct> GetProducts() const;
    std::optional<Purchase> FindPurchase(const StoreProduct& product) const;
    void SendTapJoy(const Receipt& receipt, std::string_view timing) const;

    std::vector<Receipt> heldReceipts_; // a second list in the record, which is kept and not used
    std::vector<std::string> paymentProducts_;
    std::atomic<bool> isOpen_{false};      // the store has answered
    std::atomic<bool> isListening_{false}; // it was asked to open, so there may be events

    // The purchase for whose answer a worker waits.
    JThread buyer_;
    std::string wantedProduct_;
    std::atomic<bool> isPurchaseProcessed_{false};
    std::optional<Purchase> processPurchaseResult_;
};

} // namespace lumistra
