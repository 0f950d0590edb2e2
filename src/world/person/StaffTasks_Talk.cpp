// Talks: a staff member with a guest or a colleague, and guests with each other. One joins the other, both speak in turn, and
// each goes on with something of its own afterwards.

#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/person/StaffWork.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

namespace lumistra::staffwork {
namespace {

// Moments of a talk with a guest: the first one speaks and falls silent, then the second one; all has been said; the end. The
// first four are those of CLERK_TALK_CLERK_TIME, by which TalkWaitClerk moves the arms.
constexpr std::array GUEST_TALK_TIME2 = {5, 30, 40, 65, 75, 105};
constexpr int TALK_INTEREST = 100;
constexpr int TEAM_LEVELS = 5; // colleagues of similar experience have better ideas

// The partner may have gone in the meantime.
Ref<Human> Partner(const Human& human) {
    return human.work_.human.Lock();
}

// The waiting place at which the partner stands.
const Shelf* WaitingPlaceOf(const Human& partner) {
    const Shelf* here = partner.ShelfHere();
    return here && here->GetShelfData().Check(ShelfData::FLAG_WAITINGPLACE_SHELF) ? here : nullptr;
}

// Only one guest joins somebody who rests: whoever gets there first. True: it is this one.
bool Join(Human& guest, Human& resting) {
    if (!(resting.flag_ & Human::FLG_USE_WAITINGRSHELF)) {
        resting.flag_ |= Human::FLG_USE_WAITINGRSHELF;
        guest.flag_ |= Human::FLG_USE_WAITINGRSHELF;
    }
    return guest.flag_ & Human::FLG_USE_WAITINGRSHELF;
}

void StandForTalk(Human& human) {
    if (!Walk(human)) return;
    human.direct_ = GameConstants::DIRECT_RIGHT;
    human.sebCnt_ = 0;
    human.work_.ChangePhase(Human::WORKPHASE_REGIST_ACT);
}

void WalkToPlace(Human& human, const Shelf& place) {
    human.goalPos_ = Human::GetShelfUsePos(Human::FOR_STAFF, place, human.isUseOtherSide_);
    StandForTalk(human);
}

struct Lines { // bubbles
    int first, answer;
};
struct Talk {
    std::span<const int> times;
    Lines comerBegins, waiterBegins;
    int FirstSpeaks() const { return times[0]; }
    int SecondSpeaks() const { return times[2]; }
    int Length() const { return times.back(); }
    int Spoken() const { return times[times.size() - 2]; } // all has been said
};
constexpr Talk TALK_GUEST = {GUEST_TALK_TIME2,
                             {Human::CF_ID_GUEST_TALK1_C, Human::CF_ID_GUEST_TALK2_C},
                             {Human::CF_ID_GUEST_TALK1, Human::CF_ID_GUEST_TALK2}};
constexpr Talk TALK_CLERK = {Human::CLERK_TALK_CLERK_TIME,
                             {Human::CF_ID_GUEST_TALK1_2C, Human::CF_ID_GUEST_TALK2_2C},
                             {Human::CF_ID_GUEST_TALK1_2, Human::CF_ID_GUEST_TALK2_2}};
constexpr Talk TALK_GUESTS = {GUEST_TALK_TIME2,
                              {Human::CF_ID_GUEST_TALK1_GG, Human::CF_ID_GUEST_TALK2_GG},
                              {Human::CF_ID_GUEST_TALK1_G, Human::CF_ID_GUEST_TALK2_G}};

void Speak(Human& comer, Human& partner, const Talk& talk, bool comerFirst) {
    Human &first = comerFirst ? comer : partner, &second = comerFirst ? partner : comer;
    const Lines& lines = comerFirst ? talk.comerBegins : talk.waiterBegins;
    comer.fukidashiList_.clear();
    partner.fukidashiList_.clear();
    first.Regist_charaFukidashi(lines.first, talk.FirstSpeaks(), 0);
    second.Regist_charaFukidashi(lines.answer, talk.SecondSpeaks(), 0);
}

// Staff who came stay until all has been said. Answers whether they speak first.
bool SpeakTo(Human& partner, Human& clerk, const Talk& talk) {
    const bool comerFirst = RuleMath::Random(2) == 1;
    Speak(clerk, partner, talk, comerFirst);
    clerk.queue_.TalkWaitClerk(talk.Spoken(), !comerFirst);
    clerk.queue_.WaitStop(talk.Length() - talk.Spoken());
    return comerFirst;
}

// What a guest does until the end of a talk, which raises its interest.
void QueueTalk(Human& guest, const Talk& talk, bool otherFirst, bool showsInterest) {
    guest.queue_.Clear();
    guest.queue_.TalkWaitClerk(talk.Spoken(), otherFirst);
    guest.queue_.RegistBuyInterestMeter(-1, TALK_INTEREST, showsInterest);
    guest.queue_.WaitStop(talk.Length() - talk.Spoken());
}

void LeaveWaitingPlace(Human& partner) {
    partner.queue_.DeleteShelfUserList(partner.useShelf_.uid);
    partner.queue_.ActShelfFinish();
}

} // namespace

void JoinWaitingGuest(Human& clerk) {
    const Ref<Human> guest = Partner(clerk);
    const Shelf* place = guest ? WaitingPlaceOf(*guest) : nullptr;
    if (place)
        WalkToPlace(clerk, *place);
    else
        clerk.work_.ChangePhase(Human::WORKPHASE_END_ACT);
}

void JoinColleague(Human& clerk) {
    constexpr float IN_FRONT = 12.5f;
    AimInHalfTile(clerk, IN_FRONT);
    StandForTalk(clerk);
}

void JoinRestingGuest(Human& guest) {
    const Ref<Human> partner = Partner(guest);
    const Shelf* place = partner ? WaitingPlaceOf(*partner) : nullptr;
    const bool isOneThere = place && place->userGroupList_.Size() == 1;
    const Ref<Human> resting = isOneThere ? FirstInLine(*place) : nullptr;
    if (resting && Join(guest, *resting))
        WalkToPlace(guest, *place);
    else
        guest.work_.ChangePhase(Human::WORKPHASE_END_ACT);
}

void TalkWithGuest(Human& clerk) {
    clerk.work_.ChangePhase(Human::WORKPHASE_END_ACT);
    const Ref<Human> guest = Partner(clerk);
    if (!guest) return;

    const bool comerFirst = SpeakTo(*guest, clerk, TALK_GUEST);
    QueueTalk(*guest, TALK_GUEST, comerFirst, true);
    guest->queue_.FlagOff(Human::FLG_WAIT_TALK_CLERK);
    if (const Ref<Shelf> used = guest->GetTargetShelf()) guest->queue_.CountUseShelf(used->uid_);
    LeaveWaitingPlace(*guest);
}

void TalkWithColleague(Human& clerk) {
    clerk.work_.ChangePhase(Human::WORKPHASE_END_ACT);
    const Ref<Human> colleague = Partner(clerk);
    if (!colleague) return;

    const bool comerFirst = SpeakTo(*colleague, clerk, TALK_CLERK);
    colleague->queue_.Clear();
    colleague->work_.phaseCount = PATIENCE;
    colleague->queue_.TalkWaitClerk(TALK_CLERK.Length(), comerFirst);
    colleague->queue_.FlagOff(Human::FLG_WAIT_TALK_CLERK);
    clerk.queue_.DecreasePhysical(Human::WORKID_TASK_TALK_CLERK);
}

void TalkAmongGuests(Human& guest) {
    guest.work_.ChangePhase(Human::WORKPHASE_END_ACT);
    const Ref<Human> partner = Partner(guest);
    if (!partner) return;

    const bool drawn = RuleMath::Random(2) == 1;
    // Who comes and speaks first takes the other's party along; invited guests stay alone.
    const bool comerFirst = drawn && !guest.IsInviteGuestData() && !partner->IsInviteGuestData();
    const Shelf* place = WaitingPlaceOf(*partner);
    Speak(guest, *partner, TALK_GUESTS, comerFirst);
    QueueTalk(guest, TALK_GUESTS, !comerFirst, true);
    guest.queue_.FlagOn(Human::FLG_ACT_TALK);
    guest.queue_.FlagOff(Human::FLG_USE_WAITINGRSHELF);
    if (place) guest.queue_.CountUseShelf(place->uid_);

    QueueTalk(*partner, TALK_GUESTS, comerFirst, false);
    partner->queue_.FlagOff(Human::FLG_WAIT_TALK_GUEST);
    partner->queue_.FlagOn(Human::FLG_ACT_TALK);
    if (place) partner->queue_.CountUseShelf(place->uid_);
    partner->queue_.FlagOff(Human::FLG_USE_WAITINGRSHELF);
    LeaveWaitingPlace(*partner);
    if (comerFirst) guest.queue_.GatherGroup();
}

void GrowTogether(Human& clerk) {
    GuestData& data = clerk.GetGuestData();
    const Ref<Human> colleague = Partner(clerk);
    if (colleague && std::abs(data.lv_ - colleague->GetGuestData().lv_) <= TEAM_LEVELS) {
        const int chance = RuleMath::RateConvert(clerk.map_->GetTeamWorkValue(), 0, GuestData::TEAMWORKWORKMONTH_MAX, 4, 12);
        if (Happens(chance)) Item::DropTreasure(clerk);
    }
    data.CntTeamWork();
    End(clerk);
}

} // namespace lumistra::staffwork
