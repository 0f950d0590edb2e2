/*
 * Edits one line of UTF-8 text in answer to input events. Handle puts written text in at the
 * cursor, keeps the unfinished composition apart from the text, and sends keys to the shortcuts
 * first and then to the movement and deletion keys. Edits go through Insert and Delete, which
 * leave cursor and anchor together at a character boundary, so that no selection survives them.
 */
#include "engine/LineEditor.h"

#include "core/Utf8.h"
#include "engine/Clipboard.h"
#include "engine/FontFace.h"
#include "engine/Keys.h"

namespace lumistra::engine {

namespace {

constexpr std::size_t LONGEST = 4096; // bytes; only a mistaken paste is longer

// Text from anywhere as one line: line breaks and tabs become blanks.
std::string OneLine(std::string_view text) {
    std::string line;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t c = utf8::Next(text, position);
        // A line break adds its blank here and then fails the next test. A carriage return adds
        // nothing, so a "\r\n" pair becomes one blank.
        if (c == '\n' || c == '\t') line += ' ';
        if (c >= ' ' && c != 0x7F) utf8::Append(line, c);
    }
    return line;
}

// What has no width of its own belongs to the character before it.
bool IsAttached(char32_t c) {
    return FontFace::Find("Fonts/default")->Width(c) == 0;
}

} // namespace

// The positions are taken from the cleaned text, which works because text_ is declared before
// them.
LineEditor::LineEditor(std::string text) : text_(OneLine(text)), cursor_(text_.size()), anchor_(cursor_) {}

std::size_t LineEditor::Next(std::size_t position) const {
    if (position < text_.size()) utf8::Next(text_, position);
    // The variable behind looks one character ahead, and position follows only if that character
    // is attached. With a one-byte letter, a two-byte accent of no width and another letter,
    // Next(0) returns 3.
    for (std::size_t behind = position; position < text_.size(); position = behind) {
        if (!IsAttached(utf8::Next(text_, behind))) break;
    }
    return position;
}

// Walks from the start of the line with Next, so that both directions stop at the same places.
// From 0 it returns 0.
std::size_t LineEditor::Previous(std::size_t position) const {
    std::size_t previous = 0;
    for (std::size_t at = 0; at < position; at = Next(at)) previous = at;
    return previous;
}

// An anchor left where it was is what makes or extends a selection.
void LineEditor::MoveTo(std::size_t position, bool isSelecting) {
    cursor_ = position;
    if (!isSelecting) anchor_ = position;
}

void LineEditor::Delete(std::size_t start, std::size_t end) {
    text_.erase(start, end - start);
    MoveTo(start, false);
}

void LineEditor::Insert(std::string_view text) {
    const std::string line = OneLine(text);
    // Tested before the selection is deleted, so that a refused text leaves line and selection as
    // they were.
    if (text_.size() + line.size() > LONGEST) return;
    Delete(SelectionStart(), SelectionEnd());
    text_.insert(cursor_, line);
    MoveTo(cursor_ + line.size(), false);
}

bool LineEditor::Handle(const InputEvent& event) {
    switch (event.type) {
    case InputEvent::Type::Text:
        composition_.clear();
        Insert(event.text);
        return true;
    case InputEvent::Type::Composition: composition_ = event.text; return true;
    // A Ctrl key that is no shortcut still reaches HandleKey, so Ctrl with Left moves like Left
    // alone.
    case InputEvent::Type::KeyDown:
        // Until the input method is finished, the keys are its own.
        return !composition_.empty() || (event.isCtrl && HandleShortcut(event.key)) || HandleKey(event);
    default: return false;
    }
}

bool LineEditor::HandleShortcut(int key) {
    switch (key) {
    case 'a':
        anchor_ = 0;
        cursor_ = text_.size();
        return true;
    case 'x':
    case 'c':
        // Without a selection the clipboard keeps its content, and the cut below removes an empty
        // range.
        if (HasSelection()) Clipboard::SetText(Selection());
        if (key == 'x') Delete(SelectionStart(), SelectionEnd());
        return true;
    case 'v': Insert(Clipboard::GetText()); return true;
    default: return false;
    }
}

bool LineEditor::HandleKey(const InputEvent& event) {
    // Without Shift an arrow first leaves the selection by its edge: from a selection of 2 to 5,
    // Left goes to 2 and Right to 5.
    const bool isLeaving = HasSelection() && !event.isShift;
    switch (event.key) {
    case keys::Left: MoveTo(isLeaving ? SelectionStart() : Previous(cursor_), event.isShift); return true;
    case keys::Right: MoveTo(isLeaving ? SelectionEnd() : Next(cursor_), event.isShift); return true;
    case keys::Home: MoveTo(0, event.isShift); return true;
    case keys::End: MoveTo(text_.size(), event.isShift); return true;
    case keys::Backspace:
    case keys::Delete:
        // With nothing selected, the neighbouring character is selected first, so one Delete
        // serves both cases. At the end of the line in that direction the range is empty.
        if (!HasSelection()) MoveTo(event.key == keys::Delete ? Next(cursor_) : Previous(cursor_), true);
        Delete(SelectionStart(), SelectionEnd());
        return true;
    default: return false;
    }
}

} // namespace lumistra::engine
