#pragma once
// Hindi fonts of an older kind have their glyphs at places of their own, in the order in which they are written. This turns
// Unicode texts into the codes of such a font. No font of the program is one.

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::text {

std::string UnicodeToChanakya(std::string_view text);

struct HindiPair {
    std::u16string_view from, to;
};
// Letters with a dot below as one sign each.
const std::vector<HindiPair>& NuktaLetters();
// Groups of consonants that are written in a way of their own.
const std::vector<HindiPair>& ClustersWithShortI();
const std::vector<HindiPair>& Clusters();
// Everything else.
const std::vector<HindiPair>& Glyphs();
const std::vector<HindiPair>& Corrections();

} // namespace lumistra::text
