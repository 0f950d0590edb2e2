/*
 * Turns the bytes of a sprite animation into a frame count, layers of keys and optional
 * rectangles, and turns the count and layers back into bytes. The sign of the first byte tells the
 * two formats apart, and Read then picks the matching reader of keys. One key is handed through
 * the layers while reading, so the order of reading decides what a key inherits. Write makes the
 * newer format and passes its result through Read, so that both hold to the same limits.
 */
#include "graphics/sprite/SebFile.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteListOutputStream.h"
#include "services/StreamUtil.h"

#include <limits>
#include <string>
#include <string_view>

namespace lumistra {

namespace {

constexpr int VERSION = -1; // the oldest files have none and begin with their count of layers
constexpr int MIRRORED_U = 1, MIRRORED_V = 2;
constexpr std::string_view RECTANGLES = "RECT"; // the tag of a chunk
constexpr int LAST_COLORED_SHAPE = -6;          // the files have room for two more shapes than there are

// Tells whether a key's record holds a colour. Reader and writer both ask it, and it looks at
// TexId and Blend, so these two must come before the colour in the record. The ids of shapes go
// downwards, hence the range from TEXID_FRECT down to LAST_COLORED_SHAPE.
bool HasColor(const Sprite& key) {
    return key.IsPicture() ? key.Blend != Sprite::BLEND_NONE
                           : key.TexId <= Sprite::TEXID_FRECT && key.TexId >= LAST_COLORED_SHAPE;
}
// A picture needs U and V to find its part of the image; a TEXID_HIDELINE mark keeps the first of
// its two depth lines in them.
bool HasPlaceInPicture(const Sprite& key) {
    return key.IsPicture() || key.TexId == Sprite::TEXID_HIDELINE;
}

[[noreturn]] void Refuse(const char* fault, int value) {
    throw IOException(std::string("a sprite animation ") + fault + ": " + std::to_string(value));
}

// A negative count would make the loops over it end at once, and what follows would be read from
// the wrong place; so it fails here.
int ReadCount(InputStream& stream) {
    const int count = StreamUtil::ReadShort(stream);
    if (count < 0) Refuse("with a negative count", count);
    return count;
}

void ReadShorts(InputStream& stream, std::initializer_list<int*> values) {
    for (int* const value : values) *value = StreamUtil::ReadShort(stream);
}

// What the file does not tell of a key is as in the key before it.
void ReadKey(InputStream& stream, Sprite& key) {
    ReadShorts(stream, {&key.FrameNo, &key.TexId, &key.X, &key.Y});
    key.Blend = StreamUtil::ReadUnsignedByte(stream);
    // Without a colour in the record, key.Color keeps the value of the key before, which may
    // belong to the layer before.
    if (HasColor(key)) key.Color = StreamUtil::ReadInt(stream);
    if (HasPlaceInPicture(key)) ReadShorts(stream, {&key.U, &key.V});
    ReadShorts(stream, {&key.W, &key.H});
    // Unlike colour, mirroring is not inherited: a key that is no picture has no such byte and
    // gets both flags cleared.
    const int mirrored = key.IsPicture() ? StreamUtil::ReadUnsignedByte(stream) : 0;
    key.ReverseU = (mirrored & MIRRORED_U) != 0;
    key.ReverseV = (mirrored & MIRRORED_V) != 0;
}

// Keys of the oldest files. Shapes have their colour and blend where pictures have their mirroring.
void ReadOldKey(InputStream& stream, Sprite& key) {
    ReadShorts(stream, {&key.FrameNo, &key.TexId, &key.U, &key.V, &key.W, &key.H, &key.X, &key.Y});
    const int u = StreamUtil::ReadUnsignedShort(stream), v = StreamUtil::ReadUnsignedShort(stream);
    key.ReverseU = key.IsPicture() && u != 0;
    key.ReverseV = key.IsPicture() && v != 0;
    key.Blend = Sprite::BLEND_NONE;
    key.Color = -1;
    if (key.IsPicture()) return;
    // The high byte of u chooses the blend, and a value without a case leaves BLEND_NONE.
    switch (u >> 8) {
    case 0x20: key.Blend = Sprite::BLEND_TRANSLUCENT; break;
    case 0x40: key.Blend = Sprite::BLEND_ADD; break;
    case 0x80: key.Blend = Sprite::BLEND_SUB; break;
    }
    const unsigned alpha = key.Blend == Sprite::BLEND_NONE ? 0xFF : 0x80;
    // The low byte of u is red, v holds green and blue. For u = 0x20FF and v = 0x8000 the blend is
    // translucent and the colour 0x80FF8000. The shifts are unsigned because alpha reaches the top
    // bit of an int.
    key.Color = static_cast<int>(alpha << 24 | static_cast<unsigned>(u & 0xFF) << 16 | static_cast<unsigned>(v));
}

// Appends the keys of one layer. The key belongs to the caller and comes back changed, as the
// start for the next layer.
void ReadLayer(InputStream& stream, bool isOld, Sprite& key, SebFile::Layer& layer) {
    const int count = ReadCount(stream);
    if (isOld) StreamUtil::ReadShort(stream); // is not used
    int last = 0;
    for (int i = 0; i < count; ++i) {
        if (isOld)
            ReadOldKey(stream, key);
        else
            ReadKey(stream, key);
        // Several keys may share a frame. As last begins at 0, a negative frame number is refused
        // too.
        if (key.FrameNo < last) Refuse("whose keys are out of order at frame", key.FrameNo);
        last = key.FrameNo;
        if (key.Blend > Sprite::BLEND_SUB) Refuse("with an unknown blend", key.Blend);
        const bool isOpaque = static_cast<unsigned>(key.Color) >> 24 == 255;
        // Full alpha leaves nothing of the background, so blending would change nothing. A picture
        // changed here is also written without its colour later, since HasColor then says no.
        if (isOpaque && key.Blend == Sprite::BLEND_TRANSLUCENT) key.Blend = Sprite::BLEND_NONE;
        layer.push_back(key);
    }
}

std::vector<Rect> ReadRectangles(InputStream& stream) {
    std::vector<Rect> rectangles;
    for (int count = ReadCount(stream); count > 0; --count) {
        Rect& rectangle = rectangles.emplace_back();
        ReadShorts(stream, {&rectangle.X, &rectangle.Y, &rectangle.Width, &rectangle.Height});
    }
    return rectangles;
}

// Takes long long so that sizes of containers arrive whole. A number beyond 16 bits throws instead
// of being cut: 40000 would come back as -25536.
void WriteShorts(OutputStream& stream, std::initializer_list<long long> values) {
    using Limits = std::numeric_limits<std::int16_t>;
    for (const long long value : values) {
        if (value < Limits::min() || value > Limits::max())
            throw ArgumentException("a sprite animation cannot hold the number " + std::to_string(value));
        StreamUtil::WriteShort(stream, static_cast<int>(value));
    }
}

// The order and conditions must match ReadKey field by field, because nothing in the record marks
// where a field begins.
void WriteKey(OutputStream& stream, const Sprite& key) {
    WriteShorts(stream, {key.FrameNo, key.TexId, key.X, key.Y});
    StreamUtil::WriteByte(stream, key.Blend);
    if (HasColor(key)) StreamUtil::WriteInt(stream, key.Color);
    if (HasPlaceInPicture(key)) WriteShorts(stream, {key.U, key.V});
    WriteShorts(stream, {key.W, key.H});
    if (key.IsPicture()) StreamUtil::WriteByte(stream, (key.ReverseU ? MIRRORED_U : 0) | (key.ReverseV ? MIRRORED_V : 0));
}

} // namespace

SebFile SebFile::Read(std::span<const std::uint8_t> data) {
    ByteArrayInputStream stream(data);
    SebFile file;
    const int first = StreamUtil::ReadByte(stream);
    if (first < VERSION) Refuse("of an unknown version", -first);
    const bool isOld = first >= 0;
    // In the oldest files the byte already read is the upper half of the layer count: bytes 0 and
    // 5 mean 5 layers.
    const int layerCount = isOld ? first << 8 | StreamUtil::ReadUnsignedByte(stream) : ReadCount(stream);
    file.frameCount = ReadCount(stream);
    if (file.frameCount >= FRAMES) Refuse("with too many frames", file.frameCount);
    // Declared outside of the loop because a layer's first key may inherit from the last key of
    // the layer before.
    Sprite key;
    for (int i = 0; i < layerCount; ++i) ReadLayer(stream, isOld, key, file.layers.emplace_back());

    while (stream.Available() > 0) {
        const OptBytes chunk = StreamUtil::Read(stream, true);
        if (!chunk) Refuse("with a chunk of the length", -1);
        // Chunks with other tags are passed over, and of several with this tag the last one
        // counts.
        if (!AsText(*chunk).starts_with(RECTANGLES)) continue;
        ByteArrayInputStream rectangles{std::span(*chunk).subspan(RECTANGLES.size())};
        file.pixelRectangles = ReadRectangles(rectangles);
    }
    return file;
}

SebFile SebFile::Read(InputStream& stream) {
    return Read(StreamUtil::Read(stream));
}

Bytes SebFile::Write() const {
    ByteListOutputStream stream;
    StreamUtil::WriteByte(stream, VERSION);
    WriteShorts(stream, {std::ssize(layers), frameCount});
    for (const Layer& layer : layers) {
        WriteShorts(stream, {std::ssize(layer)});
        for (const Sprite& key : layer) WriteKey(stream, key);
    }
    Bytes data = stream.ToByteArray();
    // Called for its exceptions alone. A frame count of 10000, for example, fits into 16 bits and
    // gets past WriteShorts, but is refused here, as are keys out of order.
    Read(data); // refuses what no program could show
    return data;
}

} // namespace lumistra
