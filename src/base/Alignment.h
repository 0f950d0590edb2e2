#pragma once
// A side of the screen.

namespace lumistra {

enum class Alignment { None, Left, Top, Right, Bottom };

} // namespace lumistra
