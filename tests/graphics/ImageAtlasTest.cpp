/*
 * Checks how images are packed into shared atlas textures and how they get out of them again. An
 * image joins an atlas by its id, or as part of a set through ImageToAtlas, and from then on reads
 * its pixels from there; leaving the atlas must give them back. Nearly every test therefore
 * compares both the place of an image and its pixels. The manager is a single shared instance, so
 * each test empties it at the end.
 */
#include "graphics/image/ImageAtlasManager.h"

#include "engine/PictureCodec.h"
#include "services/Config.h"
#include "services/Storage.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class ImageAtlasTest : public testing::Test {
protected:
    ImageAtlasTest() { Config::PRINT = false; }
    // Without this the atlases of one test would still take up room in the next, and the expected
    // places would shift.
    ~ImageAtlasTest() override { manager_.Dispose(); }

    // The colour is made opaque, so a small number in the lowest byte can serve as a mark that
    // tells images apart.
    static Ref<Image> Make(int width, int height, int color, const char* name = "") {
        const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
        image->Clear(static_cast<std::int32_t>(0xFF000000) | color);
        image->SetName(name);
        return image;
    }
    static std::string PlaceOf(const Ref<Image>& image) {
        // No region at all and a region that is no longer valid are different states, and so get
        // different words.
        const Ptr<AtlasRegion> region = image->GetAtlasRegion();
        if (!region) return "none";
        return region->Valid ? std::to_string(region->X) + "," + std::to_string(region->Y) : "invalid";
    }

    ImageAtlasManager& manager_ = ImageAtlasManager::GetInstance();
};

TEST_F(ImageAtlasTest, PacksWithAMarginAndKeepsThePixels) {
    const Ref<Image> first = Make(100, 50, 0x112233), second = Make(100, 50, 0x445566);
    EXPECT_EQ(first->SetImageAtlasId(0), Image::Result::Success);
    EXPECT_EQ(second->SetImageAtlasId(0), Image::Result::Success);
    // One empty column separates the images: the first covers 0 to 99, and the second begins at
    // 101. Column 100 must stay transparent.
    EXPECT_EQ(PlaceOf(first) + " " + PlaceOf(second), "0,0 101,0");
    // The image has given up its own picture; its pixels are now read from the atlas.
    EXPECT_FALSE(first->GetImage());
    EXPECT_EQ(second->GetARGBPixel(99, 49), static_cast<std::int32_t>(0xFF445566));
    EXPECT_EQ(manager_.GetAtlas(0)->GetImage()->GetARGBPixel(100, 0), 0);
    EXPECT_EQ(second->SetImageAtlasId(-1), Image::Result::Success);
    EXPECT_EQ(second->GetNativeTexture()->Width(), 100);
    EXPECT_EQ(second->GetARGBPixel(0, 0), static_cast<std::int32_t>(0xFF445566));
}

TEST_F(ImageAtlasTest, UsesHolesAgainWithoutTouchingTheNeighbours) {
    const Ref<Image> a = Make(40, 40, 1), b = Make(40, 40, 2), c = Make(40, 40, 3), d = Make(40, 30, 4);
    for (const Ref<Image>& image : {a, b, c}) image->SetImageAtlasId(0);
    b->Dispose();
    d->SetImageAtlasId(0);
    // The three images lie at 0, 41 and 82. The disposed one leaves a hole at 41, and filling or
    // clearing it must not touch the edge pixels on either side.
    EXPECT_EQ(PlaceOf(d), "41,0");
    EXPECT_EQ(a->GetARGBPixel(39, 39) & 0xFF, 1);
    EXPECT_EQ(c->GetARGBPixel(0, 0) & 0xFF, 3);
    manager_.Compaction();
    EXPECT_EQ(a->GetARGBPixel(39, 39) & 0xFF, 1);
    EXPECT_EQ(d->GetARGBPixel(39, 29) & 0xFF, 4);
}

TEST_F(ImageAtlasTest, AnImageInAnAtlasDoesNotExpire) {
    const Ref<Image> image = Make(40, 40, 5);
    image->SetExpiration(true, 2);
    const auto paint = [](int frames) {
        // The count goes up before the sweep, which measures an image's age by it.
        for (int i = 0; i < frames; ++i) ++Config::checkCount_, Image::UnuseExpirationImages();
    };
    image->SetImageAtlasId(0);
    paint(5);
    EXPECT_EQ(image->GetARGBPixel(39, 39) & 0xFF, 5);
    image->SetImageAtlasId(1);
    EXPECT_FALSE(manager_.GetAtlas(0)->HasRegions());
    image->SetImageAtlasId(-1);
    // Out of the atlas the image ages again: with a limit of 2 it outlives two sweeps and is
    // disposed by the third.
    paint(2);
    EXPECT_FALSE(image->IsDisposed());
    paint(1);
    EXPECT_TRUE(image->IsDisposed());
}

TEST_F(ImageAtlasTest, SpillsASetIntoTheNextAtlasAndLeavesTheRest) {
    std::vector<Ref<Image>> images;
    for (int i = 0; i < 12; ++i) images.push_back(Make(30, 30, i + 1));
    manager_.ImageToAtlas(2, 2, 64, images);
    int inAtlas = 0;
    for (int i = 0; i < 12; ++i) {
        inAtlas += images[i]->ValidAtlasRegion() != nullptr;
        EXPECT_EQ(images[i]->GetARGBPixel(29, 0) & 0xFF, i + 1);
    }
    // A side of 64 holds two images of 30 with their margin, as a third would begin at 62. That
    // makes four in each of two atlases, and the other four images keep their own pictures.
    EXPECT_EQ(inAtlas, 8);
    manager_.Dispose();
    for (int i = 0; i < 12; ++i) EXPECT_EQ(images[i]->GetARGBPixel(29, 0) & 0xFF, i + 1);
}

TEST_F(ImageAtlasTest, IsWrittenDownForALook) {
    const test::DataFolder folder;
    for (int i = 0; i < 3; ++i) Make(20, 20, i, "same")->SetImageAtlasId(0);
    manager_.SavePng();
    const auto read = [](const char* name) { return Storage::Read(Storage::MEDIA_DATAFOLDER, false, name); };
    const OptBytes picture = read("atlas/ImageAtlas0.png"), duplicates = read("atlas/ImageAtlas0_重複.txt");
    ASSERT_TRUE(picture && duplicates);
    // Three widths of 20 and two margins make 62, with no margin after the last one.
    EXPECT_EQ(Image::GetAreaSize(*picture), std::pair(62, 20));
    // The images differ in colour; sharing a name and a size is enough to be listed, and the three
    // take one line.
    EXPECT_EQ(AsText(*duplicates), "same (20x20)\n");
}

TEST_F(ImageAtlasTest, RepeatsAPackingFromItsHint) {
    const char* names[] = {"a", "b", "c", "d"};
    std::vector<Ref<Image>> images;
    for (int i = 0; i < 4; ++i) images.push_back(Make(20 + 10 * i, 50 - 7 * i, i + 1, names[i]));
    manager_.ImageToAtlas(0, 1, 128, images);
    const std::string hint = manager_.GetAtlas(0)->GetHint();
    std::vector<std::string> places;
    for (const Ref<Image>& image : images) places.push_back(PlaceOf(image));
    manager_.Dispose();

    std::vector<Ref<Image>> reversed(images.rbegin(), images.rend());
    // The order is turned round and one image is unknown to the hint, yet the known ones must
    // return to their old places by name.
    reversed.push_back(Make(30, 30, 9, "new"));
    manager_.ImageToAtlas(0, 1, 128, reversed, hint);
    for (std::size_t i = 0; i < images.size(); ++i) {
        EXPECT_EQ(PlaceOf(images[i]), places[i]) << names[i];
        EXPECT_EQ(images[i]->GetARGBPixel(0, 0) & 0xFF, static_cast<int>(i) + 1);
    }
    // A damaged hint may be ignored but must not throw, not even with places at the limits of int.
    for (const char* damaged : {"", "x", "4\n0,0", "2\n-2147483648,5\n7,2147483647\n0", "0\n1\na,500,0,20,50,0", "0\n1\na,0,0,9"})
        manager_.GetAtlas(0)->SetHint(damaged);
}

TEST_F(ImageAtlasTest, ImagesKeepTheirPixelsWhenTheirAtlasIsSetUpAnew) {
    const Ref<Image> image = Make(10, 10, 7);
    manager_.ImageToAtlas(0, 64, {image});
    // Setting a hint clears the atlas, so the image has to get its pixels back before that.
    manager_.GetAtlas(0)->SetHint("0\n0");
    EXPECT_EQ(image->GetARGBPixel(9, 9) & 0xFF, 7);
    EXPECT_EQ(image->SetImageAtlasId(0), Image::Result::Success);
    // The new sheet is filled with 1, so reading 7 shows that the image does not look into it.
    manager_.LoadImageAtlas(0, Make(64, 64, 1), "0\n0", {});
    EXPECT_EQ(image->GetARGBPixel(9, 9) & 0xFF, 7);
}

TEST_F(ImageAtlasTest, ServesImagesFromAnAtlasThatCameFromAFile) {
    const Ref<Image> sheet = Make(64, 64, 0x77, "");
    manager_.LoadImageAtlas(3, sheet, "0\n2\nui/a.png,3,4,2,2,1\nui/b.png,0,0,2,2,1", {"b"});
    const Bytes file = engine::EncodePng({2, 2, Array<Image::Pixel>(4), true});
    const Ref<Image> served = manager_.LoadImageFromAtlas("ui/a.png", file);
    ASSERT_TRUE(served);
    EXPECT_EQ(PlaceOf(served), "3,4");
    // The hint has a place for ui/b.png too, but the list handed over with it names b, so it is
    // not served.
    EXPECT_FALSE(manager_.LoadImageFromAtlas("ui/b.png", file));
    served->SetTransparentEnabled(false); // gets a texture of its own
    served->Dispose();
    // Since the image had moved to its own texture, disposing it must leave the sheet's pixels at
    // its old place alone.
    EXPECT_EQ(sheet->GetARGBPixel(3, 4) & 0xFF, 0x77);
}

} // namespace
} // namespace lumistra
