/*
 * Replays texts, balloons and touch areas that belong to a picture, at the place where the picture
 * is shown. Recorded positions are relative to the picture; Replay moves them from the shown part
 * to the place on the target, scaling texts and balloons but not touch areas. The tasks stay
 * unchanged, so they can be replayed repeatedly until Clear. Touch components are counted as held
 * from AddTouchTask until Clear, so the two must balance.
 */
#include "graphics/image/RenderTasks.h"

#include "core/Finally.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Offscreen.h"
#include "input/surface/SurfaceBase.h"
#include "text/widgets/Balloon.h"

#include <algorithm>

namespace lumistra {

namespace {

// The count goes up by one when a task is added and down by one in Clear, for the component and
// its option alike.
void Hold(TouchComponent& component, int count) {
    component.hasCount += count;
    if (component.option) component.option->hasCount += count;
}

// The context's state comes back also when a text cannot be drawn. The texts were given their smaller sizes for other
// languages when they were recorded.
class TextScope {
public:
    TextScope(Graphics& g, const BoxF& clip) : g_(g), color_(g.GetColor()) {
        g.BeginState();
        g.PushFont();
        g.ClipRect(clip.x, clip.y, clip.width, clip.height);
        Font::PushLocalizeSetting(false);
    }
    // The colour is put back last, after EndState, from the value read before anything was
    // changed.
    ~TextScope() {
        Font::PopLocalizeSetting();
        g_.EndState();
        g_.SetColor(color_);
    }
    TextScope(const TextScope&) = delete;

private:
    Graphics& g_;
    const int color_;
};

// In the size that the picture has there.
void DrawText(Graphics& g, const TextRenderTask& task, float x, float y, float scale) {
    // A copy, so that the task keeps its recorded height for the next replay.
    Font font = task.Font;
    font.SetHeight(ToInt(scale * static_cast<float>(task.Font.GetHeight()) + 0.01f));
    g.SetFont(font);
    g.SetColor(task.Color);
    g.DrawString(task.Text, x, y, task.Anchor);
}

void DrawBalloon(Graphics& g, const BalloonRenderTask& task, float x, float y, float scale) {
    // Copied because MultiplyScale changes the balloon, and a second replay would scale it again.
    Balloon balloon = *task.Balloon;
    balloon.MultiplyScale(scale);
    // The layer may be gone by the time of the replay; the balloon then stands unmoved.
    const Ref<Offscreen> layer = task.Offscreen.Lock();
    engine::Matrix4 placement = layer ? layer->GetDynamicsTransform() : Balloon::UNMOVED;
    placement[7] = -placement[7]; // the picture's rows count from below
    balloon.Draw(g, x, y, placement);
}

template <class Task, class Draw>
void DrawAll(Graphics& g, const RenderTaskList<Task>& tasks, const BoxF& place, const BoxF& part, const Draw& draw) {
    if (tasks.IsEmpty()) return;
    const TextScope scope(g, place);
    // The smaller ratio keeps everything inside: a part of 100 by 50 in a place of 200 by 200
    // gives 2, not 4.
    const float scale = std::min(place.width / part.width, place.height / part.height);
    for (const Task& task : tasks.Tasks())
        draw(g, task, place.x + scale * (task.X - part.x), place.y + scale * (task.Y - part.y), scale);
}

} // namespace

void RenderTasks::AddTouchTask(SurfaceBase& surface, TouchComponent& component) {
    // Scaled by percent in the component itself, not in a copy: 40 at 150 becomes 60. The small
    // addition catches products just below a whole number.
    for (int* const length : {&component.x, &component.y, &component.width, &component.height})
        *length = ToInt(static_cast<float>(*length) * surface.GetScaleRatio() / 100 + 0.01f);
    Hold(component, 1);
    touches.Add() = {&surface, &component};
}

// What transforms the picture transforms what it carries, too.
void RenderTasks::Replay(Graphics& g, const BoxF& place, const BoxF& part, bool showsBalloons) {
    RegisterTouches(place.x - part.x, place.y - part.y);
    const bool isTransformed = g.CheckLocalMatrix();
    if (isTransformed) g.BeginLocalCoordination();
    const Finally end{[&] {
        if (isTransformed) g.EndLocalCoordination();
    }};
    DrawAll(g, texts, place, part, DrawText);
    if (showsBalloons) DrawAll(g, balloons, place, part, DrawBalloon);
}

// Areas keep their size, however large the picture is shown.
void RenderTasks::RegisterTouches(float dx, float dy) const {
    for (const TouchTask& task : touches.Tasks()) {
        if (task.Surface->ExistTouchComponent(*task.Component)) continue;
        // The shift goes into a copy, so the recorded area stays relative to the picture.
        TouchComponent area = *task.Component;
        area.x = ToInt(dx + static_cast<float>(area.x));
        area.y = ToInt(dy + static_cast<float>(area.y));
        task.Surface->AddTouchComponent(area);
    }
}

void RenderTasks::Clear() {
    // The holds are released first, while the list still knows the components.
    for (const TouchTask& task : touches.Tasks()) Hold(*task.Component, -1);
    texts.Clear();
    balloons.Clear();
    touches.Clear();
}

} // namespace lumistra
