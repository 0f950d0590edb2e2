// Starts every test program: no window, no sound card, and sanitizers that report only what is the program's own fault.

#include <gtest/gtest.h>

#include <cstdlib>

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

int main(int count, char** arguments) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ::setenv("ALSOFT_DRIVERS", "null", 0);
    ::setenv("ALSOFT_LOGLEVEL", "0", 0); // the sound device stays open until the end
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
