#pragma once
// A number that memory holds only under a mask, drawn anew at every write. Numbers up to 32 bits are one atomic word
// together with their mask, wider ones have a small lock: readers on other threads never see half a write.

#include "core/IntMath.h"

#include <atomic>
#include <bit>
#include <cstdint>
#include <type_traits>

namespace lumistra {

// The random numbers behind all masks, for each thread its own.
class XConfig {
public:
    static std::int32_t NextInt(); // 0 to 2147483646
    static std::int64_t NextLong() { return NextInt(); }
};

// A random mask that is never zero in its low 8 bits.
inline std::uint32_t NextMask() {
    constexpr std::uint32_t ALWAYS_SET = 0x29;
    return static_cast<std::uint32_t>(XConfig::NextInt()) | ALWAYS_SET;
}

template <class T>
class Masked {
public:
    Masked() = default;
    Masked(T value) { Set(value); }
    Masked(const Masked& other) { Set(other.Get()); }
    Masked& operator=(const Masked& other) {
        Set(other.Get());
        return *this;
    }

    T Get() const {
        if constexpr (isSmall_) {
            const std::uint64_t word = word_.load(std::memory_order_acquire);
            return FromBits(static_cast<Bits>(word ^ word >> 32));
        } else {
            const Lock lock(isBusy_);
            return FromBits(static_cast<Bits>(word_.load(std::memory_order_relaxed) ^ mask_));
        }
    }

    void Set(T value) {
        const std::uint64_t mask = NextMask(); // of a wide number it covers the lower half, and that is meant
        const std::uint64_t bits = std::bit_cast<Bits>(value);
        if constexpr (isSmall_) {
            word_.store(mask << 32 | (bits ^ mask), std::memory_order_release);
        } else {
            const Lock lock(isBusy_);
            mask_ = mask;
            word_.store(bits ^ mask, std::memory_order_relaxed);
        }
    }

    // The value as memory would hold it now, under the present mask.
    T Generate(T value) const {
        const std::uint64_t bits = std::bit_cast<Bits>(value);
        if constexpr (isSmall_) {
            return FromBits(static_cast<Bits>(bits ^ word_.load(std::memory_order_relaxed) >> 32));
        } else {
            const Lock lock(isBusy_);
            return FromBits(static_cast<Bits>(bits ^ mask_));
        }
    }

private:
    static constexpr bool isSmall_ = sizeof(T) <= 4;
    using Bits = BitsOf<T>;
    struct Nothing {};

    class Lock {
    public:
        explicit Lock(std::atomic_flag& flag) : flag_(flag) {
            while (flag_.test_and_set(std::memory_order_acquire)) flag_.wait(true, std::memory_order_relaxed);
        }
        ~Lock() {
            flag_.clear(std::memory_order_release);
            flag_.notify_one();
        }

    private:
        std::atomic_flag& flag_;
    };

    static T FromBits(Bits bits) { return std::bit_cast<T>(bits); }

    std::atomic<std::uint64_t> word_{0};
    [[no_unique_address]] std::conditional_t<isSmall_, Nothing, std::uint64_t> mask_{};
    [[no_unique_address]] mutable std::conditional_t<isSmall_, Nothing, std::atomic_flag> isBusy_{};
};

} // namespace lumistra
