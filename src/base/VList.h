#pragma once
// A Vector whose ends fail when it is empty.

#include "base/Vector.h"

namespace lumistra {

template <class T>
class VList : public Vector<T> {
public:
    using Vector<T>::Vector;
    explicit VList(std::span<const T> list) {
        for (const T& element : list) this->AddElement(element);
    }

    const T& FirstElement() const { return this->ElementAt(0); }
    const T& LastElement() const { return this->ElementAt(this->Size() - 1); }
};

} // namespace lumistra
