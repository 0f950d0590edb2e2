#pragma once
// Tells how often this thread called operator new since the count began:
//   const test::AllocationCount count;
//   DrawFrame();
//   EXPECT_EQ(count.Get(), 0);

#include "core/Array.h"

namespace lumistra::test {

class AllocationCount {
public:
    AllocationCount();
    long long Get() const;
    long long Bytes() const; // what was asked for, also when it has been freed again

private:
    const long long start_, startBytes_;
};

} // namespace lumistra::test
