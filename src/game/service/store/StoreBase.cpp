/*
 * Connects the game with the native store plugin and keeps the receipts that tell what the player
 * owns. Init opens the store, and from then on TakeEvents must be called repeatedly: its events
 * report the opening, bring orders to ProcessPurchase and end failed purchases. LaunchPurchaseFlow
 * makes its thread wait for such an event, and EndFlow hands over the result through shared fields
 * and wakes it. Kept receipts are later marked by CompletePayment and ConsumeItem. They are stored
 * and read back in a section with a version number.
 */
#include "game/service/store/StoreBase.h"

#include "base/Hooks.h"
#include "base/PluginBase.h"
#include "base/StringUtil.h"
#include "game/service/Tapjoy.h"
#include "game/service/store/BillingItem.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace {

Ptr<engine::NativeClass> Store() {
    return engine::NativeClass::Find("plugin.Store");
}

} // namespace

// --- Opening

void StoreBase::Init(std::span<const service_settings::Product> table, std::string_view paymentProduct,
                     const std::vector<std::string>& subscriptionNames) {
    // LoadReceiptSection must therefore run after Init, or the loaded receipts are lost.
    receipts_.clear(); // the record tells them
    heldReceipts_.clear();
    // Set before the table is read, because IsPaymentProduct uses it in the loop below.
    paymentProducts_ = StringUtil::Split(paymentProduct, ",", true);
    // An entry may hold several names.
    const std::vector<std::string> subscriptions = StringUtil::Split(StringUtil::Join(",", subscriptionNames), ",", true);
    // A subscription is known by a name anywhere in its id, and this goes before the flags: the
    // name "month" makes "coin_month_1" a subscription even if it is flagged as consumable.
    const auto typeOf = [&](const service_settings::Product& row, int flags) {
        const auto isPartOfId = [&row](const std::string& name) { return row.productId.find(name) != row.productId.npos; };
        if (std::ranges::any_of(subscriptions, isPartOfId)) return StoreProduct::SUBSCRIPTION;
        return (flags & BillingItem::FLAG_CONSUME) != 0 ? StoreProduct::CONSUMABLE : StoreProduct::NON_CONSUMABLE;
    };
    std::vector<OptText> products; // id and type, one after the other
    for (const service_settings::Product& row : table) {
        const int flags = BillingItem::ReadFlags(row);
        if ((flags & BillingItem::FLAG_NOTSALE) != 0) continue;
        const int type = typeOf(row, flags);
        // Checked before the store is opened, so a wrong table stops everything. FindPurchase asks
        // for a completed payment only with consumables; any other type would be owned without the
        // ledger.
        if (type != StoreProduct::CONSUMABLE && IsPaymentProduct(row.productId))
            throw ArgumentException("非消費型の資金決済アイテムが存在します。" + std::string(row.productId));
        // The type travels as its enum number: "0" for consumable, "1" for non-consumable, "2" for
        // subscription.
        products.insert(products.end(), {std::string(row.productId), std::to_string(type)});
    }
    PluginBase::CallStatic(Store(), "open", products);
    // Set last, so that TakeEvents does nothing if opening throws.
    isListening_ = true;
}

// --- What happens in the store

void StoreBase::TakeEvents() {
    enum { KIND, PRODUCT, TEXT, FIELDS };
    if (!isListening_) return;
    const auto events = PluginBase::CallStatic<std::vector<OptText>>(Store(), "takeEvents");
    // Each event takes three texts in a row. An incomplete rest is ignored: of seven texts, six
    // are read as two events.
    for (std::size_t i = 0; i + FIELDS <= events.size(); i += FIELDS) {
        const std::string kind = events[i + KIND].value_or(""), product = events[i + PRODUCT].value_or(""),
                          text = events[i + TEXT].value_or("");
        if (kind == "opened") {
            Log::Info("[StoreBase] OnInitialized: PASS");
            isOpen_ = true;
            OnInitialized();
        } else if (kind == "closed") {
            Log::Info("[StoreBase] OnInitializeFailed InitializationFailureReason:" + text);
        } else if (kind == "bought") {
            // The store is told to finish an order only after its receipt was kept and saved. On a
            // failure the order stays unfinished there.
            if (ProcessPurchase(product, text)) PluginBase::CallStatic(Store(), "finish", text);
        } else if (kind == "failed") {
            Log::Info("OnPurchaseFailed: FAIL. Product: '" + product + "', PurchaseFailureReason: " + text);
            // Takes back the request that BeginFlow made.
            SetRestoreRequest(NOT_DUE);
            EndFlow(product, std::nullopt);
        }
    }
}

bool StoreBase::ProcessPurchase(const std::string& productId, const std::string& receiptText) {
    // A copy to return to: KeepReceipt changes the list before SaveReceipts has had its chance to
    // fail.
    const std::vector<Receipt> before = receipts_;
    try {
        const std::vector<StoreProduct> products = GetProducts();
        const auto product = std::ranges::find(products, productId, &StoreProduct::id);
        // A product the store does not list counts as consumable, so its order gets a receipt of
        // its own and replaces none.
        const int type = product == products.end() ? static_cast<int>(StoreProduct::CONSUMABLE) : product->type;
        const Receipt receipt(productId, type, receiptText);
        KeepReceipt(receipt);
        // Has to come before true is returned, because the caller then finishes the order at the
        // store, and the saved receipt must exist by that time.
        SaveReceipts();
        SetRestoreRequest(NOT_DUE);
        // Asked before EndFlow, which clears the wanted product.
        const bool isAwaited = IsAwaited(productId);
        // A payment product is reported later, by CompletePayment, and would be reported twice if
        // it were sent here, too.
        if (isAwaited && !IsPaymentProduct(productId)) SendTapJoy(receipt, "item");
        EndFlow(productId, receipt.GetPurchase());
        // No buyer waits for this order, for instance because its flow ended earlier, so it is
        // announced separately.
        if (!isAwaited) OnOrder();
        return true;
    } catch (const std::exception&) {
        Log::Error("an order of the store", std::current_exception());
        receipts_ = before;
        // A waiting buyer must be woken on failure as well, or it would go on waiting.
        EndFlow(productId, std::nullopt);
        return false;
    }
}

// One for each order of what can be consumed, and one for everything else that the player owns.
void StoreBase::KeepReceipt(const Receipt& receipt) {
    // A consumable order that arrives again is left as it is. It may be delivered already, and a
    // fresh receipt would allow a second delivery. For other products the newer receipt is copied
    // over the old one.
    const auto known = std::ranges::find_if(receipts_, [&](const Receipt& other) {
        return receipt.IsConsumable() ? other.IsOf(receipt.GetPurchase()) : other.GetProductID() == receipt.GetProductID();
    });
    if (known == receipts_.end())
        receipts_.push_back(receipt);
    else if (!receipt.IsConsumable())
        known->Copy(receipt);
}

// --- Buying

std::optional<Purchase> StoreBase::LaunchPurchaseFlow(const std::string& productId) {
    // Must be set before the flow begins, as EndFlow wakes this thread.
    buyer_ = JThread::CurrentThread();
    try {
        if (!OnUiThread([&] { return BeginFlow(productId); })) return std::nullopt;
        OnUiThread([&] { PluginBase::CallStatic(Store(), "buy", productId); });
        // Waits for the flag and not for the wake alone, so an order that ends before the wait
        // begins is not missed.
        JThread::Await([this] { return isPurchaseProcessed_.load(); });
        // Takes the result out and leaves none behind. A failed purchase gives none, too.
        return OnUiThread([this] { return std::exchange(processPurchaseResult_, std::nullopt); });
    } catch (const std::exception&) {
        Log::Info("BuyProductID: FAIL. Exception during purchase. ", std::current_exception());
        // Also clears the wanted product, so an order that still arrives later goes to OnOrder.
        OnUiThread([&] { EndFlow(productId, std::nullopt); });
        return std::nullopt;
    }
}

bool StoreBase::BeginFlow(const std::string& productId) {
    // While the store is not open, the list stays empty and the plugin is not asked for products.
    const std::vector<StoreProduct> products = isOpen_ ? GetProducts() : std::vector<StoreProduct>();
    if (std::ranges::find(products, productId, &StoreProduct::id) == products.end()) {
        Log::Info(isOpen_ ? "BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase"
                          : "BuyProductID FAIL. Not initialized.");
        return false;
    }
    wantedProduct_ = productId;
    processPurchaseResult_.reset();
    // Reset before "buy" is called, as a flag left from an earlier purchase would end the new wait
    // at once.
    isPurchaseProcessed_ = false;
    // Kept in the preferences, so the request survives if the app ends in the middle of a
    // purchase. The outcome sets it back.
    SetRestoreRequest(DUE);
    return true;
}

// Wakes the worker that waits, unless it waits for another product.
void StoreBase::EndFlow(const std::string& productId, std::optional<Purchase> bought) {
    if (!IsAwaited(productId)) return;
    // The result comes first, then the flag, then the wake: the waiting thread tests the flag and
    // fetches the result right after.
    processPurchaseResult_ = std::move(bought);
    wantedProduct_.clear();
    isPurchaseProcessed_ = true;
    buyer_.Wake();
}

// --- Products

std::vector<StoreProduct> StoreBase::GetProducts() const {
    // The plugin sends eight texts for each product, in this order.
    enum { ID, TYPE, PRICE_TEXT, PRICE, CURRENCY, TITLE, DESCRIPTION, RECEIPT, FIELDS };
    const auto texts = PluginBase::CallStatic<std::vector<OptText>>(Store(), "getProducts");
    std::vector<StoreProduct> products;
    for (std::size_t i = 0; i + FIELDS <= texts.size(); i += FIELDS) {
        // A missing text becomes empty here. The receipt is taken directly instead and stays none
        // when missing.
        const auto field = [&](std::size_t number) { return texts[i + number].value_or(""); };
        // The type is one digit: '2' - '0' gives 2, a subscription. An empty one gives 0,
        // consumable.
        products.push_back({.id = field(ID),
                            .type = field(TYPE).empty() ? 0 : field(TYPE)[0] - '0',
                            .priceText = field(PRICE_TEXT),
                            .price = field(PRICE),
                            .currency = field(CURRENCY),
                            .title = field(TITLE),
                            .description = field(DESCRIPTION),
                            .receipt = texts[i + RECEIPT]});
    }
    return products;
}

Inventory StoreBase::QueryInventory(const std::vector<std::string>& productIds) const {
    return OnUiThread([&] {
        Inventory inventory;
        for (const StoreProduct& product : GetProducts()) {
            if (std::ranges::find(productIds, product.id) == productIds.end()) continue;
            // Details are added below even when nothing is owned, so the inventory also serves to
            // show prices.
            if (const std::optional<Purchase> purchase = FindPurchase(product)) inventory.AddPurchase(*purchase);
            inventory.AddSkuDetails(SkuDetails(IabHelper::TypeOf(product.type), Json::GetDetailJson(product)));
        }
        return inventory;
    });
}

// What can be consumed is owned by a receipt that waits for it; everything else by any receipt, the store's own first.
std::optional<Purchase> StoreBase::FindPurchase(const StoreProduct& product) const {
    // Copies the purchase, so the result does not depend on the pointer into the list.
    const auto ofReceipt = [](Ptr<const Receipt> receipt) {
        return receipt ? std::optional(receipt->GetPurchase()) : std::nullopt;
    };
    if (product.type == StoreProduct::CONSUMABLE) return ofReceipt(FindOpenReceipt(product.id));
    // This receipt is read for the query only and not added to the kept ones. Its constructor can
    // throw.
    if (product.receipt && !product.receipt->empty()) return Receipt(product.id, product.type, *product.receipt).GetPurchase();
    const auto stored = std::ranges::find(receipts_, product.id, &Receipt::GetProductID);
    return ofReceipt(stored == receipts_.end() ? nullptr : &*stored);
}

// --- Receipts

bool StoreBase::IsPaymentProduct(std::string_view productId) const {
    // Names must equal a whole piece between underscores: with the name "coin", "coin_100" is a
    // payment product and "coins_100" is not.
    const std::vector<std::string> pieces = StringUtil::Split(productId, "_");
    return std::ranges::any_of(paymentProducts_,
                               [&](const std::string& name) { return std::ranges::find(pieces, name) != pieces.end(); });
}

// Gives the first kept receipt that is not delivered yet. For a payment product it must also be
// known to the ledger, so an order cannot be consumed before its payment is completed. The pointer
// leads into receipts_ and ends with the next change of that list.
Ptr<const Receipt> StoreBase::FindOpenReceipt(std::string_view productId) const {
    const bool needsLedger = IsPaymentProduct(productId);
    const auto receipt = std::ranges::find_if(receipts_, [&](const Receipt& other) {
        if (other.GetProductID() != productId || other.IsConsume()) return false;
        return !needsLedger || other.IsPaymentComplete();
    });
    return receipt == receipts_.end() ? nullptr : &*receipt;
}

Ptr<const Receipt> StoreBase::FindOrder(std::string_view orderId) const {
    const auto receipt = std::ranges::find(receipts_, orderId, &Receipt::GetOrderId);
    return receipt == receipts_.end() ? nullptr : &*receipt;
}

std::vector<Receipt> StoreBase::GetIncompletePayments() const {
    return OnUiThread([this] {
        // Filled with copies, so the caller can work through them while the list changes.
        std::vector<Receipt> open;
        for (const Receipt& receipt : receipts_)
            if (IsPaymentProduct(receipt.GetProductID()) && !receipt.IsPaymentComplete()) open.push_back(receipt);
        return open;
    });
}

void StoreBase::CompletePayment(const Purchase& purchase) {
    // Purchase::OfOrder leaves the time at 0; SetPurchaseTime has to be called before such an
    // order gets here.
    if (purchase.GetPurchaseTime() == 0) throw InvalidOperationException("an order without a time cannot be completed");
    OnUiThread([&] {
        for (Receipt& receipt : receipts_) {
            // Completed receipts are skipped, so a repeated call does not report the purchase
            // again.
            if (!receipt.IsOf(purchase) || receipt.IsPaymentComplete()) continue;
            SendTapJoy(receipt, "medal");
            receipt.SetPaymentComplete();
        }
    });
}

bool StoreBase::IsCompletePayment(const Purchase& purchase) const {
    const Ptr<const Receipt> receipt = FindOrder(purchase.GetOrderId());
    return receipt && receipt->IsPaymentComplete();
}

// The purchase was read from its receipt, and has the same text.
bool StoreBase::ConsumeItem(const Purchase& purchase) {
    const auto receipt = std::ranges::find(receipts_, purchase.GetOriginalJson(), &Receipt::GetJson);
    // A second call for a delivered order gives false, by which the caller can tell that it must
    // not deliver again.
    if (receipt == receipts_.end() || receipt->IsConsume()) return false;
    // Anything that is not consumable stays unmarked and gives true each time. Nothing is saved
    // here.
    if (receipt->IsConsumable()) receipt->SetConsume();
    return true;
}

namespace {

void WriteReceipts(OutputStream& stream, const std::vector<Receipt>& receipts) {
    StreamUtil::WriteInt(stream, static_cast<std::int32_t>(receipts.size()));
    for (const Receipt& receipt : receipts) receipt.Save(stream);
}

std::vector<Receipt> ReadReceipts(InputStream& stream) {
    std::vector<Receipt> receipts;
    // A count of zero or less gives an empty list.
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
        try {
            // One unreadable receipt costs only itself, because Receipt::Load reads all its fields
            // before it refuses one.
            receipts.push_back(Receipt::Load(stream));
        } catch (const EndOfStreamException&) {
            // Behind the end of the stream no further receipt can follow, so this failure goes to
            // the caller.
            throw;
        } catch (const std::exception&) {
            Log::Error("a stored receipt", std::current_exception());
        }
    }
    return receipts;
}

} // namespace

void StoreBase::SaveReceiptSection(OutputStream& stream) const {
    constexpr int VERSION = 103;
    StreamUtil::WriteInt(stream, VERSION);
    // LoadReceiptSection reads both lists in this order and tells by the version what else lies
    // between them.
    WriteReceipts(stream, receipts_);
    WriteReceipts(stream, heldReceipts_);
}

// The oldest versions knew no request to restore, or kept it here.
void StoreBase::LoadReceiptSection(InputStream& stream) {
    constexpr int OLDEST = 100, WITH_REQUEST = 101;
    // Without a stored section both lists stay as they are.
    if (!stream.HasMore()) return;
    const int version = StreamUtil::ReadInt(stream);
    const auto decide = [](bool isDue) {
        // An older save decides only while the preferences hold no answer yet; a newer request is
        // not overwritten.
        if (GetRestoreRequest() == UNDECIDED) SetRestoreRequest(isDue ? DUE : NOT_DUE);
    };
    if (version == OLDEST) decide(true);
    receipts_ = ReadReceipts(stream);
    // In this version the request lies between the two lists, so it must be read before the held
    // receipts.
    if (version == WITH_REQUEST) decide(StreamUtil::ReadInt(stream) == DUE);
    // A section may end after the first list.
    if (stream.HasMore()) heldReceipts_ = ReadReceipts(stream);
}

// --- Restoring

int StoreBase::GetRestoreRequest() {
    // UNDECIDED stands for a request that was never kept, and lets LoadReceiptSection decide.
    return OnUiThread([] { return Preferences::GetInt(RESTORE_KEY, UNDECIDED); });
}
void StoreBase::SetRestoreRequest(int request) {
    Preferences::Keep(RESTORE_KEY, request);
}

StoreBase::RestoreResult StoreBase::Restore() {
    // Fetches nothing itself: it only tells whether the store is open, and orders arrive through
    // TakeEvents.
    if (isOpen_) return RestoreResult::Complete;
    Log::Info("RestorePurchases FAIL. Not initialized.");
    return RestoreResult::Faild;
}

// --- The offer wall, which follows purchases. The timing is only logged.

void StoreBase::SendTapJoy(const Receipt& receipt, std::string_view timing) const {
    const Ptr<Tapjoy> offers = Tapjoy::GetInstance();
    if (!offers) return;
    // An exception leaving this method would make ProcessPurchase drop the receipt that it has
    // just saved, hence the wrapper.
    Log::InfoOnFailure("the offer wall was not told of a purchase", [&] {
        Log::Info("[ send timing : " + std::string(timing) + " ]");
        // Passes the store's raw text, not the rewritten purchase.
        offers->TrackPurchase(receipt.GetReceipt(), receipt.GetProductID(), GetProducts());
    });
}

} // namespace lumistra
