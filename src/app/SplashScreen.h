#pragma once

#include <memory>

namespace lumistra {

// The splash of the edition for a desktop store, which this program is not. Not built yet.
class SplashScreen {
public:
    static std::unique_ptr<SplashScreen> Start() { return nullptr; }
    void Draw() {}
    bool IsDisposed() const { return true; }
};

} // namespace lumistra
