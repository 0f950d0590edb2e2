#pragma once

#include "base/Vector.h"

namespace lumistra {

// A Vector whose ends fail when it is empty.
template <class T>
class VList : public Vector<T> {
public:
    using Vector<T>::Vector;

    const T& FirstElement() const { return this->ElementAt(0); }
    const T& LastElement() const { return this->ElementAt(this->Size() - 1); }
};

} // namespace lumistra
