#include "services/SecureByteArray.h"

#include "base/JSystem.h"
#include "services/Masked.h"

namespace lumistra {

SecureByteArray& SecureByteArray::Set(const Bytes& bytes) {
    const auto mask = static_cast<std::uint8_t>(NextMask());
    Bytes masked = bytes;
    for (std::uint8_t& byte : masked) byte ^= mask;
    masked_ = std::move(masked);
    mask_ = mask;
    return *this;
}

Bytes SecureByteArray::Get() const {
    Bytes plain = masked_;
    for (std::uint8_t& byte : plain) byte ^= mask_;
    return plain;
}

void SecureByteArray::Generate(std::span<const std::uint8_t> from, std::span<std::uint8_t> to) const {
    CheckRange(0, from.size(), to.size());
    std::ranges::transform(from, to.begin(), [this](std::uint8_t byte) { return Generate(byte); });
}

void SecureByteArray::Arraycopy(const SecureByteArray& from, int fromIndex, SecureByteArray& to, int toIndex, int count) {
    Bytes target = to.Get();
    JSystem::Arraycopy(from.Get(), fromIndex, target, toIndex, count);
    to.Set(target);
}

} // namespace lumistra
