#pragma once
// Where pages of the web show: in the platform's own browser over the program, or in a view of the plugin that is part of it.
// Both answer the same calls, on the UI thread; in the engine's editor there is neither.

#include "native/NativeCall.h"

#include <string>

namespace lumistra {

// The platform's browser decides itself how it looks, and the player closes it.
class WebBoxPlugin {
public:
    static bool Create(); // false: there is no such browser
    static void SetViewRect(int /*x*/, int /*y*/, int /*width*/, int /*height*/) { native::AwaitUiThread(); }
    static void LoadUrl(const std::string& url);
    static void Dispose();
    static bool Visible() { return true; }
    static void SetVisible(bool /*visible*/) { native::AwaitUiThread(); }
    static void SetJavaScriptEnabled(bool /*enabled*/) { native::AwaitUiThread(); }
    static void OpenAuthWebView(const std::string& /*url*/) { native::AwaitUiThread(); }
};

class WebBoxPluginOld {
public:
    static bool Create();
    static void SetViewRect(int x, int y, int width, int height); // screen pixels
    static void LoadUrl(const std::string& url);
    static void Dispose();
    static bool Visible();
    static void SetVisible(bool visible);
    static void SetJavaScriptEnabled(bool /*enabled*/) { native::AwaitUiThread(); }
    static void OpenAuthWebView(const std::string& /*url*/) { native::AwaitUiThread(); }
};

} // namespace lumistra
