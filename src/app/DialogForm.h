#pragma once
// A question in a window of the game's own look: a title, a message and buttons in a row or a column.

#include "app/LibraryFormBase.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "text/richtext/TextLayout.h"

#include <memory>
#include <string>
#include <vector>

namespace lumistra {

namespace ui {
class Dialog;
}

class DialogForm : public LibraryFormBase {
public:
    static constexpr int NO_RESULT = -99, BACK = -1;

    // Without labels the type has its own; given ones are separated by commas. The caller translates.
    DialogForm(int type, std::string title, std::string message, const OptText& cmds, bool cmdsVertical);
    const char* ClassName() const override { return "DialogForm"; }

    static Ref<DialogForm> Start(int type, const std::string& title, const std::string& message, const OptText& cmds);
    static bool IsEnd();                                                // no dialog is on top
    static int GetResult() { return dialogResult_; }                    // of the last one
    int Result() const { return result_; }                              // ui::Dialog::BUTTON_*, the button's index, or BACK
    void SetDialog(const Ref<ui::Dialog>& dialog) { dialog_ = dialog; } // which hears of the result

    void ResizeWindow(int windowW, int windowH, int lineSpace); // -1: by the length of the message
    void SetDrawBG(bool draw) { bgDraw_ = draw; }               // dims the screen behind it
    void Decide();
    void Back();

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

    struct Buttons {
        std::vector<std::string> labels;
        std::vector<int> results;
    };
    static Buttons GetButtons(int type, const OptText& cmds);

private:
    int HeightBesideMessage() const; // of title, gaps and buttons
    void MoveSelection();
    void CountDeletePresses();
    void SetMessage(std::string message);
    void DrawButtons(Graphics& g, int x, int bottom) const;

    inline static int dialogResult_ = NO_RESULT;

    bool end_ = false; // it was answered, and goes at the next update
    bool bgDraw_ = true;
    const bool cmdsVertical_;
    int result_ = NO_RESULT;
    std::string title_, message_;
    std::unique_ptr<TextLayout> textLay_;
    int buttonWidth_;
    Buttons buttons_;
    int windowWidth_ = 0, windowHeight_ = 0;
    int removeCount_ = 0; // presses of the key that deletes the saves
    Ref<ui::Dialog> dialog_;
};

} // namespace lumistra
