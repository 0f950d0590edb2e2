#include "game/form/start/LanguageForm.h"

#include "app/IApplication.h"
#include "app/Vuvevuvu.h"
#include "base/JInteger.h"
#include "game/form/FormManager.h"
#include "game/form/view/GameView.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "native/ZelunPlugin.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int FORM_ID = 908, BUTTON_VALUE = 20160614, LANGUAGE_SEB = 0;

} // namespace

LanguageForm::LanguageForm() : MyFormBase(FORM_ID) {}

bool LanguageForm::Update() {
    MyFormBase::Update();
    const std::vector<Language::PackFile>& offers = Language::GetSystemLanguagePackFiles();
    if (!std::exchange(isStarted_, true)) {
        std::vector<std::string> titles;
        for (const Language::PackFile& offer : offers) titles.push_back(offer.Title);
        const auto present = std::ranges::find(offers, Language::GetLanguagePackFile(), &Language::PackFile::File);
        const int index = present == offers.end() ? 0 : static_cast<int>(present - offers.begin());
        constexpr int WITHOUT_PACKS = 2;
        ZelunPlugin::StartLanguagePanel(titles, index, std::nullopt, WITHOUT_PACKS);
        return true;
    }
    if (!ZelunPlugin::IsLanguagePanelFinish()) return true;
    if (const OptText answer = ZelunPlugin::GetLanguagePanelResult().confirmation) Choose(JInteger::ParseInt(*answer));
    return Pop();
}

void LanguageForm::Choose(int language) {
    const std::vector<Language::PackFile>& offers = Language::GetSystemLanguagePackFiles();
    if (static_cast<std::size_t>(language) >= offers.size()) return;
    const std::string& file = offers[static_cast<std::size_t>(language)].File;
    if (file != Language::GetLanguagePackFile() && Language::SetLanguagePack(file, std::nullopt, true) && callback_) callback_();
}

// --- The button

void LanguageForm::DrawButton(Graphics& g, std::function<void()> callback, int anchor) {
    constexpr int EDGE = 20, GLOW = static_cast<int>(0x80FFFFFF);
    constexpr float SIZE = 0.5f, PRESSED_SIZE = 1.1f;
    const Ref<Seb> sign = R::Library::Vuvevuvu::GetSeb(LANGUAGE_SEB);
    if (!Language::IsLanguageSwitch() || !sign) return;
    callback_ = std::move(callback);
    GameView& view = *GameView::GetInstance();
    const auto place = [anchor](int size, int middle, int end) {
        return (anchor & middle) != 0 ? size / 2 : (anchor & end) != 0 ? size - EDGE : EDGE;
    };
    const int x = place(view.GetGameWidth(), Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
              y = place(view.GetGameHeight(), Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM);
    const bool isPressed = view.CheckTouch(GameView::ID_DLGSEL, BUTTON_VALUE);
    g.BeginState();
    g.PushOrigin(0, 0, false);
    if (isPressed) {
        g.PushBlendMode(Graphics::BLEND_COLOR, GLOW);
        g.PushMatrix(Matrix::Scale(PRESSED_SIZE, PRESSED_SIZE));
    }
    g.PushMatrix(Matrix::Scale(SIZE, SIZE));
    sign->DrawFrame(g, static_cast<float>(x), static_cast<float>(y), sign->img(), 0, Seb::ALL);
    g.PopMatrix();
    if (isPressed) g.PopMatrix();
    const Rect area = sign->GetBoundingRect(0);
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + area.X / 2, y + area.Y / 2, area.Width / 2, area.Height / 2, BUTTON_VALUE);
    g.PopOrigin();
    g.EndState();
}

bool LanguageForm::OnButtonTouch(const TouchEvent& e) {
    if (e.component->id != GameView::ID_DLGSEL || e.component->value != BUTTON_VALUE) return true;
    if (e.type == TouchEvent::TYPE_UP) FormManagerBase::GetInstance()->Push(New<LanguageForm>());
    return false;
}

} // namespace lumistra
