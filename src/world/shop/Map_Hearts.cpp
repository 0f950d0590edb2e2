// Hearts fly from shelves and staff to people: they bounce where they appear, follow their person in an arc and tell it on
// arrival what draws it.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"

#include <cmath>
#include <cstdlib>

namespace lumistra {

namespace {

// Creates the hearts of shelves and staff and moves each by one step per update until it arrives
// or loses its purpose. A shelf's heart bounces and then flies, or flies at once when it is a
// bonus; a staff member's heart first waits, rises and hovers, then picks its person and goes the
// same way. stateCount counts the steps within a state, so it must start again at each change.
// Hearts keep uids instead of pointers and look up people and shelves when needed, because these
// may leave the shop during the flight.
constexpr float BOUNCE_HEIGHT = 6, START_HEIGHT = 32, END_HEIGHT = 24;
constexpr int BOUNCE_TIME = 6, BOUNCES = 2;
// A staff member's heart rises for RISE_TIME steps and hovers until HOVER_END.
constexpr int RISE_TIME = 10, HOVER_END = 35;

// Where the hearts of one call rise to: x, height, z from the staff member. The last two do not quite mirror each other.
constexpr std::array<Vector3D, 13> EFFHEARTFROMCLERK_POS = {{{0, 36, 0},
                                                             {10, 36, 10},
                                                             {-10, 36, -10},
                                                             {20, 36, 20},
                                                             {-20, 36, -20},
                                                             {30, 36, 30},
                                                             {-30, 36, -30},
                                                             {5, 40, 5},
                                                             {-5, 40, -5},
                                                             {15, 40, 15},
                                                             {-15, 40, -15},
                                                             {25, 40, 20},
                                                             {-25, 40, -25}}};

// Adds the two axes instead of taking the straight line: 300 along x and 250 along z make 550.
float GroundDistance(const Vector3D& a, const Vector3D& b) {
    return std::abs(a.x_ - b.x_) + std::abs(a.z_ - b.z_);
}

// Far flights take longer and go higher. The heart rises for the first half of the way.
void SetFlight(EffHeart& heart, float distance) {
    // A distance of 100 gives 10 steps and a height of 16, one of 1000 gives 40 steps and a height
    // of 40. The top is reached after time / 2 steps, so 5 and 20 here.
    const int time = ToInt(RuleMath::RateConvert(distance, 100.f, 1000.f, 10.f, 40.f));
    const int height = ToInt(RuleMath::RateConvert(distance, 100.f, 1000.f, 16.f, 40.f));
    heart.flight_.endTime = time;
    heart.place_.speedY = MapEffects::SetVStop(static_cast<float>(height), time / 2);
    heart.place_.accelerationY = MapEffects::SetAStop(static_cast<float>(height), time / 2);
}

void ChangeState(EffHeart& heart, int state) {
    heart.flight_.state = state;
    heart.flight_.stateCount = 0;
}

void Bounce(EffHeart& heart) {
    int& count = heart.flight_.stateCount;
    // Worked out from appearY each time, so nothing adds up over the bounces. Two bounces of 6
    // steps make 12 steps before the flight.
    heart.place_.y = heart.place_.appearY + RuleMath::GetParabolaValue(BOUNCE_HEIGHT, BOUNCE_TIME, count % BOUNCE_TIME);
    if (++count >= BOUNCES * BOUNCE_TIME) ChangeState(heart, EffHeart::EFFHEARTSTATE_MOVE);
}

// True on arrival.
bool Fly(EffHeart& heart, const Human& goal) {
    int& count = heart.flight_.stateCount;
    const int time = heart.flight_.endTime;
    // Each step covers an equal share of what is left, measured to where the person is now. With
    // 10 steps the first covers a tenth and the last, with one left, the whole rest, so the heart
    // lands exactly on somebody who walks. It needs count below time on entry, or this divides by
    // zero.
    const float stepsLeft = static_cast<float>(time - count);
    heart.place_.x += (goal.pos_.x_ - heart.place_.x) / stepsLeft;
    heart.place_.z += (goal.pos_.z_ - heart.place_.z) / stepsLeft;
    heart.place_.speedY += heart.place_.accelerationY;
    // The arc comes from the speed; the second part spreads the difference between the two end
    // heights evenly. From 32 down to 24 in 10 steps that is -0.8 per step.
    heart.place_.y += heart.place_.speedY + (heart.place_.endY - heart.place_.appearY) / static_cast<float>(time);
    return ++count >= time;
}

// Hearts from outside the shop stand for no shelf; all others mean nothing without theirs.
void Arrive(const Map& map, const EffHeart& heart, Human& goal) {
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(heart.flight_.shelfUid, map);
    if (shelf || heart.flight_.from == EffHeart::EFFHEARTFROMINFO_CLERK_OUT) goal.AddShelfHeartNum(shelf.Get(), heart);
}

// A heart out of a staff member looks for its person when it hangs in the air. False: the staff member has stopped calling.
bool Rise(const Map& map, EffHeart& heart) {
    int& count = heart.flight_.stateCount;
    constexpr float EDGING = 80;
    const auto rise = [count](float from, float to) {
        return RuleMath::Easing(from, to, static_cast<float>(RISE_TIME), static_cast<float>(count), EDGING);
    };
    HeartPlace& at = heart.place_;
    at.x = rise(at.startX, at.appearX);
    at.y = rise(at.startY, at.appearY);
    at.z = rise(at.startZ, at.appearZ);
    if (++count < HOVER_END) return true;

    // Changed before the checks below, so a heart whose staff member is gone still bounces and
    // flies to the person it was given at the start, if any.
    ChangeState(heart, EffHeart::EFFHEARTSTATE_APPEAR);
    const Ref<Human> clerk = FindByUid(map.humans_, heart.flight_.clerkUid);
    if (!clerk) return true;
    if (clerk->work_.id != Human::WORKID_BARKER && clerk->work_.id != Human::WORKID_BARKER_INSTORE) return false;

    const std::vector<Human*> targets = map.GetBarkerTargets(*clerk, heart.flight_.from);
    // The choice is made anew among those in reach now, whoever was meant at the call. With nobody
    // there the uid stays -1, and the next step ends the heart.
    heart.flight_.humanUid = -1;
    if (targets.empty()) return true;
    const Human& target = *OneOf(targets);
    heart.flight_.humanUid = target.uid_;
    // Replaces the flight set at the call, which was measured to another person or to none.
    SetFlight(heart, GroundDistance(clerk->pos_, target.pos_));
    return true;
}

// False: the heart is over.
bool Step(const Map& map, EffHeart& heart) {
    // Comes before the search for the person, since a staff member's heart may not have one yet
    // and would be dropped there.
    if (heart.flight_.state == EffHeart::EFFHEARTSTATE_APPEAR_CLERK) return Rise(map, heart);
    const Ref<Human> goal = FindByUid(map.humans_, heart.flight_.humanUid);
    if (!goal) return false;
    if (heart.flight_.state == EffHeart::EFFHEARTSTATE_APPEAR) {
        Bounce(heart);
        return true;
    }
    if (!Fly(heart, *goal)) return true;
    Arrive(map, heart, *goal);
    return false;
}

} // namespace

void Map::AddEffHeart(const Shelf& shelf, Human& human, int effHeartFromInfo) {
    EffHeart heart;
    const Vector3D center = shelf.GetCenterGPos();
    const auto nearby = [](float middle) { return middle + static_cast<float>(RuleMath::Random(10) - 5); };
    heart.place_.x = nearby(center.x_);
    heart.place_.z = nearby(center.z_);
    heart.place_.y = heart.place_.appearY = START_HEIGHT;
    heart.place_.endY = END_HEIGHT;
    SetFlight(heart, GroundDistance(center, human.pos_));

    const bool isBonus = effHeartFromInfo == EffHeart::EFFHEARTFROMINFO_SHELFBONUS;
    // A bonus heart skips the bounce.
    heart.flight_.state = isBonus ? EffHeart::EFFHEARTSTATE_MOVE : EffHeart::EFFHEARTSTATE_APPEAR;
    heart.flight_.shelfUid = shelf.uid_;
    heart.flight_.humanUid = human.uid_;
    heart.flight_.clerkUid = -1;
    heart.flight_.color = shelf.GetHeartColorIndex();
    heart.flight_.size = shelf.GetHeartSizeInfo();
    // Fixed at the start of the flight; a store favor in use doubles it.
    heart.flight_.damage = human.GetGuestData().GetHeartChargeDamage(&shelf) * (human.IsUsingStoreFavor() ? 2 : 1);
    heart.flight_.from = effHeartFromInfo;
    effHeartList_.push_back(heart);
}

void Map::AddEffHeartFromClerk(const Human& clerk, const Human* target_human, const Shelf* shelf, int index, int fromInfo) {
    constexpr int WAIT = 30, LARGE_CHANCE = 10, COLOR_WITHOUT_SHELF = 2;
    EffHeart heart;
    const Vector3D& from = clerk.pos_;
    // The index must be 0 to 12, otherwise at() throws. For a staff member at x 100, z 200, index
    // 3 gives a hovering place of x 120, height 36, z 220.
    const Vector3D& offset = EFFHEARTFROMCLERK_POS.at(index);
    SetFlight(heart, target_human ? GroundDistance(from, target_human->pos_) : 0);
    heart.place_.x = heart.place_.startX = from.x_;
    heart.place_.z = heart.place_.startZ = from.z_;
    heart.place_.startY = heart.place_.endY = END_HEIGHT;
    heart.place_.appearX = from.x_ + offset.x_;
    heart.place_.y = heart.place_.appearY = offset.y_;
    heart.place_.appearZ = from.z_ + offset.z_;

    heart.flight_.state = EffHeart::EFFHEARTSTATE_APPEAR_CLERK;
    // The negative count is the wait before the rise, with a random part so that hearts of one
    // call do not move in step. Without that part, 65 steps pass from -30 to HOVER_END.
    heart.flight_.stateCount = -WAIT - RuleMath::Random(10);
    heart.flight_.shelfUid = shelf ? shelf->uid_ : -1;
    heart.flight_.humanUid = target_human ? target_human->uid_ : -1;
    heart.flight_.clerkUid = clerk.uid_;
    heart.flight_.color = shelf ? shelf->GetHeartColorIndex() : COLOR_WITHOUT_SHELF;
    heart.flight_.size = shelf ? shelf->GetHeartSizeInfo() : Happens(LARGE_CHANCE);
    // Here the skill of the caller decides, not the person who is hit: 0 gives HEARTCHARGE_MIN,
    // 1000 gives HEARTCHARGE_MAX.
    heart.flight_.damage =
        RuleMath::RateConvert(clerk.GetGuestData().GetCallingSkill(), 0, 1000, Shelf::HEARTCHARGE_MIN, Shelf::HEARTCHARGE_MAX);
    heart.flight_.from = fromInfo;
    effHeartList_.push_back(heart);
}

std::vector<Human*> Map::GetBarkerTargets(const Human& clerk, int fromInfo) const {
    std::vector<Human*> targets;
    const bool isInside = fromInfo == EffHeart::EFFHEARTFROMINFO_CLERK_IN;
    // Hearts of other origins have no listeners, so the list stays empty.
    if (!isInside && fromInfo != EffHeart::EFFHEARTFROMINFO_CLERK_OUT) return targets;
    const int range = clerk.GetBarkerAddress(isInside ? Human::SCR_BARKER_WAIT_INSTORE : Human::SCR_BARKER_WAIT);
    for (const Ref<Human>& human : humans_) {
        // Inside, only guests who are still shopping listen; outside, only passers.
        const bool listens = isInside ? human->IsGuest() && human->shoppingState_ == Human::SHOPPINGSTATE_GO : human->IsPasser();
        if (listens && AreWithin(range, human->address2_, clerk.address2_)) targets.push_back(human.Get());
    }
    return targets;
}

// From the last heart to the first, so that those which are over can leave the list.
void Map::Update_effHeart() {
    // Erasing moves only the hearts behind, which have had their step: when heart 1 of three goes,
    // heart 2 takes its place and heart 0 is next.
    for (std::size_t i = effHeartList_.size(); i-- > 0;)
        if (!Step(*this, effHeartList_[i])) effHeartList_.erase(effHeartList_.begin() + static_cast<std::ptrdiff_t>(i));
}

} // namespace lumistra
