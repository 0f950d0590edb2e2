#pragma once
// Texts without the tags of the text layout, as they are measured and searched.

#include <string>
#include <string_view>

namespace lumistra::text {

// Tags of colour, size, style, blinking, position, pictures, boldness and line breaks vanish; buttons and page breaks stay.
std::string RemoveTags(std::string_view text);
std::string RemovePositionTags(std::string_view text);
std::string RemoveColorTags(std::string_view text);

} // namespace lumistra::text
