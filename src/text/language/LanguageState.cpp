/*
 * Finds what a text becomes in the language in force, and builds the tables for it. Complete
 * derives the program's own tables from the pack, the base and the code, so these have to be set
 * before it runs. Translate goes through Lookup, which tries several spellings of the text,
 * WithClosingTags, which takes tags off its end, and TranslatePlain, which asks the tables in
 * turn. TranslatePlain shows a miss by giving the text back unchanged, so its caller compares the
 * two.
 */
#include "text/language/LanguageState.h"

#include "base/StringUtil.h"
#include "core/Lasting.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/ConsoleTexts.h"
#include "text/language/ForcedTranslation.h"

namespace lumistra::text {

namespace {

// The pair goes first: with "\n" replaced before it, a "\r" would stay in front of the "<br>".
std::string WithBreakTags(std::string_view text) {
    return util::StringUtil::Replace(util::StringUtil::Replace(text, "\r\n", "<br>"), "\n", "<br>");
}

// A translation belongs to the row with the same index, so the list needs an entry for each row;
// one without a text falls back to the row's English.
const char* Chosen(const BuiltInText& row, const std::vector<OptText>* translations, std::size_t index) {
    return translations && (*translations)[index] ? (*translations)[index]->c_str() : row.english;
}

Ref<const TranslationTable> MakeBuiltInTexts(const std::vector<OptText>* translations) {
    TextRows rows;
    for (const BuiltInText& row : BuiltInTranslations())
        rows.push_back({WithBreakTags(row.japanese), WithBreakTags(Chosen(row, translations, rows.size()))});
    return New<const TranslationTable>(rows, false);
}

Ref<const TextMap> MakeBuiltInSoftLabels(const std::vector<OptText>* translations) {
    TextMap labels;
    std::size_t index = 0;
    // index++ is evaluated even where the label is there already, so a repeated source doesn't
    // shift the translations after it.
    for (const BuiltInText& row : BuiltInSoftLabels()) labels.try_emplace(row.japanese, Chosen(row, translations, index++));
    return New<const TextMap>(std::move(labels));
}

struct English {
    Ref<const TranslationTable> texts = MakeBuiltInTexts(nullptr);
    Ref<const TextMap> softLabels = MakeBuiltInSoftLabels(nullptr);
};
constexpr auto& TheEnglish = Only<English>;

Ref<const TextMap> MakeMultiLanguageTexts(const std::string& code, int column) {
    TextMap texts;
    // The sources are Japanese already. Leaving here also keeps the rows of the built-in pack out.
    if (column == JAPANESE) return New<const TextMap>();
    for (const MultiLanguageText& row : MultiLanguageTexts()) {
        const char* text = row.columns[column];
        texts.insert_or_assign(row.columns[JAPANESE], text ? text : row.columns[ENGLISH]);
    }
    // Comes after the columns, so that a row of the built-in pack wins over one with the same
    // source.
    for (auto& [source, translation] : GetBuiltInLanguagePack(code, true)) texts.insert_or_assign(source, translation);
    return New<const TextMap>(std::move(texts));
}

// "<co=FF0000>" is looked up as "<co=ff0000>".
std::string WithLowerColors(std::string text) {
    for (std::size_t tag = text.find("<co="); tag != text.npos; tag = text.find("<co=", tag + 1)) {
        // Small letters are not in the set: "<co=ff0000>" ends where it begins and is passed over.
        const std::size_t value = tag + 4, end = text.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ", value);
        if (end == text.npos || end == value || text[end] != '>') continue;
        for (std::size_t i = value; i < end; ++i)
            if (text[i] >= 'A') text[i] = static_cast<char>(text[i] - 'A' + 'a');
    }
    return text;
}

// The position of the tag "</name>" that the text ends with, or npos.
std::size_t ClosingTag(std::string_view text) {
    if (!text.ends_with('>')) return text.npos;
    const std::size_t start = text.rfind("</");
    if (start == text.npos) return text.npos;
    // In "Yes</co>" the size is 8 and start is 3, so the name is the 8 - 3 - 3 = 2 characters from
    // 5 on, "co".
    const std::string_view name = text.substr(start + 2, text.size() - start - 3);
    const bool isName = !name.empty() && name.find_first_not_of("abcdefghijklmnopqrstuvwxyz") == name.npos;
    return isName ? start : text.npos;
}

} // namespace

Ref<const TextMap> MakeLabels(const TextRows& rows) {
    TextMap labels;
    for (const TextRow& row : rows)
        if (row.size() >= 2) labels.try_emplace(YenForBackslash(row[0]), YenForBackslash(row[1]));
    return New<const TextMap>(std::move(labels));
}

// consoleTexts shares the empty map, which works only while it is declared after
// multiLanguageTexts. The lookups follow these pointers without a check, so they have to be set
// even before Complete.
LanguageState::LanguageState()
    : builtInTexts(TheEnglish().texts), builtInSoftLabels(TheEnglish().softLabels), multiLanguageTexts(New<const TextMap>()),
      consoleTexts(multiLanguageTexts) {}

void LanguageState::Complete() {
    const bool isTranslated = pack && !pack->BuiltInTranslations().empty();
    builtInTexts = isTranslated ? MakeBuiltInTexts(&pack->BuiltInTranslations()) : TheEnglish().texts;
    builtInSoftLabels = isTranslated ? MakeBuiltInSoftLabels(&pack->BuiltInSoftLabels()) : TheEnglish().softLabels;
    const int column = ColumnOf(Code()).value_or(IsJapanese() ? JAPANESE : ENGLISH);
    multiLanguageTexts = MakeMultiLanguageTexts(Code(), column);
    consoleTexts = MakeConsoleTexts(column);
}

std::string LanguageState::Translate(std::string_view text, bool tabCheck) const {
    if (text.empty()) return {};
    std::string result = Lookup(text, tabCheck);
    // The program's own texts serve what the tables leave as it is, and with a pack also what that pack does not translate.
    const bool isOfPack = defined && defined->contains(text);
    // With a pack, even a translation that was found gives way to the program's own text, unless
    // the pack itself changed that row.
    if (result == text || (pack && !isOfPack))
        if (const std::string* own = MultiLanguage(text)) return TranslateConsoleText(*own);
    return result;
}

// True promises that Translate would give the text back as it is; false only means that it has to
// be asked. The signs in the first test call for other spellings, which are not tried here.
bool LanguageState::LeavesAsIs(std::string_view text) const {
    if (text.find_first_of("\\\b\t\n<") != text.npos || !consoleTexts->empty() || forced) return false;
    if (multiLanguageTexts->contains(text) || (softLabels && softLabels->contains(text)) || (texts && texts->Find(text)))
        return false;
    return IsJapanese() || (!builtInTexts->Find(text) && !builtInSoftLabels->contains(text));
}

const std::string* LanguageState::MultiLanguage(std::string_view text) const {
    auto row = multiLanguageTexts->find(text);
    if (row == multiLanguageTexts->end() && text.find('\n') != text.npos) row = multiLanguageTexts->find(WithBreakTags(text));
    return row == multiLanguageTexts->end() ? nullptr : &row->second;
}

// Looks for the text as it is, then as tables write its line feeds and tabs, and at last for the pieces between its tabs. U+0008
// marks what is never translated, as the names that players type.
std::string LanguageState::Lookup(std::string_view text, bool tabCheck) const {
    std::string source = YenForBackslash(text);
    // With forced rules the marks are taken out as well, but the text is still looked up.
    if (std::erase(source, '\b') && !forced) return source;
    if (!translates) return TranslateConsoleText(source);
    if (source.find('<') != source.npos) source = WithLowerColors(std::move(source));

    if (source.find('\t') == source.npos) {
        if (std::optional<std::string> found = WithClosingTags(source)) return *found;
        if (source.find('\n') == source.npos) return source;
        return WithClosingTags(WithBreakTags(source)).value_or(source);
    }

    // Tables write a tab as "¥t".
    const std::string escaped = util::StringUtil::Replace(source, "\t", "¥t");
    for (const std::string& form : {escaped, util::StringUtil::Replace(escaped, "\n", "<br>")})
        if (const std::optional<std::string> found = WithClosingTags(form)) return util::StringUtil::Replace(*found, "¥t", "\t");
    if (!tabCheck) return source;
    std::string result;
    // Each piece gets a tab behind it, so two pieces first become "a\tb\t", and the last tab is
    // taken off again.
    for (const std::string& piece : util::StringUtil::Split(source, "\t"))
        result += WithClosingTags(piece).value_or(piece) + '\t';
    result.pop_back();
    return result;
}

// A row also serves a text that has further closing tags at its end: with "はい" = "Yes", "はい</co>" is "Yes</co>".
std::optional<std::string> LanguageState::WithClosingTags(std::string_view text) const {
    // The longest text goes first: "はい</co></b>", then "はい</co>", then "はい". A row that has the
    // tags itself thus wins over one without them.
    for (std::size_t end = text.size(); end != text.npos; end = ClosingTag(text.substr(0, end))) {
        const std::string_view source = text.substr(0, end);
        const std::string found = TranslatePlain(source, forced != nullptr);
        if (found != source) return found + std::string(text.substr(end));
    }
    return std::nullopt;
}

// The game's tables, the program's own texts, the labels, and last the rules of developers. The position tag of the text stays in
// front.
std::string LanguageState::TranslatePlain(std::string_view text, bool isForced) const {
    const std::string_view source = WithoutPosition(text);
    const std::string* row = texts ? texts->Find(source) : nullptr;
    if (!row && !IsJapanese()) row = builtInTexts->Find(source);
    // The row's own position tag is dropped, since that of the text goes back in front below.
    // Without a row the text is tried as a soft label.
    std::string result = TranslateConsoleText(row ? std::string(WithoutPosition(*row)) : TranslateSoftLabel(source));
    // Replacements are translated with isForced false, or a rule that matches its own replacement
    // could go on without end.
    if (!row && isForced)
        result = forced->Rewrite(result, [this](const std::string& replacement) { return TranslatePlain(replacement, false); });
    return std::string(text.substr(0, text.size() - source.size())) + result;
}

// The game's labels come first. A Japanese base ends there; otherwise a pack puts the program's
// own texts before the built-in labels.
std::string LanguageState::TranslateSoftLabel(std::string_view label) const {
    if (label.empty() || !translates) return std::string(label);
    if (softLabels)
        if (const auto row = softLabels->find(label); row != softLabels->end()) return row->second;
    if (IsJapanese()) return std::string(label);
    if (pack)
        if (const std::string* own = MultiLanguage(label)) return TranslateConsoleText(*own);
    const auto row = builtInSoftLabels->find(label);
    return row == builtInSoftLabels->end() ? std::string(label) : row->second;
}

std::string LanguageState::TranslateConsoleText(std::string text) const {
    if (consoleTexts->empty()) return text;
    return FindConsoleText(*consoleTexts, text).value_or(std::move(text));
}

} // namespace lumistra::text
