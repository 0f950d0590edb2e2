#pragma once
// Asks for one line of text and keeps it. What the player typed ends in U+0008, as MainPanel answers it.

#include "core/Utf8.h"
#include "game/service/MainPanel.h"
#include "game/service/ServiceForm.h"

#include <string>

namespace lumistra {

class KeyboardForm : public ServiceForm {
public:
    static constexpr int FORMID_KEYBOARD = 910;

    KeyboardForm(int inputID, std::string title, std::string text, int maxLength)
        : ServiceForm(FORMID_KEYBOARD), inputID_(inputID), title_(std::move(title)), text_(std::move(text)),
          maxLength_(maxLength) {}
    const char* ClassName() const override { return "KeyboardForm"; }

    int GetInputID() const { return inputID_; }
    bool IsChange() const { return isChange_; }
    const OptText& GetResultText() const { return resultText_; } // none at first; the old text if the player backed out

protected:
    void Step() override {
        const OptText answer = panel::MainPanel(title_, text_, maxLength_).Show(*canvas_); // waits for the player
        isChange_ = answer.has_value();
        resultText_ = answer.value_or(text_);
        Pop();
    }

private:
    int inputID_;
    std::string title_, text_;
    int maxLength_;
    OptText resultText_;
    bool isChange_ = false;
};

} // namespace lumistra
