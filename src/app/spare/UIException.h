#pragma once
// A failure of the user interface.

#include "core/Errors.h"

namespace lumistra {

class UIException : public Exception {
public:
    static constexpr int UNDEFINED = 0, ILLEGAL_STATE = 1, NO_RESOURCES = 2, BUSY_RESOURCE = 3, UNSUPPORTED_FORMAT = 4;

    UIException() = default;
    const char* ClassName() const noexcept override { return "UIException"; }
    int GetStatus() const { return -1; }
};

} // namespace lumistra
