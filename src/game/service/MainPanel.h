#pragma once
// The game's entries for names and codes: the framework's, with the lengths that the game needs.

#include "core/Utf8.h"
#include "text/widgets/MainPanel.h"

#include <string_view>

namespace lumistra {

namespace panel {

// A name of up to 14 half-width signs.
class MainPanel : public zfw::panel::MainPanel {
public:
    static constexpr int MAX_LENGTH = 14;

    explicit MainPanel(std::string_view label, const OptText& defaultText = {}, int maxLength = MAX_LENGTH)
        : zfw::panel::MainPanel(label, defaultText, maxLength, TextBox::KANA, {}) {}
};

} // namespace panel

// A code; the caller says which signs it may have.
class InputPanel : public zfw::panel::MainPanel {
public:
    using zfw::panel::MainPanel::MainPanel;
};

} // namespace lumistra
