/*
 * Writes and reads sprite animations as bytes and checks that nothing is lost, that several forms
 * of the format are understood and that damaged data ends in an exception. A file holds layers,
 * and a layer holds keys in the order of their frames; chunks with a length and a four-letter name
 * may follow. The tests share one sample, which is read back whole, put out of order, cut at each
 * length and changed at random.
 */
#include "graphics/sprite/SebFile.h"

#include <gtest/gtest.h>

#include <random>

namespace lumistra {
namespace {

// Colours are signed numbers with the alpha in the top byte: 0x80 is half, and -65536 is
// 0xFFFF0000, an opaque red.
constexpr int HALF_BLACK = static_cast<int>(0x80000000), RED = -65536;

SebFile Sample() {
    SebFile file;
    file.frameCount = 11;
    // Values above 255 and below 0 need both of their bytes, one layer has no keys, and frame 10
    // is the last of the 11.
    file.layers = {
        {{.FrameNo = 0, .TexId = 600, .U = 300, .V = 40, .W = 16, .H = 24, .X = -200, .Y = -24, .ReverseV = true},
         {.FrameNo = 10, .TexId = 3, .U = 8, .V = 9, .W = 7, .H = 5, .ReverseU = true, .Blend = 2, .Color = HALF_BLACK}},
        {},
        {{.FrameNo = 4, .TexId = Sprite::TEXID_FRECT, .U = 8, .V = 9, .W = 40, .H = 10, .Blend = 1, .Color = HALF_BLACK}},
        {{.FrameNo = 0, .TexId = Sprite::TEXID_HIDELINE, .U = 5, .V = 6, .W = 7, .H = 8, .Color = HALF_BLACK}},
    };
    return file;
}

TEST(SebFile, ReadsWhatItWrites) {
    const SebFile file = Sample();
    const SebFile read = SebFile::Read(file.Write());
    EXPECT_EQ(read.frameCount, file.frameCount);
    EXPECT_EQ(read.layers, file.layers);
    EXPECT_FALSE(read.pixelRectangles);
}

TEST(SebFile, ReadsEveryForm) {
    // One piece of 16 by 16 whose foot stands at the drawing point, and chunks behind it.
    const SebFile small = SebFile::Read(Bytes{0xFF, 0, 1, 0,  1,   0,   1,   0,   0, 0, 0,    0xFF, 0xF8, 0xFF, 0xF0, 0, 0, 0,
                                              0,    0, 0, 16, 0,   16,  0,           // the key's end
                                              0,    0, 0, 5,  'N', 'O', 'T', 'E', 1, // unknown
                                              0,    0, 0, 14, 'R', 'E', 'C', 'T', 0, 1, 0xFF, 0xFF, 0,    2,    0,    3, 0, 4});
    // The bytes 0xFF, 0xF8 and 0xFF, 0xF0 are -8 and -16. A chunk's length includes its name: 14
    // is 4 letters, 2 bytes of count and 8 for one rectangle. The unknown chunk is passed over by
    // its length of 5.
    const Sprite piece{.FrameNo = 0, .TexId = 0, .W = 16, .H = 16, .X = -8, .Y = -16};
    EXPECT_EQ(small.layers, std::vector<SebFile::Layer>{{piece}});
    EXPECT_EQ(small.pixelRectangles, std::vector<Rect>{Rect(-1, 2, 3, 4)});

    // The oldest form: the colour of a shape stands where pictures have their mirroring.
    const SebFile old =
        SebFile::Read(Bytes{0, 1, 0,    3,    0, 2, 9, 9,                                          // one layer of two keys
                            0, 0, 0,    5,    0, 1, 0, 2, 0, 3, 0, 4, 0, 5, 0, 6, 0,    1, 0, 0,   // a mirrored piece
                            0, 2, 0xFF, 0xFE, 0, 0, 0, 0, 0, 3, 0, 4, 0, 5, 0, 6, 0x40, 1, 2, 3}); // a shape
    const Sprite mirrored{
        .FrameNo = 0, .TexId = 5, .U = 1, .V = 2, .W = 3, .H = 4, .X = 5, .Y = 6, .ReverseU = true, .Color = -1};
    // The top byte 0x40 of the stored colour comes out as blend 2 with an alpha of 0x80.
    const Sprite shape{.FrameNo = 2, .TexId = -2, .W = 3, .H = 4, .X = 5, .Y = 6, .Blend = 2, .Color = HALF_BLACK | 0x010203};
    EXPECT_EQ(old.layers, (std::vector<SebFile::Layer>{{mirrored, shape}}));

    // An opaque translucent piece is an ordinary one.
    SebFile opaque;
    opaque.frameCount = 1;
    opaque.layers = {{{.FrameNo = 0, .TexId = 1, .W = 1, .H = 1, .Blend = 1, .Color = RED}}};
    EXPECT_EQ(SebFile::Read(opaque.Write()).layers[0][0].Blend, Sprite::BLEND_NONE);
}

TEST(SebFile, RefusesDamagedFiles) {
    // Some counts are negative when read as signed numbers, others promise more than follows:
    // 0x7F, 0xFF announces 32767 keys where the data of one stands.
    const struct {
        const char* fault;
        Bytes data;
    } files[] = {
        {"nothing", {}},
        {"unknown version", {0xFE, 0, 0, 0, 0}},
        {"negative count of layers", {0xFF, 0xFF, 0xFF, 0, 1}},
        {"negative count of frames", {0xFF, 0, 0, 0x80, 0}},
        {"too many frames", {0xFF, 0, 0, 0x27, 0x10}},
        {"negative count of keys", {0xFF, 0, 1, 0, 1, 0xFF, 0xFF}},
        {"more keys than data", {0xFF, 0, 1, 0, 1, 0x7F, 0xFF, 0, 0, 0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0, 0}},
        {"negative frame", {0xFF, 0, 1, 0, 1, 0, 1, 0xFF, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0, 0}},
        {"unknown blend", {0xFF, 0, 1, 0, 1, 0, 1, 0, 0, 0xFF, 0xFF, 0, 0, 0, 0, 4, 0, 0, 0, 0}},
        {"chunk without bytes", {0xFF, 0, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF}},
        {"chunk longer than the file", {0xFF, 0, 0, 0, 0, 0x7F, 0xFF, 0xFF, 0xFF, 'R', 'E', 'C', 'T'}},
        {"more rectangles than data", {0xFF, 0, 0, 0, 0, 0, 0, 0, 6, 'R', 'E', 'C', 'T', 0, 1}},
    };
    for (const auto& file : files) {
        EXPECT_THROW(SebFile::Read(file.data), IOException) << file.fault;
    }

    SebFile disordered = Sample();
    // Frame 10 now comes before frame 0, an order that Write has to refuse.
    std::swap(disordered.layers[0][0], disordered.layers[0][1]);
    EXPECT_THROW(disordered.Write(), Exception);
    SebFile tooFar = Sample();
    // Places are stored in two signed bytes, which end at 32767.
    tooFar.layers[0][0].X = 40000;
    EXPECT_THROW(tooFar.Write(), ArgumentException);
}

TEST(SebFile, EndsWithEveryCutOrChangedFile) {
    const Bytes sample = Sample().Write();
    // The empty file is the first case. Each shorter piece must fail, as it lacks something that
    // the whole one has announced.
    for (int length = 0; length < sample.Length(); ++length) {
        EXPECT_THROW(SebFile::Read(std::span(sample).subspan(0, static_cast<std::size_t>(length))), IOException) << length;
    }
    // The fixed seed gives the same changed files in each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int round = 0; round < 3000; ++round) {
        Bytes changed = sample;
        for (int i = 0; i < 3; ++i) changed[static_cast<int>(random() % changed.size())] = static_cast<std::uint8_t>(random());
        // A changed file may still be readable or may be refused with an Exception; anything else
        // that is thrown escapes and fails the test.
        try {
            SebFile::Read(changed);
        } catch (const Exception&) {
        }
    }
}

} // namespace
} // namespace lumistra
