/*
 * Reads product details and purchases out of the store's flat JSON texts, and lists what an
 * inventory holds. Each constructor keeps the whole text and takes its fields from that kept copy
 * once, so the getters never search it again. A detail that is absent stays absent, while an
 * absent text of a purchase becomes empty.
 */
#include "game/service/store/Inventory.h"

#include "base/JInteger.h"
#include "game/service/store/Json.h"

namespace lumistra {

using Key = Json::JsonParam;

// Whatever is not a subscription counts as "inapp", whether it can be consumed or not.
const char* IabHelper::TypeOf(int productType) {
    return productType == StoreProduct::SUBSCRIPTION ? ITEM_TYPE_SUBS : ITEM_TYPE_INAPP;
}

SkuDetails::SkuDetails(std::string itemType, std::string json) : mItemType(std::move(itemType)), mJson(std::move(json)) {
    // Reads the member, because the parameter was moved from in the initializer list.
    mSku = Json::ReadValue(mJson, Key::PRODUCT_ID);
    mType = Json::ReadValue(mJson, "type");
    mPrice = Json::ReadValue(mJson, "price");
    mTitle = Json::ReadValue(mJson, "title");
    mDescription = Json::ReadValue(mJson, "description");
}

Purchase::Purchase(std::string itemType, std::string json, std::string signature)
    : mItemType(std::move(itemType)), mOriginalJson(std::move(json)), mSignature(std::move(signature)) {
    // Accepts only a colon behind the key, so a receipt with equals signs must pass through
    // Json::AdjustJson first.
    const auto read = [this](const char* key) { return Json::ReadValue(mOriginalJson, key); };
    mOrderId = read(Key::ORDER_ID).value_or("");
    mPackageName = read(Key::PACKAGE_NAME).value_or("");
    mSku = read(Key::PRODUCT_ID).value_or("");
    mPurchaseTime = JLong::ParseLong(read(Key::PURCHASE_TIME).value_or(""));
    mPurchaseState = JInteger::ParseInt(read(Key::PURCHASE_STATE).value_or(""));
    mDeveloperPayload = read(Key::DEVELOPER_PAYLOAD).value_or("");
    const OptText token = read(Key::TOKEN);
    // The second key counts only when the first is absent. For a subscription without an order
    // number, the token "abc.def" then gives the order number "abc", and one without a point is
    // taken whole.
    mToken = token ? *token : read(Key::PURCHASE_TOKEN).value_or("");
    // A subscription may be known by its token alone.
    if (mItemType == IabHelper::ITEM_TYPE_SUBS && mOrderId.empty()) mOrderId = mToken.substr(0, mToken.find('.'));
}

Purchase Purchase::OfOrder(std::string orderId) {
    // Time and state stay 0 here.
    Purchase purchase;
    purchase.mOrderId = std::move(orderId);
    return purchase;
}

std::vector<std::string> Inventory::GetAllOwnedSkus(std::string_view itemType) const {
    std::vector<std::string> skus;
    for (const auto& [sku, purchase] : mPurchaseMap)
        if (itemType.empty() || purchase.GetItemType() == itemType) skus.push_back(sku);
    return skus;
}

std::vector<Purchase> Inventory::GetAllPurchases() const {
    std::vector<Purchase> purchases;
    for (const auto& [sku, purchase] : mPurchaseMap) purchases.push_back(purchase);
    return purchases;
}

} // namespace lumistra
