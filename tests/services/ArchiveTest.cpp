/*
 * Checks how packed data is found, unscrambled and expanded, from single byte layouts up to whole
 * folders. Archives come from samples::Archive, and what a test adds to its DataFolder is what
 * AssetReader and JarInflater then look up. The encryption keys, the security switch and
 * serviceHooks are shared state, so each test sets them before the read that depends on them.
 */
#include "services/AssetReader.h"
#include "services/Compressor.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/IntentUtil.h"
#include "services/JarInflater.h"
#include "services/ServiceHooks.h"
#include "tests/support/AllocationCount.h"
#include "tests/support/DataFolder.h"
#include "tests/support/Samples.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

Bytes FromText(std::string_view text) {
    return Bytes(AsBytes(text));
}

TEST(JarInflater, ReadsTheWorkedExample) {
    const Bytes archive = samples::Archive({{"a.txt", "hi"}});
    // Numbers take four bytes, the highest first: the 5 stands before the five letters of "a.txt",
    // and the last 2 before the two of "hi".
    EXPECT_EQ(archive, (Bytes{0,   0,   0,   0, 0, 0, 0, 6, 0, 0, 0, 1, 0, 0, 0, 5, 'a', '.',
                              't', 'x', 't', 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0, 2, 'h', 'i'}));
    const JarInflater jar{Bytes(archive)};
    // Names are found whatever their case, and a missing one gives no value instead of an
    // exception.
    EXPECT_EQ(jar.GetData("A.TXT"), FromText("hi"));
    EXPECT_EQ(jar.GetSize("a.txt"), 2);
    EXPECT_FALSE(jar.GetData("b.txt"));
    EXPECT_THROW(JarInflater(Ref<const Bytes>()), NullReferenceException);
}

TEST(JarInflater, PrefersVariantsForTheScreenAndTheLanguage) {
    const JarInflater jar{
        samples::Archive({{"a.txt", "plain"}, {"drawable-hdpi/a.txt", "fine"}, {"english.lproj/b.txt", "en"}, {"b.txt", "ja"}})};
    EXPECT_EQ(jar.GetData("a.txt"), FromText("fine"));
    EXPECT_EQ(jar.GetData("b.txt"), FromText("ja"));
    // The jar was opened before this hook was set, so the language is asked for at each lookup and
    // not kept from the start. The folder's case does not matter either: "English.lproj" finds
    // "english.lproj".
    serviceHooks.languageFolders = [] { return std::vector<std::string>{"English.lproj"}; };
    EXPECT_EQ(jar.GetData("b.txt"), FromText("en"));
}

TEST(JarInflater, OpensAFolderWithItsLooseFiles) {
    const test::DataFolder folder;
    folder.AddResource("sound.dat", samples::Archive({{"packed.txt", "packed"}, {"both.txt", "packed"}, {"img.inf", "rows"}}));
    folder.AddResource("sound/snd.txt", "list");
    folder.AddResource("sound/both.txt", "loose");
    // The one name stands for both sources, the loose files in sound/ and the archive sound.dat.
    // Loose files win, so "both.txt" is "loose", and the archive fills the gaps.
    const JarInflater jar = JarInflater::OpenFolder("sound");
    // A loose "snd.txt" answers for "snd.inf", whereas "img.inf" below is found in the archive
    // under its own name.
    EXPECT_EQ(jar.GetData("snd.inf"), FromText("list"));
    EXPECT_EQ(jar.GetData("both.txt"), FromText("loose"));
    EXPECT_EQ(jar.GetData("packed.txt"), FromText("packed"));
    EXPECT_EQ(jar.GetData("img.inf"), FromText("rows"));
    // GetData finds this file, yet Exist does not report it, so Exist cannot be used as a check
    // before reading from an opened folder.
    EXPECT_FALSE(jar.Exist("packed.txt"));
    EXPECT_FALSE(jar.GetFiles());
    EXPECT_EQ(JarInflater::GetResourceAsStream("sound/both.txt")->Available(), 5);
    EXPECT_FALSE(JarInflater::GetResourceAsStream("both.txt") || JarInflater::CheckResourceAsStream("both.txt"));
    EXPECT_THROW(JarInflater::OpenLibrary("missing"), Exception);
}

TEST(JarInflater, KeepsCarriageReturnsInLines) {
    const JarInflater jar{samples::Archive({{"a.txt", "a\r\nb\r\n"}})};
    // Lines are cut at "\n" alone, so each keeps its "\r", and the break at the end of the text
    // leaves an empty last line.
    EXPECT_EQ(util::LoadStringArray(jar, "a.txt"), (std::vector<std::string>{"a\r", "b\r", ""}));
    EXPECT_FALSE(util::LoadStringArray(jar, "missing.txt"));
}

TEST(AssetReader, UnscramblesOnlyDataFilesAtTheTop) {
    const test::DataFolder folder;
    Config::DEBUG = false;
    // With this one-byte key 'A' (0x41) becomes 'a' (0x61), so the case of the letters tells
    // whether a file was unscrambled.
    Encrypter::SetEncryptionKey({0x20});
    AssetReader::SetSecurity(true);
    for (const char* name : {"a.dat", "b.bytes", "c.txt", "sub/d.dat"}) folder.AddResource(name, "AB");
    EXPECT_EQ(AssetReader::GetData("a.dat"), FromText("ab"));
    EXPECT_EQ(AssetReader::GetData("b.bytes"), FromText("ab"));
    EXPECT_EQ(AssetReader::GetData("c.txt"), FromText("AB"));
    EXPECT_EQ(AssetReader::GetData("sub/d.dat"), FromText("AB"));
    EXPECT_EQ(AssetReader::GetData("a.dat"), FromText("ab")); // a second time, from the untouched file
    EXPECT_FALSE(AssetReader::GetData("../program/Data/c.txt"));
    folder.AddResource("English.lproj/c.txt", "en");
    // No language folder is named yet, so the plain file is read and kept, although a translated
    // one already exists.
    EXPECT_EQ(*AssetReader::GetSharedData("c.txt"), FromText("AB"));
    serviceHooks.languageFolders = [] { return std::vector<std::string>{"English.lproj"}; };
    EXPECT_EQ(*AssetReader::GetSharedData("c.txt"), FromText("en")); // the kept one is another language's
    // The argument is the density divided by 160, so 140 goes in as 0.875. The classes do not
    // simply rise with it: 140 gives 1, 185 falls back to 0, and 190 gives 2.
    for (const auto& [density, cls] : {std::pair(139, 0), {140, 1}, {185, 0}, {190, 2}, {250, 3}}) {
        EXPECT_EQ(AssetReader::DensityClass(static_cast<float>(density) / 160), cls);
    }
}

TEST(AssetReader, KnowsWhatExistsFromThePackedList) {
    const test::DataFolder folder;
    folder.AddResource("a.txt", "text");
    EXPECT_TRUE(AssetReader::Exist("a.txt"));
    EXPECT_FALSE(AssetReader::Exist("map.dat"));
    // Once there is a list it alone decides, so "a.txt" no longer exists although the file is
    // there. The carriage return and the empty line in it must not become names.
    folder.AddResource("filelist", "map.dat.bytes\r\n\nsub/b.png.bytes");
    // Drops what was learnt before the list was added; the next Exist starts afresh.
    AssetReader::Forget();
    for (const char* name : {"map.dat", " map.dat ", "map.dat.txt", "sub/b.gif"}) EXPECT_TRUE(AssetReader::Exist(name)) << name;
    for (const char* name : {"a.txt", "map", "b.png", ""}) EXPECT_FALSE(AssetReader::Exist(name)) << name;
}

TEST(Compressor, WritesTheWorkedExamples) {
    // The first four bytes count the bits that follow: 0x18 is 24, three full bytes. "ab" needs 22
    // bits, which leaves two unused in its third byte, and the 76 bits of the long word fill nine
    // and a half.
    EXPECT_EQ(Compressor::Compress(FromText("aaaa")), (Bytes{0, 0, 0, 0x18, 0x86, 0x19, 0x06}));
    EXPECT_EQ(Compressor::Compress(FromText("ab")), (Bytes{0, 0, 0, 0x16, 0x86, 0x29, 0x26}));
    EXPECT_EQ(Compressor::Compress(FromText("abracadabra")),
              (Bytes{0, 0, 0, 0x4C, 0x28, 0xC7, 0x31, 0xC9, 0x14, 0x33, 0xAC, 0x48, 0xB9, 0x08}));
    EXPECT_EQ(Compressor::Expand(Compressor::Compress(FromText("abracadabra"))), FromText("abracadabra"));
    EXPECT_THROW(Compressor::Expand(Bytes{0, 0, 0, 32, 1, 0, 0, 0}), FormatException);     // a tree of one leaf
    // The bytes are those of "ab" with a wrong count: none, 20 and so two too few, or -10 when
    // read as a signed number.
    for (const Bytes& count : {Bytes{0, 0, 0, 0}, {0, 0, 0, 0x14}, {255, 255, 255, 0xF6}}) // of bits, which are 0x16
        EXPECT_THROW(Compressor::Expand(Bytes{count[0], count[1], count[2], count[3], 0x86, 0x29, 0x26}), FormatException);
}

TEST(Encrypter, KeepsAStackOfKeys) {
    Bytes data = FromText("a text that is longer than a key and no whole number of them");
    const Bytes plain = data;
    Encrypter::SetEncryptionKey({1, 2, 3, 4, 5, 6, 7});
    const test::AllocationCount allocations;
    Encrypter::Encode(data);
    EXPECT_EQ(allocations.Get(), 0);
    // The key of seven bytes repeats along the data and is combined by exclusive or: byte 0 meets
    // 1, byte 6 meets 7, and byte 7 meets 1 again.
    for (int i = 0; i < data.Length(); ++i) ASSERT_EQ(data[i], plain[i] ^ (i % 7 + 1));
    Encrypter::PushEncryptionKey({9});
    Encrypter::PopEncryptionKey();
    // One pop too many: the last key has to stay, or Decode below could not restore the text.
    Encrypter::PopEncryptionKey();
    Encrypter::Decode(data);
    EXPECT_EQ(data, plain);
    // An empty key has no byte to repeat, so it is refused.
    EXPECT_THROW(Encrypter::Encode(data, Bytes()), ArgumentException);
}

TEST(IntentUtil, RefusesWhatWasChanged) {
    const Bytes data = FromText("coins=5");
    std::string text = IntentUtil::PackSendData(data).Get();
    EXPECT_EQ(IntentUtil::UnpackReceivedData(text), data);
    // Picks a letter that differs from the present one in either case, so the text really changes
    // but keeps its length.
    text[3] = text[3] == 'A' ? 'B' : 'A';
    EXPECT_THROW(IntentUtil::UnpackReceivedData(text), Exception);
    EXPECT_THROW(IntentUtil::UnpackReceivedData("*"), FormatException);
}

} // namespace
} // namespace lumistra
