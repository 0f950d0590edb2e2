// The record of an object in a saved game. What it holds depends on where objects of its type stand.

#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/save/SavedFields.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <array>

namespace lumistra {

namespace {

// Writing and reading go through one routine, SavedFields, so the order of its calls is the layout
// of the record, and any change to that order breaks existing records. Serialize first turns the
// references to people into uids. Deserialize reads these into savedLinks_, and DeserializeFinal
// later looks them up among the loaded groups, humans and staff. The type decides which parts
// follow, so its id comes early. The width tables hold one entry for each field, in the order in
// which the struct declares them.
constexpr std::array ITEM_WIDTHS = {1, 1, 1, 2, 2, 2};
constexpr std::array BACKYARD_WIDTHS = {1, 4, 4, 4, 4, 2};
constexpr std::array COOK_WIDTHS = {1, 4, 4, 2, 1, 1, 4, 2, 1};
constexpr std::array THROW_HEART_WIDTHS = {1, 2, 2};

void Dishes(auto& io, auto& dishes) {
    int count = static_cast<int>(dishes.size());
    io.Byte(count);
    // Reading replaces the list with as many new entries as the count tells, so that the loop
    // below can fill them just as it otherwise writes them.
    if constexpr (std::remove_cvref_t<decltype(io)>::READS) {
        dishes.clear();
        for (; count > 0; --count) dishes.push_back(New<CookEntry>());
    }
    for (auto& dish : dishes) io.Row(*dish, COOK_WIDTHS);
}

// One number: the second chair's steps in the hundreds.
void Chairs(auto& io, auto& steps) {
    // Steps 4 and 10 become 1004, from which reading regains 1004 % 100 = 4 and 1004 / 100 = 10.
    // The first chair must stay below 100 for this; Set_chairCnt starts at 10.
    int both = steps[0] + 100 * steps[1];
    io.Short(both);
    if constexpr (std::remove_cvref_t<decltype(io)>::READS) steps = {both % 100, both / 100};
}

} // namespace

void Shelf::SavedFields(auto& io, auto& self, auto& links) {
    const auto shortUid = [](auto& list, auto& uid) { list.Short(uid); };
    const auto longUid = [](auto& list, auto& uid) { list.Int(uid); };
    io.Int(self.uid_), io.Byte(self.direct_), io.Byte(self.state_), io.Int(self.stateCnt_), io.Int(self.flag_);
    io.Short(self.shelfDataId_);
    io.List(links.groupUids, shortUid), io.List(links.userUids, longUid);
    io.Places(self.baseAddress_), io.Places(self.address2_);
    io.Shorts(self.use_);

    // The type can be asked for only here, after shelfDataId_ has been read.
    const ShelfData& type = self.GetShelfData();
    if (self.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM2)) {
        // The loop needs corners to fill. Height is left out, as SetConnerGPos puts all corners at
        // 0.
        if constexpr (std::remove_cvref_t<decltype(io)>::READS) self.connerGPos_.emplace();
        for (auto& corner : *self.connerGPos_) io.Float(corner.x_), io.Float(corner.z_);
    }
    const bool isInside = type.setPlace_ == ShelfData::SETPLACE_INSTORE,
               isBackyard = type.setPlace_ == ShelfData::SETPLACE_BACKYARD,
               isOutside = type.setPlace_ == ShelfData::SETPLACE_OUTSTORE;
    if (isInside) {
        io.Shorts(self.goods_);
        io.Optional(self.itemParam_, 0, -1, [&](auto& item) { io.Row(item, ITEM_WIDTHS); });
        io.Byte(self.tempTakeNum_), io.Byte(self.tempTakeCnt_), io.Byte(self.tempTakeGoodsNum_), io.Short(self.tempTakeGoodsSum_);
        io.Short(self.materialShortCnt_), io.Short(self.saleHourCnt_);
    }
    if (isInside || isBackyard) {
        Dishes(io, self.cookList_);
        Chairs(io, self.chairCnt_);
        io.Optional(self.backyard_, 0, -1, [&](auto& work) { io.Row(work, BACKYARD_WIDTHS); });
    }
    if (isInside || isOutside) io.Row(self.throwHeart_, THROW_HEART_WIDTHS), io.Int(self.itemUseChageSpeedUpCnt_);
    if (isBackyard) io.Short(links.clerkRoomUid), io.Short(self.doorCnt_), io.Shorts(self.material_);
    if (isOutside) io.Byte(self.bicycleNum_);
}

void Shelf::Serialize(OutputStream& stream) const {
    SavedLinks links;
    // References to people who are gone are skipped, so a loaded list may be shorter than the
    // saved one.
    for (const Weak<Group>& group : userGroupList_)
        if (group) links.groupUids.push_back(group->uid_);
    for (const Weak<Human>& human : userList_)
        if (human) links.userUids.push_back(human->uid_);
    if (clerkRoomData_) links.clerkRoomUid = clerkRoomData_->uid_;
    SaveWriter io(stream);
    SavedFields(io, *this, links);
}

void Shelf::Deserialize(InputStream& stream, Map& map) {
    SaveReader io(stream);
    SavedFields(io, *this, savedLinks_);
    // The facing must be in range before the look-ups below use it. Values and ranges are not in
    // the record and are worked out anew.
    CheckIndex(direct_, FACINGS);
    Update_param(map);
    effRangeList_ = ShelfData::GetEffRangeList(GetShelfData(), direct_, address2_, map);
    difficultPassesList_ = ShelfData::GetDifficultPassesList(GetShelfData(), direct_, address2_, map);
}

void Shelf::DeserializeFinal(const Map& map) {
    userGroupList_.RemoveAllElements();
    // A uid that finds nobody is dropped, and the order of arrival stays as it was.
    for (const int uid : savedLinks_.groupUids)
        if (const Ref<Group> group = FindByUid(map.groups_, uid)) userGroupList_.AddElement(group);
    userList_.RemoveAllElements();
    for (const int uid : savedLinks_.userUids)
        if (const Ref<Human> human = FindByUid(map.humans_, uid)) userList_.AddElement(human);
    clerkRoomData_ =
        savedLinks_.clerkRoomUid == -1 ? nullptr : UserData::GetInstance().staff.GetClerkData(savedLinks_.clerkRoomUid);
    savedLinks_ = {};
}

} // namespace lumistra
