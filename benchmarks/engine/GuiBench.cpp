#include "benchmarks/Bench.h"
#include "core/Utf8.h"
#include "engine/Gui.h"
#include "engine/RenderTexture.h"
#include "engine/Renderer.h"
#include "engine/Window.h"

#include <vector>

namespace lumistra::bench {
namespace {

using namespace engine;

constexpr int TEXTS = 300, SIGNS = 12, SIZE = 27;

// More texts than a frame shows, so that each frame shows others.
std::vector<std::string> MakeTexts() {
    std::vector<std::string> texts(10 * TEXTS + 7);
    for (std::size_t i = 0; i < texts.size(); ++i) {
        for (std::size_t sign = 0; sign < SIGNS; ++sign)
            utf8::Append(texts[i], 0x4E00 + static_cast<char32_t>((i + 31 * sign) % 500));
    }
    return texts;
}

struct Screenful {
    const std::vector<std::string> texts = MakeTexts();
    std::size_t next = 0;

    Screenful() {
        if (!Window::IsOpen()) Window::Open("measures", 540, 960);
        Window::BeginPicture();
    }

    template <class Work>
    void ForTexts(const Work& work) {
        for (int i = 0; i < TEXTS; ++i) work(i, texts[next++ % texts.size()]);
    }
    void Draw() {
        ForTexts([](int i, const std::string& text) {
            Gui::Label(static_cast<float>(i % 8 * SIZE), static_cast<float>(i * 3), text, {.size = SIZE});
        });
        Renderer::Flush();
    }
};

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

const Measure quiet("allocations of 300 texts, measured and drawn", 0, [] {
    Screenful screen;
    return Allocations([&] {
        screen.ForTexts([](int, const std::string& text) { Keep(Gui::TextWidth(text, {.size = SIZE})); });
        screen.Draw();
    });
});

} // namespace
} // namespace lumistra::bench
