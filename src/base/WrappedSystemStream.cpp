/*
 * Passes calls on to the wrapped input or output and counts the bytes that go through, because
 * such a stream may have no position of its own. An input that can seek answers for its position
 * itself; for the others the count stands in, and they only go back to the count that OnMark
 * saved.
 */
#include "base/WrappedSystemStream.h"

namespace lumistra {

int WrappedSystemStream::Read(std::span<std::uint8_t> to) {
    // A negative result becomes 0 here, while ReadByte hands it on; neither moves the count.
    const int count = std::max(0, input_->Read(to));
    position_ += count;
    return count;
}

int WrappedSystemStream::ReadByte() {
    const int value = input_->Read();
    if (value >= 0) ++position_;
    return value;
}

void WrappedSystemStream::Write(std::span<const std::uint8_t> from) {
    output_->Write(from);
    position_ += from.size();
}

void WrappedSystemStream::WriteByte(int value) {
    output_->Write(value & 0xFF);
    ++position_;
}

// A stream that has no positions of its own only goes back to its mark.
void WrappedSystemStream::SetPosition(long long position) {
    if (input_ && input_->CanSeek()) return input_->SetPosition(position);
    // Staying in place needs neither a mark nor an input, so this succeeds for an output too.
    if (position == position_) return;
    if (!input_ || position != markedPosition_) throw NotSupportedException("this stream cannot go there");
    input_->Reset();
    position_ = position;
}

long long WrappedSystemStream::Seek(long long offset, SeekOrigin origin) {
    if (origin == SeekOrigin::End) return Length(); // which throws: nobody knows where the end is
    SetPosition(origin == SeekOrigin::Begin ? offset : Position() + offset);
    return Position();
}

void WrappedSystemStream::Close() {
    if (input_) input_->Close();
    if (output_) output_->Close();
}

void WrappedSystemStream::OnMark(int readLimit) {
    markedPosition_ = position_;
    input_->Mark(readLimit);
}

} // namespace lumistra
