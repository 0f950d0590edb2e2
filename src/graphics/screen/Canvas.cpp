#include "graphics/screen/Canvas.h"

#include "app/IApplication.h"
#include "engine/UrlOpener.h"
#include "graphics/context/Graphics.h"

namespace lumistra {

Graphics& Canvas::ScreenGraphics() {
    static Graphics& graphics = *new Graphics;
    return graphics;
}
Ptr<Graphics> Canvas::BeginPaint() {
    ScreenGraphics().Init(nullptr);
    return &ScreenGraphics();
}
void Canvas::EndPaint() {
    ScreenGraphics().EndGLRender(true);
}

bool Canvas::OpenBrowser(const std::string& url) {
    lastOpenBrowserFrame_ = IApplication::TotalFrames();
    return engine::UrlOpener::Open(url);
}

} // namespace lumistra
