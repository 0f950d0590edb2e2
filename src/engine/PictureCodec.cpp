/*
 * Turns PNG and JPEG bytes into pixels and pixels into PNG bytes. DecodePicture picks the library
 * by the first bytes. For each library an outer function owns the decoder, the picture and the row
 * pointers, and an inner one makes the calls that may end in a jump, so that the owner cleans up
 * on either way out. Prepare hands the library its rows in reverse, which turns the picture over
 * without a second pass. EncodePng tries a table of colours first and writes plain colours when
 * NumberColors finds none.
 */
#include "engine/PictureCodec.h"

#include <cstddef>
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include <bit>
#include <csetjmp>
#include <cstring>
#include <map>
#include <vector>

namespace lumistra::engine {

namespace {

// The libraries leave by a long jump when a file is broken, which runs no destructors. So the functions that a jump can
// leave work on objects of their callers.

bool IsSizeFine(unsigned width, unsigned height) {
    // Must be asked before Prepare: with sides of at most 16384 the product is at most 2^28, which
    // fits the int that Prepare multiplies in.
    return width > 0 && height > 0 && width <= Texture::MAX_SIDE && height <= Texture::MAX_SIDE;
}

// Sets size and memory of a picture, and its rows from the top one down.
void Prepare(Picture& picture, std::vector<std::uint8_t*>& rows, unsigned width, unsigned height) {
    picture.width = static_cast<int>(width);
    picture.height = static_cast<int>(height);
    picture.pixels = Array<Pixel>::Unset(picture.width * picture.height);
    rows.resize(height);
    for (unsigned y = 0; y < height; ++y) {
        // With a height of 3, row 0 of the file goes to the pixels from 2 * width on, and row 2 to
        // the start.
        rows[y] = reinterpret_cast<std::uint8_t*>(picture.pixels.data() + static_cast<std::size_t>(height - 1 - y) * width);
    }
}

void ReadBytes(png_structp png, png_bytep target, std::size_t count) {
    // A reference to the span in the outer DecodePng: shortening it below is what makes the next
    // call go on where this one ended.
    auto& rest = *static_cast<std::span<const std::uint8_t>*>(png_get_io_ptr(png));
    // png_error does not return, so the copy never reads past the end of the file.
    if (count > rest.size()) png_error(png, "the file is cut");
    std::memcpy(target, rest.data(), count);
    rest = rest.subspan(count);
}

[[noreturn]] void LeavePng(png_structp png, png_const_charp) {
    png_longjmp(png, 1);
}
void IgnoreWarning(png_structp, png_const_charp) {}

bool DecodePng(png_structp png, png_infop info, Picture& picture, std::vector<std::uint8_t*>& rows) {
    // The first pass gives 0 and goes on; a jump from LeavePng comes back here with 1. It has to
    // stand before the calls that can fail.
    if (setjmp(png_jmpbuf(png))) return false;
    // Any damaged part refuses the file. By default a damaged table of alphas is skipped, and the picture comes out opaque.
    png_set_crc_action(png, PNG_CRC_ERROR_QUIT, PNG_CRC_ERROR_QUIT);
    png_read_info(png, info);
    const unsigned width = png_get_image_width(png, info), height = png_get_image_height(png, info);
    if (!IsSizeFine(width, height)) return false;
    // Asked before png_read_update_info, after which the added alpha would count as the file's
    // own.
    picture.hasAlpha = (png_get_color_type(png, info) & PNG_COLOR_MASK_ALPHA) || png_get_valid(png, info, PNG_INFO_tRNS);
    // From here to png_set_add_alpha: tables and small grays become 8 bits a channel, 16 bits
    // become 8, gray becomes three colours, and a missing alpha is filled with 255. So a row has
    // four bytes a pixel whatever the file holds, which is the room that Prepare gives it.
    png_set_expand(png);
    png_set_strip_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
    png_set_interlace_handling(png);
    png_read_update_info(png, info);
    Prepare(picture, rows, width, height);
    png_read_image(png, rows.data());
    // Reads what follows the pixels too, so damage there also refuses the file.
    png_read_end(png, nullptr);
    return true;
}

std::optional<Picture> DecodePng(std::span<const std::uint8_t> file) {
    struct Reader {
        png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, LeavePng, IgnoreWarning);
        png_infop info = png_create_info_struct(png);
        ~Reader() { png_destroy_read_struct(&png, &info, nullptr); }
    } reader;
    png_set_read_fn(reader.png, &file, ReadBytes);
    Picture picture;
    std::vector<std::uint8_t*> rows;
    if (!DecodePng(reader.png, reader.info, picture, rows)) return std::nullopt;
    return picture;
}

struct JpegErrors {
    jpeg_error_mgr manager;
    std::jmp_buf exit;
};

[[noreturn]] void LeaveJpeg(j_common_ptr jpeg) {
    // The cast holds because manager is the first member of JpegErrors, and err points to it.
    std::longjmp(reinterpret_cast<JpegErrors*>(jpeg->err)->exit, 1);
}

// A negative level is damage that the library would paint over.
void CheckJpegMessage(j_common_ptr jpeg, int level) {
    if (level < 0) LeaveJpeg(jpeg);
}

bool DecodeJpeg(jpeg_decompress_struct& jpeg, JpegErrors& errors, std::span<const std::uint8_t> file, Picture& picture,
                std::vector<std::uint8_t*>& rows) {
    if (setjmp(errors.exit)) return false;
    // Stands after setjmp, since making the decoder can fail as well.
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, file.data(), static_cast<unsigned long>(file.size()));
    jpeg_read_header(&jpeg, true);
    if (!IsSizeFine(jpeg.image_width, jpeg.image_height)) return false;
    // Four bytes a pixel, with alpha 255, to match Pixel. A CMYK file cannot be converted to this
    // and ends in LeaveJpeg.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    Prepare(picture, rows, jpeg.image_width, jpeg.image_height);
    // One call may deliver fewer rows than it is asked for. The library moves output_scanline on,
    // and the next call begins at that row.
    while (jpeg.output_scanline < jpeg.output_height) {
        jpeg_read_scanlines(&jpeg, rows.data() + jpeg.output_scanline, jpeg.output_height - jpeg.output_scanline);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

std::optional<Picture> DecodeJpeg(std::span<const std::uint8_t> file) {
    JpegErrors errors;
    struct Reader : jpeg_decompress_struct {
        // Does nothing for a decoder without a memory manager, so it may also run when creation
        // failed; the braces below set that pointer to null.
        ~Reader() { jpeg_destroy_decompress(this); }
    } jpeg{};
    // Set before jpeg_create_decompress, which keeps err and reports its own failures through it.
    jpeg.err = jpeg_std_error(&errors.manager);
    errors.manager.error_exit = LeaveJpeg;
    errors.manager.emit_message = CheckJpegMessage;
    Picture picture;
    std::vector<std::uint8_t*> rows;
    if (!DecodeJpeg(jpeg, errors, file, picture, rows)) return std::nullopt;
    return picture;
}

// A picture as numbers of its colours.
struct NumberedPicture {
    std::vector<Pixel> colors;
    std::vector<std::uint8_t> numbers;
};

// None for more than 256 colours, and for a picture with alpha whose pixels are all opaque: its file would not tell that it has
// alpha.
std::optional<NumberedPicture> NumberColors(const Picture& picture) {
    constexpr std::size_t MOST_COLORS = 256;
    NumberedPicture numbered;
    numbered.numbers.reserve(picture.pixels.size());
    std::map<std::uint32_t, std::uint8_t> numbers;
    bool hasAlpha = false;
    for (Pixel pixel : picture.pixels) {
        // Pixels that differ only in an alpha that does not count then share one number.
        if (!picture.hasAlpha) pixel.a = 255;
        // At the 257th colour the size 256 becomes 0 in the cast, but the next line leaves before
        // that number is used. For a known colour emplace changes nothing, and place holds its old
        // number.
        const auto [place, isNew] =
            numbers.emplace(std::bit_cast<std::uint32_t>(pixel), static_cast<std::uint8_t>(numbered.colors.size()));
        if (isNew && numbered.colors.size() == MOST_COLORS) return std::nullopt;
        if (isNew) numbered.colors.push_back(pixel);
        hasAlpha |= pixel.a < 255;
        numbered.numbers.push_back(place->second);
    }
    if (hasAlpha != picture.hasAlpha) return std::nullopt;
    return numbered;
}

std::vector<std::uint8_t> WithoutAlpha(const Array<Pixel>& pixels) {
    std::vector<std::uint8_t> colors;
    colors.reserve(pixels.size() * 3);
    for (const Pixel& pixel : pixels) colors.insert(colors.end(), {pixel.r, pixel.g, pixel.b});
    return colors;
}

} // namespace

std::optional<Picture> DecodePicture(std::span<const std::uint8_t> file) {
    // The size is compared first because png_sig_cmp reads eight bytes; it gives 0 when they
    // match.
    const bool isPng = file.size() > 8 && png_sig_cmp(file.data(), 0, 8) == 0;
    const bool isJpeg = file.size() > 2 && file[0] == 0xFF && file[1] == 0xD8;
    if (isPng) return DecodePng(file);
    if (isJpeg) return DecodeJpeg(file);
    return std::nullopt;
}

Bytes EncodePng(const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<unsigned>(picture.width);
    image.height = static_cast<unsigned>(picture.height);
    image.format = picture.hasAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;

    // Drawings have few colours. With a table of them their files are smaller and are read faster.
    const std::optional<NumberedPicture> numbered = NumberColors(picture);
    const void* pixels = picture.pixels.data();
    std::vector<std::uint8_t> colors;
    if (numbered) {
        // One byte a pixel, and a table whose entries lie in memory as Pixel does. The library
        // stores alphas only if one of them is below 255.
        image.format = PNG_FORMAT_RGBA_COLORMAP;
        image.colormap_entries = static_cast<png_uint_32>(numbered->colors.size());
        pixels = numbered->numbers.data();
    } else if (!picture.hasAlpha) {
        colors = WithoutAlpha(picture.pixels);
        pixels = colors.data();
    }
    // Room for the worst case. The library gets it in length and puts the true size there. Both
    // this and the stride depend on the format, so it must be final by now.
    std::vector<std::uint8_t> file(PNG_IMAGE_PNG_SIZE_MAX(image));
    png_alloc_size_t length = file.size();
    const void* const table = numbered ? numbered->colors.data() : nullptr;
    // A negative stride tells the library that the last row in memory is the file's first, while
    // the pointer stays at the start. It counts channels: a width of 100 gives -100 with a table,
    // -300 without alpha and -400 with it.
    const int upwards = -static_cast<int>(PNG_IMAGE_ROW_STRIDE(image));
    if (!png_image_write_to_memory(&image, file.data(), &length, false, pixels, upwards, table)) {
        throw ArgumentException(image.message);
    }
    return Bytes(std::span<const std::uint8_t>(file.data(), length));
}

} // namespace lumistra::engine
