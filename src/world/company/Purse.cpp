/*
 * Keeps coins and hearts between 0 and RESEARCHPOINT_MAX and books each change under the current
 * month.
 */
#include "world/company/Purse.h"

#include "world/AppData.h"

namespace lumistra {

namespace {

int Month() {
    return AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH);
}

} // namespace

void Purse::AddResearchPoint(int researchId, int add) {
    // Capped before the sum, which therefore cannot overflow.
    add = std::min(add, RESEARCHPOINT_MAX); // amounts from outside may be of any size
    int& owned = researchPoint_.at(researchId);
    owned = std::min(owned + add, RESEARCHPOINT_MAX);
    recordRp_.at(researchId).at(Month())[INCOME] += add;
}

void Purse::SubResearchPoint(int researchId, int sub) {
    int& owned = researchPoint_.at(researchId);
    // Does not refuse: 5 less 8 leaves 0, and 8 are booked. ChPayResearchPoint tells beforehand
    // whether it suffices.
    owned = std::max(owned - sub, 0);
    recordRp_.at(researchId).at(Month())[SPENDING] += sub;
}

void Purse::RecordAddMoney(int recordId, std::int64_t value) {
    // Month first, then heading; recordRp_ has the currency first.
    records_.at(Month()).at(recordId)[INCOME] += static_cast<std::int32_t>(value);
}

void Purse::RecordSubMoney(int recordId, std::int64_t value) {
    records_.at(Month()).at(recordId)[SPENDING] += static_cast<std::int32_t>(value);
}

} // namespace lumistra
