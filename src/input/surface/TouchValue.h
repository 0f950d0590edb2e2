#pragma once
// The answer of a component that was asked for a setting: a number, or that it does not know the setting.

#include <string>

namespace lumistra {

struct TouchValue {
    int Value = 0;
    bool Active = false;

    constexpr TouchValue() = default;
    constexpr TouchValue(int value) : Value(value), Active(true) {}
    constexpr TouchValue(bool active) : Active(active) {}

    static const TouchValue Empty;

    constexpr explicit operator bool() const { return Active; }
    std::string ToString() const { return std::to_string(Value); }
    friend constexpr bool operator==(const TouchValue&, const TouchValue&) = default;
};
inline constexpr TouchValue TouchValue::Empty;

} // namespace lumistra
