#pragma once
// Which languages the game offers, in what order, and whether the player may change between them: the rules of a text file,
// completed by the defaults of the build.
//     [global settings]         ; for all that follows no rule of its own
//     flag = switch
//     [language settings en]    ; of the English build; "ja", "mu" for several languages, or nothing for all others
//     code = zh-tw
//     priority = 3

#include "core/Array.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class LanguageConfig {
public:
    enum Flag : int {
        None = 0,
        Switch = 1,  // the player may change to and from this language
        Create = 2,  // a pack may be created for it
        Disable = 4, // it is not offered
        Empty = 255, // not set yet
    };

    enum Edition : int { MultiLanguage = -1, JapaneseOnly = 0, EnglishFirst = 1 }; // the values of Config::LANGUAGE

    struct Settings {
        explicit Settings(std::string_view code, int priority = -1, int flag = Empty);
        bool Check(Flag flag) const { return (flag_ & flag) != 0; }

        std::string code_; // in lower case
        int priority_;     // higher ones come first; -1 not set
        int flag_;
    };

    // Throws with the line that is wrong; what came before it stays. No data changes nothing.
    void Load(const OptBytes& src);
    // The rules for a language, completed by the defaults.
    Settings GetLanguageSettings(std::string_view code) const;

    // An empty text is -1. None where the text is no number.
    static std::optional<int> TryReadInt(std::string_view value);
    // Words joined by "|"; an empty text is Empty. None where a word is unknown.
    static std::optional<int> TryReadFlag(std::string_view value);

    int version_ = 0;
    int flag_ = Empty; // for languages without their own
    std::vector<Settings> settings_;
    // Filled in by Language::Init.
    bool switchable_ = false, creatable_ = false;
    bool enable_ = false; // there is an archive of languages

private:
    class Reader;
    Settings Defaults(std::string_view language) const; // what holds where the file says nothing
};

} // namespace lumistra
