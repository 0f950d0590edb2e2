/*
 * Draws the profiler's lines as a table over a darkened rectangle: a head with the mode and the
 * memory, then a row for each line with its name and time. Draw derives the font and the row
 * height from the number of lines, so that the table fits the given height, and the two helpers
 * rely on the font it has pushed.
 */
#include "app/ProfilerOverlay.h"

#include "app/IApplication.h"
#include "base/JavaPlugin.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "services/Profiler.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int LEFT = 10, COLUMN_GAP = 30; // columns count from the edge of the screen, also where the view does not

const char* NameOf(Profiler::Modes mode) {
    switch (mode) {
    case Profiler::Modes::Normal: return "Normal";
    case Profiler::Modes::Unit: return "Unit";
    case Profiler::Modes::Flat: return "Flat";
    }
    return "";
}

void DrawHead(Graphics& g, int right, int top, bool isStopped) {
    g.SetColor(255, 128, 255);
    g.DrawString(std::string(NameOf(Profiler::GetMode())) + (isStopped ? " [stop]" : ""), LEFT, static_cast<float>(top));
    g.SetColor(255, 255, 255);
    const auto kilobytes = [](std::int64_t bytes) { return std::to_string(bytes / 1024); };
    g.DrawString(kilobytes(JavaPlugin::FreeMemory()) + "/" + kilobytes(JavaPlugin::TotalMemory()) + " kb",
                 static_cast<float>(right), static_cast<float>(top), Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
}

// Lines without an indent stand out in the colour of the mode, cyan or yellow. The others, and
// those of the flat mode, are white, or slightly darker while the profiler is stopped.
void SetColorOf(Graphics& g, const Profiler::Line& line, bool isStopped) {
    const bool isTop = line[Profiler::INDENT].empty();
    const int text = isStopped ? 230 : 255;
    if (isTop && Profiler::GetMode() == Profiler::Modes::Normal)
        g.SetColor(0, 255, 255);
    else if (isTop && Profiler::GetMode() == Profiler::Modes::Unit)
        g.SetColor(255, 255, 0);
    else
        g.SetColor(text, text, text);
}

} // namespace

void ProfilerOverlay::Draw(Graphics& g, int x, int y, int width, int height) {
    constexpr int FONT_PARTS = 9, ROW_PARTS = 10; // of a row: the text, and the text with its gap
    // Held until the method ends, because the lines and wasEnabled are read up to the last row.
    const Profiler::Pause pause;
    const std::vector<Profiler::Line>& lines = Profiler::Logs();
    // One more for the head, which also keeps the division below from meeting 0.
    const int rows = static_cast<int>(lines.size()) + 1;
    // As high as fits, at most a pixel of the game.
    const float unit = std::min(static_cast<float>(height) / static_cast<float>(rows * ROW_PARTS),
                                IApplication::instance_->GetScaleRatio(false) / 100);
    // With a height of 240, 11 lines and a ratio of 300, the unit is the smaller of 240 / 120 = 2
    // and 3. That makes a gap of 2 and a font of 18, and 12 rows of 20 fill the height.
    const int gap = ToInt(unit), font = ToInt(unit * FONT_PARTS);

    g.SetColor(0, 0, 0, 128);
    g.FillRect(static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height));
    g.PushFont(font);
    int nameWidth = 0;
    for (const Profiler::Line& line : lines) nameWidth = std::max(nameWidth, g.StringWidth(line[Profiler::LABEL_WITH_CALLS]));
    // The times follow the longest name but must end within the width. With a width of 400 and a
    // time text of 60, names of 200 put them at 230, while names of 350 are capped at 310 and put
    // them at 340.
    const int timeX = std::min(width - g.StringWidth("000.00 ms") - COLUMN_GAP, nameWidth) + COLUMN_GAP;
    DrawHead(g, x + width, y + 1, !pause.wasEnabled);
    int rowY = y + 1;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        rowY += gap + font;
        if (i % 2 == 0) {
            g.SetColor(0, 0, 0, 64);
            // The halves are rounded down alike above and below: a gap of 3 gives 1 on both sides.
            g.FillRect(static_cast<float>(x), static_cast<float>(rowY - gap / 2), static_cast<float>(width),
                       static_cast<float>(font + gap / 2 * 2));
        }
        // The stripe has changed the colour, so it is set anew before the text.
        SetColorOf(g, lines[i], !pause.wasEnabled);
        g.DrawString(lines[i][Profiler::LABEL_WITH_CALLS], LEFT, static_cast<float>(rowY));
        g.DrawString(lines[i][Profiler::TIME_WITH_UNIT], static_cast<float>(timeX), static_cast<float>(rowY));
    }
    g.PopFont();
}

} // namespace lumistra
