/*
 * Checks single images: reading and writing their pixels, loading their sources on demand, letting
 * go of them with time, and parsing picture files. Two kinds of image matter throughout. One with
 * a source can release its texture and load it again, while one that was decoded at once or drawn
 * by hand has nothing to return to and is disposed instead. Time is counted in painted frames,
 * which the fixture's Paint advances, so no test has to wait.
 */
#include "graphics/image/Image.h"

#include "app/ResourceManager.h"
#include "base/ByteArrayInputStream.h"
#include "engine/PictureCodec.h"
#include "services/Config.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

using Pixel = Image::Pixel;
using Filter = Image::Filter;
using Format = Image::Format;

constexpr std::int32_t OPAQUE = static_cast<std::int32_t>(0xFF000000);
constexpr Pixel RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, BLUE{0, 0, 255, 255}, CLEAR{0, 0, 0, 0};

// Red and green above blue and nothing.
Bytes FourPixels() {
    // The encoder takes the lower row first, so the blue and clear pixels come before the red and
    // green ones.
    return engine::EncodePng({2, 2, Array<Pixel>{BLUE, CLEAR, RED, GREEN}, true});
}

// The bytes are kept as a source and decoded only on use, unlike with Image::Load, so this image
// can come back after a release.
Ref<Image> Lazy() {
    return New<Image>(New<const Bytes>(FourPixels()));
}

class ImageTest : public testing::Test {
protected:
    ImageTest() { Config::PRINT = Config::DEBUG = false; }
    void Paint(int frames) {
        for (int i = 0; i < frames; ++i) {
            // Ages are measured by this count, so it has to go up before each sweep.
            ++Config::checkCount_;
            Image::UnuseExpirationImages();
        }
    }
};

TEST_F(ImageTest, CountsFromTheUpperLeftCorner) {
    const Ref<Image> image = Image::Load(FourPixels());
    EXPECT_EQ(image->GetPixel(0, 0), RED);
    EXPECT_EQ(image->GetPixels(0, 0, 2, 2), (Array<Pixel>{RED, GREEN, BLUE, CLEAR}));
    // Native pixels keep the texture's order, from the bottom row up; the other readers begin at
    // the top.
    EXPECT_EQ(image->GetNativePixels(0, 0, 2, 2), (Array<Pixel>{BLUE, CLEAR, RED, GREEN}));
    EXPECT_EQ(image->GetARGBPixel(1, 0), static_cast<std::int32_t>(0xFF00FF00));
    // The RGB reader sets alpha to 255, so the clear pixel comes back as opaque black.
    EXPECT_EQ(image->GetRGBPixels(0, 1, 2, 1), (Array<std::int32_t>{OPAQUE | 255, OPAQUE}));
    // Every alpha is 0 or 255, so an alpha test is enough and no blending is needed.
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
    EXPECT_THROW(image->GetPixel(2, 0), OutOfRangeException);
    EXPECT_THROW(Image::Load(Bytes{1, 2, 3}), FormatException);

    image->SetAlpha(128);
    EXPECT_EQ(image->GetPixel(1, 1).a, 128);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
    image->SetAlpha(255);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
}

TEST_F(ImageTest, ReadsAndWritesWithinTheCallersArrays) {
    const Ref<Image> image = Image::Load(FourPixels());
    // Without an array one is made that has room for the offset too: 1 + 2 values, the first left
    // at 0.
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1, {}, 1), (Array<std::int32_t>{0, 0x00FF0000 | OPAQUE, 0x0000FF00 | OPAQUE}));
    EXPECT_EQ(image->GetPixels(1, 1, 1, 1, {RED, RED, RED}, 2), (Array<Pixel>{RED, RED, CLEAR}));
    EXPECT_THROW(image->GetPixels(0, 0, 2, 2, {RED, RED, RED}), OutOfRangeException);
    EXPECT_EQ(New<Image>()->GetPixels(0, 0, 2, 2, {RED}), Array<Pixel>{RED}); // has nothing to read
    // Reading starts at index 1, so BLUE is skipped and the left column gets RED above GREEN.
    image->SetPixels(0, 0, 1, 2, {BLUE, RED, GREEN}, 1);
    EXPECT_EQ(image->GetPixels(0, 0, 2, 2), (Array<Pixel>{RED, GREEN, GREEN, CLEAR}));
    // Two pixels are wanted, but from index 2 on the array has only one value left.
    EXPECT_THROW(image->SetRGBPixels(0, 0, 1, 2, {1, 2, 3}, 2), OutOfRangeException);
    // Half of 255 is 127.5, which is cut to 0x7F.
    EXPECT_EQ(image->GetRGBPixelBilinear(0.5f, 0), 0x7F7F00 | OPAQUE); // half of each of the left ones
    image->EraseColor(1, 2, 3, 4);
    EXPECT_EQ(image->GetARGBPixel(1, 1), 0x04010203);
}

TEST_F(ImageTest, LoadsItsSourceWhenItIsDrawnAndReleasesItWhenItIsNot) {
    const Ref<Image> image = Lazy();
    EXPECT_EQ(image->GetWidth(), 2);
    // The width was known without making a texture.
    EXPECT_EQ(image->GetImage(), nullptr);
    image->SetExpiration(true, 20);
    image->CheckUse();
    ASSERT_TRUE(image->GetImage());
    Paint(20);
    EXPECT_TRUE(image->GetImage());
    // A limit of 20 means that 20 frames without use are allowed; the next one releases the
    // texture.
    Paint(1);
    EXPECT_FALSE(image->GetImage());
    image->CheckUse();
    EXPECT_EQ(image->GetPixel(0, 0), RED);
    Paint(15);
    // 15 and 20 frames together are past the limit, so the image survives only if loading it again
    // restarts the count.
    image->Release();
    image->CheckUse();
    Paint(20);
    EXPECT_TRUE(image->GetImage()) << "the time begins again";

    const Ref<Image> forced = Image::Load(FourPixels()); // nothing can bring it back
    forced->SetExpiration(true, 2);
    Paint(3);
    EXPECT_TRUE(forced->IsDisposed());
    // Later sweeps must cope with an image that is already disposed.
    Paint(3);
}

TEST_F(ImageTest, IsNamedAfterTheSetThatOwnsIt) {
    const Ref<Image> image = Lazy();
    image->SetName("a.png");
    EXPECT_EQ(image->GetFullName(), "a.png");
    const Ref<ResourceManager> set = New<ResourceManager>();
    image->Resource = set;
    // The folder's ending is dropped before it is put in front of the name.
    set->SetFolderName("chara.dat");
    EXPECT_EQ(image->GetFullName(), "chara/a.png");
}

TEST_F(ImageTest, KeepsTheLimitOfLoadedImages) {
    const Ref<Image> drawn = Image::CreateImage(1, 1); // nothing can bring it back
    Image::SetSourceImageMaxCount(3);
    const Ref<Image> images[] = {Lazy(), Lazy(), Lazy()};
    for (const Ref<Image>& image : images) {
        // A frame between the uses gives each image its own time, so it is clear which was used
        // longest ago. With the drawn one there are four pictures for a limit of 3, and images[0]
        // has to go, as the drawn one cannot be loaded again.
        Paint(1);
        image->Use();
    }
    EXPECT_FALSE(images[0]->GetImage());
    EXPECT_TRUE(images[1]->GetImage());
    EXPECT_TRUE(images[2]->GetImage());
    EXPECT_FALSE(drawn->IsDisposed());
    // The limit belongs to the class and would otherwise reach into the tests that follow.
    Image::SetSourceImageMaxCount(0);
}

TEST_F(ImageTest, AMissingFileIsAskedOnce) {
    const test::DataFolder folder;
    const Ref<Image> image = New<Image>("a.png");
    image->CheckUse();
    EXPECT_EQ(image->GetWidth(), 240);
    folder.AddResource("a.png", FourPixels());
    // CheckUse remembers that the file was missing and does not look again; only Use does. After
    // that the image loads as usual.
    image->CheckUse();
    EXPECT_FALSE(image->GetImage());
    image->Use();
    EXPECT_EQ(image->GetWidth(), 2);
    image->Unuse();
    image->CheckUse();
    EXPECT_TRUE(image->GetImage());

    // What is no picture is like a missing file.
    folder.AddResource("b.png", Bytes{1, 2, 3});
    const Ref<Image> broken = New<Image>("b.png");
    EXPECT_NO_THROW(broken->Use());
    EXPECT_FALSE(broken->GetImage());
}

TEST_F(ImageTest, LeavesNothingBehindWhenItIsDisposed) {
    // Images of other tests may still be alive, so only the difference counts.
    const std::size_t before = Image::All().size();
    const int textures = LiveCounter::Report()["Texture"];
    for (int i = 0; i < 1000; ++i) {
        const Ref<Image> image = Lazy();
        image->CheckUse();
        image->Dispose();
        image->Dispose();
        EXPECT_EQ(image->GetWidth(), 0);
    }
    EXPECT_EQ(Image::All().size(), before);
    EXPECT_EQ(LiveCounter::Report()["Texture"], textures);
}

TEST_F(ImageTest, ResizesAndMakesAColourInvisible) {
    const Ref<Image> image = Image::CreateImage(101, 33);
    EXPECT_EQ(image->GetNativeTexture()->Format(), engine::TextureFormat::RGB24);
    image->Resize(50);
    // Resize takes per cent and cuts the results: 101 becomes 50 and 33 becomes 16.
    EXPECT_EQ(image->GetWidth() * 1000 + image->GetHeight(), 50016);
    image->Clear(static_cast<std::int32_t>(0xFF102030));
    image->SetARGBPixel(1, 1, static_cast<std::int32_t>(0xFFFFFFFF));
    image->SetTransparentColor(0x102030);
    image->SetTransparentEnabled(true);
    EXPECT_EQ(image->GetPixel(0, 0).a, 0);
    EXPECT_EQ(image->GetPixel(1, 1).a, 255);
    engine::Texture texture(1, 1);
    texture.Pixels()[0] = RED;
    Image::ThreadedScale(texture, 7, 5, true);
    EXPECT_EQ(texture.At(6, 4), RED);
    // Values are raised to the next power of two; powers themselves, and 0, stay as they are.
    for (const auto& [value, power] : {std::pair(5, 8), {8, 8}, {0, 0}, {1, 1}}) EXPECT_EQ(Image::GetPowerOf2Value(value), power);
}

TEST_F(ImageTest, ReadsFilesOnlyAsFarAsTheyGo) {
    Bytes gif{'G', 'I', 'F', '8', '9', 'a', 4, 0, 5, 0, 0x80, 0, 0, 1, 2, 3, 4, 5, 6};
    EXPECT_EQ(Image::GetAreaSize(gif), std::pair(4, 5));
    const Bytes palette{9, 9, 9, 8, 8, 8, 7, 7, 7};
    // The flag 0x80 announces a table of two colours, six bytes from index 13 to 18. The new
    // palette has nine, so its third colour must be left out: 9 + 8 = 17.
    Image::OverwritePaletteData(gif, palette);
    EXPECT_EQ(gif[13] + gif[18], 17);
    // The reader has to skip the first segment by its length to reach the frame header, which
    // gives the height before the width.
    const Bytes jpg{255, 216, 255, 224, 0, 4, 0, 0, 255, 0xC2, 0, 8, 8, 0, 5, 0, 4, 1};
    EXPECT_EQ(Image::GetAreaSize(jpg), std::pair(4, 5));
    const Bytes option{255, 1, 1, 0, 0, 8, 8, 255, 255, 0, 0, 0, 0, 0, 0, 0, 0, 0, 8, 0, 8};
    ByteArrayInputStream stream(option);
    const Ref<Image> image = Lazy();
    image->LoadOptimize(stream, nullptr);
    EXPECT_EQ(image->GetOptimize(0, 0, 0)->ref, -1);
    // An index past the end gives null here, while GetOptimizeSeb throws.
    EXPECT_EQ(image->GetOptimize(0, 0, 1), nullptr);
    EXPECT_EQ(image->GetOptimizeSeb(0).w, 8);
    EXPECT_THROW(image->GetOptimizeSeb(1), OutOfRangeException);
    EXPECT_EQ(Image::GetOptionFile("chara/a.png,bi"), "chara/a.opt");

    for (const Bytes& file : {gif, jpg, option, FourPixels()}) {
        // Each file is cut at every length short of its own. The readers may refuse such a piece
        // with an Exception, but must not fail in any other way.
        for (int length = 0; length < file.Length(); ++length) {
            const Bytes cut{std::span(file).subspan(0, static_cast<std::size_t>(length))};
            try {
                Image::GetPaletteInfo(cut);
                Image::GetAreaSize(cut);
                Bytes copy = cut;
                Image::OverwritePaletteData(copy, palette);
                ByteArrayInputStream cutStream(cut);
                ImageOptimize{cutStream};
            } catch (const Exception&) {
            }
        }
    }
}

} // namespace
} // namespace lumistra
