#pragma once
// Requests that must not be lost: they wait, across restarts too, until a server has answered them. From any thread.

#include "core/Array.h"
#include "services/SecureString.h"

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>

namespace lumistra {

class InputStream;
class OutputStream;

struct ConnectTask {
    static constexpr int NO_LIMIT = -1, HIGHEST_LIMIT = 100;

    SecureString url_; // whole, with its scrambled query
    OptBytes send_;
    std::int64_t time_ = 0;                       // of its deferral, by the trusted clock
    int count_ = 0;                               // failures
    int dayMax_ = NO_LIMIT, countMax_ = NO_LIMIT; // after so many days or failures it is given up

    bool MayRetry(std::int64_t now) const;
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

class DeferredRequests {
public:
    void Add(ConnectTask task);
    int Count() const;
    enum class Outcome { SENT, FAILED, CLOSED }; // a closed server is nobody's failure
    // Sends one after the other. The first that is not sent goes to the end, or is given up, and ends the run. One run at a
    // time: a second one waits. A request stays listed until it is answered, so none is lost when the program ends.
    void Run(const std::function<Outcome(const ConnectTask& task)>& send);

    void Write(OutputStream& stream) const;
    void Read(InputStream& stream);

private:
    mutable std::mutex lock_;
    std::condition_variable ended_;
    bool isRunning_ = false;
    std::deque<ConnectTask> tasks_;
};

} // namespace lumistra
