/*
 * Sends from the front of a list guarded by lock_, and releases the lock while the callback works,
 * so Add and Count need not wait for a connection. isRunning_ stays set across those gaps and
 * keeps a second run out until ended_ wakes it. A task that was not sent moves behind the others,
 * so it does not block them in the next run.
 */
#include "online/DeferredRequests.h"

#include "base/ClockTime.h"
#include "core/Finally.h"
#include "services/StreamUtil.h"

#include <algorithm>

namespace lumistra {

namespace {

// A task has no id, so its time, address and body together tell whether the front is still the one
// that was sent.
bool IsSame(const ConnectTask& a, const ConnectTask& b) {
    return a.time_ == b.time_ && a.url_.Get() == b.url_.Get() && a.send_ == b.send_;
}

} // namespace

bool ConnectTask::MayRetry(std::int64_t now) const {
    constexpr std::int64_t DAY = 86400000;
    // Only whole days count: with dayMax_ 3, a task of 71 hours gives 2 and stays, one of 72 hours
    // gives 3 and is too old.
    const bool isTooOld = dayMax_ != NO_LIMIT && (now - time_) / DAY >= dayMax_;
    const bool hasFailedTooOften = countMax_ != NO_LIMIT && count_ >= countMax_;
    return !isTooOld && !hasFailedTooOften;
}

void ConnectTask::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, url_.Get());
    StreamUtil::WriteBoolean(stream, send_.has_value());
    if (send_) StreamUtil::Write(stream, *send_, true);
    StreamUtil::WriteLong(stream, time_);
    for (const int value : {count_, dayMax_, countMax_}) StreamUtil::WriteByte(stream, value);
}

// Must read in the order in which Serialize writes; the flag tells whether a body follows.
void ConnectTask::Deserialize(InputStream& stream) {
    url_.Set(StreamUtil::ReadText(stream));
    send_ = StreamUtil::ReadBoolean(stream) ? StreamUtil::Read(stream, true) : std::nullopt;
    time_ = StreamUtil::ReadLong(stream);
    for (int* const value : {&count_, &dayMax_, &countMax_}) *value = StreamUtil::ReadByte(stream);
}

void DeferredRequests::Add(ConnectTask task) {
    // Limits are stored as single bytes, hence the cap: 250 becomes 100, while NO_LIMIT is below
    // it and stays.
    task.countMax_ = std::min(task.countMax_, ConnectTask::HIGHEST_LIMIT);
    task.dayMax_ = std::min(task.dayMax_, ConnectTask::HIGHEST_LIMIT);
    const std::lock_guard guard(lock_);
    tasks_.push_back(std::move(task));
}

int DeferredRequests::Count() const {
    const std::lock_guard guard(lock_);
    return static_cast<int>(tasks_.size());
}

void DeferredRequests::Run(const std::function<Outcome(const ConnectTask& task)>& send) {
    std::unique_lock guard(lock_);
    ended_.wait(guard, [this] { return !isRunning_; });
    isRunning_ = true;
    const Finally end{[&] {
        // If send throws, the lock is still released here, and isRunning_ may change only under
        // it.
        if (!guard) guard.lock();
        isRunning_ = false;
        ended_.notify_one();
    }};
    while (!tasks_.empty()) {
        ConnectTask task = tasks_.front();
        guard.unlock();
        const Outcome outcome = send(task);
        const std::int64_t now = ClockTime::GetTime();
        guard.lock();
        // Others only append meanwhile, but another record may have been read, with requests of its own.
        const bool isListed = !tasks_.empty() && IsSame(tasks_.front(), task);
        if (isListed) tasks_.pop_front();
        if (outcome == Outcome::SENT) continue;
        // This counts on the copy, so the failure is remembered only if the copy is put back
        // below.
        if (outcome == Outcome::FAILED) ++task.count_;
        const bool isKept = outcome == Outcome::CLOSED || task.MayRetry(now);
        if (isListed && isKept) tasks_.push_back(std::move(task));
        return;
    }
}

void DeferredRequests::Write(OutputStream& stream) const {
    const std::lock_guard guard(lock_);
    StreamUtil::WriteList(stream, tasks_);
}

void DeferredRequests::Read(InputStream& stream) {
    const std::lock_guard guard(lock_);
    StreamUtil::ReadList(stream, tasks_);
}

} // namespace lumistra
