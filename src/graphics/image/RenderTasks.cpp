#include "graphics/image/RenderTasks.h"

#include "core/IntMath.h"
#include "graphics/image/Image.h"
#include "input/surface/SurfaceBase.h"

namespace lumistra {

namespace {

void Hold(TouchComponent& component, int count) {
    component.hasCount += count;
    if (component.option) component.option->hasCount += count;
}

} // namespace

void RenderTasks::AddTouchTask(SurfaceBase& surface, TouchComponent& component) {
    for (int* const length : {&component.x, &component.y, &component.width, &component.height})
        *length = ToInt(static_cast<float>(*length) * surface.GetScaleRatio() / 100 + 0.01f);
    Hold(component, 1);
    touches.Add() = {&surface, &component};
}

void RenderTasks::Clear() {
    for (const TouchTask& task : touches.Tasks()) Hold(*task.Component, -1);
    texts.Clear();
    balloons.Clear();
    touches.Clear();
}

RenderTasks& Image::GetRenderTasks() {
    if (!renderTasks_) renderTasks_ = std::make_shared<RenderTasks>();
    return *renderTasks_;
}

} // namespace lumistra
