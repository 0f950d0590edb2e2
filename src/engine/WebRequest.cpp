/*
 * Sends HTTP requests in the background and lets their owner ask for the outcome. A WebRequest
 * shares a WebTransfer with the transfer thread: Add queues it, Work wraps it in a Running and
 * lets curl move the bytes, and Finish stores the error and sets isDone. Once that is set, the
 * owner may read error and reply without a lock. Destroying the request sets isCancelled and wakes
 * the thread if the transfer is not done, and the thread then drops it.
 */
#include "engine/WebRequest.h"

#include "core/Lasting.h"
#include "engine/Curl.h"

#include <atomic>
#include <mutex>
#include <string_view>
#include <thread>

namespace lumistra::engine {

// A request on its way. One thread moves the bytes of all of them.
struct WebTransfer {
    std::string address;
    OptBytes body; // none asks with GET, anything else is posted
    std::string bodyType;

    std::atomic<bool> isCancelled{false};
    std::atomic<bool> isDone{false}; // from here on what follows belongs to the request's owner
    std::string error, reply;
};

namespace {

constexpr long CONNECT_SECONDS = 20;
constexpr long STALL_SECONDS = 60; // without a byte; it matters for requests that nobody else ends
constexpr std::size_t LARGEST_REPLY = std::size_t(256) << 20;
constexpr int LONGEST_SLEEP_MILLIS = 60'000;

constexpr auto& CertificateFile = Only<std::string, WebTransfer>;

// Newer forms of HTTP send no reason, and callers compare the whole text.
const char* Reason(long status) {
    switch (status) {
    case 300: return "Multiple Choices";
    case 301: return "Moved Permanently";
    case 302: return "Found";
    case 303: return "See Other";
    case 304: return "Not Modified";
    case 307: return "Temporary Redirect";
    case 308: return "Permanent Redirect";
    case 400: return "Bad Request";
    case 401: return "Unauthorized";
    case 402: return "Payment Required";
    case 403: return "Forbidden";
    case 404: return "Not Found";
    case 405: return "Method Not Allowed";
    case 406: return "Not Acceptable";
    case 407: return "Proxy Authentication Required";
    case 408: return "Request Timeout";
    case 409: return "Conflict";
    case 410: return "Gone";
    case 411: return "Length Required";
    case 412: return "Precondition Failed";
    case 413: return "Content Too Large";
    case 414: return "URI Too Long";
    case 415: return "Unsupported Media Type";
    case 416: return "Range Not Satisfiable";
    case 417: return "Expectation Failed";
    case 421: return "Misdirected Request";
    case 422: return "Unprocessable Content";
    case 426: return "Upgrade Required";
    case 428: return "Precondition Required";
    case 429: return "Too Many Requests";
    case 431: return "Request Header Fields Too Large";
    case 451: return "Unavailable For Legal Reasons";
    case 500: return "Internal Server Error";
    case 501: return "Not Implemented";
    case 502: return "Bad Gateway";
    case 503: return "Service Unavailable";
    case 504: return "Gateway Timeout";
    case 505: return "HTTP Version Not Supported";
    case 511: return "Network Authentication Required";
    default: return "Unknown";
    }
}

// Curl would take the first part of the path for a missing host.
bool HasHost(std::string_view address) {
    const std::size_t scheme = address.find("://");
    if (scheme == std::string_view::npos) return false;
    const std::string_view rest = address.substr(scheme + 3);
    return rest.find_first_of("/:?#") != 0 && !rest.empty();
}

std::size_t Receive(char* data, std::size_t, std::size_t count, void* reply) {
    auto& text = *static_cast<std::string*>(reply);
    // Taking fewer bytes than were offered makes curl end the transfer with a write error, so a
    // reply stays within 256 MiB.
    if (text.size() + count > LARGEST_REPLY) return 0;
    text.append(data, count);
    return count;
}

// One transfer in the hands of curl.
class Running {
public:
    explicit Running(std::shared_ptr<WebTransfer> transfer) : transfer_(std::move(transfer)), curl_(Curl::Get().easy_init()) {
        Set(CURLOPT_URL, transfer_->address.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        // The first address may be http, but a redirect to http ends with an error.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 5L);
        // Keeps curl from using signals for its time limits, which would disturb a program with
        // several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L); // a cancelled transfer does not wait until its host's name was found
        Set(CURLOPT_CONNECTTIMEOUT, CONNECT_SECONDS);
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        // Works together with the limit above: less than 1 byte per second for 60 seconds ends the
        // transfer.
        Set(CURLOPT_LOW_SPEED_TIME, STALL_SECONDS);
        Set(CURLOPT_WRITEFUNCTION, &Receive);
        // Curl writes straight into the shared transfer, which transfer_ keeps alive even when the
        // request is gone.
        Set(CURLOPT_WRITEDATA, &transfer_->reply);
        if (!CertificateFile().empty()) Set(CURLOPT_CAINFO, CertificateFile().c_str());
        if (transfer_->body) SetBody(*transfer_->body);
    }
    ~Running() {
        // The handle goes first because it still points to the headers, and to data in transfer_,
        // which is released after this body.
        Curl::Get().easy_cleanup(curl_);
        Curl::Get().slist_free_all(headers_);
    }
    Running(const Running&) = delete;

    CURL* Handle() const { return curl_; }
    bool IsCancelled() const { return transfer_->isCancelled; }

    void Finish(CURLcode result) {
        long status = 0;
        Curl::Get().easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
        // A failed transfer or a status from 300 on sets an error; the body of a 404 page still
        // stays in reply.
        if (result != CURLE_OK)
            transfer_->error = Curl::Get().easy_strerror(result);
        else if (status >= 300)
            transfer_->error = std::to_string(status) + " " + Reason(status);
        // Comes last: once the owner sees true, it reads error and may move reply out, so nothing
        // may be written after this.
        transfer_->isDone = true;
    }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        Curl::Get().easy_setopt(curl_, option, value);
    }
    void SetBody(const Bytes& body) {
        headers_ = Curl::Get().slist_append(headers_, ("Content-Type: " + transfer_->bodyType).c_str());
        // An empty Expect header stops curl from asking the server for leave before larger bodies
        // and waiting for the answer.
        headers_ = Curl::Get().slist_append(headers_, "Expect:");
        Set(CURLOPT_HTTPHEADER, headers_);
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        // Curl does not copy the body, so transfer_ must keep it. An empty body still needs a
        // pointer that is not null, or curl would ask a read callback for data.
        Set(CURLOPT_POSTFIELDS, body.IsEmpty() ? "" : reinterpret_cast<const char*>(body.data()));
    }

    const std::shared_ptr<WebTransfer> transfer_;
    CURL* const curl_;
    curl_slist* headers_ = nullptr;
};

// Requests are added from any thread. This one hands them to curl, which then tells when one is done.
class TransferThread {
public:
    TransferThread() {
        Curl::Get().global_init(CURL_GLOBAL_DEFAULT);
        multi_ = Curl::Get().multi_init();
        std::thread([this] { Work(); }).detach();
    }

    void Add(std::shared_ptr<WebTransfer> transfer) {
        {
            const std::lock_guard guard(lock_);
            added_.push_back(std::move(transfer));
        }
        Wake();
    }
    // A wake-up sent while the thread is not polling is kept, and the next multi_poll returns at
    // once, so a new request does not wait out the long sleep.
    void Wake() { Curl::Get().multi_wakeup(multi_); }

private:
    [[noreturn]] void Work() {
        for (;;) {
            StartAdded();
            // Follows StartAdded, so that a request cancelled while it was queued is removed
            // before curl moves a byte for it.
            RemoveWhere([](const Running& running) { return running.IsCancelled(); });
            int count = 0;
            Curl::Get().multi_perform(multi_, &count);
            FinishDone();
            Curl::Get().multi_poll(multi_, nullptr, 0, LONGEST_SLEEP_MILLIS, nullptr); // until bytes come, or Wake
        }
    }
    void StartAdded() {
        std::vector<std::shared_ptr<WebTransfer>> added;
        {
            const std::lock_guard guard(lock_);
            // The lock covers only the swap; setting up the handles does not hold up threads that
            // call Add.
            added.swap(added_);
        }
        for (std::shared_ptr<WebTransfer>& transfer : added) {
            running_.push_back(std::make_unique<Running>(std::move(transfer)));
            Curl::Get().multi_add_handle(multi_, running_.back()->Handle());
        }
    }
    void FinishDone() {
        int left = 0;
        while (const CURLMsg* message = Curl::Get().multi_info_read(multi_, &left)) {
            // Both values are copied first because removing the handle makes the message invalid.
            CURL* const curl = message->easy_handle;
            const CURLcode result = message->data.result;
            RemoveWhere([&](Running& running) {
                if (running.Handle() != curl) return false;
                running.Finish(result);
                return true;
            });
        }
    }
    template <class Test>
    void RemoveWhere(const Test& isEnded) {
        std::erase_if(running_, [&](const std::unique_ptr<Running>& running) {
            if (!isEnded(*running)) return false;
            // A handle has to leave multi_ before erase_if destroys its Running, which cleans it
            // up.
            Curl::Get().multi_remove_handle(multi_, running->Handle());
            return true;
        });
    }

    CURLM* multi_ = nullptr;
    std::vector<std::unique_ptr<Running>> running_;
    std::mutex lock_;
    std::vector<std::shared_ptr<WebTransfer>> added_;
};

constexpr auto& TheThread = Only<TransferThread>; // runs until the process ends

std::string Escape(const std::string& text) {
    const std::unique_ptr<char, decltype(&::curl_free)> escaped(
        Curl::Get().easy_escape(nullptr, text.data(), static_cast<int>(text.size())), Curl::Get().free);
    return escaped ? escaped.get() : "";
}

} // namespace

WebRequest::WebRequest(std::string address, OptBytes body, std::string bodyType) : transfer_(std::make_shared<WebTransfer>()) {
    transfer_->address = std::move(address);
    transfer_->body = std::move(body);
    transfer_->bodyType = std::move(bodyType);
    // Without a host nothing is queued: the request is done at once, with the text curl gives for
    // a failed connection.
    if (HasHost(transfer_->address)) {
        TheThread().Add(transfer_);
    } else {
        transfer_->error = Curl::Get().easy_strerror(CURLE_COULDNT_CONNECT);
        transfer_->isDone = true;
    }
}

WebRequest WebRequest::Get(std::string address) {
    return WebRequest(std::move(address), std::nullopt, {});
}

WebRequest WebRequest::Post(std::string address, Bytes body, std::string bodyType) {
    return WebRequest(std::move(address), std::move(body), std::move(bodyType));
}

WebRequest WebRequest::PostForm(std::string address, const std::vector<std::pair<std::string, std::string>>& fields) {
    std::string body;
    for (const auto& [name, value] : fields) {
        // The fields ("a", "1 2") and ("b", "x") give "a=1%202&b=x".
        if (!body.empty()) body += '&';
        body += Escape(name) + "=" + Escape(value);
    }
    return Post(std::move(address), Bytes(AsBytes(body)), "application/x-www-form-urlencoded");
}

WebRequest::WebRequest(WebRequest&&) noexcept = default;

WebRequest& WebRequest::operator=(WebRequest&& other) noexcept {
    // The swap hands the former transfer to other, whose destructor cancels it.
    std::swap(transfer_, other.transfer_);
    return *this;
}

WebRequest::~WebRequest() {
    // A moved-from request has no transfer and nothing to cancel.
    if (!transfer_) return;
    transfer_->isCancelled = true;
    if (!transfer_->isDone) TheThread().Wake();
}

bool WebRequest::IsDone() const {
    return transfer_->isDone;
}

std::string WebRequest::Error() const {
    // Empty while the request runs and also after success, so IsDone has to tell the two apart.
    return IsDone() ? transfer_->error : "";
}

Bytes WebRequest::TakeReply() {
    // The text is moved out, so a second call gives nothing.
    return IsDone() ? Bytes(AsBytes(std::exchange(transfer_->reply, {}))) : Bytes();
}

void WebRequest::SetCertificateFile(std::string path) {
    CertificateFile() = std::move(path);
}

} // namespace lumistra::engine
