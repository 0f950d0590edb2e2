#include "services/Http.h"

#include "base/Hooks.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "services/Config.h"
#include "services/HttpObject.h"
#include "services/ServiceHooks.h"
#include "services/ServiceSettings.h"

#include <algorithm>
#include <functional>
#include <list>
#include <memory>
#include <mutex>

namespace lumistra {

namespace {

constexpr std::size_t KEPT_THREADS = 20;

// The request of one thread, the running or the last one.
struct HttpThread {
    JThread thread_;
    std::shared_ptr<HttpObject> http_;
    bool isRunning_ = false;
};

std::mutex threadsLock;

constexpr auto& Threads = Only<std::list<HttpThread>>; // the latest first

std::list<HttpThread>::iterator FindCaller() {
    return std::ranges::find_if(Threads(), [](const HttpThread& entry) { return JThread::IsCurrentThread(entry.thread_); });
}

// The thread that has rested longest makes room. The first one is the caller's.
void ForgetIdle(std::list<HttpThread>& threads) {
    for (auto entry = std::prev(threads.end()); entry != threads.begin(); --entry) {
        if (entry->isRunning_) continue;
        threads.erase(entry);
        return;
    }
}

// A new request for the calling thread.
std::shared_ptr<HttpObject> Begin() {
    const std::lock_guard guard(threadsLock);
    std::list<HttpThread>& threads = Threads();
    const auto caller = FindCaller();
    if (caller != threads.end()) {
        threads.splice(threads.begin(), threads, caller);
    } else {
        threads.push_front({JThread::CurrentThread(), nullptr, false});
        if (threads.size() > KEPT_THREADS) ForgetIdle(threads);
    }
    threads.front().http_ = std::make_shared<HttpObject>(Http::IsRetryEnable && !Http::NoRetry::IsOn());
    threads.front().isRunning_ = true;
    return threads.front().http_;
}

void End() {
    const std::lock_guard guard(threadsLock);
    const auto caller = FindCaller();
    if (caller == Threads().end()) return;
    caller->isRunning_ = false;
    Threads().splice(Threads().begin(), Threads(), caller);
}

// The request of the calling thread. One that has sent nothing, such as the UI thread, hears of the request that ended last.
std::shared_ptr<HttpObject> GetHttp() {
    const std::lock_guard guard(threadsLock);
    std::list<HttpThread>& threads = Threads();
    if (threads.empty()) return nullptr;
    auto entry = FindCaller();
    if (entry == threads.end()) entry = std::ranges::find_if(threads, [](const HttpThread& other) { return !other.isRunning_; });
    return entry == threads.end() ? threads.front().http_ : entry->http_;
}

auto Ask(const auto& question) {
    const std::shared_ptr<HttpObject> http = GetHttp();
    return http ? std::invoke(question, *http) : std::invoke_result_t<decltype(question), HttpObject&>();
}

} // namespace

std::vector<Bytes> Http::Connect(std::string_view url, const OptBytes& send, bool check, bool split) {
    const std::shared_ptr<HttpObject> http = Begin();
    const Finally end{&End};
    if (Config::DEBUG && isUiThread && serviceHooks.showToast) {
        serviceHooks.showToast("UIスレッドで通信が行われました。\niOS版ではフリーズします。\n" + std::string(url));
    }
    return http->Connect(url, send, check, split);
}

Bytes Http::Connect(std::string_view url, const OptBytes& send, bool check) {
    return std::move(Connect(url, send, check, false).at(0));
}

void Http::Interrupt() {
    const std::lock_guard guard(threadsLock);
    for (const HttpThread& entry : Threads()) {
        if (entry.isRunning_) entry.http_->Interrupt();
    }
}

int Http::GetErrorCode() {
    return Ask(&HttpObject::GetErrorCode);
}
std::string Http::GetErrorText() {
    return Ask(&HttpObject::GetErrorText);
}
std::string Http::GetErrorText2() {
    return Ask(&HttpObject::GetErrorText2);
}
std::string Http::GetErrorUrl() {
    return Ask(&HttpObject::GetErrorUrl);
}
int Http::PopErrorCode() {
    return Ask(&HttpObject::PopErrorCode);
}
std::string Http::PopErrorText() {
    return Ask(&HttpObject::PopErrorText);
}
std::string Http::PopErrorUrl() {
    return Ask(&HttpObject::PopErrorUrl);
}

std::string Http::GetHttpsUrl(std::string_view url) {
    std::string address(url);
    if (!Config::HTTPS) return address;
    for (const auto& [from, to] : service_settings::HTTP_TO_HTTPS) address = util::StringUtil::Replace(address, from, to);
    return util::StringUtil::Replace(address, "http://", "https://");
}

} // namespace lumistra
