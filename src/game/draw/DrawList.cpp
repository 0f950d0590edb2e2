#include "game/draw/DrawList.h"

#include "core/Lasting.h"

#include <algorithm>

namespace lumistra {

// Never destroyed: whatever still runs at the end of the program may ask for it.
DrawList& DrawList::GetInstance() {
    return Only<DrawList>();
}

// Sorting places instead of records moves little memory, and makes a stable order without any room of its own.
void DrawList::Zsort() {
    order_.clear();
    for (const DrawObject& object : drawObjects_) order_.push_back({object.depth, static_cast<int>(order_.size())});
    std::sort(order_.begin(), order_.end());
    sorted_.clear();
    for (const auto& [depth, index] : order_) sorted_.push_back(drawObjects_[index]);
    drawObjects_.swap(sorted_);
}

} // namespace lumistra
