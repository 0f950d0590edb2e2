// A text is drawn, photographed, painted and found again as a picture. With PICTURES=folder it is saved there.

#include "app/GraphicsFont.h"
#include "engine/Files.h"
#include "graphics/image/Image.h"
#include "services/EngineUtil.h"
#include "tests/input/PlayedGame.h"

#include <cstdlib>

namespace lumistra::test {
namespace {

class GraphicsFontTest : public PlayedGameTest {
protected:
    GraphicsFontTest() : PlayedGameTest(true) {
        // The ratio is set on the game and on the first surface of the canvas alike, before any
        // frame runs.
        game.SetScaleRatio(200);
        canvas.GetSurfaceManager()->GetSurfaceList().front()->SetScaleRatio(200);
    }
};

TEST_F(GraphicsFontTest, ATextBecomesAPictureInItsOwnColours) {
    // Components are divided by 255, spaces around them are ignored and a missing alpha means
    // opaque. An empty text gives transparent black instead of an error.
    EXPECT_EQ(GraphicsFont::GetColor("255, 0,0"), (ColorF{1, 0, 0, 1}));
    EXPECT_EQ(GraphicsFont::GetColor(""), (ColorF{0, 0, 0, 0}));

    const auto page =
        New<GraphicsFont::Data>("title.png", "OPEN!", 24, 1, "255,240,80|255,120,0", "0", "0,0,0,128", "60,20,0|255,255,255");
    GraphicsFont::Create(page);
    // The picture is finished during the frames after Create, so the task list must be empty
    // before image_ is read.
    host->Frames(10);
    EXPECT_TRUE(GraphicsFont::Tasks().empty());
    ASSERT_TRUE(page->image_);
    if (const char* folder = std::getenv("PICTURES"))
        engine::Files::Write(std::string(folder) + "/page.png", EngineUtil::EncodeToPNG(*page->image_->GetNativeTexture()));
    // Search takes the name without its extension and also compares the hash of the page.
    EXPECT_EQ(GraphicsFont::Search("title", page->GetHashCode()), page);
    EXPECT_FALSE(GraphicsFont::Search("title", 1)) << "a page of other colours does not count";
    const std::string file = engine::Files::DataFolder() + "/Assets/Resources/Data/" + GraphicsFont::GetFolder() + "/title";
    EXPECT_TRUE(engine::Files::Exists(file + ".png.bytes"));
    // Only the number of digits is compared: a hash of 12345 would ask for five characters.
    EXPECT_EQ(engine::Files::Read(file + "_hash.txt")->Length(), static_cast<int>(std::to_string(page->GetHashCode()).size()));
}

} // namespace
} // namespace lumistra::test
