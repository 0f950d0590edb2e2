/*
 * Loads small packs of pictures and checks where they land in the atlas and what a failing pack
 * does to the rest. Load() takes the hint returned by an earlier start and returns a new one; fed
 * back in, it should put the pictures where they were. The fixture's Start() plays one whole start
 * with a fresh loader, while the pack it fills, the widths and the isBroken switch stay in the
 * fixture, so a test can change them between two starts.
 */
#include "game/kit/ThreadLoadResource.h"

#include "app/ResourceManager.h"
#include "graphics/image/AtlasRegion.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlasManager.h"
#include "services/Config.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

// Two starts of a program with a few pictures in one pack.
class ThreadLoadResourceTest : public testing::Test {
protected:
    ThreadLoadResourceTest() { Config::PRINT = Config::HOST_EDITOR = false; }

    // Returns the hint for the next start. The loader asks the fixture for pack 0 and hands the
    // loaded one back to it, where Places() finds the pictures afterwards.
    Bytes Start(const Bytes& hint) {
        std::atomic<int> count = 0, total = 0;
        ThreadLoadResource loader(
            {{0, 256}}, [this](int) { return pack; }, [this](int, const Ref<ResourceManager>& loaded) { pack = loaded; });
        loader.RegistLoadImage([this](int, ResourceManager& loaded) {
            if (isBroken) throw FormatException("a broken pack");
            Array<Ref<Image>> pictures(static_cast<int>(widths.size()));
            for (int i = 0; i < pictures.Length(); ++i) {
                pictures[i] = Image::CreateImage(widths[i], 40, Image::Format::ARGB32);
                // The hint knows pictures by name, as Exchange() relies on, so names must be the
                // same at each start.
                pictures[i]->SetName("picture" + std::to_string(i));
            }
            loaded.img = New<Array<Ref<Image>>>(std::move(pictures));
        });
        return loader.Load(hint, count, total);
    }
    std::string Places() const {
        std::string places;
        for (const Ref<Image>& picture : *pack->img) places += std::to_string(picture->GetAtlasRegion()->X) + " ";
        return places;
    }
    // As if the first two had been packed in the other order.
    static Bytes Exchange(const Bytes& hint) {
        // "picture0" and "picture1" differ in their eighth letter alone, at offset 7. Swapping
        // these two digits swaps the places and leaves the length of the hint as it was.
        std::string text(AsText(hint));
        const std::size_t first = text.find("picture0"), second = text.find("picture1");
        std::swap(text.at(first + 7), text.at(second + 7));
        return Bytes(AsBytes(text));
    }

    std::vector<int> widths = {40, 40, 30};
    bool isBroken = false;
    Ref<ResourceManager> pack;
};

TEST_F(ThreadLoadResourceTest, PicturesGoWhereTheyWereAtTheLastStart) {
    const Bytes hint = Start({});
    // Pictures lie side by side with one pixel between them: 0, then 40 + 1 = 41, then 41 + 40 + 1
    // = 82.
    EXPECT_EQ(Places(), "0 41 82 ");
    EXPECT_EQ(Start(hint), hint);
    EXPECT_EQ(Places(), "0 41 82 ");
    const Bytes exchanged = Exchange(hint);
    Start(exchanged);
    EXPECT_EQ(Places(), "41 0 82 ");

    // The old places no longer fit the new width, so they are given up for all three: the widest
    // at 0, the next at 50 + 1 = 51, the last at 51 + 40 + 1 = 92.
    widths[2] = 50; // the largest is placed first
    Start(exchanged);
    EXPECT_EQ(Places(), "92 51 0 ");
}

TEST_F(ThreadLoadResourceTest, AFailedStartDoesNotSpoilTheNext) {
    isBroken = true;
    EXPECT_ANY_THROW(Start({}));
    isBroken = false;
    const Bytes hint = Start({});
    EXPECT_EQ(Places(), "0 41 82 ");
    // A nonsensical number of an atlas is not believed.
    Bytes damaged = hint;
    damaged[4] = 0x7F;
    // The same hint comes out as from a start with none, so the damage is not carried on to later
    // starts.
    EXPECT_EQ(Start(damaged), hint);
    // Other damage costs no more than the old places.
    constexpr int STEP = 41;
    // Trying each 41st byte keeps the test short while still reaching different parts of the hint.
    // Only the absence of an exception is asked for, as the places may differ.
    for (int place = 0; place < hint.Length(); place += STEP) {
        damaged = hint;
        damaged[place] ^= 0x15;
        EXPECT_NO_THROW(Start(damaged)) << "byte " << place;
    }
}

TEST_F(ThreadLoadResourceTest, ABrokenPackKeepsNoOtherFromBeingLoaded) {
    std::string loaded;
    std::atomic<int> count = 0, total = 2;
    // Two packs, of which the first fails. The loader must still deliver the second and throw the
    // error afterwards, so the caller learns of it and "1" is recorded nonetheless.
    ThreadLoadResource loader(
        {{0, -1}, {1, -1}}, [](int) { return nullptr; },
        [&loaded](int id, const Ref<ResourceManager>&) { loaded += std::to_string(id); });
    loader.RegistLoadImage([](int id, ResourceManager&) {
        if (id == 0) throw FormatException("a broken pack");
    });
    EXPECT_THROW(loader.Load({}, count, total), FormatException);
    EXPECT_EQ(loaded, "1");
}

} // namespace
} // namespace lumistra
