/*
 * Runs one frame and then, if another application was booted meanwhile, quits the present one,
 * puts the new one in its place and starts it.
 */
#include "app/ApplicationHost.h"

#include "app/ApplicationManager.h"

namespace lumistra {

void ApplicationHost::OnFrame() {
    app_->Frame();
    std::unique_ptr<IApplication> next = ApplicationManager::TakeNext([this] { app_->Quit(); });
    if (!next) return;
    owned_ = std::move(next);
    app_ = owned_.get();
    app_->Create();
    app_->Start();
}

} // namespace lumistra
