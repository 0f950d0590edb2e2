// The record of a shop in a saved game. What follows from the map file is not saved: a shop is built first and the record read
// over it.

#include "services/StreamUtil.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/save/SavedFields.h"
#include "world/shop/Group.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <functional>

namespace lumistra {

namespace {

// The count goes first as a short, because the reader makes that many new objects before it goes
// on to the next list.
template <class T>
void WriteObjects(OutputStream& stream, const FastVector<Ref<T>>& objects) {
    StreamUtil::WriteShort(stream, objects.Size());
    for (const Ref<T>& object : objects) object->Serialize(stream);
}

// Used with the writer and with the reader alike, so the two cannot disagree on the order of the
// fields. A field added here changes the record in both directions.
void HeartFields(auto& io, auto& heart) {
    io.Ints(heart.flight_);
    io.Floats(heart.place_);
}

void DoorFields(auto& io, auto& door) {
    io.Int(door.frame), io.Int(door.type), io.Int(door.x1), io.Int(door.y1), io.Int(door.x2), io.Int(door.y2);
    io.Int(door.shut), io.Int(door.wait), io.Int(door.shutterState), io.Int(door.shutterCount), io.Int(door.work);
}

} // namespace

// The order and width of each value are the format. Deserialize has to read the same sequence, and
// a step added to one must be added to the other at the same point.
void Map::Serialize(OutputStream& stream) const {
    SaveWriter io(stream);
    io.Short(mapIndex_), io.Short(mapDataIndex_);
    // No count is written: the reader fills the tiles of the shop already built, so both shops
    // must have the same size. The same holds for miniNode_ further down.
    for (const Mapchip& tile : mapchip_) tile.Serialize(stream);
    io.Short(appear_rate), io.Short(appear_interval_), io.Short(appear_limitGuest_);
    io.Shorts(layout_);
    io.Short(doorInData_);
    // The store belongs to the town, so only its type and number are saved. -1 in both stands for
    // a shop without one.
    StreamUtil::WriteShort(stream, store_ ? store_->type_ : -1);
    StreamUtil::WriteShort(stream, store_ ? store_->typeUId_ : -1);

    WriteObjects(stream, humans_);
    StreamUtil::WriteShort(stream, clerkList_.Size());
    for (const Weak<Human>& clerk : clerkList_) StreamUtil::WriteInt(stream, clerk->uid_);
    WriteObjects(stream, groups_);
    WriteObjects(stream, shelfList_);
    WriteObjects(stream, itemList_);

    io.Object(saveCameraPos_), io.Object(saveCursorPos_);
    // A slot without a clerk is saved as -1, so each id keeps its position when read back.
    for (const Weak<GuestData>& clerk : clerkDatas_) StreamUtil::WriteShort(stream, clerk ? clerk->uid_ : -1);
    io.List(effHeartList_, [](auto& out, auto& heart) { HeartFields(out, heart); });
    for (const MiniNode& node : miniNode_) io.Byte(node.roadDataId_);
    io.List(autoDoorList_, [](auto& out, auto& door) { DoorFields(out, door); });
}

void Map::Deserialize(InputStream& stream) {
    SaveReader io(stream);
    int index = 0, mapFile = 0; // both are known already: the shop was made with them
    io.Short(index), io.Short(mapFile);
    for (Mapchip& tile : mapchip_) tile.Deserialize(stream);
    io.Short(appear_rate), io.Short(appear_interval_), io.Short(appear_limitGuest_);
    io.Shorts(layout_);
    io.Short(doorInData_);
    // The link stays empty until DeserializeFinal has the stores of the town to search. Until then
    // only the saved type and number are known.
    store_ = nullptr;
    io.Short(savedLinks_.storeType), io.Short(savedLinks_.storeTypeUid);

    // Calls make() as often as the record has objects.
    const auto read = [&stream](auto make) {
        // A count of 0 or less reads nothing and leaves the list empty.
        for (int count = StreamUtil::ReadShort(stream); count > 0; --count) make();
    };
    humans_.RemoveAllElements();
    read([&] {
        const Ref<Human> human = New<Human>();
        human->Deserialize(stream);
        humans_.AddElement(human);
    });
    clerkList_.RemoveAllElements();
    // The ids are not used, but must still be read, or all that follows would be taken from the
    // wrong bytes.
    read([&] { StreamUtil::ReadInt(stream); }); // the staff are known by their kind
    groups_.RemoveAllElements();
    read([&] {
        const Ref<Group> group = New<Group>();
        // Init comes before reading, so that its starting values cannot replace the saved ones.
        group->Init();
        group->Deserialize(stream);
        groups_.AddElement(group);
    });
    shelfList_.RemoveAllElements();
    // The index is cleared with the list, so that it does not keep the shelves of the shop as
    // built from its map file. The saved ones come in through AddShelf.
    shelfIndex_.first.clear();
    read([&] {
        const Ref<Shelf> shelf = New<Shelf>();
        shelf->Deserialize(stream, *this);
        AddShelf(shelf);
    });
    itemList_.RemoveAllElements();
    read([&] {
        const Ref<Item> item = New<Item>(*this);
        item->Deserialize(stream);
        itemList_.AddElement(item);
    });

    io.Object(saveCameraPos_), io.Object(saveCursorPos_);
    // Only ids so far. DeserializeFinal turns them into links to the staff.
    io.Shorts(savedLinks_.clerkDatas);
    io.List(effHeartList_, [](auto& in, auto& heart) { HeartFields(in, heart); });
    for (MiniNode& node : miniNode_) io.Byte(node.roadDataId_);
    io.List(autoDoorList_, [](auto& in, auto& door) { DoorFields(in, door); });
    LoadMapAfterCommonProc();
}

namespace {

// In front of each door whoever has waited longest stands first. Of two who came together, the one behind in the list did.
void LineUpAtDoors(Map& map) {
    std::vector<const Human*> waiting;
    for (const Ref<Human>& human : map.humans_)
        if (human->queue_.FirstOpcode() == Human::SCR_ORDER_ENTRANCE) waiting.push_back(human.Get());
    // The sort keeps the order of equals, so turning the list around first puts the later of two
    // in front. A with 5 steps, B with 8 and C with 5 become C, B, A and then B, C, A.
    std::ranges::reverse(waiting);
    const auto stepsInLine = [](const Human* human) { return human->queue_.list_.front().v[1]; }; // of SCR_ORDER_ENTRANCE
    std::ranges::stable_sort(waiting, std::greater(), stepsInLine);
    // The lines at the doors hold ids and are not part of the saved door fields, so they are
    // filled anew here. Someone whose place belongs to no door joins no line.
    for (const Human* human : waiting)
        if (AutoDoor* door = map.GetAutoDoorData(human->useShelf_.x, human->useShelf_.y)) door->order_.push_back(human->uid_);
}

bool IsOfKnownKind(const Human& human) {
    const auto kinds = std::ssize(AppData::GetInstance().tables.guestData_);
    // Staff must carry -1, and guests an index into the table, from 0 to kinds - 1.
    return human.IsClerk() ? human.charaDataId_ == -1 : human.charaDataId_ >= 0 && human.charaDataId_ < kinds;
}

bool HasPlaceInParty(const Human& human) {
    const Ref<Group>& party = human.group_;
    // A negative number turns into a huge one by the cast, so the single comparison with the size
    // rejects it too.
    const auto place = static_cast<std::size_t>(human.groupOlder_);
    // The tests build on each other: the party must exist before its size is read, and the size
    // must fit before the place is looked at. A fitting place also means that sub_[0] exists.
    return party && place < party->sub_.size() && party->sub_[place] == &human && party->leader_ == party->sub_[0];
}

// In a damaged game anything may be wrong.
bool CanGoOn(const Human& human) {
    const int facing = human.direct_, gauge = human.exp_.state;
    // The staff record must be there for staff and absent for guests; either mismatch fails.
    const bool hasRecord = human.IsClerk() == !!human.clerkData_ && IsOfKnownKind(human);
    const bool areNumbersSound =
        facing >= 0 && facing < FACINGS && gauge >= 0 && gauge < Experience::EXPSTATE_END && human.routeIndex_ >= 0;
    return HasPlaceInParty(human) && hasRecord && areNumbersSound;
}

// A party that cannot go on has left: guests for good, staff until the next hour.
void RemoveStrays(Map& map) {
    // Gathered first and removed afterwards, since taking people out of the list while walking
    // through it would upset the loop.
    std::vector<Ref<Human>> strays;
    for (const Ref<Human>& human : map.humans_) {
        const bool isStrayItself = !human->group_ || !CanGoOn(*human);
        // Members who no longer exist do not count against the party, but one member who cannot go
        // on takes all the others along.
        const auto isStray = [](const Weak<Human>& member) { return member && !CanGoOn(*member); };
        if (isStrayItself || std::ranges::any_of(human->group_->sub_, isStray)) strays.push_back(human);
    }
    for (const Ref<Human>& human : strays) {
        if (human->group_) map.groups_.RemoveElement(human->group_);
        map.humans_.RemoveElement(human);
    }
}

} // namespace

// The second half of loading, once stores, staff and people exist and can be found by their saved
// numbers. If no store has the saved type and number, store_ stays empty.
void Map::DeserializeFinal() {
    UserData& player = UserData::GetInstance();
    for (const Ref<Store>& store : player.town.storeList_) {
        if (store->type_ != savedLinks_.storeType || store->typeUId_ != savedLinks_.storeTypeUid) continue;
        store_ = store;
        break;
    }
    for (std::size_t slot = 0; slot < clerkDatas_.size(); ++slot) {
        const int uid = savedLinks_.clerkDatas[slot];
        clerkDatas_[slot] = uid == -1 ? nullptr : player.staff.GetClerkData(uid);
    }
    for (const Ref<Human>& human : humans_) human->DeserializeFinal(*this);
    for (const Ref<Group>& group : groups_) group->DeserializeFinal(*this);
    // Needs the links between people and parties, which the two loops above restore. It comes
    // before the steps below so that those who are removed do not turn up in the staff list or in
    // a line at a door.
    RemoveStrays(*this);
    for (const Ref<Shelf>& shelf : shelfList_) shelf->DeserializeFinal(*this);
    RefreshClerkList();
    LineUpAtDoors(*this);
    // A stall has other costs at its till, and only the plot tells what the shop is.
    Routes::Update_miniNodeInfo(*this);
}

} // namespace lumistra
