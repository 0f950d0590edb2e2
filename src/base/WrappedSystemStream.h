#pragma once
// Presents an InputStream or an OutputStream as a stream of the platform. The wrapped stream must outlive it.

#include "base/InputStream.h"
#include "base/OutputStream.h"
#include "core/Ref.h"

#include <cstdint>
#include <span>

namespace lumistra {

class WrappedSystemStream final : public SystemStream {
public:
    explicit WrappedSystemStream(Ptr<InputStream> input) : input_(input) {}
    explicit WrappedSystemStream(Ptr<OutputStream> output) : output_(output) {}

    int Read(std::span<std::uint8_t> to) override;
    int ReadByte() override;
    void Write(std::span<const std::uint8_t> from) override;
    void WriteByte(int value) override;
    bool CanSeek() const override { return true; } // an input at least back to its mark
    long long Position() const override { return input_ && input_->CanSeek() ? input_->Position() : position_; }
    void SetPosition(long long position) override;
    long long Length() const override { throw NotSupportedException("this stream has no length"); }
    void Flush() override {
        if (output_) output_->Flush();
    }
    void Close() override;

    int Available() override { return input_ ? input_->Available() : 0; }
    bool MarkSupported() const override { return input_ && input_->MarkSupported(); }
    void OnMark(int readLimit) override;

    // The rest of what streams of the platform offer; nothing calls it so far.
    Ptr<InputStream> Input() const { return input_; }
    Ptr<OutputStream> Output() const { return output_; }
    bool CanRead() const { return input_ != nullptr; }
    bool CanWrite() const { return output_ != nullptr; }
    long long Seek(long long offset, SeekOrigin origin);
    void SetLength(long long) { throw NotSupportedException("this stream has no length"); }

private:
    Ptr<InputStream> input_;
    Ptr<OutputStream> output_;
    long long position_ = 0, markedPosition_ = 0; // bytes that passed through
};

} // namespace lumistra
