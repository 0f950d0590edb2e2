/*
 * Holds a language with an optional country as a plain value, offers common ones as constants and
 * gives access to the device's default.
 */
#pragma once
// A language and a country.

#include <string>

namespace lumistra {

class JLocale {
public:
    explicit JLocale(std::string language, std::string country = {})
        : language_(std::move(language)), country_(std::move(country)) {}

    // The device's own, asked once.
    static const JLocale& GetDefault();
    static void ForgetDefault(); // for tests

    const std::string& GetLanguage() const { return language_; }
    const std::string& GetCountry() const { return country_; }
    // "en" with "US" gives "en-US", and "en" alone stays "en".
    std::string ToString() const { return country_.empty() ? language_ : language_ + "-" + country_; }

    // Both parts must match: CHINA equals PRC, but not CHINESE, which has no country.
    friend bool operator==(const JLocale&, const JLocale&) = default;

    static const JLocale CANADA, CANADA_FRENCH, CHINA, CHINESE, ENGLISH, FRANCE, FRENCH, GERMAN, GERMANY, ITALIAN, ITALY, JAPAN,
        JAPANESE, KOREA, KOREAN, PRC, ROOT, SIMPLIFIED_CHINESE, TAIWAN, TRADITIONAL_CHINESE, UK, US;

private:
    std::string language_, country_;
};

} // namespace lumistra
