#pragma once
// What ends with a scope, however it is left. Something is done then:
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

// A variable has another value until then: const Changed quiet(isLoud, false);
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
