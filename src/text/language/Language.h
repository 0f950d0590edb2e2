#pragma once
// The language of everything that is shown. Texts stand in code and data in Japanese and are translated when they are shown,
// from any thread. What belongs to the present language is one whole that is exchanged at once, so that nobody ever sees half
// a change; a language that cannot be loaded changes nothing.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "text/language/LanguageConfig.h"
#include "text/language/TranslationTable.h"

#include <cstdint>
#include <exception>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Graphics;
class JarInflater;
class JLocale;
struct LanguagePackInfo;

class Language {
public:
    enum class Languages {
        Japanese,
        English,
        Chinese,
        TraditionalChinese,
        Korean,
        Thai,
        French,
        German,
        Italian,
        Spanish,
        Portuguese,
        Russian,
        Arabic,
        Hindi,
        Turkish,
        Other
    };
    static constexpr int JAPANESE = 0, ENGLISH = 1;
    // The two languages without a pack, where the name of a pack's file is asked for.
    static constexpr const char *ZELUN_JAPANESE = "*Japanese", *ZELUN_ENGLISH = "*English";

    // What the settings keep from start to start.
    static constexpr const char* PREF_LANG_PACK = "_language_pack";                // the chosen language, see SetLanguagePack
    static constexpr const char* PREF_USER_CHANGED = "_language_pack_userchanged"; // 1: it was changed while the program ran
    static constexpr const char* PREF_LANG_MATCH = "_language_pack_match";         // 1: it is that of the device
    static constexpr const char* PREF_LAST_LOCALE = "_language_pack_locale";       // of the device, at the last start
    static constexpr const char* PREF_CUSTOM_LANG_LOCATION = "_language_pack_location"; // where the player's own pack came from
    static constexpr const char* PREF_CUSTOM_LANG_SEND = "_language_pack_send";         // 1: the player agreed to share it
    static constexpr const char* PREF_LANG_NEW = "_language_pack_new";       // how many languages there were at the last notice
    static constexpr const char* CUSTOM_LANG_FILE = "_custom_lang_pack.csv"; // the player's own pack

    // --- Which language it is
    static int Get(); // 0 Japanese, 1 any other
    static int Get(const JLocale& locale);
    static bool Japanese() { return Get() == JAPANESE; }
    static bool English() { return Get() == ENGLISH; }
    static std::string GetLanguageCode(); // "ja-JP", "en-US", or that of the pack
    static int Revision();                // another number after each change, for those who keep what depends on the language
    static Languages GetLanguage();
    static bool JapanesePackage(); // this is the Japanese edition
    static bool IsJapaneseStyleCalendar();
    static bool IsWakachiStyle(); // blanks stand between words
    static bool IsJapaneseStyleTextLayout();
    static bool IsUSA() { return !Japanese() && GetLanguageCode() == "en-US" && IsTranslateEnable(); }

    // --- Translation
    static std::string TranslateText(std::string_view text, bool tabCheck = true); // with tabs, also piece by piece
    // The same without a copy, or none where a quick look shows that the text stays as it is. Such texts are not remembered.
    static Ref<const std::string> FindTranslation(std::string_view text, bool tabCheck = true);
    static std::string TranslateSoftLabel(std::string_view softlabel);
    // The text with its placeholders filled from a list that is separated by tabs.
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, std::int64_t arg) { return LT(text, std::to_string(arg)); }
    static std::string LT(std::string_view text, const std::exception_ptr& error) { return LT(text, ErrorText(error)); }
    // The wording for a game controller; false, and the text itself, where there is none.
    static bool TranslateConsoleText(std::string_view text, std::string& to);
    static void RemoveExpiredTranslateCache(); // at the end of every frame
    static void ClearCache();

    static bool IsTranslateEnable();
    static void SetTranslateEnable(bool enable);
    // Whether the calling thread finds the present language's own pictures and texts first.
    static bool IsUseResourceLanguage() { return !unuseResourceLanguage_; }
    static void SetUseResourceLanguage(bool enable) { unuseResourceLanguage_ = !enable; }

    // --- The game's tables, Japanese and translation side by side
    static void SetTextTable(const text::TextRows& rows);
    static void ClearTextTable();
    static void SetSoftLabelTable(const text::TextRows& rows);
    static void ClearSoftLabelTable();
    static void LoadTranslateTable(); // from the packed tables, or as the game registered it
    static void LoadTranslateTable(const JarInflater& jar);
    static void RegistTranslateTable(std::function<void()> method);

    // Translates also what the tables miss, for developers who check a translation. It stays until the program ends.
    static void StartForceTranslation();

    // --- Choosing a language
    struct PackFile {
        std::string Title, File, Code;
    };
    static void Init(); // chooses by the player's last choice or the device
    static void InitStaticFields();
    // Changes the language, with save for good. The file is one of GetSystemLanguagePackFiles, an empty one for the device's
    // language, none for the present one without a pack, or the address of the player's own pack, whose data comes along. False:
    // it could not be loaded, and nothing has changed.
    static bool SetLanguagePack(const OptText& file, const OptBytes& data = std::nullopt, bool save = false);
    static const std::vector<PackFile>& GetSystemLanguagePackFiles(); // those on offer, as lists show them
    static std::string GetLanguagePackFile();
    static OptText GetCustomLanguagePackLocation();
    static LanguagePackInfo GetLanguagePackInfo(const OptBytes& data);
    static OptText GetTitle(std::string_view code); // in lists; none for languages that name themselves
    static int GetFontScale();                      // of all texts, in percent

    static LanguageConfig::Settings GetSettings();
    static bool IsLanguageSwitch() { return GetSettings().Check(LanguageConfig::Switch); }
    static bool IsLanguageCreate();
    static bool IsJoystickEmulation();

    // --- What a language has of its own
    static const char* GetFolder(int language) { return language == JAPANESE ? "Japanese.lproj" : "English.lproj"; }
    static const char* GetFolder() { return GetFolder(Get()); }
    static std::vector<std::string> GetLanguagePackFolders();
    static std::vector<std::string> GetResourceFolders(); // for the calling thread, the most special first
    // A text resource in the language of the pack, or none where it stays as it is.
    static OptBytes ConvertLanguagePack(std::string_view file, std::span<const std::uint8_t> data);

    // --- The notice that there are new languages
    static constexpr int LANGUAGENEW_STATE_INIT = 0, LANGUAGENEW_STATE_NONE = 1, LANGUAGENEW_STATE_DISP = 2;
    static void CheckNewLanguage();
    static void SaveNewLanguage();
    static void DeleteNewLanguage();
    static void SetNewLanguageState(int state) { newState_ = state; }
    // The frames of its hop and of its animation; -1: they go on by themselves.
    static void DrawNewLanguage(Graphics& g, int x, int y, int yFrame, int sebFrame);

private:
    inline static constinit thread_local bool unuseResourceLanguage_ = false;
    inline static int newState_ = LANGUAGENEW_STATE_INIT, newFrame_ = 0;
};

} // namespace lumistra
