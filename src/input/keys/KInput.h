#pragma once

namespace lumistra {

// Polls keyboard and wheel once a frame. Not built yet.
class KInput {
public:
    static void Update() {}
};

} // namespace lumistra
