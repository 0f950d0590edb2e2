#pragma once
// What a TestHost starts to play an application:
//
//     Main game;
//     host.Start<ApplicationRun>(game);
//     ...
//     host.End(); // before the game goes
//
// Workers end with it, so that none of them meets the end of what it uses.

#include "app/ApplicationHost.h"
#include "base/JThread.h"
#include "engine/Audio.h"

#include <gtest/gtest.h>

namespace lumistra::test {

class ApplicationRun : public ApplicationHost {
public:
    explicit ApplicationRun(IApplication& app) : ApplicationHost(app) {
        JThread::abort_ = false; // another test has ended its program
        engine::Audio::SetPaused(false);
    }
    ~ApplicationRun() override {
        constexpr int LONGEST_MILLIS = 60'000; // sanitizers are slow on a busy machine
        EXPECT_TRUE(JThread::EndAll(LONGEST_MILLIS)) << "a worker goes on after the end";
        engine::Audio::SetPaused(true); // its thread goes on, and must not meet the end of the sound library
    }
};

} // namespace lumistra::test
