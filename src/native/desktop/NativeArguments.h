#pragma once
// Reading the arguments of a native method by their kind.

#include "engine/NativeClass.h"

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

// A method that always gives the same answer.
inline engine::NativeMethod Always(engine::NativeValue answer) {
    return [answer = std::move(answer)](engine::NativeArguments) { return answer; };
}
inline engine::NativeValue Nothing(engine::NativeArguments) {
    return {};
}

} // namespace lumistra::native
