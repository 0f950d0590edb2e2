// Texts that change all the time, against a picture for each sign.

#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "benchmarks/engine/SampleTexts.h"
#include "engine/Gui.h"
#include "engine/RenderTexture.h"
#include "engine/Renderer.h"
#include "engine/Window.h"

namespace lumistra::bench {
namespace {

using namespace engine;

constexpr int SIZE = 27;

struct Screenful {
    SampleTexts texts;

    // The picture is begun once and neither finished nor shown, so the times contain no swap of
    // the window.
    Screenful() {
        OpenWindow();
        Window::BeginPicture();
    }

    void Draw() {
        // Eight columns, and each text 3 pixels further than the one before: text 9 is at 27, 27.
        // The last one is at 897, still within the window's height of 960.
        texts.ForFrame([](int i, const std::string& text) {
            Gui::Label(static_cast<float>(i % 8 * SIZE), static_cast<float>(i * 3), text, {.size = SIZE});
        });
        Renderer::Flush();
    }
};

// The other side draws 300 * 12 = 3600 squares at the places of the signs, all from one texture,
// and flushes once as well.
const Measure drawing("300 changing texts, against a picture for each sign", 1.5, [] {
    Screenful screen;
    Texture picture(SIZE, SIZE);
    const auto drawPictures = [&] {
        for (int i = 0; i < TEXTS; ++i) {
            for (int sign = 0; sign < SIGNS; ++sign) {
                Gui::DrawTexture({static_cast<float>((i % 8 + sign) * SIZE), static_cast<float>(i * 3), SIZE, SIZE}, &picture);
            }
        }
        Renderer::Flush();
    };
    return TimeRatio([&] { screen.Draw(); }, drawPictures);
});

// ForFrame moves on with each call, so the texts that are drawn are not the ones just measured,
// but the next 300.
const Measure quiet("allocations of 300 texts, measured and drawn", 0, [] {
    Screenful screen;
    return Allocations([&] {
        screen.texts.ForFrame([](int, const std::string& text) { Keep(Gui::TextWidth(text, {.size = SIZE})); });
        screen.Draw();
    });
});

} // namespace
} // namespace lumistra::bench
