#pragma once
// The source of every binary record. Records are read from memory: there a reader takes whole values at once with Take.
// A stream also knows the data-format version of the record that is being read.

#include "base/SystemStream.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace lumistra {

class InputStream {
public:
    InputStream() = default;
    virtual ~InputStream() = default;
    InputStream(const InputStream&) = delete;
    InputStream& operator=(const InputStream&) = delete;

    static std::unique_ptr<InputStream> Wrap(std::shared_ptr<SystemStream> stream); // reads from a stream of the platform
    std::shared_ptr<SystemStream> GetWrappedStream(); // this stream as one of the platform, which it must outlive

    // The bytes left, and whether there are any. Only memory knows that: other streams answer 0.
    virtual int Available();
    bool HasMore() { return memory_ < memoryEnd_ || Available() > 0; }
    virtual int Read();                           // a byte, or -1 at the end
    virtual int Read(std::span<std::uint8_t> to); // the count read, or -1 at the end
    virtual long long Skip(long long count);
    virtual void Mark(int readLimit);
    virtual bool MarkSupported() const { return memoryBegin_ || (wrapped_ && wrapped_->MarkSupported()); }
    virtual void Reset(); // back to the mark
    virtual void Close() {
        if (wrapped_) wrapped_->Close();
    }
    void Dispose() { Close(); }

    bool CanSeek() const { return memoryBegin_ || (wrapped_ && wrapped_->CanSeek()); }
    long long Position() const;
    void SetPosition(long long position);

    int Version() const { return version_; }
    void SetVersion(int version) { version_ = version; }
    void PushVersion(int version);
    void PopVersion();

    // The next bytes in memory, which count as read; none when the stream is not in memory or holds fewer.
    const std::uint8_t* Take(long long size) {
        if (memoryEnd_ - memory_ < size) [[unlikely]]
            return nullptr;
        const std::uint8_t* taken = memory_;
        memory_ += size;
        return taken;
    }

protected:
    // A stream reads from memory, or from a stream of the platform, or is a class with a Read of its own.
    const std::uint8_t *memory_ = nullptr, *memoryBegin_ = nullptr, *memoryEnd_ = nullptr; // memory_ is the next byte
    std::shared_ptr<SystemStream> wrapped_;

private:
    int ReadEach(std::span<std::uint8_t> to); // one byte after the other; -1 when not all came, though the first ones are in `to`

    long long mark_ = 0;
    int version_ = 0;
    std::vector<int> versionStack_;
};

} // namespace lumistra
