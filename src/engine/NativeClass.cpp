/*
 * Answers calls to the platform by looking up a class and then a method by name. Define enters a
 * class in the one shared registry, Method, Field and the fallback fill it, and Find hands it to
 * callers. The registry's lock covers the table of classes, not the methods within a class, so a
 * class should be filled before other threads call it.
 */
#include "engine/NativeClass.h"

#include "core/Lasting.h"

#include <map>
#include <mutex>

namespace lumistra::engine {

namespace {

struct Registry {
    std::mutex lock;
    std::map<std::string, NativeClass, std::less<>> classes; // never removed: pointers to them stay good
};

constexpr auto& TheRegistry = Only<Registry>;

} // namespace

NativeObject& NativeObject::Method(std::string method, NativeMethod body) {
    methods_.insert_or_assign(std::move(method), std::move(body));
    return *this;
}

// A field is a method that ignores its arguments and returns a copy of the value, which is why Get
// can simply use Ask.
NativeObject& NativeObject::Field(std::string field, NativeValue value) {
    return Method(std::move(field), [value = std::move(value)](NativeArguments) { return value; });
}

void NativeObject::Clear() {
    methods_.clear();
    fallback_ = nullptr;
}

// An entry in the table comes before the fallback; only without both does the call fail.
NativeValue NativeObject::Answer(std::string_view method, NativeArguments arguments) const {
    const auto found = methods_.find(method);
    if (found != methods_.end()) return found->second(arguments);
    if (fallback_) return fallback_(method, arguments);
    throw ArgumentException("the platform has no " + std::string(method));
}

Ptr<NativeClass> NativeClass::Find(std::string_view name) {
    const std::lock_guard guard(TheRegistry().lock);
    const auto found = TheRegistry().classes.find(name);
    if (found == TheRegistry().classes.end()) throw ArgumentException("the platform has no class " + std::string(name));
    return &found->second;
}

NativeClass& NativeClass::Define(std::string_view name) {
    const std::lock_guard guard(TheRegistry().lock);
    // Finds or creates the entry. A class defined again keeps its address, so pointers from an
    // earlier Find see the new methods.
    NativeClass& defined = TheRegistry().classes[std::string(name)];
    defined.Clear();
    return defined;
}

bool NativeClass::Exists(std::string_view name) {
    const std::lock_guard guard(TheRegistry().lock);
    return TheRegistry().classes.contains(name);
}

} // namespace lumistra::engine
