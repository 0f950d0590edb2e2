/*
 * Holds product details and purchases as values in two separate maps, both keyed by product id.
 * StoreBase::QueryInventory fills one from the store's products and the kept receipts and returns
 * it by value, so it is a snapshot that does not follow later changes. The maps are independent: a
 * product may have details without a purchase. Lookups point into the maps, so a result must not
 * outlive its entry or the inventory.
 */
#pragma once
// What the platform's store tells about products and about what the player has bought, by the product's id.

#include "core/Ref.h"
#include "core/Utf8.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

struct IabHelper {
    static constexpr const char *ITEM_TYPE_INAPP = "inapp", *ITEM_TYPE_SUBS = "subs";
    static const char* TypeOf(int productType); // of a StoreProduct
};

class SkuDetails {
public:
    // Without a type the product is taken for a single purchase, not a subscription.
    explicit SkuDetails(std::string json) : SkuDetails(IabHelper::ITEM_TYPE_INAPP, std::move(json)) {}
    SkuDetails(std::string itemType, std::string json);

    const OptText& GetSku() const { return mSku; }
    const OptText& GetTypeA() const { return mType; }
    const OptText& GetPrice() const { return mPrice; }
    const OptText& GetTitle() const { return mTitle; }
    const OptText& GetDescription() const { return mDescription; }
    std::string ToString() const { return "SkuDetails:" + mJson; }

private:
    std::string mItemType, mJson;
    OptText mSku, mType, mPrice, mTitle, mDescription;
};

// An order. Its text must tell time and state.
class Purchase {
public:
    Purchase(std::string itemType, std::string json, std::string signature);
    static Purchase OfOrder(std::string orderId); // nothing else is known of it

    const std::string& GetItemType() const { return mItemType; }
    const std::string& GetOrderId() const { return mOrderId; }
    const std::string& GetPackageName() const { return mPackageName; }
    const std::string& GetSku() const { return mSku; }
    std::int64_t GetPurchaseTime() const { return mPurchaseTime; }
    // Gives a time to a purchase made by OfOrder, whose time is 0 and which
    // StoreBase::CompletePayment refuses as it is.
    void SetPurchaseTime(std::int64_t time) { mPurchaseTime = time; }
    int GetPurchaseState() const { return mPurchaseState; }
    const std::string& GetDeveloperPayload() const { return mDeveloperPayload; }
    const std::string& GetToken() const { return mToken; }
    const std::string& GetOriginalJson() const { return mOriginalJson; }
    const std::string& GetSignature() const { return mSignature; }

private:
    // Private, so that outside code gets a purchase without a text only through OfOrder.
    Purchase() = default;

    std::string mItemType, mOrderId, mPackageName, mSku, mDeveloperPayload, mToken, mOriginalJson, mSignature;
    std::int64_t mPurchaseTime = 0;
    int mPurchaseState = 0;
};

class Inventory {
public:
    Ptr<const SkuDetails> GetSkuDetails(std::string_view sku) const { return Find(mSkuMap, sku); }
    Ptr<const Purchase> GetPurchase(std::string_view sku) const { return Find(mPurchaseMap, sku); }
    bool HasDetails(std::string_view sku) const { return mSkuMap.contains(sku); }
    bool HasPurchase(std::string_view sku) const { return mPurchaseMap.contains(sku); }
    // A pointer that GetPurchase gave for this product dangles afterwards.
    void ErasePurchase(const std::string& sku) { mPurchaseMap.erase(sku); }
    std::vector<std::string> GetAllOwnedSkus(std::string_view itemType = {}) const; // without a type all
    std::vector<Purchase> GetAllPurchases() const;
    // Details without a product id share the empty key, where the last one added replaces the
    // others.
    void AddSkuDetails(const SkuDetails& details) { mSkuMap.insert_or_assign(details.GetSku().value_or(""), details); }
    // Keeps one purchase for each product: a second order of the same product replaces the first.
    void AddPurchase(const Purchase& purchase) { mPurchaseMap.insert_or_assign(purchase.GetSku(), purchase); }

private:
    // The transparent comparison lets find and contains take a string_view without building a
    // string for it.
    template <class T>
    using BySku = std::map<std::string, T, std::less<>>;
    template <class T>
    static Ptr<const T> Find(const BySku<T>& map, std::string_view sku) {
        const auto entry = map.find(sku);
        return entry == map.end() ? nullptr : Ptr<const T>(&entry->second);
    }

    BySku<SkuDetails> mSkuMap;
    BySku<Purchase> mPurchaseMap;
};

} // namespace lumistra
