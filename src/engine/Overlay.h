#pragma once
// What the program asks and tells the player outside its own screens: dialogs, one line of text, short notices. The engine
// draws them over the last picture with its own text; they need no game resource and work before the first frame. Where
// nothing can be drawn, the system's own message box speaks.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::engine {

enum class DialogType { Info = 0, Warning = 1, Error = 2, YesNo = 3, YesNoCancel = 4, Choice = 5 };

// The answers to the types up to YesNoCancel. Any other type answers with the index of the button.
struct DialogResult {
    static constexpr int OK = 1, CANCEL = 2, YES = 4, NO = 8;
};

struct DialogRequest {
    int type = 0;
    std::string title, message;
    std::vector<std::string> buttons; // empty: the type's own
};

struct TextEntryRequest {
    std::string title, text;
    int mode = 0;                // 0 numbers, 1 letters, 2 any text; nothing is refused here
    int maxLength = 0;           // shown as a hint; the caller checks
    std::string confirm, cancel; // empty: the usual words
};

struct TextEntryResult {
    bool isConfirmed = false;
    std::string text;
};

class Overlay {
public:
    // Blocks until the player has answered. No callback of the host comes meanwhile; afterwards all keys and buttons are
    // released. Closing the window is a refusal.
    static int ShowDialog(const DialogRequest& request);
    // The answer of a player who wants nothing, which is the last button's.
    static int Refusal(const DialogRequest& request);

    static void StartTextEntry(const TextEntryRequest& request); // frames go on
    static bool IsTextEntryOpen();
    static TextEntryResult TakeTextEntryResult();
    static TextEntryResult AskText(const TextEntryRequest& request); // blocks like a dialog

    static void ShowNotice(std::string_view text, float seconds = 2); // from any thread

    // For the frame loop: while a text entry or a notice is there, Draw paints it over the host's picture.
    static bool IsVisible();
    static void Draw();

    // Tests and unattended runs answer here. A run that must not wait and has no answer prints the question and refuses.
    static void SetDialogAnswers(std::function<int(const DialogRequest&)> answer);
    static void SetTextAnswers(std::function<TextEntryResult(const TextEntryRequest&)> answer);
};

} // namespace lumistra::engine
