#include "game/start/BootForm.h"

#include "app/Dialog.h"
#include "app/IApplication.h"
#include "app/ResourceManager.h"
#include "base/JSystem.h"
#include "game/draw/PictureSets.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/kit/Lib_Links.h"
#include "game/map/GameView.h"
#include "game/service/Offers.h"
#include "game/service/SpForm.h"
#include "game/service/ZelunService.h"
#include "game/start/TitleForm.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/save/SaveRecords.h"

namespace lumistra {

BootForm::BootForm() : MyFormBase(GameConstants::FORMID_BOOT) {}

bool BootForm::Init() {
    MyFormBase::Init();
    SaveRecords::Open();
    Config::Init(""); // again after a change of the language, in which some pages are
    ZelunService::GetInstance().Init(GameConstants::APPLI_VERSION, service_settings::SERVICE_HOST_DEVELOPMENT,
                                     service_settings::SERVICE_HOST, apdat_->system.Block(SystemSave::SYSSAVEB_ZELUN_SERVICE),
                                     ZelunService::NETLEVEL_LOW);
    Lib::SetHost(Config::DEBUG ? service_settings::SERVICE_HOST_DEVELOPMENT : service_settings::SERVICE_HOST);
    canvas_->SetKeyRepeatInterval(10);
    canvas_->SetKeyDoubleInterval(4);
    Screens::InitImageAtlas();
    LoadArt();
    Graphics::SetAutoTextLayout(true);
    Graphics::SetOutlineWidth(0.5f);
    SetSoftLabel("", "");
    app_->ResetOrientation();
    StartScene();
    state_ = STATE_BOOT;
    loadMax_ = loadCnt_ = 0;
    apdat_->sound.PlayBgm(-1); // the end of a jingle must not look for the music while the sounds are replaced
    worker_ = JThread([this] { Run(); });
    worker_.Start();
    return true;
}

void BootForm::LoadArt() {
    if (resLoad_) return;
    resLoad_ = New<ResourceManager>();
    resLoad_->Load("load.dat");
}

// --- Frames

bool BootForm::Update() {
    constexpr int STEP_TIME = 50, MOST_STEPS = 20;
    MyFormBase::Update();
    frame_ = (frame_ + 1) % 16;
    if (state_ == STATE_FINISH) return formMan_->ChangeCurrentForm(Screens::GetInstance().frmTitle_);
    if (state_ == STATE_ERROR) return TellError();
    const std::int64_t due = (JSystem::CurrentTimeMillis() - oldUpdateTime_) / STEP_TIME;
    oldUpdateTime_ += due * STEP_TIME;
    for (int i = 0; i < due && i < MOST_STEPS; ++i) StepScene();
    return true;
}

// The message first, and the end once it has closed. Without pictures a window of the system shows it.
bool BootForm::TellError() {
    if (!dialog_ && PictureSets::GetInstance().resCom_) return Push(error_, "了解");
    if (!dialog_) {
        ui::Dialog box(ui::Dialog::DIALOG_INFO, "ｴﾗｰ");
        box.SetText(error_);
        box.Show();
    }
    formMan_->RemoveAllForms();
    // Whom the support asks to send a game holds this key.
    if (Offers::Support() && canvas_->CheckKeyState(Canvas::KEY_POUND)) formMan_->Push(New<SpForm>());
    return true;
}

void BootForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    g.FillRect(0, 0, width + GameView::EDGE, height + GameView::EDGE, Graphics::BLACK);
    if (state_ == STATE_ERROR || state_ == STATE_BOOT) return;
    g.PushOrigin((width - 240) / 2, (height - 240) / 2);
    DrawScene(g);
    g.PopOrigin();
}

} // namespace lumistra
