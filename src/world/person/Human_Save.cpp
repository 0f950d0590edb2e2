// A person in the saved game. Links to others are numbers there; they are found again when the whole shop has been read.

#include "world/AppData.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/save/SavedFields.h"
#include "world/shop/CookEntry.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// Writes a person to a saved game and reads it back through one shared field list, so the two
// directions cannot drift apart in order or width. Serialize turns each link into a number just
// before writing, with -1 for an empty one. Deserialize leaves the numbers it has read in
// savedLinks_, and DeserializeFinal later looks them up in the lists of the map. That last call
// therefore needs the shelves, people, items and groups of the map to be in place already.
int UidOf(const auto& link) {
    return link ? link->uid_ : -1;
}

// The length goes first because the reader needs it for the loop. It is checked before the loop
// touches the row; the bound is MAX + 1 so that a completely filled row still passes.
void SaveShortRow(auto& io, auto& row) {
    io.Byte(row.length);
    CheckIndex(row.length, ShortRow::MAX + 1);
    for (int i = 0; i < row.length; ++i) io.Int(row.v[i]);
}

// An absent dish is stored as length -1 with no fields after it. The reader overwrites length, and
// a length of 0 or less gives no dish.
void SaveDish(auto& io, auto& dish) {
    std::int8_t length = dish ? FIELDS_OF<CookEntry> : -1;
    io.Byte(length);
    // Decided at compile time: when writing, the dish belongs to a const person and could not be
    // assigned to.
    if constexpr (std::remove_cvref_t<decltype(io)>::READS) dish = length > 0 ? New<CookEntry>() : nullptr;
    if (dish) io.Ints(*dish);
}

} // namespace

// Serialize passes a const self, Deserialize a mutable one, so the same calls write or fill the
// fields. Their sequence is the file format: a call that is added, dropped, moved or given another
// width shifts everything behind it in games already saved.
void Human::SavedFields(auto& io, auto& self, auto& links) {
    constexpr auto saveShortRow = [](auto& rowIo, auto& row) { SaveShortRow(rowIo, row); };

    io.Short(self.charaDataId_), io.Int(self.uid_), io.Byte(self.charaType_);
    io.Byte(self.goState_), io.Short(self.goStateCnt_), io.Byte(self.shoppingState_), io.Int(self.shoppingStateCnt_);
    io.Byte(self.work_.taskState), io.Short(self.work_.id);
    io.Int(links.shelf), io.Int(links.human), io.Short(links.item);
    SaveDish(io, self.work_.dish);
    // Stored as a fixed 2. The reader fills this local and makes no further use of it, but the
    // byte has to be consumed to stay in step.
    std::int8_t placeLength = 2;
    io.Byte(placeLength), io.Places(self.work_.place);
    io.Byte(self.work_.phase), io.Int(self.work_.phaseCount);

    io.List(
        self.wallet_.buyList,
        [](auto& rowIo, auto& entry) {
            rowIo.Row(entry, std::array{4, 4, 2, 2, 1, 1});
        },
        1);
    io.Int(self.wallet_.initial), io.Int(self.wallet_.money), io.Int(self.wallet_.value);
    io.Bool(self.isUseOtherSide_);
    io.List(
        self.fukidashiList_,
        [](auto& rowIo, auto& bubble) {
            std::int8_t length = FIELDS_OF<Bubble>;
            rowIo.Byte(length);
            rowIo.Ints(bubble);
        },
        1);
    io.List(
        self.haveIconList_,
        [](auto& rowIo, auto& icon) {
            rowIo.Row(icon, std::array{2, 2, 1});
        },
        1);

    // DeserializeFinal takes the map from its argument and not from this number.
    io.Byte(links.map);
    io.Short(self.faceImg_), io.Short(self.bodyImg_);
    io.Byte(self.animeIndex_), io.Byte(self.direct_), io.Byte(self.seb_), io.Int(self.sebCnt_), io.Short(self.scale_);
    io.List(self.queue_.list_, saveShortRow);
    io.Object(self.pos_);
    // The height is left out; Deserialize sets it to 0.
    io.Float(self.goalPos_.x_), io.Float(self.goalPos_.z_);
    io.Int(self.flag_), io.Byte(self.state_), io.Int(self.stateCnt_);
    io.List(self.routeData_, [](auto& placeIo, auto& place) { placeIo.Places(place); });
    io.Short(self.routeIndex_), io.Places(self.routeLastAddress_);
    io.Row(self.useShelf_, std::array{2, 2, 2, 4});
    io.Byte(self.gender_), io.Short(links.group), io.Byte(self.groupOlder_), io.Short(self.haveObj_);
    io.List(self.effect_, saveShortRow);

    // When reading, this asks the person as filled so far, so whatever IsClerk depends on has to
    // be read above this line.
    if (self.IsClerk()) {
        io.Optional(self.cookBring_, FIELDS_OF<CookBring>, 0, [&](auto& row) { io.Row(row, std::array{1, 2, 2, 1, 2}); });
        io.Optional(self.clerk_outWorkArea_, 4, 0,
                    [&](auto& area) { io.Short(area.x1), io.Short(area.y1), io.Short(area.x2), io.Short(area.y2); });
        io.Int(links.barkerTarget);
        io.Row(self.recovery_, std::array{1, 2, 2, 2, 2, 4, 4});
        io.Int(links.clerkData);
    } else {
        io.Row(self.exp_, std::array{1, 2, 4, 4, 4, 4, 2, 1, 1, 2});
        io.Optional(self.passerGoalAddress_, 2, 0, [&](auto& place) { io.Places(place); });
        io.Row(self.interest_, std::array{1, 2, 2, 2, 2, 1, 4});
        io.Byte(self.windowShoppingNum_);
        io.Optional(self.inviteHeart_, FIELDS_OF<InviteHeart>, 0, [&](auto& row) { io.Row(row, std::array{1, 2, 4, 4}); });
        io.Int(self.inShopGetExp_), io.Short(self.moveSlowCnt_);
    }
}

void Human::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    const SavedLinks links = {.shelf = UidOf(work_.shelf),
                              .human = UidOf(work_.human),
                              .item = UidOf(work_.item),
                              .barkerTarget = UidOf(clerk_barkerTarget_),
                              .clerkData = UidOf(clerkData_),
                              .map = map_ ? map_->mapIndex_ : -1,
                              .group = UidOf(group_)};
    SavedFields(io, *this, links);
}

void Human::Deserialize(InputStream& stream) {
    SaveReader io(stream);
    SavedFields(io, *this, savedLinks_);
    // Neither the height of the goal nor what PlaceFromPos derives from the position is read, so
    // both are set here, after pos_ has its value.
    goalPos_.y_ = 0;
    PlaceFromPos();
}

namespace {

// Whoever fetches a dish shares it with the shelf that still holds it.
Ref<CookEntry> FindDish(const Ref<CookEntry>& carried, const Map& map) {
    // The dish was saved by value, so it is found again by comparing contents; the first equal one
    // in shelf order wins. Without a match the carrier keeps the separate copy that was read.
    if (carried)
        for (const Ref<Shelf>& shelf : map.shelfList_)
            for (const Ref<CookEntry>& dish : shelf->cookList_)
                if (*dish == *carried) return dish;
    return carried;
}

} // namespace

void Human::DeserializeFinal(const Map& map) {
    work_.dish = FindDish(work_.dish, map);
    work_.shelf = FindByUid(map.shelfList_, savedLinks_.shelf);
    work_.human = FindByUid(map.humans_, savedLinks_.human);
    work_.item = FindByUid(map.itemList_, savedLinks_.item);
    group_ = FindByUid(map.groups_, savedLinks_.group);
    // For guests these two numbers are not part of the save, so they must not be looked up.
    if (IsClerk()) {
        clerk_barkerTarget_ = FindByUid(map.humans_, savedLinks_.barkerTarget);
        clerkData_ = UserData::GetInstance().staff.GetClerkData(savedLinks_.clerkData);
    }
    // The argument is a plain reference, but map_ has to link to the owning entry, which is found
    // by comparing addresses. A map that is not in world.maps_ yet leaves map_ empty.
    map_ = nullptr;
    for (const Ref<Map>& shop : AppData::GetInstance().world.maps_)
        if (shop.Get() == &map) map_ = shop;
}

} // namespace lumistra
