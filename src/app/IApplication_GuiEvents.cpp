// The engine's GUI events: touches go to the canvas, the repaint draws the frame.

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/SplashScreen.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"

#include <algorithm>
#include <functional>

namespace lumistra {

namespace {

// Whatever happens while it is drawn, nothing of a frame stays open for the next.
struct GuiGroup {
    GuiGroup() { Graphics::InitGUIGroup(); }
    ~GuiGroup() { Graphics::EndGUIGroup(); }
};

void LogDrawCalls() {
    OrderedMap<int> calls = Log::EndLogDrawCall();
    std::vector<std::pair<std::string, int>> sorted;
    int sum = 0;
    for (const auto& [name, count] : calls) {
        sorted.emplace_back(name, count);
        sum += count;
    }
    std::ranges::sort(sorted);
    std::string text = "========== DrawCallLog ==========\ncalls [" + std::to_string(sum) + "]";
    for (const auto& [name, count] : sorted) text += "\n[" + util::StringUtil::FormatString(count, 2) + "] " + name;
    Log::Info(text);
}

void LogMeshes() {
    std::vector<Log::MeshLog> meshes = Log::EndLogMesh();
    constexpr float STEPS = 10000; // in each unit of depth: finer differences do not count
    std::ranges::stable_sort(meshes, std::greater(), [](const Log::MeshLog& mesh) { return ToInt(mesh.Z * STEPS); });
    std::string text = "========== Mesh ==========";
    const Log::MeshLog* last = nullptr;
    for (const Log::MeshLog& mesh : meshes) {
        if (!last || last->Image != mesh.Image || last->Z != mesh.Z)
            text += "\n[" + JString::ValueOf(mesh.Z) + "] " + mesh.Image + " ";
        text += "(" + JString::ValueOf(mesh.X) + "," + JString::ValueOf(mesh.Y) + ")";
        last = &mesh;
    }
    Log::Info(text);
}

} // namespace

void IApplication::BeforeRender() {
    renderBeginTime_ = JSystem::CurrentTimeMillis();
}

void IApplication::GuiEvent(engine::GuiEvent event) {
    if (bootError_) return DrawBootError();
    const bool isPainted = IsReadyToPaint() && TouchOrDraw(event);
    if (event == engine::GuiEvent::Repaint && !isPainted) engine::Engine::KeepPicture();
}

// A picture of half-changed size must not show, nor any after the end was asked for.
bool IApplication::IsReadyToPaint() {
    if (TerminateCheck(false)) return false;
    UpdateResolution();
    if (resolutionChangedWait_ < 1) return !changeResolution_;
    --resolutionChangedWait_;
    return false;
}

// True when the event drew the frame. While a box is open every event does, not only the repaint.
bool IApplication::TouchOrDraw(engine::GuiEvent event) {
    rendering_ = true;
    if (!splash_) ExecuteUIMethods();
    const bool isBoxOpen = !IsEndGUI();
    if (!isBoxOpen) PassTouches(event);
    const bool draws = isBoxOpen || (event == engine::GuiEvent::Repaint && !termination_);
    if (draws) DrawFrame();
    rendering_ = false;
    if (draws) FinishFrame();
    return draws;
}

void IApplication::FinishFrame() {
    if (Config::GUI_INPUTPANEL) DrawGUI();
    renderTime_ = JSystem::CurrentTimeMillis() - renderBeginTime_;
    if (Log::IsLoggingDrawCall) LogDrawCalls();
    if (Log::IsLoggingMesh) LogMeshes();
    if (Config::FAST_LOADER) ServeLoaders();
}

void IApplication::PassTouches(engine::GuiEvent event) {
    Canvas& canvas = Canvas::GetInstance();
    if (engine::Input::Touches().empty()) canvas.SetTouchCancel(false);
    if (event != engine::GuiEvent::Layout && event != engine::GuiEvent::Repaint) canvas.OnInputUpdate();
}

void IApplication::DrawFrame() {
    const Profiler::Controller sample = Profiler::BeginSample("OnDraw");
    if (Seb::AutoAnimation) {
        Seb::ThisFrameRenderAnimation();
        Seb::ResetThisFrameRender();
    }
    const GuiGroup group;
    if (splash_) return DrawSplash();
    try {
        OnDraw();
    } catch (const std::exception&) {
        if (termination_) return;
        Error(std::current_exception());
        if (const Ptr<FormManagerBase> forms = GetFormManager()) forms->RemoveAllForms();
    }
}

void IApplication::DrawSplash() {
    try {
        splash_->Draw();
        if (splash_->IsDisposed()) splash_ = nullptr;
    } catch (const std::exception&) {
        splash_ = nullptr;
    }
}

void IApplication::DrawBootError() {
    constexpr int TEXT_X = 5, TEXT_Y = 80, FONT_SIZE = 9;
    const int width = engine::Screen::Width(), height = engine::Screen::Height();
    const int fontSize = std::min(width, height) * FONT_SIZE / DESIGN_SIZE; // the plugin may not be there to ask for the scale
    const GuiGroup group;
    Canvas& canvas = Canvas::GetInstance();
    const Ptr<Graphics> g = canvas.BeginPaint();
    g->SetColor(Graphics::BLACK);
    g->FillRect(0, 0, static_cast<float>(width), static_cast<float>(height));
    g->PushFont(fontSize);
    g->SetColor(Graphics::WHITE);
    g->DrawString(ErrorText(bootError_), TEXT_X, TEXT_Y);
    g->PopFont();
    canvas.EndPaint();
}

// Loading threads wait for the UI thread at every step, so it works for them for the rest of the frame.
void IApplication::ServeLoaders() {
    const Ptr<FormManagerBase> forms = GetFormManager();
    const std::int64_t budget = forms ? Div(1000, forms->GetTargetFps()) : 0;
    std::int64_t lastTask = JSystem::CurrentTimeMillis();
    for (std::int64_t now = lastTask; now - measureCPUTime_ < budget && now - lastTask < budget / 2;
         now = JSystem::CurrentTimeMillis()) {
        JThread::Sleep(1);
        if (ExecuteUIMethods() > 0) lastTask = JSystem::CurrentTimeMillis();
    }
}

} // namespace lumistra
