/*
 * Defines a native class under the given name whose methods write down their calls. A method
 * without an answer goes to the fallback, while Answer adds a method that records in the same way
 * and then returns the given value. Record turns the arguments into text through Printer, and
 * TakeCalls hands the rows over.
 */
#include "tests/support/NativeRecorder.h"

#include <utility>

namespace lumistra::test {

using engine::NativeArguments;
using engine::NativeClass;
using engine::NativeValue;

namespace {

// std::visit picks the overload by the type that the value holds. For the types named here the
// plain overloads win over the template, which is left to take the lists.
struct Printer {
    std::string operator()(std::monostate) const { return "none"; }
    std::string operator()(bool value) const { return value ? "true" : "false"; }
    std::string operator()(std::uint8_t value) const { return std::to_string(value); }
    std::string operator()(std::int32_t value) const { return std::to_string(value); }
    std::string operator()(std::int64_t value) const { return std::to_string(value) + "L"; }
    std::string operator()(float value) const { return std::to_string(value) + "f"; }
    std::string operator()(const std::string& value) const { return '"' + value + '"'; }
    std::string operator()(const OptText& value) const { return value ? (*this)(*value) : "none"; }
    std::string operator()(const Ref<engine::NativeObject>&) const { return "object"; }
    template <class T>
    std::string operator()(const T& list) const {
        std::string text;
        // Elements go through the same overloads, so the numbers 1 and 2 give "{1, 2}" and an
        // empty list gives "{}".
        for (const auto& value : list) text += (text.empty() ? "" : ", ") + (*this)(value);
        return "{" + text + "}";
    }
};

} // namespace

NativeRecorder::NativeRecorder(std::string_view className) : className_(className) {
    // The function keeps a pointer to this recorder, so it must not outlive it; the destructor
    // defines the class anew for that reason.
    NativeClass::Define(className_).SetFallback([this](std::string_view method, NativeArguments arguments) {
        Record(method, arguments);
        return NativeValue();
    });
}

NativeRecorder::~NativeRecorder() {
    NativeClass::Define(className_); // without methods
}

void NativeRecorder::Answer(std::string_view method, NativeValue answer) {
    // The name is copied because the view may end before the call comes. The answer is kept, so
    // repeated calls get the same one.
    NativeClass::Find(className_)
        ->Method(std::string(method), [this, name = std::string(method), answer = std::move(answer)](NativeArguments arguments) {
            Record(name, arguments);
            return answer;
        });
}

void NativeRecorder::Record(std::string_view method, NativeArguments arguments) {
    std::string row;
    for (const NativeValue& argument : arguments) row += (row.empty() ? "" : ", ") + std::visit(Printer(), argument);
    calls_.push_back(std::string(method) + "(" + row + ")");
}

std::vector<std::string> NativeRecorder::TakeCalls() {
    return std::exchange(calls_, {});
}

} // namespace lumistra::test
