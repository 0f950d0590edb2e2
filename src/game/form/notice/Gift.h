#pragma once
// Something that the player gets: how it is called, how it looks, and the getting itself.

#include "game/data/Names.h"

#include <string>
#include <vector>

namespace lumistra {

struct Gift {
    enum Kind { MONEY, HEARTS, COINS, STAFF, ITEM, GOODS, TENANT, SHOP_FORM, GUEST = 9, SHELF };

    Kind kind = MONEY;
    int id = 0; // of its table's row, the uid of one of the staff, or the amount
    int count = 1;

    std::string Name() const;
    std::vector<std::string> Lines() const; // that the player got it
    void Draw(Graphics& g, int centerX, int floorY, int frame) const;
    void Grant() const; // staff and shelves have been granted already

private:
    void DrawIcon(Graphics& g, int centerX, int floorY) const;
};

} // namespace lumistra
