// Starts every test program: no window, no sound card, and sanitizers that report only what is the program's own fault.

#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

extern "C" {
// Leaks are told by the module that made them, so the graphics drivers stay loaded until the end.
int dlclose(void*) {
    return 0;
}

// The leak check misreads the thread-local memory of libraries that were loaded late, and crashes, unless it leaves it out.
const char* __asan_default_options() {
    return "detect_stack_use_after_return=1:check_initialization_order=1:intercept_tls_get_addr=0";
}
const char* __ubsan_default_options() {
    return "print_stacktrace=1";
}
const char* __tsan_default_options() {
    return "ignore_noninstrumented_modules=1:second_deadlock_stack=1";
}
}

namespace {

// Each test starts the program anew, as under ctest: what it sets and begins lives as long as its process.
int RunEachAlone() {
    std::string failed;
    const testing::UnitTest& program = *testing::UnitTest::GetInstance();
    for (int i = 0; i < program.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *program.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); ++j) {
            const std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
            const pid_t child = ::fork();
            if (child == 0) {
                GTEST_FLAG_SET(filter, name);
                return RUN_ALL_TESTS();
            }
            int status = 0;
            if (child < 0 || ::waitpid(child, &status, 0) != child || status != 0) failed += "\n  " + name;
        }
    }
    std::cout << (failed.empty() ? "All tests passed." : "Failed:" + failed) << std::endl;
    return failed.empty() ? 0 : 1;
}

} // namespace

int main(int count, char** arguments) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ::setenv("ALSOFT_DRIVERS", "null", 0);
    ::setenv("ALSOFT_LOGLEVEL", "0", 0); // the sound device stays open until the end
    testing::InitGoogleTest(&count, arguments);
    const bool isWhole = GTEST_FLAG_GET(filter) == "*" && !GTEST_FLAG_GET(list_tests);
    return isWhole ? RunEachAlone() : RUN_ALL_TESTS();
}
