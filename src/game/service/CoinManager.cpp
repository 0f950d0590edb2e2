#include "game/service/CoinManager.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/ClockTime.h"
#include "base/JCalendar.h"
#include "base/TimeUtil.h"
#include "game/service/store/BillingManager.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/StreamUtil.h"
#include "text/language/Language.h"

#include <algorithm>
#include <numeric>
#include <span>
#include <utility>

namespace lumistra {

namespace {

template <class T>
void WriteAll(OutputStream& stream, const std::vector<T>& records) {
    StreamUtil::WriteInt(stream, static_cast<std::int32_t>(records.size()));
    for (const T& record : records) StreamUtil::WriteObject(stream, record);
}
template <class T>
std::vector<T> ReadAll(InputStream& stream) {
    std::vector<T> records;
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count)
        if (StreamUtil::ReadBoolean(stream)) records.emplace_back().Deserialize(stream);
    return records;
}

} // namespace

void CoinLogRecord::Serialize(OutputStream& stream) const {
    StreamUtil::WriteFields(stream, Type, Before, After, Time);
    StreamUtil::WriteArray(stream, Params);
}
void CoinLogRecord::Deserialize(InputStream& stream) {
    StreamUtil::ReadFields(stream, Type, Before, After, Time);
    Params = StreamUtil::ReadArray<std::int32_t>(stream);
}

// --- Games

void CoinManager::NewGame() {
    conList_ = {CoinSet{.PurchaseTime = ClockTime::GetTime()}};
    paymentBuffer_.clear();
    log_.clear();
}

Bytes CoinManager::WriteGame() const {
    constexpr int VERSION = 0;
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, VERSION);
    WriteAll(stream, conList_);
    WriteAll(stream, paymentBuffer_);
    WriteAll(stream, log_);
    return stream.ToByteArray();
}

void CoinManager::LoadGame(const Bytes& data) {
    const bool isWhole = Log::ErrorOnFailure("the wallet", [&] {
        ByteArrayInputStream stream(data);
        StreamUtil::ReadInt(stream); // the version
        conList_ = ReadAll<CoinSet>(stream);
        paymentBuffer_ = ReadAll<PaymentDataRecord>(stream);
        log_ = ReadAll<CoinLogRecord>(stream);
    });
    if (!isWhole || conList_.empty()) NewGame();
    UpdateExpiration();
}

// --- Coins

int CoinManager::GetCoin() const {
    return std::accumulate(conList_.begin(), conList_.end(), 0,
                           [](int sum, const CoinSet& set) { return sum + (set.Expiration ? 0 : static_cast<int>(set.Num)); });
}

void CoinManager::AddCoin(int num, const Ref<BillingItem>& item, int logType, const Params& logParams) {
    if (num == 0) return;
    if (num < 0) return UseCoin(-num, logType, logParams); // of any item
    const int before = GetCoin();
    if (item) {
        CoinSet set{.ItemId = item->GetId(), .Num = num, .PurchaseTime = ClockTime::GetTime()};
        if (item->standing_.purchase) set.OrderId = item->standing_.purchase->GetOrderId();
        if (expireDays_ != NEVER && item->Check(BillingItem::FLAG_CONSUME)) set.RemainDays = expireDays_;
        conList_.push_back(set);
    } else {
        CoinSet& free = conList_.at(0);
        free.Num = free.Num + std::min(num, std::max(COIN_MAX - before, 0)); // only free coins have a limit
    }
    AddLog(logType, before, logParams);
}

// What was bought goes before the free coins: the first set that has any, or a later one that expires sooner. Behind a first set
// that never expires the others wait, although they may expire.
CoinSet& CoinManager::NextToSpend() {
    CoinSet* next = &conList_.at(0);
    for (CoinSet& set : std::span(conList_).subspan(1)) {
        if (set.Expiration || set.Num <= 0) continue;
        const bool isFirstPaid = next == &conList_[0];
        const bool expiresSooner = set.RemainDays != NEVER && set.RemainDays < next->RemainDays;
        if (isFirstPaid || expiresSooner) next = &set;
    }
    return *next;
}

void CoinManager::UseCoin(int num, int logType, const Params& logParams) {
    if (num == 0) return;
    if (num < 0) return AddCoin(-num, nullptr, logType, logParams);
    const int before = GetCoin();
    while (num > 0) {
        CoinSet& set = NextToSpend();
        const int amount = std::min<int>(set.Num, num);
        if (amount < 1) break;
        set.Num = set.Num - amount;
        num -= amount;
        NoteUse(set, amount);
    }
    AddLog(logType, before, logParams);
}

// For the ledger, which follows only coins that were bought.
void CoinManager::NoteUse(const CoinSet& set, int amount) {
    const Ptr<BillingManager> store = BillingManager::GetInstance();
    const Ref<BillingItem> item = store ? store->GetItem(static_cast<int>(set.ItemId)) : nullptr;
    if (!item || !item->Check(BillingItem::FLAG_CONSUME)) return;
    paymentBuffer_.push_back({.productId_ = item->GetProductId(),
                              .orderId_ = set.OrderId.value_or(""),
                              .purchaseToken_ = "ex",
                              .timestamp_ = ClockTime::GetTime(),
                              .send_ = true,
                              .amount_ = amount,
                              .actCode_ = PaymentDataRecord::ACT_NORMAL_USE});
}

// Entries without parameters have no time either.
void CoinManager::AddLog(int type, int before, const Params& params) {
    if (type == NO_LOG) return;
    log_.push_back(
        {.Type = type, .Before = before, .After = GetCoin(), .Time = params ? ClockTime::GetTime() : 0, .Params = params});
}

void CoinManager::SendPaymentRecord(bool async) {
    if (paymentBuffer_.empty()) return;
    ZelunBase::GetInstance()->ConnectPaymemtMoney(PaymentLedger::PAY_MODE_USE, std::exchange(paymentBuffer_, {}), async);
}

namespace {

// Of the device's own midnight.
std::int64_t DayOf(std::int64_t time) {
    constexpr std::int64_t DAY = 86'400'000;
    JCalendar calendar(TimeUtil::TimeZone());
    calendar.SetTimeInMillis(time);
    for (const int field : {JCalendar::HOUR_OF_DAY, JCalendar::MINUTE, JCalendar::SECOND, JCalendar::MILLISECOND})
        calendar.Set(field, 0);
    return calendar.GetTimeInMillis() / DAY;
}

} // namespace

void CoinManager::UpdateExpiration() {
    if (expireDays_ == NEVER) return;
    for (CoinSet& set : conList_) {
        if (set.Expiration || set.Num <= 0 || set.RemainDays <= 0) continue;
        const std::int64_t passed = std::max<std::int64_t>(DayOf(ClockTime::GetTime()) - DayOf(set.PurchaseTime), 0);
        set.RemainDays = std::max<std::int64_t>(expireDays_ - passed, 0);
        set.Expiration = set.RemainDays == 0;
    }
}

MyCoin::MyCoin() {
    constexpr int HALF_A_YEAR = 180;
    if (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && Language::Japanese()) expireDays_ = HALF_A_YEAR;
}

} // namespace lumistra
