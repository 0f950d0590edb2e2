// How a party walks in single file behind its leader, and what money it has.

#include "world/shop/Group.h"

#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/person/Human.h"
#include "world/save/SavedFields.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/PolicyData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Null for somebody without a map and for a tile that has no mapchip, so callers have to check.
const MapchipData* GroundUnder(const Human& human) {
    return human.map_ ? human.map_->GetMapchipData(human.address_) : nullptr;
}

bool IsOutside(const MapchipData& ground) {
    return ground.Check(MapchipData::FLAG_OUT_MAPCHIP);
}

} // namespace

bool Group::IsLeader(const Human& human) const {
    return leader_ && leader_->uid_ == human.uid_;
}

// The write index stays where it is. That does no harm: with all entries equal the ring can begin
// anywhere, and the leader counts as standing.
void Group::Init() {
    saveLeaderPosAry_ = {};
    state_ = STATE_NORMAL;
}

int Group::GetGroupUniqueId(const Map& map) {
    return FirstFreeUid([&map](int uid) { return FindByUid(map.groups_, uid) != nullptr; });
}

void Group::Update_saveLeaderPos() {
    if (!leader_) return;
    // Overwrites the oldest position, then moves on, so that the index points at the oldest again
    // and the newest lies just before it.
    saveLeaderPosAry_[saveLeaderPosAryIndex_] = leader_->pos_;
    saveLeaderPosAryIndex_ = (saveLeaderPosAryIndex_ + 1) % SAVELEADER_POS_MAX;
}

void Group::Update() {
    if (!leader_) return;
    // Has to come first: LookAtLeader compares the two newest entries, and the newest must be the
    // position of this step.
    Update_saveLeaderPos();
    LookAtLeader();
}

void Group::LookAtLeader() {
    const auto before = [this](int steps) -> const Vector3D& {
        // Counts back from the write index; adding the size keeps the number from going below 0.
        // With index 0 the newest entry is (0 + 8 - 1) % 8 = 7 and the one before it is 6.
        return saveLeaderPosAry_[static_cast<std::size_t>(saveLeaderPosAryIndex_ + SAVELEADER_POS_MAX - steps) %
                                 SAVELEADER_POS_MAX];
    };
    // Exact comparison is enough, since a leader who stands is recorded with the same numbers
    // twice. Height does not count as walking.
    isLeaderMove_ = before(1).x_ != before(2).x_ || before(1).z_ != before(2).z_;
    // Without ground under the leader the last answer stays.
    if (const MapchipData* ground = GroundUnder(*leader_)) isLeaderOutStore_ = IsOutside(*ground);
}

// Close up behind a leader who stands or has just gone in.
float Group::GetFollowDistance(const Human& frontHuman, const Human& backHuman) const {
    if (frontHuman.flag_ & Human::FLG_DELETE_REGIST) return 0; // it has left beyond the edge, and the next one has to get there
    const MapchipData *leaderGround = GroundUnder(*leader_), *backGround = GroundUnder(backHuman);
    // The leader is inside and this member is still outside. The short distance then holds even
    // while the leader walks on.
    const bool hasJustGoneIn = leaderGround && backGround && !IsOutside(*leaderGround) && IsOutside(*backGround);
    if (hasJustGoneIn) return FOLLOW_DIS_SHORT;
    const bool talks =
        leader_->work_.taskState == Human::TASKSTATE_ACTING && leader_->work_.id == Human::WORKID_TASK_GUEST_TALK_GUEST;
    const bool waits = leader_->flag_ & (Human::FLG_WAIT_TALK_CLERK | Human::FLG_WAIT_TALK_GUEST);
    const bool closesUp = !isLeaderOutStore_ || waits || talks;
    // Otherwise the leader has to stand. Inside the shop that is enough; outside, the leader must
    // also be waiting for a talk or be in one, or the party keeps the full distance.
    return !isLeaderMove_ && closesUp ? FOLLOW_DIS_SHORT : FOLLOW_DIS;
}

Vector3D Group::GetFollowPos(const Human& frontHuman, const Human& backHuman) const {
    if (!leader_) return backHuman.pos_;
    const float distance = GetFollowDistance(frontHuman, backHuman);
    // The goal lies behind the person in front, against the direction that person faces, so the
    // file bends around corners with each member in turn.
    const Tile& facing = FACING_STEPS[frontHuman.direct_];
    const Vector3D goal = {frontHuman.pos_.x_ - distance * static_cast<float>(facing.x), frontHuman.pos_.y_,
                           frontHuman.pos_.z_ - distance * static_cast<float>(facing.y)};
    const float length = RuleMath::Abs(goal, backHuman.pos_);
    constexpr float THERE = 0.1f, CATCHES_UP = 0.1f;
    // Also keeps the length from being 0 in the divisions below.
    if (length < THERE) return goal;
    // A little faster than the leader, so that gaps close, but never farther than the goal. With a
    // step of 2 for the leader and 30 to go, the member moves 2.1, which is 7 percent of the way.
    const float step = std::min(leader_->StepLength(leader_->GetMoveSpeedEva()) + CATCHES_UP, length);
    const Vector3D& from = backHuman.pos_;
    return {from.x_ + step * (goal.x_ - from.x_) / length, from.y_, from.z_ + step * (goal.z_ - from.z_) / length};
}

// Each member may spend the money of all, and 20 percent more for each companion: two who bring 100 each have 240 each.
void Group::SetHaveMoney() {
    // A person alone gets 80 + 20 = 100 percent, exactly the own money. Three who bring 100 each
    // get 140 percent of 300, so 420 each.
    constexpr int FOR_ALL = 80, FOR_EACH = 20; // percent
    int sum = 0;
    for (const Weak<Human>& member : sub_) {
        // Acting policies apply one after the other, and each division drops the fraction: two
        // values of 10 turn 105 into 115 and then into 126.
        int money = member->GetGuestData().GetHaveMoneyMax();
        for (const auto& [policy, value] : {std::pair{PolicyData::data_walletUp, PolicyData::POLICYVALUEID_GUEST_WALLET_UP},
                                            {PolicyData::data_taxIncrease, PolicyData::POLICYVALUEID_TAX_INCREASE_WALLETDOWN},
                                            {PolicyData::data_taxCut, PolicyData::POLICYVALUEID_TAX_CUT_WALLETUP}})
            if (policy && policy->state_ == PolicyData::STATE_ACTING) money = money * (policy->GetPolicyValue(value) + 100) / 100;
        sum += money;
    }
    const int share = (static_cast<int>(sub_.size()) * FOR_EACH + FOR_ALL) * sum / 100;
    for (const Weak<Human>& member : sub_) {
        member->wallet_.initial = member->wallet_.money = share;
        member->wallet_.value = Human::DROPTRESURE_FORCEFALL ? 0 : share;
    }
}

void Group::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    const auto writeUid = [](auto& out, const Weak<Human>& human) {
        // People are written as uids, and -1 stands for somebody who is gone.
        const int uid = human ? human->uid_ : -1;
        out.Int(uid);
    };
    io.Int(uid_);
    writeUid(io, leader_);
    io.List(sub_, writeUid, 1);
    // Heights are left out, and loading sets them to 0. LookAtLeader needs only x and z.
    for (const Vector3D& pos : saveLeaderPosAry_) io.Float(pos.x_), io.Float(pos.z_);
    io.Byte(saveLeaderPosAryIndex_), io.Byte(state_);
}

// Reads in the order in which Serialize writes. The uids wait in savedLinks_, as the people they
// name may not be loaded yet.
void Group::Deserialize(InputStream& stream) {
    SaveReader io(stream);
    io.Int(uid_);
    io.Int(savedLinks_.leaderUid);
    io.List(
        savedLinks_.subUids, [](auto& in, int& uid) { in.Int(uid); }, 1);
    for (Vector3D& pos : saveLeaderPosAry_) io.Float(pos.x_), io.Float(pos.z_), pos.y_ = 0;
    io.Byte(saveLeaderPosAryIndex_), io.Byte(state_);
    if (saveLeaderPosAryIndex_ < 0 || saveLeaderPosAryIndex_ >= SAVELEADER_POS_MAX) saveLeaderPosAryIndex_ = 0; // damaged
}

// Needs the people of the map to be loaded. The two flags about the leader are not saved, so they
// are worked out again from the ring and the ground.
void Group::DeserializeFinal(const Map& map) {
    leader_ = FindByUid(map.humans_, savedLinks_.leaderUid);
    sub_.clear();
    for (const int uid : savedLinks_.subUids) sub_.push_back(FindByUid(map.humans_, uid));
    savedLinks_ = {};
    if (leader_) LookAtLeader();
}

} // namespace lumistra
