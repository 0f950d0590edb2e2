/*
 * Shares each recorded range with the group that holds its indices, so that Delete only has to
 * mark the ranges for the group to see it.
 */
#include "graphics/backend/MeshRecord.h"

namespace lumistra {

void MeshRecord::Add(MeshBuilder::Group& group, int index, int length) {
    CheckRange(index, length, group.GetIndexCount());
    ranges_.push_back(New<MeshBuilder::Range>(index, length));
    group.ranges.push_back(ranges_.back());
}

bool MeshRecord::Delete() {
    bool hasDeleted = false;
    for (const Ref<MeshBuilder::Range>& range : ranges_) {
        // Combined records share ranges, so another one may have marked these already.
        hasDeleted = hasDeleted || !range->isDeleted;
        range->isDeleted = true;
    }
    ranges_.clear();
    return hasDeleted;
}

void MeshRecord::Combine(const MeshRecord& record) {
    // A vector must not insert a range of its own elements.
    if (&record == this) return;
    ranges_.insert(ranges_.end(), record.ranges_.begin(), record.ranges_.end());
}

Ref<MeshRecord> MeshRecord::Combine(const Ref<MeshRecord>& record1, const Ref<MeshRecord>& record2) {
    if (!record1) return record2;
    if (record2) record1->Combine(*record2);
    return record1;
}

} // namespace lumistra
