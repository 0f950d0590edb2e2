#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "tests/app/TestApplication.h"

namespace lumistra::test {
namespace {

// Sprites that a form draws go on by themselves while they are seen, and start anew when they come back.
TEST_F(ApplicationTest, AnimationsGoOnWhileTheyAreDrawn) {
    Start();
    SebFile file;
    file.frameCount = 4;
    file.layers = {{{.FrameNo = 0, .TexId = Sprite::TEXID_FRECT, .W = 1, .H = 1}}};
    const auto seb = New<Seb>(std::move(file));
    std::vector<int> shown;
    bool isSeen = true;
    app.on["A.Draw"] = [&] {
        if (!isSeen) return true;
        seb->Draw(*Graphics::GetCurrent(), 0, 0);
        shown.push_back(seb->GetCurFrame());
        return true;
    };
    Seb::AutoAnimation = true;
    app.Push("A");
    host->Frames(6);
    isSeen = false;
    host->Frames(2);
    isSeen = true;
    host->Frames(2);
    Seb::AutoAnimation = false;
    Seb::ResetThisFrameRender();
    EXPECT_EQ(shown, (std::vector<int>{0, 1, 2, 3, 0, 1, 0, 1}));
}

} // namespace
} // namespace lumistra::test
