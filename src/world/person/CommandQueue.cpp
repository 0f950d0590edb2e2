/*
 * Adds a command behind all others, or at the insert position, which then moves on by one.
 */
#include "world/person/CommandQueue.h"

#include "core/Errors.h"

namespace lumistra {

void CommandQueue::Put(const Command& command) {
    if (insertIndex_ == -1) {
        list_.push_back(command);
    } else {
        CheckIndex(insertIndex_, std::ssize(list_) + 1);
        list_.insert(list_.begin() + insertIndex_++, command);
    }
}

} // namespace lumistra
