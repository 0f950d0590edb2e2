#pragma once

#include <string>

namespace lumistra {

// The language of all texts. Not built yet: it is Japanese.
class Language {
public:
    static void Init() {}
    static int Get() { return 0; }
    static bool Japanese() { return Get() == 0; }
    static std::string GetLanguageCode() { return Japanese() ? "ja-JP" : "en-US"; }
    static bool IsJoystickEmulation() { return false; } // a developer's switch of the editor
    static void SaveNewLanguage() {}

    static bool IsTranslateEnable() { return translateEnable_; }
    static void SetTranslateEnable(bool enable) { translateEnable_ = enable; }

private:
    inline static bool translateEnable_ = true;
};

} // namespace lumistra
