#include "game/map/TouchEffect.h"

#include "engine/DebugLog.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "tests/game/WorldPicture.h"
#include "tests/world/TestWorld.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

TEST(TouchEffectTest, AFailedOneLeavesTheRestOfThePictureAlone) {
    const TestWorld world; // with its packed pictures
    GameView view;
    view.SetScaleRatio(200);
    const auto next = [](Graphics& g) { g.FillRect(10, 10, 20, 10, Graphics::RED); };
    const SameLook look = {"what is drawn next",
                           [&](Graphics& g) {
                               TouchEffectManager& effects = TouchEffectManager::GetInstance();
                               effects.AddEffect(view, TouchEffect::ID_MAPCHIP, 0, 0); // of an object that there is not
                               effects.Draw(g);
                               effects.Clear();
                               next(g);
                           },
                           next};
    look.Expect();
    EXPECT_EQ(engine::Failures::Count(), 1);
    engine::Failures::Reset();
}

} // namespace
} // namespace lumistra::test
