/*
 * Checks how the application splits its start arguments, that events and stored ids fail without a
 * common control, and how it tells its size and shape. The screen tests share a fixture that has
 * already started the app, pushed a form and run a frame.
 */
#include "app/IApplication.h"

#include "app/CommonControl.h"
#include "base/ByteArrayInputStream.h"
#include "core/Errors.h"
#include "engine/Screen.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/StreamUtil.h"
#include "tests/app/TestApplication.h"

namespace lumistra::test {
namespace {

TEST(LaunchArgumentsTest, AreSplitAtBlanksAndQuotes) {
    // Empty quotes give an empty argument, while an empty text gives none. A quote left open
    // reaches to the end, an opening quote also ends the word before it, and the wide blank U+3000
    // separates like a plain one.
    const std::pair<const char*, Texts> cases[] = {
        {"a \"b c\"  d", {"a", "b c", "d"}},
        {"\"\"", {""}},
        {"\"x", {"x"}},
        {"a\u3000b", {"a", "b"}},
        {"a\"b\"", {"a", "b"}},
        {"", {}},
    };
    for (const auto& [text, arguments] : cases) EXPECT_EQ(IApplication::SplitArguments(text), arguments) << text;
}

TEST_F(ApplicationTest, EventsAndStoredNumbersNeedAControl) {
    Start();
    app.SetCommonControl(nullptr);
    EXPECT_THROW(CommonControl::DoEvent(CommonControl::EVT_RESUME, 0), NullReferenceException);
    ByteArrayInputStream stored(Bytes{0, 0, 0, 1});
    EXPECT_THROW(StreamUtil::ReadId(stored), NullReferenceException);
}

class ScreenTest : public ApplicationTest {
protected:
    ScreenTest() {
        Start();
        app.Push("A");
        host->Frames();
    }
};

TEST_F(ScreenTest, ChangesTheResolutionWithoutAHalfChangedPicture) {
    ASSERT_EQ(app.GetWidth(), 270);
    EXPECT_EQ(app.GetScaleRatio(false), 112.5f);
    app.SetResolutionScaleMax(50);
    // The 80 asked for next is cut to 50, so the width becomes 270 * 50 / 100 = 135, while
    // GetWidth2 stays at 270.
    app.SetResolutionScaleRatio(80); // no more than the most
    app.Journal();
    host->Frames(); // the engine draws in the new size
    EXPECT_EQ(app.Journal("OnDraw"), Texts());
    EXPECT_EQ(app.GetWidth(), 135);
    EXPECT_EQ(app.GetWidth2(), 270);
    EXPECT_EQ(app.GetHeight2(), 480);
    int frames = 0; // of two events each
    while (app.Journal("OnDraw").empty()) host->Frames(), ++frames;
    EXPECT_EQ(frames, 5);
    app.SetResolutionScaleMax(100);
    app.SetResolutionScaleRatio(100);
    host->Frames();
    EXPECT_EQ(app.GetWidth(), 270);
}

TEST_F(ScreenTest, KnowsItsShape) {
    EXPECT_EQ(app.GetOrientation(), 0);
    EXPECT_FALSE(app.IsSide());
    host->Resize(1280, 720);
    host->Frames(2);
    EXPECT_EQ(app.GetOrientation(), 3);
    EXPECT_TRUE(app.IsSide());
    EXPECT_NEAR(app.GetHalfResolutionScaleRatio(), 66.67f, 0.01f);
    // Kept across SetViewport: the next GetViewport fills the same array, so this pointer shows
    // the new 280.
    const auto viewport = app.GetViewport();
    app.SetViewport(240, 280);
    app.GetViewport();
    EXPECT_EQ((*viewport)[1], 280);   // one for all
    EXPECT_TRUE(app.IsTouchOffset()); // the window changed while its layout was new
}

} // namespace
} // namespace lumistra::test
