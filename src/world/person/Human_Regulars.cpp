// An invited guest fills a heart during its visit. If it is full in the end, the guest becomes a regular.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

bool Human::IsInviteGuestData() const {
    const auto& invitation = UserData::GetInstance().arrivals.invitation_;
    return invitation.state != Arrivals::INVITESTATE_NONE && invitation.guest == charaDataId_;
}

void Human::Regist_inviteHeart(int addInviteExp) {
    if (!inviteHeart_) return;
    GuestData& kind = GetGuestData();
    if (inviteHeart_->state != HEARTSTATE_0_NONE) kind.inviteExp_ = inviteHeart_->to;
    inviteHeart_ = {HEARTSTATE_1_WAIT, 0, kind.inviteExp_, std::min(kind.inviteExp_ + addInviteExp, kind.GetInviteExp())};
}

void Human::Update_inviteHeart() {
    if (!inviteHeart_ || inviteHeart_->state == HEARTSTATE_0_NONE) return;
    auto& heart = *inviteHeart_;
    if (++heart.stateCount < HEART_ANIME.at(heart.state)) return;
    heart.stateCount = 0;
    if (heart.state == HEARTSTATE_3_WAIT) {
        GetGuestData().inviteExp_ = heart.to;
        heart.state = HEARTSTATE_0_NONE;
    } else {
        ++heart.state;
    }
}

void Human::Finish_inviteStore() {
    if (!IsInviteGuestData()) return;
    AppData& game = AppData::GetInstance();
    UserData::GetInstance().arrivals.invitation_.state = Arrivals::INVITESTATE_NONE;
    const Ref<Human> guest = ThisRef(this);
    const Ref<GuestData> kind = ShareGuestData();
    const ScriptSpeaker speaker{ScriptSpeaker::TALK_TYPE_CHARA, kind->id_};
    if (kind->inviteExp_ < kind->GetInviteExp()) {
        game.events.ExecEvent(EventIds::EVENT_INVITE_FAIL_GUEST, {}, {}, speaker);
        Stage::Now().InvitationEnds(guest, kind, true);
        game.events.ExecEvent(EventIds::EVENT_INVITE_FAIL_HISHO);
        return;
    }
    // The script is the present that the kind brings. Only with one the secretary tells of the new fan.
    game.events.ExecuteScript(kind->execsScript2_, {}, {}, 0, speaker);
    if (!kind->execsScript2_.IsEmpty()) game.events.ExecEvent(EventIds::EVENT_ADVERTISE_EFF);
    kind->ChangeState(GuestData::STATE_FINDED);
    Stage::Now().InvitationEnds(guest, kind, false);
    Stage::Now().NewRegular(kind);
}

} // namespace lumistra
