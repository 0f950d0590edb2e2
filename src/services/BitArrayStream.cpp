/*
 * Reads and writes single bits, the lowest of a byte first. The writer collects them in buffer_
 * and passes on each full byte.
 */
#include "services/BitArrayStream.h"

namespace lumistra {

int BitArrayInputStream::Read() {
    if (index_ >= data_.size()) return -1;
    const int bit = data_[index_] >> bit_ & 1;
    if (++bit_ == 8) {
        bit_ = 0;
        ++index_;
    }
    return bit;
}

long long BitArrayInputStream::Skip(long long count) {
    long long skipped = 0;
    while (skipped < count && Read() >= 0) ++skipped;
    return skipped;
}

void BitArrayOutputStream::Write(int bit) {
    // The bits 1, 0, 1 make 5.
    buffer_ |= (bit & 1) << pending_;
    if (++pending_ < 8) return;
    bytes_.Write(buffer_);
    buffer_ = pending_ = 0;
}

Bytes BitArrayOutputStream::ToByteArray(int index, int length) {
    Bytes to(length);
    ToByteArray(index, length, to);
    return to;
}
Bytes& BitArrayOutputStream::ToByteArray(int index, int length, Bytes& to) {
    // An unfinished byte is closed here for good: bits written later begin a new one.
    if (pending_ > 0) bytes_.Write(buffer_);
    buffer_ = pending_ = 0;
    return bytes_.ToByteArray(index, length, to);
}

void BitArrayOutputStream::Reset() {
    bytes_.Reset();
    buffer_ = pending_ = 0;
}

} // namespace lumistra
