#pragma once
// The numbers of the windows that few others open, as FurtherScreens::TYPE_REVIEW.

namespace lumistra {

struct FurtherScreens {
#define SCREEN(number, name, ...) static constexpr int TYPE_##name = number;
#include "game/frame/FurtherScreens.def"
#undef SCREEN
};

} // namespace lumistra
