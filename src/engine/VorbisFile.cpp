/*
 * Lets libvorbisfile read an encoded sound from a span as if it were a file. The constructor
 * passes the object itself to the callbacks, which find the bytes and the read position in source_
 * and behave like fread, fseek and ftell. Read and Seek share the decoder's position, so Read goes
 * on where the last call stopped.
 */
#include "engine/VorbisFile.h"

#include "core/Errors.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstring>

namespace lumistra::engine {

VorbisFile::VorbisFile(std::span<const std::uint8_t> file) : source_{file, 0} {
    // There is no close callback, as the bytes belong to the caller.
    if (ov_open_callbacks(this, &decoder_, nullptr, 0, {&ReadFile, &SeekFile, nullptr, &TellFile}) != 0)
        throw FormatException("not an Ogg Vorbis file");
    const vorbis_info& info = *ov_info(&decoder_, -1);
    channels_ = info.channels;
    rate_ = static_cast<int>(info.rate);
    if (channels_ <= 2 && rate_ > 0) return;
    // The destructor does not run after a throw here, so the decoder is freed first.
    ov_clear(&decoder_);
    throw FormatException("a sound with " + std::to_string(info.channels) + " channels");
}

VorbisFile::~VorbisFile() {
    ov_clear(&decoder_);
}

long VorbisFile::Frames() {
    return std::max(0L, static_cast<long>(ov_pcm_total(&decoder_, -1)));
}

std::optional<long> VorbisFile::Tag(const char* name) {
    const char* text = vorbis_comment_query(ov_comment(&decoder_, -1), name, 0);
    long value = 0;
    // Digits at the start are enough: "123abc" gives 123, while a missing tag or "abc" gives none.
    if (!text || std::from_chars(text, text + std::strlen(text), value).ec != std::errc()) return std::nullopt;
    return value;
}

long VorbisFile::Read(std::int16_t* to, long frames) {
    constexpr int LITTLE_ENDIAN_ORDER = 0, BYTES = 2, SIGNED = 1;
    const long frameBytes = channels_ * BYTES;
    long done = 0;
    while (done < frames) {
        int link = 0;
        const long count = ov_read(&decoder_, reinterpret_cast<char*>(to + done * channels_),
                                   static_cast<int>((frames - done) * frameBytes), LITTLE_ENDIAN_ORDER, BYTES, SIGNED, &link);
        if (count == OV_HOLE) continue; // a damaged piece is left out
        if (count <= 0) break;
        // ov_read may return less than asked and counts bytes: 4096 bytes of stereo are 4096 / 4 =
        // 1024 frames.
        done += count / frameBytes;
    }
    return done;
}

std::size_t VorbisFile::ReadFile(void* to, std::size_t size, std::size_t count, void* self) {
    auto& [file, position] = static_cast<VorbisFile*>(self)->source_;
    // SeekFile keeps position within the file, so the difference cannot wrap below zero.
    const std::size_t length = std::min(size * count, file.size() - position);
    std::copy_n(file.begin() + position, length, static_cast<std::uint8_t*>(to));
    position += length;
    return length / size;
}

int VorbisFile::SeekFile(void* self, ogg_int64_t offset, int from) {
    auto& [file, position] = static_cast<VorbisFile*>(self)->source_;
    std::size_t start = 0;
    if (from == SEEK_CUR) start = position;
    if (from == SEEK_END) start = file.size();
    const ogg_int64_t target = static_cast<ogg_int64_t>(start) + offset;
    if (target < 0 || target > static_cast<ogg_int64_t>(file.size())) return -1;
    position = static_cast<std::size_t>(target);
    return 0;
}

long VorbisFile::TellFile(void* self) {
    return static_cast<long>(static_cast<VorbisFile*>(self)->source_.position);
}

} // namespace lumistra::engine
