// How the dialog box looks.

#include "engine/DialogBox.h"
#include "engine/OverlayStyle.h"
#include "engine/Screen.h"

#include <algorithm>
#include <cmath>

namespace lumistra::engine {

namespace {

using overlay::Centered, overlay::GRAY, overlay::INK, overlay::PAPER, overlay::StyleOf, overlay::WHITE;
using overlay::TEXT_LINE, overlay::TEXT_SIZE, overlay::TEXT_WIDTH;

constexpr float MESSAGE_BOX_W = 244, MESSAGE_BOX_H = 160, BOX_W = 240, BOX_H = 127; // the last two: with a line to write
constexpr float LABEL_H = 45, RULE_H = 1, FIELD_H = 28, GAP = 8;
constexpr float BUTTON_W = 80, BUTTON_MAX_W = 120, BUTTON_H = 32;
constexpr int TITLE_LEAST_SIZE = 12, TITLE_SIZES[] = {20, 15, TITLE_LEAST_SIZE};
constexpr int BUTTON_SIZE = 20, BUTTON_LEAST_SIZE = 12;
constexpr float TITLE_LINE = 1.2f; // the distance of lines, in sizes

constexpr ColorF DIM{0, 0, 0, 0.5f}, BUTTON_COLOR{0.22f, 0.22f, 0.26f, 1}, BUTTON_POINTED{0.3f, 0.3f, 0.35f, 1};

void DrawCentered(std::string_view text, const BoxF& place, const TextStyle& style) {
    Gui::Label(Centered(place.x, place.width, Gui::TextWidth(text, style)),
               Centered(place.y, place.height, static_cast<float>(style.size)), text, style);
}

} // namespace

// In a row only if the widest label still fits its button in the smallest size.
float DialogBox::FitButtons() {
    float label = 0;
    for (const std::string& text : buttons_) label = std::max(label, Gui::TextWidth(text, StyleOf(BUTTON_SIZE * scale_, GRAY)));
    const float count = static_cast<float>(buttons_.size()), gap = GAP * scale_;
    const float wanted = std::clamp(label + 2 * gap, BUTTON_W * scale_, BUTTON_MAX_W * scale_);
    const float width = std::min(wanted, std::floor((box_.width - gap) / count - gap));
    isStacked_ = label * BUTTON_LEAST_SIZE / BUTTON_SIZE + gap > width;
    return isStacked_ ? TEXT_WIDTH * scale_ : width;
}

// The title, the line and the message lie from the box's upper edge downwards, the buttons along its lower edge.
void DialogBox::Layout() {
    scale_ = overlay::Scale();
    box_.width = (line_ ? BOX_W : MESSAGE_BOX_W) * scale_;
    messageLines_.clear();
    if (!message_.empty()) messageLines_ = Gui::Lines(message_, TEXT_WIDTH * scale_, StyleOf(TEXT_SIZE * scale_, WHITE));

    const float gap = GAP * scale_, head = (LABEL_H + RULE_H) * scale_, fieldHeight = line_ ? FIELD_H * scale_ : 0;
    const float buttonWidth = FitButtons(); // first, as it decides whether the buttons are stacked
    const float buttonsHeight = ButtonsHeight();
    PlaceBox(head + fieldHeight + TextHeight() + buttonsHeight + 3 * gap);

    const float textX = Centered(box_.x, box_.width, TEXT_WIDTH * scale_), buttonsY = box_.Bottom() - gap - buttonsHeight;
    linePlace_ = {textX, box_.y + head + gap, TEXT_WIDTH * scale_, fieldHeight};
    messagePlace_ = {textX, linePlace_.Bottom(), TEXT_WIDTH * scale_, buttonsY - gap - linePlace_.Bottom()};
    Scroll(0); // back into the range that the message has now
    PlaceButtons(buttonsY, buttonWidth);
}

float DialogBox::ButtonsHeight() const {
    const float height = BUTTON_H * scale_, gap = GAP * scale_;
    return isStacked_ ? static_cast<float>(buttons_.size()) * (height + gap) - gap : height;
}

// In the middle of the screen, as high as is wanted where there is room for that.
void DialogBox::PlaceBox(float wantedHeight) {
    const float screenWidth = static_cast<float>(Screen::Width()), screenHeight = static_cast<float>(Screen::Height());
    const float leastHeight = (line_ ? BOX_H : MESSAGE_BOX_H) * scale_;
    box_.height = std::min(std::max(wantedHeight, leastHeight), screenHeight - 2 * GAP * scale_);
    box_.x = Centered(0, screenWidth, box_.width);
    box_.y = Centered(0, screenHeight, box_.height);
}

// One below the other, or in a row.
void DialogBox::PlaceButtons(float y, float width) {
    const float height = BUTTON_H * scale_, gap = GAP * scale_, count = static_cast<float>(buttons_.size());
    const float x = Centered(box_.x, box_.width, isStacked_ ? width : count * (width + gap) - gap);
    buttonPlaces_.clear();
    for (float i = 0; i < count; ++i) {
        buttonPlaces_.push_back(isStacked_ ? BoxF{x, y + i * (height + gap), width, height}
                                           : BoxF{x + i * (width + gap), y, width, height});
    }
}

float DialogBox::TextHeight() const {
    return static_cast<float>(messageLines_.size()) * TEXT_LINE * scale_;
}

void DialogBox::Scroll(float distance) {
    scroll_ = std::clamp(scroll_ + distance, 0.0f, std::max(0.0f, TextHeight() - messagePlace_.height));
}

void DialogBox::Draw() {
    Layout();
    Gui::BeginTopGroup();
    Gui::Fill({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, DIM);
    Gui::Fill({box_.x - scale_, box_.y - scale_, box_.width + 2 * scale_, box_.height + 2 * scale_}, WHITE);
    Gui::Fill(box_, INK);
    DrawTitle();
    DrawMessage();
    if (line_) line_->Draw(linePlace_, focus_ == NONE);
    for (std::size_t i = 0; i < buttons_.size(); ++i) DrawButton(static_cast<int>(i));
    Gui::EndGroup();
}

// As large as it fits, in several lines if need be.
void DialogBox::DrawTitle() const {
    const BoxF place{box_.x + GAP * scale_, box_.y, box_.width - 2 * GAP * scale_, LABEL_H * scale_};
    for (const int size : TITLE_SIZES) {
        const TextStyle style = StyleOf(static_cast<float>(size) * scale_, WHITE);
        const auto lines = Gui::Lines(title_, place.width, style);
        const float pitch = std::floor(static_cast<float>(style.size) * TITLE_LINE);
        const float height = pitch * static_cast<float>(lines.size());
        if (height > place.height && size != TITLE_LEAST_SIZE) continue;
        float y = Centered(place.y, place.height, height);
        for (const std::string_view line : lines) {
            DrawCentered(line, {place.x, y, place.width, pitch}, style);
            y += pitch;
        }
        break;
    }
    if (!line_) Gui::Fill({box_.x, box_.y + LABEL_H * scale_, box_.width, RULE_H * scale_}, WHITE);
}

// In the middle of its place; a message that is too long for it scrolls, with a bar beside it that shows where it is.
void DialogBox::DrawMessage() const {
    const TextStyle style = StyleOf(TEXT_SIZE * scale_, line_ ? GRAY : WHITE);
    const float room = messagePlace_.height, hidden = TextHeight() - room;
    const float x = Centered(0, messagePlace_.width, overlay::Width(messageLines_, style));
    const float top = hidden < 0 ? Centered(0, room, TextHeight()) : -scroll_;
    float y = std::floor((TEXT_LINE - TEXT_SIZE) / 2 * scale_) + top;
    Gui::BeginGroup(messagePlace_);
    for (const std::string_view line : messageLines_) {
        Gui::Label(x, std::floor(y), line, style);
        y += TEXT_LINE * scale_;
    }
    Gui::EndGroup();
    if (hidden <= 0) return;
    const float barHeight = room * room / TextHeight(), barY = (room - barHeight) * scroll_ / hidden;
    Gui::Fill({messagePlace_.Right() + GAP * scale_, messagePlace_.y + barY, 2 * scale_, barHeight}, GRAY);
}

void DialogBox::DrawButton(int button) const {
    const BoxF& place = buttonPlaces_[button];
    const std::string& label = buttons_[button];
    const bool isFocused = button == focus_;
    Gui::Fill(place, isFocused ? PAPER : button == pointed_ ? BUTTON_POINTED : BUTTON_COLOR);
    TextStyle style = StyleOf(BUTTON_SIZE * scale_, isFocused ? INK : GRAY);
    const float width = Gui::TextWidth(label, style), room = place.width - GAP * scale_;
    if (width > room) style.size = ToInt(static_cast<float>(style.size) * room / width);
    DrawCentered(label, place, style);
}

} // namespace lumistra::engine
