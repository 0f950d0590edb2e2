/*
 * Builds the smallest game that the input tests can play: one form on one surface that fills the
 * screen. Form and surface decide nothing themselves but call the functions of the script, which a
 * test may replace between frames. The fixture starts the host, which runs the game's configure
 * and create steps, and hands the canvas to the test.
 */
#include "tests/input/PlayedGame.h"

#include "engine/Engine.h"
#include "graphics/context/Graphics.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"

namespace lumistra::test {

namespace {

class GameForm : public FormBase {
public:
    explicit GameForm(PlayedGame& game) : FormBase(1), game_(game) {}
    const char* ClassName() const override { return "GameForm"; }
    bool Update() override {
        if (game_.onUpdate) game_.onUpdate();
        return true;
    }
    void Draw(Graphics& g) override {
        if (game_.onDraw) game_.onDraw(g);
    }
    bool ProcessEvent(const AppEvent& event) override {
        if (game_.onEvent) game_.onEvent(event);
        // The event is reported as not taken, even if the script saw it.
        return false;
    }
    bool ProcessBackKey() override { return game_.onBack && game_.onBack(); }

private:
    PlayedGame& game_;
};

class GameSurface : public SurfaceBase {
public:
    explicit GameSurface(PlayedGame& game) : game_(game) {}
    const char* ClassName() const override { return "GameView"; } // for which the framework's forms look
    void Draw(Graphics& g) override {
        g.Scale(GetScaleRatio());
        game_.forms.Draw(g);
        // Back to 100 percent, so that the scale of this surface doesn't reach what is drawn next.
        g.Scale(100);
    }
    void OnReceiveTouchEvent(const MotionEvent& event) override {
        // The script sees the raw record before the base class turns it into touch events.
        if (game_.onRecord) game_.onRecord(event);
        SurfaceBase::OnReceiveTouchEvent(event);
    }
    void OnTouchEvent(TouchEvent& e) override {
        if (game_.onTouch) game_.onTouch(e);
    }
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}
    int GetMouseWheelMode() override { return game_.wheelMode; }
    int GetMouseWheelOrientation() override { return game_.wheelOrientation; }

private:
    PlayedGame& game_;
};

class WholeScreen : public SurfaceManagerBase {
public:
    explicit WholeScreen(PlayedGame& game) { GetSurfaceList().push_back(std::make_unique<GameSurface>(game)); }

protected:
    void AdjustSurfaceLayout() override {
        GetSurfaceList().front()->SetSize(IApplication::instance_->GetWidth(), IApplication::instance_->GetHeight());
    }
};

constexpr int FRAMES_WITHOUT_TOUCH = 12;

} // namespace

void PlayedGame::OnConfigure() {
    Config::Create(std::to_array<Config::Value>({{"HOST_EDITOR", isEditor}, {"DEBUG", false}, {"PRINT", false}}));
}

void PlayedGame::OnCreate() {
    Canvas::GetInstance().SetSurfaceManager(std::make_unique<WholeScreen>(*this));
    form = New<GameForm>(*this);
    forms.Push(form);
}

void PlayedGame::OnUpdate() {
    constexpr int FRAME_RATE = 20;
    // Set anew in each frame before the forms run, so a form that asks for another rate must do so
    // every time; the engine gets the outcome.
    forms.SetTargetFps(FRAME_RATE);
    forms.Execute();
    engine::Engine::SetTargetFrameRate(forms.GetTargetFps());
}

PlayedGameTest::PlayedGameTest(bool isEditor)
    : canvas([this, isEditor]() -> Canvas& {
          game.isEditor = isEditor;
          native::DesktopPlugin::Install({"lumistra"});
          host = std::make_unique<TestHost>();
          host->Start<ApplicationRun>(game);
          host->Frames(FRAMES_WITHOUT_TOUCH);
          return Canvas::GetInstance();
      }()) {}

PlayedGameTest::~PlayedGameTest() {
    // The script's functions capture the test's locals and the derived fixture's members, which
    // are gone by now, so they are dropped before anything else runs.
    static_cast<Script&>(game) = {};
    canvas.SetSoftLabel({}, {}, {}, {});
    canvas.UpdateSoftLabel();
    host = nullptr;
}

} // namespace lumistra::test
