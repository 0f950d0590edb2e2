#pragma once
// How touch areas reach the settings that they show and change. An area's value names the setting, too: its upper half is the
// kind of the setting, its lower half the new number.

#include <cstdint>

namespace lumistra {

struct TouchSetting {
    static constexpr int Tv(int type, int value) { return type | (value & 0xFFFF); }
    static constexpr int KindOf(int value) { return value & ~0xFFFF; }
    static constexpr int NumberOf(int value) { return static_cast<std::int16_t>(value); }
    // The kind may be given as it stands in values, or as a small number.
    static constexpr int Join(int type, int value) {
        const bool isSmall = type == static_cast<std::int16_t>(type);
        return Tv(isSmall ? type << 16 : KindOf(type), value);
    }
};

class TouchValueAccessor : public TouchSetting {
public:
    virtual ~TouchValueAccessor() = default;

    virtual int GetTouchValue(int type, int index) = 0;
    virtual void SetTouchValue(int type, int value) = 0;
};

} // namespace lumistra
