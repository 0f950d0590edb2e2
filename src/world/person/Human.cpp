// How a person comes into being, who it is, and what its looks follow from.

#include "world/person/Human.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

// Each person keeps to one side of the shelves that have two.
Human::Human() : isUseOtherSide_(RuleMath::Random(2) == 0) {}

void Human::Init() {
    *this = Human();
}

void Human::Init(int objType, int objIndex, int charaDataId, const Ref<Map>& map) {
    Init();
    if (objType == GuestData::CHARATYPE_CLERK) cookBring_.emplace();
    uid_ = objIndex;
    charaType_ = objType;
    charaDataId_ = charaDataId;
    map_ = map;
    flag_ |= FLG_ANIME;
}

int Human::GetHumanUniqueId() {
    std::vector<int> taken;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Ref<Human>& human : map->humans_) taken.push_back(human->uid_);
    return NextUid(std::move(taken));
}

// Staff whose record is missing, in a damaged game, count as the first kind of guests.
const Ref<GuestData>& Human::ShareGuestData() const {
    if (charaDataId_ == -1 && clerkData_) return clerkData_;
    return AppData::GetInstance().tables.guestData_[std::max(charaDataId_, 0)];
}

Ptr<StoreFormData> Human::GetStoreFormData() const {
    const Map* map = map_.Get();
    return map && map->store_ ? &map->store_->GetStoreFormData() : nullptr;
}

bool Human::IsGuest() const {
    return charaType_ == GuestData::CHARATYPE_GUEST;
}
bool Human::IsClerk() const {
    return charaType_ == GuestData::CHARATYPE_CLERK;
}
bool Human::IsPasser() const {
    return charaType_ == GuestData::CHARATYPE_PASSER;
}
bool Human::IsLeader() const {
    return group_ && group_->IsLeader(*this);
}

void Human::SetHaveObj(int haveObjId) {
    if (!IsPasser()) haveObj_ = haveObjId;
}

} // namespace lumistra
