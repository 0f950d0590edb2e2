// Many small pictures through the framework's drawing, against direct calls to the GPU.

#include "benchmarks/Bench.h"
#include "benchmarks/graphics/Atlas.h"
#include "engine/Window.h"
#include "graphics/context/Graphics.h"

namespace lumistra::bench {
namespace {

using engine::Window;

// The frames of the bare program, drawn through the drawing context.
class Frame {
public:
    explicit Frame(bool isCollected) : isCollected_(isCollected) {}

    // Waits for the GPU at the end, so that the time covers the drawing itself and not only the
    // calls.
    void Draw() const {
        Window::BeginPicture();
        g_->Init(nullptr);
        g_->ResetRender();
        // The collecting has to enclose all pictures: it begins after the context is reset and
        // ends before the picture is finished.
        if (isCollected_) g_->BeginGLRender(true);
        for (int i = 0; i < PICTURES; ++i) {
            // A place holds both where the picture goes on the screen and where it lies in the
            // atlas.
            const Place place = PlaceOf(i);
            g_->DrawImage(atlas_, static_cast<float>(place.x), static_cast<float>(place.y), place.u, place.v, PICTURE_SIZE,
                          PICTURE_SIZE);
        }
        if (isCollected_) g_->EndGLRender(false);
        Window::FinishPicture();
        Window::Show();
        WaitForGpu();
    }

private:
    const bool isCollected_;
    // Declared before g_, because MakeAtlas opens the window and members are made in this order.
    // The context is thus created with the window open.
    const Ref<Image> atlas_ = MakeAtlas();
    const std::unique_ptr<Graphics> g_ = std::make_unique<Graphics>();
};

double CompareFrames(bool isCollected) {
    const Frame frame(isCollected);
    BareProgram bare;
    return TimeRatio([&] { frame.Draw(); }, [&] { bare.DrawFrame(); });
}

const Measure atOnce("a frame of 10,000 small pictures, drawn at once", 1.25, [] { return CompareFrames(false); });
const Measure collected("the same, collected", 1.25, [] { return CompareFrames(true); });

} // namespace
} // namespace lumistra::bench
