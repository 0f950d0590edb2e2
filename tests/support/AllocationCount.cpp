#include "tests/support/AllocationCount.h"

#include <cstddef>
#include <new>

#include <dlfcn.h>

namespace {

thread_local long long allocations = 0, allocatedBytes = 0;

// The operators below stand before those of the C++ library or of the sanitizer, which go on doing the work. One of theirs
// may call another one; that is still one allocation.
template <class... Others>
class Counted {
public:
    explicit Counted(const char* symbol) : next_(reinterpret_cast<Function*>(::dlsym(RTLD_NEXT, symbol))) {}

    void* operator()(std::size_t size, Others... others) const {
        const auto before = allocations, bytesBefore = allocatedBytes;
        void* memory = next_(size, others...);
        allocations = before + 1;
        allocatedBytes = bytesBefore + static_cast<long long>(size);
        return memory;
    }

private:
    using Function = void*(std::size_t, Others...);
    Function* next_;
};

} // namespace

void* operator new(std::size_t size) {
    static const Counted<> next("_Znwm");
    return next(size);
}

void* operator new[](std::size_t size) {
    static const Counted<> next("_Znam");
    return next(size);
}

void* operator new(std::size_t size, std::align_val_t alignment) {
    static const Counted<std::align_val_t> next("_ZnwmSt11align_val_t");
    return next(size, alignment);
}

void* operator new(std::size_t size, const std::nothrow_t& nothrow) noexcept {
    static const Counted<const std::nothrow_t&> next("_ZnwmRKSt9nothrow_t");
    return next(size, nothrow);
}

namespace lumistra::test {

AllocationCount::AllocationCount() : start_(allocations), startBytes_(allocatedBytes) {}

long long AllocationCount::Get() const {
    return allocations - start_;
}

long long AllocationCount::Bytes() const {
    return allocatedBytes - startBytes_;
}

} // namespace lumistra::test
