#pragma once
// Feeds a reader of stored or received data with damaged copies of a valid sample: cut at every length, and changed at
// random places. Each must end in a value or an exception, soon and without more memory than the data can ask for.

#include "core/Array.h"

#include <functional>
#include <string>

namespace lumistra::test {

struct Reader {
    std::string name;
    Bytes sample;
    std::function<void(const Bytes&)> read;
};

void ExpectBearsDamage(const Reader& reader);

} // namespace lumistra::test
