#pragma once
// Remembers what was drawn while it was open, so that it can be taken out of a layer that is kept from picture to picture.

#include "core/Ref.h"
#include "graphics/backend/MeshBuilder.h"

#include <vector>

namespace lumistra {

class MeshRecord {
public:
    void Add(MeshBuilder::Group& group, int index, int length); // in indices, six for each quad
    // Takes its drawing out when the layer's alteration ends. False: there is nothing left to take out.
    bool Delete();
    void Dispose() { ranges_.clear(); } // the drawing stays
    void Combine(const MeshRecord& record);
    static Ref<MeshRecord> Combine(const Ref<MeshRecord>& record1, const Ref<MeshRecord>& record2);

private:
    std::vector<Ref<MeshBuilder::Range>> ranges_;
};

} // namespace lumistra
