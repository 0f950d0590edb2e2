/*
 * Makes GPU objects through a table of GL calls picked by kind, and puts off their deletion: the
 * destructor only queues the name under a lock, and FreeDead later empties that queue. Each name
 * carries the number of the context it was made in.
 */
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

constexpr auto& Dead = Only<DeadNames>;

struct Functions {
    decltype(&glGenTextures) make;
    decltype(&glDeleteTextures) free;
    LiveCounter& counter;
};

const Functions& Of(GpuName::Kind kind) {
    static const Functions functions[] = {
        // in the order of Kind
        {glGenTextures, glDeleteTextures, Lasting(new LiveCounter("GPU texture"))},
        {glGenFramebuffers, glDeleteFramebuffers, Lasting(new LiveCounter("GPU frame buffer"))},
        {glGenRenderbuffers, glDeleteRenderbuffers, Lasting(new LiveCounter("GPU render buffer"))},
    };
    return functions[static_cast<int>(kind)];
}

} // namespace

std::atomic<int> GpuName::presentContext_{1};

GpuName::GpuName(Kind kind) : kind_(kind), context_(presentContext_) {
    Of(kind).make(1, &name_);
    // A name of 0 is neither counted here nor queued by the destructor, so the count stays
    // balanced.
    if (name_ != 0) ++Of(kind).counter.alive;
}

GpuName::~GpuName() {
    if (name_ == 0) return;
    const std::lock_guard guard(Dead().lock);
    Dead().names.push_back({kind_, name_, context_});
}

void GpuName::FreeDead() {
    const std::lock_guard guard(Dead().lock);
    for (const DeadName& dead : Dead().names) {
        // In a newer context the same number may belong to another object, so a name from a lost
        // one is only uncounted.
        if (dead.context == presentContext_) Of(dead.kind).free(1, &dead.name);
        --Of(dead.kind).counter.alive;
    }
    Dead().names.clear();
}

} // namespace lumistra::engine
