// What the start saves by keeping the places of its pictures.

#include "game/kit/ThreadLoadResource.h"

#include "app/ResourceManager.h"
#include "benchmarks/Bench.h"
#include "benchmarks/engine/BareProgram.h"
#include "graphics/image/Image.h"
#include "services/Config.h"

namespace lumistra::bench {
namespace {

// A pack of six hundred pictures, about as many as the game has.
class Pack {
public:
    // The window is opened before the loader makes its pictures.
    Pack() {
        OpenWindow();
        Config::HOST_EDITOR = false;
        loader_.RegistLoadImage([](int, ResourceManager& loaded) {
            Array<Ref<Image>> pictures(COUNT);
            for (int i = 0; i < COUNT; ++i) {
                // Sizes run from 8 to 57 and repeat after 50 pictures. Picture 10 is 28 wide (70 %
                // 50 = 20) and 18 high (110 % 50 = 10).
                pictures[i] = Image::CreateImage(8 + i * 7 % 50, 8 + i * 11 % 50, Image::Format::ARGB32);
                pictures[i]->SetName(std::to_string(i));
            }
            loaded.img = New<Array<Ref<Image>>>(std::move(pictures));
        });
    }
    Bytes Load(const Bytes& hint) { return loader_.Load(hint, count_, total_); }

private:
    static constexpr int COUNT = 600, ATLAS = 1024;

    Ref<ResourceManager> pack_;
    std::atomic<int> count_ = 0, total_ = 0;
    // Its callbacks read and replace pack_ through this, so it is declared after pack_: it is made
    // later and destroyed earlier.
    ThreadLoadResource loader_{
        {{0, ATLAS}}, [this](int) { return pack_; }, [this](int, const Ref<ResourceManager>& loaded) { pack_ = loaded; }};
};

const Measure placing("pictures that go where they were at the last start, against placing them anew", 0.5, [] {
    Pack pack;
    // A first load without a hint yields the hint that the timed loads get.
    const Bytes hint = pack.Load({});
    return TimeRatio([&] { pack.Load(hint); }, [&] { pack.Load({}); });
});

} // namespace
} // namespace lumistra::bench
