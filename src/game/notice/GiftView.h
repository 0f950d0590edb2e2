#pragma once
// What a gift is called and how it looks.

#include "world/company/Gift.h"

#include <string>
#include <vector>

namespace lumistra {

class Graphics;

struct GiftView : Gift {
    std::string Name() const;
    std::vector<std::string> Lines() const; // that the player got it
    void Draw(Graphics& g, int centerX, int floorY, int frame) const;

private:
    void DrawIcon(Graphics& g, int centerX, int floorY) const;
};

} // namespace lumistra
