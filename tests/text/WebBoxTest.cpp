/*
 * Shows web pages in a box, either through the platform's browser or through a view of the engine,
 * both replaced here by recorders. WebBox::CreateView builds a TestView, whose handlers the test
 * calls as the engine would, while the launcher notes each address given to the browser. Both
 * hooks are static and hold the fixture, so they last exactly as long as it does.
 */
#include "text/widgets/WebBox.h"

#include "engine/NativeClass.h"
#include "engine/UrlOpener.h"
#include "native/WebBoxPlugin.h"
#include "services/Config.h"
#include "tests/input/PlayedGame.h"

namespace lumistra::test {
namespace {

using Texts = std::vector<std::string>;

// The engine's view, played by the test.
struct TestView : WebBox::View {
    explicit TestView(Texts& calls) : calls(calls) {}
    // The record belongs to the fixture and outlives the view, so the closing can still be read
    // from it.
    ~TestView() override { calls.push_back("closed"); }
    void Init(Handlers given) override { handlers = std::move(given); }
    void LoadUrl(const std::string& url) override { calls.push_back(url); }
    void SetMargins(int left, int top, int right, int bottom) override { margins = {left, top, right, bottom}; }
    void SetVisibility(bool visible) override { isVisible = visible; }
    bool GetVisibility() const override { return isVisible; }
    bool CanGoBack() const override { return pages > 1; }
    void GoBack() override { --pages; }

    Texts& calls;
    Handlers handlers;
    std::array<int, 4> margins{};
    bool isVisible = false;
    // Two pages allow one step back before the box has to close.
    int pages = 2;
};

class WebBoxTest : public PlayedGameTest {
protected:
    WebBoxTest() {
        engine::UrlOpener::SetLauncher([this](const std::string& address) {
            opened.push_back(address);
            return true;
        });
        WebBox::CreateView = [this] {
            auto made = std::make_unique<TestView>(calls);
            // The box takes ownership of the view; the test keeps only a way to reach it.
            view = made.get();
            return made;
        };
    }
    ~WebBoxTest() override {
        // The hooks capture this fixture, and a box made after its end would write into freed
        // memory.
        engine::UrlOpener::SetLauncher(nullptr);
        WebBox::CreateView = nullptr;
    }

    Texts opened, calls;
    Ptr<TestView> view;
};

TEST_F(WebBoxTest, ThePlatformsBrowserShowsThePage) {
    for (const WebBoxFlags flag : {WebBoxFlags::None, WebBoxFlags::Old}) {
        opened.clear();
        int closed = 0;
        const Ref<WebBox> box = WebBox::Create([&] { ++closed; }, flag);
        EXPECT_EQ(box->Visible(), flag == WebBoxFlags::None);
        box->LoadUrl("http://example.org/?next=http://example.com");
        // Every http in the address becomes https, the one inside the query too.
        EXPECT_EQ(opened, Texts({"https://example.org/?next=https://example.com"}));
        EXPECT_EQ(box->LoadingState, WebBox::LoadingStates::Success);
        // The close is reported twice, but the box is disposed by the first, and its callback runs
        // once.
        for (int i = 0; i < 2; ++i) WebBox::OnWebViewClose();
        EXPECT_EQ(closed, 1);
        EXPECT_TRUE(box->IsDispose());
    }
}

TEST_F(WebBoxTest, TheEnginesViewTellsHowThePageLoads) {
    const Ptr<SurfaceBase> surface = canvas.GetSurfaceManager()->GetSurfaceList().front();
    surface->SetScaleRatio(150);
    const Ref<WebBox> box = New<WebBox>(nullptr, WebBoxFlags::Gree);
    // All three callbacks write into the list that also holds the loaded addresses, so one
    // comparison covers what came and in which order.
    box->OnLoadSuccess = box->OnLoadFailure = box->OnMessage = [this](const std::string& text) { calls.push_back(text); };
    box->InvisibleLoading = true;
    box->SetViewRect(surface, 10, 20, 100, 50);
    // Margins are counted in pixels from the edges of a screen of 270 x 480. At 150 percent the
    // left edge is 10 * 1.5 = 15 and the right one (10 + 100) * 1.5 = 165, which leaves 270 - 165.
    EXPECT_EQ(view->margins, (std::array{15, 30, 270 - 165, 480 - 105}));

    box->LoadUrl("https://example.org");
    EXPECT_FALSE(box->Visible());
    view->handlers.onMessage("jump");
    // A message beginning with JUMP@ does not reach OnMessage. Its address opens in the browser
    // with the language added, while a plain jump is passed on as it is.
    view->handlers.onMessage("JUMP@https://example.com");
    view->handlers.onLoaded("https://example.org/");
    // InvisibleLoading hides the box until the page has loaded.
    EXPECT_TRUE(box->Visible());
    // Once a page has loaded, a late error is dropped and appears nowhere in the record.
    view->handlers.onError("too late");
    EXPECT_EQ(calls, Texts({"https://example.org", "jump", "https://example.org/"}));
    EXPECT_EQ(opened, Texts({"https://example.com?_lh=ja-JP"}));
}

TEST_F(WebBoxTest, TheBackKeyBelongsToAFullScreenPageFirst) {
    int backs = 0;
    game.onBack = [&] { return ++backs > 0; };
    const Ref<WebBox> box = New<WebBox>(nullptr, WebBoxFlags::Gree);
    box->LoadUrl("https://example.org");
    game.forms.ProcessBackKey();
    EXPECT_EQ(backs, 1) << "it lies in a part of the screen";
    box->Fullscreen = true;
    // The full-screen page takes the key before the game: first it goes back from page 2 to 1,
    // then, with nothing to go back to, the key closes the box. Only after that does the game
    // count its second one.
    game.forms.ProcessBackKey();
    EXPECT_EQ(view->pages, 1);
    EXPECT_FALSE(box->IsDispose());
    game.forms.ProcessBackKey();
    EXPECT_TRUE(box->IsDispose());
    EXPECT_EQ(calls.back(), "closed");
    game.forms.ProcessBackKey();
    EXPECT_EQ(backs, 2);
}

TEST_F(WebBoxTest, ThereIsNoPageInTheEditor) {
    Config::HOST_EDITOR = true;
    EXPECT_FALSE(WebBoxPlugin::Create());
    EXPECT_FALSE(WebBoxPluginOld::Create());
    const Ref<WebBox> box = New<WebBox>(nullptr);
    box->LoadUrl("https://example.org");
    // The box counts as visible although there is no view and no browser is started, so a caller
    // need not treat the editor apart.
    EXPECT_TRUE(box->Visible());
    box->Dispose();
    Config::HOST_EDITOR = false;
    EXPECT_EQ(opened, Texts());
}

} // namespace
} // namespace lumistra::test
