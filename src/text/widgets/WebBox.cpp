/*
 * Shows web pages through one of three helpers, chosen by the flag given at construction: the
 * platform's browser, the plugin's own view, or a view made by CreateView. A box is placed by
 * SetViewRect, filled by LoadUrl and ended by Dispose. Only the third kind reports back, through
 * Handlers, which drive LoadingState and the visibility. In the editor a box merely keeps its
 * state. The static lists hold weak references, so they keep no box alive.
 */
#include "text/widgets/WebBox.h"

#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "core/Lasting.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/WebBoxPlugin.h"
#include "services/Config.h"

#include <algorithm>
#include <utility>

namespace lumistra {

std::vector<Weak<WebBox>>& WebBox::WebList() {
    return Only<std::vector<Weak<WebBox>>>();
}

WebBox::WebBox(OnWebViewClosed callback, WebBoxFlags flag)
    : Fullscreen(flag == WebBoxFlags::None), callback_(std::move(callback)), flag_(flag) {
    const Ptr<SurfaceBase> first = SurfaceManagerBase::FirstSurface();
    if (first) DisplayRect = {first->GetX(), first->GetY(), first->GetWidth(), first->GetHeight()};
    if (Config::HOST_EDITOR) return;
    // IsGree is asked before IsOld here and in the other methods, so a flag with both bits counts
    // as Gree.
    if (!IsGree()) {
        IsOld(flag) ? WebBoxPluginOld::Create() : WebBoxPlugin::Create();
    } else {
        if (CreateView) view_ = CreateView();
        if (first) SetViewRect(first, 0, 0, first->GetGameWidth(), first->GetGameHeight());
    }
}

void WebBox::AfterConstruction() {
    // A newer box takes the place of the earlier one, which then no longer hears of the platform's
    // close.
    if (!Config::HOST_EDITOR && !IsGree()) closing_ = ThisRef(this);
}

Ref<WebBox> WebBox::Create(OnWebViewClosed callback, WebBoxFlags flag) {
    // The plugin is tried before a box exists, so a failure gives no box instead of a dead one.
    const bool isPossible =
        Config::HOST_EDITOR || IsGree(flag) || (IsOld(flag) ? WebBoxPluginOld::Create() : WebBoxPlugin::Create());
    return isPossible ? New<WebBox>(std::move(callback), flag) : nullptr;
}

void WebBox::SetViewRect(Ptr<const Graphics> g, Ptr<SurfaceBase> surface, int x, int y, int width, int height) {
    constexpr float AGAINST_ROUNDING = 0.01f;
    // The origin is in surface units and is added before scaling, the surface's position is in
    // pixels and is added after. With x 10, origin 4, a ratio of 150 and the surface at 20, x
    // becomes 14 * 1.5 + 20 = 41. The tiny addend lifts products that float leaves just under a
    // whole number.
    if (g) {
        x += g->GetOriginX();
        y += g->GetOriginY();
    }
    if (surface) {
        const float scale = surface->GetScaleRatio() / 100;
        for (int* length : {&x, &y, &width, &height}) *length = ToInt(static_cast<float>(*length) * scale + AGAINST_ROUNDING);
        x += surface->GetX();
        y += surface->GetY();
    }
    DisplaySurface = surface;
    DisplayRect = {x, y, width, height};
    if (Config::HOST_EDITOR) return;
    if (IsGree()) return UpdateMargins();
    IsOld(flag_) ? WebBoxPluginOld::SetViewRect(x, y, width, height) : WebBoxPlugin::SetViewRect(x, y, width, height);
}

void WebBox::UpdateMargins() {
    if (!view_) return;
    const Rect& rect = DisplayRect;
    // The view wants distances from the screen's edges: on a screen 1280 wide, X 100 and a width
    // of 800 leave 380 at the right.
    view_->SetMargins(rect.X, rect.Y, engine::Screen::Width() - rect.X - rect.Width,
                      engine::Screen::Height() - rect.Y - rect.Height);
}

void WebBox::LoadUrl(std::string_view url) {
    Url = util::StringUtil::Replace(url, "http://", "https://");
    const bool isShown = !InvisibleLoading && !ShowProgress;
    if (Config::HOST_EDITOR) return SetVisible(isShown);
    if (!IsGree()) {
        IsOld(flag_) ? WebBoxPluginOld::LoadUrl(Url) : WebBoxPlugin::LoadUrl(Url);
        // No report comes from these two, so the load counts as done at once.
        LoadingState = LoadingStates::Success;
        return;
    }
    // Set before the view starts, because HearError and HearLoaded ignore whatever comes in
    // another state.
    LoadingState = LoadingStates::Loading;
    if (view_) {
        view_->Init(Handlers());
        view_->LoadUrl(Url);
        UpdateMargins();
    }
    SetVisible(isShown);
    // Entries of boxes that are gone are dropped here. A box that loads twice is listed twice; the
    // later entry decides its place in BackFullscreen, and Dispose removes both.
    std::erase_if(WebList(), [](const Weak<WebBox>& box) { return !box; });
    WebList().emplace_back(ThisRef(this));
}

// The view belongs to this box, and so never calls it later.
WebBox::View::Handlers WebBox::Handlers() {
    return {[this](const std::string& text) { HearMessage(text); }, [this](const std::string& text) { HearError(text); },
            [this](const std::string& url) { HearLoaded(url); }};
}

// A page may ask for the player's own browser: "jump@" and the address.
void WebBox::HearMessage(const std::string& text) const {
    // Only the first "@" divides, and the case of "jump" does not matter. Any other message goes
    // to OnMessage whole.
    const std::size_t at = text.find('@');
    if (at != std::string::npos && StringEx::ToLowerCase(text.substr(0, at)) == "jump")
        Canvas::OpenBrowser(text.substr(at + 1));
    else if (OnMessage)
        OnMessage(text);
}

void WebBox::HearError(const std::string& text) {
    // Only the first outcome of a load counts. After a failure the visibility stays as LoadUrl set
    // it.
    if (LoadingState != LoadingStates::Loading) return;
    LoadingState = LoadingStates::Failure;
    if (OnLoadFailure) OnLoadFailure(text);
}

void WebBox::HearLoaded(const std::string& url) {
    if (LoadingState != LoadingStates::Loading) return;
    LoadingState = LoadingStates::Success;
    if (OnLoadSuccess) OnLoadSuccess(url);
    SetVisible(true);
}

void WebBox::SetVisible(bool visible) {
    Visibility = visible;
    if (Config::HOST_EDITOR) return;
    if (!IsGree())
        IsOld(flag_) ? WebBoxPluginOld::SetVisible(visible) : WebBoxPlugin::SetVisible(visible);
    else if (view_)
        view_->SetVisibility(visible);
}

bool WebBox::Visible() const {
    if (Config::HOST_EDITOR) return Visibility;
    if (IsGree()) return view_ && view_->GetVisibility();
    return IsOld(flag_) ? WebBoxPluginOld::Visible() : WebBoxPlugin::Visible();
}

void WebBox::SetJavaScriptEnabled(bool enabled) {
    if (Config::HOST_EDITOR || IsGree()) return;
    IsOld(flag_) ? WebBoxPluginOld::SetJavaScriptEnabled(enabled) : WebBoxPlugin::SetJavaScriptEnabled(enabled);
}

void WebBox::OpenAuthWebView(const std::string& url, WebBoxFlags flag) {
    if (Config::HOST_EDITOR || IsGree(flag)) return;
    IsOld(flag) ? WebBoxPluginOld::OpenAuthWebView(url) : WebBoxPlugin::OpenAuthWebView(url);
}

void WebBox::Back() {
    if (disposed_) return;
    // Boxes of the other two kinds have no view here, so for them this closes the box.
    if (view_ && view_->CanGoBack())
        view_->GoBack();
    else
        Dispose();
}

void WebBox::Dispose() {
    // Makes a second call harmless, which OnWebViewClose needs when its callback has already
    // disposed of the box.
    if (std::exchange(disposed_, true)) return;
    if (Config::HOST_EDITOR) {
        Visibility = false;
    } else if (IsGree()) {
        if (view_) SetVisible(false);
        view_ = nullptr;
    } else {
        IsOld(flag_) ? WebBoxPluginOld::Dispose() : WebBoxPlugin::Dispose();
    }
    std::erase_if(WebList(), [this](const Weak<WebBox>& box) { return box == this; });
    // Compared first, since a newer box may have taken this place and must go on hearing.
    if (closing_ == this) closing_ = nullptr;
}

void WebBox::OnWebViewClose() {
    // The reference keeps the box alive even if the callback drops the last other one.
    const Ref<WebBox> box = closing_.Lock();
    if (!box) return;
    if (box->callback_) box->callback_();
    box->Dispose();
}

bool WebBox::BackFullscreen() {
    const auto& list = WebList();
    const auto last = std::find_if(list.rbegin(), list.rend(), [](const Weak<WebBox>& box) {
        return box && box->Fullscreen && box->IsGree() && !box->IsDispose();
    });
    if (last == list.rend()) return false;
    // Back may dispose of the box and erase its entry, after which last is invalid and must not be
    // used again. Lock holds the box until the call returns.
    last->Lock()->Back();
    return true;
}

} // namespace lumistra
