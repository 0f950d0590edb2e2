// Many small sprites, against direct calls to the GPU.

#include "app/ResourceManager.h"
#include "benchmarks/Bench.h"
#include "benchmarks/graphics/Atlas.h"
#include "engine/Window.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"

namespace lumistra::bench {
namespace {

using engine::Window;

// The frames of the bare program, each picture the frame of a sprite animation.
class Frame {
public:
    void Draw() const {
        Window::BeginPicture();
        g_->Init(nullptr);
        g_->ResetRender();
        for (int i = 0; i < PICTURES; ++i) {
            const Place place = PlaceOf(i);
            seb_->Draw(*g_, static_cast<float>(place.x), static_cast<float>(place.y), i, Seb::ALL);
        }
        Window::FinishPicture();
        Window::Show();
        WaitForGpu();
    }

private:
    const Ref<ResourceManager> resource_ = New<ResourceManager>();
    const Ref<Seb> seb_ = MakeAnimation(resource_);
    const std::unique_ptr<Graphics> g_ = std::make_unique<Graphics>();
};

const Measure drawing("a frame of 10,000 small pictures, drawn as sprites", 1.4, [] {
    const Frame frame;
    BareProgram bare;
    return TimeRatio([&] { frame.Draw(); }, [&] { bare.DrawFrame(); });
});

} // namespace
} // namespace lumistra::bench
