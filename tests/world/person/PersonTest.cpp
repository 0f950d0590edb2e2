// People by themselves: how fast they walk, how their commands follow each other, how parties join and line up, and what a saved
// game keeps of them.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"

#include <gtest/gtest.h>

#include <bit>

namespace lumistra {
namespace {

// Tests single persons by giving them commands or field values by hand, running Move, Script or
// Update for a counted number of steps, and reading back where they stand, what they carry and
// what is left in their queue. Each test gets its own fixture, with an open shop and two pieces of
// its furniture. Members are initialised from top to bottom, so world has to stay above shop, and
// shop above rack and till; the body of the constructor runs after them.
class PersonTest : public testing::Test {
protected:
    PersonTest() { AppData::GetInstance().save.InitSaveData(""); }

    // Finds the uid of the first shelf at the place and lets the shop turn it into a reference.
    // The place has to hold something, since front() is taken without a check.
    Ref<Shelf> ShelfAt(HalfTile place) const { return shop.GetShlefFormUid(shop.ShelvesAt(place).front()->uid_); }
    void GoTo(Human& human, const Shelf& shelf) { human.SetHumanUseShelfInfo(shelf.address2_, &shelf); }

    test::TestWorld world;
    Map& shop = world.OpenShop();
    const Ref<Shelf> rack = ShelfAt({3, 7}), till = ShelfAt({6, 3});
};

TEST_F(PersonTest, WalksAtItsOwnSpeed) {
    const Ref<Human> guest = world.AddGuest(shop, {2, 1}), clerk = world.AddClerk(shop, {2, 2});
    const Vector3D far(5000, 0, 75);
    // Sets the person back to x = 0 and returns how far one Move takes it. The goal differs from
    // the start in x alone, so x is the whole length of the step.
    const auto stepOf = [&](Human& human, int speed) {
        human.pos_ = {0, 0, 75};
        human.Move(far, speed);
        return human.pos_.x_;
    };
    constexpr int SPEEDS[][2] = {{0, 125}, {100, 209}, {1000, 1000}}; // of the kind, and what it comes to
    for (const auto& [walkSpeed, expected] : SPEEDS) {
        guest->GetGuestData().walkSpeed_ = walkSpeed;
        EXPECT_EQ(guest->GetMoveSpeedEva(), expected);
    }
    EXPECT_NEAR(stepOf(*guest, 209), 3.299f, 0.001f);
    // Anything above zero counts as rested; with 0, further down, the same speed gives half the
    // step, 9 instead of 18.
    clerk->GetGuestData().nowPhysical_ = 1;
    // A reference into the clerk's own data, so the loop below really trains the clerk: it raises
    // the raw value until the evaluated one reaches 42.
    int& speed = clerk->GetGuestData().param_[GuestData::PARAM_SPEED];
    for (speed = 0; clerk->GetGuestData().GetParamEva(GuestData::PARAM_SPEED) < 42;) ++speed;
    EXPECT_NEAR(stepOf(*clerk, clerk->GetMoveSpeedEva()), 5.856f, 0.001f);
    EXPECT_FLOAT_EQ(stepOf(*clerk, 1000), 18);
    clerk->GetGuestData().nowPhysical_ = 0; // tired
    EXPECT_FLOAT_EQ(stepOf(*clerk, 1000), 9);
}

// The queue holds a flag, a wait of 5, a change of animation and a wait of 2. The flag is set in
// the first step, which also counts as the first of the wait. The animation is still the old one
// before the fifth Script and the new one right after it, so a command that takes no time costs no
// step of its own.
TEST_F(PersonTest, CommandsFollowInTheStepInWhichTheLastOneEnds) {
    const Ref<Human> guest = world.AddGuest(shop, {2, 1});
    guest->queue_.FlagOn(Human::FLG_AURA);
    guest->queue_.Wait(5);
    guest->queue_.ChangeSeb(Human::SEB_H_GET);
    guest->queue_.Wait(2);
    for (int step = 1; step <= 5; ++step) {
        EXPECT_NE(guest->seb_, Human::SEB_H_GET) << step;
        guest->Script();
        EXPECT_TRUE(guest->flag_ & Human::FLG_AURA);
    }
    EXPECT_EQ(guest->seb_, Human::SEB_H_GET);

    {
        // While this guard lives, new commands go before those already queued; its scope has to
        // end before anything is meant to go to the back again.
        const CommandQueue::InFront first(guest->queue_);
        guest->queue_.EmptyRoop();
        guest->queue_.WaitStop(3);
    }
    EXPECT_EQ(guest->queue_.FirstOpcode(), Human::SCR_EMPTY);
    // Of the second Wait(2) one step is left, because it too had begun within the fifth Script,
    // right after the change of animation.
    EXPECT_EQ(guest->queue_.list_.back(), Command(Human::SCR_WAIT, 1, 0)); // goes on later
}

// Only a damaged game has such a party.
TEST_F(PersonTest, WhoseLeaderBelongsToOthersHoldsNobodyUp) {
    const Ref<Human> guest = world.AddGuest(shop, {2, 1}), stranger = world.AddGuest(shop, {2, 2});
    guest->group_->leader_ = stranger;
    // With no shelf and a leader from another party, the order can't be carried out. Script has to
    // come back all the same, and the order is then still the first command.
    guest->useShelf_.uid = -1; // there is nothing to use
    guest->queue_.UseShelfOrder();
    guest->Script();
    EXPECT_EQ(guest->queue_.FirstOpcode(), Human::SCR_USESHELF_ORDER);
}

TEST_F(PersonTest, JoinedPartyCarriesEverythingInOneCart) {
    const Ref<Human> first = world.AddGuest(shop, {2, 1}), second = world.AddGuest(shop, {4, 1}),
                     third = world.AddGuest(shop, {5, 1});
    // Makes one party of two by hand: the third joins the list of the second, its own group leaves
    // the shop, and its group_ points to the new one. If its old group stayed in the shop, the
    // count of groups below would be too high.
    second->group_->sub_.push_back(third);
    shop.groups_.RemoveElementFast(third->group_);
    third->group_ = second->group_;
    // Each entry bears the uid of its buyer in the place of the shelf's, so that one can tell
    // afterwards whose purchase stands where in the joined list.
    for (const Ref<Human>& human : {first, second, third}) human->wallet_.buyList.emplace_back(human->uid_, 10, 0, 1, 0, 0);

    Human::GatherGroup(*first, *second);
    // The list of a group includes its leader, so three people make three entries. groupOlder_ is
    // the place in that list counted from 0, hence 2 for the last to join.
    ASSERT_EQ(first->group_->sub_.size(), 3u);
    EXPECT_EQ(third->group_, first->group_);
    EXPECT_EQ(third->groupOlder_, 2);
    EXPECT_EQ(shop.groups_.Size(), 1);
    ASSERT_EQ(first->wallet_.buyList.size(), 3u);
    EXPECT_EQ(first->wallet_.buyList[1].shelfUid, second->uid_);
    EXPECT_EQ(first->haveObj_, Human::HAVEOBJ_CART);
    EXPECT_TRUE(second->wallet_.buyList.empty() && third->wallet_.buyList.empty());
}

TEST_F(PersonTest, CompanionsStandUpWhenTheirLeaderLeaves) {
    const Ref<Human> leader = world.AddGuest(shop, {2, 1}), companion = world.AddGuest(shop, {2, 1});
    leader->group_->sub_.push_back(companion);
    companion->ChangeSeb(Human::SEB_H_SIT);
    // The companion was entered in the leader's list alone and still has its own group_. It gets
    // no command itself; that it stands up comes from the one step the leader makes.
    leader->queue_.DeleteShelfUserList(rack->uid_);
    leader->Script();
    EXPECT_EQ(companion->seb_, Human::SEB_H_WALK);
}

TEST_F(PersonTest, LinesUpAtTheRegisterAndLeavesTheLineForGood) {
    world.AddClerk(shop, {6, 4});
    std::vector<Ref<Human>> leaders;
    // Parties of one, two and one person, in this order. Each leader gets the till as its goal
    // before UseRegi is queued, and all of them start from the same half tile.
    for (int members : {1, 2, 1}) {
        leaders.push_back(world.AddGuest(shop, {6, 1}));
        if (members == 2) leaders.back()->group_->sub_.push_back(world.AddGuest(shop, {6, 1}));
        GoTo(*leaders.back(), *till);
        leaders.back()->queue_.UseRegi();
    }
    for (int step = 0; step < 100; ++step)
        for (const Ref<Human>& leader : leaders) leader->Script();
    // The head of the line is the place where a guest uses the till, on the side the first leader
    // has chosen. The other distances are measured from there.
    const Vector3D front = Human::GetShelfUsePos(Human::FOR_GUESTS, *till, leaders[0]->isUseOtherSide_);
    const auto behind = [&](int party) { return RuleMath::Abs(front, leaders[party]->pos_); };
    EXPECT_EQ(behind(0), 0);
    // The second party stands 38.33 behind the head and the third another 16.67 behind that, at
    // 55. When the second is called away, the third moves up from 55 to 38.33.
    EXPECT_NEAR(behind(1), 38.33f, 0.01f);
    EXPECT_NEAR(behind(2), 55, 0.01f);

    // Called away; those behind must not wait for it.
    leaders[1]->queue_.Clear();
    leaders[1]->address2_ = {6, 1};
    leaders[1]->queue_.GoTenantRegist(Human::GOSTATE_ENTRANCE_NOTE);
    leaders[1]->Script();
    // One step of the leader who was called away is enough to take its party off the till's list,
    // from three to two. Were it left there, the third would keep its distance.
    EXPECT_EQ(till->userGroupList_.Size(), 2);
    for (int step = 0; step < 100; ++step) leaders[2]->Script();
    EXPECT_NEAR(behind(2), 38.33f, 0.01f);
}

TEST_F(PersonTest, PaysForAllThatItTakesAndNoMore) {
    constexpr int STOCK = 6;
    const Ref<Human> guest = world.AddGuest(shop, {3, 6});
    GoTo(*guest, *rack);
    // Six pieces at 10 cost 60, far less than the 1000 in the purse, so it is the stock that sets
    // the limit and not the money.
    rack->param_ = {10, 10, 0, 0, 0};
    int emptied = 0;
    for (int visit = 0; visit < 50; ++visit) {
        guest->wallet_.value = 1000;
        guest->interest_.value = 500; // so keen that it reaches in several times
        rack->goods_.count = STOCK;
        guest->wallet_.buyList.clear();
        guest->queue_.Clear();
        guest->queue_.UseShelf();
        // The visit ends when the command to step away from the shelf comes to the front; the
        // taking is over by then. The bound of 500 keeps a guest who gets stuck from hanging the
        // test.
        for (int step = 0; step < 500 && guest->queue_.FirstOpcode() != Human::SCR_MOVE_NEAR_SHELFADDRESS; ++step)
            guest->Script();
        ASSERT_EQ(guest->wallet_.buyList.size(), 1u);
        // However often the guest reaches in, there is one entry, and its count is what the rack
        // lacks: with 2 left of 6 it must say 4.
        EXPECT_EQ(guest->wallet_.buyList[0].count, STOCK - rack->goods_.count);
        emptied += rack->goods_.count == 0;
    }
    // The amount differs from visit to visit, so this makes sure that among the fifty there was
    // one that ran into the end of the stock.
    EXPECT_GT(emptied, 0);
}

TEST_F(PersonTest, LearnsInALessonWithItsWholeParty) {
    constexpr int LONG = 1000, LEARNT = 100;
    shop.appear_rate = 1'000'000; // nobody else comes
    world.AddClerk(shop, {6, 5})->GetGuestData().nowPhysical_ = 50;
    const Ref<Human> leader = world.AddGuest(shop, {4, 3}), companion = world.AddGuest(shop, {4, 3});
    shop.groups_.RemoveElementFast(companion->group_);
    companion->group_ = leader->group_;
    companion->groupOlder_ = 1;
    leader->group_->sub_.push_back(companion);
    // The shelf has to be known before the command is queued, because GOSTATE_USE_WORKSHELF leads
    // to work_.shelf.
    leader->work_.shelf = world.Build(shop, "lesson_corner", {4, 5});
    leader->queue_.GoTenantRegist(Human::GOSTATE_USE_WORKSHELF);
    const int& interest = leader->interest_.value;
    for (int step = 0; step < LONG && interest < LEARNT; ++step) UserData::GetInstance().Update();
    // The loop stops in the first step that reaches 100. Interest must then be exactly 100, and
    // the leader must be on its feet in that same step.
    EXPECT_EQ(interest, LEARNT);
    EXPECT_EQ(leader->seb_, Human::SEB_H_WALK);
}

TEST_F(PersonTest, TakesItsExperienceHomeEvenInAHurry) {
    const Ref<Human> guest = world.AddGuest(shop, {2, 1});
    guest->StockExp(100);
    guest->StartExp(0);
    guest->Update();
    // Read after StartExp and one step, so the sum below comes out right only if what was still on
    // its way is added in the last step, and added once.
    const int before = guest->GetGuestData().exp_;
    guest->flag_ |= Human::FLG_DELETE_REGIST;
    EXPECT_TRUE(guest->Update());
    EXPECT_EQ(guest->GetGuestData().exp_, before + guest->exp_.added);
}

TEST_F(PersonTest, IsExcitedByEachHundredUntilItIsKeen) {
    // 150 to 199 stays within one hundred, 199 to 200 enters the next, and 480 to 530 passes 500.
    // From 500 on nothing excites any more, though 500 to 650 passes 600.
    constexpr struct {
        int from, to;
        bool isExcited;
    } CASES[] = {{150, 199, false}, {199, 200, true}, {480, 530, true}, {500, 650, false}};
    for (const auto& [from, to, isExcited] : CASES) {
        const Ref<Human> guest = world.AddGuest(shop, {2, 1});
        guest->interest_.value = from;
        EXPECT_EQ(guest->interest_.Set(to), isExcited) << from << " to " << to;
    }
}

// --- Saves

struct Number {
    // One number of a saved game: how many bytes it takes, and its value, which may be negative.
    int bytes;
    std::int64_t value;
};

// Puts the highest byte first. In four bytes 300 becomes 00 00 01 2C. The cast keeps the low eight
// bits of each shifted value, so -1 in two bytes becomes FF FF.
Bytes BigEndian(const std::vector<Number>& numbers) {
    std::vector<std::uint8_t> bytes;
    for (const Number& number : numbers)
        for (int shift = 8 * (number.bytes - 1); shift >= 0; shift -= 8)
            bytes.push_back(static_cast<std::uint8_t>(number.value >> shift));
    return Bytes(bytes);
}
// Takes the bits of the float as they are and not its rounded value: 125 is saved as 42 FA 00 00.
Number Float(float value) {
    return {4, std::bit_cast<std::int32_t>(value)};
}

Bytes Saved(const Human& human) {
    ByteArrayOutputStream stream;
    human.Serialize(stream);
    return stream.ToByteArray();
}

TEST_F(PersonTest, IsSavedAsInAllGames) {
    const Ref<Human> guest = world.AddGuest(shop, {2, 1}, 7);
    // Values that betray a wrong width or sign: 70001 needs more than two bytes, 300 more than
    // one, and -5 is negative.
    guest->uid_ = 70001, guest->isUseOtherSide_ = true, guest->wallet_.value = -5, guest->stateCnt_ = 300;
    guest->group_->uid_ = 2;
    guest->work_.shelf = rack;
    guest->wallet_.buyList.emplace_back(rack->uid_, 100, 9, 2, 0, 1);
    guest->passerGoalAddress_ = {9, 1};
    guest->queue_.Wait(12);
    guest->Script();
    // The order of the rows is the format itself. Lists are preceded by their length: one
    // purchase, one command of three numbers, and two coordinates for the way out.
    const std::vector<Number> expected = {
        {2, 7},     {4, 70001},      {1, 0},    {1, 0},          {2, 0},   {1, 0},
        {4, 0},     {1, 0},          {2, 0},    {4, rack->uid_}, {4, -1},  {2, -1},
        {1, -1},    {1, 2},          {2, 0},    {2, 0},          {1, 0},   {4, 0},
        {1, 1},     {4, rack->uid_}, {4, 100},  {2, 9},          {2, 2},   {1, 0},
        {1, 1}, // bought
        {4, 0},     {4, 0},          {4, -5},   {1, 1},          {1, 0},   {1, 0},
        {1, 0},     {2, 0},          {2, 0},    {1, 0},          {1, 0},   {1, 0},
        {4, 0},     {2, 100},        {2, 1},    {1, 3},          {4, 0},   {4, 11},
        {4, 0}, // still waits eleven steps
        Float(125), Float(0),        Float(75), Float(0),        Float(0), {4, Human::FLG_ANIME},
        {1, 0},     {4, 300},        {2, 0},    {2, 0},          {2, 0},   {2, 0},
        {2, 0},     {2, 0},          {2, 0},    {4, 0},          {1, 0},   {2, 2},
        {1, 0},     {2, -1},         {2, 0}, // no effects
        {1, 0},     {2, 0},          {4, 0},    {4, 0},          {4, 0},   {4, 0},
        {2, 0},     {1, 0},          {1, 0},    {2, 0},          {1, 2},   {2, 9},
        {2, 1}, // the way out
        {1, 0},     {2, 0},          {2, 0},    {2, 0},          {2, 0},   {1, 0},
        {4, 0},     {1, 0},          {1, 0},    {4, 0},          {2, 0}};
    EXPECT_EQ(Saved(*guest), BigEndian(expected));

    ByteArrayInputStream stream(Saved(*guest));
    const Ref<Human> loaded = New<Human>();
    loaded->Deserialize(stream);
    // The bytes hold just the uid of the work shelf. It takes the shop to make a reference of it
    // again, so this call has to follow Deserialize.
    loaded->DeserializeFinal(shop);
    EXPECT_EQ(Saved(*loaded), Saved(*guest));
    EXPECT_EQ(loaded->work_.shelf, rack.Get());
    EXPECT_EQ(loaded->address2_, guest->address2_);

    // The length of this list is a single byte above; read as signed, 130 would turn into -126.
    // The person loaded already has one purchase, so 130 also shows that loading replaces the list
    // instead of adding to it.
    guest->wallet_.buyList.resize(130);
    ByteArrayInputStream longList(Saved(*guest));
    loaded->Deserialize(longList);
    EXPECT_EQ(loaded->wallet_.buyList.size(), 130u);

    const Ref<Human> clerk = world.AddClerk(shop, {2, 2});
    EXPECT_EQ(Saved(*clerk).Length(), 161);
    clerk->clerk_outWorkArea_ = {1, 2, 3, 4};
    clerk->cookBring_ = {1, 2, 3, 4, 5};
    clerk->recovery_ = {1, 2, 3, 4, 5, 6, 7};
    // What staff have beyond guests stands at the very end, 9 + 9 + 25 = 43 bytes, and is
    // therefore compared from the back. Filling the three fields makes the whole save just eight
    // bytes longer.
    const Bytes ofStaff =
        BigEndian({{1, 5},  {1, 1}, {2, 2}, {2, 3}, {1, 4}, {2, 5}, // what it carries
                   {1, 4},  {2, 1}, {2, 2}, {2, 3}, {2, 4},         // where it works outside
                   {4, -1}, {1, 1}, {2, 2}, {2, 3}, {2, 4}, {2, 5}, {4, 6}, {4, 7}, {4, clerk->clerkData_->uid_}});
    const Bytes all = Saved(*clerk);
    EXPECT_EQ(all.Length(), 161 + 8);
    EXPECT_TRUE(std::equal(ofStaff.begin(), ofStaff.end(), all.end() - ofStaff.Length()));
}

} // namespace
} // namespace lumistra
