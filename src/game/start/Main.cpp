#include "game/start/Main.h"

#include "engine/DebugLog.h"
#include "engine/Engine.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/SurfaceManager.h"
#include "game/service/AppPlugin.h"
#include "game/start/BootForm.h"
#include "game/start/FrameFailure.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "online/AnalyticsTracker.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/ScramblingKey.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/MyConfig.h"
#include "world/save/AutoSave.h"

#include <utility>

namespace lumistra {

Main::Main() : Main(std::make_unique<FormManager>()) {}
Main::Main(std::unique_ptr<FormManager> forms) : forms_(std::move(forms)) {
    Init(this);
}
Main::~Main() = default;

void Main::OnConfigure() {
    MyConfig::Apply();
    Encrypter::SetEncryptionKey(ScramblingKeyBytes());
    AssetReader::SetSecurity(true);
}

void Main::OnCreate() {
    AppPlugin::Init(Language::Get(), Config::PRINT);
    Screens::GetInstance().Init();
    SetViewport(240, 280);
    Canvas::GetInstance().SetBackground(Graphics::BLACK);
    SurfaceManager::Setup();
    engine::Engine::SetLastWork(SaveMoment); // when the program ends in the middle of a frame
    forms_->ChangeCurrentForm(Screens::GetInstance().frmBoot_);
}

namespace {

// Developers may let the game run ahead or hold it back.
int GetFrameRate() {
    constexpr int UNLIMITED = 120, FAST = 400, SLOW = 2; // the last two while a key is held
    Canvas& canvas = Canvas::GetInstance();
    if (Config::DEBUG_SLOW && canvas.CheckKeyState(Canvas::KEY_ASTERISK)) return SLOW;
    if (Config::DEBUG_FAST && canvas.CheckKeyState(Canvas::KEY_4)) return FAST;
    return Config::FPS_UNLIMITED ? UNLIMITED : GameConstants::BASE_FRAMERATE;
}

} // namespace

void Main::OnUpdate() {
    try {
        forms_->SetTargetFps(GameConstants::BASE_FRAMERATE); // by which forms count their updates, whatever developers do
        forms_->Execute();
        AppData::GetInstance().sound.UpdateJingle();
        forms_->SetTargetFps(GetFrameRate());
    } catch (const std::exception&) {
        EndAfterFailure(*forms_, std::current_exception());
    }
    engine::Engine::SetVerticalSync(0); // which would set the frame rate instead
    engine::Engine::SetTargetFrameRate(forms_->GetTargetFps());
}
// A picture that fails ends neither the game nor those that follow.
void Main::OnDraw() {
    engine::Failures::Contain("drawing", [this] { forms_->OnDraw(); });
}
void Main::OnSuspend() {
    zelun::analytics::AnalyticsTracker::DispatchPageView();
}
void Main::OnDestroy() {
    AppPlugin::Finish();
}

} // namespace lumistra
