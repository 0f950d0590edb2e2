#pragma once
// Asks the player a question, or tells something, in the platform's own box, and waits for the answer. Where the settings ask
// for it, the question is a form instead: nothing waits, and the answer comes when the form has gone.

#include "core/Ref.h"
#include "core/Utf8.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::ui {

class Dialog : public Object {
public:
    using OnFinishMethod = std::function<void(int result)>;

    static constexpr int DIALOG_INFO = 0, DIALOG_WARNING = 1, DIALOG_ERROR = 2, DIALOG_YESNO = 3, DIALOG_YESNOCANCEL = 4;
    // The answers to these types. Any other type answers with the index of the button.
    static constexpr int BUTTON_OK = 1, BUTTON_CANCEL = 2, BUTTON_YES = 4, BUTTON_NO = 8;

    Dialog(int type, std::string_view title, std::string_view msg = {});
    void SetText(std::string_view msg); // behind a tab may stand an address
    void SetButtons(std::vector<std::string> buttons) { cmds_ = std::move(buttons); }
    int ShowSelection(); // as a form: -1
    int Show() { return ShowSelection(); }
    void Show(const OnFinishMethod& onFinish);
    void Finish(int result); // the form has gone

private:
    int Ask() const;
    void Start() const;
    void OpenUrl(int result) const;
    OptText Labels() const; // of the buttons, with commas; none: those of the type

    int type_;
    std::string title_, msg_;
    OptText url_;
    std::vector<std::string> cmds_;
    OnFinishMethod onFinishMethod_;
};

} // namespace lumistra::ui
