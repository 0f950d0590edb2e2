#pragma once

namespace lumistra {

// A side of the screen.
enum class Alignment { None, Left, Top, Right, Bottom };

} // namespace lumistra
