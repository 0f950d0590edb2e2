/*
 * Turns the calls that an application and its forms receive into journal entries, and lets a test
 * answer or break them through a handler under the same name. The calls go through Say, which
 * writes first and then asks the handler. OnCreate sets up one surface, as large as the
 * application, that draws the forms, and OnUpdate and OnDraw drive the form manager from there.
 */
#include "tests/app/TestApplication.h"

#include "app/AppEvent.h"
#include "engine/Engine.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"

#include <algorithm>

namespace lumistra::test {

namespace {

// Shows the forms on the whole screen.
class FormSurface : public SurfaceBase {
public:
    explicit FormSurface(FormManagerBase& forms) : forms_(forms) {}
    const char* ClassName() const override { return "FormSurface"; }
    void Draw(Graphics& g) override { forms_.Draw(g); }
    void OnTouchEvent(TouchEvent&) override {}
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}

private:
    FormManagerBase& forms_;
};

class FormSurfaces : public SurfaceManagerBase {
public:
    explicit FormSurfaces(FormManagerBase& forms) { GetSurfaceList().push_back(std::make_unique<FormSurface>(forms)); }

protected:
    void AdjustSurfaceLayout() override {
        GetSurfaceList().front()->SetSize(IApplication::instance_->GetWidth(), IApplication::instance_->GetHeight());
    }
};

} // namespace

bool TestForm::ProcessEvent(const AppEvent& event) {
    // The negation makes the form answer false when no handler is set.
    return !app_.Say(name_ + ".Event" + std::to_string(static_cast<int>(event.Type)));
}

void TestApplication::OnConfigure() {
    Config::Create(std::to_array<Config::Value>({{"HOST_EDITOR", false}, {"DEBUG", false}, {"PRINT", false}}));
    Say("OnConfigure");
}

void TestApplication::OnCreate() {
    Canvas::GetInstance().SetSurfaceManager(std::make_unique<FormSurfaces>(forms));
    Say("OnCreate");
}

void TestApplication::OnUpdate() {
    constexpr int FRAME_RATE = 20;
    Say("OnUpdate");
    forms.SetTargetFps(FRAME_RATE);
    forms.Execute();
    engine::Engine::SetTargetFrameRate(forms.GetTargetFps());
}

void TestApplication::OnDraw() {
    Say("OnDraw");
    forms.OnDraw();
}

// The entry is written before the handler runs, so it stays even if the handler throws. The lock
// is given back by then, since a handler may speak itself and one thread cannot lock this mutex
// twice.
bool TestApplication::Say(const std::string& entry) {
    {
        const std::lock_guard guard(lock_); // forms may begin on a worker
        journal_.push_back(entry);
    }
    const auto found = on.find(entry);
    if (found == on.end()) return true;
    const std::function<bool()> answer = found->second; // which may take itself away
    return answer();
}

Texts TestApplication::Journal(std::string_view part) {
    std::unique_lock guard(lock_);
    // Empties the journal altogether: entries without the part are dropped, not kept for the next
    // call.
    Texts entries = std::exchange(journal_, {});
    guard.unlock();
    std::erase_if(entries, [part](const std::string& entry) { return entry.find(part) == std::string::npos; });
    return entries;
}

Ref<FormBase> TestApplication::Push(const std::string& name) {
    const Ref<FormBase> form = New<TestForm>(*this, name);
    forms.Push(form);
    return form;
}

ApplicationTest::ApplicationTest() {
    native::DesktopPlugin::Install({"lumistra"});
    host = std::make_unique<TestHost>();
}

} // namespace lumistra::test
