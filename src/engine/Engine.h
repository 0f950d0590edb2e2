#pragma once
// The engine's frame loop. One frame: window events and input snapshot, focus and pause changes, OnFrame, one step of every
// routine, late frame (host, then cameras in the order of their creation), cameras by depth, OnBeforeRender, cleared screen,
// GUI events, overlays, capture, swap, wait for the target frame rate. While it waits it serves the idle work.

#include "core/Errors.h"
#include "core/Ref.h"
#include "engine/Host.h"

#include <functional>
#include <string>

namespace lumistra::engine {

struct Settings {
    std::string title = "Lumistra";
    int width = 540, height = 960; // of the window, in points
    std::string dataFolder;        // empty: $XDG_DATA_HOME/lumistra
    std::string resourceFolder;    // empty: beside the program
    std::string language;          // empty: the environment's, else like "en-US"
    int frames = 0;                // end after so many frames; a run with this set never waits for a person
    std::string capture;           // file for the last frame's picture
};

// The program cannot start, and its player has been told why.
LUMISTRA_EXCEPTION(StartException, Exception);

class Engine {
public:
    // Window, fonts and the player's data, or a StartException. Without a sound card the program runs silent.
    static void Open(const Settings& settings);
    static const Settings& GetSettings();

    // Runs frames until somebody asks for the end, then OnQuit. The result is the exit code of the process.
    static int Run(IHost& host);

    // The pieces of Run, for the test host: creation and start callbacks, one frame without the wait at its end, the end.
    static void Begin(IHost& host);
    static bool Step();
    static void End();

    // Asks for the end after this frame; may be asked again and again.
    static void RequestQuit();
    // Ends the program without static destructors, after everything pending was written.
    [[noreturn]] static void Leave(int exitCode);

    // What the program still stores when its display goes away in the middle of a frame. Nothing can be shown any more.
    static void SetLastWork(std::function<void()> work);
    [[noreturn]] static void LeaveWithoutDisplay();

    // Nothing was painted in this frame: the last picture stays on the screen.
    static void KeepPicture();

    // For dialogs: calls the function for picture after picture, each starting as a copy of the last one shown, until it
    // answers false. Its argument tells that the player, who has had a second to read, wants to close the window. The widgets
    // have the input, no callback of the host comes meanwhile, and afterwards all keys and buttons are released.
    static void RunModal(const std::function<bool(bool isClosing)>& paint);

    static void AddCamera(Ptr<ICamera> camera);
    static void RemoveCamera(Ptr<ICamera> camera);

    static void SetTargetFrameRate(int framesPerSecond);
    static int GetTargetFrameRate();
    static void SetVerticalSync(int count);
    static int GetVerticalSync();

    // Runs on the UI thread whenever WakeIdle was called while the loop waits for the next frame.
    static void SetIdleWork(std::function<void()> work);
    static void WakeIdle(); // from any thread
    // Runs when the player turns to the window again, which may have been seen all the time.
    static void SetFocusWork(std::function<void()> work);

    static long long FrameCount(); // from any thread
    // Seconds since the start on a clock that never jumps, read once a frame.
    static float FrameTime();
};

} // namespace lumistra::engine
