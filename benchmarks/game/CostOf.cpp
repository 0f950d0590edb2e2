// Runs a program and prints how many seconds it took and how many megabytes it had at its peak: cost_of PROGRAM [OPTION...]
// A process of its own, since a program's peak counts from the memory of the one that starts it.

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>

int main(int, char** words) {
    const auto start = std::chrono::steady_clock::now();
    pid_t process = 0;
    int status = 0;
    rusage usage{};
    const int error = ::posix_spawn(&process, words[1], nullptr, nullptr, words + 1, environ);
    if (error != 0 || ::wait4(process, &status, 0, &usage) != process || status != 0) return EXIT_FAILURE;
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("%f %f\n", seconds.count(), static_cast<double>(usage.ru_maxrss) / 1024);
    return EXIT_SUCCESS;
}
