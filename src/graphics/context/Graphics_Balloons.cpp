// Speech balloons that are drawn into an offscreen picture. They are kept with it, and drawn over it on the screen.

#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/image/RenderTasks.h"
#include "graphics/screen/Offscreen.h"
#include "text/widgets/Balloon.h"

#include <algorithm>

namespace lumistra {

bool Graphics::RecordBalloon(const Balloon& balloon, float x, float y) {
    constexpr RectangleF SAMPLE{0, 0, 60, 20}; // whose size tells how large things are drawn
    if (!render_) return false;
    const RectangleF sample = GetTransRect(SAMPLE);
    const float density = offscreen_ ? static_cast<float>(offscreen_->UseDensity()) : 1;
    BalloonRenderTask& task = render_->AddBalloonRenderTask();
    if (!task.Balloon) task.Balloon = std::make_shared<Balloon>();
    Balloon& copy = *task.Balloon = balloon;
    task.X = x * density;
    task.Y = y * density;
    task.Offscreen = offscreen_ ? ThisRef(offscreen_.Get()) : nullptr;
    copy.Scale *= std::min(sample.Width() / SAMPLE.Width(), sample.Height() / SAMPLE.Height());
    const RectF clip = clipEnable_ ? clipRect_ : imageClip_;
    if (clipEnable_ || clip.Width > 0) copy.SetClip(ToInt(clip.X), ToInt(clip.Y), ToInt(clip.Width), ToInt(clip.Height));
    return true;
}

void Graphics::MaskBalloon(int x, int y, int width, int height) {
    if (!render_ || !render_->HasRenderTasks()) return;
    for (BalloonRenderTask& task : render_->GetRenderTasks().balloons.Tasks()) task.Balloon->AddMask(x, y, width, height);
}

} // namespace lumistra
