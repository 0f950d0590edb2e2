#include "engine/NoticeBoard.h"

#include "engine/Clock.h"
#include "engine/Gui.h"
#include "engine/Screen.h"

#include <algorithm>
#include <cmath>

namespace lumistra::engine {

namespace {

constexpr float FADE = 0.2f; // seconds
constexpr ColorF PAPER{0.1f, 0.1f, 0.12f, 0.9f}, INK{1, 1, 1, 1};

ColorF Faded(const ColorF& color, float part) {
    return {color.r, color.g, color.b, color.a * part};
}

void DrawNotice(std::string_view text, float visiblePart) {
    const float screenWidth = static_cast<float>(Screen::Width()), screenHeight = static_cast<float>(Screen::Height());
    const float scale = std::max(1.0f, std::floor(std::min(screenWidth, screenHeight) / 240));
    const TextStyle style{FontFace::Find("Fonts/default-en"), ToInt(12 * scale), FontStyle::Normal, Faded(INK, visiblePart)};
    const auto lines = Gui::Lines(text, 200 * scale, style);
    float width = 0;
    for (const std::string_view line : lines) width = std::max(width, Gui::TextWidth(line, style));

    const float pitch = 16 * scale, margin = 8 * scale, height = pitch * static_cast<float>(lines.size()) + margin;
    const float x = std::floor((screenWidth - width) / 2), y = std::max(0.0f, screenHeight - height - 3 * margin);
    Gui::BeginTopGroup();
    Gui::Fill({x - margin, y, width + 2 * margin, height}, Faded(PAPER, visiblePart));
    for (std::size_t i = 0; i < lines.size(); ++i) {
        Gui::Label(x, y + margin / 2 + 2 * scale + static_cast<float>(i) * pitch, lines[i], style);
    }
    Gui::EndGroup();
}

} // namespace

void NoticeBoard::Add(std::string_view text, float seconds) {
    const std::lock_guard guard(lock_);
    notices_.push_back({std::string(text), seconds});
}

bool NoticeBoard::IsEmpty() const {
    const std::lock_guard guard(lock_);
    return notices_.empty();
}

void NoticeBoard::Draw() {
    const std::lock_guard guard(lock_);
    if (notices_.empty()) return;
    Notice& notice = notices_.front();
    const long long now = Clock::SteadyNanos();
    if (notice.startNanos == 0) notice.startNanos = now;
    const float age = static_cast<float>(now - notice.startNanos) / 1e9f;
    if (age >= notice.seconds) {
        notices_.pop_front();
        return;
    }
    DrawNotice(notice.text, std::min({1.0f, age / FADE, (notice.seconds - age) / FADE}));
}

} // namespace lumistra::engine
