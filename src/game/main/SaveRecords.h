#pragma once
// The system save and all games as plain records, as they travel: to the support and back, and to another device.

#include "core/Array.h"

#include <map>
#include <vector>

namespace lumistra {

class SaveRecords {
public:
    static std::vector<Bytes> Read(); // by their number; empty where nothing was saved

    // Stores records by their number, all or none. Each is read as a save first, and fails where it is none. A system save among
    // them replaces the present settings; the program should then begin anew.
    static void Install(const std::map<int, Bytes>& records);
};

} // namespace lumistra
