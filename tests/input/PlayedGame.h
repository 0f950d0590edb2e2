#pragma once
// One form on one surface, played on a host without a screen:
//
//     game.onUpdate = [&] { selected |= canvas.CheckKeyPulse(Canvas::KEY_SELECT); };
//     host->Press(keys::Return);
//     EXPECT_TRUE(selected);

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "core/Ref.h"
#include "engine/Keys.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "tests/support/ApplicationRun.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

namespace lumistra::test {

namespace keys = engine::keys;

// What the form and its surface do.
struct Script {
    std::function<void()> onUpdate;
    std::function<void(Graphics&)> onDraw;
    std::function<void(const MotionEvent&)> onRecord; // as the canvas tells the surface
    std::function<void(TouchEvent&)> onTouch;
    std::function<bool()> onBack; // true: taken
    std::function<void(const AppEvent&)> onEvent;
    int wheelMode = 0, wheelOrientation = 0;
};

class PlayedGame : public IApplication, public Script {
public:
    PlayedGame() { Init(this); }
    void OnConfigure() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override { forms.OnDraw(); }

    FormManagerBase forms;
    Ref<FormBase> form;    // at the bottom of the stack
    bool isEditor = false; // runs as in the engine's editor
};

class PlayedGameTest : public testing::Test {
protected:
    explicit PlayedGameTest(bool isEditor = false);
    ~PlayedGameTest() override;

    PlayedGame game;
    std::unique_ptr<TestHost> host;
    Canvas& canvas;
};

} // namespace lumistra::test
