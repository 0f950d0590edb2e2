// What is read straight from the bytes of a picture file, before it is decoded.

#include "base/ByteArrayInputStream.h"
#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>
#include <string_view>

namespace lumistra {

namespace {

using Data = std::span<const std::uint8_t>;

// The length is compared first, so a file shorter than the mark gives false and nothing is read
// behind its end.
bool StartsWith(Data data, std::initializer_list<std::uint8_t> mark) {
    return data.size() >= mark.size() && std::equal(mark.begin(), mark.end(), data.begin());
}

// Readers of single bytes come through here, so a cut or lying file ends in an EOFException. The
// position is a long long, which leaves room for sums of offsets and lengths taken from the file.
int At(Data data, long long position) {
    if (position < 0 || position >= static_cast<long long>(data.size())) throw EOFException("the picture file ends early");
    return data[position];
}

// A number of the file, the highest byte first.
int Big(Data data, long long position, int bytes) {
    int value = 0;
    // The bytes 0x01 and 0x2C give 1 << 8 | 44 = 300. Four bytes with the top bit set give a
    // negative number, which GetAreaSize rejects.
    for (int i = 0; i < bytes; ++i) value = value << 8 | At(data, position + i);
    return value;
}

// These views cover whole literals, so their data() is a zero-terminated string that lives as long
// as the program. GetFileFormat relies on that.
constexpr std::string_view GIF = "gif", PNG = "png", JPEG = "jpg";

std::string_view FormatOf(Data data) { // empty: none of these
    if (data.size() > 2 && StartsWith(data, {'G', 'I', 'F'})) return GIF;
    if (StartsWith(data, {137, 80, 78, 71, 13, 10, 26, 10})) return PNG;
    if (StartsWith(data, {255, 216})) return JPEG;
    // A default view has a null data(), so GetFileFormat returns null for an unknown format.
    return {};
}

// A frame header of any kind of JPEG; the other markers of that row are tables.
bool IsFrameMarker(int marker) {
    return marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
}

// Walks over the segments of the file: each has a marker of two bytes and then the length of the rest.
std::pair<int, int> JpegSize(Data data) {
    // The first segment follows the two-byte start mark. A length counts its own two bytes but not
    // the marker: one of 16 at position 2 leads to 20. Without a frame header the walk goes on
    // until At throws.
    for (long long position = 2;; position += 2 + Big(data, position + 2, 2)) {
        if (At(data, position) == 0xFF && IsFrameMarker(At(data, position + 1)))
            return {Big(data, position + 7, 2), Big(data, position + 5, 2)};
    }
}

} // namespace

const char* Image::GetFileFormat(Data data) {
    return FormatOf(data).data();
}

std::pair<int, int> Image::GetAreaSize(Data data) {
    const std::string_view format = FormatOf(data);
    // An unknown format keeps 0 by 0, which passes the check below.
    std::pair<int, int> size;
    // GIF stores the lower byte first, so Big does not fit here: 0x40, 0x01 is 320.
    if (format == GIF) size = {At(data, 6) | At(data, 7) << 8, At(data, 8) | At(data, 9) << 8};
    // The eight bytes of the signature, a chunk length and a chunk name come before the width.
    if (format == PNG) size = {Big(data, 16, 4), Big(data, 20, 4)};
    if (format == JPEG) size = JpegSize(data);
    const auto isSound = [](int side) { return side >= 0 && side <= engine::Texture::MAX_SIDE; };
    if (!isSound(size.first) || !isSound(size.second)) throw FormatException("a picture of impossible size");
    return size;
}

int Image::GetAlphaType(Data data) {
    const std::string_view format = FormatOf(data);
    return format == GIF ? ALPHATYPE_ALPHATEST : format == JPEG ? ALPHATYPE_OPAQUE : -1;
}

std::optional<Image::PaletteInfo> Image::GetPaletteInfo(Data data) {
    const std::string_view format = FormatOf(data);
    if (format == PNG && Config::DEBUG) Log::Info("getPaletteInfo:PNGは対応していません");
    if (format != GIF) return std::nullopt;
    constexpr int HEADER = 13, FLAGS = 10, HAS_TABLE = 0x80, EXTENSION = '!', SEPARATOR = ',';
    // The lowest three bits hold an exponent less one: 0 means 2 colours, 7 means 256.
    const auto colors = [](int flags) { return 2 << (flags & 7); };
    if (const int flags = At(data, FLAGS); flags & HAS_TABLE) return PaletteInfo{HEADER, colors(flags)};
    // Where the file has no colours for all of its pictures, the first one may have its own.
    for (long long position = HEADER; position < static_cast<long long>(data.size());) {
        const int block = At(data, position);
        if (block == EXTENSION) { // of one data block; behind a longer one no colours are found
            // Mark, label and length take three bytes. With four data bytes the step is 7, and the
            // closing zero makes it 8.
            position += 3 + At(data, position + 2);
            if (position < static_cast<long long>(data.size()) && At(data, position) == 0) ++position;
            continue;
        }
        if (block != SEPARATOR) return std::nullopt;
        // The separator and four two-byte numbers precede the flags; the colours follow directly.
        const int flags = At(data, position + 9);
        return flags & HAS_TABLE ? std::optional(PaletteInfo{static_cast<int>(position) + 10, colors(flags)}) : std::nullopt;
    }
    return std::nullopt;
}

void Image::OverwritePaletteData(std::span<std::uint8_t> image, Data palette) {
    OverwritePaletteData(image, palette, 0, 0, static_cast<int>(palette.size() / 3));
}

void Image::OverwritePaletteData(std::span<std::uint8_t> image, Data palette, int imageOffset, int paletteOffset, int colors) {
    const std::optional<PaletteInfo> table = GetPaletteInfo(image);
    if (!table || imageOffset < 0 || paletteOffset < 0) return;
    // Offsets and counts are in colours of three bytes. With a table of 256 and an imageOffset of
    // 250, at most 6 are copied; a negative result copies none.
    colors = std::min({colors, static_cast<int>(palette.size() / 3) - paletteOffset, table->colors - imageOffset});
    for (int i = 0; i < colors * 3; ++i) {
        const auto target = static_cast<std::size_t>(table->offset + imageOffset * 3 + i);
        if (target >= image.size()) throw EOFException("the picture file ends within its colours");
        image[target] = palette[paletteOffset * 3 + i];
    }
}

std::string Image::GetOptionFile(std::string_view file) {
    // "a/b.png,x" becomes "a/b.opt". Where there is no comma or dot, substr takes the whole name.
    const std::string_view name = file.substr(0, file.find(','));
    return std::string(name.substr(0, name.rfind('.'))) + ".opt";
}

void Image::LoadOptimize(InputStream& stream, Ref<Array<Ref<Image>>> images) {
    optimize_ = std::make_unique<ImageOptimize>(stream);
    images_ = std::move(images);
}

void Image::LoadOptimize(const Bytes& data, Ref<Array<Ref<Image>>> images) {
    ByteArrayInputStream stream(data);
    LoadOptimize(stream, std::move(images));
}

const ImageOptimize::Piece* Image::GetOptimize(int bx, int by, int passIndex) const {
    return optimize_ ? optimize_->GetPiece(bx, by, passIndex) : nullptr;
}
const ImageOptimize::Cell& Image::GetOptimizeSeb(int index) const {
    return Ptr<const ImageOptimize>(optimize_)->GetCell(index);
}

} // namespace lumistra
