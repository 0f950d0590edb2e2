#pragma once
// One form on one surface, played on a host without a screen:
//
//     game.onUpdate = [&] { selected |= canvas.CheckKeyPulse(Canvas::KEY_SELECT); };
//     host->Press(keys::Return);
//     EXPECT_TRUE(selected);

#include "app/ApplicationHost.h"
#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "engine/Keys.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

namespace lumistra::test {

namespace keys = engine::keys;

class PlayedGame : public IApplication {
public:
    PlayedGame() { Init(this); }
    void OnConfigure() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override { forms.OnDraw(); }

    FormManagerBase forms;
    Ref<FormBase> form; // at the bottom of the stack
    std::function<void()> onUpdate;
    std::function<void(Graphics&)> onDraw;
    std::function<void(TouchEvent&)> onTouch;
    std::function<bool()> onBack; // true: taken
    int wheelMode = 0, wheelOrientation = 0;
};

class PlayedGameTest : public testing::Test {
protected:
    PlayedGameTest();
    ~PlayedGameTest() override;

    PlayedGame game;
    std::unique_ptr<TestHost> host;
    Canvas& canvas;
};

} // namespace lumistra::test
