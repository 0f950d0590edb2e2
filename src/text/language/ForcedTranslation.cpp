/*
 * Runs regular-expression rules over texts and gathers pairs of source and translation from the
 * text resources. StartForceTranslation reads both inputs first, then sets the enlarged table and
 * the new rules within one change of the language state. The constructor compiles the rules once,
 * and Rewrite applies them in the order of their lines.
 */
#include "text/language/ForcedTranslation.h"

#include "base/JString.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "services/JarInflater.h"
#include "services/Storage.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"

#include <algorithm>
#include <set>

namespace lumistra {

using util::StringUtil;

namespace text {

namespace {

// The end of Latin-1, so "é" still counts as Latin, while kana and kanji do not.
constexpr char32_t LAST_LATIN = 0xFF;

bool IsLatin(std::string_view text) {
    const std::u32string signs = utf8::ToCodePoints(text);
    return std::all_of(signs.begin(), signs.end(), [](char32_t sign) { return sign <= LAST_LATIN; });
}

std::wstring ToWide(std::string_view text) {
    const std::u32string signs = utf8::ToCodePoints(text);
    return {signs.begin(), signs.end()};
}
std::string FromWide(const std::wstring& text) {
    return utf8::FromCodePoints(std::u32string(text.begin(), text.end()));
}

} // namespace

// A comment needs its "//" at the very start of the line. Fields between the first and the last
// are ignored. An invalid pattern throws std::regex_error here, before Rewrite can meet it.
ForcedTranslation::ForcedTranslation(std::string_view source, bool isJapanese) {
    for (const std::string& line : StringUtil::Pieces(source, "\n")) {
        if (line.starts_with("//")) continue;
        const std::vector<std::string> fields = StringUtil::Pieces(line, "\t");
        const std::string_view pattern = utf8::Trim(fields.front());
        if (fields.size() < 2 || pattern.empty() || (isJapanese && !IsLatin(pattern))) continue;
        rules_.push_back({std::wregex(ToWide(pattern)), std::string(utf8::Trim(fields.back()))});
    }
}

// Each rule works on what the rules before it left, so their order matters. All matches within the
// text are replaced, not only a match of the whole. The translation has to keep "$1": with the
// pattern "No(\d+)" and "Nr. $1" as the translated replacement, "No7" becomes "Nr. 7".
std::string ForcedTranslation::Rewrite(const std::string& text,
                                       const std::function<std::string(const std::string&)>& translate) const {
    std::wstring result = ToWide(text);
    for (const Rule& rule : rules_)
        if (std::regex_search(result, rule.pattern))
            result = std::regex_replace(result, rule.pattern, ToWide(translate(rule.replacement)));
    return FromWide(result);
}

TextMap ForcedTranslation::ReadRows() {
    constexpr int LONGEST = 127;
    const std::string japanese = "japanese.lproj/", english = "english.lproj/";
    OptBytes archive = Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.bytes");
    if (!archive) throw IOException("xls.bytes is missing");
    const JarInflater converted(std::move(*archive)); // gives texts in the language of the pack
    JarInflater plain = converted;                    // and these as they are packed
    plain.UseLanguagePack = false;

    // A set, since the same name occurs under several folders. It also fixes the order: where two
    // files share a source, the later name wins.
    std::set<std::string> names;
    for (const std::string& entry : plain.GetFiles().value_or(std::vector<std::string>()))
        if (const std::size_t slash = entry.rfind('/'); slash != entry.npos) names.insert(entry.substr(slash + 1));
    TextMap rows;
    for (const std::string& name : names) {
        if (!plain.Exist(japanese + name) || !plain.Exist(english + name)) continue;
        // Segments are paired by their index alone, so both files need the same layout. Surplus
        // segments of the longer file are dropped.
        const std::vector<std::string> sources = StringUtil::Pieces(JString::New(plain.GetData(japanese + name).value()), "\t"),
                                       texts = StringUtil::Pieces(JString::New(converted.GetData(english + name).value()), "\t");
        for (std::size_t i = 0; i < std::min(sources.size(), texts.size()); ++i) {
            const std::string& source = sources[i];
            // The cut is made at tabs only, so a segment that runs over the end of a line contains
            // "\n" and is left out.
            const bool isWanted = source != texts[i] && StringEx::Length(source) <= LONGEST && source.find('\n') == source.npos;
            if (isWanted && !IsLatin(source)) rows.insert_or_assign(source, texts[i]);
        }
    }
    return rows;
}

} // namespace text

void Language::StartForceTranslation() {
    const bool isJapanese = Japanese();
    // Read before the state changes: if xls.bytes is missing, the exception leaves the language as
    // it was. Japanese needs no rows and does not open the archive.
    const text::TextMap rows = isJapanese ? text::TextMap() : text::ForcedTranslation::ReadRows();
    const OptBytes rules = Storage::Read(Storage::MEDIA_RESOURCE, false, "force_translation.txt");
    text::ChangeLanguage([&](text::LanguageState& next) {
        if (!isJapanese) next.texts = New<const text::TranslationTable>(*next.texts, rows);
        next.forced = New<const text::ForcedTranslation>(rules ? JString::New(*rules) : "", isJapanese);
    });
}

} // namespace lumistra
