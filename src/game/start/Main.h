#pragma once
// The game's application object: starts the game and runs its forms frame by frame.

#include "app/IApplication.h"

#include <memory>

namespace lumistra {

class FormManager;

class Main : public IApplication {
public:
    Main();
    ~Main() override;
    void OnConfigure() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnSuspend() override;
    void OnDestroy() override;

protected:
    explicit Main(std::unique_ptr<FormManager> forms);

private:
    const std::unique_ptr<FormManager> forms_;
};

} // namespace lumistra
