/*
 * Adapts ordinary C++ functions to the one signature that native methods have, a list of values of
 * varying kinds in and one value out. Typed reads the parameter kinds from the function, fetches
 * each argument through Argument and converts the result back. Methods with optional arguments
 * take the raw list instead and ask IsGiven before they use Text or Number. Always and Nothing
 * make methods that ignore their arguments.
 */
#pragma once
// Reading the arguments of a native method by their kind.

#include "engine/NativeClass.h"

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

namespace lumistra::native {

// The kind must match exactly, nothing is converted: an int32 does not pass as an int64, and an
// empty value is no text. The result refers into the argument list and must not outlive it.
template <class T>
const T& Argument(engine::NativeArguments arguments, std::size_t index) {
    CheckIndex(index, arguments.size());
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
// False both for an argument beyond the end and for one passed as empty, on which Text and Number
// would throw.
inline bool IsGiven(engine::NativeArguments arguments, std::size_t index) {
    return index < arguments.size() && !std::holds_alternative<std::monostate>(arguments[index]);
}

// A method of a function that takes the arguments by their kinds. It may take fewer than there are.
template <class Result, class... Kinds>
engine::NativeMethod Typed(std::function<Result(Kinds...)> function) {
    const auto call = [function = std::move(function)]<std::size_t... I>([[maybe_unused]] engine::NativeArguments arguments,
                                                                         std::index_sequence<I...>) {
        // Reference and const are stripped, so a parameter of const std::string& looks for a
        // std::string. Only as many arguments are read as the function has parameters.
        return function(Argument<std::remove_cvref_t<Kinds>>(arguments, I)...);
    };
    return [call](engine::NativeArguments arguments) -> engine::NativeValue {
        constexpr std::index_sequence_for<Kinds...> ALL;
        // A void function has no result to convert, so its method answers with an empty value.
        if constexpr (std::is_void_v<Result>) {
            call(arguments, ALL);
            return {};
        } else {
            return engine::ToNative(call(arguments, ALL));
        }
    };
}
// Wrapping in std::function finds out the parameter kinds of a lambda or function pointer. The
// call then goes to the more specialised overload above, not back to this one. A lambda with auto
// parameters has no single signature and does not fit.
template <class Function>
engine::NativeMethod Typed(Function function) {
    return Typed(std::function(std::move(function)));
}

// A method that always gives the same answer.
inline engine::NativeMethod Always(engine::NativeValue answer) {
    return [answer = std::move(answer)](engine::NativeArguments) { return answer; };
}
inline engine::NativeValue Nothing(engine::NativeArguments) {
    return {};
}

} // namespace lumistra::native
