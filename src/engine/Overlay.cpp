/*
 * Puts dialogs, text entries and notices before the player. ShowDialog and AskText hold their
 * caller in a modal loop until a button is chosen or the window closes. StartTextEntry returns at
 * once instead; Draw then carries the open entry on from frame to frame, and TakeTextEntryResult
 * fetches what came of it. Answer functions, where set, reply in place of the player, and a run
 * that must not wait gets a refusal. All of this shares the one State.
 */
#include "engine/Overlay.h"

#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "engine/DialogBox.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/NoticeBoard.h"
#include "engine/OverlayStyle.h"
#include "engine/Screen.h"
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <memory>

namespace lumistra::engine {

using overlay::Word;

namespace {

struct State {
    std::function<int(const DialogRequest&)> answerDialog;
    std::function<TextEntryResult(const TextEntryRequest&)> answerText;

    std::unique_ptr<DialogBox> entry; // none: not open
    long long entryFrame = 0;         // in which it was opened
    TextEntryResult entryResult;
    BoxF cursor; // as the input method knows it

    NoticeBoard notices;
};

constexpr auto& The = Only<State>;

// The place of an answer in its list is also the number of its button.
struct Answer {
    std::string label;
    int result;
};

// Those of the type, under the request's own labels where it has some.
std::vector<Answer> Answers(const DialogRequest& request) {
    const Answer yes{Word("はい", "Yes"), DialogResult::YES}, no{Word("いいえ", "No"), DialogResult::NO};
    std::vector<Answer> answers{{Word("了解", "OK"), DialogResult::OK}};
    switch (static_cast<DialogType>(request.type)) {
    case DialogType::Info:
    case DialogType::Warning:
    case DialogType::Error: break;
    case DialogType::YesNo: answers = {yes, no}; break;
    case DialogType::YesNoCancel: answers = {yes, no, {Word("中止", "Cancel"), DialogResult::CANCEL}}; break;
    default: // one for each button; without buttons the OK above
        if (!request.buttons.empty()) answers.clear();
        // The result is the button's index, since the size is read before the answer is added:
        // three buttons give 0, 1 and 2.
        for (const std::string& button : request.buttons) answers.push_back({button, static_cast<int>(answers.size())});
    }
    // Labels replace the usual ones in order, and the results stay. A YesNo request with a single
    // label renames only the yes; surplus labels are ignored.
    for (std::size_t i = 0; i < std::min(answers.size(), request.buttons.size()); ++i) answers[i].label = request.buttons[i];
    return answers;
}

// A run that must not wait asks nobody, and fails because it wanted to.
bool IsUnattended(const std::string& question) {
    if (Engine::GetSettings().frames == 0) return false;
    // The exception is reported and not thrown here, so that the caller can go on with its
    // refusal.
    Failures::Report("nobody is there to answer", std::make_exception_ptr(InvalidOperationException(question)));
    return true;
}

// The font is sought only when a window is open. A font that cannot be read counts as unable to
// draw, and ShowDialog then turns to the system's own box.
bool CanDraw() {
    try {
        return Window::IsOpen() && FontFace::Find("Fonts/default-en");
    } catch (const IOException&) {
        return false;
    }
}

int ChosenButton(DialogBox& box) {
    for (const InputEvent& event : Input::Events()) {
        // The first event that chooses a button ends the search; the box does not see the events
        // after it.
        if (const int button = box.Handle(event); button != DialogBox::NONE) return button;
    }
    return DialogBox::NONE;
}

// Draws the box, with the input method's window beside its cursor.
void DrawBox(DialogBox& box) {
    box.Draw();
    if (!box.Line()) return;
    BoxF cursor = box.Line()->CursorPlace();
    // The box is drawn from the top down, while Input counts from the lower edge: a cursor whose
    // lower edge is at 120 on a screen 720 high gets a y of 600.
    cursor.y = static_cast<float>(Screen::Height()) - cursor.Bottom();
    // The input method is told only when the cursor has moved, not with each picture.
    if (cursor != The().cursor) Input::StartText(cursor);
    The().cursor = cursor;
}

// Forgetting the cursor makes the next entry call StartText again, even if its cursor stands at
// the same place.
void StopWriting() {
    Input::StopText();
    The().cursor = BoxF();
}

// The button that the player chooses, or NONE when the window is to be closed.
int Ask(DialogBox& box) {
    int chosen = DialogBox::NONE;
    // The loop goes on while the function returns true. Events are handled before the drawing, so
    // the picture shows their effect.
    Engine::RunModal([&](bool isClosing) {
        chosen = ChosenButton(box);
        DrawBox(box);
        return chosen == DialogBox::NONE && !isClosing;
    });
    return chosen;
}

int AskWithSystem(const DialogRequest& request, const std::vector<Answer>& answers) {
    std::vector<SDL_MessageBoxButtonData> buttons;
    // The button's id is its index in answers, which ShowDialog uses to find the result. The label
    // pointers lead into answers, so that list must stay unchanged until the box is closed.
    for (const Answer& answer : answers) buttons.push_back({0, static_cast<int>(buttons.size()), answer.label.c_str()});
    // Return takes the first answer and Escape the last, the same one that Refusal gives. A single
    // button gets both flags, hence the |=.
    buttons.front().flags |= SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
    buttons.back().flags |= SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
    SDL_MessageBoxData data{};
    data.flags = SDL_MESSAGEBOX_INFORMATION | SDL_MESSAGEBOX_BUTTONS_LEFT_TO_RIGHT;
    data.title = request.title.c_str();
    data.message = request.message.c_str();
    data.numbuttons = static_cast<int>(buttons.size());
    data.buttons = buttons.data();
    int chosen = DialogBox::NONE;
    // If SDL cannot show the box, the question at least reaches the log.
    if (SDL_ShowMessageBox(&data, &chosen) != 0) DebugLog::Write(request.title + ": " + request.message);
    return chosen;
}

// The caller counts a Japanese text in half widths, unless the limit is very short.
std::string LengthHint(const TextEntryRequest& request) {
    constexpr int ANY_TEXT = 2, LEAST_IN_HALF_WIDTHS = 4;
    const int length = request.maxLength;
    if (length < 1) return {};
    // In the mode ANY_TEXT a limit of 10 is shown in Japanese as 5 full-width characters, a limit
    // of 3 as 3. The English text names the limit as given, and a limit below 1 gives no hint at
    // all.
    const bool isInHalfWidths = request.mode == ANY_TEXT && length >= LEAST_IN_HALF_WIDTHS;
    const std::string japanese = (isInHalfWidths ? "全角" + std::to_string(length / 2) : std::to_string(length)) + "文字以内";
    return Word(japanese.c_str(), ("Up to " + std::to_string(length) + " characters").c_str());
}

std::unique_ptr<DialogBox> MakeEntry(const TextEntryRequest& request) {
    const auto label = [](const std::string& given, std::string usual) { return given.empty() ? usual : given; };
    return std::make_unique<DialogBox>(request.title, request.text, LengthHint(request),
                                       label(request.cancel, Word("戻る", "Back")), label(request.confirm, Word("決定", "OK")));
}

// The text includes what the input method has not finished, and it is returned for a cancelled
// entry too. The box must have a line.
TextEntryResult ResultOf(const DialogBox& entry, int button) {
    return {button == DialogBox::CONFIRM, entry.Line()->WholeText()};
}

void UpdateEntry() {
    State& state = The();
    const bool isNew = state.entryFrame == Engine::FrameCount(); // the key that opened it is not meant for it
    const int button = isNew ? DialogBox::NONE : ChosenButton(*state.entry);
    if (button == DialogBox::NONE) return DrawBox(*state.entry);
    // The result is read from the box, so this comes before the reset. Afterwards the keyboard
    // stops writing text and the game hears the player again, which undoes the SetIdle of
    // StartTextEntry.
    state.entryResult = ResultOf(*state.entry, button);
    state.entry.reset();
    StopWriting();
    Input::SetIdle(false);
}

} // namespace

int Overlay::ShowDialog(const DialogRequest& request) {
    if (The().answerDialog) return The().answerDialog(request);
    if (IsUnattended(request.title + ": " + request.message)) return Refusal(request);
    const std::vector<Answer> answers = Answers(request);
    std::vector<std::string> labels;
    for (const Answer& answer : answers) labels.push_back(answer.label);
    DialogBox box(request.title, request.message, labels);
    const int chosen = CanDraw() ? Ask(box) : AskWithSystem(request, answers);
    // The chosen number is an index into answers, so NONE has to be sorted out first.
    return chosen == DialogBox::NONE ? Refusal(request) : answers[chosen].result;
}

// The last answer stands for a refusal: no for YesNo, cancel for YesNoCancel, and OK where it is
// the only one.
int Overlay::Refusal(const DialogRequest& request) {
    return Answers(request).back().result;
}

void Overlay::StartTextEntry(const TextEntryRequest& request) {
    State& state = The();
    // Holds from the start, so that a caller gets "not confirmed" and its own text back if no
    // entry can be opened.
    state.entryResult = {false, request.text};
    if (state.answerText) {
        // The result is there at once and no box opens, so IsTextEntryOpen stays as it was.
        state.entryResult = state.answerText(request);
    } else if (!IsUnattended(request.title) && CanDraw()) {
        state.entry = MakeEntry(request);
        state.entryFrame = Engine::FrameCount();
        Input::SetIdle(true);
    }
}

bool Overlay::IsTextEntryOpen() {
    return The().entry != nullptr;
}

TextEntryResult Overlay::TakeTextEntryResult() {
    // Leaves an empty result behind, so a second call does not get the same answer again.
    return std::exchange(The().entryResult, {});
}

TextEntryResult Overlay::AskText(const TextEntryRequest& request) {
    if (The().answerText) return The().answerText(request);
    // Without a player or a picture the request counts as cancelled, with its text unchanged.
    if (IsUnattended(request.title) || !CanDraw()) return {false, request.text};
    const std::unique_ptr<DialogBox> entry = MakeEntry(request);
    const int button = Ask(*entry);
    StopWriting();
    return ResultOf(*entry, button);
}

void Overlay::ShowNotice(std::string_view text, float seconds) {
    DebugLog::Write(text);
    The().notices.Add(text, seconds);
}

bool Overlay::IsVisible() {
    return IsTextEntryOpen() || !The().notices.IsEmpty();
}

// An open entry reads its events and closes only in here, so this has to run in each frame while
// IsVisible is true.
void Overlay::Draw() {
    The().notices.Draw();
    if (IsTextEntryOpen()) UpdateEntry();
}

// An empty function brings the real dialogs back.
void Overlay::SetDialogAnswers(std::function<int(const DialogRequest&)> answer) {
    The().answerDialog = std::move(answer);
}
void Overlay::SetTextAnswers(std::function<TextEntryResult(const TextEntryRequest&)> answer) {
    The().answerText = std::move(answer);
}

} // namespace lumistra::engine
