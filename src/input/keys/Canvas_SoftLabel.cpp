// The labels of the soft keys, and the words on them that the keyboard's back and menu keys press.

#include "base/StringEx.h"
#include "graphics/screen/Canvas.h"

#include <algorithm>
#include <span>

namespace lumistra {

namespace {

bool IsSameWord(const OptText& label, std::string_view word) {
    return label && StringEx::ToLowerCase(*label) == word;
}

void Add(std::vector<std::string>& words, std::string_view label) {
    std::string word = StringEx::ToLowerCase(label);
    if (std::ranges::find(words, word) == words.end()) words.push_back(std::move(word));
}

void Remove(std::vector<std::string>& words, std::string_view label) {
    std::erase(words, StringEx::ToLowerCase(label));
}

} // namespace

// All four show with the next UpdateSoftLabel, a single one at once, together with all that were set before.
void Canvas::SetSoftLabel(const OptText& sk1, const OptText& sk2, const OptText& sk3, const OptText& sk4) {
    softLabel_[SOFT_KEY_1] = sk1;
    softLabel_[SOFT_KEY_2] = sk2;
    softLabel_[SOFT_KEY_3] = sk3;
    softLabel_[SOFT_KEY_4] = sk4;
}
void Canvas::SetSoftLabel(int type, const OptText& label) {
    softLabel_.at(type) = label;
    UpdateSoftLabel();
}
void Canvas::UpdateSoftLabel() {
    showSoftLabel_ = softLabel_;
}
const OptText& Canvas::GetSoftLabel(int id) const {
    return showSoftLabel_.at(id);
}

void Canvas::RegistBackSoftLabel(std::string_view label) {
    Add(backSoftLabels_, label);
}
void Canvas::RegistMenuSoftLabel(std::string_view label) {
    Add(menuSoftLabels_, label);
}
void Canvas::UnregistBackSoftLabel(std::string_view label) {
    Remove(backSoftLabels_, label);
}
void Canvas::UnregistMenuSoftLabel(std::string_view label) {
    Remove(menuSoftLabels_, label);
}

// The soft key that shows one of the words, or -1. Earlier words go first; only the first labels count.
int Canvas::FindSoftKey(const std::vector<std::string>& words, int labelCount) const {
    const std::span labels(showSoftLabel_.begin(), static_cast<std::size_t>(labelCount));
    for (const std::string& word : words) {
        const auto label = std::ranges::find_if(labels, [&](const OptText& label) { return IsSameWord(label, word); });
        if (label != labels.end()) return KEY_SOFT1 << (label - labels.begin());
    }
    return -1;
}

// Only the left and the right one, while the keyboard's keys also press the other two.
constexpr int LEFT_AND_RIGHT = 2;
int Canvas::GetShowBackSoftKey() const {
    return FindSoftKey(backSoftLabels_, LEFT_AND_RIGHT);
}
int Canvas::GetShowMenuSoftKey() const {
    return FindSoftKey(menuSoftLabels_, LEFT_AND_RIGHT);
}

} // namespace lumistra
