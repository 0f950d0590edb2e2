/*
 * Sets up, hires, finds and saves people, where kinds of guests and members of staff share one
 * class. A row is read from the table, then Init derives the starting values from its columns;
 * NewGame usually repeats Init and settles what is known from the start. CreateClerkData copies a
 * model's columns into a new record with a uid of its own. Saves name shop and room by number, so
 * loading takes two steps: Deserialize keeps the numbers, and DeserializeFinal turns them into
 * pointers once the shops exist.
 */
#include "world/tables/GuestData.h"

#include "world/AppData.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/save/SavedFields.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"

#include <algorithm>

namespace lumistra {

namespace {

// As many numbers of a column as the row holds; the rest are 0.
template <class Row>
Row FilledFrom(const Array<int>& column) {
    Row row;
    std::copy_n(column.begin(), std::min(column.Length(), Row::Length()), row.begin());
    return row;
}

// A list of a table, behind its count.
template <class T>
void ListOf(auto& io, Array<T>& list, const auto& each) {
    // Reading needs a list that can grow, so the values are gathered here before the Array is made
    // from them.
    std::vector<T> values;
    io.List(values, each);
    list = Array<T>(values);
}
template <class T>
void ListOf(auto& io, const Array<T>& list, const auto& each) {
    // Serialize is const, so its lists are const as well and come to this overload, which changes
    // nothing.
    io.List(list, each);
}
constexpr auto SHORT = [](auto& io, auto& number) { io.Short(number); };
constexpr auto INT = [](auto& io, auto& number) { io.Int(number); };
constexpr auto PAIR = [](auto& io, auto& pair) { io.Short(pair[0]), io.Short(pair[1]); };
constexpr auto STEP = [](auto& io, auto& step) { ListOf(io, step, INT); };

// Staff are copies of a row, so their columns are saved, too.
void SavedColumns(auto& io, auto& self) {
    // One function both writes and reads, so the two cannot drift apart. The order and width of
    // the fields are the format of the save: moving one makes existing saves read wrongly.
    io.Text(self.name1_), io.Text(self.name2_);
    io.Short(self.faceImg_), io.Short(self.bodyImg_), io.Short(self.gender_), io.Short(self.generation_);
    io.Short(self.clerkCategory_), io.Short(self.rankId_);
    ListOf(io, self.appearTermCategoryP_, SHORT), io.Int(self.appearTermPCustomer_);
    ListOf(io, self.appearKindW_, SHORT), ListOf(io, self.wallet_, INT);
    io.Int(self.advertiseCost_), io.Int(self.inviteExpMax_), io.Int(self.inviteExpMax2_);
    ListOf(io, self.noteChargeRate_, SHORT);
    io.Short(self.favorStoreForm_), io.Short(self.walkSpeed_), io.Short(self.walkRunRate_);
    ListOf(io, self.groupStructure_, PAIR);
    io.Short(self.starNum_), io.Short(self.xlsInitGrowType_);
    ListOf(io, self.xlsInitParam_, SHORT), ListOf(io, self.xlsRBPhysicalRecover_, SHORT), ListOf(io, self.xlsInitBonusP_, SHORT);
    io.Short(self.xlsInitBonusPElse_);
    ListOf(io, self.xlsInitWorkPolicy_, SHORT), ListOf(io, self.xlsInitEquip_, SHORT);
    io.Short(self.xlsInitEquipNum_);
    ListOf(io, self.execsScript1_, STEP), ListOf(io, self.execsScript2_, STEP);
}

} // namespace

GuestData::GuestData(std::string_view line) {
    TableRow(line).Read(*this);
    // Keeps only the columns of the hero's row, for Reset_heroCharaData to bring back later.
    if (Check(FLAG_HERO_CHARA)) heroOfTable_ = *this;
    Init();
}

// Neither state_ nor new_ is a column: both stay. WithColumns needs a record that it may change, hence the copy.
void GuestData::Copy_xlsData(GuestColumns src) {
    // The outer call lists this record's columns, the inner one those of src, and the fold assigns
    // them pair by pair in the same order.
    WithColumns([&](auto&... mine) { src.WithColumns([&](auto&... theirs) { ((mine = theirs), ...); }); });
}

void GuestData::Reset_heroCharaData() {
    if (!data_heroCharaData_->Check(FLAG_USE_CONTINUEDATA)) return;
    data_heroCharaData_->Copy_xlsData(heroOfTable_);
    // Must follow the copy, because Init takes its values from the columns.
    data_heroCharaData_->Init();
}

Ref<GuestData> GuestData::CreateClerkData(const GuestData& clerkData, bool isParamRandom, bool isStartLv1) {
    const Ref<GuestData> clerk = New<GuestData>();
    clerk->Copy_xlsData(clerkData);
    clerk->Init();
    // Init sets uid_ to 0, so the number is given afterwards. It counts as taken only once the
    // clerk is in the player's list of staff, so add him there before making another.
    clerk->uid_ = GetGuestDataUniqueId();
    if (isParamRandom) clerk->SetRandomParam(isStartLv1);
    // Init filled the strength from the model, but a random draw may have changed the maximum
    // since.
    clerk->nowPhysical_ = clerk->param_[PARAM_PHYSICAL];
    return clerk;
}

void GuestData::Init() {
    exp_ = 0;
    expTotal_ = 0;
    lv_ = LV_MIN;
    uid_ = 0;
    map_ = nullptr;
    clerkRoom_ = nullptr;
    param_ = FilledFrom<decltype(param_)>(xlsInitParam_);
    lvUpAddP_ = {};
    bonusP_ = FilledFrom<decltype(bonusP_)>(xlsInitBonusP_);
    bonusPElse_ = xlsInitBonusPElse_;
    workPolicy_ = FilledFrom<decltype(workPolicy_)>(xlsInitWorkPolicy_);
    workPolicyCnt_ = {};
    for (int i = 0; i < EQUIP_SLOTS; ++i) {
        // With xlsInitEquipNum_ = 2, slots 0 and 1 are empty, slot 2 is locked, and 3 and 4 are
        // not shown. With 5, no slot is locked.
        equip_[i] = i < xlsInitEquipNum_ ? CLERK_EQUIP_NONE : CLERK_EQUIP_NOTSEE;
        if (i == xlsInitEquipNum_) equip_[i] = CLERK_EQUIP_LOCK; // the next one that can be bought
    }
    // Comes after the loop, since the items that the table gives replace the marks from slot 0 on;
    // more than five are cut off.
    std::copy_n(xlsInitEquip_.begin(), std::min(xlsInitEquip_.Length(), EQUIP_SLOTS), equip_.begin());
    nowPhysical_ = param_[PARAM_PHYSICAL];
    achieveFlag_ = 0;
    satisfaction_ = 0;
    career_ = {.lastYearScore = -1};
    leave_ = {};
    teamWork_ = {};
    shopWorkMapIndex_ = -1;
    clerkAuraCnt_ = 0;
    guestParam_ = {};
    inviteExp_ = 0;
    comeEventState_ = COMEEVENT_STATE_NOTEVENT;
    satisfyEventLv_ = 0;
    growType_ = xlsInitGrowType_;
    Update_param();
}

// A hero that a finished game has left to this one keeps what he has learned.
void GuestData::NewGame() {
    // Stands before the early return, so that a hero who is carried over loses this flag, too.
    flag_ &= ~FLAG_GAME_ADVERTISE_SEE;
    if (charaType_ == CHARATYPE_CLERK && Check(FLAG_INIT) && Check(FLAG_USE_CONTINUEDATA)) return;
    Init();
    NewGameCommonMethod();
}

void GuestData::NewGameCommonMethod() {
    const AppData& game = AppData::GetInstance();
    // With both flags set, FLAG_INIT_ADVERTISE decides the state, while FLAG_INIT still sets the
    // shop and comeEventState_ below.
    state_ = Check(FLAG_INIT_ADVERTISE) ? STATE_UNFINDED_ADVERTISE : Check(FLAG_INIT) ? STATE_FINDED : STATE_UNFINDED;
    new_ = false;
    if (Check(FLAG_INIT)) map_ = game.world.maps_.empty() ? nullptr : game.world.maps_.front();
    // Overrides the line above: such a person begins without a shop even if FLAG_INIT gave him the
    // first one.
    if (Check(FLAG_INIT_RESTROOM)) map_ = nullptr;
    // Kinds known from the start are presented when they first come; of all others the player is told when they are found.
    comeEventState_ = Check(FLAG_INIT) ? COMEEVENT_STATE_NOTEVENT : COMEEVENT_STATE_NORMAL;
}

void GuestData::ChangeState(int state) {
    // Setting the same state again does not renew the mark, nor does going back to unfound.
    if (state != STATE_UNFINDED && state_ != state) new_ = true;
    state_ = state;
}

int GuestData::GetGuestDataUniqueId() {
    // Only the staff list is searched, as rows of the table all have uid 0 after Init.
    std::vector<int> taken;
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) taken.push_back(clerk->uid_);
    return NextUid(std::move(taken));
}

bool GuestData::IsGuestAdvertiseNew() {
    return std::ranges::any_of(AppData::GetInstance().tables.guestData_, [](const Ref<GuestData>& guest) {
        return guest->charaType_ == CHARATYPE_GUEST && guest->state_ == STATE_UNFINDED_ADVERTISE && guest->new_;
    });
}

bool GuestData::IsClerkNew() {
    return std::ranges::any_of(UserData::GetInstance().staff.clerkDataList_.Elements(),
                               [](const Ref<GuestData>& clerk) { return clerk->charaType_ == CHARATYPE_CLERK && clerk->new_; });
}

int GuestData::GetCategoryNum(int category) {
    return static_cast<int>(
        std::ranges::count_if(UserData::GetInstance().staff.clerkDataList_.Elements(),
                              [&](const Ref<GuestData>& clerk) { return clerk->clerkCategory_ == category; }));
}

void GuestData::SavedFields(auto& io, auto& self, auto& map, auto& room) {
    // charaType_ has to be read before the branches, as it decides which fields follow. Guests
    // save no columns, which they have from the table.
    io.Int(self.flag_), io.Short(self.state_), io.Int(self.stateCnt_), io.Bool(self.new_), io.Short(self.charaType_);
    const bool isClerk = self.charaType_ == CHARATYPE_CLERK;
    if (isClerk) SavedColumns(io, self);
    io.Int(self.uid_), io.Short(self.lv_), io.Int(self.exp_), io.Long(self.expTotal_), io.Short(map);
    if (!isClerk) {
        io.Ints(self.guestParam_), io.Int(self.inviteExp_), io.Short(self.comeEventState_), io.Short(self.satisfyEventLv_);
        return;
    }
    io.Short(room);
    io.Ints(self.param_), io.Ints(self.lvUpAddP_), io.Ints(self.bonusP_), io.Int(self.bonusPElse_);
    io.Shorts(self.workPolicy_);
    for (auto& counts : self.workPolicyCnt_) io.Ints(counts);
    io.Shorts(self.equip_), io.Int(self.nowPhysical_), io.Int(self.achieveFlag_), io.Short(self.satisfaction_);
    io.Ints(self.career_), io.Ints(self.leave_), io.Shorts(self.teamWork_);
    io.Short(self.growType_), io.Short(self.shopWorkMapIndex_), io.Int(self.clerkAuraCnt_);
}

void GuestData::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    // -1 stands for no shop or no room.
    const int map = map_ ? map_->mapIndex_ : -1, room = clerkRoom_ ? clerkRoom_->uid_ : -1;
    SavedFields(io, *this, map, room);
}

void GuestData::Deserialize(InputStream& stream) {
    SaveReader io(stream);
    // Only the numbers are filled here; map_ and clerkRoom_ are not valid for this save until
    // DeserializeFinal has run.
    SavedFields(io, *this, deserialize_mapIndex, deserialize_clerkRoomUid);
}

void GuestData::DeserializeFinal() {
    const auto& maps = AppData::GetInstance().world.maps_;
    // Searches by mapIndex_ and not by position in the list. Without a match the person has no
    // shop, and then no room either.
    const auto map = std::ranges::find(maps, deserialize_mapIndex, [](const Ref<Map>& shop) { return shop->mapIndex_; });
    map_ = map == maps.end() ? nullptr : *map;
    clerkRoom_ = map_ && deserialize_clerkRoomUid != -1 ? map_->GetShlefFormUid(deserialize_clerkRoomUid) : nullptr;
    // Call this once for each load: with the numbers back at -1, a second call would find no shop
    // and clear map_ and clerkRoom_.
    deserialize_mapIndex = deserialize_clerkRoomUid = -1;
}

} // namespace lumistra
