/*
 * Collects page views as ready-made web addresses in a queue, keeps the queue in the preferences
 * and sends it from a thread of its own. Setup comes first; until then tracking, saving and
 * sending do nothing. It restores the stored queue, or records the first start, and then sends.
 * TrackPageView only adds and saves, so a new hit waits for a run that is still sending or for the
 * next DispatchPageView. The queue is shared between threads under its lock.
 */
#include "online/AnalyticsTracker.h"

#include "app/IApplication.h"
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JLocale.h"
#include "base/JRandom.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/Guid.h"
#include "services/HttpObject.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/ServiceSettings.h"

#include <atomic>
#include <cctype>
#include <deque>
#include <mutex>

namespace lumistra::zelun::analytics {

using util::StringUtil;

namespace {

constexpr const char* PREFERENCE = "_AnalyticsTracker";
constexpr const char* PAGE_VIEW = AnalyticsTracker::HIT_TYPES[0];
// Stands before the stored hits, so that even an empty queue is stored as "1". Setup can thus tell
// it from an empty preference, which means a first start.
constexpr char FORMAT_MARK = '1';

struct Queue {
    std::atomic<bool> isSetup{false};
    std::mutex lock;                                  // guards what follows
    std::deque<AnalyticsTracker::AnalyticsData> hits; // the oldest first
    // True while a thread is sending; it keeps a second one from sending the same hits.
    bool isSending = false;
};

constexpr auto& TheQueue = Only<Queue>;

// Puts a slash before each part, except before a first one that brings its own: "referrer" and "x"
// give "/referrer/x", and so do "/referrer" and "x". With packageName the package stands in front
// as the first folder.
std::string PagePath(bool packageName, const std::vector<std::string>& parts) {
    std::string path;
    for (const std::string& part : parts) path += (path.empty() && part.starts_with('/') ? "" : "/") + part;
    return packageName ? "/" + IApplication::GetPackageName() + path : path;
}

std::string HitAddress(std::string_view id, const std::string& page) {
    // The whole address is fixed when the hit is tracked, including its client id and random
    // number, so a repeated attempt sends exactly the same address.
    return std::string(service_settings::ANALYTICS_ENDPOINT) + "?&v=1&tid=" + std::string(id) +
           "&cid=" + AnalyticsTracker::MakeClientId() + "&t=" + PAGE_VIEW +
           "&dl=" + AnalyticsTracker::Encode(service_settings::ANALYTICS_PORTAL) +
           "&an=" + AnalyticsTracker::GetApplicationName() + "&dp=" + AnalyticsTracker::Encode(page) +
           "&z=" + std::to_string(JRandom().NextInt());
}

void Restore(const std::string& stored) {
    Queue& queue = TheQueue();
    const std::lock_guard guard(queue.lock);
    queue.hits.clear();
    for (const std::string& line : StringUtil::Split(stored.substr(1), "\n", true)) { // behind FORMAT_MARK
        // The fields are address, failed attempts and time, in the order in which Save joins them.
        // Both places must change together.
        const std::vector<std::string> fields = StringUtil::Split(line, "\t");
        queue.hits.push_back({fields.at(0), JInteger::ParseInt(fields.at(1)), JLong::ParseLong(fields.at(2))});
    }
}

// Where this installation came from is told once.
void TrackFirstStart() {
    const std::string referrer = ZelunPlugin::GetInstallReferrer(std::nullopt).value_or("");
    if (!referrer.empty()) {
        AnalyticsTracker::TrackPageView(true, service_settings::ANALYTICS_TRACKING_ID, {"referrer", referrer});
    } else if (!Config::HOST_EDITOR && !Config::DEBUG && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) {
        AnalyticsTracker::TrackPageView(true, service_settings::ANALYTICS_TRACKING_ID,
                                        {"noreferrer", JLocale::GetDefault().ToString()});
    }
}

// One after the other, until one fails: it and the rest wait for the next time, however often. Any answer will do, and the
// player is never asked.
void SendAll() {
    Queue& queue = TheQueue();
    for (;;) {
        std::string address;
        {
            // The lock is held only to copy the address, not during the connection, so others can
            // add hits meanwhile. They add at the back, and only this thread removes from the
            // front, so the front is still the same hit afterwards.
            const std::lock_guard guard(queue.lock);
            if (queue.hits.empty()) return;
            address = queue.hits.front().Url;
        }
        const bool isSent = Log::InfoOnFailure("page views", [&] { HttpObject(false).Connect(address, std::nullopt, false); });
        {
            const std::lock_guard guard(queue.lock);
            // A hit leaves the queue only after it was sent. If the program ends in between, it is
            // still stored and goes out again.
            if (isSent)
                queue.hits.pop_front();
            else
                ++queue.hits.front().Retry;
        }
        // Saved after each attempt, so the stored queue follows both removals and the count of
        // failures.
        AnalyticsTracker::Save();
        if (!isSent) return;
    }
}

} // namespace

void AnalyticsTracker::Setup() {
    Queue& queue = TheQueue();
    // The exchange lets only the first caller go on. The flag has to be set this early because
    // TrackFirstStart and Save below do nothing without it.
    if (queue.isSetup.exchange(true) || service_settings::ANALYTICS_ENDPOINT.empty()) return;
    Log::InfoOnFailure("page views", [] {
        const std::string stored = Preferences::GetString(PREFERENCE);
        if (stored.empty()) {
            TrackFirstStart();
            // Needed even if no hit was tracked: it stores the bare mark, so the next start is no
            // longer a first one.
            Save();
        } else {
            Restore(stored);
        }
        DispatchPageView();
    });
}

void AnalyticsTracker::TrackPageView(bool packageName, std::string_view id, const std::vector<std::string>& path) {
    Queue& queue = TheQueue();
    if (!queue.isSetup || service_settings::ANALYTICS_ENDPOINT.empty()) return;
    {
        // Built before the lock is taken, so other threads do not wait while the address is put
        // together.
        AnalyticsData hit{HitAddress(id, PagePath(packageName, path)), 0, ClockTime::GetTime()};
        const std::lock_guard guard(queue.lock);
        queue.hits.push_back(std::move(hit));
    }
    // Stands outside the block above, because Save may take the same lock, which a thread must not
    // take twice.
    Save();
}

void AnalyticsTracker::DispatchPageView() {
    Queue& queue = TheQueue();
    {
        const std::lock_guard guard(queue.lock);
        if (!queue.isSetup || Config::HOST_EDITOR || queue.hits.empty() || queue.isSending) return;
        // Set under the same lock as the check, so two callers at once cannot both start a thread.
        queue.isSending = true;
    }
    JThread([&queue] {
        // Clears the mark however SendAll ends; if it stayed set, nothing would be sent until the
        // next start of the program.
        const Finally end{[&queue] {
            const std::lock_guard guard(queue.lock);
            queue.isSending = false;
        }};
        SendAll();
    }).Start();
}

void AnalyticsTracker::Save() {
    Queue& queue = TheQueue();
    if (!queue.isSetup) return;
    // The queue is read when this step runs, not when Save is called, so it writes the state of
    // that moment. The lock is released again before the preferences are written.
    OnUiThread([&queue] {
        std::string hits;
        {
            const std::lock_guard guard(queue.lock);
            for (const AnalyticsData& hit : queue.hits)
                StringUtil::JoinTo(hits, "\n", StringUtil::Join("\t", hit.Url, hit.Retry, hit.Date));
        }
        Log::InfoOnFailure("page views", [&hits] { Preferences::Keep(PREFERENCE, FORMAT_MARK + hits); });
    });
}

std::string AnalyticsTracker::MakeClientId() {
    // Nothing is kept here: a new id is made at each call, and so for each hit.
    return MakeGuid();
}

// Works byte by byte: a space becomes %20, and an é in UTF-8 becomes %C3%A9. The bytes are taken
// as unsigned, since isalnum does not allow negative values and the shift must give an index from
// 0 to 15.
std::string AnalyticsTracker::Encode(std::string_view text) {
    static constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string coded;
    for (const unsigned char sign : text) {
        if (std::isalnum(sign) || sign == '-' || sign == '.' || sign == '_' || sign == '~') {
            coded += static_cast<char>(sign);
        } else {
            coded += '%';
            coded += DIGITS[sign >> 4];
            coded += DIGITS[sign & 15];
        }
    }
    return coded;
}

std::string AnalyticsTracker::GetApplicationName() {
    const std::string package = IApplication::GetPackageName();
    // "a.b.game" gives "game". Without a dot rfind returns npos, and npos + 1 wraps to 0, so the
    // whole name is taken.
    return package.substr(package.rfind('.') + 1);
}

} // namespace lumistra::zelun::analytics
