#pragma once
// What a drawing context remembers for its texts.

#include "engine/Gui.h"
#include "graphics/context/Rectangle.h"
#include "graphics/fonts/Font.h"

#include <string>
#include <vector>

namespace lumistra {

// A text that waits until the pictures under it are drawn.
struct GLText {
    std::string Text;
    engine::TextStyle Style;
    float X = 0, Y = 0; // from the corner of the clip
    Rectangle Clip;
};

struct TextState {
    Font font_;
    std::vector<Font> fontStack_;
    std::vector<bool> useFontTextureStack_;
    bool isFontTextureBold_ = false; // these images have an outline
    std::vector<GLText> glTextList_; // the first glTextCount_ of them
    int glTextCount_ = 0;
};

} // namespace lumistra
