/*
 * Keeps a short list of named sums under one lock. Count adds to them; a sender takes a copy with
 * GetPending and, once it has been delivered, hands the same copy to Remove. Write and Read store
 * and restore the list as a record.
 */
#include "online/AccessCounters.h"

#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

void AccessCounters::Count(std::string_view name, int up) {
    constexpr std::size_t MOST = 127; // the record has one byte for their number
    const std::lock_guard guard(lock_);
    auto count = std::ranges::find(counts_, name, &AccessCount::name_);
    if (count == counts_.end()) {
        // With 127 names a new one is dropped, while the known ones go on counting.
        if (counts_.size() == MOST) return;
        count = counts_.insert(count, {std::string(name)});
    }
    count->value_ += up;
}

std::vector<AccessCounters::AccessCount> AccessCounters::GetPending() const {
    const std::lock_guard guard(lock_);
    return counts_;
}

void AccessCounters::Remove(const std::vector<AccessCount>& sent) {
    const std::lock_guard guard(lock_);
    for (const AccessCount& taken : sent) {
        const auto count = std::ranges::find(counts_, taken.name_, &AccessCount::name_);
        if (count == counts_.end()) continue;
        // Subtracts what was sent instead of erasing the entry: with 5 sent and 2 counted since, 7
        // - 5 leaves 2 for the next time. An entry that reaches 0 goes and makes room for another
        // name.
        count->value_ -= taken.value_;
        if (count->value_ == 0) counts_.erase(count);
    }
}

void AccessCounters::Clear() {
    const std::lock_guard guard(lock_);
    counts_.clear();
}

void AccessCounters::Write(OutputStream& stream) const {
    // Held over the whole record, so that the number written first matches the entries that
    // follow.
    const std::lock_guard guard(lock_);
    StreamUtil::WriteByte(stream, static_cast<int>(counts_.size()));
    for (const AccessCount& count : counts_) StreamUtil::WriteFields(stream, count.name_, count.value_);
}

void AccessCounters::Read(InputStream& stream) {
    const std::lock_guard guard(lock_);
    // What is read replaces the present counts and is not added to them.
    counts_.clear();
    for (int left = StreamUtil::ReadByte(stream); left > 0; --left) {
        std::string name = StreamUtil::ReadText(stream);
        counts_.push_back({std::move(name), StreamUtil::ReadLong(stream)});
    }
}

} // namespace lumistra
