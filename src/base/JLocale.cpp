/*
 * Finds the default locale on first use and keeps it in one shared pointer for all threads.
 * GetDefault reads that pointer atomically and asks the device only when it is empty;
 * ForgetDefault empties it again.
 */
#include "base/JLocale.h"

#include "base/JavaPlugin.h"
#include "engine/KeyValueStore.h"
#include "services/Config.h"

#include <memory>

namespace lumistra {

// Built during static initialization, so static objects of other source files cannot count on them
// being ready.
const JLocale JLocale::CANADA("en", "CA"), JLocale::CANADA_FRENCH("fr", "CA"), JLocale::CHINA("zh", "CN"), JLocale::CHINESE("zh"),
    JLocale::ENGLISH("en"), JLocale::FRANCE("fr", "FR"), JLocale::FRENCH("fr"), JLocale::GERMAN("de"),
    JLocale::GERMANY("de", "DE"), JLocale::ITALIAN("it"), JLocale::ITALY("it", "IT"), JLocale::JAPAN("ja", "JP"),
    JLocale::JAPANESE("ja"), JLocale::KOREA("ko", "KR"), JLocale::KOREAN("ko"), JLocale::PRC("zh", "CN"), JLocale::ROOT(""),
    JLocale::SIMPLIFIED_CHINESE("zh", "CN"), JLocale::TAIWAN("zh", "TW"), JLocale::TRADITIONAL_CHINESE("zh", "TW"),
    JLocale::UK("en", "GB"), JLocale::US("en", "US");

namespace {

std::shared_ptr<const JLocale> defaultLocale; // exchanged whole, from any thread

// An emulated language goes before the device's own, but only in the host editor.
JLocale AskDevice() {
    const std::string emulated = Config::HOST_EDITOR ? engine::KeyValueStore::GetText("LANGUAGE_EMULATION") : "";
    if (emulated.empty()) {
        const JavaPlugin::LocaleNames names = JavaPlugin::GetDefaultLocale();
        return JLocale(names.language, names.country);
    }
    const std::size_t dash = emulated.find('-'); // like "en-US"
    if (dash == std::string::npos) return JLocale(emulated);
    const std::string country = emulated.substr(dash + 1);
    // Whatever follows a second dash is dropped: "en-US-x" gives language "en" and country "US".
    return JLocale(emulated.substr(0, dash), country.substr(0, country.find('-')));
}

} // namespace

const JLocale& JLocale::GetDefault() {
    std::shared_ptr<const JLocale> known = std::atomic_load(&defaultLocale);
    if (!known) {
        // Kept for the whole run, so that the reference stays good.
        known = std::make_shared<const JLocale>(AskDevice());
        std::shared_ptr<const JLocale> expected;
        // Several threads may ask the device at once. The first to store its answer wins; the
        // exchange then fails for the others and puts the winner into expected, so all return the
        // same object.
        if (!std::atomic_compare_exchange_strong(&defaultLocale, &expected, known)) known = expected;
    }
    return *known;
}

// May free the old locale, so references from earlier calls of GetDefault must not be used
// afterwards.
void JLocale::ForgetDefault() {
    std::atomic_store(&defaultLocale, std::shared_ptr<const JLocale>());
}

} // namespace lumistra
