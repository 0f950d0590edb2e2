#pragma once
// Base of a class that has one object at most, which everybody may ask for while it lives.

#include "core/Ref.h"

namespace lumistra {

template <class T>
class Single {
public:
    static Ptr<T> GetInstance() { return static_cast<T*>(instance_); }

protected:
    Single() { instance_ = this; }
    ~Single() { instance_ = nullptr; }

private:
    inline static Single* instance_ = nullptr;
};

} // namespace lumistra
