#pragma once
// Puts things back at the end of a scope, however it is left. Finally does it with a function of the caller's:
//
//     g.PushFont(SMALL);
//     const Finally end{[&] { g.PopFont(); }};

#include <type_traits>
#include <utility>

namespace lumistra {

template <class Function>
struct Finally {
    Function function;
    ~Finally() { function(); }
};

// Gives a variable another value until the end of the scope: const Changed quiet(isLoud, false);
template <class T>
class Changed {
public:
    Changed(T& variable, std::type_identity_t<T> value) : variable_(variable), old_(std::exchange(variable, std::move(value))) {}
    ~Changed() { variable_ = std::move(old_); }
    Changed(const Changed&) = delete;

private:
    T& variable_;
    T old_;
};

} // namespace lumistra
