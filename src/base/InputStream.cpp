/*
 * Reads bytes from a block of memory or from a wrapped stream, with one position that Mark and
 * Reset save and restore. Each operation asks for the memory first and for the wrapped stream
 * second. With neither, bulk reads go byte by byte through Read(), and positioning throws. A
 * separate stack tracks the version of the data being read.
 */
#include "base/InputStream.h"

#include "base/WrappedSystemStream.h"

#include <algorithm>

namespace lumistra {

std::unique_ptr<InputStream> InputStream::Wrap(std::shared_ptr<SystemStream> stream) {
    auto input = std::make_unique<InputStream>();
    input->wrapped_ = std::move(stream);
    return input;
}

std::shared_ptr<SystemStream> InputStream::GetWrappedStream() {
    // The adapter goes around this stream itself, not around wrapped_.
    return std::make_shared<WrappedSystemStream>(Ptr<InputStream>(this));
}

int InputStream::Available() {
    if (memoryBegin_) return static_cast<int>(memoryEnd_ - memory_);
    return wrapped_ ? wrapped_->Available() : 0;
}

int InputStream::Read() {
    if (memoryBegin_) return memory_ < memoryEnd_ ? *memory_++ : -1;
    if (!wrapped_) throw NotImplementedException("this stream cannot read");
    return wrapped_->ReadByte();
}

int InputStream::Read(std::span<std::uint8_t> to) {
    if (!memoryBegin_ && !wrapped_) return ReadEach(to);
    int count = 0;
    if (memoryBegin_) {
        count = static_cast<int>(std::min<long long>(static_cast<long long>(to.size()), memoryEnd_ - memory_));
        std::copy_n(memory_, count, to.begin());
        memory_ += count;
    } else {
        count = wrapped_->Read(to);
    }
    // An end of data is reported as -1, never as 0, so an empty target also gives -1 here.
    return count < 1 ? -1 : count;
}

int InputStream::ReadEach(std::span<std::uint8_t> to) {
    for (std::uint8_t& byte : to) {
        const int value = Read();
        // The count is all or nothing: if the data ends early the result is -1, though the bytes
        // before it are already consumed and stored.
        if (value < 0) return -1;
        byte = static_cast<std::uint8_t>(value);
    }
    return static_cast<int>(to.size());
}

long long InputStream::Skip(long long count) {
    if (memoryBegin_) {
        // A negative count moves nothing, and one past the end stops there.
        count = std::clamp<long long>(count, 0, memoryEnd_ - memory_);
        memory_ += count;
        return count;
    }
    // Without memory, skipping means reading and dropping bytes, so the result is smaller than
    // count when the data ends first.
    long long skipped = 0;
    while (skipped < count && Read() >= 0) ++skipped;
    return skipped;
}

void InputStream::Mark(int readLimit) {
    if (wrapped_) wrapped_->OnMark(readLimit);
    // A stream without a source has no position to ask for, so marking it does nothing.
    if (memoryBegin_ || wrapped_) mark_ = Position();
}

void InputStream::Reset() {
    if (!memoryBegin_ && !wrapped_) throw IOException("this stream cannot go back");
    SetPosition(mark_);
}

long long InputStream::Position() const {
    if (memoryBegin_) return memory_ - memoryBegin_;
    if (!wrapped_) throw NotSupportedException("this stream has no position");
    return wrapped_->Position();
}

void InputStream::SetPosition(long long position) {
    if (memoryBegin_) {
        if (position < 0) ThrowOutOfRange(position, memoryEnd_ - memoryBegin_);
        // A position past the end is cut to the end: 12 in a block of 10 bytes becomes 10.
        memory_ = memoryBegin_ + std::min<long long>(position, memoryEnd_ - memoryBegin_);
        return;
    }
    if (!wrapped_) throw NotSupportedException("this stream has no position");
    wrapped_->SetPosition(position);
}

void InputStream::PushVersion(int version) {
    versionStack_.push_back(version);
    version_ = version;
}

void InputStream::PopVersion() {
    if (versionStack_.empty()) return;
    versionStack_.pop_back();
    // version_ mirrors the top of the stack: after pushing 3 and 5, one pop brings back 3, the
    // next one 0.
    version_ = versionStack_.empty() ? 0 : versionStack_.back();
}

} // namespace lumistra
