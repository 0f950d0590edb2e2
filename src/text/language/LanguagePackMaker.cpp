/*
 * Builds the CSV text of a language pack from a template of texts and chooses its file name.
 * MakeLangPackTemplate picks what to fill in, from the pack in force under Config::DEBUG or from a
 * built-in table, and hands the template line by line to one Writer. The Writer keeps state
 * between lines, so they must come in template order: what is decided on a numbered line also
 * holds for the unnumbered ones below it. The full text is stored before OptimizeLanguagePack
 * shortens it, and the ending that call returns has the first say in the name.
 */
#include "text/language/LanguagePackMaker.h"

#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "engine/KeyValueStore.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Storage.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/LanguageState.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

using util::StringUtil;

std::string Doubled(std::string_view text) {
    return StringUtil::Replace(text, "\"", "\"\"");
}

std::string HeaderLine(std::string_view key, std::string_view value) {
    return "\"" + std::string(key) + "\",\"" + std::string(value) + "\"\n";
}

std::string Header(const std::string& title, const std::string& code, int version) {
    const std::string number = std::to_string(version / 100) + "." + StringUtil::FormatString(version % 100, 2, U'0'),
                      keep = " - Do not change";
    // The last line break matters: OptimizeLanguagePack finds the end of the header at a break
    // followed by a quote and #, so the first record has to follow directly. Version 119 gives
    // 1.19.
    return HeaderLine("@title", title) + HeaderLine("@language", code) + HeaderLine("@scale", "auto") +
           HeaderLine("@appli", std::to_string(Config::PID) + keep) + HeaderLine("@version", number + keep) +
           HeaderLine("@author", "omvara");
}

// Without the position tags around it, however many.
std::string_view WithoutPositions(std::string_view text) {
    constexpr std::string_view END = "</po>";
    // Starts at npos, a size that no text has, so that the first pass runs; the loop ends after a
    // pass that took nothing off.
    for (std::size_t before = text.npos; before != text.size();) {
        before = text.size();
        text = text::WithoutPosition(text);
        if (text.ends_with(END)) text.remove_suffix(END.size());
    }
    return text;
}

bool IsMultiLanguageText(std::string_view text) {
    return std::ranges::any_of(text::MultiLanguageTexts(), [text](const text::MultiLanguageText& row) {
        const char* const source = row.columns[text::JAPANESE];
        // The template may write a backslash and an n where the table has a real line break, so
        // both spellings count. The whole text has to match.
        return text == source || text == StringUtil::Replace(source, "\n", "\\n");
    });
}

// In the editor, the language for which the pack is made.
std::string EmulatedCode() {
    return Config::HOST_EDITOR ? OnUiThread([] { return engine::KeyValueStore::GetText("LANGUAGE_EMULATION"); }) : std::string();
}

std::string TitleOf(std::string_view code, std::string otherwise) {
    constexpr std::array<std::pair<std::string_view, const char*>, 12> TITLES = {{{"zh-CN", "简体字"},
                                                                                  {"zh-TW", "繁體字"},
                                                                                  {"ko-KR", "한국어"},
                                                                                  {"th-TH", "ไทย"},
                                                                                  {"fr-FR", "フランス語"},
                                                                                  {"de-DE", "ドイツ語"},
                                                                                  {"it-IT", "イタリア語"},
                                                                                  {"es-ES", "スペイント語"},
                                                                                  {"pt-BR", "ポルトガル語"},
                                                                                  {"ru-RU", "ロシア語"},
                                                                                  {"tr-TR", "トルコ語"},
                                                                                  {"hi-IN", "インディ語"}}};
    for (const auto& [known, title] : TITLES)
        if (StringEx::EqualsIgnoreCase(known, code)) return title;
    return otherwise;
}

// The first source that is not empty wins: the ending from the optimizer, the emulated language,
// Japanese, then the pack's code. An emulated fr-FR gives _fr, a pack code pt-BR gives _pt_BR.
std::string FileName(const OptText& footer, const std::string& emulated, bool japanese, const std::string& packCode) {
    std::string suffix = footer.value_or("");
    if (suffix.empty() && !emulated.empty()) {
        const std::string code = StringEx::ToLowerCase(emulated);
        suffix = code.substr(0, code.find('-'));
        if (code == "zh-cn") suffix = "sc";
        if (code == "zh-tw") suffix = "tc";
    }
    if (suffix.empty() && japanese) suffix = "ja";
    // An empty code gets here too and leaves the suffix empty.
    if (suffix.empty() && !StringEx::EqualsIgnoreCase(packCode, "en-US")) suffix = StringUtil::Replace(packCode, "-", "_");
    std::string name = Config::OUTPUT_CSV_NAME;
    if (!suffix.empty()) name += (suffix.starts_with('_') ? "" : "_") + suffix;
    // Runs before .csv is added, as it would take out the dot as well.
    std::erase_if(
        name, [](char c) { return !((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'); });
    return name + ".csv";
}

// Writes the records of one template.
class Writer {
public:
    Writer(Ptr<const LanguagePack> pack, text::TextMap builtIn) : pack_(pack), builtIn_(std::move(builtIn)) {}

    // One line of the template: a numbered one, or a further one of the record before it. A translation of the pack stands for
    // the whole record. What the program has in all languages is left out.
    void Write(const std::string& line) {
        std::string_view rest = line;
        const std::string_view id = utf8::Trim(text::TakeField(rest));
        const std::string_view file = text::TakeField(rest);
        text::TakeField(rest); // its places do not matter here
        if (id.empty() && skipsRest_) return;
        const bool isLeftOut = !id.empty() && IsMultiLanguageText(rest);
        // WriteTranslation writes while it answers, so it comes last, after the checks for a
        // left-out text and a missing pack.
        const bool isWritten = !id.empty() && !isLeftOut && pack_ && WriteTranslation(id);
        skipsRest_ = isLeftOut || isWritten;
        if (skipsRest_) return;

        std::string text(rest);
        // extract removes the entry, so it serves one record. The lookup comes before the position
        // tags go, with the text as the template has it.
        if (file == LangPackTemplate::LIBRARY)
            if (const auto known = builtIn_.extract(text)) text = known.mapped();
        text = WithoutPositions(text);
        // An empty numbered text drops the record's further lines too; an empty further line drops
        // just itself.
        if (!text.empty())
            Add(id, Doubled(text));
        else
            skipsRest_ = !id.empty();
    }

    const std::string& Text() const { return text_; }
    bool HasTranslations() const { return hasTranslations_; }

private:
    // False: the pack has none.
    bool WriteTranslation(std::string_view id) {
        const LangPackRecords& records = pack_->Records();
        const auto index = static_cast<std::size_t>(JInteger::ParseInt(id));
        // A negative number becomes a huge index and fails the first test. False sends the line
        // back to Write, which then uses the template's text.
        if (index >= records.size() || !records[index] || records[index]->To->empty()) return false;
        for (const std::string& segment : *records[index]->To) {
            // Doubled quotes are made single first, or they would come out as four.
            Add(id, Doubled(StringUtil::Replace(segment, "\"\"", "\"")));
            // Further segments carry no number, which marks them as lines of the same record.
            id = {};
        }
        hasTranslations_ = true;
        return true;
    }
    void Add(std::string_view id, const std::string& text) {
        if (!text_.empty()) text_ += '\n';
        if (!id.empty()) text_ += "\"#" + text::PackId(JInteger::ParseInt(id)) + "\"";
        text_ += ",\"" + text + "\"";
    }

    const Ptr<const LanguagePack> pack_;
    text::TextMap builtIn_;
    std::string text_;
    bool skipsRest_ = false; // the further lines of a record that is written already, or left out
    bool hasTranslations_ = false;
};

} // namespace

LanguagePackMaker::Result LanguagePackMaker::MakeLangPackTemplate(bool japanese, int version, bool separate) {
    const Ref<const text::LanguageState> state = text::CurrentLanguage();
    const Ref<const LanguagePack> pack = Config::DEBUG ? state->pack : nullptr;
    const std::string emulated = EmulatedCode();
    text::TextMap builtIn; // of the present language, or of the emulated one
    // English without a pack follows the language in force and does not ask for the emulated one.
    // Japanese without emulation leaves the map empty, so the template's own texts stay.
    if (!japanese && !pack)
        builtIn = text::GetBuiltInLanguagePack(state->Code(), false);
    else if (!emulated.empty())
        builtIn = text::GetBuiltInLanguagePack(emulated, japanese);

    const std::string source =
        LanguagePack::ReadTemplate(japanese ? "language_pack_template_ja.txt" : "language_pack_template_en.txt");
    const std::string title = pack ? pack->Title() : TitleOf(emulated, japanese ? "日本語" : "English");
    // Later lines win: the pack's code over the emulated one, and that over the default.
    std::string code = japanese ? "ja-JP" : "en-US";
    if (!emulated.empty()) code = emulated;
    if (pack) code = pack->Code();

    Writer writer(pack.Get(), std::move(builtIn));
    for (const std::string& line : StringUtil::Pieces(source, "\n"))
        if (!line.empty()) writer.Write(line);
    Result result;
    result.data = Header(title, code, version) + writer.Text();
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, "text.txt", StringEx::GetBytes(result.data)); // before it is shortened

    OptText footer;
    try {
        // Asks state->pack and not pack, so a pack in force prevents separating even without
        // Config::DEBUG.
        Optimized optimized = OptimizeLanguagePack(result.data, source, separate && japanese && !state->pack);
        result.data = std::move(optimized.originalText);
        if (!optimized.copyText.empty()) result.copy = std::move(optimized.copyText);
        footer = optimized.fileFooter;
    } catch (const Exception&) {
        // Without Config::DEBUG a failure costs just the shortening: result.data is replaced after
        // the call has succeeded, so the full text is still there.
        if (Config::DEBUG) throw;
    }
    // The code counts toward the name only if a translation of the pack was written.
    result.file = FileName(footer, emulated, japanese, writer.HasTranslations() ? code : "");
    if (Config::PRINT) Log::Info("OUTPUT_NAME    file[" + result.file + "]");
    return result;
}

} // namespace lumistra
