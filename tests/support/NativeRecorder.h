#pragma once
// Stands in for a class of the platform: keeps what it was asked and answers as the test says.
//
//     NativeRecorder utility("zelun.android.plugin.Utility");
//     utility.Answer("getParam", std::string("value"));
//     ...
//     EXPECT_EQ(utility.TakeCalls(), std::vector<std::string>{"getParam(\"key\")"});

#include "engine/NativeClass.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::test {

class NativeRecorder {
public:
    explicit NativeRecorder(std::string_view className);
    ~NativeRecorder();
    NativeRecorder(const NativeRecorder&) = delete;

    // Methods without an answer give nothing.
    void Answer(std::string_view method, engine::NativeValue answer);

    // The calls since the last time, with arguments as they would stand in code: 1, 1L, 1.5f, true, "text", {1, 2}, none.
    std::vector<std::string> TakeCalls();

private:
    void Record(std::string_view method, engine::NativeArguments arguments);

    const std::string className_;
    std::vector<std::string> calls_;
};

} // namespace lumistra::test
