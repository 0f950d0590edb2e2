#pragma once
// What the platform's store gave for an order. Receipts are kept for ever: they tell which products the player owns, and which
// orders were delivered already.

#include "core/Array.h"
#include "core/Utf8.h"
#include "game/service/store/Inventory.h"

#include <string>
#include <string_view>

namespace lumistra {

class InputStream;
class OutputStream;

class Receipt {
public:
    enum State { None, Consume };

    Receipt(std::string productId, int productType, std::string receipt); // fails when it tells neither time nor state

    const std::string& GetProductID() const { return productID_; }
    const std::string& GetReceipt() const { return receipt_; }
    const Purchase& GetPurchase() const { return purchase_; }
    const std::string& GetJson() const { return purchase_.GetOriginalJson(); }
    const std::string& GetOrderId() const { return purchase_.GetOrderId(); }
    bool IsOf(const Purchase& order) const; // by its number, or else by its token

    int GetProductType() const { return productType_; }
    bool IsConsumable() const;
    bool IsConsume() const { return IsConsumable() && state_ == Consume; } // it was delivered
    void SetConsume() { state_ = Consume; }
    bool IsPaymentComplete() const { return paymentComplete_; } // the ledger knows of it
    void SetPaymentComplete() { paymentComplete_ = true; }
    void Copy(const Receipt& other); // takes over a newer one of the same product, but not whether the ledger knows of it

    void Save(OutputStream& stream) const;
    static Receipt Load(InputStream& stream);

    // Texts that players cannot read in their saves. None for one that was changed.
    static std::string PasswordEncode(std::string_view text);
    static OptBytes PasswordDecodeToBytes(std::string_view text);
    static OptText PasswordDecodeToString(std::string_view text);

private:
    std::string productID_, receipt_;
    int state_ = None, productType_;
    bool paymentComplete_ = false;
    Purchase purchase_;
};

} // namespace lumistra
