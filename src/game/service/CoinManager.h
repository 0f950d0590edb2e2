#pragma once
// A wallet that knows where its coins come from: one set of free ones, and one for each purchase. Paid coins go first, those that
// expire soonest before the others, and the ledger hears of each use. Each save keeps it, but the game does not use it yet: the
// player's coins are Purse::RP_COIN.

#include "base/Single.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "online/PaymentLedger.h"
#include "services/SecureNumber.h"

#include <cstdint>
#include <iterator>
#include <optional>
#include <vector>

namespace lumistra {

class BillingItem;

struct CoinSet {
    SecureInt ItemId = -1; // the product that was bought; -1: the free ones
    SecureInt Num = 0;     // how many are left
    SecureLong PurchaseTime = 0;
    SecureLong RemainDays = -1; // CoinManager::NEVER: they do not expire
    bool Expiration = false;    // they have expired
    OptText OrderId = {};

    void Serialize(OutputStream& stream) const {
        StreamUtil::WriteFields(stream, ItemId, Num, PurchaseTime, RemainDays, Expiration, OrderId);
    }
    void Deserialize(InputStream& stream) {
        StreamUtil::ReadFields(stream, ItemId, Num, PurchaseTime, RemainDays, Expiration, OrderId);
    }
};

struct CoinLogRecord {
    SecureInt Type = 0, Before = 0, After = 0;
    SecureLong Time = 0;
    std::optional<Array<std::int32_t>> Params;

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

class CoinManager : public Single<CoinManager> {
public:
    static constexpr int COIN_MAX = 9999, NO_LOG = -1, NEVER = -1;

    virtual ~CoinManager() = default;
    bool IsErr() const { return conList_.empty(); } // before the first game

    void NewGame();
    Bytes WriteGame() const;
    void LoadGame(const Bytes& data); // a damaged wallet is an empty one

    using Params = std::optional<Array<std::int32_t>>;
    void AddCoin(int num, const Ref<BillingItem>& item = nullptr, int logType = 0,
                 const Params& logParams = Array<std::int32_t>());
    void UseCoin(int num, int logType, const Params& logParams);
    int GetCoin() const;
    int GetFreeCoin() const { return conList_.at(0).Num; }
    int GetPayCoin() const { return GetCoin() - GetFreeCoin(); }
    int GetExpireDays() const { return expireDays_; }
    const std::vector<CoinSet>& GetCoinList() const { return conList_; }
    const std::vector<CoinLogRecord>& GetLog() const { return log_; }
    void UpdateExpiration();
    void SendPaymentRecord(bool async);

protected:
    int expireDays_ = NEVER; // after the purchase

private:
    CoinSet& NextToSpend();
    void NoteUse(const CoinSet& set, int amount);
    void AddLog(int type, int before, const Params& params);

    std::vector<CoinSet> conList_;                 // the free ones first
    std::vector<PaymentDataRecord> paymentBuffer_; // uses of which the ledger has not heard yet
    std::vector<CoinLogRecord> log_;
};

class MyCoin : public CoinManager {
public:
    enum LogType { // why coins came or went
        LOGTYPE_ETC,
        LOGTYPE_GAME,
        LOGTYPE_BOOT,
        LOGTYPE_SHOP,
        LOGTYPE_NET,
        LOGTYPE_DEBUG,
        LOGTYPE_TAKE,
        LOGTYPE_INSTALL,
        LOGTYPE_OSUSUME,
        LOGTYPE_PLATINUM,
        LOGTYPE_GOLD,
        LOGTYPE_WISH_SUB,
        LOGTYPE_SILVAR_WEEK,
        LOGTYPE_TENNIS,
    };
    // What the log calls them, in the same order.
    static constexpr const char* MEDAL_ADD_LIST[] = {"その他",    "ｹﾞｰﾑ中",       "起動ﾎﾞｰﾅｽ",    "ﾒﾀﾞﾙｼｮｯﾌﾟ",   "通信関連",
                                                     "",          "引継",         "ｲﾝｽﾄｰﾙﾎﾞｰﾅｽ",  "ｵｽｽﾒｼｮｯﾌﾟ",   "ﾌﾟﾗﾁﾅﾊﾟｽ",
                                                     "ｺﾞｰﾙﾄﾞﾊﾟｽ", "お願いおまけ", "あおぞら祭り", "秋の大運動会"};
    static_assert(std::size(MEDAL_ADD_LIST) == LOGTYPE_TENNIS + 1);

    MyCoin();
};

} // namespace lumistra
