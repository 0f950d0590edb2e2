#pragma once
// For tests that draw through a context of their own: it is new for each test.

#include "graphics/context/Graphics.h"
#include "services/Config.h"
#include "tests/engine/DrawingTest.h"

namespace lumistra {

class ContextTest : public engine::DrawingTest {
protected:
    void SetUp() override {
        Config::PRINT = Config::HOST_EDITOR = false;
        DrawingTest::SetUp();
        g.Init(nullptr);
        g.ResetRender();
    }

    Graphics g;
};

} // namespace lumistra
