/*
 * Checks that a VersionCode compares as the version of the data being read, and as its own when no
 * such stream is open. OpenRead takes four bytes, highest first, off the front of the data.
 */
#include "services/spare/VersionCode.h"

#include "services/JarInflater.h"
#include "services/StreamUtil.h"
#include "tests/support/Samples.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(VersionCode, IsThatOfTheBufferAtWork) {
    VersionCode version(3);
    EXPECT_EQ(version.OpenWrite().ToByteArray(), (Bytes{0, 0, 0, 3}));
    {
        VersionInputStream outer = version.OpenRead({0, 0, 0, 2, 9});
        EXPECT_EQ(StreamUtil::ReadByte(outer), 9);
        const VersionInputStream inner = version.OpenRead({0, 0, 0, 1});
        // With two streams open the inner one counts, so it is 1 here and not 2.
        EXPECT_EQ(version, 1);
        EXPECT_EQ(version.OpenWrite().ToByteArray(), (Bytes{0, 0, 0, 1}));
    }
    VersionInputStream disposed = version.OpenRead({0, 0, 0, 2});
    disposed.Dispose();
    EXPECT_EQ(version, 3);
}

TEST(VersionCode, RefusesDataOfANewerProgram) {
    VersionCode version(3);
    try {
        version.OpenRead({0, 0, 0, 4});
        FAIL();
    } catch (const Exception& e) {
        EXPECT_TRUE(e.Message().ends_with("データバージョン[4] > アプリバージョン[3]")) << e.Message();
    }
    // Three bytes are too few for a version. Neither failure may leave the version changed, hence
    // the check for 3 afterwards.
    EXPECT_THROW(version.OpenRead({0, 0, 0}), EOFException);
    EXPECT_EQ(version, 3);
}

TEST(VersionCode, ReadsEntriesOfArchives) {
    // The length 5 is given because the text starts with null bytes, at which a plain literal
    // would end.
    const JarInflater jar(samples::Archive({{"a.bin", std::string("\0\0\0\2!", 5)}}));
    VersionCode version(3);
    EXPECT_EQ(StreamUtil::ReadByte(*version.OpenRead(jar, "a.bin")), '!');
    EXPECT_FALSE(version.OpenRead(jar, "b.bin"));
}

} // namespace
} // namespace lumistra
