#pragma once
// A screen whose first frame fails.

#include "core/Errors.h"
#include "game/frame/MyFormBase.h"

namespace lumistra::test {

class FailingForm : public MyFormBase {
public:
    FailingForm() : MyFormBase(0) {}
    const char* ClassName() const override { return "FailingForm"; }
    bool Update() override { throw FormatException("a fault"); }
};

} // namespace lumistra::test
