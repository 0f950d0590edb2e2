#pragma once
// A frame profiler of named, nested samples. Off, a sample costs one test. Once a second it sums up its measurements as
// lines of text, which a developer overlay draws. Only for the UI thread.

#include "core/Ref.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra {

class Profiler {
public:
    enum class Modes {
        Normal = 0, // a parent's time includes its children's
        Unit = 1,   // a parent's time stops while a child runs
        Flat = 2    // no nesting, and the outer sample's time stops
    };

    // Ends its sample when it goes.
    class Controller {
    public:
        explicit Controller(bool enabled) : Enabled(enabled) {}
        Controller(Controller&& other) noexcept : Enabled(std::exchange(other.Enabled, false)) {}
        Controller& operator=(Controller&&) = delete;
        ~Controller() { Dispose(); }
        void Dispose() {
            if (std::exchange(Enabled, false)) EndSample();
        }
        bool Enabled;
    };

    static bool IsEnabled() { return enabled_; }
    static void SetEnabled(bool enabled);
    static bool IsVisible() { return visible_; }
    static void SetVisible(bool visible);
    static Modes GetMode() { return mode_; }
    static void SetMode(Modes mode);
    static void ChangePattern(); // the next state of the overlay
    static void Reset();

    [[nodiscard]] static Controller BeginSample(std::string_view name) {
        if (enabled_) Begin(name);
        return Controller(enabled_);
    }
    static void EndSample();
    static void FrameUpdate();
    static void SecondUpdate();

    // The lines of the last second.
    enum LineField { INDENT, LABEL_WITH_CALLS, TIME_WITH_UNIT, NAME, TIME, LINE_FIELDS };
    using Line = std::array<std::string, LINE_FIELDS>;
    static const std::vector<Line>& Logs();
    static double GetSampleTime(std::string_view name); // milliseconds a frame

    // Stops all clocks for as long as it lives: the overlay does not measure itself.
    class Pause {
    public:
        Pause();
        ~Pause();
        const bool wasEnabled;

    private:
        bool wasRunning_ = false;
    };

private:
    static void Begin(std::string_view name);

    inline static bool visible_ = false, enabled_ = false;
    inline static Modes mode_ = Modes::Normal;
};

} // namespace lumistra
