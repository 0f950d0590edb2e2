#pragma once
// Hands the engine's calls to the application:
//
//     Main main;
//     ApplicationHost host(main);
//     engine::Engine::Leave(engine::Engine::Run(host));
//
// Between two frames the application may be another one, where a program holds several games.

#include "app/IApplication.h"
#include "core/Ref.h"

#include <memory>

namespace lumistra {

class ApplicationHost : public engine::IHost {
public:
    explicit ApplicationHost(IApplication& app) : app_(&app) {}

    void OnCreated() override { app_->Create(); }
    void OnStart() override { app_->Start(); }
    void OnFrame() override;
    void OnLateFrame() override { app_->LateFrame(); }
    void OnBeforeRender() override { app_->BeforeRender(); }
    void OnGuiEvent(engine::GuiEvent event) override { app_->GuiEvent(event); }
    void OnFocus(bool focused) override { app_->FocusChange(focused); }
    void OnPause(bool paused) override { app_->Pause(paused); }
    void OnQuit() override { app_->Quit(); }

private:
    Ptr<IApplication> app_;
    std::unique_ptr<IApplication> owned_; // one that took the place of the first
};

} // namespace lumistra
