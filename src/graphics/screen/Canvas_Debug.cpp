// What debug builds write over a picture.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "engine/DebugLog.h"
#include "engine/Screen.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"

namespace lumistra {

namespace {

constexpr int TOP = 112, MARGIN = 8;

int Background() {
    constexpr int ALPHA = 128;
    return Graphics::GetColorOfRGB(0, 0, 0, ALPHA);
}

// In a font of its own, which is gone even after a failure.
template <class Drawing>
void DrawOver(Graphics& g, int fontSize, const Drawing& draw) {
    // Without DEBUG this leaves before the font is touched, so PushFont and PopFont stay paired.
    if (!Config::DEBUG) return;
    g.PushFont(fontSize);
    try {
        draw();
    } catch (const std::exception&) {
        engine::Failures::Report("drawing debug information");
    }
    g.PopFont();
}

} // namespace

void Canvas::DrawStringBG(Graphics& g, std::string_view text, int x, int y, int fontSize, int textColor, int bgColor,
                          int anchor) {
    // The width is measured in the font that is set on g, so a caller sets one of fontSize first,
    // as DrawOver does.
    const int width = g.StringWidth(text);
    // Only the right anchor moves the box: x 300 and a width of 80 give a box from 220 to 300. Any
    // other anchor is taken to start at x.
    const int left = (anchor & Graphics::ANCHOR_RIGHT) != 0 ? x - width : x;
    g.FillRect(static_cast<float>(left), static_cast<float>(y + 1), static_cast<float>(width), static_cast<float>(fontSize),
               bgColor);
    // FillRect was handed its color, while DrawString uses the one set here.
    g.SetColor(textColor);
    g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor);
}

void Canvas::DrawDebugInfo(Graphics& g) const {
    constexpr int FONT_SIZE = 36, LINE = 38;
    DrawOver(g, FONT_SIZE, [&] {
        const auto write = [&](std::string_view text, int y) {
            DrawStringBG(g, text, GetWidth() - MARGIN, y, FONT_SIZE, Graphics::WHITE, Background(),
                         Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
        };
        write("Screen(" + std::to_string(engine::Screen::Width()) + "," + std::to_string(engine::Screen::Height()) + ")", TOP);
        write(CONTROLLER_TYPE_NAMES[ControllerType()], TOP + LINE);
    });
}

void Canvas::DrawDebugForm(Graphics& g) {
    constexpr int FONT_SIZE = 12; // of the design
    // The ratio counts in percent: 200 gives 200 * 12 / 100 = 24.
    const int size = ToInt(IApplication::instance_->GetScaleRatio(false) * FONT_SIZE / 100);
    DrawOver(g, size, [&] {
        const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
        for (int i = 0; i < forms->GetFormsNum(); ++i) {
            const Ref<FormBase> form = forms->GetForm(i);
            // A form without a label leaves that side blank, as in "SoftKey(,Back)".
            const std::string labels = form->GetLeftSoftLabel().value_or("") + "," + form->GetRightSoftLabel().value_or("");
            DrawStringBG(g, form->ToString() + "    SoftKey(" + labels + ")", MARGIN, TOP + i * (size + 2), size, Graphics::WHITE,
                         Background(), Graphics::ANCHOR_LEFT_TOP);
        }
    });
}

} // namespace lumistra
