#pragma once
// Sign-in and services of a games console, at the points of the program's life where they belong. This build has none.

#include "base/Point.h"

#include <string>

namespace lumistra {

class Graphics;

class XboxManager {
public:
    static void Create() {}
    static void Initialize() { initialized_ = true; }
    static void Update() {}
    static void Finish();

    static void DrawGamerTag(Graphics&) {}
    static void DrawGamerTag(Graphics&, const Point& /*offset*/) {}
    // The start failed: blocks its worker until the player wants another try.
    static void ShowErrorDialog(const std::string& title, int code);

private:
    inline static bool initialized_ = false, stopExecution_ = false; // for the services, which would read them
};

} // namespace lumistra
