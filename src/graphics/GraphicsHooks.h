#pragma once
// What drawing needs of the application and the canvas above it. Each is set once, at start; the defaults serve tests.

namespace lumistra {

struct GraphicsHooks {
    int (*totalFrames)() = [] { return 0; };            // since the start of the program
    bool (*commonFramesUpdate)() = [] { return true; }; // sprite and text animations go on
    float (*scaleRatio)() = [] { return 100.0f; };      // of the screen, in percent
    bool (*isMainWindow)() = [] { return true; };       // the top form is a main window
    int (*backgroundColor)() = [] { return -1; };       // of the canvas, packed
    int (*canvasWidth)() = [] { return 0; };            // the part of the screen that is used
    int (*canvasHeight)() = [] { return 0; };
};
inline constinit GraphicsHooks graphicsHooks;

} // namespace lumistra
