// The canvas as the screen, and as the way to the player's browser.

#include "app/AppEvent.h"
#include "engine/Screen.h"
#include "engine/UrlOpener.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/BrowserAddress.h"
#include "graphics/screen/Offscreen.h"
#include "native/AdMobView.h"
#include "services/Config.h"
#include "tests/input/PlayedGame.h"

namespace lumistra::test {

namespace {

// Adds nothing to the played game but a name for these tests. Several of them change static
// settings such as Config or the aspect ratio and put them back at their end, which later tests
// rely on.
class CanvasScreenTest : public PlayedGameTest {};

} // namespace

TEST_F(CanvasScreenTest, AFixedRatioChangesTheHeightAlone) {
    EXPECT_EQ(Canvas::GetHeight(), 480);
    Canvas::SetAspectRatio(1280, 720);
    EXPECT_EQ(Canvas::GetWidth(), 270);
    EXPECT_EQ(Canvas::GetHeight(), 151); // 270 * 56.25 / 100 = 151.9
    // Without arguments the fixed ratio is dropped and the height is that of the screen again.
    Canvas::SetAspectRatio();
    EXPECT_EQ(Canvas::GetHeight(), 480);
}

TEST_F(CanvasScreenTest, OnePictureOfTheScreenIsOpenAtATime) {
    EXPECT_FALSE(canvas.GetGraphicsInstance());
    const Ptr<Graphics> g = canvas.BeginPaint();
    g->PushClip(1, 2, 3, 4);
    // While a picture is open, this request gets nothing, but the plain one below gets the same
    // picture. The plain one also resets it: the clip of width 3 is gone and the full 270 is back.
    EXPECT_FALSE(canvas.BeginPaint(nullptr, -1));
    EXPECT_EQ(canvas.BeginPaint(), g);
    EXPECT_EQ(g->GetClip().Width, 270) << "begins anew";
    canvas.EndPaint();
    EXPECT_FALSE(canvas.GetGraphicsInstance());
    // Ending the picture closes it for the canvas, but it remains the current one of Graphics.
    EXPECT_EQ(Graphics::GetCurrent(), g);
}

TEST_F(CanvasScreenTest, ALayerHasAsManyCollectorsAsItsPicturesAskFor) {
    const auto offscreen = Offscreen::CreateOffscreen(
        nullptr, nullptr,
        [] {
            return Offscreen::Layout{32, 32};
        },
        0, 1);
    Graphics layer(offscreen, true);
    EXPECT_EQ(canvas.BeginPaint(&layer, 2), &layer);
    layer.FillRect(0, 0, 8, 8);
    canvas.EndPaint(&layer, 2);
    // Asking for number 2 makes the collectors 0, 1 and 2. The rectangle went to the last, as its
    // one mesh.
    EXPECT_EQ(layer.GetMeshManagers().size(), 3u);
    EXPECT_EQ(layer.GetMeshManager(2)->GetLayerMeshes().size(), 1u);
    // Altering adds to what the collector holds, while BeginPaint further down begins with an
    // empty one. That is why the mesh survives the first pair of calls and not the second.
    canvas.BeginAlterStaticRender(&layer, 2);
    canvas.EndAlterStaticRender(&layer, 2);
    EXPECT_EQ(layer.GetMeshManager(2)->GetLayerMeshes().size(), 1u) << "what was drawn before stays";
    canvas.BeginPaint(&layer, 2);
    canvas.EndPaint(&layer, 2);
    EXPECT_TRUE(layer.GetMeshManager(2)->GetLayerMeshes().empty());
    offscreen->Dispose();
}

TEST_F(CanvasScreenTest, KnowsHowFineTheDepthBufferIs) {
    EXPECT_EQ(Offscreen::DepthBits, 24);
    EXPECT_EQ(Graphics::DepthBits, 24);
    Config::LOWDEPTH_TEST = true;
    // The setting has no effect until the depth is probed, and the result is kept in a static. The
    // second probe is therefore needed to bring 24 back for later tests.
    Canvas::ProbeDepth();
    EXPECT_EQ(Offscreen::DepthBits, 16);
    Config::LOWDEPTH_TEST = false;
    Canvas::ProbeDepth();
    EXPECT_EQ(Offscreen::DepthBits, 24);
}

TEST_F(CanvasScreenTest, DebugBuildsWriteSizeAndFormsOverThePicture) {
    const auto isShaded = [&](int x, int y) {
        host->Frames();
        // The picture is filled with white before the debug text, so any other colour means that
        // something was written there.
        return host->PixelAt(x, y) != engine::Pixel{255, 255, 255, 255};
    };
    // A plain function pointer, so that the drawing can be exchanged below while onDraw stays as
    // it is.
    void (*draw)(Graphics&) = [](Graphics& g) { Canvas::GetInstance().DrawDebugInfo(g); };
    game.onDraw = [&](Graphics& g) {
        g.FillRect(0, 0, 270, 480, Graphics::WHITE);
        draw(g);
    };
    EXPECT_FALSE(isShaded(261, 148));
    Config::DEBUG = true;
    EXPECT_TRUE(isShaded(261, 148) && isShaded(261, 186)); // the size and the kind of controller
    // One pixel further right is still white, which pins the right edge of the text at 261. The
    // form list is checked in the same way at its left edge, 8.
    EXPECT_FALSE(isShaded(262, 148) || isShaded(261, 110));
    draw = Canvas::DrawDebugForm;
    EXPECT_TRUE(isShaded(8, 114)); // one form
    EXPECT_FALSE(isShaded(7, 114) || isShaded(8, 150));
    Config::DEBUG = false;
}

TEST_F(CanvasScreenTest, OpensPagesInTheLanguageOfThePlayer) {
    std::vector<std::string> opened;
    engine::UrlOpener::SetLauncher([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    std::string told;
    // Another kind of event empties the text, so the address has to come from the latest one.
    game.onEvent = [&](const AppEvent& event) { told = event.Type == AppEventType::Browser ? event.Args.at(0) : ""; };
    EXPECT_TRUE(Canvas::OpenBrowser("https://example.org/rules"));
    // The event carries the address as it was given. The language is added on the way to the
    // launcher, as the list at the end shows.
    EXPECT_EQ(told, "https://example.org/rules");
    EXPECT_EQ(Canvas::LastOpenBrowserFrame(), IApplication::TotalFrames());
    // Another scheme, no text, a leading dash and a blank are refused. The single entry in opened
    // proves that none of them, nor the review, reached the launcher.
    for (const char* unsafe : {"file:///etc/passwd", "", "-h", "https://example.org/a b"})
        EXPECT_FALSE(Canvas::OpenBrowser(unsafe));
    EXPECT_FALSE(Canvas::JumpReview());
    EXPECT_EQ(opened, (std::vector<std::string>{"https://example.org/rules?_lh=ja-JP"}));
    // The launcher refers to a local of this test and must not outlive it.
    engine::UrlOpener::SetLauncher(nullptr);
}

TEST_F(CanvasScreenTest, TheBannerIsMadeAnewForAnotherHeight) {
    EXPECT_FALSE(canvas.GetAdMobView());
    Config::ADMOB_ENABLE = true;
    // The result tells whether something changed: true for a new banner, and false below when it
    // already fits.
    EXPECT_TRUE(canvas.UpdateAdMobView());
    EXPECT_TRUE(canvas.GetAdMobView());
    EXPECT_FALSE(canvas.UpdateAdMobView());
    // The width stays the same, so the new height alone calls for another banner. Switching the
    // banner off counts as a change too.
    host->Resize(270, 500);
    host->Frames(2);
    EXPECT_TRUE(canvas.UpdateAdMobView());
    Config::ADMOB_ENABLE = false;
    EXPECT_TRUE(canvas.UpdateAdMobView());
    EXPECT_FALSE(canvas.GetAdMobView());
}

TEST(BrowserAddressTest, AddsTheLanguageAndLeadsStoreLinksToTheStoresPage) {
    const StoreLinks none{}, store{"store://app?id=", "https://store.example/app/", "&from=game25"};
    // The language is joined with ? or, if the address has one already, with &, and goes before
    // the last #. With store links, the id is cut out up to the next & and placed between the page
    // and the ending: org.example.game_2 loses its &x=1 and gets no language. An empty id is
    // treated as an ordinary address.
    const struct {
        const char *url, *address;
        const StoreLinks& links = {};
    } cases[] = {
        {"https://a.example/b", "https://a.example/b?_lh=en-US", none},
        {"https://a.example/b?c=d", "https://a.example/b?c=d&_lh=en-US", none},
        {"https://a.example/b#c#d", "https://a.example/b#c?_lh=en-US#d", none},
        {"store://app?id=org.example.game", "store://app?id=org.example.game&_lh=en-US", none},
        {"store://app?id=org.example.game_2&x=1", "https://store.example/app/org.example.game_2&from=game25", store},
        {"store://app?id=", "store://app?id=&_lh=en-US", store},
    };
    for (const auto& test : cases) EXPECT_EQ(GetBrowserAddress(test.url, "en-US", test.links), test.address);
}

TEST(BrowserAddressTest, FindsAnApplicationInTheOtherPhonesStore) {
    const auto appli = [](const char* language, const char* android, const char* iphone, const char* id) {
        return GameAppli{0, language, "", android, 0, 0, iphone, id, 0, 0};
    };
    const GameAppli list[] = {appli("en", "org.game", "", ""), appli("en", "org.Game", "", "1"), appli("ja", "", "org.game", "2"),
                              appli("ja", "org.other", "", "3")};
    // The first entry has the same Android name but no id for the other store, so it is passed
    // over. The second matches although it is written with a capital.
    EXPECT_EQ(FindAppli(list, "org.game", false)->IOSId, "1");
    // With true, the name is looked for among the iPhone names.
    EXPECT_EQ(FindAppli(list, "org.game", true)->IOSId, "2");
    EXPECT_EQ(FindAppli(list, "org.other", false)->IOSId, "3");
    // The beginning of a name is not enough.
    EXPECT_FALSE(FindAppli(list, "org.gam", true));
}

TEST(BrowserAddressTest, ConsolesHavePagesOfTheirOwn) {
    const ConsolePages pages{"https://store/maker", "https://console/maker", "https://maker/?gid=25", "store:game"};
    // The first address is replaced by the second whatever its capitals, and the rest is kept. A
    // review request leads to the last one when the gid is exactly 25, so 251 stays untouched.
    const std::pair<const char*, const char*> cases[] = {
        {"https://STORE/Maker?a=b", "https://console/maker?a=b"},
        {"https://maker/?gid=25&lh=ja&action=write-review", "store:game"},
        {"https://maker/?gid=251&action=write-review", "https://maker/?gid=251&action=write-review"},
    };
    for (const auto& [url, address] : cases) EXPECT_EQ(GetConsoleAddress(url, pages), address);
    EXPECT_EQ(GetConsoleAddress("https://a.example/", {}), "https://a.example/");
}

} // namespace lumistra::test
