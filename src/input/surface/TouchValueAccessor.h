#pragma once

namespace lumistra {

// Gives touch areas access to the settings that they show and change. The type names the setting.
class TouchValueAccessor {
public:
    virtual ~TouchValueAccessor() = default;

    virtual int GetTouchValue(int type, int index) = 0;
    virtual void SetTouchValue(int type, int value) = 0;
};

} // namespace lumistra
