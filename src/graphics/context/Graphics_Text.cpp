// Texts, and the fonts in which they are drawn.

#include "graphics/context/Graphics.h"
#include "graphics/context/TextState.h"

namespace lumistra {

void Graphics::InitText() {}

void Graphics::ResetText() {}

int Graphics::FontCount() const {
    return 0;
}

void Graphics::PopFont() {}

} // namespace lumistra
