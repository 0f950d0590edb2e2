/*
 * Supplies other wordings for texts while the joystick is shown. MakeConsoleTexts fills one map
 * for a language from two resources, a file of line pairs and a list inside an archive, and
 * FindConsoleText looks texts up in it. Position tags are taken off the keys on both sides, so a
 * text is found wherever it is placed on the screen.
 */
#include "text/language/ConsoleTexts.h"

#include "base/JString.h"
#include "base/StringUtil.h"
#include "input/keys/Joystick.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Storage.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/Language.h"
#include "text/richtext/Tags.h"

#include <array>

namespace lumistra::text {

using util::StringUtil;

namespace {

// file is part of the name of the language's own text file, list the start of its lines in the
// shared list. The two differ for Chinese.
struct Names {
    const char *file, *list;
};
constexpr std::array<Names, TEXT_COLUMNS> LANGUAGES = { // by column
    {{"ja", "ja"}, {"en", "en"}, {"zh-cn", "sc"}, {"zh", "tc"}, {"ko", "ko"}, {"th", "th"}}};

// For the list. Texts of the file have no quotes, and lose only a position tag in front.
std::string Cleaned(std::string_view text) {
    // Trimmed first, as the quotes must stand at the very ends to be taken off.
    return RemovePositionTags(StringUtil::Unquoted(utf8::Trim(text)));
}

// Keys that were cut from a file with Windows line ends still have theirs.
const std::string* Find(const TextMap& texts, std::string_view key) {
    auto row = texts.find(key);
    // A key of nothing but "\r" becomes empty, since npos + 1 is 0.
    if (row == texts.end() && key.ends_with('\r')) row = texts.find(key.substr(0, key.find_last_not_of('\r') + 1));
    return row == texts.end() ? nullptr : &row->second;
}

} // namespace

// Lines count in pairs, a text and then its wording, with blank and comment lines left out. One
// line too few therefore shifts all pairs after it; a last line without a partner is dropped, and
// a repeated text keeps its latest wording.
TextMap ReadConsoleFile(std::string_view source) {
    TextMap texts;
    std::string first;
    bool hasFirst = false;
    for (const std::string& piece : StringUtil::Pieces(source, "\n")) {
        const std::string_view line = utf8::Trim(piece);
        if (line.empty() || line.starts_with("//")) continue;
        if (hasFirst)
            texts.insert_or_assign(first, std::string(WithoutPosition(line)));
        else
            first = WithoutPosition(line);
        hasFirst = !hasFirst;
    }
    return texts;
}

TextMap ReadConsoleList(std::string_view source, std::string_view language) {
    TextMap texts;
    for (const std::string& line : StringUtil::Pieces(source, "\n")) {
        const std::string_view content = std::string_view(line).substr(line.find(':') + 1); // the whole line without ":"
        // The last arrow divides the line, so the source text may hold "=>" itself but the wording
        // may not.
        const std::size_t arrow = content.rfind("=>");
        if (!line.starts_with(language) || arrow == content.npos) continue;
        if (std::string wording = Cleaned(content.substr(arrow + 2)); !wording.empty())
            texts.insert_or_assign(Cleaned(content.substr(0, arrow)), std::move(wording));
    }
    return texts;
}

Ref<const TextMap> MakeConsoleTexts(int column) {
    // An empty map makes FindConsoleText answer none at once.
    if (!Config::IsConsole() && !Language::IsJoystickEmulation()) return New<const TextMap>();
    // The column is not checked here and must be below TEXT_COLUMNS.
    const Names& names = LANGUAGES[column];
    TextMap texts;
    if (const OptBytes file = Storage::Read(Storage::MEDIA_RESOURCE, false, std::string("console_") + names.file + ".txt"))
        texts = ReadConsoleFile(StringUtil::GetString(*file));
    // Read second, so that the list's wording replaces the file's for the same text.
    if (OptBytes archive = Storage::Read(Storage::MEDIA_RESOURCE, false, "language.dat"))
        if (const OptBytes list = JarInflater(std::move(*archive)).GetData("cstext.txt"))
            for (auto& [source, wording] : ReadConsoleList(JString::New(*list), names.list))
                texts.insert_or_assign(source, wording);
    return New<const TextMap>(std::move(texts));
}

OptText FindConsoleText(const TextMap& texts, std::string_view text) {
    if (texts.empty() || !Joystick::IsShown()) return std::nullopt;
    const std::string_view rest = WithoutPosition(text);
    // The position tag that was in front, or nothing. It is put back before the wording, which
    // then appears in the same place.
    const std::string_view prefix = text.substr(0, text.size() - rest.size());
    const std::string key = prefix.empty() ? std::string(text) : RemovePositionTags(text); // "</po>", too
    const std::string* wording = Find(texts, key);
    // A second try with line ends written as break tags. "\r\n" has to go first, or replacing "\n"
    // alone would leave the "\r" in the key.
    if (!wording) wording = Find(texts, StringUtil::Replace(StringUtil::Replace(key, "\r\n", "<br>"), "\n", "<br>"));
    if (!wording) return std::nullopt;
    return std::string(prefix) + *wording;
}

} // namespace lumistra::text
