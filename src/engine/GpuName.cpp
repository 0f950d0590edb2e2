#include "engine/GpuName.h"

#include "core/Lasting.h"
#include "core/LiveObjects.h"

#include <GLES3/gl3.h>

#include <mutex>
#include <vector>

namespace lumistra::engine {

namespace {

struct DeadName {
    GpuName::Kind kind;
    unsigned name;
    int context;
};

struct DeadNames {
    std::mutex lock;
    std::vector<DeadName> names;
};

DeadNames& Dead() {
    static DeadNames& dead = Lasting(new DeadNames);
    return dead;
}

std::atomic<int>& Alive(GpuName::Kind kind) {
    static LiveCounter* const counters[] = {new LiveCounter("GPU texture"), new LiveCounter("GPU frame buffer"),
                                            new LiveCounter("GPU render buffer")};
    return counters[static_cast<int>(kind)]->alive;
}

void Free(const DeadName& dead) {
    switch (dead.kind) {
    case GpuName::Kind::Texture: glDeleteTextures(1, &dead.name); break;
    case GpuName::Kind::FrameBuffer: glDeleteFramebuffers(1, &dead.name); break;
    case GpuName::Kind::RenderBuffer: glDeleteRenderbuffers(1, &dead.name); break;
    }
}

} // namespace

std::atomic<int> GpuName::presentContext_{1};

GpuName::GpuName(Kind kind) : kind_(kind), context_(presentContext_) {
    switch (kind) {
    case Kind::Texture: glGenTextures(1, &name_); break;
    case Kind::FrameBuffer: glGenFramebuffers(1, &name_); break;
    case Kind::RenderBuffer: glGenRenderbuffers(1, &name_); break;
    }
    if (name_ != 0) ++Alive(kind);
}

GpuName::~GpuName() {
    if (name_ == 0) return;
    const std::lock_guard guard(Dead().lock);
    Dead().names.push_back({kind_, name_, context_});
}

void GpuName::FreeDead() {
    const std::lock_guard guard(Dead().lock);
    for (const DeadName& dead : Dead().names) {
        if (dead.context == presentContext_) Free(dead);
        --Alive(dead.kind);
    }
    Dead().names.clear();
}

void GpuName::ForgetContext() {
    ++presentContext_;
}

} // namespace lumistra::engine
