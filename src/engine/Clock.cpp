#include "engine/Clock.h"

#include <atomic>
#include <ctime>
#include <memory>
#include <mutex>

namespace lumistra::engine {

namespace {

std::atomic<bool> isTest{false};
std::mutex testLock;
std::function<long long()>& TestTime() {
    static std::function<long long()>& time = *new std::function<long long()>;
    return time;
}

long long TestMillis() {
    const std::lock_guard guard(testLock);
    return TestTime() ? TestTime()() : 0;
}

long long Nanos(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * 1'000'000'000LL + time.tv_nsec;
}

} // namespace

long long Clock::WallMillis() {
    return isTest ? TestMillis() : Nanos(CLOCK_REALTIME) / 1'000'000;
}
long long Clock::SteadyNanos() {
    return isTest ? TestMillis() * 1'000'000 : Nanos(CLOCK_MONOTONIC);
}
long long Clock::BootMillis() {
    return isTest ? TestMillis() : Nanos(CLOCK_BOOTTIME) / 1'000'000;
}

void Clock::SetTestTime(std::function<long long()> wallMillis) {
    const std::lock_guard guard(testLock);
    isTest = wallMillis != nullptr;
    TestTime() = std::move(wallMillis);
}

} // namespace lumistra::engine
