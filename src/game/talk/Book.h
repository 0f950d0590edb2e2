#pragma once
// Long texts that are read when somebody wants them: the talks and the manual.

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// The entries of a file that lies beside the tables; none where it cannot be read.
std::vector<std::string> ReadBook(std::string_view file);

// What is said often has several wordings, with an empty page between them: another one each time that the talk is held.
std::vector<std::string> NextWording(int talk, const std::vector<std::string>& pages);

} // namespace lumistra
