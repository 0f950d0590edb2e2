/*
 * Reads the rules for languages from a text file and answers, for one language, which priority and
 * flags hold. Load hands each trimmed line to Reader, which finds the section headings, skips
 * sections meant for other editions and writes the keys of the rest straight into the config.
 * GetLanguageSettings then combines the entry of a language, the file's global flag and Defaults,
 * in this order. The defaults depend on enable_, on Config and, for several languages, on the
 * present language, so the same file can give other answers later.
 */
#include "text/language/LanguageConfig.h"

#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "services/Config.h"
#include "text/language/Language.h"

#include <algorithm>
#include <initializer_list>

namespace lumistra {

namespace {

// Stored codes and the codes asked for both pass through here, so they can be compared with a
// plain ==.
std::string Normal(std::string_view code) {
    return StringEx::ToLowerCase(utf8::Trim(code));
}

// The rest of a line that is being matched from the left.
class Rest {
public:
    // Keeps a view and no copy, so the text must outlive it. Copies are cheap and serve as points
    // to return to when a match fails.
    explicit Rest(std::string_view text) : text_(text) {}

    Rest& SkipBlanks() {
        std::size_t blanks = 0;
        // "blanks" follows "next" only after a sign has proved to be blank. For "  en" it stops at
        // 2, although "next" has already passed the "e".
        for (std::size_t next = 0; next < text_.size() && utf8::IsWhiteSpace(utf8::Next(text_, next));) blanks = next;
        text_.remove_prefix(blanks);
        return *this;
    }
    void SkipSign() {
        std::size_t position = 0;
        utf8::Next(text_, position);
        text_.remove_prefix(position);
    }
    // The word must be in small letters. When it does not match, the rest stays where it was; an
    // empty word always matches.
    bool Accept(std::string_view word) { // in small or capital letters
        if (StringEx::ToLowerCase(text_.substr(0, word.size())) != word) return false;
        text_.remove_prefix(word.size());
        return true;
    }

private:
    std::string_view text_;
};

// A heading ends with its tag, as in " en]", or without one, as in "]". One sign of any kind may precede it: ":en]".
std::optional<std::string_view> FindTag(Rest ending) {
    // For ":en]" the start behind the sign finds "en". For "en]" that start sees "n]" and fails,
    // and the second one finds it. With an unknown tag such as "fr]" both fail, and the line is no
    // heading.
    ending.SkipBlanks();
    Rest behindSign = ending;
    behindSign.SkipSign();
    for (const Rest& start : {behindSign, ending}) {
        for (const std::string_view tag : {"ja", "en", "mu", ""}) {
            Rest rest = start;
            if (rest.Accept(tag) && rest.SkipBlanks().Accept("]")) return tag;
        }
    }
    return std::nullopt;
}

// The tag of a heading "[words tag]" anywhere in the line. One that is never tagged, as "[config]", has an empty one.
constexpr bool TAGGED = true, UNTAGGED = false;
// Blanks between the words may be missing, so "[globalsettings]" also counts, and whatever follows
// the "]" is ignored. A "[" that leads to no match does not end the search.
std::optional<std::string_view> FindHeading(std::string_view line, std::initializer_list<std::string_view> words, bool tagged) {
    for (std::size_t at = line.find('['); at != line.npos; at = line.find('[', at + 1)) {
        Rest rest(line.substr(at + 1));
        if (!std::all_of(words.begin(), words.end(), [&](auto word) { return rest.SkipBlanks().Accept(word); })) continue;
        if (tagged) {
            if (const auto tag = FindTag(rest)) return tag;
        } else if (rest.SkipBlanks().Accept("]")) {
            return "";
        }
    }
    return std::nullopt;
}

// Priority 3 becomes 300, and Load then adds between 1 and the number of entries. Up to 100
// entries, a lower priority can therefore not overtake a higher one.
constexpr int PRIORITY_STEP = 100; // leaves room for the order of the lines

bool IsKeySign(char sign) {
    return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z') || (sign >= '0' && sign <= '9');
}

} // namespace

LanguageConfig::Settings::Settings(std::string_view code, int priority, int flag)
    : code_(Normal(code)), priority_(priority), flag_(flag) {}

// An empty value thus reads the same as -1, the mark for "not set".
std::optional<int> LanguageConfig::TryReadInt(std::string_view value) {
    value = utf8::Trim(value);
    return value.empty() ? -1 : JInteger::TryParseInt(value);
}

// "switch | create" gives 1 | 2 = 3. One unknown word spoils the whole value, even if the others
// are known.
std::optional<int> LanguageConfig::TryReadFlag(std::string_view value) {
    if (value.empty()) return Empty;
    int flag = None;
    for (const std::string& piece : util::StringUtil::Split(value, "|", false, true, false)) {
        const std::string word = Normal(piece);
        if (word == "switch")
            flag |= Switch;
        else if (word == "create")
            flag |= Create;
        else if (word == "disable")
            flag |= Disable;
        else
            return std::nullopt;
    }
    return flag;
}

// Reads the file line by line. A section without a tag applies when none of its kind has applied before it.
class LanguageConfig::Reader {
public:
    explicit Reader(LanguageConfig& config) : config_(config) {}

    // False makes Load throw. Headings are looked for before the section is tested, as an ignored
    // section could otherwise never end. Lines before the first heading are ignored too, whatever
    // they contain.
    bool Read(const std::string& line) {
        if (line.empty() || line.starts_with(";") || BeginSection(line)) return true;
        if (section_ == Section::Ignored) return true;
        // The first "=" that has letters or digits in front of it.
        for (std::size_t at = line.find('='); at != line.npos; at = line.find('=', at + 1)) {
            const std::string_view before = utf8::Trim(std::string_view(line).substr(0, at));
            // Searching backwards finds the run of letters and digits directly before the "=". "my
            // key = 3" gives the key "key"; where no such sign stands there, the next "=" is
            // tried.
            const auto end = std::find_if_not(before.rbegin(), before.rend(), &IsKeySign);
            if (end == before.rbegin()) continue;
            const std::string key(end.base(), before.end());
            return ReadKey(Normal(key), std::string(utf8::Trim(std::string_view(line).substr(at + 1))));
        }
        return false;
    }

private:
    enum class Section { Ignored, Config, Global, Language };

    bool BeginSection(const std::string& line) {
        if (FindHeading(line, {"config"}, UNTAGGED))
            section_ = Section::Config;
        else if (const auto tag = FindHeading(line, {"global", "settings"}, TAGGED))
            section_ = Applies(*tag, hasGlobal_) ? Section::Global : Section::Ignored;
        else if (const auto tag = FindHeading(line, {"language", "settings"}, TAGGED))
            section_ = Applies(*tag, hasLanguage_) ? Section::Language : Section::Ignored;
        else
            return false;
        return true;
    }
    // Any value other than the two named ones counts as several languages.
    static std::string_view EditionTag() {
        switch (Config::LANGUAGE) {
        case JapaneseOnly: return "ja";
        case EnglishFirst: return "en";
        default: return "mu";
        }
    }
    // A tag of this edition always applies, so sections may add up. In the English edition,
    // "[global settings]" behind "[global settings en]" is ignored; in the reverse order both
    // apply and the later flag wins. Global and language sections are counted apart.
    static bool Applies(std::string_view tag, bool& hasApplied) {
        const bool applies = tag == EditionTag() || (tag.empty() && !hasApplied);
        hasApplied |= applies;
        return applies;
    }

    // False: the value is wrong. Unknown keys are no mistake.
    bool ReadKey(const std::string& key, const std::string& value) {
        if (section_ == Section::Config) return key != "version" || Set(config_.version_, TryReadInt(value));
        if (section_ == Section::Global) return key != "flag" || Set(config_.flag_, TryReadFlag(value));
        return ReadLanguageKey(key, value);
    }
    // "code" begins a language, to which the other keys belong. A "!" in it switches the language off.
    bool ReadLanguageKey(const std::string& key, const std::string& value) {
        if (key == "code") {
            // "!fr" is stored as "fr" with the flag Disable.
            config_.settings_.emplace_back(util::StringUtil::Replace(value, "!", ""));
            if (value.find('!') != value.npos) config_.settings_.back().flag_ = Disable;
            return true;
        }
        if (key != "priority" && key != "flag") return true;
        // Priority and flag need an entry to go to, so either of them before the first "code" is a
        // mistake.
        if (config_.settings_.empty()) return false;
        Settings& entry = config_.settings_.back();
        if (key == "priority") {
            const bool isNumber = Set(entry.priority_, TryReadInt(value));
            entry.priority_ *= PRIORITY_STEP;
            return isNumber;
        }
        const std::optional<int> flag = TryReadFlag(value);
        // Empty has to be replaced and not combined, because its bits include those of the real
        // flags. For "!fr" with "flag = switch" the result is 4 | 1 = 5, so the language stays
        // disabled.
        if (flag) entry.flag_ = entry.flag_ == Empty ? *flag : entry.flag_ | *flag;
        return flag.has_value();
    }
    static bool Set(int& target, std::optional<int> value) {
        if (value) target = *value;
        return value.has_value();
    }

    LanguageConfig& config_;
    Section section_ = Section::Ignored;
    bool hasGlobal_ = false, hasLanguage_ = false;
};

void LanguageConfig::Load(const OptBytes& src) {
    if (!src) return;
    // Clearing first keeps a second file from adding to the entries of the one before. version_ is
    // not reset and keeps its value until a file names another.
    settings_.clear();
    flag_ = Empty;
    Reader reader(*this);
    int number = 0;
    for (const std::string& text : util::StringUtil::Split(util::StringUtil::GetString(*src), "\n", false, true, false)) {
        const std::string line(utf8::Trim(text));
        ++number;
        if (reader.Read(line)) continue;
        // Leaves before the order of the lines is added, so the entries read so far keep their
        // bare priorities.
        throw Exception("Failed to load language setting.\r\n" + JString::ValueOf(number) + ":" +
                        util::StringUtil::Replace(line, "\t", " "));
    }
    // Earlier lines come first among equals. Who is named without a priority is thus among the last, whatever the defaults say.
    for (std::size_t i = 0; i < settings_.size(); ++i) settings_[i].priority_ += static_cast<int>(settings_.size() - i);
}

// "zh-TW" looks for "zh-tw" first and then for "zh"; from the latter the result also takes its
// code_. A language that is not listed starts with nothing set and is completed below.
LanguageConfig::Settings LanguageConfig::GetLanguageSettings(std::string_view code) const {
    const std::string whole = Normal(code), language = whole.substr(0, whole.find('-'));
    const auto find = [&](const std::string& name) {
        return std::find_if(settings_.begin(), settings_.end(), [&](const Settings& entry) { return entry.code_ == name; });
    };
    auto entry = find(whole);
    if (entry == settings_.end()) entry = find(language);
    Settings settings = entry == settings_.end() ? Settings(whole) : *entry;

    // The file's own global flag must come before the defaults, which would otherwise fill the gap
    // and hide it.
    if (settings.flag_ == Empty) settings.flag_ = flag_;
    const Settings defaults = Defaults(language);
    if (settings.priority_ == -1) settings.priority_ = defaults.priority_;
    if (settings.flag_ == Empty) settings.flag_ = defaults.flag_;
    return settings;
}

// Expects the part before the "-" in small letters, as the comparisons with "ja" and "en" are
// exact.
LanguageConfig::Settings LanguageConfig::Defaults(std::string_view language) const {
    constexpr int FIRST = 2 * PRIORITY_STEP, SECOND = PRIORITY_STEP, LAST = 0;
    const auto rule = [&](int priority, int flag) { return Settings(language, priority, flag); };
    const bool isJapanese = language == "ja", isEnglish = language == "en";
    // Japanese and English come before all others, and the one named before both.
    const auto placeWhenFirstIs = [&](std::string_view first) {
        if (language == first) return FIRST;
        return isJapanese || isEnglish ? SECOND : LAST;
    };
    // Several languages without English amount to the Japanese edition, so the same rules serve
    // both.
    const bool isJapaneseAlone = Config::LANGUAGE == MultiLanguage && !Config::LANG_EN_ENABLE;
    switch (isJapaneseAlone ? JapaneseOnly : Config::LANGUAGE) {
    case JapaneseOnly:
        if (!isJapanese) return rule(LAST, Disable);
        // An archive raises Japanese to the front but does not allow switching here.
        return rule(enable_ ? FIRST : LAST, None);
    case EnglishFirst:
        if (enable_) return rule(placeWhenFirstIs("en"), Switch | Create);
        return rule(LAST, isEnglish ? None : Disable);
    case MultiLanguage: {
        // With an archive and Japanese as the present language, "ja" gets 200, "en" 100 and "fr"
        // 0. Without one, only the present language is offered.
        const std::string_view current = Language::Japanese() ? "ja" : "en";
        if (enable_) return rule(placeWhenFirstIs(current), Switch | Create);
        return language == current ? rule(FIRST, None) : rule(LAST, Disable);
    }
    default: return rule(LAST, None);
    }
}

} // namespace lumistra
