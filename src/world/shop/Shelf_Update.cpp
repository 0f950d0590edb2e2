// What an object does in each step: it throws hearts, keeps its line short, cooks, holds lessons, is built.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/BetterByUse.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <utility>

namespace lumistra {

namespace {

// Update drives everything here once per step: it counts timers, throws hearts, shows bubbles,
// ages dishes, goes on with the work in the back yard and ends with the state of the object. The
// helpers keep nothing themselves; all they change lies in the Shelf, the map or the queues of
// people. Dishes are aged before the work may add one, so a new dish keeps its starting count
// until the next step. A lesson runs through the states from recruiting to waiting, partly by step
// counts and partly by what StartLesson puts into the teacher's queue.
void CountDown(int& steps) {
    if (steps > 0) --steps;
}

// --- The line at a register

bool IsInOrder(const Human& waiting) {
    // An object under the person decides first: only a register is in order there. On a cell
    // without objects the ground must belong to the shop, and a place without ground data passes
    // as well.
    const Map& map = *waiting.map_;
    const auto shelves = map.ShelvesAt(waiting.address2_);
    if (!shelves.empty()) return shelves[0]->IsKind(MapchipData::SPSHELFINFO_REGI);
    const MapchipData* ground = map.GetMapchipData(waiting.address2_.InTile());
    return !ground || ground->setPlace_ == MapchipData::SETPLACE_INSTORE;
}

// A line that reaches something else stands closer, until the month ends. People need a while to close up.
void ShortenLine(Shelf& shelf) {
    // One leader out of order is enough. The rate falls by 10 at most once in 40 steps, so from
    // 100 it needs six such checks to reach 40, where it stays.
    constexpr int CLOSER = 10, CLOSEST = 40, PERIOD = 40;
    if (shelf.stateCnt_ % PERIOD != 0) return;
    const auto isOut = [](const Weak<Group>& group) { return group && group->leader_ && !IsInOrder(*group->leader_); };
    if (std::ranges::any_of(shelf.userGroupList_.Elements(), isOut))
        shelf.olderLenShortRate = std::max(shelf.olderLenShortRate - CLOSER, CLOSEST);
}

// --- Hearts

bool CanThrowHearts(const Shelf& shelf) {
    const ShelfData& type = shelf.GetShelfData();
    if (type.Check(ShelfData::FLAG_STOCKSHELF) && shelf.GetStockRate() == 0) return false;
    if (type.IsDisplayShelfData() && !shelf.GetGoodsData()) return false;
    return !(shelf.flag_ & Shelf::FLG_IS_DIFFICULTPASSES) && type.effRangeType_ != -1;
}

void ThrowHeart(const Shelf& shelf, Map& map) {
    std::vector<Human*> interested;
    for (const Ref<Human>& human : map.humans_)
        if (human->GetUseInterestShelfMode(shelf) != Human::USEINTERESTSHELFMODE_SYSTEM_MISS) interested.push_back(human.Get());
    // The search below takes the first one in range, so shuffling makes this a random person
    // instead of the one who comes first on the map.
    Shuffle(interested);

    const auto isInRange = [&shelf](const Human* human) {
        return std::ranges::any_of(shelf.effRangeList_,
                                   [&](const MiniNode* node) { return node->address2_ == human->address2_; });
    };
    const auto target = std::ranges::find_if(interested, isInRange);
    // At most one person gets a heart. With nobody in range there is none, and the interval is
    // used up all the same.
    if (target != interested.end()) map.AddEffHeart(shelf, **target, EffHeart::EFFHEARTFROMINFO_SHELF);
}

// Counts the steps in which nobody uses the shelf. At the end of its interval it throws a heart, and begins a new one in the next
// step.
void UpdateThrowHeart(Shelf& shelf, Map& map) {
    // Leaving here touches no counter, so an interval that has begun pauses and later goes on from
    // where it stood.
    if (!GameClock::IsOpenStore() || !CanThrowHearts(shelf)) return;
    int &state = shelf.throwHeart_.state, &count = shelf.throwHeart_.stateCount;
    if (state == Shelf::THSTATE_CHARGE) {
        state = Shelf::THSTATE_NORMAL;
        count = 0;
        shelf.throwHeart_.endTime = shelf.GetEffRangeIntervalFrame();
        return;
    }
    // A shelf in use keeps its count. With an endTime of 30 the heart comes in the 30th unused
    // step, and the step after it only draws the next interval.
    if (shelf.userGroupList_.IsEmpty()) ++count;
    if (count < shelf.throwHeart_.endTime) return;
    state = Shelf::THSTATE_CHARGE;
    count = 0;
    if (shelf.GetShelfData().effRangeValue_ >= 1) ThrowHeart(shelf, map);
}

// --- Cooking

// How likely 1 to 5 portions are, a row for each, by the surplus of the cook's strength in percent. Between two columns the
// chances lie in between: at 25 percent they are 68, 25, 5 and 2 for one to four portions.
constexpr std::array<int, 6> COOK_NUMBER_BONUS_TERM = {0, 50, 100, 200, 300, 400};
// Each column adds up to 100, so the weights can be read as percent. The row index plus one is the
// number of portions.
constexpr std::array<std::array<int, 6>, 5> COOK_NUMBER_BONUS_RATE = {{
    {85, 50, 30, 10, 5, 0},
    {15, 35, 50, 20, 10, 5},
    {0, 10, 15, 50, 20, 15},
    {0, 5, 5, 15, 50, 30},
    {0, 0, 0, 5, 15, 50},
}};

// The defaults stand for a kitchen that nobody uses: no experience and one portion.
struct Cook {
    int exp = 0;
    int portions = 1;
};

// More strength than the dish needs gives more portions.
int PortionsOf(int power, int needed) {
    constexpr int SECOND_PORTION = 10; // percent
    // This also catches a dish that needs nothing, by which the surplus below could not be
    // divided.
    if (needed < 1 || power < needed) return Happens(SECOND_PORTION) ? 2 : 1;
    // A strength of 75 for a dish that needs 60 gives 125 - 100 = 25 percent.
    const int surplus = power * 100 / needed - 100;
    // Only the four inner bounds are searched, so that left stays between 0 and 4 and right is
    // still a column. A surplus of 250 lies below the bound 300 and takes the columns for 200 and
    // 300.
    const int left = RuleMath::FirstAbove(surplus, std::span(COOK_NUMBER_BONUS_TERM).subspan(1, 4)), right = left + 1; // columns
    std::vector<int> weights;
    for (const auto& rates : COOK_NUMBER_BONUS_RATE)
        weights.push_back(RuleMath::RateConvert(surplus, COOK_NUMBER_BONUS_TERM[left], COOK_NUMBER_BONUS_TERM[right], rates[left],
                                                rates[right]));
    return RuleMath::GetAryRateIndex2(weights) + 1;
}

Cook CookOf(const Shelf& shelf, const GoodsData& dish) {
    const Human* cook = shelf.FirstUser();
    if (!cook) return {};
    GuestData& record = cook->GetGuestData();
    const int skill = record.GetCookingSkill();
    // A skill of 500 gives a strength of 55, and 27 when the cook is tired.
    int power = RuleMath::RateConvert(skill, 0, 1000, 10, 100);
    if (record.IsTired()) power /= 2;
    // The same skill of 500 leaves the experience at 100 percent. Tiredness lowers the strength
    // only, not this.
    const int exp = cook->GetShelfStockExp(shelf) * RuleMath::RateConvert(skill, 0, 1000, 50, 150) / 100;
    return {exp, PortionsOf(power, dish.cookHp_)};
}

void MakeDish(Shelf& shelf, Map& map, const GoodsData& dish, int count) {
    constexpr int SHOWS_AFTER = 52; // steps of the work, when the pot is put down
    const auto icon = dish.GetIconDrawInfo(!dish.Check(GoodsData::FLAG_STOCKMATERIAL_COOK));
    const Cook cook = CookOf(shelf, dish);
    const Ref<CookEntry> entry = New<CookEntry>();
    entry->state = COOKSTATE_P0_GENERATEEFF;
    // The goal may be passed at different steps of the work, but the dish always reaches 0 at step
    // 52. Passed at step 26, it starts at -26 and rises by one per step in AgeDishes.
    entry->stateCount = count - SHOWS_AFTER;
    entry->uid = shelf.GetCookUniqueId();
    entry->dish = dish.id_;
    entry->iconId = icon[GoodsData::ICONINFOIDX_ICONID];
    entry->iconIndex = icon[GoodsData::ICONINFOIDX_INDEX];
    entry->exp = cook.exp;
    entry->stock = Shelf::COOKSTOCKNUM_MAX;
    entry->portions = cook.portions;
    shelf.cookList_.push_back(entry);
    constexpr bool FROM_MATERIALS = true;
    // Materials are used up for the portions drawn, so a stronger cook also uses more of them.
    map.ExpendGoodsMaterial(dish, cook.portions, FROM_MATERIALS);
}

// The work points rise in the middle of the movement; when they pass what the dish needs, it is done.
void UpdateBackyardWork(Shelf& shelf, Map& map) {
    auto& work = *shelf.backyard_;
    const int count = ++work.stateCount;
    int& point = work.point;
    const int before = point;
    // The points move between steps 20 and 32 of the work. From 40 to 100 they stand at 70 in step
    // 26.
    point = RuleMath::RateConvert(count, Shelf::BYDP_EFF_ANIME[1], Shelf::BYDP_EFF_ANIME[2], work.shownFrom, work.shownTo);
    const int dishId = work.dish; // only kitchens have one
    const GoodsData* dish = dishId == -1 ? nullptr : &AppData::GetInstance().tables.goodsData_[dishId];
    const int goal = dish ? dish->cookHp_ : Shelf::BYDP_POINT_MAX;
    // Comparing with the value before this step makes the goal count once, in the step that
    // crosses it, and not in each step after it.
    if (before < goal && point >= goal) {
        const Human* user = shelf.FirstUser();
        // While a dish is still in one of its first two states no other is made, yet the points
        // are used up at the end of the movement.
        if (dish && !shelf.IsExistOnCook()) MakeDish(shelf, map, *dish, count);
        if (!dish && user) Item::DropTreasure(*user, &shelf);
    }
    if (count < Shelf::BYDP_EFF_ANIME.back()) return;
    work.state = Shelf::BYDPSTATE_NONE;
    work.stateCount = 0;
    // Short of the goal, points and dish stay for the next round of work. Otherwise both begin
    // anew.
    if (point < goal) return;
    point = 0;
    work.dish = -1;
}

void AgeDishes(Shelf& shelf) {
    // The condition also does the ageing. That works because erase_if asks it exactly once for
    // each dish.
    std::erase_if(shelf.cookList_, [](const Ref<CookEntry>& cook) {
        const int state = cook->state, count = ++cook->stateCount;
        return state == COOKSTATE_P5_DELETE || (state == COOKSTATE_P4_DISAPPEAR && count >= Shelf::COOK_DISAPPEAR_ANIME.back());
    });
}

void FinishNewDishes(Shelf& shelf) {
    for (const Ref<CookEntry>& cook : shelf.cookList_) {
        if (cook->state != COOKSTATE_P0_GENERATEEFF || cook->stateCount < Shelf::EFF_COOKGENERATE_ANIME.back()) continue;
        cook->state = COOKSTATE_P1_GENERATE;
        cook->stateCount = 0;
    }
}

// --- Lessons in a small classroom. The teacher recruits until all places are taken or the time is up; then all dance, rest, and
// the classroom is free again.

std::span<Weak<Human>> PupilsOf(Shelf& shelf) {
    // A negative capacity must become 0 before the cast, or it would turn into a huge number.
    // Users beyond the capacity get no place in the lesson.
    const std::size_t capacity = static_cast<std::size_t>(std::max(shelf.GetShelfData().useCapacity_, 0));
    const std::span<Weak<Human>> users = shelf.userList_.Elements();
    return users.first(std::min(capacity, users.size()));
}

bool IsReady(const Weak<Human>& pupil) {
    return pupil && pupil->shoppingState_ == Human::SHOPPINGSTATE_MINICLASSR_PRIPARE;
}

bool IsClassComplete(Shelf& shelf) {
    const auto pupils = PupilsOf(shelf);
    // The number is tested too, because all_of is true for an empty list. With four places, three
    // ready pupils are not enough.
    return static_cast<int>(pupils.size()) >= shelf.GetShelfData().useCapacity_ && std::ranges::all_of(pupils, IsReady);
}

void StartLesson(Shelf& shelf, const Map& map) {
    constexpr int PAUSE = 30, FULL_INTEREST = 100;
    for (const Weak<Human>& clerk : map.clerkList_) {
        if (!clerk->work_.shelf || clerk->work_.shelf->uid_ != shelf.uid_) continue;
        // Whatever the teacher still had planned is dropped, so that the lesson starts at once.
        clerk->queue_.Clear();
        clerk->queue_.ChangeWorkPhase(Human::WORKPHASE_REGIST_ACT2);
        clerk->queue_.ChangeSeb(Human::SEB_H_CHEER);
        clerk->queue_.MiniClassroomDance();
        clerk->queue_.ChangeSeb(Human::SEB_H_WALK);
        // This normally ends the lesson. UpdateState does the same by time if the queue never gets
        // this far.
        clerk->queue_.ChangeShelfState(shelf.uid_, Shelf::STATE_MINICLASSROOM_WAIT);
        clerk->queue_.WaitStop(PAUSE);
        clerk->queue_.ChangeWorkPhase(Human::WORKPHASE_TASK_FINISH);
        break;
    }
    for (const Weak<Human>& pupil : PupilsOf(shelf)) {
        // Recruiting can end by time, so some pupils may still be on their way. They keep their
        // own plans.
        if (!IsReady(pupil)) continue;
        pupil->queue_.Clear();
        pupil->queue_.CountUseShelf(shelf.uid_);
        pupil->queue_.ChangeSeb(Human::SEB_H_CHEER);
        pupil->queue_.Wait(Shelf::LESSON_TIME);
        pupil->queue_.ChangeSeb(Human::SEB_H_WALK);
        pupil->queue_.RegistBuyInterestMeter(-1, FULL_INTEREST, false);
        // The pupil leaves the list through the queue, after the lesson, so the list does not
        // change while this loop runs over it.
        pupil->queue_.DeleteShelfUserList(shelf.uid_);
        // Only the leader ends the visit, so it happens once for a party and not for each member.
        if (pupil->group_->IsLeader(*pupil)) pupil->queue_.ActShelfFinish();
    }
}

void UpdateState(Shelf& shelf, Map& map) {
    constexpr int RECRUIT_TIME = 299, START_TIME = 20, PAUSE_TIME = 10;
    // ChangeState sets the count back to 0, so each limit below is measured from the start of its
    // own state.
    const int count = shelf.stateCnt_;
    switch (shelf.state_) {
    case Shelf::STATE_BUILD:
        if (count >= shelf.GetShelfData().buildTime_ + ShelfData::BUILDCOMMON_JAMPTIME.back()) shelf.BuildFinish(map);
        break;
    case Shelf::STATE_MINICLASSROOM_RECRUIT:
        // A full class starts early; otherwise recruiting ends when the count reaches 300.
        if (count > RECRUIT_TIME || IsClassComplete(shelf)) shelf.ChangeState(Shelf::STATE_MINICLASSROOM_TOSTART);
        break;
    case Shelf::STATE_MINICLASSROOM_TOSTART:
        if (count < START_TIME) break;
        shelf.ChangeState(Shelf::STATE_MINICLASSROOM_MAIN);
        StartLesson(shelf, map);
        break;
    case Shelf::STATE_MINICLASSROOM_MAIN:
        if (count > Shelf::LESSON_TIME) shelf.ChangeState(Shelf::STATE_MINICLASSROOM_WAIT); // the teacher was called away
        break;
    case Shelf::STATE_MINICLASSROOM_WAIT:
        if (count >= PAUSE_TIME) shelf.ChangeState(Shelf::STATE_NORMAL);
        break;
    default: break;
    }
}

} // namespace

void Shelf::Update(Map& map) {
    // Counting comes first, so a state entered in one step sees a count of 1 in the next.
    ++stateCnt_;
    for (int* steps : {&doorCnt_, &materialShortCnt_, &monthCntGuest_, &itemUseChageSpeedUpCnt_}) CountDown(*steps);
    if (IsKind(MapchipData::SPSHELFINFO_REGI)) ShortenLine(*this);
    Update_chairCnt();
    if (itemParam_) {
        if (itemParam_->hasFirst == 1) ++itemParam_->firstCount;
        if (itemParam_->hasSecond == 1) ++itemParam_->secondCount;
    }
    UpdateThrowHeart(*this, map);
    Update_fukidashi();
    AgeDishes(*this);
    if (backyard_ && backyard_->state == BYDPSTATE_EFF) UpdateBackyardWork(*this, map);
    // A dish made just above has a count below 0 and cannot be finished here; it needs to reach
    // 43.
    FinishNewDishes(*this);
    UpdateState(*this, map);
}

// --- Chairs and bubbles

void Shelf::Update_chairCnt() {
    for (int& steps : chairCnt_) CountDown(steps);
}

void Shelf::Set_chairCnt(int index) {
    // The index must be 0 or 1; at() throws for others. A chair that still slides starts again
    // from 10.
    chairCnt_.at(index) = CHAIR_MOVE_TIME.back();
}

void Shelf::Update_fukidashi() {
    const int view = Camera::floorView_.state_;
    const bool isShown = view == FloorViewState::STATE_MAIN || view == FloorViewState::STATE_ITEMUSE;
    // Bubbles stand still while the object is built or another view is open, so the player does
    // not miss them.
    if (bubbles_.empty() || state_ == STATE_BUILD || !isShown) return;
    auto& bubble = bubbles_.front();
    // Only the first bubble counts. Those behind it wait their turn, and their own delay begins
    // when they come to the front.
    if (++bubble.count >= FUKIDASHI_TIME.at(bubble.id)) bubbles_.erase(bubbles_.begin());
}

void Shelf::RegistFukidashi(int id, int value, int wait) {
    // The delay is a negative start: a level-up bubble with a wait of 10 runs from -10 to 96 and
    // stays in front for 106 steps.
    bubbles_.push_back({id, -wait, value});
}

// --- Dishes

int Shelf::GetCookUniqueId() const {
    std::vector<int> taken;
    for (const Ref<CookEntry>& cook : cookList_) taken.push_back(cook->uid);
    return NextUid(std::move(taken));
}

bool Shelf::IsExistOnCook() const {
    // The comparison relies on the order of the cook states, in which generating comes before all
    // later ones.
    return std::ranges::any_of(cookList_, [](const Ref<CookEntry>& cook) { return cook->state <= COOKSTATE_P1_GENERATE; });
}

// --- People

Human* Shelf::FirstUser() const {
    // The first party may have gone while its weak reference is still in the list, so the group
    // can be null even if the list is not empty.
    const Group* group = userGroupList_.IsEmpty() ? nullptr : userGroupList_.FirstElement().Get();
    return group && !group->sub_.empty() ? group->sub_.front().Get() : nullptr;
}

void Shelf::CountGuestUse(Human& human) {
    constexpr int JUMP_TIME = 6;
    GoodsData* goods = GetGoodsData();
    // A use counts for the type, or on a display shelf for the goods on it. A display shelf
    // without goods counts nothing, not even for the ranking of the month.
    if (!GetShelfData().IsDisplayShelfData())
        GetShelfData().CountGuestUse(human);
    else if (goods)
        CountGoodsUse(*goods, human);
    else
        return;
    ++use_.monthUses;
    monthCntGuest_ = JUMP_TIME;
}

void Shelf::CountGoodsUse(GoodsData& goods, const Human& human) {
    // The condition picks the shelves that carry the same goods, since the experience belongs to
    // the goods and not to this one object.
    CountUse(goods, goods.exp_, goods.GetLvUpExp(goods.lv_), human,
             [&goods](const Shelf& shelf) { return shelf.goods_.id == goods.id_; });
}

} // namespace lumistra
