/*
 * Checks that AsyncThread::CallStatic asks the object a platform method returns until it stops
 * running and then hands out its result, and that it gives nothing without such an object or in
 * the host editor.
 */
#include "native/AsyncThread.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(AsyncThread, WaitsForTheResult) {
    Config::HOST_EDITOR = false;
    static int polls = 0;
    const Ref<engine::NativeObject> task = New<engine::NativeObject>(
        engine::NativeMethods{{"isRunning", [](engine::NativeArguments) { return engine::NativeValue(++polls < 3); }},
                              {"getResult", [](engine::NativeArguments) { return engine::NativeValue(std::string("done")); }}});
    engine::NativeClass& platform = engine::NativeClass::Define("test.Platform");
    platform.Method("start", [task](engine::NativeArguments) { return engine::NativeValue(task); })
        .Method("startNothing", [](engine::NativeArguments) { return engine::NativeValue(); });
    EXPECT_EQ(AsyncThread::CallStatic(&platform, "start", 1), "done");
    // ++polls < 3 holds for 1 and 2, so the third question ends the wait.
    EXPECT_EQ(polls, 3);
    EXPECT_FALSE(AsyncThread::CallStatic(&platform, "startNothing"));
    Config::HOST_EDITOR = true;
    EXPECT_FALSE(AsyncThread::CallStatic(&platform, "start"));
}

} // namespace
} // namespace lumistra
