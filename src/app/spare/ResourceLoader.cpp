/*
 * Collects loading tasks and runs them one after another in the order of the list. Each public Add
 * makes a LoadTask that either calls a function or fills a target with a resource set.
 * StartLoading runs those not yet complete, and Progress reads their states.
 */
#include "app/spare/ResourceLoader.h"

#include <algorithm>

namespace lumistra {

void LoadTask::Execute() {
    constexpr int PACKAGED_STORE = 1; // the record store that is served from packaged files
    if (!Target) {
        if (Method) Method(Name);
        return;
    }
    if (*Target) return;
    const Ref<ResourceManager> set = Resource ? Resource : New<ResourceManager>();
    // The target is set only after loading, so a failure here leaves it empty and a later
    // StartLoading tries again.
    if (ResRecord == NO_RECORD)
        set->Load(ResDirectory);
    else
        set->Load(PACKAGED_STORE, ResRecord);
    *Target = set;
}

void ResourceLoader::Add(std::function<void(const std::string& name)> method, std::string name) {
    Add(std::unique_ptr<LoadTask>(new LoadTask{.Name = std::move(name), .Method = std::move(method)}));
}
// The task keeps the address of target, so that variable has to outlive it.
void ResourceLoader::Add(Ref<ResourceManager>& target, std::string resName) {
    Add(std::unique_ptr<LoadTask>(new LoadTask{.Target = &target, .ResDirectory = std::move(resName)}));
}
void ResourceLoader::Add(Ref<ResourceManager>& target, int resRecord, Ref<ResourceManager> res) {
    Add(std::unique_ptr<LoadTask>(new LoadTask{.Target = &target, .ResRecord = resRecord, .Resource = std::move(res)}));
}

void ResourceLoader::Add(std::unique_ptr<LoadTask> task) {
    const auto same = std::ranges::find_if(tasks_, [&](const std::unique_ptr<LoadTask>& other) {
        // A later task with the same name, or without a name for the same target, takes over the
        // earlier one's place in the order.
        return task->Name.empty() ? task->Target == other->Target : task->Name == other->Name;
    });
    if (same == tasks_.end())
        tasks_.push_back(std::move(task));
    else
        *same = std::move(task);
}

int ResourceLoader::Progress() const {
    const auto complete = std::ranges::count_if(
        tasks_, [](const std::unique_ptr<LoadTask>& task) { return task->state_ == LoadTask::States::Complete; });
    // Failed tasks do not count: 1 complete of 3 gives 33.
    return tasks_.empty() ? 0 : static_cast<int>(complete * 100 / std::ssize(tasks_));
}

void ResourceLoader::StartLoading() {
    std::exception_ptr first;
    for (const std::unique_ptr<LoadTask>& task : tasks_) {
        if (task->state_ == LoadTask::States::Complete) continue;
        task->state_ = LoadTask::States::Loading;
        task->error_ = nullptr;
        try {
            task->Execute();
            task->state_ = LoadTask::States::Complete;
        } catch (const std::exception&) {
            task->error_ = std::current_exception();
            task->state_ = LoadTask::States::Failure;
            // One failure does not stop the others; the first is thrown once all have had their
            // turn.
            if (!first) first = task->error_;
        }
    }
    if (first) std::rethrow_exception(first);
}

} // namespace lumistra
