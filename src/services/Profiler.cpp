#include "services/Profiler.h"

#include "base/Extensions.h"
#include "base/OrderedMap.h"
#include "core/Lasting.h"
#include "engine/Clock.h"

#include <cstdlib>
#include <memory>

namespace lumistra {

namespace {

class Stopwatch {
public:
    void Start() {
        if (!isRunning_) started_ = engine::Clock::SteadyNanos();
        isRunning_ = true;
    }
    void Stop() {
        sum_ = Elapsed();
        isRunning_ = false;
    }
    void Reset() {
        sum_ = 0;
        isRunning_ = false;
    }
    bool IsRunning() const { return isRunning_; }
    long long Elapsed() const { return isRunning_ ? sum_ + engine::Clock::SteadyNanos() - started_ : sum_; }

private:
    long long sum_ = 0, started_ = 0;
    bool isRunning_ = false;
};

struct Record {
    std::string name;
    int rank = 0; // depth
    Stopwatch timer;
    int calls = 0;
    long long secondNanos = 0; // this second's, in its closed frames
    int secondFrames = 0;
    OrderedMap<std::unique_ptr<Record>> children;
};

struct State {
    OrderedMap<std::unique_ptr<Record>> records;
    std::vector<Record*> open; // innermost last
    std::vector<Profiler::Line> lines;
};

constexpr auto& TheState = Only<State>;

void CloseFrame(OrderedMap<std::unique_ptr<Record>>& records) {
    for (auto& [name, record] : records) {
        record->secondNanos += record->timer.Elapsed();
        ++record->secondFrames;
        record->timer.Reset();
        CloseFrame(record->children);
    }
}

void SumUp(OrderedMap<std::unique_ptr<Record>>& records, std::vector<Profiler::Line>& lines) {
    for (auto& [name, record] : records) {
        if (record->calls < 1) continue;
        // The present frame counts as far as it is, and in the next second once more.
        const long long nanos = record->secondNanos + record->timer.Elapsed();
        const int frames = record->secondFrames;
        const double time = frames > 0 ? static_cast<double>(nanos / frames) / 1e6 : 0;
        const int count = frames > 0 ? record->calls / frames : 0;
        record->secondNanos = record->secondFrames = record->calls = 0;
        if (count >= 1 || time >= 1.0) {
            std::string indent;
            for (int i = 0; i < record->rank; ++i) indent += "　";
            const std::string timeText = Extensions::ToString(time, 3, 2);
            lines.push_back({indent, indent + name + " (" + std::to_string(count) + ")", timeText + " ms ", name, timeText});
        }
        SumUp(record->children, lines);
    }
}

} // namespace

void Profiler::SetEnabled(bool enabled) {
    enabled_ = enabled;
    if (enabled) Reset();
}

void Profiler::SetVisible(bool visible) {
    visible_ = visible;
    if (visible) Reset();
}

void Profiler::SetMode(Modes mode) {
    mode_ = mode;
    Reset();
}

// Each mode in turn, first measuring and then stopped with its last figures; after the third mode the overlay hides.
void Profiler::ChangePattern() {
    if (!visible_) {
        SetVisible(true);
        SetMode(Modes::Normal);
        SetEnabled(true);
    } else if (enabled_) {
        SetEnabled(false);
    } else if (mode_ == Modes::Flat) {
        SetMode(Modes::Normal);
        SetVisible(false);
    } else {
        SetMode(mode_ == Modes::Normal ? Modes::Unit : Modes::Flat);
        SetEnabled(true);
    }
}

void Profiler::Reset() {
    FrameUpdate();
    TheState().open.clear();
    TheState().records.Clear();
    TheState().lines.clear();
}

void Profiler::Begin(std::string_view name) {
    State& state = TheState();
    Record* outer = state.open.empty() ? nullptr : state.open.back();
    const bool isNested = outer && mode_ != Modes::Flat;
    std::unique_ptr<Record>& record = (isNested ? outer->children : state.records)[name];
    if (!record) {
        record = std::make_unique<Record>();
        record->name = name;
        record->rank = isNested ? outer->rank + 1 : 0;
    }
    if (outer && mode_ != Modes::Normal) outer->timer.Stop(); // first, since it may be the same record
    record->timer.Start();
    ++record->calls;
    state.open.push_back(record.get());
}

void Profiler::EndSample() {
    State& state = TheState();
    if (!enabled_ || state.open.empty()) return;
    state.open.back()->timer.Stop();
    state.open.pop_back();
    if (mode_ != Modes::Normal && !state.open.empty()) state.open.back()->timer.Start();
}

void Profiler::FrameUpdate() {
    if (!enabled_) return;
    CloseFrame(TheState().records);
    TheState().open.clear(); // samples that nobody ended
}

void Profiler::SecondUpdate() {
    if (!enabled_) return;
    TheState().lines.clear();
    SumUp(TheState().records, TheState().lines);
}

const std::vector<Profiler::Line>& Profiler::Logs() {
    return TheState().lines;
}

double Profiler::GetSampleTime(std::string_view name) {
    double sum = 0;
    for (const Line& line : Logs()) {
        if (line[NAME] == name) sum += std::atof(line[TIME].c_str());
    }
    return sum;
}

Profiler::Pause::Pause() : wasEnabled(enabled_) {
    State& state = TheState();
    wasRunning_ = !state.open.empty() && state.open.back()->timer.IsRunning();
    if (wasRunning_) state.open.back()->timer.Stop();
    enabled_ = false;
}

Profiler::Pause::~Pause() {
    enabled_ = wasEnabled;
    if (wasRunning_) TheState().open.back()->timer.Start();
}

} // namespace lumistra
