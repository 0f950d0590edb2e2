/*
 * Starts an invitation for one kind of guest if none is under way and its price can be paid, and
 * reports the outcome through events.
 */
#include "world/person/Invitation.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/tables/GuestData.h"

namespace lumistra {

bool Invite(const GuestData& kind) {
    AppData& game = AppData::GetInstance();
    auto& invitation = UserData::GetInstance().arrivals.invitation_;
    if (invitation.state != Arrivals::INVITESTATE_NONE) {
        game.events.ExecEvent(EventIds::EVENT_INVITE_NOW, GuestData::GetName1(*game.tables.guestData_[invitation.guest]));
        return false;
    }
    // Payment comes before the record, so a refusal leaves the state at INVITESTATE_NONE.
    if (!Cost{.money = kind.advertiseCost_}.Pay(Purse::RECORD_ID_EVENT)) return false;
    invitation = {Arrivals::INVITESTATE_INVITE, kind.id_, 0};
    game.events.ExecEvent(EventIds::EVENT_INVITE_ACT, GuestData::GetName1(kind));
    return true;
}

} // namespace lumistra
