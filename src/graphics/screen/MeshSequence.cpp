#include "graphics/screen/MeshSequence.h"

#include <algorithm>
#include <limits>

namespace lumistra {

void MeshSequence::Add(MeshManager& meshMan, const engine::Matrix4& matrix) {
    if (!meshMan.GetLayerMeshes().empty()) sources_.push_back({&meshMan, matrix});
}

// The one whose next mesh has the lowest queue; the first one of equals.
Ptr<MeshSequence::Source> MeshSequence::NextSource() {
    Ptr<Source> first;
    for (Source& source : sources_) {
        if (source.HasNext() && (!first || source.Next().queue < first->Next().queue)) first = &source;
    }
    return first;
}

int MeshSequence::FirstDepthLayer() const {
    int first = std::numeric_limits<int>::max();
    for (const Source& source : sources_) first = std::min(first, source.meshMan->GetLayerMeshes().front().layer->layer);
    return first;
}

} // namespace lumistra
