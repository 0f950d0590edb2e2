#pragma once
// A line of text that the player types in the platform's own entry: its caption, the text and two buttons. The form manager
// asks the panel that is open once a frame whether it has ended. The sizes and columns here are unused: the platform lays out
// its own entry.

#include "core/Ref.h"
#include "core/Utf8.h"

#include <atomic>
#include <string>
#include <string_view>

namespace lumistra {

class Component : public Object {};

class Label : public Component {
public:
    static constexpr int WIDTH = 240, HEIGHT = 12;
    explicit Label(std::string_view text = {});

    std::string text_; // translated
};

class TextBox : public Component {
public:
    static constexpr int WIDTH = 240, HEIGHT = 12;
    static constexpr int NUMBER = 0, ALPHA = 1, KANA = 2; // input modes
    TextBox(std::string_view text, int columns);

    std::string text_;
    int columns_, mode_ = KANA, maxLength_ = 0;
};

class Button : public Component {
public:
    static constexpr int WIDTH = 60, HEIGHT = 12;
    explicit Button(std::string_view label);

    std::string label_; // translated
};

class FepPanel : public Object {
public:
    static constexpr int SOFT_KEY_1 = 0, SOFT_KEY_2 = 1;                              // unused
    static constexpr int BUTTON_PRESSED = 1, SELECTION_CHANGED = 2, TEXT_CHANGED = 3; // only the first one happens
    static constexpr int WIDTH = 240, HEIGHT = 240;

    static const Ref<FepPanel>& Current() { return current_; } // the one whose entry is open
    static bool IsOpen() { return isOpen_; }                   // whether there is one; from any thread

    void Add(const Ref<Component>& component); // of two buttons the first one confirms
    void Start();                              // opens the entry
    bool Update();                             // true: the entry has ended
    void Show();                               // opens it and waits; new code uses Start

    // Half-width signs count 1, all others 2, those beyond 16 bits (emoji) 4.
    static int GetStringLength(std::string_view text);
    static bool IsSimpleChara(char32_t sign) { return (sign >= 0x20 && sign <= 0x7E) || (sign >= 0xFF61 && sign <= 0xFF9F); }

protected:
    virtual void ComponentAction(const Ref<Component>& component, int type, int param) = 0;

    Ref<Label> label_;
    Ref<TextBox> text_;
    Ref<Button> btn1_, btn2_;

private:
    void End(const OptText& confirmation, const OptText& text);

    int delay_ = 0;                       // calls of Update up to the first one that asks
    inline static Ref<FepPanel> current_; // keeps the panel alive when its opener has gone
    inline static std::atomic<bool> isOpen_{false};
};

} // namespace lumistra
