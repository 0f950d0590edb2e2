#pragma once
// Hindi fonts of an older kind have their glyphs at places of their own, in the order in which they are written. This turns
// Unicode texts into the codes of such a font. No font of the program is one.

#include <string>
#include <string_view>

namespace lumistra::text {

std::string UnicodeToChanakya(std::string_view text);

} // namespace lumistra::text
