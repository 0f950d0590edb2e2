#pragma once
// Everything that belongs to the language in force. It is never changed, only replaced as a whole.

#include "core/Ref.h"
#include "text/language/LanguageConfig.h"
#include "text/language/LanguagePack.h"
#include "text/language/TranslationTable.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>

namespace lumistra::text {

class ForcedTranslation;
using TextSet = std::unordered_set<std::string, TextHash, std::equal_to<>>;

struct LanguageState {
    LanguageState(); // Japanese, without anything that is read from files

    int base = 0; // 0 Japanese, 1 any other
    bool translates = true;
    std::string file, code; // of the pack; no code stands for that of the base language
    Ref<const LanguagePack> pack;

    Ref<const TranslationTable> texts; // of the game
    Ref<const TextMap> softLabels;
    Ref<const TextSet> defined; // sources whose translation the pack changed
    Ref<const LangPackFormats> formats;
    Ref<const ForcedTranslation> forced; // only while developers check a translation

    // Made by Complete from what stands above.
    Ref<const TranslationTable> builtInTexts;
    Ref<const TextMap> builtInSoftLabels, multiLanguageTexts, consoleTexts;

    void Complete();
    bool IsJapanese() const { return base == 0; }
    std::string Code() const { return !code.empty() ? code : IsJapanese() ? "ja-JP" : "en-US"; }

    std::string Translate(std::string_view text, bool tabCheck) const;
    bool LeavesAsIs(std::string_view text) const; // a quick look at all that Translate asks
    std::string TranslateSoftLabel(std::string_view label) const;
    std::string TranslateConsoleText(std::string text) const;

private:
    std::string Lookup(std::string_view text, bool tabCheck) const;
    std::optional<std::string> WithClosingTags(std::string_view text) const;
    std::string TranslatePlain(std::string_view text, bool isForced) const;
    const std::string* MultiLanguage(std::string_view text) const;
};

// The first row of each source counts.
Ref<const TextMap> MakeLabels(const TextRows& rows);

// The state in force, from any thread.
Ref<const LanguageState> CurrentLanguage();
// Replaces it by a changed copy, which the changing thread sees at once and all others when it is complete. Nothing happens
// when the change throws.
void ChangeLanguage(const std::function<void(LanguageState&)>& change);
void ForgetLanguage(); // the next use starts anew, from the device's language
int DeviceLanguage();  // 0 Japanese, 1 any other; a build may be for one of them alone

// The tables that the game brings along, in the language in force. Throws when the pack does not fit them.
void LoadGameTexts();

// Which languages are offered, and by what rules.
const LanguageConfig& GetLanguageConfig();

// Translations of the program's own texts, by their Japanese or English text. Empty without the file of built-in packs.
TextMap GetBuiltInLanguagePack(std::string_view code, bool isFromJapanese);

} // namespace lumistra::text
