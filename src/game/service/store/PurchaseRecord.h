#pragma once
// When an order was made, consumed and delivered, as the service is told.

#include "core/Ref.h"
#include "game/service/store/Inventory.h"

#include <array>
#include <string>

namespace lumistra {

class InputStream;
class OutputStream;

class PurchaseRecord {
public:
    enum State { NONE = -1, PURCHASE, CONSUME, PROVISION, STATES };

    PurchaseRecord() = default;
    PurchaseRecord(std::string productId, std::string orderId) : productId_(std::move(productId)), orderId_(std::move(orderId)) {}

    // A purchase counts from its own time, everything else from now. What is new must be sent.
    void ChangeState(int state, Ptr<const Purchase> purchase);

    const std::string& GetProductId() const { return productId_; }
    const std::string& GetOrderId() const { return orderId_; }
    int GetState() const { return state_; }
    bool Had(State state) const { return timestamp_[state] != NO_TIME; }
    bool IsToSend() const { return send_; }
    void SetSent() { send_ = false; }
    std::string Line() const; // as it is sent

    std::string GetTimeStamp(State state) const; // with the hour; empty without one
    std::string GetTimeStampNengappi(State state) const { return Format(state, "[YYYY]-[MM]-[DD]"); }
    std::string ToString() const;

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    static constexpr int NO_TIME = -1;
    std::string Format(State state, const char* format) const;

    std::string productId_, orderId_;
    std::array<int, STATES> timestamp_ = {NO_TIME, NO_TIME, NO_TIME}; // in seconds
    int state_ = NONE;
    bool send_ = false;
};

} // namespace lumistra
