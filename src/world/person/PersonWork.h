#pragma once
// What a person works on, how far it has come, and whom or what it concerns.

#include "core/Ref.h"
#include "world/person/HumanTypes.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

namespace lumistra {

struct PersonWork {
    int taskState = HumanTypes::TASKSTATE_NONE;
    int id = 0; // HumanTypes::WORKID_...
    int phase = 0, phaseCount = 0;
    Weak<Shelf> shelf;
    Weak<Human> human;
    Weak<Item> item;
    Ref<CookEntry> dish; // which its kitchen may hold, too
    HalfTile place;

    void ChangeTaskState(int state) {
        taskState = state;
        if (state == HumanTypes::TASKSTATE_NONE) {
            shelf = nullptr;
            human = nullptr;
        }
    }
    void ChangePhase(int next) { phase = next, phaseCount = 0; }
};

} // namespace lumistra
