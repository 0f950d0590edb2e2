#pragma once
// Bit masks, and numbers that carry two halves of the next smaller width.

#include <concepts>
#include <cstdint>
#include <span>
#include <type_traits>

namespace lumistra {

class BitUtil {
public:
    // Any of the bits, not all of them.
    static constexpr bool Check(auto v, auto bit) { return (v & bit) != 0; }
    static constexpr auto On(auto v, auto bit) { return v | bit; }
    static constexpr auto Off(auto v, auto bit) { return v & ~bit; }

    // Two bytes give a 16-bit number, two of those a 32-bit one, two ints a 64-bit one.
    template <std::integral T>
    static constexpr auto Join(T high, T low) {
        using Whole = Signed<2 * sizeof(T)>;
        return static_cast<Whole>((static_cast<Whole>(high) << (8 * sizeof(T))) | static_cast<std::make_unsigned_t<T>>(low));
    }

    template <class T>
    struct Halves {
        T high, low;
    };
    // The way back: auto [high, low] = Split(value). Who keeps the pair itself sees the halves of the thread's next call for this
    // width in it, as intended.
    template <std::integral T>
    static const auto& Split(T value) {
        using Half = Signed<sizeof(T) / 2>;
        thread_local constinit Halves<Half> halves{};
        halves = {static_cast<Half>(value >> (4 * sizeof(T))), static_cast<Half>(value)};
        return halves;
    }

    // Always 0: there is no such code so far.
    static constexpr int EncodeInt(std::span<const int>) { return 0; }

private:
    template <int SIZE>
    using Signed = std::conditional_t<
        SIZE == 1, std::int8_t,
        std::conditional_t<SIZE == 2, std::int16_t, std::conditional_t<SIZE == 4, std::int32_t, std::int64_t>>>;
};

} // namespace lumistra
