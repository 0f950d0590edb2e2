#pragma once
// What something costs. Paying takes it all or nothing; who cannot pay is told by the secretary.

#include <cstdint>

namespace lumistra {

struct Cost {
    std::int64_t money = 0;
    int hearts = 0, coins = 0;

    bool CanPay() const;
    bool Pay(int recordId) const; // the heading under which the money is booked, Purse::RECORD_ID_...
};

} // namespace lumistra
