#include "app/Vuvevuvu.h"

namespace lumistra::R::Library {

void Vuvevuvu::Load() {}

} // namespace lumistra::R::Library
