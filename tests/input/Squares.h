#pragma once
// Stands in for the framework's own pictures: every animation, and the ripple, is a red square of 80 pixels around its point.

#include "app/Vuvevuvu.h"

namespace lumistra::test {

class Squares {
public:
    Squares();
    ~Squares() { R::Library::Vuvevuvu::SetResource(nullptr); }
    Squares(const Squares&) = delete;
};

} // namespace lumistra::test
