/*
 * Follows one order through purchase, consumption and delivery, with a time in whole seconds for
 * each step. ChangeState sets the state and its time and marks the record for sending; Line makes
 * the text that is sent. Serialize and Deserialize must keep the same order of fields.
 */
#include "game/service/store/PurchaseRecord.h"

#include "base/ClockTime.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "services/StreamUtil.h"

namespace lumistra {

constexpr std::int64_t SECOND = 1000;

void PurchaseRecord::ChangeState(int state, Ptr<const Purchase> purchase) {
    if (state == state_) return;
    // Without a purchase object even the purchase state gets the present time.
    const std::int64_t time = state == PURCHASE && purchase ? purchase->GetPurchaseTime() : ClockTime::GetTime();
    state_ = state;
    int& stamp = timestamp_.at(state);
    const int seconds = static_cast<int>(time / SECOND);
    // Times are compared in whole seconds: 1500 and 1999 milliseconds both give 1. The state
    // changes then, but nothing is marked for sending.
    if (stamp == seconds) return;
    stamp = seconds;
    send_ = true;
}

std::string PurchaseRecord::Line() const {
    return util::StringUtil::Join(",", productId_, orderId_, state_, timestamp_);
}

std::string PurchaseRecord::Format(State state, const char* format) const {
    const int stamp = timestamp_[state];
    // Covers both NO_TIME and 0. SECOND has 64 bits, so a stamp of 1700000000 times 1000 does not
    // overflow an int.
    return stamp < 1 ? "" : TimeUtil::GetString(stamp * SECOND, format);
}
std::string PurchaseRecord::GetTimeStamp(State state) const {
    return Format(state, "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]");
}
std::string PurchaseRecord::ToString() const {
    std::string text = productId_ + " (" + std::to_string(state_) + ") ";
    for (const State state : {PURCHASE, CONSUME, PROVISION}) text += "[" + GetTimeStamp(state) + "]";
    return text + "\n" + orderId_;
}

void PurchaseRecord::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, productId_);
    StreamUtil::WriteString(stream, orderId_);
    for (const int stamp : timestamp_) StreamUtil::WriteInt(stream, stamp);
    StreamUtil::WriteByte(stream, state_);
    StreamUtil::WriteBoolean(stream, send_);
}

void PurchaseRecord::Deserialize(InputStream& stream) {
    productId_ = StreamUtil::ReadText(stream);
    orderId_ = StreamUtil::ReadText(stream);
    for (int& stamp : timestamp_) stamp = StreamUtil::ReadInt(stream);
    state_ = StreamUtil::ReadByte(stream);
    send_ = StreamUtil::ReadBoolean(stream);
}

} // namespace lumistra
