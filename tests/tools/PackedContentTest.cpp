// Reads what the build packed with the program's own readers.

#include "app/ResourceManager.h"
#include "base/StringUtil.h"
#include "engine/Files.h"
#include "engine/PictureCodec.h"
#include "engine/Resources.h"
#include "engine/VorbisFile.h"
#include "graphics/sprite/SebFile.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/JarInflater.h"
#include "services/ScramblingKey.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <map>

namespace lumistra {
namespace {

using Entries = std::map<int, std::string>; // file names by number

// Reads a list whose lines hold a number, a tab and a file name, which ends at the first comma if
// there is one. Lines with another number of cells are left out, a missing list gives an empty
// map, and of two lines with the same number the first one counts.
Entries ReadList(const JarInflater& jar, const std::string& name) {
    Entries entries;
    for (const std::string& line : util::LoadStringArray(jar, name).value_or(std::vector<std::string>())) {
        const std::vector<std::string> row = util::StringUtil::Split(line, "\t");
        if (row.size() == 2) entries.emplace(std::stoi(row[0]), row[1].substr(0, row[1].find(',')));
    }
    return entries;
}

// Every animation of a set shows pieces that lie within its pictures.
void CheckSet(const JarInflater& jar, const std::string& imageList, const std::string& animationList) {
    // Pictures are decoded first, since the animations below are measured against them. An ASSERT
    // leaves only this function, so the calling test goes on with its next list.
    std::map<int, engine::Picture> pictures;
    for (const auto& [number, file] : ReadList(jar, imageList)) {
        const OptBytes data = jar.GetData(file);
        const std::optional<engine::Picture> picture = data ? engine::DecodePicture(*data) : std::nullopt;
        ASSERT_TRUE(picture) << file;
        pictures.emplace(number, *picture);
    }
    for (const auto& [number, file] : ReadList(jar, animationList)) {
        const std::unique_ptr<InputStream> stream = jar.GetInputStream(file);
        ASSERT_TRUE(stream) << file;
        for (const SebFile::Layer& layer : SebFile::Read(*stream).layers) {
            for (const Sprite& sprite : layer) {
                if (!sprite.IsPicture()) continue;
                // Asked before at(), which would throw for an unknown number.
                ASSERT_TRUE(pictures.contains(sprite.TexId)) << file << " shows image " << sprite.TexId;
                // A piece may reach up to the edge: U 16 and W 16 fit into a width of 32.
                EXPECT_LE(sprite.U + sprite.W, pictures.at(sprite.TexId).width) << file;
                EXPECT_LE(sprite.V + sprite.H, pictures.at(sprite.TexId).height) << file;
            }
        }
    }
}

class PackedContent : public testing::Test {
protected:
    // Runs before each test, so that the key is set before the test opens a library. Both settings
    // belong to the classes and not to this fixture.
    PackedContent() {
        Encrypter::SetEncryptionKey(ScramblingKeyBytes());
        AssetReader::SetSecurity(true);
    }
};

TEST_F(PackedContent, HasSetsWhosePicturesAndAnimationsAreWhole) {
    for (const std::string& name : engine::Files::List(engine::Resources::Folder() + "/Data")) {
        // Files in subfolders and text files are passed over; the others are opened as libraries.
        if (name.find('/') != name.npos || name.ends_with(".txt")) continue;
        SCOPED_TRACE(name);
        const JarInflater jar = JarInflater::OpenLibrary(name);
        const std::vector<std::string> files = jar.GetFiles().value();
        for (const std::string& list : files) {
            // A picture list is checked with the animation list of the same ending: img2.inf goes
            // with seb2.inf.
            if (list.starts_with("img") && list.ends_with(".inf")) CheckSet(jar, list, "seb" + list.substr(3));
        }
    }
}

template <class T>
void ExpectAll(const Entries& entries, const Array<Ref<T>>& objects) {
    // Goes by the list, so a number that the list leaves out may be empty in the array.
    for (const auto& [number, file] : entries) EXPECT_TRUE(objects[number]) << file;
}

TEST_F(PackedContent, LoadsWithoutGaps) {
    for (const char* name : {"common.dat", "human.dat", "clerk.dat", "mapchipShop.dat", "mapchipTown01.dat", "title.dat"}) {
        SCOPED_TRACE(name);
        const JarInflater jar = JarInflater::OpenLibrary(name);
        const Ref<ResourceManager> set = New<ResourceManager>();
        set->Load(jar);
        ExpectAll(ReadList(jar, "img.inf"), *set->img);
        ExpectAll(ReadList(jar, "seb.inf"), set->seb);
        EXPECT_GT(set->GetProgTotal(), 0);
    }
    const Ref<ResourceManager> sounds = New<ResourceManager>();
    sounds->Load("sound");
    ExpectAll(ReadList(JarInflater::OpenFolder("sound"), "snd.inf"), sounds->sound);
}

// The numbers in a column of a table, each of which must be in a set's list.
void ExpectInList(const char* table, std::size_t column, const char* set, const char* list) {
    SCOPED_TRACE(std::string(table) + " and " + set);
    const Entries entries = ReadList(JarInflater::OpenLibrary(set), list);
    const auto rows = util::LoadStringArray(JarInflater::OpenLibrary("xls.dat"), std::string(table) + ".txt");
    for (const std::string& line : rows.value()) {
        // at() throws when a row has too few cells, so a table that lost a column fails here.
        const std::string number = util::StringUtil::Split(line, "\t").at(column);
        // -1 names nothing and is asked first, so that it needs no entry in the list.
        EXPECT_TRUE(number == "-1" || entries.contains(std::stoi(number))) << line;
    }
}

TEST_F(PackedContent, HasThePicturesThatTablesName) {
    constexpr std::size_t IMAGE = 2, ANIMATION = 3, FACE = 3;
    // One town table serves four sets, so a number it names has to be in each of them.
    for (const char* season : {"mapchipTown00.dat", "mapchipTown01.dat", "mapchipTown02.dat", "mapchipTown03.dat"}) {
        ExpectInList("mapchip_town", IMAGE, season, "img.inf");
        ExpectInList("mapchip_town", ANIMATION, season, "seb.inf");
    }
    ExpectInList("mapchip_main", IMAGE, "mapchipShop.dat", "img.inf");
    ExpectInList("mapchip_main", ANIMATION, "mapchipShop.dat", "seb.inf");
    ExpectInList("guestData", FACE, "human.dat", "img.inf");
}

TEST_F(PackedContent, HasAllThirtySounds) {
    const JarInflater jar = JarInflater::OpenFolder("sound");
    const Entries sounds = ReadList(jar, "snd.inf");
    for (int number = 0; number < 30; ++number) {
        ASSERT_TRUE(sounds.contains(number)) << number;
        const OptBytes data = jar.GetData(sounds.at(number));
        ASSERT_TRUE(data) << sounds.at(number);
        EXPECT_GT(engine::VorbisFile(*data).Frames(), 0) << sounds.at(number);
    }
}

// Moves to its place first, so calls may come in any order on one sound. The buffer starts as
// zeros, and samples that Read does not fill stay silent.
std::vector<std::int16_t> Samples(engine::VorbisFile& sound, long from, long length) {
    sound.Seek(from);
    std::vector<std::int16_t> samples(static_cast<std::size_t>(length));
    sound.Read(samples.data(), length);
    return samples;
}
// The root of the mean square, so that the sign of a sample does not matter: 3 and -3 give 3.
// Without samples it is 0 / 0, which is no number, and then EXPECT_LT fails, as it should for an
// empty effect.
double Loudness(const std::vector<std::int16_t>& samples) {
    double sum = 0;
    for (const double sample : samples) sum += sample * sample;
    return std::sqrt(sum / static_cast<double>(samples.size()));
}

// Music is heard for hours, and effects all day.
TEST_F(PackedContent, HasLongMusicThatGoesOnSmoothlyAndQuieterEffects) {
    constexpr int LOOPS[] = {1, 3, 5, 7, 8, 9}, LEAST_SECONDS = 60, CLICK = 330; // a hundredth of the range
    const JarInflater jar = JarInflater::OpenFolder("sound");
    const Entries sounds = ReadList(jar, "snd.inf");
    double quietest = std::numeric_limits<double>::max();
    for (const int number : LOOPS) {
        const OptBytes data = jar.GetData(sounds.at(number));
        engine::VorbisFile music(*data);
        const long length = music.Frames(), tenth = length / 10;
        EXPECT_GE(length, LEAST_SECONDS * music.Rate()) << sounds.at(number);
        // Music is measured over its second tenth only, from 10 to 20 percent of the piece.
        quietest = std::min(quietest, Loudness(Samples(music, tenth, tenth)));
        // When music repeats, its last sample is followed by its first. The step across this seam
        // is compared with the step before it: with an end of 100, 150 and a start of 210 they are
        // 60 and 50, and the difference of 10 is far below CLICK. They are ints, since the
        // difference of two samples may not fit into 16 bits.
        const std::vector<std::int16_t> end = Samples(music, length - 2, 2);
        const int step = Samples(music, 0, 1)[0] - end[1], before = end[1] - end[0];
        EXPECT_LT(std::abs(step - before), CLICK) << sounds.at(number);
    }
    // Comes after the loop above, since quietest is final only then. Effects are measured over
    // their whole length.
    for (const int number : {13, 15, 16, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29}) {
        const OptBytes data = jar.GetData(sounds.at(number));
        engine::VorbisFile effect(*data);
        EXPECT_LT(Loudness(Samples(effect, 0, effect.Frames())), quietest) << sounds.at(number);
    }
}

TEST_F(PackedContent, HasAllTablesOfTheGame) {
    const JarInflater jar = JarInflater::OpenLibrary("xls.dat");
    for (const char* name : {"mapchip_main",      "mapchip_town",  "shelfData",    "guestData",   "growTypeData",
                             "contestData",       "storeFormData", "item",         "material",    "goods",
                             "goodsCombiData",    "trophy",        "rankUpPrize",  "layoutData",  "townTenant",
                             "policyData",        "openingHours",  "rouletteData", "billingData", "townTenantCategory",
                             "townMapData",       "evtmsgs",       "yearRanking",  "events",      "townPointExplain",
                             "guestDataFaceImgY", "talk",          "manual"}) {
        const OptBytes data = jar.GetData(std::string(name) + ".txt");
        // Ends the test at the first table that is missing, as *data below needs a value.
        ASSERT_TRUE(data) << name;
        EXPECT_FALSE(AsText(*data).ends_with('\n')) << name;
    }
}

} // namespace
} // namespace lumistra
