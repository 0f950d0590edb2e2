#pragma once
// The notices and scenes that must be told what they show. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

struct Gift;

// --- What the player gets; it is handed over as the notice ends
Ref<SubForm> MakeGiftNotice(const Gift& gift);
Ref<SubForm> MakeContestPrize(const ContestData& contest, const Gift& prize);
Ref<SubForm> MakeFacilityNotice(TownTenantData& facility, int count);
Ref<SubForm> MakeLuckyEvent(const RouletteData& event);
Ref<SubForm> MakeNewShopForm(const StoreFormData& form);

// --- Somebody hands a present to somebody else
Ref<SubForm> MakeRankUpPresent(const Ref<GuestData>& mayor);
Ref<SubForm> MakeGuestThanks(const Ref<GuestData>& guest, int hearts);
Ref<SubForm> MakeBadgePresent(const Ref<GuestData>& clerk);

// --- Shops and their rivals
Ref<SubForm> MakeRankUp(int fame); // which has passed this hundred
Ref<SubForm> MakeNewShopNotice(const Store& shop);
Ref<SubForm> MakeQuotaNotice(const Store& shop, bool isMet);
Ref<SubForm> MakeShareBattle(int shopNumber); // which has won
Ref<SubForm> MakeShopCrisis(const Ref<Store>& shop);
enum class RivalManagerComes { FOR_WORK, IN_VAIN, AGAIN };
Ref<SubForm> MakeRivalManager(const Ref<GuestData>& manager, RivalManagerComes how);
Ref<SubForm> MakeStaffRest(const ItemData& refreshment);

// --- The town and its mayor
Ref<SubForm> MakeNewMayor(const Ref<GuestData>& mayor);
Ref<SubForm> MakeFullApproval(const Ref<GuestData>& mayor);
Ref<SubForm> MakeApprovalRises(const PolicyData& policy, int points);
Ref<SubForm> MakeFestivalVenue(const PolicyData& festival, bool isElsewhere);
Ref<SubForm> MakeFestivalNotice(PolicyData& festival);

} // namespace lumistra
