#pragma once
// What the player owns besides money: coins and hearts. And the books, which tell for each month of the year what came in and
// what went out.

#include <array>
#include <cstdint>

namespace lumistra {

class Purse {
public:
    enum { RP_COIN, RP_HEART, RP_MAX };
    static constexpr int RESEARCHPOINT_MAX = 9999;
    enum {
        RECORD_ID_GOODS,
        RECORD_ID_BUILD,
        RECORD_ID_CLERK,
        RECORD_ID_ATTRACTION,
        RECORD_ID_EVENT,
        RECORD_ID_ELSE,
        RECORD_ID_END
    };
    static constexpr std::array<const char*, RECORD_ID_END> RECORD_NAME = {"商品", "設置", "ｽﾀｯﾌ", "誘致", "ｲﾍﾞﾝﾄ", "etc"};
    enum { INCOME, SPENDING };

    struct Year { // saved in this order
        std::int64_t visitors = 0, earnings = 0, spending = 0;
        std::int64_t topVisitors = 0, topEarnings = 0, topSpending = 0; // of all years
    };
    using Account = std::array<std::int32_t, 2>; // INCOME and SPENDING

    std::array<std::int32_t, RP_MAX> researchPoint_ = {10, 10};
    std::array<std::array<Account, 12>, RP_MAX> recordRp_{};       // by currency and month
    std::array<std::array<Account, RECORD_ID_END>, 12> records_{}; // money, by month and heading
    Year year_;

    void AddResearchPoint(int researchId, int add);
    void SubResearchPoint(int researchId, int sub);
    bool ChPayResearchPoint(int researchId, int value) const { return researchPoint_.at(researchId) >= value; }

    void RecordAddMoney(int recordId, std::int64_t value);
    void RecordSubMoney(int recordId, std::int64_t value);
    void RecordReset() { records_ = {}; }
    void RecordResetResearchPoint() { recordRp_ = {}; }
};

} // namespace lumistra
