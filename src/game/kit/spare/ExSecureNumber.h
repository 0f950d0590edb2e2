#pragma once
// Masked numbers that can be added to. They wrap at their own width.

#include "services/SecureNumber.h"

#include <cstdint>

namespace lumistra {

template <class T>
class ExSecureNumber : public SecureNumber<T> {
public:
    using SecureNumber<T>::SecureNumber;
    void Add(T v) { this->Set(static_cast<T>(v + this->Get())); }
};

using ExByte = ExSecureNumber<std::int8_t>;
using ExInt = ExSecureNumber<std::int32_t>;
using ExLong = ExSecureNumber<std::int64_t>;

} // namespace lumistra
