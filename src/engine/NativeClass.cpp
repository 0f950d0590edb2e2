#include "engine/NativeClass.h"

#include <memory>
#include <mutex>

namespace lumistra::engine {

namespace {

struct Registry {
    std::mutex lock;
    std::map<std::string, std::unique_ptr<NativeClass>, std::less<>> classes; // never removed: handles stay good
};

Registry& TheRegistry() {
    static Registry& registry = *new Registry;
    return registry;
}

} // namespace

Ptr<NativeClass> NativeClass::Find(std::string_view name) {
    const std::lock_guard guard(TheRegistry().lock);
    const auto found = TheRegistry().classes.find(name);
    if (found == TheRegistry().classes.end()) throw ArgumentException("the platform has no class " + std::string(name));
    return found->second;
}

NativeClass& NativeClass::Define(std::string name) {
    const std::lock_guard guard(TheRegistry().lock);
    std::unique_ptr<NativeClass>& entry = TheRegistry().classes[name];
    if (!entry) entry = std::make_unique<NativeClass>(std::move(name));
    entry->methods_.clear();
    entry->fields_.clear();
    return *entry;
}

bool NativeClass::Exists(std::string_view name) {
    const std::lock_guard guard(TheRegistry().lock);
    return TheRegistry().classes.contains(name);
}

NativeClass& NativeClass::Method(std::string method, NativeMethod body) {
    methods_.insert_or_assign(std::move(method), std::move(body));
    return *this;
}

NativeClass& NativeClass::Field(std::string field, NativeValue value) {
    fields_.insert_or_assign(std::move(field), std::move(value));
    return *this;
}

NativeValue NativeClass::CallValue(std::string_view method, NativeArguments arguments) const {
    const auto found = methods_.find(method);
    if (found == methods_.end()) throw ArgumentException(name_ + " has no method " + std::string(method));
    return found->second(arguments);
}

NativeValue NativeClass::GetValue(std::string_view field) const {
    const auto found = fields_.find(field);
    if (found == fields_.end()) throw ArgumentException(name_ + " has no field " + std::string(field));
    return found->second;
}

} // namespace lumistra::engine
