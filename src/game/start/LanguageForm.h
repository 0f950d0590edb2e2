#pragma once
// The choice of language, and the button on the title that opens it. Where players may make languages of their own, it also
// fetches one, and sends all texts to the translators' site.

#include "core/Array.h"
#include "core/Utf8.h"
#include "game/frame/MyFormBase.h"
#include "text/language/Language.h"

#include <functional>
#include <string>
#include <vector>

namespace lumistra {

class LanguageForm : public MyFormBase {
public:
    // AFTER_FAILURE: a pack could not be fetched, and the panel shows its address again. WITHOUT_PACKS: players make none here.
    enum Mode { CHOOSE, AFTER_FAILURE, WITHOUT_PACKS };
    explicit LanguageForm(Mode mode = CHOOSE);
    const char* ClassName() const override { return "LanguageForm"; }
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }
    bool Update() override;

    // Those of the game, and the player's own one.
    static std::vector<Language::PackFile> GetOffers();
    // What the panel may answer beside the number of an offer. The value is the address of a pack, or "ja" for Japanese texts.
    enum Command { FETCH_PACK = -1, SEND_TEXTS = -2, OPEN_HELP = -3 };
    static void Follow(int answer, const OptText& value);

    // In the corner or at the edge that the anchor names. The callback runs when another language was chosen.
    static void DrawButton(Graphics& g, std::function<void()> callback, int anchor);
    static bool OnButtonTouch(const TouchEvent& e); // false: the button was touched

private:
    static void Apply(const std::string& pack, const OptBytes& data);
    static void FetchPack(const std::string& address);
    static void SendTexts(bool inJapanese);

    inline static std::function<void()> callback_; // that DrawButton was given last
    inline static OptText downloadUrl_;            // of the last pack that was fetched
    const Mode mode_;
    bool isStarted_ = false;
};

} // namespace lumistra
