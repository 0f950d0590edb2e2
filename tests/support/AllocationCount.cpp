#include "tests/support/AllocationCount.h"

#include <cstddef>
#include <new>

#include <dlfcn.h>

namespace {

thread_local long long allocations = 0;

// The operators below stand before those of the C++ library or of the sanitizer, which go on doing the work. One of theirs
// may call another one; that is still one allocation.
template <class... Arguments>
class Counted {
public:
    explicit Counted(const char* symbol) : next_(reinterpret_cast<Function*>(::dlsym(RTLD_NEXT, symbol))) {}

    void* operator()(Arguments... arguments) const {
        const auto before = allocations;
        void* memory = next_(arguments...);
        allocations = before + 1;
        return memory;
    }

private:
    using Function = void*(Arguments...);
    Function* next_;
};

} // namespace

void* operator new(std::size_t size) {
    static const Counted<std::size_t> next("_Znwm");
    return next(size);
}

void* operator new[](std::size_t size) {
    static const Counted<std::size_t> next("_Znam");
    return next(size);
}

void* operator new(std::size_t size, std::align_val_t alignment) {
    static const Counted<std::size_t, std::align_val_t> next("_ZnwmSt11align_val_t");
    return next(size, alignment);
}

void* operator new(std::size_t size, const std::nothrow_t& nothrow) noexcept {
    static const Counted<std::size_t, const std::nothrow_t&> next("_ZnwmRKSt9nothrow_t");
    return next(size, nothrow);
}

namespace lumistra::test {

AllocationCount::AllocationCount() : start_(allocations) {}

long long AllocationCount::Get() const {
    return allocations - start_;
}

} // namespace lumistra::test
