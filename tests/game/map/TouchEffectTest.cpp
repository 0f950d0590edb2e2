/*
 * Compares what the touch effects draw with a plain drawing of the same picture. SameLook takes
 * both as functions and Expect holds them against each other. The effect manager is a singleton,
 * so each drawing clears it again, or its effects would show up in later pictures.
 */
#include "game/map/TouchEffect.h"

#include "engine/Clock.h"
#include "engine/DebugLog.h"
#include "game/draw/Chips.h"
#include "game/map/GameView.h"
#include "graphics/context/Graphics.h"
#include "tests/game/WorldPicture.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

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
                               // mapchip_ is left as AddEffect set it, so drawing fails. Draw has
                               // to catch that and put the scale and render mode back, or the
                               // rectangle that follows would look different.
                               effects.AddEffect(view, TouchEffect::ID_MAPCHIP, 0, 0); // of an object that there is not
                               effects.Draw(g);
                               effects.Clear();
                               next(g);
                           },
                           next};
    look.Expect();
    EXPECT_EQ(engine::Failures::Count(), 1);
    // The count is shared by the whole program and would otherwise reach the next test.
    engine::Failures::Reset();
}

TEST(TouchEffectTest, WhatIsBuiltSwellsFromItsPlace) {
    const TestWorld world;
    const engine::ManualClock clock; // stands at the first step
    GameView view;
    view.SetScaleRatio(200);
    constexpr CameraPoint PLACE = {10, 10};
    // The place of the effect comes from this static, not from the 0, 0 given to AddEffect.
    ShelfData::effect_pos = PLACE;
    const AppData& game = AppData::GetInstance();
    const int chip = game.tables.shelfData_[TestWorld::RowOf("shelfData", "plant")].mapchipDataId_;
    const SameLook look = {"a plant",
                           [&](Graphics& g) {
                               TouchEffectManager& effects = TouchEffectManager::GetInstance();
                               effects.AddEffect(view, TouchEffect::ID_MAPCHIP, 0, 0)->mapchip_ = chip;
                               effects.Draw(g);
                               effects.Clear();
                           },
                           [&](Graphics& g) {
                               // At the first step the plant has not grown yet: it has its plain
                               // size under the view's scale of 200, and is added to the picture
                               // with 128 and 127.
                               g.Scale(200);
                               g.PushRenderMode(Graphics::OP_ADD, 128, 127);
                               DrawMapchip(g, PLACE.x, PLACE.y, 0, game.tables.mapchipData_[chip]);
                               g.PopRenderMode();
                           }};
    look.Expect();
}

} // namespace
} // namespace lumistra::test
