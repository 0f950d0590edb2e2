// Dialogs, text entry, notices and sharing, drawn by the engine over the last picture.

#include "base/StringUtil.h"
#include "engine/Clipboard.h"
#include "engine/Overlay.h"
#include "engine/UrlOpener.h"
#include "native/desktop/DesktopPlugin.h"
#include "native/desktop/NativeArguments.h"
#include "native/util/StringUtil.h"

#include <filesystem>

namespace lumistra::native {

using engine::NativeClass;
using engine::NativeValue;
using engine::Overlay;

namespace {

// Without the argument there are no labels; otherwise "Yes,No" becomes two.
std::vector<std::string> Labels(engine::NativeArguments arguments, std::size_t index) {
    if (!IsGiven(arguments, index)) return {};
    return lumistra::util::StringUtil::Pieces(Text(arguments, index), ",");
}

// The arguments come in another order than the fields of the request: the greatest length is the
// last argument but the fourth field. The enum gives the places in the argument list and must
// follow the caller's order.
engine::TextEntryRequest EntryRequest(engine::NativeArguments arguments) {
    enum { TITLE, TEXT, MODE, POSITIVE, NEGATIVE, MAX_LENGTH };
    return {Text(arguments, TITLE),        Text(arguments, TEXT),     Number(arguments, MODE),
            Number(arguments, MAX_LENGTH), Text(arguments, POSITIVE), Text(arguments, NEGATIVE)};
}

NativeValue ShowDialog(engine::NativeArguments arguments) {
    enum { TYPE, TITLE, TEXT, BUTTONS };
    return std::int32_t(Overlay::ShowDialog(
        {Number(arguments, TYPE), Text(arguments, TITLE), Text(arguments, TEXT), Labels(arguments, BUTTONS)}));
}

// A ZelunPlugin::PanelResult: any first text confirms the second one, and without it the player backed out.
NativeValue EntryAnswer(const engine::TextEntryResult& result) {
    // Confirmed with Ann the answer is "Ann","Ann"; after backing out it is ,"Ann" because a
    // missing text is written as an empty element. Even a confirmed empty text differs from that,
    // as it still has its quotes.
    return native::util::StringUtil::GetString({result.isConfirmed ? OptText(result.text) : std::nullopt, result.text});
}

// Between a text and its link stands a tab, which has no width on the screen.
void Share(const std::string& text, const std::string& /*kind*/, const std::string& imagePath) {
    using lumistra::util::StringUtil;
    // Text and picture are handled independently, so a call may bring either, both or none. The
    // clipboard gets the text unchanged, tab included; only the notice shows a line break in its
    // place.
    if (!text.empty()) {
        engine::Clipboard::SetText(text);
        Overlay::ShowNotice(StringUtil::Replace(StringUtil::Trim(text), "\t", "\n"));
    }
    // Opens the folder that holds the picture, not the picture: "/a/b/c.png" opens "/a/b".
    if (!imagePath.empty()) engine::UrlOpener::OpenFolder(std::filesystem::path(imagePath).parent_path().string());
}

} // namespace

// Text entry comes in two ways. showInputPanel and imeOnBlock have the answer when they return.
// startInputPanel returns at once; the program then asks isInputPanelFinish until it is true and
// fetches the answer with getInputPanelResult, in the same form as that of showInputPanel.
void DesktopPlugin::InstallUi() {
    NativeClass::Find("zelun.android.plugin.Utility")
        ->Method("showDialog", &ShowDialog)
        .Method("showToast", Typed([](const std::string& text) { Overlay::ShowNotice(text); }))
        .Method("imeOnBlock", Typed([](const std::string& text) {
                    engine::TextEntryRequest request;
                    request.text = text;
                    const engine::TextEntryResult result = Overlay::AskText(request);
                    // There is no sign for backing out here: the caller simply gets back the text
                    // it passed in.
                    return result.isConfirmed ? result.text : text;
                }))
        .Method("showInputPanel",
                [](engine::NativeArguments arguments) { return EntryAnswer(Overlay::AskText(EntryRequest(arguments))); })
        .Method("startInputPanel",
                [](engine::NativeArguments arguments) -> NativeValue {
                    Overlay::StartTextEntry(EntryRequest(arguments));
                    return {};
                })
        .Method("isInputPanelFinish", Typed([] { return !Overlay::IsTextEntryOpen(); }))
        .Method("getInputPanelResult", [](engine::NativeArguments) { return EntryAnswer(Overlay::TakeTextEntryResult()); })
        .Method("startLanguagePanel", &Nothing) // the program has a screen of its own for that
        .Method("isLanguagePanelFinish", Always(true))
        .Method("getLanguagePanelResult", &Nothing)
        .Method("showShareChooser", Typed(&Share));
}

} // namespace lumistra::native
