#pragma once
// Reading the arguments of a native method by their kind.

#include "engine/NativeClass.h"

#include <tuple>

namespace lumistra::native {

template <class T>
const T& Argument(engine::NativeArguments arguments, std::size_t index) {
    if (index >= arguments.size()) ThrowOutOfRange(static_cast<long long>(index), static_cast<long long>(arguments.size()));
    const T* value = std::get_if<T>(&arguments[index]);
    if (!value) throw InvalidCastException("argument " + std::to_string(index) + " has another kind");
    return *value;
}

inline const std::string& Text(engine::NativeArguments arguments, std::size_t index) {
    return Argument<std::string>(arguments, index);
}
inline int Number(engine::NativeArguments arguments, std::size_t index) {
    return Argument<std::int32_t>(arguments, index);
}
inline bool IsGiven(engine::NativeArguments arguments, std::size_t index) {
    return index < arguments.size() && !std::holds_alternative<std::monostate>(arguments[index]);
}

template <class Result, class... Kinds>
engine::NativeValue Invoke(const std::function<Result(Kinds...)>& function, engine::NativeArguments arguments) {
    [[maybe_unused]] std::size_t index = 0;
    const std::tuple<const std::remove_cvref_t<Kinds>&...> values{Argument<std::remove_cvref_t<Kinds>>(arguments, index++)...};
    if constexpr (!std::is_void_v<Result>) return engine::ToNative(std::apply(function, values));
    std::apply(function, values);
    return {};
}
// A method of a function that takes the arguments by their kinds. It may take fewer than there are.
template <class Function>
engine::NativeMethod Typed(Function function) {
    return [function = std::function(std::move(function))](engine::NativeArguments arguments) {
        return Invoke(function, arguments);
    };
}

// A method that always gives the same answer.
inline engine::NativeMethod Always(engine::NativeValue answer) {
    return [answer = std::move(answer)](engine::NativeArguments) { return answer; };
}
inline engine::NativeValue Nothing(engine::NativeArguments) {
    return {};
}

} // namespace lumistra::native
