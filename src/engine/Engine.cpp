/*
 * Drives the program frame by frame around one shared Loop. Run calls Begin, then Step and a wait
 * in turn until the window is closed, the program asks for the end or the set number of frames is
 * reached, and finally End. Callbacks of the host and the cameras run inside Failures::Contain, so
 * an exception is reported and the rest of the frame still happens. RunModal is a smaller loop of
 * its own that shares the event handling and the closed flag.
 */
#include "engine/Engine.h"

#include "core/Finally.h"
#include "core/Lasting.h"
#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/DebugLog.h"
#include "engine/Files.h"
#include "engine/FramePacer.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/Overlay.h"
#include "engine/Routine.h"
#include "engine/Window.h"
#include "engine/WindowEvents.h"

#include <algorithm>
#include <atomic>
#include <utility>
#include <vector>

namespace lumistra::engine {

namespace {

constexpr int DISPLAY_RATE = 60;

struct Loop {
    IHost* host = nullptr;
    std::vector<Ptr<ICamera>> cameras; // in the order of their creation
    std::vector<Ptr<ICamera>> pass;    // those that are called at present, in the order of their calls
    int frameRate = DISPLAY_RATE, verticalSync = 0;

    long long startNanos = 0, frameNanos = 0;
    bool isEndAsked = false;    // by the program
    bool isClosed = false;      // by the player or the system
    bool isAway = false;        // as the host knows it
    bool isPictureKept = false; // nothing was painted in this frame
    std::function<void()> focusWork = [] {};
};

// Kept outside Loop, because an atomic member would forbid the assignment with which Begin resets
// the state.
std::atomic<long long> frameCount{0}; // workers ask too

constexpr auto& The = Only<Loop>;
constexpr auto& Pacer = Only<FramePacer>;

void TakeEvents() {
    WindowEvents::Take();
    // Set but not cleared here, so a closing seen once lasts until Step reads it or RunModal takes
    // it over.
    if (WindowEvents::TakeClosing()) The().isClosed = true;
}

// Without its window the program is first out of focus and then paused; it comes back the other way round.
void TellPresence() {
    Loop& loop = The();
    const bool isAway = WindowEvents::IsAway();
    // The old state equals the new one: nothing changed, and the host hears nothing.
    if (std::exchange(loop.isAway, isAway) == isAway) return;
    const auto tellFocus = [&] { Failures::Contain("OnFocus", [&] { loop.host->OnFocus(!isAway); }); };
    if (isAway) tellFocus();
    Audio::SetPaused(isAway);
    Failures::Contain("OnPause", [&] { loop.host->OnPause(isAway); });
    if (!isAway) tellFocus();
}

void StartFrame() {
    Loop& loop = The();
    const long long now = Clock::SteadyNanos();
    // The length runs from the start of the previous frame. Steps without the window do not come
    // here, so the first frame after an absence is given all of that time.
    Input::BeginFrame(Clock::ToSeconds(now - loop.frameNanos));
    loop.frameNanos = now;
    loop.isPictureKept = false;
    ++frameCount;
}

// Calls all cameras, also when one of them removes itself or another.
void CallCameras(const char* name, void (ICamera::*callback)()) {
    // Walks the copy in pass, since callbacks may change cameras. The search skips one that was
    // removed meanwhile; one that was added waits for the next pass.
    for (const Ptr<ICamera>& camera : The().pass) {
        if (std::ranges::find(The().cameras, camera) != The().cameras.end())
            Failures::Contain(name, [&] { (*camera.*callback)(); });
    }
}

void LateFrame() {
    Loop& loop = The();
    Failures::Contain("OnLateFrame", [&] { loop.host->OnLateFrame(); });
    loop.pass.assign(loop.cameras.begin(), loop.cameras.end());
    CallCameras("camera's late frame", &ICamera::OnLateFrame);
}

void RenderCameras() {
    std::vector<Ptr<ICamera>>& pass = The().pass;
    pass.clear();
    for (const Ptr<ICamera>& camera : The().cameras) {
        const auto isNearer = [](float depth, const Ptr<ICamera>& other) { return depth < other->Depth(); };
        // Inserting behind equals keeps the order of creation among the same depths: cameras A, B,
        // C with depths 1, 0, 1 are called as B, A, C.
        pass.insert(std::upper_bound(pass.begin(), pass.end(), camera->Depth(), isNearer), camera);
    }
    CallCameras("camera", &ICamera::Render);
}

void Paint() {
    IHost& host = *The().host;
    const auto tell = [&](GuiEvent event) { Failures::Contain("OnGuiEvent", [&] { host.OnGuiEvent(event); }); };
    Failures::Contain("OnBeforeRender", [&] { host.OnBeforeRender(); });
    Window::BeginPicture();
    Gui::CloseGroups();
    // A pointer change gets a layout pass of its own before it, so such a frame sends four events,
    // others two.
    if (const std::optional<GuiEvent> change = Input::PointerChange()) {
        tell(GuiEvent::Layout);
        tell(*change);
    }
    tell(GuiEvent::Layout);
    tell(GuiEvent::Repaint);
    if (!The().isPictureKept) Window::FinishPicture();
    // Shown for a kept picture too, so that a visible overlay is still drawn.
    Failures::Contain("Overlay", [] { Window::Show(Overlay::IsVisible() ? Overlay::Draw : std::function<void()>()); });
}

int FrameRate() {
    // Vertical sync goes before the target rate: a count of 2 gives 60 / 2 = 30 frames a second.
    return The().verticalSync > 0 ? DISPLAY_RATE / The().verticalSync : The().frameRate;
}

} // namespace

int Engine::Run(IHost& host) {
    const Settings& settings = GetSettings();
    Begin(host);
    while (Step() && (settings.frames == 0 || FrameCount() != settings.frames)) Pacer().AwaitNextFrame(FrameRate());
    if (!settings.capture.empty())
        Failures::Contain("capture", [&] { Files::Write(settings.capture, EncodePng(Window::Read())); });
    End();
    // Counted after End, so failures in the capture or in OnQuit also make a run of limited length
    // answer 1.
    return settings.frames > 0 && Failures::Count() > 0 ? 1 : 0;
}

void Engine::Begin(IHost& host) {
    const long long now = Clock::SteadyNanos();
    // Drops cameras, frame rate and focus work of an earlier run, so these must be set from
    // OnCreated on. The idle work stays, as the pacer holds it.
    The() = Loop();
    The().host = &host;
    The().startNanos = The().frameNanos = now;
    frameCount = 0;
    Failures::Contain("OnCreated", [&] { host.OnCreated(); });
    Failures::Contain("OnStart", [&] { host.OnStart(); });
}

bool Engine::Step() {
    Loop& loop = The();
    TakeEvents();
    // A closed window ends the loop before another frame starts, whereas an end asked by the
    // program is looked at only after the frame is complete.
    if (loop.isClosed) return false;
    Failures::Contain("size change", Window::UpdateSize);
    TellPresence();
    if (WindowEvents::TakeFocus()) Failures::Contain("focus", loop.focusWork);
    // Without the window no frame is counted, but events and idle work are still served.
    if (!loop.isAway) {
        StartFrame();
        Failures::Contain("OnFrame", [&] { loop.host->OnFrame(); });
        Routine::StepAll();
        LateFrame();
        RenderCameras();
        Paint();
    }
    Pacer().DoIdle();
    return !loop.isEndAsked;
}

void Engine::End() {
    Failures::Contain("OnQuit", [] { The().host->OnQuit(); });
    Routine::EndAll();
}

void Engine::RequestQuit() {
    The().isEndAsked = true;
}

void Engine::KeepPicture() {
    The().isPictureKept = true;
}

void Engine::RunModal(const std::function<bool(bool isClosing)>& paint) {
    // Restores what was set before, also after an exception; a dialog opened from another one thus
    // leaves the input idle for the outer one.
    const Finally giveBack{[wasIdle = Input::IsIdle()] { Input::SetIdle(wasIdle); }};
    Input::SetIdle(true);
    Window::SizeOfDialog size;
    // Who closes the window before the dialog can be read does not answer it: the program ends behind it.
    constexpr int PICTURES_TO_READ = DISPLAY_RATE;
    int pictures = 0;
    bool wasClosedUnread = false, goesOn = true;
    const auto paintOver = [&] { goesOn = paint(The().isClosed); };
    for (FramePacer pacer; goesOn; pacer.AwaitNextFrame(DISPLAY_RATE)) { // its own pacer: no idle work
        size.Update();
        TakeEvents();
        // During the first 60 pictures a closing is put aside and paint is told false; from the
        // 61st on it stays in isClosed and paint sees it. This also hides a closing from before
        // the dialog.
        if (pictures++ < PICTURES_TO_READ) wasClosedUnread |= std::exchange(The().isClosed, false);
        Input::NextEvents();
        Window::Show(paintOver);
    }
    // Handed back so that the next Step ends the program.
    The().isClosed |= wasClosedUnread;
}

void Engine::AddCamera(Ptr<ICamera> camera) {
    The().cameras.push_back(camera);
}
void Engine::RemoveCamera(Ptr<ICamera> camera) {
    // Removes every entry of this camera, even if it was added twice.
    std::erase(The().cameras, camera);
}

void Engine::SetTargetFrameRate(int framesPerSecond) {
    The().frameRate = framesPerSecond;
}
int Engine::GetTargetFrameRate() {
    return The().frameRate;
}
void Engine::SetVerticalSync(int count) {
    The().verticalSync = count;
}
int Engine::GetVerticalSync() {
    return The().verticalSync;
}

void Engine::SetIdleWork(std::function<void()> work) {
    Pacer().SetIdleWork(std::move(work));
}
void Engine::WakeIdle() {
    Pacer().Wake();
}
void Engine::SetFocusWork(std::function<void()> work) {
    // Must not be empty: Step calls it without a test, and the exception would count as a failure.
    The().focusWork = std::move(work);
}

long long Engine::FrameCount() {
    return frameCount;
}
float Engine::FrameTime() {
    // Subtracted as integers first, since a float could not hold the full clock value finely
    // enough.
    return Clock::ToSeconds(The().frameNanos - The().startNanos);
}

} // namespace lumistra::engine
