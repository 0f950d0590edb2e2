/*
 * Packs a small set of sprites in memory, starts a test application on it and judges the drawing
 * by the colour of single pixels in the window. The archive goes into the host's folder while the
 * fixture is built, because the application must find it when it starts. Tests that need a running
 * application get it from the derived fixture, whose helper installs a draw handler, runs frames
 * and reads one pixel. The edition in Config::APPLI_TYPE is shared by the whole program, so the
 * fixture puts it back at the end.
 */
#include "app/Vuvevuvu.h"

#include "app/AppEvent.h"
#include "engine/PictureCodec.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "tests/app/TestApplication.h"
#include "tests/support/Samples.h"

namespace lumistra::test {
namespace {

using R::Library::Vuvevuvu;

constexpr int SIZE = 270; // of a square at the top of the window

// A set in which every animation is a square of 20 pixels, white in frame 0 and red in the others, but one a white picture.
Bytes Archive() {
    // Two colours are enough to tell frame 0 from a later one: a test that reads red knows that
    // some other frame was drawn.
    SebFile file;
    file.frameCount = 36;
    file.layers = {{}};
    for (int frame = 0; frame < file.frameCount; ++frame) {
        const int color = frame == 0 ? Graphics::WHITE : Graphics::RED;
        file.layers[0].push_back({.FrameNo = frame, .TexId = Sprite::TEXID_FRECT, .W = 20, .H = 20, .Color = color});
    }
    std::string list;
    // The list runs up to and including REVIEW, so each number from 0 to there has a file; SPLASH
    // gets the logo.
    for (int i = 0; i <= Vuvevuvu::REVIEW; ++i)
        list += std::to_string(i) + (i == Vuvevuvu::SPLASH ? "\tlogo.seb\n" : "\ta.seb\n");
    SebFile logo;
    logo.frameCount = 1;
    // The 25 has to agree with the line in img.inf, which leads to ripple.png.
    logo.layers = {{{.FrameNo = 0, .TexId = 25, .W = 80, .H = 80}}};
    Array<engine::Pixel> white(80 * 80);
    std::ranges::fill(white, engine::Pixel{255, 255, 255, 255});
    return samples::Archive({{"seb.inf", list},
                             {"a.seb", std::string(AsText(file.Write()))},
                             {"logo.seb", std::string(AsText(logo.Write()))},
                             {"img.inf", "25\tripple.png"},
                             {"ripple.png", std::string(AsText(engine::EncodePng({80, 80, white, true})))}});
}

class ResourcesTest : public ApplicationTest {
protected:
    ResourcesTest() { host->folder.AddResource("vuvevuvu", Archive()); }
    ~ResourcesTest() override {
        // The host goes while the edition is still the one the test chose; the edition is reset
        // after that.
        host = nullptr; // ends as it began
        Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
    }
};

TEST_F(ResourcesTest, AGamesOwnSetsAreLoadedWithIt) {
    Ref<ResourceManager> set;
    app.AddResourceFolder("Vuvevuvu", [&](const Ref<ResourceManager>& resource) { set = resource; });
    Start();
    // Stops here if the callback never ran, since the next line dereferences the set.
    ASSERT_TRUE(set);
    EXPECT_GT(set->seb.Length(), Vuvevuvu::REVIEW);
}

TEST_F(ResourcesTest, ADesktopStoresEditionBeginsWithItsLogo) {
    // The edition is set from within the start, before the logo is due.
    app.on["OnConfigure"] = [] {
        Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
        return true;
    };
    Start();
    app.Push("A");
    // Empties the journal, so that the later checks see just what is written from here on.
    app.Journal();
    const auto brightness = [this](int time) {
        host->clock.Advance(time);
        host->Frames();
        return host->PixelAt(SIZE / 2, 240).r;
    };
    EXPECT_EQ(brightness(0), 41) << "only the ground";
    // Half way the white picture is mixed with the ground: (41 + 255) / 2 = 148, give or take 12.
    EXPECT_NEAR(brightness(533), (41 + 255) / 2, 12);
    EXPECT_EQ(brightness(900), 255);
    // While the logo is up the form gets no call at all, not even Init.
    EXPECT_EQ(app.Journal(), Texts());
    // Called for the time it lets pass; the next line reads the pixel.
    brightness(1600);
    EXPECT_EQ(brightness(0), 255) << "the ground around the game";
    EXPECT_EQ(app.Journal("A."), Texts({"A.Init", "A.Update", "A.Draw"}));
}

class VuvevuvuTest : public ResourcesTest {
protected:
    VuvevuvuTest() { Start(); }

    // What a form with this picture shows in the middle of that square and at a distance from it.
    engine::Pixel Show(const std::function<void(Graphics&)>& draw, int distance = 0) {
        // The handler keeps its own copy of draw, because frames that run after Show has returned
        // still call it.
        app.on["A.Draw"] = [draw] {
            draw(*Graphics::GetCurrent());
            return true;
        };
        // The form is pushed once per test; later calls just exchange what it draws.
        if (app.forms.GetTopForm() == nullptr) app.Push("A");
        host->Frames(2);
        return host->PixelAt(SIZE / 2 + distance, SIZE / 2);
    }
};

constexpr engine::Pixel WHITE{255, 255, 255, 255}, RED{255, 0, 0, 255};
constexpr float MIDDLE = SIZE / 2;

TEST_F(VuvevuvuTest, TheSignTurnsWithTheClock) {
    const auto draw = [](Graphics& g) { Vuvevuvu::DrawConnectingAnim(g, SIZE / 2, SIZE / 2, false); };
    EXPECT_EQ(Show(draw, 10).r, 255);
    // Advance adds to the time that has already passed, so the order of these checks matters.
    host->clock.Advance(550); // further than half round
    EXPECT_EQ(Show(draw, 10).r, 0);
    host->clock.Advance(10001); // it begins again
    EXPECT_EQ(Show(draw, 10).r, 255);
}

TEST_F(VuvevuvuTest, ButtonsFollowTheController) {
    // Makes a drawing function for one button, to be handed to Show.
    const auto draw = [](int button, bool force) {
        return [=](Graphics& g) { Vuvevuvu::DrawButtons(g, SIZE / 2, SIZE / 2, button, 0, true, force); };
    };
    EXPECT_EQ(Show(draw(0, false)), WHITE);
    EXPECT_EQ(Show(draw(1, false)), RED);
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM; // without a controller
    // Button 1 is asked for because it is red when drawn: white can then be nothing but the
    // ground.
    EXPECT_EQ(Show(draw(1, false)), WHITE) << "the ground of that edition";
    EXPECT_EQ(Show(draw(7, false)), RED);
    EXPECT_EQ(Show(draw(1, true)), RED);
}

TEST_F(VuvevuvuTest, ARippleGrowsAndFades) {
    const auto draw = [](int frame, int maxFrame) {
        return [=](Graphics& g) { Vuvevuvu::DrawTouchEffect(g, MIDDLE, MIDDLE, frame, maxFrame); };
    };
    EXPECT_EQ(Show(draw(0, 0)), WHITE);
    // The picture is 80 pixels wide and reaches 40 from its middle, so at 50 there is nothing yet.
    EXPECT_EQ(Show(draw(0, 10), 50).r, 0);
    // At frame 5 of 10 it has grown beyond 50 pixels and has half its strength: 255 / 2 is about
    // 127.
    EXPECT_NEAR(Show(draw(5, 10), 50).r, 127, 2);
    // A length of 0 is allowed: frame 0 shows the full picture, frame 1 is already past the end.
    EXPECT_EQ(Show(draw(1, 0)).r, 0);
}

TEST_F(VuvevuvuTest, TheNewestBadgeHasSixteenFrames) {
    // Frame 16 is white like frame 0, so the count has wrapped after 0 to 15.
    EXPECT_EQ(Show([](Graphics& g) { Vuvevuvu::DrawNewText(g, MIDDLE, MIDDLE, 16, 1); }), WHITE);
    EXPECT_EQ(Show([](Graphics& g) { Vuvevuvu::DrawNewText(g, MIDDLE, MIDDLE, 17, 2); }, 30), RED);
}

TEST_F(VuvevuvuTest, PageButtonsOpenTheirPage) {
    constexpr int X = 30, Y = 40;
    const auto drawPrivacy = [](Graphics& g) { Vuvevuvu::DrawPrivacyPolicy(g, X, Y, Graphics::ANCHOR_LEFT_TOP); };
    const auto drawCurrency = [](Graphics& g) { Vuvevuvu::DrawCurrencyPolicy(g, X, Y, 0, Graphics::ANCHOR_LEFT_TOP); };
    const auto opened = [&](const std::function<void(Graphics&)>& draw) {
        Show(draw);
        app.Journal();
        // The button covers 30 to 50 across and 40 to 60 down; the tap at (55, 65) is 5 pixels
        // outside in both directions.
        host->Tap(X + 25, Y + 25); // beside it is near enough
        // The number of browser events the form got: 1 if the page was opened, 0 if not.
        return app.Journal("A.Event" + std::to_string(static_cast<int>(AppEventType::Browser))).size();
    };
    Show(drawPrivacy);
    host->Frames(10); // the program's first ones take no touch
    EXPECT_EQ(opened(drawPrivacy), 1u);
    EXPECT_EQ(opened(drawCurrency), 0u) << "only where a law asks for it";
    Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
    EXPECT_EQ(opened(drawCurrency), 1u);
}

} // namespace
} // namespace lumistra::test
