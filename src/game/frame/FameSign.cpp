#include "game/frame/FameSign.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"

namespace lumistra {

// Its picture says FAME. That is a word of the rules, so Japanese players read theirs.
void DrawFameSign(Graphics& g, int x, int y) {
    constexpr int PLATE = Rgb(0xCB4054), FONT_SIZE = 10;
    WindowDrawing::DrawComImage(g, content::RESCOM_IMG_EF_REPUTATIONUP, x, y, Rect(0, 0, 23, 19));
    if (!TextDrawing::Jp()) return;
    g.FillRect(x + 1, y + 5, 21, 9, PLATE);
    WindowTools::DrawString_colorAndFontSize(g, "評判", x + 12, y + 4, WindowTools::SC_WINDOW_WHITE, FONT_SIZE,
                                             WindowTools::CENTERED);
}

} // namespace lumistra
