#pragma once
// What ends with the block in which it began, also when a failure leaves it.

#include <type_traits>
#include <utility>

namespace lumistra {

// Does some work at the end: const Finally end{[&] { g.EndState(); }};
template <class Work>
struct [[nodiscard]] Finally {
    const Work work;
    ~Finally() { work(); }
};

// Gives a variable another value until then.
template <class T>
class [[nodiscard]] Changed {
public:
    Changed(T& variable, std::type_identity_t<T> value) : variable_(variable), old_(std::exchange(variable, std::move(value))) {}
    ~Changed() { variable_ = std::move(old_); }
    Changed(const Changed&) = delete;

private:
    T& variable_;
    T old_;
};

} // namespace lumistra
