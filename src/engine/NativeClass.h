#pragma once
// The table through which the program calls the platform: functions and constants by class and method name. The desktop
// plugin fills it, tests put recording classes in its place. A missing class or method, or a result of another kind than
// asked for, is a failure of the caller.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace lumistra::engine {

class NativeObject;

// monostate stands for "nothing": the answer of a method without a result, or an absent text, array or object.
using NativeValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string, std::vector<OptText>,
                                 Array<std::int32_t>, Array<std::int64_t>, Bytes, Ref<NativeObject>>;
using NativeArguments = std::span<const NativeValue>;
using NativeMethod = std::function<NativeValue(NativeArguments)>;

class NativeObject : public Object {
public:
    // A method or field of the object by its name.
    virtual NativeValue Call(std::string_view method, NativeArguments arguments) = 0;
};

class NativeClass {
public:
    // Finds a class by its full name, such as "android.os.Build$VERSION"; a missing one is a failure.
    static Ptr<NativeClass> Find(std::string_view name);
    static NativeClass& Define(std::string name); // an existing class of the name is emptied
    static bool Exists(std::string_view name);

    explicit NativeClass(std::string name) : name_(std::move(name)) {}
    const std::string& Name() const { return name_; }
    NativeClass& Method(std::string method, NativeMethod body);
    NativeClass& Field(std::string field, NativeValue value);

    NativeValue CallValue(std::string_view method, NativeArguments arguments) const;
    NativeValue GetValue(std::string_view field) const;

    template <class... Arguments>
    void Call(std::string_view method, Arguments&&... arguments) const {
        const NativeValue values[] = {std::monostate{}, NativeValue(std::forward<Arguments>(arguments))...};
        CallValue(method, std::span(values).subspan(1));
    }
    // T is the kind of result; std::optional of it where the answer may be absent.
    template <class T, class... Arguments>
    T Ask(std::string_view method, Arguments&&... arguments) const {
        const NativeValue values[] = {std::monostate{}, NativeValue(std::forward<Arguments>(arguments))...};
        return As<T>(CallValue(method, std::span(values).subspan(1)));
    }
    template <class T>
    T Get(std::string_view field) const {
        return As<T>(GetValue(field));
    }

    template <class T>
    static T As(NativeValue value) {
        if constexpr (requires {
                          typename T::value_type;
                          T(std::nullopt);
                      }) {
            if (std::holds_alternative<std::monostate>(value)) return std::nullopt;
            return As<typename T::value_type>(std::move(value));
        } else {
            T* result = std::get_if<T>(&value);
            if (!result) throw InvalidCastException("the platform answered with another kind of value");
            return std::move(*result);
        }
    }

private:
    const std::string name_;
    std::map<std::string, NativeMethod, std::less<>> methods_;
    std::map<std::string, NativeValue, std::less<>> fields_;
};

} // namespace lumistra::engine
