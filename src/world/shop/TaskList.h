#pragma once
// The jobs that wait in a shop at one moment. The planners list them anew each time, leave out what is being done, and give the
// rest, most urgent first, to whoever is placed best.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <vector>

namespace lumistra {

// A job and what it is done to: one of the targets, or none.
struct WorkTask {
    int id = 0; // Human::WORKID_TASK_...
    int priority = 0;
    Ref<Shelf> shelf = nullptr;
    Ref<Human> human = nullptr;
    Ref<Item> item = nullptr;
    HalfTile door = {-1, -1};
};

using TaskList = std::vector<WorkTask>;

// Frees a person from whatever it was at for a job that it gets now.
void PrepareForTask(Human& human, const Map& map, int workId);

} // namespace lumistra
