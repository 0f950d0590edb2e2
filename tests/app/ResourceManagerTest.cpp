/*
 * Builds small archives, records and folders in memory, loads them into a ResourceManager and
 * checks which object lies at which number. List files name the pictures, animations and sounds,
 * and the row helpers turn those rows into numbered slots. Other tests load from worker threads
 * while the host runs frames, or replace the source between two steps to see what has been read
 * already. Sets are disposed at the end of the tests that load them, because the manager keeps a
 * list of the living ones.
 */
#include "app/ResourceManager.h"

#include "app/ResourceEntry.h"
#include "app/SoundBase.h"
#include "base/Hooks.h"
#include "core/LiveObjects.h"
#include "engine/PictureCodec.h"
#include "engine/VorbisEncoder.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "services/JarInflater.h"
#include "services/Log.h"
#include "services/RecordStore.h"
#include "tests/app/TestApplication.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/Samples.h"

#include <atomic>

namespace lumistra::test {
namespace {

using Entries = std::vector<std::pair<std::string, std::string>>;

// The tests recognize a loaded picture by its size, so pictures that must be told apart get
// different widths.
std::string Picture(int width, int height = 1) {
    return std::string(AsText(engine::EncodePng({width, height, Array<engine::Pixel>(width * height), true})));
}

// One frame that shows a piece of a picture.
std::string Animation(int texId) {
    SebFile file;
    file.frameCount = 1;
    // TexId is the number of the picture in the set, so an animation finds its picture only if the
    // img list has that number.
    file.layers = {{{.FrameNo = 0, .TexId = texId, .W = 8, .H = 8}}};
    return std::string(AsText(file.Write()));
}

class ErrorList : public LogListener {
public:
    // The log keeps a bare pointer to this object, so the destructor has to take it back. Create
    // the list before loading, or the messages are missed.
    ErrorList() { Log::SetListener(this); }
    ~ErrorList() override { Log::SetListener(nullptr); }
    void OnRecvLog(std::string_view text) override { text_ += text; }
    bool Has(std::string_view text) const { return text_.find(text) != text_.npos; }

private:
    std::string text_;
};

class ResourceManagerTest : public ApplicationTest {
protected:
    ResourceManagerTest() { Start(); }

    static Ref<ResourceManager> Load(const Entries& entries) {
        const Ref<ResourceManager> set = New<ResourceManager>();
        set->Load(samples::Archive(entries));
        return set;
    }
};

TEST(ResourceEntry, RowsWithoutANumberTakeTheFreeOnes) {
    using resource_rows::ByNumber;
    // The numbered row goes to 5 and the other takes the lowest free place, 0. The result reaches
    // up to the highest number, thus six entries.
    EXPECT_EQ(ByNumber({"5\ta.png", "b.png"}), Texts({"b.png", "", "", "", "", "a.png"}));
    // The numbers come first: 0 is a, and 2 is b until the later row makes it c, without the text
    // behind the second tab. Then x takes 1, the empty row uses up 3 and y takes 4. Six rows make
    // six entries although the highest number given is 2.
    EXPECT_EQ(ByNumber({"x", "0\ta", "", "2\tb", "2\tc\td", "y"}), Texts({"a", "x", "c", "", "y", ""}));
    for (const char* row : {"-1\ta", "65536\ta", "\ta", "one\ta"}) EXPECT_THROW(ByNumber({row}), Exception) << row;
    // A language pack changes number 1 and the one behind it, and adds 9.
    EXPECT_EQ(resource_rows::Missing({"1\tA", "B", "9\tC"}, {"a", "b", "", "c", "d"}), Texts({"a", "d"}));
}

TEST(ResourceEntry, PicturesHaveOptions) {
    const ImageEntry plain("../other/tree.png");
    EXPECT_EQ(plain.file, "tree.png");
    EXPECT_EQ(plain.format, Image::Format::Default);
    EXPECT_EQ(plain.atlas, ImageEntry::NO_ATLAS);

    // Options may have spaces before them and come in either case, but the palette name keeps its
    // capitals. A bare @ means atlas 0, and the unknown ? is passed over.
    const ImageEntry entry("tree.gif, BIN,tri,565, Night.PAL,q-3,@,48x32,E9x9,?");
    EXPECT_TRUE(entry.isKeptEncoded);
    EXPECT_FALSE(entry.isLoose);
    EXPECT_EQ(entry.filter, Image::Filter::Trilinear);
    EXPECT_EQ(entry.format, Image::Format::RGB565);
    EXPECT_EQ(entry.paletteFile, "Night.PAL");
    EXPECT_EQ(entry.renderQueue, -3);
    EXPECT_EQ(entry.atlas, 0);
    EXPECT_EQ(entry.width, 48) << "the other size is for English";
    // Unlike an unknown option, a known one with a malformed number is an error.
    EXPECT_THROW(ImageEntry("a.png,q+x"), Exception);
}

TEST_F(ResourceManagerTest, ObjectsLieAtTheirNumbers) {
    // The byte order mark and the carriage returns must not end up in numbers or names. small.png
    // has no number and gets 0, so 1 to 4 stay empty.
    const Ref<ResourceManager> set = Load({{"img.inf", "\xEF\xBB\xBF"
                                                       "5\tbig.png,@2,24x1\r\nsmall.png,q+7\r\n"},
                                           {"seb.inf", "2\ta.seb\n4\ta.seb,u"},
                                           {"big.png", Picture(48)},
                                           {"small.png", Picture(6)},
                                           {"a.seb", Animation(5)}});
    ASSERT_EQ(set->img->Length(), 6);
    EXPECT_EQ(set->GetImage(0)->Width(), 6);
    EXPECT_EQ(set->GetImage(0)->renderQueue_, 7);
    EXPECT_FALSE(set->GetImage(1));
    // The option 24x1 sets the standard width only; the picture itself remains 48 wide, as the end
    // of this test shows.
    EXPECT_EQ(set->GetImage(5)->StandardWidth(), 24);
    EXPECT_TRUE(set->GetImage(5)->ValidAtlasRegion());
    EXPECT_EQ(set->GetImage(5)->GetName(), "big.png");
    ASSERT_EQ(set->seb.Length(), 5);
    // The animation refers to the very image object of the set, not to a copy.
    EXPECT_EQ(set->seb[2]->GetImage(5), set->GetImage(5));
    EXPECT_FALSE(set->seb[2]->IsFlipHorizontal());
    // Both rows name the same file, yet the option u flips only the animation of its own row.
    EXPECT_TRUE(set->seb[4]->IsFlipHorizontal());
    EXPECT_EQ(set->GetProgLevel(), 100);

    const Ref<Image> custom = Image::CreateImage(9, 9);
    // A custom image hides the loaded one at the same number until it is disposed; then the loaded
    // one shows again.
    set->CustomImages[5] = custom;
    EXPECT_EQ(set->GetImage(5), custom);
    custom->Dispose();
    EXPECT_EQ(set->GetImage(5)->Width(), 48);
    set->Dispose();
}

TEST_F(ResourceManagerTest, SetsLoadOnWorkersWhileFramesGoOn) {
    constexpr int PICTURES = 300;
    Entries entries{{"img.inf", ""}};
    for (int i = 0; i < PICTURES; ++i) {
        const std::string name = std::to_string(i) + ".png";
        // The list is reached through entries[0] in each round, because emplace_back may move the
        // elements and a kept reference would dangle.
        entries[0].second += std::to_string(i) + "\t" + name + "\n";
        entries.emplace_back(name, Picture(100 + i, 100));
    }
    const Ref<const Bytes> archive = New<const Bytes>(samples::Archive(entries));
    const Ref<ResourceManager> sets[] = {New<ResourceManager>(), New<ResourceManager>()};
    std::atomic<int> loaded{0};
    // A small value makes the loading give way to the frames more often. It is static, so it is
    // set to 150 again after the loading.
    ResourceManager::YieldTime = 1;
    app.Push("A");
    host->Frames(2); // the first ones take longer than the others
    for (const Ref<ResourceManager>& set : sets) {
        // The thread holds its own reference to the set but uses loaded and archive of this
        // function, which must not return before both threads are done.
        JThread([&, set] {
            set->Load(archive);
            ++loaded;
        }).Start();
    }
    int frames = 0, progress = 0;
    EXPECT_TRUE(host->Until([&] {
        ++frames;
        // Progress may stand still between two frames but must not go back.
        EXPECT_GE(sets[0]->GetProgNow(), progress);
        progress = sets[0]->GetProgNow();
        return loaded == 2;
    }));
    ResourceManager::YieldTime = 150;
    EXPECT_GT(frames, 2);
    for (const Ref<ResourceManager>& set : sets) {
        EXPECT_EQ(set->GetProgNow(), PICTURES + 1) << "and the row behind the last line feed";
        for (int i = 0; i < PICTURES; ++i) EXPECT_EQ(set->GetImage(i)->Width(), 100 + i);
    }
    // A set is listed from its making until Dispose.
    EXPECT_EQ(ResourceManager::All().size(), 2u);
    for (const Ref<ResourceManager>& set : sets) set->Dispose();
    EXPECT_TRUE(ResourceManager::All().empty());
}

TEST_F(ResourceManagerTest, WorkersFillAtlasesWhilePicturesAreDrawn) {
    constexpr int WORKERS = 4, PICTURES = 40;
    const Bytes file(AsBytes(Picture(9, 9)));
    std::vector<Ref<Image>> shown;
    std::atomic<int> finished{0};
    for (int worker = 0; worker < WORKERS; ++worker) {
        JThread([&, worker] {
            for (int i = 0; i < PICTURES; ++i) {
                // Odd rounds go through Image::Load, even ones construct the image from the
                // encoded bytes, so both ways meet the atlas at once.
                const Ref<Image> image = i % 2 ? Image::Load(file) : New<Image>(New<const Bytes>(file));
                // While the workers run, the list is changed and drawn on the UI thread only, so
                // it needs no lock.
                OnUiThread([&] { shown.push_back(image); });
                image->SetImageAtlasId(worker % 2);
                // Rounds 3, 7, 11 and so on dispose an image that may be in use for drawing, and
                // rounds 0, 8, 16 and so on take theirs out of the atlas again.
                if (i % 4 == 3) image->Dispose();
                if (i % 8 == 0) image->SetImageAtlasId(-1);
            }
            ++finished;
        }).Start();
    }
    app.Push("A");
    app.on["A.Draw"] = [&] {
        for (const Ref<Image>& image : shown) Graphics::GetCurrent()->DrawImage(image, 5, 5);
        return true;
    };
    EXPECT_TRUE(host->Until([&] { return finished == WORKERS; }));
    ASSERT_EQ(shown.size(), static_cast<std::size_t>(WORKERS * PICTURES));
    for (std::size_t i = 0; i < shown.size(); ++i) {
        // An image that was not disposed must still give all its 9 x 9 = 81 pixels, wherever it
        // was moved meanwhile.
        EXPECT_TRUE(shown[i]->IsDisposed() || shown[i]->GetPixels(0, 0, 9, 9).Length() == 81);
        shown[i]->Dispose();
    }
    // The handler refers to the local list and must be gone before that is destroyed.
    app.on.clear();
}

TEST_F(ResourceManagerTest, AnImageIsMadeInTheBackground) {
    app.Push("A");
    const Ref<Image> placeholder = Image::CreateAsyncImage([] { return Image::Load(AsBytes(Picture(9, 2))); });
    // The placeholder is usable at once with width 0, and the same object takes on the size when
    // the background work is done.
    EXPECT_EQ(placeholder->GetWidth(), 0);
    EXPECT_TRUE(host->Until([&] { return placeholder->GetWidth() == 9; }));
    EXPECT_EQ(placeholder->GetPixels(0, 0, 9, 2).Length(), 18);
}

TEST_F(ResourceManagerTest, BrokenFilesLeaveGaps) {
    const ErrorList errors;
    const Ref<ResourceManager> set = Load({{"img.inf", "0\tbad.png\n1\tgood.png\n2\tmissing.png"},
                                           {"seb.inf", "0\tbad.seb\n1\tgood.seb"},
                                           {"snd.inf", "0\tmusic.mid"},
                                           {"bad.png", "no picture"},
                                           {"good.png", Picture(5)},
                                           {"bad.seb", "?"},
                                           {"good.seb", Animation(1)}});
    // A failed entry leaves null at its number and the following ones keep theirs, so numbers used
    // elsewhere remain valid.
    EXPECT_FALSE(set->GetImage(0));
    EXPECT_EQ(set->GetImage(1)->Width(), 5);
    EXPECT_FALSE(set->GetImage(2));
    EXPECT_FALSE(set->seb[0]);
    EXPECT_TRUE(set->seb[1]);
    EXPECT_FALSE(set->sound[0]);
    // Failed entries count as progress too; otherwise a loading screen would wait forever.
    EXPECT_EQ(set->GetProgLevel(), 100);
    // The messages are searched for literally, so a change of their wording in the loader has to
    // be made here as well.
    for (const char* text : {"loadImageに失敗:bad.png", "loadImageに失敗:missing.png", "loadSebに失敗:bad.seb"}) {
        EXPECT_TRUE(errors.Has(text)) << text;
    }
    set->Dispose();
}

TEST_F(ResourceManagerTest, AReleasedSetLeavesNothingBehind) {
    // One picture is listed plainly, kept encoded and put into an atlas, so that each way of
    // holding it is released.
    const Entries entries{{"img.inf", "0\ta.png\n1\ta.png,bin\n2\ta.png,@1"},
                          {"seb.inf", "0\ta.seb\n1\ta.seb,u"},
                          {"a.png", Picture(20, 20)},
                          {"a.seb", Animation(0)}};
    const auto loadAndRelease = [&entries] {
        const Ref<ResourceManager> set = Load(entries);
        set->UseAllImages();
        set->Dispose();
        EXPECT_EQ(set->img->Length(), 0);
        set->Load(samples::Archive(entries)); // it can serve again
        EXPECT_EQ(set->GetImage(1)->Width(), 20);
        set->Dispose();
        // The report is made while set still exists, so the empty set itself is part of both
        // reports and does not disturb the comparison.
        return LiveCounter::Report();
    };
    // The first run creates what is kept for good. Only the second can show a leak, by differing
    // from the first.
    const auto before = loadAndRelease(); // the atlas stays
    EXPECT_EQ(loadAndRelease(), before);
}

TEST_F(ResourceManagerTest, AnotherArchiveServesWhatTheFirstLeavesToIt) {
    const Ref<ResourceManager> set =
        Load({{"img.inf", "0\ta.png\n1\t../town/b.png"}, {"a.png", Picture(3)}, {"b.png", Picture(4)}});
    // The archive does contain b.png, but the row points to another folder, so this load leaves
    // the number empty.
    EXPECT_FALSE(set->GetImage(1));
    // This archive has no list: the rows of the first still apply. Only the gap is filled, and
    // number 0 keeps its width of 3 instead of 5.
    set->Load(samples::Archive({{"a.png", Picture(5)}, {"b.png", Picture(6)}}));
    EXPECT_EQ(set->GetImage(0)->Width(), 3);
    EXPECT_EQ(set->GetImage(1)->Width(), 6);
    set->Dispose();
}

TEST_F(ResourceManagerTest, ListsHaveOtherNamesOrNone) {
    // The first name replaces img, and the empty second one turns the animation list off, though
    // seb.inf is in the archive.
    const Ref<ResourceManager> set = New<ResourceManager>("img_news", "");
    set->Load(samples::Archive(
        {{"img_news.inf", "0\ta.png"}, {"img.inf", "0\tb.png"}, {"seb.inf", "0\ta.seb"}, {"a.png", Picture(3)}}));
    EXPECT_EQ(set->GetImage(0)->GetName(), "a.png");
    EXPECT_EQ(set->seb.Length(), 0);
    set->Dispose();
}

TEST_F(ResourceManagerTest, PicturesOfARecordAreReadWhenTheyAreUsed) {
    constexpr int STORE = 0, RECORD = 3;
    RecordStore::Setup();
    RecordStore::OpenRecordStore(STORE).WriteRecord(
        RECORD, samples::Archive({{"img.inf", "0\ta.png\n1\ta.png,bin"}, {"a.png", Picture(3)}}));
    const Ref<ResourceManager> set = New<ResourceManager>();
    set->Load(STORE, RECORD);
    // Loading from a record creates the image without a texture; Use makes it.
    EXPECT_FALSE(set->GetImage(0)->GetNativeTexture());
    const JarInflater* jar = &ResourceManager::OpenJarCache(STORE, RECORD);
    // The same address proves that the record was not opened a second time.
    EXPECT_EQ(&ResourceManager::OpenJarCache(STORE, RECORD), jar);
    set->GetImage(0)->Use();
    EXPECT_EQ(set->GetImage(0)->Width(), 3);

    set->LoadJarImages(); // from now on the second one needs no record
    // The cache has to be closed before the record is emptied, or the old archive could still
    // serve the image and the test would prove nothing.
    ResourceManager::CloseJarCache();
    RecordStore::OpenRecordStore(STORE).WriteRecord(RECORD, {});
    EXPECT_FALSE(set->GetImage(1)->GetNativeTexture());
    set->GetImage(1)->Use();
    EXPECT_EQ(set->GetImage(1)->Width(), 3);
    set->Dispose();
}

TEST_F(ResourceManagerTest, SoundsLieInAFolder) {
    // A folder has its list in snd.txt rather than snd.inf. Door.ogg is found although the
    // resource is written in lower case.
    host->folder.AddResource("sound/snd.txt", "3\tDoor.ogg\n4\tmissing.ogg");
    host->folder.AddResource("sound/door.ogg", engine::VorbisEncoder().Encode(std::vector<float>(100)));
    const Ref<ResourceManager> set = New<ResourceManager>();
    set->Load("sound");
    ASSERT_EQ(set->sound.Length(), 5);
    EXPECT_EQ(set->sound[3]->GetState(), SoundBase::PAUSED);
    EXPECT_EQ(set->sound[3]->GetSoundType(), SoundBase::TYPE_SE);
    // A missing sound in a folder still gets an object, which tells its state, while the missing
    // one of an archive is null.
    EXPECT_EQ(set->sound[4]->GetState(), SoundBase::NO_DATA);
    set->Dispose();
}

TEST_F(ResourceManagerTest, AnimationsAreDrawnWithoutAllocating) {
    const Ref<ResourceManager> set =
        Load({{"img.inf", "0\ta.png"}, {"seb.inf", "0\ta.seb"}, {"a.png", Picture(8, 8)}, {"a.seb", Animation(0)}});
    // Starting at -1 makes the test fail if the drawing handler never runs.
    long long allocations = -1;
    app.on["A.Draw"] = [&] {
        Graphics& g = *Graphics::GetCurrent();
        const AllocationCount count;
        for (int i = 0; i < 50; ++i) {
            set->DrawSeb(g, 5, 5, 0);
            set->DrawSebAnchor(g, 5, 5, 0, i, Graphics::ANCHOR_CENTER);
            set->RenderSeb(g, 5, 5, 3, 0, 0);
        }
        // Each frame overwrites the count, so the last one decides and the first may still
        // allocate while things are set up.
        allocations = count.Get();
        return true;
    };
    app.Push("A");
    host->Frames(3);
    EXPECT_EQ(allocations, 0);
    set->Dispose();
}

} // namespace
} // namespace lumistra::test
