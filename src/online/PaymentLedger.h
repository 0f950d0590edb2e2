#pragma once
// Tells the maker's ledger about paid currency: each purchase and each use is a line, sent at once or deferred until it has
// arrived. Also the log of all coins, in sums for each day.

#include "core/Array.h"
#include "services/StreamUtil.h"

#include <array>
#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

struct PaymentDataRecord {
    enum { ACT_NONE, ACT_NORMAL_BUY, ACT_NORMAL_USE };

    std::string productId_{}, orderId_{}, purchaseToken_ = " "; // a use has "ex" for a token
    std::int64_t timestamp_ = -1;
    bool send_ = false; // else the ledger never hears of it
    int amount_ = 0, actCode_ = ACT_NONE;

    std::string GetTimeStamp(bool dayling) const; // in the device's time zone; with dayling without the hour
    std::string ToString() const { return productId_ + "[" + std::to_string(timestamp_) + "]\n" + orderId_; }
    void Serialize(OutputStream& stream) const {
        StreamUtil::WriteFields(stream, productId_, orderId_, purchaseToken_, timestamp_, send_, amount_, actCode_);
    }
    void Deserialize(InputStream& stream) {
        StreamUtil::ReadFields(stream, productId_, orderId_, purchaseToken_, timestamp_, send_, amount_, actCode_);
    }
};

class PaymentLedger {
public:
    static constexpr int PAY_MODE_GET = 1, PAY_MODE_ADD = 2, PAY_MODE_USE = 3; // asks for the balance, tells a purchase, or a use
    static constexpr std::string_view PAYMENT_CGI = "virtual_currency.php", PAY_ASYNC_TAG = "startUpSync",
                                      PAY_ASYNC_TAG_S = "sus"; // both mark deferred lines, the second one readably
    static constexpr int CONNECT_TRY[] = {1, 2, 3, 1}, CONNECT_TRY_SLEEP = 100; // how often by the mode; milliseconds between

    // The balance for PAY_MODE_GET, for the others 1 when the lines are stored there. -1: nobody was asked, or nobody answered.
    // 0 with async: the lines wait. Whoever must first finish an open purchase is told so by a ZelunException.
    int ConnectPaymemtMoney(int mode, const std::vector<PaymentDataRecord>& paymemtListData, bool async);
    // The action is an ACT_ of PaymentDataRecord. With async the line is deferred, and true says that it waits. Without, true
    // says that it is stored there; else, and always on the UI thread, it is deferred and the answer is false.
    bool AddPaymentMoney(std::string_view product_id, std::string_view order_code, std::string_view purchaseToken, int amount,
                         int action, bool async);
    // The same for a use, but one that the store refuses because of an open purchase is neither told nor deferred.
    bool UsePaymentMoney(int use_amount, int action, bool async = false);
    bool UsePaymentMoney(const std::vector<PaymentDataRecord>& payList, bool async);
    int GetPaymentMoney(); // -1: the ledger is out of reach
    std::string GetPaymentHost() const;

    // --- Changes of coins: {time in milliseconds, how many}
    using CoinChange = std::array<std::int64_t, 2>;
    void SendCoinLog(const std::vector<CoinChange>& log, bool async);
    bool ConnectCoinLog(const Bytes& send, bool async);

protected:
    inline static std::atomic<std::int64_t> lastCoinTime_{0}; // of the newest change that was told

private:
    bool Report(int mode, const std::vector<PaymentDataRecord>& lines, bool async);
    bool DeferLines(int mode, const std::vector<PaymentDataRecord>& lines);
};

} // namespace lumistra
