/*
 * Runs chains of tasks frame by frame, with chains of children beside a task, and saves and
 * restores the whole tree. The controller steps the first task, then the one behind it for as long
 * as the one in front ends. A step does the children first, then calls DoTask, which reads its
 * place on the timeline from the task's checker. pointer_ links stepping and building: during a
 * step it is the acting task, so Add puts new ones right behind it. A task ends by losing its Id,
 * but holds its place until its children are gone.
 */
#include "app/spare/TaskController.h"

#include "core/Errors.h"
#include "core/Lasting.h"
#include "services/Log.h"
#include "services/StreamUtil.h"
#include "text/widgets/TextTable.h"

#include <map>

namespace lumistra {

// --- The timeline

void TaskFrameChecker::Init(const Task& task) {
    task_ = &task;
    frame_ = task.Frame;
    Length = 0;
}
// Frame takes the start of the segment asked for, and frame_ moves on to the one after. At frame
// 30, Next(30) gives a Frame of 30 and leaves frame_ at 0, so that a Check(0) after it is true.
void TaskFrameChecker::Next(int length) {
    Frame = frame_;
    frame_ -= length;
    Length += length;
}
bool TaskFrameChecker::Check(int length) {
    Next(length);
    return length == 0 ? Frame == 0 : Frame >= 0 && Frame < length;
}
bool TaskFrameChecker::End(int length) {
    Next(length);
    return length == 0 ? Frame == 0 : Frame >= 0;
}
bool TaskFrameChecker::IsFinished() const {
    // Looks at the task's Frame as it is now, while Check and End work on the copy from Init. Only
    // segments that were asked for count: at frame 10, after Check(30) alone, 30 <= 10 is false.
    return Length <= task_->Frame;
}

namespace {

// With std::less<>, find takes a string_view without building a string.
constexpr auto& Makers = Only<std::map<std::string, TaskOption::Maker, std::less<>>>;

template <class Masked>
auto Plain(const std::vector<Masked>& values) {
    return Array<typename Masked::Plain>(std::vector<typename Masked::Plain>(values.begin(), values.end()));
}

template <class T, class Values>
void ReadInto(InputStream& stream, Values& values) {
    const std::optional<Array<T>> stored = StreamUtil::ReadArray<T>(stream);
    // An array that is absent from the record leaves the list empty.
    values.clear();
    if (stored) values.assign(stored->begin(), stored->end());
}

void Collect(const Ref<Task>& first, int id, std::vector<Ref<Task>>& found) {
    // Chains take the loop, only children take recursion. A task is found before its children, and
    // these before its Next.
    for (Ref<Task> task = first; task; task = task->Next) {
        if (task->Id == id) found.push_back(task);
        for (const Ref<Task>& child : task->Childs) Collect(child, id, found);
    }
}

} // namespace

// --- What tasks carry

void TaskOption::Regist(std::string_view className, Maker maker) {
    // A second maker under the same name replaces the first.
    Makers().insert_or_assign(std::string(className), std::move(maker));
}
Ref<TaskOption> TaskOption::Make(std::string_view className) {
    const auto maker = Makers().find(className);
    if (maker == Makers().end()) throw FormatException("nobody knows the option " + std::string(className));
    return maker->second();
}

Task::Task(lumistra::Id id, const std::vector<int>& param) : Id(id), I(param.begin(), param.end()) {}
Task::Task(lumistra::Id id, const std::vector<int>& ints, const std::vector<std::int64_t>& longs, std::vector<float> floats,
           std::vector<std::string> strs, Ref<TaskOption> option)
    : Id(id), I(ints.begin(), ints.end()), L(longs.begin(), longs.end()), F(std::move(floats)), S(std::move(strs)),
      Opt(std::move(option)) {}

void Task::PaintInfo::Reset() {
    // Args and AutoReset stay as they are.
    Pos = {0, 0, 0};
    Seb = Frame = Dir = State = -1;
}

void Task::PaintInfo::Serialize(OutputStream& stream) const {
    for (const float value : {Pos.X, Pos.Y, Pos.H}) StreamUtil::WriteFloat(stream, value);
    for (const int value : {Seb, Frame, Dir, State}) StreamUtil::WriteInt(stream, value);
    StreamUtil::WriteArray(stream, Args ? std::optional(Array<int>(*Args)) : std::nullopt);
    StreamUtil::WriteBoolean(stream, AutoReset);
}

void Task::PaintInfo::Deserialize(InputStream& stream) {
    for (float* const value : {&Pos.X, &Pos.Y, &Pos.H}) *value = StreamUtil::ReadFloat(stream);
    for (int* const value : {&Seb, &Frame, &Dir, &State}) *value = StreamUtil::ReadInt(stream);
    const std::optional<Array<int>> args = StreamUtil::ReadArray<int>(stream);
    Args = args ? std::optional(std::vector<int>(args->begin(), args->end())) : std::nullopt;
    AutoReset = StreamUtil::ReadBoolean(stream);
}

// A record holds the next task between its own beginning and end: a chain of A, B and C is A(B(C())). That takes a loop and no
// recursion, for which a chain may be too long.
void Task::Serialize(OutputStream& stream) const {
    std::vector<Ptr<const Task>> chain;
    for (Ptr<const Task> task = this; task; task = task->Next) {
        chain.push_back(task);
        task->WriteBeginning(stream);
        StreamUtil::WriteBoolean(stream, task->Next != nullptr);
    }
    for (; !chain.empty(); chain.pop_back()) chain.back()->WriteEnd(stream);
}

// Wants a new task: children are appended, and a Next, Opt or Paint that the record lacks is not
// cleared. The ends are read from the last task back to the first, as Serialize wrote them.
void Task::Deserialize(InputStream& stream, int depth) {
    std::vector<Ptr<Task>> chain;
    for (Ptr<Task> task = this; task; task = task->Next) {
        chain.push_back(task);
        task->ReadBeginning(stream);
        if (StreamUtil::ReadBoolean(stream)) task->Next = New<Task>();
    }
    for (; !chain.empty(); chain.pop_back()) chain.back()->ReadEnd(stream, depth);
}

void Task::WriteBeginning(OutputStream& stream) const {
    StreamUtil::WriteObject(stream, Id);
    StreamUtil::WriteInt(stream, Frame);
    StreamUtil::WriteInt(stream, Count);
    StreamUtil::WriteArray(stream, Plain(I));
    StreamUtil::WriteArray(stream, Plain(L));
    StreamUtil::WriteArray(stream, Array<float>(F));
    StreamUtil::WriteArray(stream, Array<std::string>(S));
    StreamUtil::WriteBoolean(stream, Opt != nullptr);
    if (Opt) {
        // Only the number goes into the record, so the table must give the same name for it when
        // the task is read.
        StreamUtil::WriteInt(stream, TextTable::Regist(std::string(Opt->ClassName())));
        StreamUtil::WriteBoolean(stream, true);
        Opt->Serialize(stream);
    }
}

void Task::WriteEnd(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<std::int32_t>(Childs.size()));
    for (const Ref<Task>& child : Childs) child->Serialize(stream);
    StreamUtil::WriteBoolean(stream, Paint.has_value());
    if (Paint) Paint->Serialize(stream);
}

void Task::ReadBeginning(InputStream& stream) {
    Id = lumistra::Id();
    StreamUtil::ReadObject(stream, Id);
    Frame = StreamUtil::ReadInt(stream);
    Count = StreamUtil::ReadInt(stream);
    ReadInto<std::int32_t>(stream, I);
    ReadInto<std::int64_t>(stream, L);
    ReadInto<float>(stream, F);
    ReadInto<std::string>(stream, S);
    if (StreamUtil::ReadBoolean(stream)) {
        Opt = TaskOption::Make(TextTable::Get(StreamUtil::ReadInt(stream)).value_or(""));
        if (StreamUtil::ReadBoolean(stream)) Opt->Deserialize(stream);
    }
}

// Children have children, in a damaged record without end.
void Task::ReadEnd(InputStream& stream, int depth) {
    constexpr int DEEPEST = 1000;
    // Depth counts levels of children, not places in a chain: 1000 passes, 1001 throws.
    if (depth > DEEPEST) throw FormatException("the tasks lie too deep in each other");
    for (int left = StreamUtil::ReadInt(stream); left > 0; --left) {
        const Ref<Task> child = New<Task>();
        child->Deserialize(stream, depth + 1);
        Childs.push_back(child);
    }
    if (StreamUtil::ReadBoolean(stream)) Paint.emplace().Deserialize(stream);
}

// --- The tree

void TaskController::Update() {
    if (!first_) return;
    OnBeginTask();
    // If A ends, B has its first step in the same frame. The copy in task keeps A alive even when
    // its step clears or changes first_.
    for (Ref<Task> task = first_; task && Update(task); task = first_) TakeOut(task);
    OnEndTask();
}

// The task need not be the first one any more: its step may have put others before it, or begun a new chain.
void TaskController::TakeOut(const Ref<Task>& task) {
    // Works on the link to the task, so that the first one needs no case of its own. If the step
    // has cleared the chain, the search stops at an empty link and changes nothing.
    Ptr<Ref<Task>> place = &first_;
    while (*place && *place != task) place = &(*place)->Next;
    if (*place) *place = Ref<Task>(task->Next);
}

// The children's steps come first, then the task's own. When that one adds the first children, both are done once more, so that
// the children begin in the same frame.
bool TaskController::Update(const Ref<Task>& task) {
    for (bool isFirst = true;; isFirst = false) {
        for (std::size_t i = 0; i < task->Childs.size();) {
            // The copy holds the child while its step may change Childs. When the child is over, i
            // stays, so that the Next in its place is stepped in this frame too.
            if (!Update(Ref<Task>(task->Childs[i]))) {
                ++i;
            } else if (const Ref<Task> next = task->Childs[i]->Next) {
                task->Childs[i] = next;
            } else {
                task->Childs.erase(task->Childs.begin() + static_cast<std::ptrdiff_t>(i));
            }
        }
        const bool hasNewChildren = !task->IsOver() && DoStep(task);
        // Two rounds at most, or a task whose new children end at once could go on adding them
        // forever. A task that adds its first children at Frame 0 has its second step, with Frame
        // 1, in the same frame.
        if (!hasNewChildren || !isFirst) break;
    }
    return task->IsOver() && task->Childs.empty();
}

bool TaskController::DoStep(const Ref<Task>& task) {
    pointer_ = task;
    ++task->Frame;
    ++task->Count;
    if (task->Paint && task->Paint->AutoReset) task->Paint->Reset();
    const bool hadChildren = !task->Childs.empty();
    // Without a method, a task ends with its first step.
    bool end = !DoTask;
    if (DoTask) {
        // Has to follow the count above, as Init copies Frame; from -1, the first step sees 0.
        task->FrameChecker().Init(*task);
        try {
            DoTask(*this, *task, end);
        } catch (const std::exception& failure) {
            Log::Info("タスクの実行に失敗しました:" + task->ToString() + " : " + failure.what());
            // The failed task stays in the chain with its Frame already raised. A later Add must
            // not go behind it as if it still acted.
            pointer_ = nullptr;
            throw;
        }
    }
    pointer_ = nullptr;
    // Only marks the task; Update takes it out of its chain once it has no children.
    if (end) Remove(*task);
    return !end && !hadChildren && !task->Childs.empty();
}

Ref<Task> TaskController::Last() const {
    Ref<Task> last = first_;
    while (last && last->Next) last = last->Next;
    return last;
}

int TaskController::GetTotal() const {
    int total = 0;
    for (Ref<Task> task = first_; task; task = task->Next) ++total;
    return total;
}

// pointer_ moves to each added task, so they keep their order: with A acting before B, Add(X) and
// Add(Y) give A, X, Y, B.
Ref<Task> TaskController::Add(const Ref<Task>& task) {
    if (std::exchange(beginInsert_, false)) {
        // In front of others, a chain that the task brings along is replaced.
        if (first_) task->Next = first_;
        first_ = task;
    } else if (!first_) {
        first_ = task;
    } else {
        const Ref<Task> before = pointer_ ? pointer_ : Last();
        if (before->Next) task->Next = before->Next; // at the end, the task keeps a chain that it brings along
        before->Next = task;
    }
    return pointer_ = task;
}

// Each call opens one more chain beside the same parent once EndChilds has returned to it.
// BeginChilds, Add(X), Add(Y), EndChilds gives the parent the chain of an empty task, X and Y; the
// empty one makes way for X without using up a frame.
void TaskController::BeginChilds() {
    if (!first_) Add(New<Task>());
    if (!pointer_) pointer_ = first_;
    stack_.push_back(pointer_);
    const Ref<Task> child = New<Task>(); // over at once; Add needs one to stand behind
    pointer_->Childs.push_back(child);
    pointer_ = child;
}

void TaskController::EndChilds() {
    if (stack_.empty()) return;
    // Back to the parent, so that the next Add goes behind it and not behind its children.
    pointer_ = stack_.back();
    stack_.pop_back();
}

std::vector<Ref<Task>> TaskController::SearchAll(int id) const {
    std::vector<Ref<Task>> found;
    Collect(first_, id, found);
    return found;
}

Ref<Task> TaskController::Search(int id) const {
    const std::vector<Ref<Task>> found = SearchAll(id);
    return found.empty() ? nullptr : found.front();
}

void TaskController::Serialize(OutputStream& stream) const {
    StreamUtil::WriteBoolean(stream, first_ != nullptr);
    if (first_) first_->Serialize(stream);
}

void TaskController::Deserialize(InputStream& stream) {
    if (!StreamUtil::ReadBoolean(stream)) return;
    // Read apart from the present tree, which therefore survives a record that throws halfway.
    const Ref<Task> first = New<Task>();
    first->Deserialize(stream);
    first_ = first;
    // Both still point into the old tree.
    pointer_ = nullptr;
    stack_.clear();
}

std::string TaskController::ToString() const {
    std::string text;
    int index = 0;
    // Lists the main chain only, without children.
    for (Ref<Task> task = first_; task; task = task->Next) {
        text += (index > 0 ? "\n[" : "[") + std::to_string(index) + "] " + task->ToString();
        ++index;
    }
    return text;
}

} // namespace lumistra
