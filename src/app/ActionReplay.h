#pragma once
// Records the mouse of a run in the engine's editor, frame by frame, and repeats the run from the same saves. A developer
// switches it on by the preferences "DEVCMD_REPLAY_RECORD", "DEVCMD_REPLAY_PLAY" (the name of a replay) and
// "DEVCMD_REPLAY_CAPTURE". While a replay's saves are in place the developer's own stand aside in a folder, from which they
// come back at the end of the run, or at the next start.

#include "base/Vector3D.h"
#include "core/Array.h"

#include <array>
#include <optional>

namespace lumistra {

class FormBase;

class ActionReplay {
public:
    enum class Modes { None = 0, Record = 1, Play = 2 };

    // The mouse in one frame, as the engine reports it. What scrolled, went down or went up is only for the file's layout.
    struct Record {
        std::array<float, 2> scrollDelta_{};
        Vector3D position_;                                        // pixels from the lower left corner
        std::array<bool, 2> button_{}, buttonDown_{}, buttonUp_{}; // held, went down, went up: the left and the right one
        float wheel_ = 0;
        bool capture_ = false; // a picture of the screen was asked for
    };

    // --- What the application calls
    static void Create(); // reads the developer's choice
    static void Init();
    static void Start(const FormBase& form); // became current; from the first one after the boot screen on the mode is active
    static void Finish();                    // writes the recording
    static void Restore();
    static bool CheckReplayFile(); // the replay that was chosen exists

    static Modes Mode(); // what was chosen; None outside the editor
    static Modes ActiveMode();

    // --- Frames
    static void Push(bool capture);     // records the real mouse
    static std::optional<Record> Pop(); // the replay's mouse
    static bool IsOver();               // asked when Pop has nothing left: true ends the program
    static bool IsCaptureEnabled();

    // --- The file: records and saves
    static Bytes Save();
    static void Load(const Bytes& data); // touches no save when the data is damaged
};

} // namespace lumistra
