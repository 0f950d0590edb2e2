/*
 * Runs the native language panel as a form and carries out what the player chose there. The first
 * Update hands the offers to the panel, and later ones wait until it has finished. The answer then
 * goes to Follow, which switches to a pack, fetches one, sends the texts out or opens the help
 * page. Follow and its helpers are static, as the form has popped itself by then; the callback and
 * the last address are therefore shared by all instances.
 */
#include "game/start/LanguageForm.h"

#include "app/Vuvevuvu.h"
#include "base/JInteger.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/HttpForm.h"
#include "game/service/SignButton.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "services/CRC64.h"
#include "services/Http.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"
#include "text/language/LangPackRecord.h"
#include "text/language/LanguagePackMaker.h"
#include "world/MyConfig.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FORM_ID = 908, BUTTON_VALUE = 20160614; // which no other form and no other sign has

} // namespace

LanguageForm::LanguageForm(Mode mode)
    : MyFormBase(FORM_ID), mode_(mode == CHOOSE && !Language::IsLanguageCreate() ? WITHOUT_PACKS : mode) {}

// The order matters: the panel answers with an index into this list, and Follow builds the list
// anew to look it up. The player's own pack comes last, so its presence shifts no other index.
std::vector<Language::PackFile> LanguageForm::GetOffers() {
    std::vector<Language::PackFile> offers = Language::GetSystemLanguagePackFiles();
    const OptText location = Language::GetCustomLanguagePackLocation();
    if (!location || location->empty()) return offers;
    // A pack that cannot be read is logged and left out, and the game's own languages can still be
    // chosen.
    try {
        if (const OptBytes pack = Storage::Read(Storage::MEDIA_DATAFOLDER, true, Language::CUSTOM_LANG_FILE)) {
            const LanguagePackInfo about = Language::GetLanguagePackInfo(pack);
            // A pack titled "Pirate" by "crew" is offered as "Pirate@crew", one without an author
            // as "Pirate".
            offers.push_back({about.Title + (about.Author.empty() ? "" : "@" + about.Author), *location, about.Code});
        }
    } catch (const std::exception&) {
        Log::Info("the player's own language", std::current_exception());
    }
    return offers;
}

bool LanguageForm::Update() {
    MyFormBase::Update();
    if (!std::exchange(isStarted_, true)) {
        const std::vector<Language::PackFile> offers = GetOffers();
        std::vector<std::string> titles;
        for (const Language::PackFile& offer : offers) titles.push_back(offer.Title);
        const auto present = std::ranges::find(offers, Language::GetLanguagePackFile(), &Language::PackFile::File);
        const int index = present == offers.end() ? 0 : static_cast<int>(present - offers.begin());
        // An address kept from an earlier fetch goes before that of the installed pack, so a
        // mistyped one comes back for correction.
        if (!downloadUrl_) downloadUrl_ = Language::GetCustomLanguagePackLocation();
        ZelunPlugin::StartLanguagePanel(titles, index, downloadUrl_, mode_);
        return true;
    }
    if (!ZelunPlugin::IsLanguagePanelFinish()) return true;
    const ZelunPlugin::PanelResult answer = ZelunPlugin::GetLanguagePanelResult();
    // Leaves before acting, since Follow may push a form of its own. A panel closed without
    // confirmation changes nothing.
    Pop();
    if (answer.confirmation) Follow(JInteger::ParseInt(*answer.confirmation), answer.text);
    return true;
}

void LanguageForm::Follow(int answer, const OptText& value) {
    if (answer == FETCH_PACK) return FetchPack(value.value_or(""));
    if (answer == SEND_TEXTS) return SendTexts(value == "ja");
    if (answer == OPEN_HELP) return void(Canvas::OpenBrowser(std::string(service_settings::LANGUAGE_HELP_PAGE)));
    const std::vector<Language::PackFile> offers = GetOffers();
    // The cast turns a negative answer that is no command into a huge number, so one test rejects
    // both ends: -4 fails just as an index past the last offer does.
    if (static_cast<std::size_t>(answer) >= offers.size()) return;
    const std::string& file = offers[answer].File;
    // Choosing the current language again neither reloads it nor runs the callback.
    if (file != Language::GetLanguagePackFile()) Apply(file, std::nullopt);
}

void LanguageForm::Apply(const std::string& pack, const OptBytes& data) {
    if (Language::SetLanguagePack(pack, data, true) && callback_) callback_();
}

// --- Languages of players

void LanguageForm::FetchPack(const std::string& address) {
    downloadUrl_ = address;
    const auto fetch = [address](HttpForm::ResultData& result) {
        result.Add("pack", Http::Connect(address, std::nullopt, false));
    };
    const auto use = [address](const HttpForm::ResultData& result) {
        if (result.Succeed) return Apply(address, std::any_cast<Bytes>(result.Get("pack")));
        FormManager& forms = *FormManager::GetInstance();
        forms.Push(New<LanguageForm>(AFTER_FAILURE));
        forms.Push(SubForm::MakeDialog(result.Error)); // above it, so it shows first
    };
    const Ref<HttpForm> progress = New<HttpForm>(fetch, use);
    // The second step looks at Succeed and brings the panel back itself, so the form is told to
    // leave failures alone.
    progress->ProcessError = false;
    FormManager::GetInstance()->Push(progress);
}

namespace {

// Only when the site does not have the same text already.
void Send(const std::string& file, const std::string& text) {
    // The cast keeps only the lower 32 bits of the CRC, and both calls below must get this same
    // number.
    const int version = MyConfig::APPLI_VERSION, check = static_cast<int>(CRC64::GetValue(AsBytes(text)));
    if (ZelunBase::ConnectLangPackCheck(file, version, check)) ZelunBase::ConnectLangPackSet(file, version, check, text);
}

} // namespace

void LanguageForm::SendTexts(bool inJapanese) {
    const auto send = [inJapanese](HttpForm::ResultData& result) {
        constexpr bool SEPARATE = true;
        const auto [file, untranslated, translated] =
            LanguagePackMaker::MakeLangPackTemplate(inJapanese, MyConfig::APPLI_VERSION, SEPARATE);
        const std::string name = file.substr(0, file.rfind('.'));
        // With a translation, "texts.csv" is sent as "texts(org).csv" and "texts(cpy).csv".
        // Without one it goes under its own name, and the copy's name stays empty.
        const std::string original = translated ? name + "(org).csv" : file, copy = translated ? name + "(cpy).csv" : "";
        Send(original, untranslated);
        if (translated) Send(copy, *translated);
        result.Add("orgFile", original);
        result.Add("copyFile", copy);
    };
    const auto open = [](const HttpForm::ResultData& result) {
        ZelunBase::ConnectLangPackWeb(std::any_cast<std::string>(result.Get("orgFile")),
                                      std::any_cast<std::string>(result.Get("copyFile")));
    };
    FormManager::GetInstance()->Push(New<HttpForm>(send, open));
}

// --- The button

void LanguageForm::DrawButton(Graphics& g, std::function<void()> callback, int anchor) {
    constexpr int EDGE = 20, STILL = -1, NEW_MARK = 8;
    if (!Language::IsLanguageSwitch()) return;
    callback_ = std::move(callback);
    GameView& view = *GameView::GetInstance();
    // The middle flag wins over the end flag, and neither of them means the near edge: a size of
    // 240 gives 120, 220 or 20.
    const auto place = [anchor](int size, int middle, int end) {
        if ((anchor & middle) != 0) return size / 2;
        return (anchor & end) != 0 ? size - EDGE : EDGE;
    };
    const int x = place(view.GetGameWidth(), Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
              y = place(view.GetGameHeight(), Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM);
    SignButton::Draw(g, R::Library::Vuvevuvu::BUTTON_LANGUAGE, x, y, BUTTON_VALUE);
    Language::DrawNewLanguage(g, x, y, STILL, NEW_MARK);
}

bool LanguageForm::OnButtonTouch(const TouchEvent& e) {
    if (!SignButton::IsTouched(e, BUTTON_VALUE)) return true;
    // Other events on the button are swallowed too, but only lifting the finger opens the form.
    if (e.type == TouchEvent::TYPE_UP) FormManagerBase::GetInstance()->Push(New<LanguageForm>());
    return false;
}

} // namespace lumistra
