/*
 * Opens web pages in two ways: through a custom tabs class that Create looks for, or through
 * methods of plugin.WebBox called by name. Both work on the UI thread and reach no platform class
 * in the host editor. For custom tabs Create has to answer true before LoadUrl, which goes
 * straight through the pointer that Create sets and Dispose clears.
 */
#include "native/WebBoxPlugin.h"

namespace lumistra {

using engine::NativeClass;

namespace {

Ptr<NativeClass> customTabs; // none before Create

template <class... Arguments>
void CallView(std::string_view method, const Arguments&... arguments) {
    OnUiThread([&] {
        if (!Config::HOST_EDITOR) NativeClass::Find("plugin.WebBox")->Call(method, arguments...);
    });
}

} // namespace

bool WebBoxPlugin::Create() {
    return OnUiThread([] {
        if (Config::HOST_EDITOR) return false;
        // The same class under its support library name and its AndroidX name; the first that
        // exists is taken.
        for (const char* name : {"android.support.customtabs.CustomTabsIntent", "androidx.browser.customtabs.CustomTabsIntent"}) {
            if (!NativeClass::Exists(name)) continue;
            customTabs = NativeClass::Find(name);
            return true;
        }
        return false;
    });
}

void WebBoxPlugin::LoadUrl(const std::string& url) {
    OnUiThread([&] {
        if (!Config::HOST_EDITOR) customTabs->Call("launchUrl", url);
    });
}

void WebBoxPlugin::Dispose() {
    OnUiThread([] { customTabs = nullptr; });
}

bool WebBoxPluginOld::Create() {
    CallView("create");
    // Tells whether there was a platform to ask, not whether the view came up.
    return !Config::HOST_EDITOR;
}
void WebBoxPluginOld::SetViewRect(int x, int y, int width, int height) {
    CallView("setViewRect", x, y, width, height);
}
void WebBoxPluginOld::LoadUrl(const std::string& url) {
    CallView("loadUrl", url);
}
void WebBoxPluginOld::Dispose() {
    CallView("dispose");
}
bool WebBoxPluginOld::Visible() {
    return OnUiThread([] { return !Config::HOST_EDITOR && NativeClass::Find("plugin.WebBox")->Ask<bool>("visible"); });
}
void WebBoxPluginOld::SetVisible(bool visible) {
    CallView("setVisible", visible);
}

} // namespace lumistra
