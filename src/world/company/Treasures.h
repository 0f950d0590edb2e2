#pragma once
// What lies in the boxes that a trip brings home, and how strong each box is.

#include "world/tables/Names.h"

#include <string>
#include <vector>

namespace lumistra {

struct Treasure {
    enum Kind { SHELF, ITEM, MONEY, EXPERIENCE };

    Kind kind;
    int value; // of its table's row, or the amount
    int rank;
    int weight = 1; // in the draw

    std::string Name() const; // none: the amount says it
    void Take() const;        // experience is for each of the party
};

struct TreasureBox {
    bool isGreen; // holds more than a bag does
    int strength; // that opening it takes; 0: it opens by itself
    std::vector<Treasure> contents;
    bool isOpen = false;

    int CoinsToOpen() const { return strength / 1500 + 2; } // for a party that is too tired
};

// Of all boxes that the party has found. One of the weakest is free; all others hold experience, too.
std::vector<TreasureBox> FillTreasureBoxes(const Store& park);
void FinishStage(Store& park); // the boxes are done with, and the next party finds harder ones

} // namespace lumistra
