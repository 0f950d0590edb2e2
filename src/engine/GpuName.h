#pragma once
// Owns one object of the GPU. Its owner may die on any thread and at any time: the GPU's object is then put aside and freed
// on the UI thread. Living ones are counted by kind.

#include <atomic>
#include <utility>

namespace lumistra::engine {

class GpuName {
public:
    enum class Kind { Texture, FrameBuffer, RenderBuffer };

    GpuName() = default;
    explicit GpuName(Kind kind); // makes the object; UI thread
    GpuName(GpuName&& other) noexcept : kind_(other.kind_), name_(std::exchange(other.name_, 0)), context_(other.context_) {}
    GpuName& operator=(GpuName&& other) noexcept {
        GpuName old(std::move(*this));
        kind_ = other.kind_;
        name_ = std::exchange(other.name_, 0);
        context_ = other.context_;
        return *this;
    }
    ~GpuName();

    // 0: none, or its context is gone.
    unsigned Get() const { return context_ == presentContext_.load(std::memory_order_relaxed) ? name_ : 0; }

    // Frees the objects whose owners are gone; UI thread, with nothing left to draw.
    static void FreeDead();
    // The context and everything in it is gone.
    static void ForgetContext() { ++presentContext_; }

private:
    static std::atomic<int> presentContext_;

    Kind kind_ = Kind::Texture;
    unsigned name_ = 0;
    int context_ = 0;
};

} // namespace lumistra::engine
