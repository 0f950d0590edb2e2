/*
 * Checks the PNG and JPEG decoding and the PNG encoding against known pixels, against libpng
 * itself and against damaged files. A Picture stores its bottom row first while the files start at
 * the top, so several checks look at single corners. MakeJpeg builds its files with libjpeg. The
 * standard headers stand before jpeglib.h because that header uses size_t and FILE without
 * including them.
 */
#include "tests/engine/DrawingTest.h"

#include "engine/PictureCodec.h"

#include <cstddef>
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include <cstdlib>
#include <vector>

namespace lumistra::engine {
namespace {

constexpr Pixel RED{255, 0, 0, 255}, BLUE{0, 0, 255, 255};

Picture Sample(int width, int height, bool hasAlpha) {
    Picture picture{width, height, Array<Pixel>(width * height), hasAlpha};
    for (int i = 0; i < width * height; ++i) {
        // The casts wrap at 256: for i = 34 the alpha 306 becomes 50. Without alpha each pixel is
        // opaque.
        picture.pixels[i] = {std::uint8_t(i * 5), std::uint8_t(i * 3), std::uint8_t(i), std::uint8_t(hasAlpha ? i * 9 : 255)};
    }
    return picture;
}

// The upper half red, the lower one blue, in gray levels 76 and 29 where the file has no colours.
Bytes MakeJpeg(int width, int height, int channels, bool isProgressive) {
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    // The error manager must be in place before the compressor is created, because creating it can
    // already report errors.
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* data = nullptr;
    unsigned long length = 0;
    // Starting from null, libjpeg allocates the buffer itself and enlarges it as needed.
    jpeg_mem_dest(&jpeg, &data, &length);
    jpeg.image_width = static_cast<unsigned>(width);
    jpeg.image_height = static_cast<unsigned>(height);
    jpeg.input_components = channels;
    jpeg.in_color_space = channels == 1 ? JCS_GRAYSCALE : JCS_RGB;
    // The defaults depend on the colour space set above and would overwrite a quality set earlier,
    // so the order of these calls matters.
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 100, true);
    if (isProgressive) jpeg_simple_progression(&jpeg);
    jpeg_start_compress(&jpeg, true);
    for (int y = 0; y < height; ++y) {
        std::vector<std::uint8_t> row;
        for (int x = 0; x < width; ++x) {
            const Pixel pixel = y < height / 2 ? RED : BLUE;
            if (channels == 1)
                row.push_back(pixel == RED ? 76 : 29);
            else
                row.insert(row.end(), {pixel.r, pixel.g, pixel.b});
        }
        std::uint8_t* rows[] = {row.data()};
        jpeg_write_scanlines(&jpeg, rows, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    // Pointer and length are final only after jpeg_finish_compress.
    Bytes file(std::span<const std::uint8_t>(data, length));
    // The buffer comes from malloc, so it goes back with free and not with delete.
    std::free(data);
    return file;
}

TEST(PictureCodecTest, PngKeepsEveryPixelAndStartsWithTheTopRow) {
    for (const bool hasAlpha : {false, true}) {
        const Picture picture = Sample(5, 7, hasAlpha);
        const Bytes file = EncodePng(picture);
        const std::optional<Picture> read = DecodePicture(file);
        ASSERT_TRUE(read);
        EXPECT_EQ(read->width, 5);
        EXPECT_EQ(read->height, 7);
        EXPECT_EQ(read->hasAlpha, hasAlpha);
        EXPECT_EQ(read->pixels, picture.pixels);

        // Reading our own file back would not show if encoder and decoder were both upside down,
        // so libpng reads it too.
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        ASSERT_TRUE(png_image_begin_read_from_memory(&image, file.data(), file.size()));
        image.format = PNG_FORMAT_RGBA;
        Array<Pixel> downwards(5 * 7);
        ASSERT_TRUE(png_image_finish_read(&image, nullptr, downwards.data(), 0, nullptr));
        // Index 30 begins the last of seven rows, which is the top one.
        EXPECT_EQ(downwards[0], picture.pixels[6 * 5]);
    }
}

TEST(PictureCodecTest, JpegStandsUpright) {
    for (const bool isProgressive : {false, true}) {
        // The colours meet at row 16, on the edge of a block even with halved colour resolution,
        // so they do not bleed into each other. The width of 17 leaves a block partly filled.
        const std::optional<Picture> picture = DecodePicture(MakeJpeg(17, 32, 3, isProgressive));
        ASSERT_TRUE(picture);
        EXPECT_FALSE(picture->hasAlpha);
        const Pixel top = picture->pixels[31 * 17], bottom = picture->pixels[0];
        EXPECT_GT(top.r, 240);
        EXPECT_LT(top.b, 15);
        EXPECT_GT(bottom.b, 240);
        EXPECT_EQ(bottom.a, 255);
    }
    const std::optional<Picture> gray = DecodePicture(MakeJpeg(8, 16, 1, false));
    ASSERT_TRUE(gray);
    // The lower half has the gray level 29, which must appear in all three colours.
    EXPECT_EQ(gray->pixels[0], (Pixel{29, 29, 29, 255}));
}

// The file without its last bytes, at every length, and with every byte changed.
TEST(PictureCodecTest, BrokenPicturesEndInNone) {
    const Picture picture = Sample(9, 9, true);
    const Bytes png = EncodePng(picture), jpeg = MakeJpeg(9, 16, 3, false);
    for (const Bytes& file : {png, jpeg}) {
        // Runs from the empty file to the one that lacks a single byte; even that one has to be
        // refused.
        for (int length = 0; length < file.Length(); ++length) {
            EXPECT_FALSE(DecodePicture(std::span(file).first(length))) << length;
        }
    }
    for (int i = 0; i < png.Length(); ++i) {
        Bytes changed = png;
        // Flipping two bits changes any byte for certain.
        changed[i] ^= 0x41;
        const std::optional<Picture> read = DecodePicture(changed);
        // The chunks of a PNG carry checksums, so a changed byte is either noticed or has no
        // effect on the pixels. JPEG data has no such sums, hence the weaker demand below.
        EXPECT_TRUE(!read || read->pixels == picture.pixels) << "byte " << i;
    }
    for (int i = 0; i < jpeg.Length(); ++i) {
        Bytes changed = jpeg;
        changed[i] ^= 0x41;
        DecodePicture(changed); // may be another picture, but must not do harm
    }
}

TEST(PictureCodecTest, RefusesMoreThanATextureHolds) {
    Bytes file = EncodePng(Sample(1, 1, true));
    EXPECT_TRUE(DecodePicture(EncodePng(Sample(Texture::MAX_SIDE, 1, false))));
    // One pixel more than the largest side, right after the largest itself was accepted.
    EXPECT_FALSE(DecodePicture(EncodePng(Sample(1, Texture::MAX_SIDE + 1, false))));
    // The beginning of a GIF, a real format but none that is decoded here.
    EXPECT_FALSE(DecodePicture(Bytes{'G', 'I', 'F', '8', '9', 'a', 1, 0, 1, 0}));
}

} // namespace
} // namespace lumistra::engine
