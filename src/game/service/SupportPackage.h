#pragma once
// Saves on their way to the support and back: "save", a version, the kind of program, what is in it, and the records.

#include "core/Array.h"

#include <map>

namespace lumistra {

class SupportPackage {
public:
    static constexpr int ALL = -1, AUTO = 10; // the content: all, or a game, 0 and 1 saved by hand, 10 and 11 automatically
    static bool IsAuto(int content) { return content >= AUTO; }
    static int SlotOf(int content) { return content % AUTO; } // 0 or 1
    static int RecordOf(int content);

    static Bytes Make(int content); // fails for a damaged game; among all of them it is empty

    // What the support sends. A single game comes to the first place for games saved by hand.
    bool isAll = false;                            // with the system save
    std::map<int, Bytes> records;                  // by their number
    static SupportPackage Read(const Bytes& data); // or a game alone; fails for another kind of program, or when incomplete
};

} // namespace lumistra
