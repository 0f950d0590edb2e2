#pragma once
// Long texts that are read when somebody wants them: the talks and the manual.

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// The entries of a file that lies beside the tables; none where it cannot be read.
std::vector<std::string> ReadBook(std::string_view file);

} // namespace lumistra
