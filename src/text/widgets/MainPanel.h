#pragma once
// Asks the player for a name or a code. What cannot be used is explained, and the entry opens again as it was left.

#include "core/Ref.h"
#include "core/Utf8.h"
#include "text/widgets/FepPanel.h"

#include <array>
#include <functional>
#include <string>
#include <string_view>

namespace lumistra {

class Canvas;

namespace zfw::panel {

class MainPanel : public FepPanel {
public:
    using OnFinishMethod = std::function<void(const OptText& result)>; // none: the player backed out

    MainPanel() = default; // Init follows
    MainPanel(std::string_view label, const OptText& defaultText, int maxLength, int inputMode, const OptText& itemName) {
        Init(label, defaultText, maxLength, inputMode, itemName);
    }
    // At most maxLength half-width signs in Japanese, elsewhere about as wide as so many "w". Up to 3, every sign counts 1.
    void Init(std::string_view label, const OptText& defaultText, int maxLength, int inputMode, const OptText& itemName);

    // The result ends in U+0008, by which the translation knows what players typed, unless the mark is switched off.
    virtual void Show(Canvas& canvas, OnFinishMethod onFinishMethod);
    virtual OptText Show(Canvas& canvas); // waits
    void ReStart() { Start(); }

    void SetProhibition(std::u32string words) { prohibition_ = std::move(words); } // signs that may not be used
    void SetItemName(std::string name) { itemName_ = std::move(name); }
    void SetEndMark(bool enable) { endMark_ = enable; }
    void SetTrim(bool enable) { trim_ = enable; }
    static bool IsSupportsLanguage();

protected:
    void ComponentAction(const Ref<Component>& component, int type, int param) override;

private:
    enum class Refusal { None, TooLong, Prohibited, Empty, Quotes };

    static int GetStringWidth(std::string_view text);
    std::string Shorten(std::string_view text) const;
    Refusal Check(std::string_view text) const;
    bool IsTooLong(std::string_view text) const;
    std::string Explain(Refusal refusal) const;
    void Refuse(Refusal refusal);
    void Accept(const std::string& text);
    void Finish();

    Ref<TextBox> txtBox;
    Ref<Button> btn, btn2;
    Ptr<Canvas> bkCanvas_;
    std::array<OptText, 4> bkSoftLabels_; // of the canvas, while the entry is open
    int maxLength_ = 0, maxWidth_ = 0;    // in signs for Japanese, in pixels for other languages
    int inputMode_ = TextBox::KANA;
    std::u32string prohibition_ = U"/|<>";
    std::string itemName_ = "名前";
    bool endMark_ = true, trim_ = false;
    bool end_ = false;       // the player confirmed a text that can be used, or backed out
    bool isWaiting_ = false; // in Show, which opens the entry again by itself
    OptText result_;
    OptText originalText_;    // the caller's default
    std::string defaultText_; // the same as it was shown, which may be shorter
    OnFinishMethod onFinishMethod_;
};

} // namespace zfw::panel
} // namespace lumistra
