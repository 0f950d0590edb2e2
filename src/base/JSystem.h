#pragma once
// The device's clock and the few other things that the program asks of its system.

#include "core/Errors.h"
#include "core/Utf8.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <string_view>
#include <type_traits>

namespace lumistra {

class JSystem {
public:
    // Milliseconds since 1970 UTC. The clock jumps when somebody sets the device's time.
    static std::int64_t CurrentTimeMillis();

    // Copies between arrays, also of plain and masked values, or within one where the ranges may overlap.
    static void Arraycopy(const auto& source, int sourcePosition, auto& target, int targetPosition, int length) {
        CheckRange(sourcePosition, length, std::size(source));
        CheckRange(targetPosition, length, std::size(target));
        const auto* from = std::data(source) + sourcePosition;
        auto* to = std::data(target) + targetPosition;
        using To = std::remove_reference_t<decltype(*to)>;
        if constexpr (!std::is_same_v<std::remove_cvref_t<decltype(*from)>, To>)
            std::transform(from, from + length, to, [](const auto& element) { return static_cast<To>(element); });
        else if (from < to)
            std::copy_backward(from, from + length, to + length);
        else
            std::copy(from, from + length, to);
    }

    [[noreturn]] static void Exit(int status);
    static void Gc() {}
    // The device's model for "Platform" and "microedition.platform", else none.
    static OptText GetProperty(std::string_view key);
};

} // namespace lumistra
