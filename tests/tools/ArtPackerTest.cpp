/*
 * Packs sheets described in small text files and reads the archives back with the program's own
 * readers. Read collects sets, sheets and animations from a source, Write puts the archives into
 * the folder, and Ids gives the header with the named numbers. Faults surface in Read as a
 * SourceException that carries file and line. The picture sizes are chosen so that each expected
 * cell, offset and pixel can be worked out by hand.
 */
#include "tools/packer/ArtPacker.h"
#include "engine/Files.h"
#include "engine/PictureCodec.h"
#include "graphics/sprite/SebFile.h"
#include "services/JarInflater.h"
#include "tests/tools/SourceFolder.h"
#include "tools/packer/Source.h"

#include <gtest/gtest.h>

#include <map>

namespace lumistra::packer {
namespace {

// The sheet of 24 x 12 has four cells of 12 x 6. The first animation names no cells and gets all
// four. The second has five frames: cells 0 and 1, cell 3 mirrored, cell 0 upside down, and an
// empty one.
constexpr const char* STARS = R"(
set stars as RESCOM
sheet star.png
  size 24 12
  image 13 STAR          # a comment
  image 14 STAR_AGAIN
  cells 12 6
  anchor 4 6
  seb 24 STAR
  seb 25 0-1 3m 0v -
)";

std::string FailureOf(const test::SourceFolder& folder, const char* text) {
    try {
        ArtPacker().Read(folder.Add("wrong.txt", text));
    } catch (const SourceException& e) {
        // The message begins with the path of the temporary folder, which is cut off so that the
        // cases can begin with the file name.
        return e.Message().substr(folder.PathOf("").size());
    }
    // An empty result means that the source was read without a fault.
    return "";
}

TEST(ArtPacker, PacksSetsThatTheProgramReads) {
    const test::SourceFolder folder;
    folder.AddSheet("star.png", 24, 12);
    ArtPacker packer;
    packer.Read(folder.Add("stars.txt", STARS));
    packer.Write(folder.Packed());

    const JarInflater packed = JarInflater::OpenLibrary("stars.dat");
    using Lines = std::vector<std::string>;
    // Two numbers may name the same picture, which is then packed under one file name.
    EXPECT_EQ(util::LoadStringArray(packed, "img.inf"), (Lines{"13\tstar.png,pt", "14\tstar.png,pt"}));
    EXPECT_EQ(util::LoadStringArray(packed, "seb.inf"), (Lines{"24\t24.seb", "25\t25.seb"}));
    EXPECT_EQ(packed.GetData("star.png"), engine::Files::Read(folder.PathOf("star.png")));

    const SebFile all = SebFile::Read(*packed.GetInputStream("24.seb"));
    EXPECT_EQ(all.frameCount, 4);
    // Cell 3 lies in the second column and row, hence 12,6. The offset is the anchor 4,6 with its
    // sign turned, and the number is that of the last image line.
    EXPECT_EQ(all.layers[0][3], (Sprite{.FrameNo = 3, .TexId = 14, .U = 12, .V = 6, .W = 12, .H = 6, .X = -4, .Y = -6}));
    const SebFile chosen = SebFile::Read(*packed.GetInputStream("25.seb"));
    EXPECT_EQ(chosen.frameCount, 5);
    // Seen from the other side, the anchor 4 in a cell 12 wide lies at 12 - 4 = 8.
    EXPECT_EQ(chosen.layers[0][2].X, -8); // the anchor is mirrored with its cell
    EXPECT_TRUE(chosen.layers[0][2].ReverseU);
    // Turned upside down, the anchor 6 in a cell 6 high lies at 6 - 6 = 0.
    EXPECT_EQ(chosen.layers[0][3].Y, 0);
    EXPECT_EQ(chosen.layers[0][4].TexId, Sprite::TEXID_NONE);

    EXPECT_NE(packer.Ids().Header().find("int RESCOM_IMG_STAR_AGAIN = 14;"), std::string::npos);
    EXPECT_NE(packer.Ids().Header().find("int RESCOM_SEB_STAR = 24;"), std::string::npos);
}

TEST(ArtPacker, FoldedCellsKeepTheirNumbersAndPixels) {
    const test::SourceFolder folder;
    folder.AddSheet("walk.png", 20, 6); // each pixel tells its place
    ArtPacker packer;
    packer.Read(
        folder.Add("people.txt", "set people\nsheet walk.png\n size 20 6\n fold 4 3 3\n image 0\n cells 4 3\n seb 0 0-9\n"));
    packer.Write(folder.Packed());
    const JarInflater jar = JarInflater::OpenLibrary("people.dat");
    const engine::Picture sheet = *engine::DecodePicture(*jar.GetData("walk.png"));
    EXPECT_EQ(sheet.width, 12);
    EXPECT_EQ(sheet.height, 12);
    const SebFile walk = SebFile::Read(*jar.GetInputStream("0.seb"));
    for (int cell = 0; cell < 10; ++cell) {
        const Sprite& frame = walk.layers[0][cell];
        // The pixel rows are stored from the bottom up, while V counts from the top.
        const engine::Pixel corner = sheet.pixels[(sheet.height - 1 - frame.V) * sheet.width + frame.U];
        // Red holds the column of the source and green its row from the bottom. Cell 7 began at 7
        // % 5 * 4 = 8 and 5 - 7 / 5 * 3 = 2, wherever the folding has put it.
        EXPECT_EQ(corner,
                  (engine::Pixel{static_cast<std::uint8_t>(cell % 5 * 4), static_cast<std::uint8_t>(5 - cell / 5 * 3), 0, 255}))
            << cell;
    }
}

TEST(ArtPacker, SeveralSetsShareSheetsAndOneArchiveHoldsSeveralSets) {
    const test::SourceFolder folder;
    folder.AddSheet("tree.png", 20, 20);
    ArtPacker packer;
    // One set line may name several targets, and each gets the whole content. A name with a slash
    // becomes a part of a shared archive, with the second half in its file names. Scale 2 makes
    // the 20 x 20 picture count as 10 x 10, for the cells as well.
    packer.Read(folder.Add("trees.txt", "set town0 town1 commonSp/build vuvevuvu\nsheet tree.png\n scale 2\n image 3\n seb 4\n"));
    packer.Write(folder.Packed());
    for (const auto& [name, entry] : std::map<std::string, std::string>{{"town0.dat", "3\ttree.png,pt,10x10"},
                                                                        {"town1.dat", "3\ttree.png,pt,10x10"},
                                                                        {"vuvevuvu", "3\ttree.png,pt,10x10,bin"}}) {
        const JarInflater jar = JarInflater::OpenLibrary(name);
        EXPECT_EQ(util::LoadStringArray(jar, "img.inf"), std::vector<std::string>{entry});
        EXPECT_EQ(SebFile::Read(*jar.GetInputStream("4.seb")).layers[0][0].W, 10);
    }
    EXPECT_EQ(util::LoadStringArray(JarInflater::OpenLibrary("commonSp.dat"), "seb_build.inf"),
              std::vector<std::string>{"4\tbuild4.seb"});
}

TEST(ArtPacker, PutsAnimationsTogetherFromPieces) {
    const test::SourceFolder folder;
    folder.AddSheet("panel.png", 16, 16);
    ArtPacker packer;
    // Each frame stacks its pieces into layers from 0 upwards. In the second frame none occupies
    // layer 0, which pushes the fill into layer 1.
    packer.Read(folder.Add("panel.txt", R"(
set ui
sheet panel.png
  image 0
seb 1
  image 0
  frame
  part 8 0 8 16 at -8 -9 mirror
  frame
  none
  fill 20 10 at 1 2 color 80ffffff
)"));
    packer.Write(folder.Packed());
    const SebFile panel = SebFile::Read(*JarInflater::OpenLibrary("ui.dat").GetInputStream("1.seb"));
    ASSERT_EQ(panel.layers.size(), 2u);
    EXPECT_EQ(panel.layers[0][0].U, 8);
    EXPECT_TRUE(panel.layers[0][0].ReverseU);
    EXPECT_EQ(panel.layers[0][1].TexId, Sprite::TEXID_NONE);
    // The first frame has only one piece, so layer 1 is filled up with an empty sprite to keep the
    // layers equally long.
    EXPECT_EQ(panel.layers[1][0].TexId, Sprite::TEXID_NONE);
    EXPECT_EQ(panel.layers[1][1].TexId, Sprite::TEXID_FRECT);
    // The colour begins with its alpha, 80, and anything short of ff calls for translucent
    // blending. The cast is needed because the value exceeds a signed int.
    EXPECT_EQ(panel.layers[1][1].Color, static_cast<int>(0x80FFFFFF));
    EXPECT_EQ(panel.layers[1][1].Blend, Sprite::BLEND_TRANSLUCENT);
}

TEST(ArtPacker, TellsFileAndLineOfWhatIsWrong) {
    const test::SourceFolder folder;
    folder.AddSheet("star.png", 24, 12);
    const std::pair<const char*, const char*> cases[] = {
        {"  image 1\n", "wrong.txt:1: an indented line belongs to no block"},
        {"sheet star.png\n", "wrong.txt:1: a set line is missing above"},
        {"set a\nsheet star.png\n size 24 24\n", "wrong.txt:3: the picture has 24 x 12"},
        {"set a\nsheet star.png\n fold 12 6 1\n cells 12 6\n size 24 12\n",
         "wrong.txt:5: \"size\" is none of image, cells, anchor and seb; size, scale and fold come first"},
        {"set a\nsheet star.png\n image 1\n\n image 1\n", "wrong.txt:5: number 1 of img.inf is taken"},
        {"set a\nsheet star.png\n image 1\n cells 12 12\n seb 1 2\n", "wrong.txt:5: cells 2 are not among the 2 of the sheet"},
        {"set a\nsheet star.png\n image one\n", "wrong.txt:3: \"one\" is no number"},
        {"set a\nsheet star.png\n image 1 2\n", "wrong.txt:3: \"2\" is too much"},
        {"set common\nsheet star.png\n image 1\n seb 1 0m\n", "wrong.txt:4: the game draws this one as it lies: draw both sides"},
        {"set mapchipShopNight\nsheet star.png\n image 1\n", "wrong.txt:3: there is no such picture by day"},
        {"set mapchipShop\nsheet star.png\n image 1\nset mapchipShopNight\nsheet star.png\n scale 2\n image 1\n",
         "wrong.txt:7: by day the picture has another size"},
        {"set a\nseb 1\n frame\n part 0 0 1 1 at 0 0\n", "wrong.txt:4: an image line is missing above"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(FailureOf(folder, text), fault) << text;
    // Only the beginning is compared here, since the rest of the message is left open.
    EXPECT_NE(FailureOf(folder, "set a\nsheet moon.png\n").find("wrong.txt:2: there is no "), std::string::npos);
}

} // namespace
} // namespace lumistra::packer
