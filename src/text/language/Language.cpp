/*
 * Answers what the present language is and what follows from it: layout, calendar, resource
 * folders, font size, the rules for switching and the notice of new languages. The answers about
 * the language start from what text::CurrentLanguage() returns at the moment of the call, so two
 * calls in a row may see different languages if another thread changes it in between. The notice
 * has its own state in newState_ and newFrame_: CheckNewLanguage decides whether it is shown,
 * DrawNewLanguage draws it, and SaveNewLanguage ends it and stores the count for the next
 * comparison.
 */
#include "text/language/Language.h"

#include "app/Vuvevuvu.h"
#include "base/Hooks.h"
#include "base/JLocale.h"
#include "base/StringEx.h"
#include "engine/KeyValueStore.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/LanguagePack.h"
#include "text/language/LanguageState.h"

#include <array>
#include <utility>

namespace lumistra {

namespace {

// The languages must be given in small letters, since only the code is converted. "ja" matches
// "ja-JP" as well as "JA".
bool BeginsWith(std::string_view code, std::initializer_list<std::string_view> languages) {
    const std::string lower = StringEx::ToLowerCase(code);
    for (const std::string_view language : languages)
        if (lower.starts_with(language)) return true;
    return false;
}

} // namespace

int Language::Get(const JLocale& locale) {
    return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? JAPANESE : ENGLISH;
}

std::string Language::GetLanguageCode() {
    return text::CurrentLanguage()->Code();
}

// Chinese is missing from the table because its region decides: exactly "zh-cn" is Chinese, while
// "zh-tw", "zh-hk" and a bare "zh" are TraditionalChinese.
Language::Languages Language::GetLanguage() {
    const std::string code = StringEx::ToLowerCase(GetLanguageCode());
    static constexpr std::array<std::pair<std::string_view, Languages>, 13> CODES = {{
        {"ja", Languages::Japanese},
        {"en", Languages::English},
        {"ko", Languages::Korean},
        {"th", Languages::Thai},
        {"fr", Languages::French},
        {"de", Languages::German},
        {"it", Languages::Italian},
        {"es", Languages::Spanish},
        {"pt", Languages::Portuguese},
        {"ru", Languages::Russian},
        {"ar", Languages::Arabic},
        {"hi", Languages::Hindi},
        {"tr", Languages::Turkish},
    }};
    for (const auto& [prefix, language] : CODES)
        if (code.starts_with(prefix)) return language;
    if (code == "zh-cn") return Languages::Chinese;
    return code.starts_with("zh") ? Languages::TraditionalChinese : Languages::Other;
}

// The end of the package name decides, in small or capital letters. Where it says nothing, the
// present language does, except for the one PID that then counts as Japanese.
bool Language::JapanesePackage() {
    constexpr int OLDEST_GAME = 8, GAME_WITHOUT_EDITIONS = 122;
    const std::string name = StringEx::ToLowerCase(ZelunPlugin::GetPackageName());
    if (name.empty() || Config::PID == GAME_WITHOUT_EDITIONS) return Japanese();
    if (name.ends_with("ja") || name.ends_with("jal")) return true;
    if (name.ends_with("en") || name.ends_with("enl")) return false;
    return Config::PID == OLDEST_GAME || Japanese();
}

bool Language::IsJapaneseStyleCalendar() {
    return BeginsWith(GetLanguageCode(), {"ja", "zh", "ko"});
}
bool Language::IsWakachiStyle() {
    return !BeginsWith(GetLanguageCode(), {"ja", "zh", "th"});
}
bool Language::IsJapaneseStyleTextLayout() {
    return BeginsWith(GetLanguageCode(), {"ja", "zh", "th", "ar"});
}

bool Language::IsTranslateEnable() {
    return text::CurrentLanguage()->translates;
}
void Language::SetTranslateEnable(bool enable) {
    // An unchanged value returns without exchanging the state.
    if (enable != IsTranslateEnable()) text::ChangeLanguage([enable](text::LanguageState& next) { next.translates = enable; });
}

LanguageConfig::Settings Language::GetSettings() {
    return text::GetLanguageConfig().GetLanguageSettings(GetLanguageCode());
}
bool Language::IsLanguageCreate() {
    return Config::DEBUG;
}
bool Language::IsJoystickEmulation() {
    if (!Config::HOST_EDITOR) return false;
    // The store is read on the UI thread, and the test above keeps this from happening outside the
    // host editor.
    return StringEx::EqualsIgnoreCase(OnUiThread([] { return engine::KeyValueStore::GetText("JOYSTICK_EMULATION"); }),
                                      "joystick");
}

std::string Language::GetLanguagePackFile() {
    return text::CurrentLanguage()->file;
}
OptText Language::GetCustomLanguagePackLocation() {
    // A missing key gives none, which differs from a location that was stored as an empty text.
    if (!Preferences::HasKey(PREF_CUSTOM_LANG_LOCATION)) return std::nullopt;
    return Preferences::GetString(PREF_CUSTOM_LANG_LOCATION);
}
LanguagePackInfo Language::GetLanguagePackInfo(const OptBytes& data) {
    return data ? LanguagePack::ReadInfo(*data) : LanguagePackInfo();
}
OptText Language::GetTitle(std::string_view code) {
    // The order must be that of text::TextColumn, which is the index. THAI has no entry and is
    // therefore ruled out before the array is read.
    constexpr const char* TITLES[] = {"日本語", "English", "中文(简体)", "中文(繁體)", "한국어"}; // by column
    const std::optional<text::TextColumn> column = text::ColumnOf(code);
    return column && *column != text::THAI ? OptText(TITLES[*column]) : std::nullopt;
}
int Language::GetFontScale() {
    // The local reference holds on to the pack for the whole call, even if the language is
    // exchanged meanwhile.
    const Ref<const LanguagePack> pack = text::CurrentLanguage()->pack;
    return pack ? pack->Scale() : 100;
}

std::vector<std::string> Language::GetLanguagePackFolders() {
    const Ref<const LanguagePack> pack = text::CurrentLanguage()->pack;
    return pack ? pack->Folders() : std::vector<std::string>();
}
// The built-in folder comes last and is always there, so the list is never empty.
std::vector<std::string> Language::GetResourceFolders() {
    std::vector<std::string> folders;
    if (IsUseResourceLanguage()) folders = GetLanguagePackFolders();
    folders.emplace_back(GetFolder());
    return folders;
}

// Decides once, until the state is set to INIT again. With 5 stored and 7 on offer the notice is
// shown, with 7 and 7 it is not; without a stored count, -1 is below any size and it is shown.
void Language::CheckNewLanguage() {
    if (newState_ != LANGUAGENEW_STATE_INIT) return;
    newState_ = LANGUAGENEW_STATE_NONE;
    const int known = Preferences::GetInt(PREF_LANG_NEW, -1);
    if (known < static_cast<int>(GetSystemLanguagePackFiles().size())) newState_ = LANGUAGENEW_STATE_DISP;
}
void Language::SaveNewLanguage() {
    const int count = static_cast<int>(GetSystemLanguagePackFiles().size());
    newState_ = LANGUAGENEW_STATE_NONE;
    Preferences::SetInt(PREF_LANG_NEW, count);
    Preferences::Save();
    if (Config::PRINT) Log::Info(std::string(PREF_LANG_NEW) + ":" + std::to_string(count));
}
// Leaves newState_ alone, so the notice returns only after the state is INIT and CheckNewLanguage
// runs again.
void Language::DeleteNewLanguage() {
    Preferences::DeleteKey(PREF_LANG_NEW);
    Preferences::Save();
}
void Language::DrawNewLanguage(Graphics& g, int x, int y, int yFrame, int sebFrame) {
    constexpr int FRAMES = 16, BELOW = 16;
    constexpr float SCALE = 0.75f;
    if (newState_ != LANGUAGENEW_STATE_DISP) return;
    // Goes on with each drawn notice, even when the caller gives both frames itself.
    newFrame_ = (newFrame_ + 1) % FRAMES;
    if (yFrame == -1) yFrame = newFrame_;
    if (sebFrame == -1) sebFrame = newFrame_;
    // Frames 0 to 7 give 0 and frames 8 to 15 give 1, which is taken off y.
    const int hop = yFrame / (FRAMES / 2); // up and down by a pixel
    R::Library::Vuvevuvu::DrawNewText(g, static_cast<float>(x) - 0.5f, static_cast<float>(y - hop + BELOW), sebFrame, SCALE);
}

} // namespace lumistra
