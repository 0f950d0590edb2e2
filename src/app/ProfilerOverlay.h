#pragma once
// Shows the profiler's last second over the game.

namespace lumistra {

class Graphics;

class ProfilerOverlay {
public:
    static void Draw(Graphics& g, int x, int y, int width, int height);
};

} // namespace lumistra
