#include "engine/AudioClip.h"

#include "core/Errors.h"
#include "engine/Audio.h"
#include "engine/DebugLog.h"
#include "engine/Resources.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace lumistra::engine {

namespace {

// Shorter clips are decoded once and kept: effects start at once and cost nothing when they are played again.
constexpr float KEPT_SECONDS = 6;

// The compressed file as the decoder's input.
struct MemoryFile {
    const Bytes& bytes;
    std::size_t position = 0;

    static std::size_t Read(void* to, std::size_t size, std::size_t count, void* self) {
        auto& file = *static_cast<MemoryFile*>(self);
        const std::size_t length = std::min(size * count, file.bytes.size() - file.position);
        if (length > 0) std::memcpy(to, file.bytes.data() + file.position, length);
        file.position += length;
        return size == 0 ? 0 : length / size;
    }
    static int Seek(void* self, ogg_int64_t offset, int from) {
        auto& file = *static_cast<MemoryFile*>(self);
        const auto size = static_cast<ogg_int64_t>(file.bytes.size());
        const ogg_int64_t target = offset + (from == SEEK_SET   ? 0
                                             : from == SEEK_CUR ? static_cast<ogg_int64_t>(file.position)
                                                                : size);
        if (target < 0 || target > size) return -1;
        file.position = static_cast<std::size_t>(target);
        return 0;
    }
    static long Tell(void* self) { return static_cast<long>(static_cast<MemoryFile*>(self)->position); }
};

long Tag(vorbis_comment* comments, const char* name, long otherwise) {
    const char* value = comments ? vorbis_comment_query(comments, name, 0) : nullptr;
    return value ? std::strtol(value, nullptr, 10) : otherwise;
}

} // namespace

struct ClipReader::Stream {
    MemoryFile file;
    OggVorbis_File decoder{};
    bool isOpen = false;

    explicit Stream(const Bytes& bytes) : file{bytes} {
        isOpen = ov_open_callbacks(&file, &decoder, nullptr, 0,
                                   {&MemoryFile::Read, &MemoryFile::Seek, nullptr, &MemoryFile::Tell}) == 0;
    }
    ~Stream() {
        if (isOpen) ov_clear(&decoder);
    }
};

ClipReader::ClipReader(std::shared_ptr<const AudioClip::Data> clip) : clip_(std::move(clip)) {
    if (clip_->samples.IsEmpty()) stream_ = std::make_unique<Stream>(clip_->file);
}

ClipReader::~ClipReader() = default;

void ClipReader::Seek(long frame) {
    position_ = std::clamp(frame, 0L, clip_->frames);
    if (stream_ && stream_->isOpen) ov_pcm_seek(&stream_->decoder, position_);
}

long ClipReader::ReadOnce(std::int16_t* to, long frames) {
    frames = std::min(frames, clip_->frames - position_);
    if (frames <= 0) return 0;
    if (stream_) {
        int section = 0;
        const int frameBytes = clip_->channels * 2;
        const long bytes = stream_->isOpen ? ov_read(&stream_->decoder, reinterpret_cast<char*>(to),
                                                     static_cast<int>(frames * frameBytes), 0, 2, 1, &section)
                                           : 0;
        frames = std::max(0L, bytes / frameBytes);
    } else {
        std::memcpy(to, clip_->samples.data() + position_ * clip_->channels,
                    static_cast<std::size_t>(frames * clip_->channels) * 2);
    }
    position_ += frames;
    return frames;
}

long ClipReader::Read(std::int16_t* to, long frames, bool loop) {
    long done = 0;
    while (done < frames) {
        const long end = loop ? clip_->loopEnd : clip_->frames;
        const long count = position_ < end ? ReadOnce(to + done * clip_->channels, std::min(frames - done, end - position_)) : 0;
        done += count;
        if (count > 0) continue;
        if (!loop || clip_->loopEnd <= clip_->loopStart || (position_ == clip_->loopStart && done == 0)) break;
        Seek(clip_->loopStart);
    }
    return done;
}

Ref<AudioClip> AudioClip::Load(std::string_view path) {
    OptBytes file = Resources::Read(std::string(path) + ".ogg");
    if (!file) return nullptr;
    auto data = std::make_shared<Data>();
    data->file = std::move(*file);
    {
        ClipReader::Stream stream(data->file);
        const vorbis_info* info = stream.isOpen ? ov_info(&stream.decoder, -1) : nullptr;
        if (!info || info->channels < 1 || info->channels > 2 || info->rate < 8000) {
            DebugLog::Write("not a sound clip: " + std::string(path));
            return nullptr;
        }
        data->channels = info->channels;
        data->rate = static_cast<int>(info->rate);
        data->frames = std::max<long>(0, static_cast<long>(ov_pcm_total(&stream.decoder, -1)));
        vorbis_comment* comments = ov_comment(&stream.decoder, -1);
        data->loopStart = std::clamp(Tag(comments, "LOOPSTART", 0), 0L, data->frames);
        data->loopEnd = std::clamp(data->loopStart + Tag(comments, "LOOPLENGTH", data->frames), data->loopStart, data->frames);
    }
    auto clip = New<AudioClip>();
    clip->path_ = path;
    clip->seconds_ = static_cast<float>(data->frames) / static_cast<float>(data->rate);
    if (clip->seconds_ <= KEPT_SECONDS) {
        Array<std::int16_t> samples(static_cast<int>(data->frames * data->channels));
        ClipReader(data).Read(samples.data(), data->frames, false);
        data->samples = std::move(samples);
        data->file = {};
    }
    clip->data_ = std::move(data);
    return clip;
}

} // namespace lumistra::engine
