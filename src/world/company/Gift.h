#pragma once
// Something that the player gets: money, an item, a new kind of guest, a member of staff. Windows tell about it, whoever gave it;
// of those that still have to be handed over Grant does that.

namespace lumistra {

struct Gift {
    enum Kind { MONEY, HEARTS, COINS, STAFF, ITEM, GOODS, TENANT, SHOP_FORM, GUEST = 9, SHELF };

    Kind kind = MONEY;
    int id = 0; // of its table's row, the uid of one of the staff, or the amount
    int count = 1;

    void Grant() const; // staff and shelves have been granted already
};

} // namespace lumistra
