#pragma once
// A truth value as an object.

#include "base/BoxedNumber.h"

namespace lumistra {

class JBoolean : public BoxedNumber<bool> {
public:
    using BoxedNumber::BoxedNumber;
    constexpr bool BooleanValue() const { return value_; }
};

} // namespace lumistra
