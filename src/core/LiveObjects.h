#pragma once
// Counts living objects by class, so that tests and the end of the program can tell what was left behind.

#include "core/Lasting.h"

#include <atomic>
#include <map>
#include <string>

namespace lumistra {

class LiveCounter {
public:
    explicit LiveCounter(const char* className);
    std::atomic<int> alive{0};

    // Classes with living objects and how many there are.
    static std::map<std::string, int> Report();
};

// Base of a class whose objects are counted under T::CLASS_NAME.
template <class T>
class Counted {
protected:
    Counted() { ++Counter().alive; }
    Counted(const Counted&) : Counted() {}
    Counted& operator=(const Counted&) = default;
    ~Counted() { --Counter().alive; }

private:
    static LiveCounter& Counter() {
        static LiveCounter& counter = Lasting(new LiveCounter(T::CLASS_NAME));
        return counter;
    }
};

} // namespace lumistra
