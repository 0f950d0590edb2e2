#pragma once
// What was drawn into an offscreen picture and shows over it: texts, speech balloons and touch areas. They are drawn and
// registered anew wherever the picture itself is drawn, so that texts stay sharp and areas can be touched. Graphics records texts
// and balloons instead of drawing them; areas are given to Image::AddTouchTask. The records are reused from picture to picture.

#include "core/Box.h"
#include "core/Ref.h"
#include "graphics/fonts/Font.h"

#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace lumistra {

class Balloon;
class Graphics;
class Offscreen;
class SurfaceBase;
class TouchComponent;

template <class Task>
class RenderTaskList {
public:
    Task& Add() {
        if (count_ == tasks_.size()) tasks_.emplace_back();
        return tasks_[count_++];
    }
    void Clear() { count_ = 0; }
    bool IsEmpty() const { return count_ == 0; }
    std::span<Task> Tasks() { return {tasks_.data(), count_}; }
    std::span<const Task> Tasks() const { return {tasks_.data(), count_}; }

private:
    std::vector<Task> tasks_;
    std::size_t count_ = 0;
};

struct TextRenderTask {
    std::string Text;
    float X = 0, Y = 0;
    int Anchor = 0, Color = 0;
    lumistra::Font Font;
};

struct BalloonRenderTask {
    std::shared_ptr<lumistra::Balloon> Balloon; // the picture's own copy
    float X = 0, Y = 0;
    Weak<lumistra::Offscreen> Offscreen; // on whose layer it was drawn
};

struct TouchTask {
    Ptr<SurfaceBase> Surface;
    Ptr<TouchComponent> Component; // in pixels of the picture
};

struct RenderTasks {
    RenderTaskList<TextRenderTask> texts;
    RenderTaskList<BalloonRenderTask> balloons;
    RenderTaskList<TouchTask> touches;

    RenderTasks() = default;
    RenderTasks(const RenderTasks&) = delete;
    ~RenderTasks() { Clear(); }
    void Swap(RenderTasks& other) {
        std::swap(texts, other.texts);
        std::swap(balloons, other.balloons);
        std::swap(touches, other.touches);
    }
    // The picture was drawn: this part of it, in its pixels, at this place.
    void Replay(Graphics& g, const BoxF& place, const BoxF& part, bool showsBalloons);
    // The picture keeps the area for as long as it shows it.
    void AddTouchTask(SurfaceBase& surface, TouchComponent& component);
    void Clear();

private:
    void RegisterTouches(float dx, float dy) const;
};

} // namespace lumistra
