#pragma once
// Hands the engine's calls to the application:
//
//     Main main;
//     ApplicationHost host(main);
//     engine::Engine::Leave(engine::Engine::Run(host));

#include "app/IApplication.h"

namespace lumistra {

class ApplicationHost : public engine::IHost {
public:
    explicit ApplicationHost(IApplication& app) : app_(app) {}

    void OnCreated() override { app_.Create(); }
    void OnStart() override { app_.Start(); }
    void OnFrame() override { app_.Frame(); }
    void OnLateFrame() override { app_.LateFrame(); }
    void OnBeforeRender() override { app_.BeforeRender(); }
    void OnGuiEvent(engine::GuiEvent event) override { app_.GuiEvent(event); }
    void OnFocus(bool focused) override { app_.FocusChange(focused); }
    void OnPause(bool paused) override { app_.Pause(paused); }
    void OnQuit() override { app_.Quit(); }

private:
    IApplication& app_;
};

} // namespace lumistra
