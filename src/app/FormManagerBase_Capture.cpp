// Pictures of a surface in several sizes. Not built yet: none is taken.

#include "app/FormManagerBase.h"

namespace lumistra {

void FormManagerBase::Capture(Ptr<SurfaceBase>, const std::optional<std::vector<std::string>>&, OnCaptureCompleted, bool, bool) {}

} // namespace lumistra
