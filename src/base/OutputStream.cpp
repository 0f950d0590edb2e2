/*
 * Passes bytes to a wrapped platform stream, or presents this stream as such a one.
 */
#include "base/OutputStream.h"

#include "base/WrappedSystemStream.h"

namespace lumistra {

std::unique_ptr<OutputStream> OutputStream::Wrap(std::shared_ptr<SystemStream> stream) {
    auto output = std::make_unique<OutputStream>();
    output->wrapped_ = std::move(stream);
    return output;
}

std::shared_ptr<SystemStream> OutputStream::GetWrappedStream() {
    return std::make_shared<WrappedSystemStream>(Ptr<OutputStream>(this));
}

void OutputStream::Write(int value) {
    if (!wrapped_) throw NotImplementedException("this stream cannot write");
    wrapped_->WriteByte(value & 0xFF);
}

void OutputStream::Write(std::span<const std::uint8_t> from) {
    if (wrapped_) return wrapped_->Write(from);
    // Without a wrapped stream the bytes go one by one through the virtual Write(int), so a
    // subclass that overrides only that one also receives whole blocks.
    for (const std::uint8_t byte : from) Write(static_cast<int>(byte));
}

} // namespace lumistra
