/*
 * Lets the player pick a language pack in a native panel, which this form starts once and then
 * asks each frame whether it is finished. The answer is a position in the list of packs, and a new
 * pack is set before the form closes. The callback is shared by the whole class: drawing the
 * button stores it, and a form opened later by a touch runs it.
 */
#include "game/form/start/LanguageForm.h"

#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/JInteger.h"
#include "game/form/FormManager.h"
#include "game/form/service/SignButton.h"
#include "game/form/view/GameView.h"
#include "graphics/context/Graphics.h"
#include "native/ZelunPlugin.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

// BUTTON_VALUE ties the drawn button to its touch test, so both have to use the same one.
constexpr int FORM_ID = 908, BUTTON_VALUE = 20160614;

} // namespace

LanguageForm::LanguageForm() : MyFormBase(FORM_ID) {}

bool LanguageForm::Update() {
    MyFormBase::Update();
    const std::vector<Language::PackFile>& offers = Language::GetSystemLanguagePackFiles();
    if (!std::exchange(isStarted_, true)) {
        std::vector<std::string> titles;
        for (const Language::PackFile& offer : offers) titles.push_back(offer.Title);
        const auto present = std::ranges::find(offers, Language::GetLanguagePackFile(), &Language::PackFile::File);
        // Where the current pack is not among the offers, the panel begins on the first title.
        const int index = present == offers.end() ? 0 : static_cast<int>(present - offers.begin());
        constexpr int WITHOUT_PACKS = 2;
        ZelunPlugin::StartLanguagePanel(titles, index, std::nullopt, WITHOUT_PACKS);
        return true;
    }
    if (!ZelunPlugin::IsLanguagePanelFinish()) return true;
    // Without a confirmation the language stays as it is, and the form closes all the same.
    if (const OptText answer = ZelunPlugin::GetLanguagePanelResult().confirmation) Choose(JInteger::ParseInt(*answer));
    return Pop();
}

void LanguageForm::Choose(int language) {
    const std::vector<Language::PackFile>& offers = Language::GetSystemLanguagePackFiles();
    // The cast turns a negative number into a huge one, so this single test refuses both ends.
    if (static_cast<std::size_t>(language) >= offers.size()) return;
    const std::string& file = offers[static_cast<std::size_t>(language)].File;
    // The order matters: the pack already in use is not set again, and the callback runs only
    // after the new one was accepted.
    if (file != Language::GetLanguagePackFile() && Language::SetLanguagePack(file, std::nullopt, true) && callback_) callback_();
}

// --- The button

void LanguageForm::DrawButton(Graphics& g, std::function<void()> callback, int anchor) {
    constexpr int EDGE = 20;
    if (!Language::IsLanguageSwitch()) return;
    callback_ = std::move(callback);
    GameView& view = *GameView::GetInstance();
    // A middle flag wins over an end flag, and without either the near edge is taken. A size of
    // 240 gives 120, 220 or 20.
    const auto place = [anchor](int size, int middle, int end) {
        return (anchor & middle) != 0 ? size / 2 : (anchor & end) != 0 ? size - EDGE : EDGE;
    };
    SignButton::Draw(g, R::Library::Vuvevuvu::BUTTON_LANGUAGE,
                     place(view.GetGameWidth(), Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
                     place(view.GetGameHeight(), Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM), BUTTON_VALUE);
}

bool LanguageForm::OnButtonTouch(const TouchEvent& e) {
    if (!SignButton::IsTouched(e, BUTTON_VALUE)) return true;
    // Only the release opens the form; the other events of the same touch are just kept from going
    // further.
    if (e.type == TouchEvent::TYPE_UP) FormManagerBase::GetInstance()->Push(New<LanguageForm>());
    return false;
}

} // namespace lumistra
