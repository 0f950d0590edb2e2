#include "online/PaymentLedger.h"

#include "app/IApplication.h"
#include "base/BigEndian.h"
#include "base/ByteArrayOutputStream.h"
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JCalendar.h"
#include "base/JLocale.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "services/StreamUtil.h"
#include "services/ZelunException.h"

#include <algorithm>
#include <array>

namespace lumistra {

// --- A line

std::string PaymentDataRecord::GetTimeStamp(bool dayling) const {
    if (timestamp_ < 1) return "";
    return TimeUtil::GetString(timestamp_, dayling ? "[YYYY]-[MM]-[DD]" : "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]");
}

namespace {

// A comma or a tab of a store would move what stands behind it.
std::string Field(std::string text) {
    std::erase_if(text, [](char sign) { return sign == ',' || sign == '\t' || sign == '\n' || sign == '\r'; });
    return text;
}

std::string LineOf(int mode, const PaymentDataRecord& record) {
    std::string order = Field(record.orderId_);
    if (mode == PaymentLedger::PAY_MODE_USE && Config::APPLI_TYPE == Config::APPLITYPE_IPHONE)
        order += "_" + ZelunBase::GetInstance()->GetUserId();
    const std::string line =
        util::StringUtil::Join(",", mode, order, Field(record.productId_), IApplication::GetPackageName(), record.amount_,
                               record.actCode_, record.timestamp_, Field(record.purchaseToken_));
    return mode == PaymentLedger::PAY_MODE_ADD ? line + ",1" : line;
}

std::string LinesOf(int mode, const std::vector<PaymentDataRecord>& records) {
    std::string lines;
    for (const PaymentDataRecord& record : records)
        if (record.send_) lines += (lines.empty() ? "" : "\t") + LineOf(mode, record);
    return lines;
}

// A number of four bytes, or a text that stands for yes.
int ReadAnswer(const std::vector<Bytes>& reply) {
    constexpr int NUMBER = 4;
    if (reply.empty()) throw IOException("the ledger answered nothing");
    int answer = 0;
    for (const Bytes& part : reply) {
        if (part.Length() > NUMBER)
            answer = 1;
        else if (part.Length() == NUMBER)
            answer = big_endian::Load<std::int32_t>(part.data());
        else if (!part.IsEmpty())
            throw IOException("the ledger's answer is cut");
    }
    return answer;
}

// The store has a purchase that the player must finish first.
bool HasOpenPurchase(const ZelunException& failure) {
    for (const char* text : {"Process pending purchases", "保留中の購入を処理して下さい"})
        if (failure.DisplayMessage().find(text) != std::string::npos) return true;
    return false;
}

// Tries as often as the mode is worth. -1: nobody has answered.
int AskLedger(int mode, const Bytes& body) {
    if (mode == PaymentLedger::PAY_MODE_USE) ZelunBase::ExecuteAsyncConnects(); // what was bought before it is used
    for (int tries = PaymentLedger::CONNECT_TRY[mode]; tries > 0; --tries) {
        try {
            return ReadAnswer(ZelunBase::Connect(PaymentLedger::PAYMENT_CGI, body, false, true));
        } catch (const ZelunException& failure) {
            if (HasOpenPurchase(failure)) throw;
        } catch (const std::exception&) {
            if (Config::DEBUG) Log::Info("the ledger", std::current_exception());
        }
        JThread::Sleep(PaymentLedger::CONNECT_TRY_SLEEP);
    }
    return -1;
}

} // namespace

// --- The ledger

int PaymentLedger::ConnectPaymemtMoney(int mode, const std::vector<PaymentDataRecord>& paymemtListData, bool async) {
    constexpr int TRIES_LATER = 15;
    const bool isKnownMode = mode >= PAY_MODE_GET && mode <= PAY_MODE_USE;
    const std::string lines = LinesOf(mode, paymemtListData);
    if (!ZelunBase::GetInstance()->CheckUserId() || lines.empty() || !isKnownMode) return -1;
    const Bytes body(AsBytes(lines));

    if (mode != PAY_MODE_GET && SaveBackup::IsAutoBackup()) SaveBackup::BackupUploadReserve(); // whatever comes of the lines
    if (!async) return AskLedger(mode, body);
    const bool isQueued = Log::InfoOnFailure("a line for the ledger", [&] { // which may have no server, not even for later
        ZelunBase::ConnectAsync(std::string(PAYMENT_CGI) + ZelunBase::MakeQuery(PAY_ASYNC_TAG, 1), body, TRIES_LATER,
                                ConnectTask::NO_LIMIT);
    });
    return isQueued ? 0 : -1;
}

// The line is safe as soon as the client's record is stored with it.
bool PaymentLedger::DeferLines(int mode, const std::vector<PaymentDataRecord>& lines) {
    if (ConnectPaymemtMoney(mode, lines, true) != 0) return false;
    Log::ErrorOnFailure("a deferred line of the ledger", [] { ZelunBase::GetInstance()->Save(); });
    return true;
}

bool PaymentLedger::Report(int mode, const std::vector<PaymentDataRecord>& lines, bool async) {
    if (async) return DeferLines(mode, lines);
    if (!IApplication::CheckUiThread() && ConnectPaymemtMoney(mode, lines, false) == 1) return true;
    DeferLines(mode, lines);
    return false;
}

bool PaymentLedger::AddPaymentMoney(std::string_view product_id, std::string_view order_code, std::string_view purchaseToken,
                                    int amount, int action, bool async) {
    const PaymentDataRecord line{.productId_ = std::string(product_id),
                                 .orderId_ = std::string(order_code),
                                 .purchaseToken_ = std::string(purchaseToken),
                                 .timestamp_ = ClockTime::GetTime(),
                                 .send_ = true,
                                 .amount_ = amount,
                                 .actCode_ = action};
    try {
        return Report(PAY_MODE_ADD, {line}, async);
    } catch (const ZelunException&) {
        throw;
    } catch (const std::exception&) {
        Log::Info("a purchase for the ledger", std::current_exception());
        return false;
    }
}

bool PaymentLedger::UsePaymentMoney(int use_amount, int action, bool async) {
    return UsePaymentMoney(
        {{.purchaseToken_ = "ex", .timestamp_ = ClockTime::GetTime(), .send_ = true, .amount_ = use_amount, .actCode_ = action}},
        async);
}

bool PaymentLedger::UsePaymentMoney(const std::vector<PaymentDataRecord>& payList, bool async) {
    bool isStored = false;
    Log::InfoOnFailure("a use for the ledger", [&] { isStored = Report(PAY_MODE_USE, payList, async); });
    return isStored;
}

int PaymentLedger::GetPaymentMoney() {
    try { // the texts of the question are fixed
        return ConnectPaymemtMoney(PAY_MODE_GET, {{.productId_ = "get_order", .orderId_ = "get_product", .send_ = true}}, false);
    } catch (const std::exception&) {
        return -1;
    }
}

std::string PaymentLedger::GetPaymentHost() const {
    const bool isPublic = !ZelunBase::IsDevelopment() && ZelunBase::GetInstance()->IsPublicAccount();
    return ZelunBase::BaseAddress(isPublic ? service_settings::PAYMENT_HOST : service_settings::COMMON_HOST_DEVELOPMENT);
}

// --- The log of coins

namespace {

struct Day {
    std::int64_t time, gain, loss;
};

// The ledger's days are those of its own country.
std::array<int, 3> DateOf(std::int64_t time) {
    JCalendar calendar(JTimeZone("Asia/Tokyo"));
    calendar.SetTimeInMillis(time);
    return {calendar.Get(JCalendar::YEAR), calendar.Get(JCalendar::MONTH), calendar.Get(JCalendar::DAY_OF_MONTH)};
}

// A sum that would become too large goes on in another entry of the same day: 2,500,000,000 makes two of 1,000,000,000 and one of
// 500,000,000.
void AddToDays(std::vector<Day>& days, std::int64_t time, std::int64_t change) {
    constexpr std::int64_t LARGEST_STEP = 1'000'000'000, LARGEST_SUM = 999'999'999; // a full step stands alone
    const auto fitsInto = [&](const Day& day, std::int64_t gain, std::int64_t loss) {
        return DateOf(day.time) == DateOf(time) && day.gain + gain <= LARGEST_SUM && day.loss + loss <= LARGEST_SUM;
    };
    while (change != 0) {
        const std::int64_t step = std::clamp(change, -LARGEST_STEP, LARGEST_STEP);
        const std::int64_t gain = std::max<std::int64_t>(step, 0), loss = std::max<std::int64_t>(-step, 0);
        if (!days.empty() && fitsInto(days.back(), gain, loss)) {
            days.back().gain += gain;
            days.back().loss += loss;
        } else {
            days.push_back({time, gain, loss});
        }
        change -= step;
    }
}

} // namespace

void PaymentLedger::SendCoinLog(const std::vector<CoinChange>& log, bool async) {
    constexpr std::int64_t SECOND = 1000;
    std::vector<Day> days;
    std::int64_t newest = 0;
    for (const auto& [time, change] : log) {
        if (time > lastCoinTime_) AddToDays(days, time, change);
        newest = std::max(newest, time);
    }
    if (days.empty()) return;
    ByteArrayOutputStream body;
    for (const Day& day : days)
        for (const std::int64_t value : {day.time / SECOND, day.gain, day.loss})
            StreamUtil::WriteInt(body, static_cast<std::int32_t>(value));
    if (ConnectCoinLog(body.ToByteArray(), async)) lastCoinTime_ = newest;
}

bool PaymentLedger::ConnectCoinLog(const Bytes& send, bool async) {
    if (ZelunBase::OfflineMode()) return true;
    const std::string user = ZelunBase::GetInstance()->GetUserId();
    if (user.empty()) return false;
    const std::string base = ZelunBase::IsDevelopment() ? ZelunBase::GetInstance()->GetCommonServer()
                                                        : ZelunBase::BaseAddress(service_settings::COIN_LOG_HOST);
    const std::string script = base + "com/cgi/coin.php" + ZelunBase::MakeQuery("userid", user) +
                               ZelunBase::MakeQuery("pkg", IApplication::GetPackageName()) +
                               ZelunBase::MakeQuery("c", JLocale::GetDefault().GetCountry());
    if (async)
        ZelunBase::ConnectAsync(script, send, ConnectTask::NO_LIMIT, ConnectTask::NO_LIMIT);
    else
        ZelunBase::Connect(script, send);
    return true;
}

} // namespace lumistra
