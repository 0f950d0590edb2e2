#pragma once
// Loads several resource sets, each into a variable that waits for it, and tells how far it is:
//
//     ResourceLoader loader;
//     loader.Add(townPictures, "town");
//     loader.StartLoading(); // on a worker

#include "app/ResourceManager.h"
#include "core/Ref.h"

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace lumistra {

// Made by ResourceLoader::Add: a method with a name, or a target with a folder or a record.
struct LoadTask {
    enum class States { None, Loading, Complete, Failure };
    static constexpr int NO_RECORD = -1;

    std::string Name{};
    Ptr<Ref<ResourceManager>> Target{};                    // stays as it is when it has a set already
    int ResRecord = NO_RECORD;                             // of the packaged store,
    std::string ResDirectory{};                            // or a folder
    std::function<void(const std::string& name)> Method{}; // the work of a task without a target
    Ref<ResourceManager> Resource{};                       // into which it is loaded; none: a new one
    std::atomic<States> state_{States::None};
    std::exception_ptr error_{};

    void Execute();
};

class ResourceLoader {
public:
    // In place of the method of that name, or of what was to be loaded into that target.
    void Add(std::function<void(const std::string& name)> method, std::string name);
    void Add(Ref<ResourceManager>& target, std::string resName);
    void Add(Ref<ResourceManager>& target, int resRecord, Ref<ResourceManager> res = nullptr);
    int Progress() const; // percent
    void StartLoading();  // all that are not loaded yet; the first failure comes out when all have been tried

private:
    void Add(std::unique_ptr<LoadTask> task);

    std::vector<std::unique_ptr<LoadTask>> tasks_;
};

} // namespace lumistra
