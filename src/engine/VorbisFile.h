#pragma once
// Decodes an Ogg Vorbis file in memory, piece by piece, into samples of 16 bits with the channels side by side.

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>

#include <vorbis/vorbisfile.h>

namespace lumistra::engine {

class VorbisFile {
public:
    explicit VorbisFile(std::span<const std::uint8_t> file); // which outlives it
    ~VorbisFile();
    VorbisFile(const VorbisFile&) = delete;

    int Channels() const { return channels_; }
    int Rate() const { return rate_; }
    long Frames(); // one frame has a sample of each channel
    std::optional<long> Tag(const char* name);

    long Read(std::int16_t* to, long frames); // less than asked for only at the end
    void Seek(long frame) { ov_pcm_seek(&decoder_, frame); }

private:
    struct Source {
        std::span<const std::uint8_t> file;
        std::size_t position;
    };
    static std::size_t ReadFile(void* to, std::size_t size, std::size_t count, void* self);
    static int SeekFile(void* self, ogg_int64_t offset, int from);
    static long TellFile(void* self);

    Source source_;
    OggVorbis_File decoder_{};
    int channels_ = 0, rate_ = 0;
};

} // namespace lumistra::engine
