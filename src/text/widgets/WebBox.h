#pragma once
// A page of the web over the game. Any form may open one; no form of this game does, but the back key already serves it. The
// engine's editor shows no pages.

#include "base/Rect.h"
#include "core/Ref.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Graphics;
class SurfaceBase;

// Who shows the page.
enum class WebBoxFlags {
    None = 0, // the platform's browser, which decides itself where
    Old = 1,  // the plugin's own view, in the rectangle of the box
    Gree = 2, // a view of the engine (CreateView). It alone tells how the page loads, and passes on its messages
};
constexpr bool HasFlag(WebBoxFlags source, WebBoxFlags flag) {
    return (static_cast<int>(source) & static_cast<int>(flag)) == static_cast<int>(flag);
}

class WebBox : public Object {
public:
    enum class LoadingStates { None = 0, Loading = 1, Success = 2, Failure = 3 };
    using OnWebViewClosed = std::function<void()>;
    using OnTextDelegate = std::function<void(const std::string& text)>;

    // The engine's view. Whoever has one sets CreateView; without it boxes of that kind stay empty.
    class View {
    public:
        struct Handlers {
            OnTextDelegate onMessage, onError, onLoaded;
        };
        virtual ~View() = default;
        virtual void Init(Handlers handlers) = 0;
        virtual void LoadUrl(const std::string& url) = 0;
        virtual void SetMargins(int left, int top, int right, int bottom) = 0; // screen pixels
        virtual void SetVisibility(bool visible) = 0;
        virtual bool GetVisibility() const = 0;
        virtual bool CanGoBack() const = 0;
        virtual void GoBack() = 0;
    };
    inline static std::function<std::unique_ptr<View>()> CreateView;

    // The callback hears that the player closed the page, and the box is gone then.
    explicit WebBox(OnWebViewClosed callback, WebBoxFlags flag = WebBoxFlags::None);
    void AfterConstruction() override;
    static Ref<WebBox> Create(OnWebViewClosed callback, WebBoxFlags flag); // none where the platform shows no such pages

    static bool IsOld(WebBoxFlags flag) { return HasFlag(flag, WebBoxFlags::Old); }
    static bool IsGree(WebBoxFlags flag) { return HasFlag(flag, WebBoxFlags::Gree); }
    bool IsGree() const { return IsGree(flag_); }

    // In units of the surface; with a graphics context from its origin on.
    void SetViewRect(Ptr<SurfaceBase> surface, int x, int y, int width, int height) {
        SetViewRect(nullptr, surface, x, y, width, height);
    }
    void SetViewRect(Ptr<const Graphics> g, Ptr<SurfaceBase> surface, int x, int y, int width, int height);
    void LoadUrl(std::string_view url); // always https
    void SetVisible(bool visible);
    bool Visible() const;
    void SetJavaScriptEnabled(bool enabled);
    static void OpenAuthWebView(const std::string& url, WebBoxFlags flag);
    void Back(); // by a page, or closes the box
    void Dispose();
    bool IsDispose() const { return disposed_; }

    static void OnWebViewClose(); // from the platform
    // The last full-screen page of the engine's view goes back by one; false when there is none.
    static bool BackFullscreen();

    Rect DisplayRect; // screen pixels
    Ptr<SurfaceBase> DisplaySurface;
    std::string Url;
    bool Visibility = false;
    bool Fullscreen; // the back key belongs to this page; whoever opens the engine's view over the whole screen sets it
    bool InvisibleLoading = false, ShowProgress = false; // either hides the page until it is there
    LoadingStates LoadingState = LoadingStates::None;
    OnTextDelegate OnLoadSuccess, OnLoadFailure, OnMessage; // the address; the address or what went wrong; what the page says

private:
    View::Handlers Handlers();
    void UpdateMargins();
    void HearMessage(const std::string& text) const;
    void HearError(const std::string& text);
    void HearLoaded(const std::string& url);
    static std::vector<Weak<WebBox>>& WebList(); // the boxes with a page in the engine's view, in the order of loading

    inline static Weak<WebBox> closing_; // the box that hears of OnWebViewClose
    OnWebViewClosed callback_;
    const WebBoxFlags flag_;
    std::unique_ptr<View> view_;
    bool disposed_ = false;
};

} // namespace lumistra
