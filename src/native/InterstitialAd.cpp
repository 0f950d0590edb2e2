#include "native/InterstitialAd.h"

#include "base/Hooks.h"
#include "base/StringUtil.h"

namespace lumistra {

std::string InterstitialAd::UnitIdForLanguage(const std::string& adUnitId) {
    if (adUnitId.find('@') == std::string::npos) return adUnitId;
    for (const std::string& entry : util::StringUtil::Split(adUnitId, "@")) {
        const std::vector<std::string> words = util::StringUtil::Split(entry, " ", true);
        if (words.size() > 1 && words[0] == (IsJapanese() ? "ja" : "en")) return words[1];
    }
    return {};
}

// Not built yet: nothing is ever loaded.
void InterstitialAd::DrawLoading(Graphics&) {}

} // namespace lumistra
