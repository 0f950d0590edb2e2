/*
 * Turns samples into an Ogg Vorbis file held in memory. Encode feeds an Encoder piece by piece;
 * libvorbis makes packets of them, OggPages lays the packets into pages, and the finished pages
 * are appended to file. The three header packets go out in the constructor, before any sound, and
 * a last empty Add ends the stream.
 */
#include "engine/VorbisEncoder.h"

#include "core/Errors.h"

#include <algorithm>
#include <cstdint>

#include <vorbis/vorbisenc.h>

namespace lumistra::engine {

namespace {

constexpr int PIECE_FRAMES = 4096;

// The packets of the encoder, laid into pages.
class OggPages {
public:
    // The fixed serial number keeps the bytes the same from run to run; a random one would change
    // every page.
    OggPages() { ogg_stream_init(&stream_, 1); }
    ~OggPages() { ogg_stream_clear(&stream_); }
    OggPages(const OggPages&) = delete;

    void Add(ogg_packet& packet) { ogg_stream_packetin(&stream_, &packet); }
    // Pages that are full; after the headers and at the end also the last one.
    void Write(std::vector<std::uint8_t>& to, bool all) {
        ogg_page page;
        while (all ? ogg_stream_flush(&stream_, &page) : ogg_stream_pageout(&stream_, &page)) {
            to.insert(to.end(), page.header, page.header + page.header_len);
            to.insert(to.end(), page.body, page.body + page.body_len);
        }
    }

private:
    ogg_stream_state stream_{};
};

class Encoder {
public:
    explicit Encoder(const VorbisEncoder& settings) {
        vorbis_info_init(&info_);
        if (vorbis_encode_init_vbr(&info_, settings.channels, settings.rate, settings.quality) != 0) {
            // A constructor that throws gets no destructor call, so info_ is cleared here.
            vorbis_info_clear(&info_);
            throw ArgumentException("sound cannot be compressed with these settings");
        }
        vorbis_analysis_init(&state_, &info_);
        vorbis_block_init(&state_, &block_);
        AddHeaders(settings);
    }
    ~Encoder() {
        vorbis_block_clear(&block_);
        vorbis_dsp_clear(&state_);
        vorbis_info_clear(&info_);
    }
    Encoder(const Encoder&) = delete;

    // No samples end the sound.
    void Add(std::span<const float> samples) {
        const int channels = info_.channels, frames = static_cast<int>(samples.size()) / channels;
        if (frames > 0) {
            float** planes = vorbis_analysis_buffer(&state_, frames);
            // Splits the channels, as libvorbis wants one plane for each: with 2 channels, sample
            // 5 goes to planes[1][2].
            for (int i = 0; i < frames * channels; ++i) planes[i % channels][i / channels] = samples[i];
        }
        vorbis_analysis_wrote(&state_, frames);
        while (vorbis_analysis_blockout(&state_, &block_) == 1) {
            // No packet is asked for here, since the bitrate management takes the block and gives
            // out its packets below.
            vorbis_analysis(&block_, nullptr);
            vorbis_bitrate_addblock(&block_);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state_, &packet)) pages_.Add(packet);
        }
        pages_.Write(file, frames == 0);
    }

    std::vector<std::uint8_t> file;

private:
    void AddHeaders(const VorbisEncoder& settings) {
        vorbis_comment comment;
        vorbis_comment_init(&comment);
        for (const auto& [name, value] : settings.tags) vorbis_comment_add_tag(&comment, name.c_str(), value.c_str());
        ogg_packet packets[3];
        vorbis_analysis_headerout(&state_, &comment, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets) pages_.Add(packet);
        // Flushing ends the page, so that the sound starts on a new one, as Ogg Vorbis demands.
        pages_.Write(file, true);
        vorbis_comment_clear(&comment);
    }

    vorbis_info info_{};
    vorbis_dsp_state state_{};
    vorbis_block block_{};
    OggPages pages_;
};

} // namespace

Bytes VorbisEncoder::Encode(std::span<const float> samples) const {
    Encoder encoder(*this);
    while (!samples.empty()) {
        // A piece holds up to 4096 frames, which in stereo are 4096 * 2 = 8192 samples.
        const std::size_t count = std::min<std::size_t>(samples.size(), static_cast<std::size_t>(PIECE_FRAMES * channels));
        encoder.Add(samples.first(count));
        samples = samples.subspan(count);
    }
    encoder.Add({});
    return Bytes(encoder.file);
}

} // namespace lumistra::engine
