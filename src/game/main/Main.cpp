/*
 * Ties the application's callbacks to the game's forms: configuring applies settings and the
 * resource key, creating sets up the canvas and the first form, and updating runs the forms once.
 * A single surface fills the screen and draws through the same form manager that Main owns and
 * executes. Over the forms it lays the soft keys, whose touches come back as key clicks on the
 * Canvas. The surface holds only a reference to that manager, so the manager has to outlive it.
 */
#include "game/main/Main.h"

#include "app/Vuvevuvu.h"
#include "engine/Engine.h"
#include "game/street/StreetForm.h"
#include "game/system/MyConfig.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/SurfaceManagerBase.h"
#include "input/surface/TouchEvent.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/ScramblingKey.h"
#include "text/language/Language.h"

namespace lumistra {

namespace {

// The forms on the whole screen, and over them the soft keys as buttons.
class GameView : public SurfaceBase {
public:
    explicit GameView(FormManagerBase& forms) : forms_(forms) {}
    const char* ClassName() const override { return "GameView"; }
    void Draw(Graphics& g) override {
        // Scaling comes first, so the forms and the soft keys below can both work in game
        // coordinates.
        g.Scale(GetScaleRatio());
        forms_.Draw(g);
        for (const int key : {Canvas::SOFT_KEY_1, Canvas::SOFT_KEY_2, Canvas::SOFT_KEY_3, Canvas::SOFT_KEY_4})
            DrawSoftKey(g, key);
    }
    void OnTouchEvent(TouchEvent&) override {}
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}

private:
    void DrawSoftKey(Graphics& g, int key);

    FormManagerBase& forms_;
};

void GameView::DrawSoftKey(Graphics& g, int key) {
    constexpr int WIDTH = 70, HEIGHT = 16, MARGIN = 6, ID_SOFT_KEY = 1000, BUTTON = 1, TEXT = static_cast<int>(0xFF2C150A);
    constexpr int PLACES[] = {0, 4, 1, 2}; // in quarters of the screen's width
    const OptText& label = Canvas::GetInstance().GetSoftLabel(key);
    const Ref<Seb> window = R::Library::Vuvevuvu::GetSeb(R::Library::Vuvevuvu::WINDOW);
    // Returning here also skips the touch area, so a key without a label can be neither seen nor
    // pressed.
    if (!label || label->empty() || !window) return;
    // At a width of 240 the free room is 240 - 70 - 12 = 158, which puts key 0 at x = 6, key 1 at
    // 164 (ending 6 before the right edge), key 2 at 45 and key 3 at 85.
    const int x = MARGIN + PLACES[key] * (GetGameWidth() - WIDTH - 2 * MARGIN) / 4, y = GetGameHeight() - HEIGHT - MARGIN;
    window->DrawHorizontalLayer(g, static_cast<float>(x), static_cast<float>(y), WIDTH, BUTTON, 0);
    g.DrawString(Language::TranslateSoftLabel(*label), static_cast<float>(x + WIDTH / 2), static_cast<float>(y + HEIGHT / 2),
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, TEXT);
    // The click comes on release. The key is captured by value because the handler runs after this
    // call has ended, and it serves as a bit shift from KEY_SOFT1.
    const Ptr<TouchOption> press = TouchOption::Create()->OnTouchEvent([key](TouchEvent& e) {
        if (e.type == TouchEvent::TYPE_UP) Canvas::GetInstance().KeyClick(Canvas::KEY_SOFT1 << key);
    });
    // The area is one margin taller than the picture above and below, so it reaches down to the
    // screen's edge.
    AddTouchComponent(ID_SOFT_KEY, x, y - MARGIN, WIDTH, HEIGHT + 2 * MARGIN, key, press);
}

class GameSurfaces : public SurfaceManagerBase {
public:
    explicit GameSurfaces(FormManagerBase& forms) { GetSurfaceList().push_back(std::make_unique<GameView>(forms)); }
    void DrawComponents(Graphics&) override {} // touch areas are for developers

protected:
    // Relies on the view that the constructor put first in the list.
    void AdjustSurfaceLayout() override {
        const IApplication& app = *IApplication::GetCurrentApp();
        SurfaceBase& view = *GetSurfaceList().front();
        view.SetSize(app.GetWidth(), app.GetHeight());
        view.SetScaleRatio(app.GetScaleRatio(false));
    }
};

} // namespace

Main::Main() {
    Init(this);
}

void Main::OnConfigure() {
    MyConfig::Apply();
    Encrypter::SetEncryptionKey(ScramblingKeyBytes());
    AssetReader::SetSecurity(true);
}

void Main::OnCreate() {
    SetViewport(240, 280);
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetBackground(Graphics::BLACK);
    canvas.SetSurfaceManager(std::make_unique<GameSurfaces>(forms_));
    forms_.ChangeCurrentForm(New<StreetForm>());
}

void Main::OnUpdate() {
    constexpr int BASE_FRAMERATE = 20;
    // The rate is set back before the forms run and read after them, so another rate set during
    // Execute counts for that frame only.
    forms_.SetTargetFps(BASE_FRAMERATE);
    forms_.Execute();
    engine::Engine::SetVerticalSync(0);
    engine::Engine::SetTargetFrameRate(forms_.GetTargetFps());
}

} // namespace lumistra
