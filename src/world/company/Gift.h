#pragma once
// Something that the player gets: money, an item, a new kind of guest, a member of staff. Windows tell about it, whoever gave it.

namespace lumistra {

struct Gift {
    enum Kind { MONEY, HEARTS, COINS, STAFF, ITEM, GOODS, TENANT, SHOP_FORM, GUEST, SHELF };

    Kind kind = MONEY;
    int id = 0; // of its table's row, the uid of one of the staff, or the amount
    int count = 1;

    void Grant() const; // hands it over; staff and shelves the player has already when the window opens
};

} // namespace lumistra
