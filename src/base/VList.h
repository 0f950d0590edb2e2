#pragma once
// A Vector whose ends fail when it is empty.

#include "base/Vector.h"

namespace lumistra {

template <class T>
class VList : public Vector<T> {
public:
    using Vector<T>::Vector;

    const T& FirstElement() const { return this->ElementAt(0); }
    const T& LastElement() const { return this->ElementAt(this->Size() - 1); }
};

} // namespace lumistra
