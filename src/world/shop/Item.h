#pragma once
// Something that lies on the floor of a shop until staff pick it up: a treasure, a heart or trash.

#include "base/Vector3D.h"
#include "core/Ref.h"
#include "world/save/SavedFields.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

namespace lumistra {

class Item : public Object, public SavedRecord<Item> {
public:
    enum { TYPE_ITEM, TYPE_HEART, TYPE_TRASH };
    enum { STATE_APPEAR, STATE_GROUND, STATE_GET, STATE_DELETE };

    Item() = default;
    explicit Item(const Map& map) { Init(map); }

    int uid_ = 0;
    int type_ = TYPE_ITEM;
    Vector3D pos_;
    float vx_ = 0, vz_ = 0, vy_ = 0, ay_ = 0; // for each step
    int state_ = STATE_APPEAR, stateCnt_ = 0;
    HalfTile address2_; // where it was dropped
    // What picking it up yields, MonthReport::MAINGETITEMTYPE_... Whoever drops it says so.
    int dropItemType_ = 0, dropItemValue_ = 0;

    void Init(const Map& map);
    static int GetUniqueId(const Map& map);
    // Throws something from a person, or from a shelf toward the person. None when enough of it lies around already.
    static Ref<Item> RegistItemObj(int type, Map& map, const Human& human, const Shelf* shelf = nullptr);
    static void DropTreasure(const Human& finder, const Shelf* shelf = nullptr); // one that suits the person
    void ChangeState(int state) { state_ = state, stateCnt_ = 0; }
    bool Update(Map& map); // true: take it off the map
    // A treasure that suits the person; an unknown category gives the first row.
    static const ItemData& GetDropItemDataCategory(int dropItemCategory, const Human& human);

    static void SavedFields(auto& io, auto& self) {
        io.Int(self.uid_), io.Short(self.type_);
        io.Object(self.pos_);
        io.Float(self.vx_), io.Float(self.vz_), io.Float(self.vy_), io.Float(self.ay_);
        io.Short(self.state_), io.Int(self.stateCnt_);
        io.Places(self.address2_);
        io.Short(self.dropItemType_), io.Int(self.dropItemValue_);
    }
};

} // namespace lumistra
