#pragma once
// Scripted sequences: a chain of tasks of which the first one acts, each with chains of its own that run beside it. One method
// of the game does every task's step and reads its timeline from the task's frame:
//
//     TaskController controller([](TaskController&, Task& task, bool& end) {
//         TaskFrameChecker& at = task.FrameChecker();
//         if (at.Check(30)) MoveIn(at);         // frames 0 to 29, counted from the start of the segment
//         else if (at.Check(0)) Greet();        // once, at frame 30
//         end = at.IsFinished();
//     });
//     controller.Add(New<Task>(ENTER, {guest}));

#include "app/Id.h"
#include "base/ISerializable.h"
#include "base/Point.h"
#include "core/Ref.h"
#include "services/XNumber.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class InputStream;
class OutputStream;
class Task;

// A task's frame on its timeline. Each call of Check or End is about the next segment of so many frames. At frame 12 of a task:
//     Check(10)      false   it is behind frames 0 to 9; End(10) would be true
//     Check(5)       true    it is in frames 10 to 14, and Frame is 2
//     IsFinished()   false   before frame 15 the segments so far are not over
class TaskFrameChecker {
public:
    void Init(const Task& task); // before each step
    bool Check(int length);      // the frame is in the next segment
    bool End(int length);        // it is in the next segment or behind it
    // With a length of 0 both are true only in the frame in which the next segment begins.
    bool IsFinished() const; // it is behind all segments so far
    operator int() const { return Frame; }

    int Frame = 0;  // counted from the start of the last segment; below 0 before it
    int Length = 0; // of all segments so far

private:
    void Next(int length);

    Ptr<const Task> task_;
    int frame_ = 0; // counted from the start of the next segment
};

// What a task carries besides its numbers. Kinds that are to be saved are made known by their names.
class TaskOption : public ISerializable {
public:
    virtual std::string_view ClassName() const = 0;
    using Maker = std::function<Ref<TaskOption>()>;
    static void Regist(std::string_view className, Maker maker);
    static Ref<TaskOption> Make(std::string_view className);
};

class Task {
public:
    struct PaintInfo {
        explicit PaintInfo(bool autoReset = true) : AutoReset(autoReset) {}
        void Reset();
        void SetSeb(int seb, int frame) { Seb = seb, Frame = frame; }
        PaintInfo& SetArgs(std::vector<int> args) {
            Args = std::move(args);
            return *this;
        }
        void Serialize(OutputStream& stream) const;
        void Deserialize(InputStream& stream);

        PointF Pos{0, 0, 0};
        int Seb = -1, Frame = -1, Dir = -1, State = -1;
        std::optional<std::vector<int>> Args;
        bool AutoReset; // before every step
    };

    Task() = default; // only carries others
    explicit Task(lumistra::Id id, const std::vector<int>& param = {});
    Task(lumistra::Id id, const std::vector<int>& ints, const std::vector<std::int64_t>& longs, std::vector<float> floats,
         std::vector<std::string> strs, Ref<TaskOption> option);

    XInt& operator[](int index) { return I.at(index); }
    int Length() const { return static_cast<int>(I.size()); }
    bool IsOver() const { return Id.Value() == lumistra::Id::NONE; }
    TaskFrameChecker& FrameChecker() { return frameChecker_; }
    std::string ToString() const { return "[" + Id.ToString() + ",Frame=" + std::to_string(Frame) + "] "; }
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream, int depth = 0);

    lumistra::Id Id;            // what kind of task it is; none: it is over
    int Frame = -1, Count = -1; // both go up with every step; a step may set Frame to another place of its timeline
    std::vector<XInt> I;        // its numbers and texts, which only the game's method understands
    std::vector<XLong> L;
    std::vector<float> F;
    std::vector<std::string> S;
    Ref<TaskOption> Opt;
    Ref<Task> Next;
    std::vector<Ref<Task>> Childs; // the first ones of their chains
    std::optional<PaintInfo> Paint;

private:
    void WriteBeginning(OutputStream& stream) const; // up to the next one
    void WriteEnd(OutputStream& stream) const;
    void ReadBeginning(InputStream& stream);
    void ReadEnd(InputStream& stream, int depth);

    TaskFrameChecker frameChecker_;
};

class TaskController {
public:
    using DoTaskDelegate = std::function<void(TaskController& controller, Task& task, bool& end)>;

    explicit TaskController(DoTaskDelegate doTask) : DoTask(std::move(doTask)) {}
    virtual ~TaskController() = default;
    void SetDoTaskMethod(DoTaskDelegate doTask) { DoTask = std::move(doTask); }

    void Update();                      // every frame
    bool Update(const Ref<Task>& task); // the step of a single task, its children's included; true: it is over
    Id FirstId() const { return first_ ? first_->Id : Id(); }
    const Ref<Task>& First() const { return first_; }
    Ref<Task> Last() const;
    bool Empty() const { return !first_; }
    int GetTotal() const;

    // Behind the one that acts, or the one that was added last.
    virtual Ref<Task> Add(const Ref<Task>& task);
    void BeginInsert() { beginInsert_ = true; } // the next one comes first
    void BeginChilds();                         // the next ones are a chain beside the last one,
    void EndChilds();                           // up to here
    static void Remove(Task& task) { task.Id = Id(); }
    virtual void Clear() { first_ = pointer_ = nullptr; } // chains that were begun are still to be ended

    Ref<Task> Search(int id) const;
    std::vector<Ref<Task>> SearchAll(int id) const;
    virtual void Serialize(OutputStream& stream) const;
    virtual void Deserialize(InputStream& stream); // a record without tasks leaves the present ones
    std::string ToString() const;

protected:
    virtual void OnBeginTask() {}
    virtual void OnEndTask() {}

private:
    bool DoStep(const Ref<Task>& task); // true: its first children are to begin now
    void TakeOut(const Ref<Task>& task);

    DoTaskDelegate DoTask;
    Ref<Task> first_;
    Ref<Task> pointer_;            // the one that acts or was added last, behind which the next one comes
    std::vector<Ref<Task>> stack_; // those whose chains of children are being added
    bool beginInsert_ = false;
};

} // namespace lumistra
