// Texts through the framework's drawing, against a picture for each sign.

#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "benchmarks/engine/SampleTexts.h"
#include "engine/Renderer.h"
#include "engine/Window.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"

#include <functional>

namespace lumistra::bench {
namespace {

using engine::Window;

constexpr float SCALE = 225; // a letter of 12 pixels takes 27
constexpr int SIZE = 12;

class Screenful {
public:
    Screenful() {
        OpenWindow();
        // Made here and not with the other members, since those are made before this body opens
        // the window.
        g_ = std::make_unique<Graphics>();
    }

    void DrawTexts() {
        Draw([this] { texts_.ForFrame([this](int i, const std::string& text) { g_->DrawString(text, X(i), Y(i)); }); });
    }
    void DrawPictures() {
        Draw([this] {
            for (int i = 0; i < TEXTS; ++i) {
                // The pictures of a text stand side by side, 12 apart: at 0, 12, 24 and so on from
                // its start.
                for (int sign = 0; sign < SIGNS; ++sign) g_->DrawImage(picture_, X(i) + static_cast<float>(sign * SIZE), Y(i));
            }
        });
    }

private:
    // Eight columns, and each text one lower than the last. Text 10 starts at x = 24 (10 % 8 = 2,
    // times 12) and y = 10.
    static float X(int text) { return static_cast<float>(text % 8 * SIZE); }
    static float Y(int text) { return static_cast<float>(text); }
    // Both sides share this frame, so they differ only in what they draw.
    void Draw(const std::function<void()>& draw) {
        Window::BeginPicture();
        g_->Init(nullptr);
        g_->ResetRender();
        g_->Scale(SCALE);
        draw();
        // Hands over what is still waiting to be drawn, so that it counts for this run. The
        // picture is not shown.
        engine::Renderer::Flush();
    }

    std::unique_ptr<Graphics> g_;
    const Ref<Image> picture_ = Image::CreateImage(SIZE, SIZE);
    SampleTexts texts_;
};

const Measure drawing("300 changing texts, against a picture for each sign", 1.5, [] {
    Screenful screen;
    return TimeRatio([&] { screen.DrawTexts(); }, [&] { screen.DrawPictures(); });
});

const Measure quiet("allocations of 300 changing texts", 0, [] {
    Screenful screen;
    return Allocations([&] { screen.DrawTexts(); });
});

} // namespace
} // namespace lumistra::bench
