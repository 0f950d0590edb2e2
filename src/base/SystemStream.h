#pragma once
// The byte stream of the platform: what an InputStream or OutputStream may stand on besides memory.

#include <cstdint>
#include <span>

namespace lumistra {

enum class SeekOrigin { Begin = 0, Current = 1, End = 2 };

class SystemStream {
public:
    virtual ~SystemStream() = default;

    virtual int Read(std::span<std::uint8_t> to) = 0; // 0 at the end
    virtual int ReadByte() = 0;                       // -1 at the end
    virtual void Write(std::span<const std::uint8_t> from) = 0;
    virtual void WriteByte(int value) = 0;
    virtual bool CanSeek() const = 0;
    virtual long long Position() const = 0;
    virtual void SetPosition(long long position) = 0;
    virtual long long Length() const = 0;
    virtual void Flush() {}
    virtual void Close() {}

    // What only a stream over an InputStream knows; a plain one reports nothing.
    virtual int Available() { return 0; }
    virtual bool MarkSupported() const { return CanSeek(); }
    virtual void OnMark(int) {}
};

} // namespace lumistra
