/*
 * Shows queued notices one at a time. Add appends to the queue, and Draw works on the front one:
 * it starts its clock, draws it with the opacity for its age and removes it when its time is over.
 * One lock guards the queue in all of them.
 */
#include "engine/NoticeBoard.h"

#include "engine/Clock.h"
#include "engine/OverlayStyle.h"
#include "engine/Screen.h"

#include <algorithm>

namespace lumistra::engine {

namespace {

constexpr float FADE = 0.2f; // seconds

ColorF Faded(const ColorF& color, float part) {
    return {color.r, color.g, color.b, color.a * part};
}

void DrawNotice(std::string_view text, float visiblePart) {
    const float screenWidth = static_cast<float>(Screen::Width()), screenHeight = static_cast<float>(Screen::Height());
    const float scale = overlay::Scale(), pitch = overlay::TEXT_LINE * scale, margin = pitch / 2;
    const TextStyle style = overlay::StyleOf(overlay::TEXT_SIZE * scale, Faded(overlay::WHITE, visiblePart));
    const auto lines = Gui::Lines(text, overlay::TEXT_WIDTH * scale, style);
    // With a pitch of 20 the margin is 10, and two lines make a box 50 high.
    const float width = overlay::Width(lines, style), height = pitch * static_cast<float>(lines.size()) + margin;
    const float x = overlay::Centered(0, screenWidth, width);
    // The box ends three margins above the lower edge; one too tall for that starts at the top of
    // the screen.
    float y = std::max(0.0f, screenHeight - height - 3 * margin);

    Gui::BeginTopGroup();
    Gui::Fill({x - margin, y, width + 2 * margin, height}, Faded(overlay::INK, 0.9f * visiblePart));
    y += overlay::Centered(0, margin + pitch, static_cast<float>(style.size));
    for (const std::string_view line : lines) {
        Gui::Label(x, y, line, style);
        y += pitch;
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
    // The time runs from the first drawing, so waiting in the queue takes nothing from a notice.
    if (notice.startNanos == 0) notice.startNanos = now;
    const float age = Clock::ToSeconds(now - notice.startNanos);
    // The call that removes a notice draws nothing; the next notice starts with the next call.
    if (age >= notice.seconds) {
        notices_.pop_front();
        return;
    }
    // Fades in and out: of 2 seconds, an age of 0.1 gives 0.5, an age of 1 gives 1 and an age of
    // 1.9 gives 0.5 again. A notice shorter than two fades does not become fully visible.
    DrawNotice(notice.text, std::min({1.0f, age / FADE, (notice.seconds - age) / FADE}));
}

} // namespace lumistra::engine
