#pragma once
// The table through which the program calls the platform: functions and constants by class and method name. The desktop
// plugin fills it, tests put recording classes in its place. A missing class or method, or a result of another kind than
// asked for, is a failure of the caller.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

namespace lumistra::engine {

class NativeObject;

// monostate stands for "nothing": the answer of a method without a result, or an absent text, array or object.
using NativeValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string, std::vector<OptText>,
                                 Array<std::int32_t>, Array<std::int64_t>, Bytes, Ref<NativeObject>>;
using NativeArguments = std::span<const NativeValue>;
using NativeMethod = std::function<NativeValue(NativeArguments)>;

struct NativeNameHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
};
using NativeMethods = std::unordered_map<std::string, NativeMethod, NativeNameHash, std::equal_to<>>;

// The value as the platform takes it; an absent optional one becomes nothing.
template <class T>
NativeValue ToNative(T&& value) {
    if constexpr (requires { value.has_value(); })
        return value ? NativeValue(*std::forward<T>(value)) : NativeValue();
    else
        return NativeValue(std::forward<T>(value));
}

// Something of the platform that answers by name: an object, or the static side of a class.
class NativeObject : public Object {
public:
    explicit NativeObject(NativeMethods methods = {}) : methods_(std::move(methods)) {}

    NativeObject& Method(std::string method, NativeMethod body);
    NativeObject& Field(std::string field, NativeValue value);
    // What every method does that is not in the table.
    void SetFallback(std::function<NativeValue(std::string_view method, NativeArguments)> fallback) {
        fallback_ = std::move(fallback);
    }

    template <class... Arguments>
    void Call(std::string_view method, Arguments&&... arguments) const {
        AnswerTo(method, std::forward<Arguments>(arguments)...);
    }
    // T is the kind of result; std::optional of it where the answer may be absent.
    template <class T, class... Arguments>
    T Ask(std::string_view method, Arguments&&... arguments) const {
        return As<T>(AnswerTo(method, std::forward<Arguments>(arguments)...));
    }

    template <class T>
    T Get(std::string_view field) const {
        return Ask<T>(field);
    }

protected:
    void Clear();

private:
    NativeValue Answer(std::string_view method, NativeArguments arguments) const;
    template <class... Arguments>
    NativeValue AnswerTo(std::string_view method, Arguments&&... arguments) const {
        // The first one is there because an array cannot be empty.
        const NativeValue values[] = {{}, ToNative(std::forward<Arguments>(arguments))...};
        return Answer(method, std::span(values).subspan(1));
    }

    template <class T>
    static T As(NativeValue value) {
        if constexpr (requires(T optional) { optional.has_value(); }) {
            if (std::holds_alternative<std::monostate>(value)) return std::nullopt;
            return As<typename T::value_type>(std::move(value));
        } else {
            T* result = std::get_if<T>(&value);
            if (!result) throw InvalidCastException("the platform answered with another kind of value");
            return std::move(*result);
        }
    }

    NativeMethods methods_;
    std::function<NativeValue(std::string_view, NativeArguments)> fallback_;
};

class NativeClass : public NativeObject {
public:
    // Finds a class by its full name, such as "android.os.Build$VERSION"; a missing one is a failure.
    static Ptr<NativeClass> Find(std::string_view name);
    static NativeClass& Define(std::string_view name); // an existing class of the name is emptied
    static bool Exists(std::string_view name);
};

} // namespace lumistra::engine
