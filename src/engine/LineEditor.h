#pragma once
// One line of text under the player's hands: cursor, selection, clipboard, and what the input method has not finished yet.
// Positions are bytes of the text, always between two characters.

#include "engine/Input.h"

#include <string>

namespace lumistra::engine {

class LineEditor {
public:
    explicit LineEditor(std::string text = {});

    const std::string& Text() const { return text_; }
    std::size_t Cursor() const { return cursor_; }
    std::size_t SelectionStart() const { return cursor_ < anchor_ ? cursor_ : anchor_; }
    std::size_t SelectionEnd() const { return cursor_ < anchor_ ? anchor_ : cursor_; }
    const std::string& Composition() const { return composition_; } // stands at the cursor
    // The text with what the input method would still change.
    std::string WholeText() const { return std::string(text_).insert(cursor_, composition_); }

    // Keys and written text. False for keys that mean nothing here.
    bool Handle(const InputEvent& event);
    void MoveTo(std::size_t position, bool isSelecting);

    // The place behind and before a character, with all that stands on it.
    std::size_t Next(std::size_t position) const;
    std::size_t Previous(std::size_t position) const;

private:
    bool HandleKey(const InputEvent& event);
    bool HandleShortcut(int key);
    void Insert(std::string_view text);
    void Delete(std::size_t start, std::size_t end);
    bool HasSelection() const { return cursor_ != anchor_; }
    std::string Selection() const { return text_.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

    std::string text_, composition_;
    std::size_t cursor_ = 0, anchor_ = 0; // the selection lies between them
};

} // namespace lumistra::engine
