// Which languages there are, which one the program starts in, and how the player changes it.

#include "app/ActionReplay.h"
#include "app/Dialog.h"
#include "app/IApplication.h"
#include "base/JInteger.h"
#include "base/JLocale.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "base/URLEncoder.h"
#include "online/AnalyticsTracker.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"

#include <algorithm>
#include <cctype>
#include <optional>

namespace lumistra {

using util::StringUtil;

namespace {

using zelun::analytics::AnalyticsTracker;
using PackFiles = std::vector<Language::PackFile>;

// The languages that the program knows of. Built once, on the UI thread, when the program starts.
struct Offers {
    bool isRead = false;
    bool isStarted = false; // changes from now on are the player's
    LanguageConfig config;
    // offered is sorted by priority, so its first entry serves where none suits the device.
    // disabled is kept so that a stored choice can be recognised as switched off.
    PackFiles offered, disabled;
};
Offers& GetOffers() {
    static Offers offers;
    return offers;
}

// What is chosen is kept as one text, the name of a pack's file.
enum class Choice {
    Unchanged, // no text: the base language stays
    Device,    // an empty one: Japanese or English, as the device is set
    BuiltIn,   // Language::ZELUN_JAPANESE or ZELUN_ENGLISH
    Shipped,   // "korean.csv" in the archive of languages, or "korean.csv,korean(cpy).csv" for a pack of two files
    Own,       // anything else: the address from which the player got a pack, which is kept in CUSTOM_LANG_FILE
};
// Only letters, digits and the four signs may stand before ".csv", so neither "a/b.csv" nor
// "a.b.csv" is a shipped name. The unsigned char keeps std::isalnum defined for bytes above 127.
bool IsShippedName(std::string_view name) {
    static constexpr std::string_view ENDING = ".csv", SIGNS = "_-()";
    if (!name.ends_with(ENDING) || name.size() == ENDING.size()) return false;
    name.remove_suffix(ENDING.size());
    return std::ranges::all_of(
        name, [](unsigned char sign) { return std::isalnum(sign) || SIGNS.find(static_cast<char>(sign)) != SIGNS.npos; });
}
// A leading "*" is enough for BuiltIn; the rest of the name isn't looked at. Three names or more
// are taken for an address, even if each would do as a shipped one.
Choice ChoiceOf(const OptText& file) {
    if (!file) return Choice::Unchanged;
    if (file->empty()) return Choice::Device;
    if (file->starts_with('*')) return Choice::BuiltIn;
    const std::vector<std::string> names = StringUtil::Pieces(*file, ",");
    return names.size() <= 2 && std::ranges::all_of(names, IsShippedName) ? Choice::Shipped : Choice::Own;
}

std::optional<JarInflater> OpenArchive() {
    OptBytes archive = Storage::Read(Storage::MEDIA_RESOURCE, false, "language.dat");
    if (!archive) return std::nullopt;
    return JarInflater(std::move(*archive));
}

// Two files with the same title and language make one pack. The copy, which is read first, stands behind.
void AddPacks(PackFiles& files, const JarInflater& archive) {
    // A key has at least the "." between title and code, so no pack from the archive is joined to
    // a file with an empty key.
    std::vector<std::string> keys(files.size()); // of each file; those that are there already have none
    for (const std::string& name : archive.GetFiles().value_or(std::vector<std::string>())) {
        if (name.find('/') != name.npos || !StringEx::ToLowerCase(name).ends_with(".csv")) continue;
        const LanguagePackInfo info = Language::GetLanguagePackInfo(archive.GetData(name));
        const std::string key = info.Title + "." + info.Code;
        const auto known = std::find(keys.begin(), keys.end(), key);
        if (known == keys.end()) {
            keys.push_back(key);
            files.push_back({info.Title, name, info.Code});
            continue;
        }
        // LoadPack takes the first name for the main data and the second for the partial data, so
        // the order counts: "korean.csv" and "korean(cpy).csv" give "korean.csv,korean(cpy).csv"
        // whichever is read first.
        std::string& file = files[known - keys.begin()].File;
        file = name.find("(cpy)") != name.npos ? file + "," + name : name + "," + file;
    }
}

// Codes are compared whole, so the switch for "zh" doesn't touch "zh-cn". A code outside the list
// is not switched off.
bool IsSwitchedOff(std::string_view code) {
    const std::pair<const char*, bool> switches[] = {
        {"zh-cn", Config::LANG_CN_ENABLE}, {"zh", Config::LANG_TW_ENABLE}, {"th", Config::LANG_TH_ENABLE},
        {"ko", Config::LANG_KR_ENABLE},    {"fr", Config::LANG_FR_ENABLE}, {"de", Config::LANG_DE_ENABLE},
        {"it", Config::LANG_IT_ENABLE},    {"es", Config::LANG_ES_ENABLE}, {"pt", Config::LANG_PT_ENABLE},
        {"ru", Config::LANG_RU_ENABLE},    {"ar", Config::LANG_AR_ENABLE}, {"hi", Config::LANG_HI_ENABLE},
        {"tr", Config::LANG_TR_ENABLE},
    };
    return std::any_of(std::begin(switches), std::end(switches),
                       [code](const auto& language) { return !language.second && code == language.first; });
}

void ReadOffers(Offers& offers) {
    // Set first, so that a reading that fails isn't tried again until InitStaticFields drops the
    // offers.
    offers.isRead = true;
    // These two stand outside the try, so they remain candidates even when the archive is absent
    // or can't be read.
    PackFiles files = {{"日本語", Language::ZELUN_JAPANESE, "ja-JP"}, {"English", Language::ZELUN_ENGLISH, "en-US"}};
    try {
        if (const std::optional<JarInflater> archive = OpenArchive()) {
            offers.config.enable_ = true;
            // Has to be loaded before the sort and the split below, which ask it for priorities
            // and settings.
            offers.config.Load(archive->GetData("config.inf"));
            AddPacks(files, *archive);
        }
    } catch (const std::exception& error) {
        if (Config::PRINT) {
            Log::Info("Language", std::current_exception());
            ui::Dialog(ui::Dialog::DIALOG_ERROR, "error", error.what()).Show();
        }
    }
    const auto priority = [&](const Language::PackFile& file) { return offers.config.GetLanguageSettings(file.Code).priority_; };
    // Higher priorities come first. The sort is stable, so equal ones keep their order: Japanese,
    // English, then the packs as the archive lists them.
    std::stable_sort(files.begin(), files.end(), [&](const auto& a, const auto& b) { return priority(a) > priority(b); });
    for (Language::PackFile& file : files) {
        const LanguageConfig::Settings settings = offers.config.GetLanguageSettings(file.Code);
        const bool isDisabled = settings.Check(LanguageConfig::Disable) || IsSwitchedOff(settings.code_);
        if (!isDisabled) {
            // One offered pack with the setting is enough to allow it for the program; a disabled
            // pack adds nothing.
            offers.config.switchable_ |= settings.Check(LanguageConfig::Switch);
            offers.config.creatable_ |= settings.Check(LanguageConfig::Create);
        }
        (isDisabled ? offers.disabled : offers.offered).push_back(std::move(file));
    }
}

// A built-in name alone proves nothing, because ChooseByDevice stores such names, too;
// PREF_USER_CHANGED has to tell whose choice it was.
bool IsPlayersChoice(const std::string& file) {
    switch (ChoiceOf(file)) {
    case Choice::Device: return false;
    case Choice::BuiltIn: return Preferences::GetInt(Language::PREF_USER_CHANGED) != 0;
    default: return true;
    }
}

// Whether the choice of the last start still holds. It does not where the device speaks another language by now, nor where it
// was only the first one on offer, because none suited the device.
bool IsChoiceValid(const Offers& offers, const std::string& file, const std::string& locale) {
    const bool isSameDevice = Preferences::GetString(Language::PREF_LAST_LOCALE) == locale;
    const bool suitsDevice = Preferences::GetInt(Language::PREF_LANG_MATCH) != 0;
    const bool isDisabled = std::ranges::count(offers.disabled, file, &Language::PackFile::File) > 0;
    // Without switchable_ a stored choice is dropped at each start, and the device decides anew.
    return offers.config.switchable_ && isSameDevice && (suitsDevice || IsPlayersChoice(file)) && !isDisabled;
}

// The pack for the device's language and country, or else for its language, or else the first one on offer.
void ChooseByDevice(const Offers& offers) {
    const std::string language = StringEx::ToLowerCase(JLocale::GetDefault().GetLanguage());
    std::string country = StringEx::ToLowerCase(JLocale::GetDefault().GetCountry());
    if (language == "zh" && country == "sg") country = "ch"; // fits no pack, so that any Chinese one is taken
    // A device set to "zh" with "hk" or "mo" thus finds a "zh-TW" pack as an exact fit.
    if (language == "zh" && (country == "hk" || country == "mo")) country = "tw";

    Ptr<const Language::PackFile> exact, close;
    for (const Language::PackFile& file : offers.offered) {
        // In such a build every pack is passed over for a Japanese device, so the first one on
        // offer is taken and marked as not suiting.
        if (Config::LANGUAGE == Language::ENGLISH && language == "ja") continue;
        const std::string code = StringEx::ToLowerCase(file.Code);
        // Of several that fit the last one counts.
        if (code == language + "-" + country) exact = &file;
        // For a device with "pt-PT" a pack "pt-BR" is close but not exact. A code without "-" is
        // compared whole, as substr then takes all of it.
        if (code.substr(0, code.find('-')) == language) close = &file;
    }
    const Ptr<const Language::PackFile> chosen = exact ? exact : close;
    // 0 marks a stopgap, which IsChoiceValid drops at the next start unless it counts as the
    // player's.
    Preferences::SetInt(Language::PREF_LANG_MATCH, chosen ? 1 : 0);
    if (chosen || !offers.offered.empty())
        Preferences::SetString(Language::PREF_LANG_PACK, (chosen ? *chosen : offers.offered.front()).File);
}

void ReadFormats(const Bytes& data) {
    LangPackFormats formats;
    for (const std::string& line : StringUtil::Pieces(StringUtil::WithoutReturns(StringUtil::GetString(data)), "\n")) {
        const std::vector<std::string> fields = StringUtil::Pieces(line, ",");
        // Thrown before the state is changed, so the formats in force stay as they were.
        if (fields.size() < 3) throw FormatException("language_pack_format.txt の解析に失敗");
        // Turns a character's number into the character: "44" gives ",".
        const auto sign = [](const std::string& code) {
            return JString::ValueOf(static_cast<char32_t>(JInteger::ParseInt(code)));
        };
        formats.insert_or_assign(StringEx::ToLowerCase(fields[0]), LangPackFormat{fields[0], sign(fields[1]), sign(fields[2])});
    }
    text::ChangeLanguage([&](text::LanguageState& next) { next.formats = New<const LangPackFormats>(std::move(formats)); });
}

// Packs and addresses stand on the English base: "korean.csv" gives ENGLISH, and of the names only
// that of built-in Japanese gives JAPANESE.
int BaseOf(const OptText& file, int current) {
    switch (ChoiceOf(file)) {
    case Choice::Unchanged: return current;
    case Choice::Device: return text::DeviceLanguage();
    default: return *file == Language::ZELUN_JAPANESE ? Language::JAPANESE : Language::ENGLISH;
    }
}

struct PackData {
    OptBytes data, partial;
};

// None where the player's own pack is gone.
std::optional<PackData> LoadPack(const OptText& file, const OptBytes& data) {
    // Data that is handed over wins over whatever the name says, and nothing is read from storage.
    if (data) return PackData{data, {}};
    const Choice choice = ChoiceOf(file);
    if (choice == Choice::Own) {
        OptBytes own = Storage::Read(Storage::MEDIA_DATAFOLDER, true, Language::CUSTOM_LANG_FILE);
        return own ? std::optional(PackData{std::move(own), {}}) : std::nullopt;
    }
    // An empty PackData, not nullopt: a built-in language needs no pack, and nullopt would make
    // SetLanguagePack fail.
    if (choice != Choice::Shipped) return PackData();
    const std::optional<JarInflater> archive = OpenArchive();
    const std::vector<std::string> names = StringUtil::Pieces(*file, ",");
    PackData pack;
    if (archive) pack.data = archive->GetData(names[0]);
    if (!pack.data) throw IOException(names[0] + " is missing");
    // The archive is there at this point, or pack.data would be empty and the line above would
    // have thrown.
    if (names.size() > 1) pack.partial = archive->GetData(names[1]);
    return pack;
}

// All is done in one change, so if the pack or the game's tables throw, the language before it
// stays in force as a whole.
void Apply(const OptText& file, const PackData& pack) {
    text::ChangeLanguage([&](text::LanguageState& next) {
        next.base = BaseOf(file, next.base);
        next.file = file.value_or("");
        next.pack = pack.data ? New<const LanguagePack>(*pack.data, pack.partial) : nullptr;
        next.code = pack.data ? next.pack->Code() : "";
        if (next.base == Language::JAPANESE) { // the game may have no tables that replace the English ones
            next.texts = nullptr;
            next.softLabels = nullptr;
        }
        // Comes last, because reading the tables depends on the base and the pack set above.
        text::LoadGameTexts();
    });
}

// A pack from the net may be shared with other players, when its player agrees.
void KeepOwnPack(const std::string& location, const OptBytes& data) {
    // The same address as last time keeps the earlier answer and asks nothing. The new address may
    // therefore be stored only after this comparison.
    if (Preferences::GetString(Language::PREF_CUSTOM_LANG_LOCATION) != location) {
        ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, "Message",
                          "Data downloaded.\nUpload language pack and creator's name to Omvara for sharing?\n"
                          "No personal data will be sent.");
        Preferences::SetInt(Language::PREF_CUSTOM_LANG_SEND, dialog.Show() == ui::Dialog::BUTTON_YES ? 1 : 0);
    }
    Preferences::SetString(Language::PREF_CUSTOM_LANG_LOCATION, location);
    // Without data the pack came from this very file, and there is nothing to write.
    if (data) Storage::Write(Storage::MEDIA_DATAFOLDER, true, Language::CUSTOM_LANG_FILE, data);
}

void CountChoice(const OptText& file, bool save) {
    const Ref<const text::LanguageState> state = text::CurrentLanguage();
    const Choice choice = ChoiceOf(file);
    // Everything but a built-in choice is counted by the code of the language in force, so Apply
    // has to come before this.
    std::vector<std::string> path = {choice == Choice::BuiltIn ? *file : state->Code()};
    if (choice == Choice::Own && Preferences::GetInt(Language::PREF_CUSTOM_LANG_SEND) == 1)
        path = {state->Code(), state->pack ? state->pack->Author() : "", URLEncoder::Encode(*file)};
    AnalyticsTracker::TrackPageView(false, service_settings::LANGUAGE_TRACKING_ID, path);
    if (save) AnalyticsTracker::DispatchPageView();
}

void TellFailure(const std::exception& error) {
    const std::string_view message = utf8::Trim(error.what());
    ui::Dialog(ui::Dialog::DIALOG_INFO, "Error", message.empty() ? "An error has occurred." : message).Show();
}

} // namespace

const LanguageConfig& text::GetLanguageConfig() {
    return GetOffers().config;
}
const std::vector<Language::PackFile>& Language::GetSystemLanguagePackFiles() {
    return GetOffers().offered;
}

void Language::Init() {
    SetUseResourceLanguage(true);
    // Has to come before the offers are looked at, since it resets them and so makes them be read
    // again.
    if (Config::MULTIPLE_PACKAGE) InitStaticFields();
    Offers& offers = GetOffers();
    // Keeps the calls of SetLanguagePack below from being marked as the player's changes.
    offers.isStarted = false;
    if (!offers.isRead) ReadOffers(offers);

    const std::string locale = JLocale::GetDefault().ToString();
    if (Preferences::HasKey(PREF_LANG_PACK) && !IsChoiceValid(offers, Preferences::GetString(PREF_LANG_PACK), locale))
        Preferences::DeleteKey(PREF_LANG_PACK);
    // Written after IsChoiceValid has compared the old value, or a changed device would go
    // unnoticed.
    Preferences::SetString(PREF_LAST_LOCALE, locale);
    if (!Preferences::HasKey(PREF_LANG_PACK)) ChooseByDevice(offers);

    if (const OptBytes formats = Storage::Read(Storage::MEDIA_RESOURCE, false, "language_pack_format.txt")) {
        // The formats go first, because ConvertLanguagePack gives nothing without them.
        ReadFormats(*formats);
        const auto applyChoice = [] { return SetLanguagePack(Preferences::GetString(PREF_LANG_PACK)); };
        // There are three attempts: the stored choice, then one by the device, then a built-in
        // language, which needs no pack data.
        if (!applyChoice()) {
            ChooseByDevice(offers);
            if (!applyChoice()) SetLanguagePack(Japanese() ? ZELUN_JAPANESE : ZELUN_ENGLISH);
        }
    }
    text::ChangeLanguage([](text::LanguageState&) {}); // completes it with what files hold
    if (IApplication::GetCurrentApp()) IApplication::GetCurrentApp()->AddUpdated(&RemoveExpiredTranslateCache);
    CheckNewLanguage();
    const bool isDevelopment = Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
    if (isDevelopment && Preferences::GetString("DEVCMD_FORCE_TRANSLATION") == "on") StartForceTranslation();
    offers.isStarted = true;
}

// Takes back what Init and the game have set up. With no loader LoadGameTexts goes back to
// "xls.dat", and the update hook is removed because Init adds it again.
void Language::InitStaticFields() {
    GetOffers() = Offers();
    newState_ = LANGUAGENEW_STATE_INIT;
    RegistTranslateTable(nullptr);
    text::ForgetLanguage();
    if (IApplication::GetCurrentApp()) IApplication::GetCurrentApp()->RemoveUpdated(&RemoveExpiredTranslateCache);
}

// A choice that cannot be stored holds until the program ends.
bool Language::SetLanguagePack(const OptText& file, const OptBytes& data, bool save) {
    if (Config::PRINT) Log::Info("SetLanguagePack[" + JString::ValueOf(file) + "]");
    const bool isOwn = ChoiceOf(file) == Choice::Own;
    try {
        const std::optional<PackData> pack = LoadPack(file, data);
        // An own pack that is gone fails without a dialog; one that can't be used tells the player
        // why.
        if (!pack) return false;
        Apply(file, *pack);
    } catch (const std::exception& error) {
        Log::Info("SetLanguagePack", std::current_exception());
        if (isOwn) TellFailure(error);
        return false;
    }
    try {
        if (save && isOwn) KeepOwnPack(*file, data);
        // No file is stored as the empty text, which the next start reads as Choice::Device.
        if (save) Preferences::SetString(PREF_LANG_PACK, file.value_or(""));
        if (file && GetOffers().isStarted) Preferences::SetInt(PREF_USER_CHANGED, 1);
        Preferences::Save();
        CountChoice(file, save);
    } catch (const std::exception&) {
        Log::Info("keeping the language", std::current_exception());
    }
    return true;
}

} // namespace lumistra
