// A large picture that is drawn offscreen, against the GPU alone.

#include "benchmarks/Bench.h"
#include "benchmarks/graphics/Atlas.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Offscreen.h"

namespace lumistra::bench {
namespace {

// The pictures of the bare program as the dynamic layer of an offscreen picture, or as its static one.
class World {
public:
    explicit World(bool isStatic) {
        const auto draw = [this](Graphics& g, Offscreen&) {
            for (int i = 0; i < PICTURES; ++i) {
                const Place place = PlaceOf(i);
                g.DrawImage(atlas_, static_cast<float>(place.x), static_cast<float>(place.y), place.u, place.v, PICTURE_SIZE,
                            PICTURE_SIZE);
            }
            return true;
        };
        const auto layout = [] { return Offscreen::Layout{WINDOW_WIDTH, WINDOW_HEIGHT}; };
        target_ = isStatic ? Offscreen::CreateOffscreen(nullptr, draw, layout, 0, 1)
                           : Offscreen::CreateOffscreen(draw, nullptr, layout, 0, 1);
    }
    ~World() { target_->Dispose(); }

    void Draw() const {
        target_->Render();
        WaitForGpu();
    }

private:
    const Ref<Image> atlas_ = MakeAtlas();
    Ref<Offscreen> target_;
};

double CompareWorlds(bool isStatic) {
    const World world(isStatic);
    BareProgram bare;
    return TimeRatio([&] { world.Draw(); }, [&] { bare.DrawFrame(); });
}

const Measure dynamicLayer("offscreen picture of 10,000 small pictures", 1.25, [] { return CompareWorlds(false); });
const Measure staticLayer("the same, drawn once and shown again", 1.25, [] { return CompareWorlds(true); });

} // namespace
} // namespace lumistra::bench
