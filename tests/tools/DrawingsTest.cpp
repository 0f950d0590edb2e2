/*
 * Tests the language in which pictures are drawn, from single steps up to the game's own sheets.
 * Drawn writes a small palette and one source into a folder, has Drawings carry it out, and
 * returns the raster as letters, so that a case can be compared by eye. The later tests look at
 * the faults that wrong steps bring, and at the colours and sizes in the real content folder.
 */
#include "tools/art/Drawings.h"
#include "engine/Files.h"
#include "engine/PictureCodec.h"
#include "tests/tools/SourceFolder.h"

#include <gtest/gtest.h>

#include <set>

namespace lumistra::art {
namespace {

constexpr const char* PALETTE =
    "palette\n  wood abcd 100000 200000 300000 400000\n  sea uvw 000010 000020 000030\n  shadow ~ 50000000\n";

// The drawing as rows of letters.
std::string Drawn(const std::string& text, const std::string& name = "it") {
    const test::SourceFolder folder;
    folder.Add("palette.draw", PALETTE);
    folder.Add("it.draw", text);
    const Drawings drawings(folder.PathOf(""));
    const Raster& raster = drawings.Get(name, {}, packer::SourceLine("test", 0, {}));
    // Row 0 comes first and each row is closed by a slash; a dot is a pixel without colour.
    std::string rows;
    for (int y = 0; y < raster.Height(); ++y) {
        for (int x = 0; x < raster.Width(); ++x) rows += raster.Get(x, y);
        rows += '/';
    }
    return rows;
}

TEST(Drawings, StepsDraw) {
    // Steps work on what stands before them. In the case with recolor, the first rect gives
    // "bbb.", and "only b" lets the second one touch just the letters b, which gives "bvv." and
    // leaves the fourth pixel empty. Both changes of recolor apply at once: sea>wood turns v into
    // b, and b>u turns the old b into u, so the result is "ubb." and not "uuu.".
    const struct {
        const char *steps, *rows;
    } cases[] = {
        {"size 4 3\n rect 1 0 2 2 b\n dots u 0 2 3 2", ".bb./.bb./u..u/"},
        {"size 4 4\n left 0 0\n rect 0 0 4 1 b\n right 0 3\n rect 0 0 4 1 u", "bb../..bb/..uu/uu../"},
        {"size 8 3\n tile 0 1 4 4 b", "..bbbb../bbbbbbbb/..bbbb../"},
        {"size 4 4\n box 0 2 2 2 2 b", "ddcc/bbaa/bbaa/..../"},
        {"size 8 6\n roof 0 4 4 4 2 c u", "......../..dd..b./..ddddbb/.ccddbub/bbcccbuu/..bbbu../"},
        {"size 2 1\n put dot 0 0\n enlarge 2", "vvuu/vvuu/"},
        {"size 5 1\n put dot 0 0 \n put dot 3 0 mirror", "vu.uv/"},
        {"size 5 1\n repeat 2 3 0 put any 0 0 is=dot", "vu.vu/"},
        {"cells 3 1 2 1\n cell 1\n put dot 0 0\n put dot 2 0\n turn", "...vuv/"},
        {"size 4 1\n rect 0 0 3 1 b\n only b\n rect 1 0 3 1 v\n recolor sea>wood b>u", "ubb./"},
        {"size 5 3\n rect 1 1 3 1 c\n shade c\n outline", ".aaa./adcba/.aaa./"},
        {"size 3 1\n rect 0 0 1 1 b\n rect 0 0 2 1 ~\n outline v", "av./"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Drawn(std::string("pixels dot\n vu\ndraw any\n size 2 1\n put $is 0 0\ndraw it\n ") + each.steps), each.rows)
            << each.steps;
}

TEST(Drawings, MistakesTellTheirPlace) {
    for (const char* step : {"rect 0 0 1 1 z", "put nothing 0 0", "paint", "recolor wood>paper", "recolor a>sea", "shade aq",
                             "rect 0 0 1 $width b"}) {
        try {
            Drawn(std::string("draw it\n size 2 2\n ") + step);
            ADD_FAILURE() << step;
        } catch (const packer::SourceException& e) {
            EXPECT_NE(e.Message().find("it.draw:3: "), std::string::npos) << e.Message();
        }
    }
    try {
        Drawn("draw it\n size 2 2\n do tint color=paper\ndraw tint\n do bath color=$color\ndraw bath\n recolor wood>$color\n");
        ADD_FAILURE();
    } catch (const packer::SourceException& e) {
        const std::string& fault = e.Message();
        EXPECT_NE(fault.find("it.draw:7: \"wood>paper\" are no two colours (with words from "), fault.npos) << fault;
        EXPECT_NE(fault.find("it.draw:5, "), fault.npos) << fault;
        EXPECT_NE(fault.find("it.draw:3)"), fault.npos) << fault;
    }
    // A drawing that does or puts itself has to throw instead of running forever.
    for (const char* text : {"pixels it\n a?\n", "draw it\n cell 0\n", "draw it\n do it\n", "draw it\n size 1 1\n put it 0 0\n",
                             "draw it\n size 2000 1\n enlarge 3\n"})
        EXPECT_THROW(Drawn(text), packer::SourceException) << text;
}

// All sheets of the game, drawn or not.
TEST(Drawings, SheetsKeepToThePaletteAndTellTheirSize) {
    const std::string folder = LUMISTRA_SOURCE "/content/art";
    const Drawings drawings(folder);
    EXPECT_LE(drawings.Colors().Count(), 50); // with shadow and glow
    std::set<std::uint32_t> colors = {0};
    for (char letter = '!'; letter <= '~'; ++letter) colors.insert(drawings.Colors().Argb(letter));

    for (const std::string& file : engine::Files::List(folder)) {
        if (!file.ends_with(".txt")) continue;
        for (packer::SourceBlock& block : packer::ReadBlocks(file, packer::ReadSource(folder + "/" + file))) {
            if (!block.head.Accept("sheet")) continue;
            const std::string name = block.head.Text();
            // A sheet named as a .png is taken from the disk as it stands; another one is drawn
            // from its steps.
            const Bytes png = name.ends_with(".png") ? *engine::Files::Read(folder + "/" + name) : drawings.Png(name, block.head);
            const std::optional<engine::Picture> picture = engine::DecodePicture(png);
            ASSERT_TRUE(picture) << name;
            EXPECT_TRUE(block.lines[0].Accept("size")) << name;
            engine::Pixel last;
            for (const engine::Pixel& p : picture->pixels) {
                if (p == last) continue;
                last = p;
                const std::uint32_t argb = std::uint32_t{p.a} << 24 | std::uint32_t{p.r} << 16 | std::uint32_t{p.g} << 8 | p.b;
                // insert tells whether the colour is new, so a foreign colour is reported once,
                // for the first sheet that has it.
                if (colors.insert(argb).second) ADD_FAILURE() << name << " has the colour " << std::hex << argb;
            }
        }
    }
}

} // namespace
} // namespace lumistra::art
