#pragma once
// The target of every binary record. Records are built in memory: there a writer takes room for whole values with Reserve.

#include "base/SystemStream.h"

#include <cstdint>
#include <memory>
#include <span>

namespace lumistra {

class OutputStream {
public:
    OutputStream() = default;
    virtual ~OutputStream() = default;
    OutputStream(const OutputStream&) = delete;
    OutputStream& operator=(const OutputStream&) = delete;

    static std::unique_ptr<OutputStream> Wrap(std::shared_ptr<SystemStream> stream);
    std::shared_ptr<SystemStream> GetWrappedStream(); // this stream as one of the platform, which it must outlive

    virtual void Write(int value); // the low 8 bits; a stream that wraps none overrides this
    virtual void Write(std::span<const std::uint8_t> from);
    virtual void Flush() {
        if (wrapped_) wrapped_->Flush();
    }
    virtual void Close() {
        if (wrapped_) wrapped_->Close();
    }
    void Dispose() { Close(); }

    // Room for so many bytes, which the caller fills at once; none when the stream is not in memory.
    std::uint8_t* Reserve(long long size) {
        if (memoryEnd_ - memory_ < size) [[unlikely]]
            return Grow(size);
        std::uint8_t* room = memory_;
        memory_ += size;
        return room;
    }

protected:
    // Gets more memory and then does what Reserve does.
    virtual std::uint8_t* Grow(long long /*size*/) { return nullptr; }

    std::shared_ptr<SystemStream> wrapped_;
    std::uint8_t *memory_ = nullptr, *memoryEnd_ = nullptr; // the free part of the memory
};

} // namespace lumistra
