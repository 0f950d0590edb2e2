#include "engine/WebRequest.h"

#include "core/Errors.h"

#include <atomic>
#include <mutex>
#include <thread>

#include <curl/curl.h>

namespace lumistra::engine {

// Shared by the request object and the thread that moves the bytes, so that either may go first.
struct WebRequest::Transfer {
    std::string address, contentType;
    Bytes body;
    bool isPost = false;
    std::atomic<bool> isCancelled{false}, isDone{false};
    std::mutex lock; // guards what follows
    std::string error;
    std::string reply;
};

namespace {

constexpr long CONNECT_SECONDS = 20;
constexpr std::size_t LARGEST_REPLY = std::size_t(256) << 20;

std::string& CertificateFile() {
    static std::string& file = *new std::string;
    return file;
}

// HTTP/2 sends no reason, and callers compare the whole text.
const char* Reason(long status) {
    switch (status) {
    case 301: return "Moved Permanently";
    case 302: return "Found";
    case 304: return "Not Modified";
    case 400: return "Bad Request";
    case 401: return "Unauthorized";
    case 403: return "Forbidden";
    case 404: return "Not Found";
    case 405: return "Method Not Allowed";
    case 408: return "Request Timeout";
    case 409: return "Conflict";
    case 410: return "Gone";
    case 413: return "Payload Too Large";
    case 429: return "Too Many Requests";
    case 500: return "Internal Server Error";
    case 501: return "Not Implemented";
    case 502: return "Bad Gateway";
    case 503: return "Service Unavailable";
    case 504: return "Gateway Timeout";
    default: return "Error";
    }
}

bool HasHost(std::string_view address) {
    const std::size_t scheme = address.find("://");
    if (scheme == std::string_view::npos) return false;
    const std::string_view rest = address.substr(scheme + 3);
    return !rest.empty() && rest[0] != '/' && rest[0] != ':' && rest[0] != '?';
}

std::size_t Receive(char* data, std::size_t size, std::size_t count, void* reply) {
    auto& text = *static_cast<std::string*>(reply);
    if (text.size() + size * count > LARGEST_REPLY) return 0;
    text.append(data, size * count);
    return size * count;
}

int CheckCancelled(void* isCancelled, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return *static_cast<std::atomic<bool>*>(isCancelled) ? 1 : 0;
}

} // namespace

static std::string Perform(CURL* curl, const std::string& address, const std::string& contentType, const Bytes& body, bool isPost,
                           std::atomic<bool>& isCancelled, std::string& reply) {
    curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, CONNECT_SECONDS);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &CheckCancelled);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &isCancelled);
    if (!CertificateFile().empty()) curl_easy_setopt(curl, CURLOPT_CAINFO, CertificateFile().c_str());
    curl_slist* headers = nullptr;
    if (isPost) {
        headers = curl_slist_append(headers, ("Content-Type: " + contentType).c_str());
        headers = curl_slist_append(headers, "Expect:");
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, reinterpret_cast<const char*>(body.data() ? body.data() : nullptr));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        if (body.IsEmpty()) curl_easy_setopt(curl, CURLOPT_POSTFIELDS, "");
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    }
    const CURLcode result = curl_easy_perform(curl);
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    curl_slist_free_all(headers);
    if (result != CURLE_OK) return curl_easy_strerror(result);
    return status >= 300 ? std::to_string(status) + " " + Reason(status) : "";
}

WebRequest::WebRequest(std::shared_ptr<Transfer> transfer) : transfer_(std::move(transfer)) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK || !HasHost(transfer_->address)) {
        transfer_->error = "Cannot connect to destination host";
        transfer_->isDone = true;
        return;
    }
    std::thread([transfer = transfer_] {
        std::string reply, error = "out of memory";
        if (CURL* curl = curl_easy_init()) {
            error = Perform(curl, transfer->address, transfer->contentType, transfer->body, transfer->isPost,
                            transfer->isCancelled, reply);
            curl_easy_cleanup(curl);
        }
        {
            const std::lock_guard guard(transfer->lock);
            transfer->error = std::move(error);
            transfer->reply = std::move(reply);
        }
        transfer->isDone = true;
    }).detach();
}

WebRequest WebRequest::Get(const std::string& address) {
    auto transfer = std::make_shared<Transfer>();
    transfer->address = address;
    return WebRequest(std::move(transfer));
}

WebRequest WebRequest::Post(const std::string& address, Bytes body, const std::string& contentType) {
    auto transfer = std::make_shared<Transfer>();
    transfer->address = address;
    transfer->contentType = contentType;
    transfer->body = std::move(body);
    transfer->isPost = true;
    return WebRequest(std::move(transfer));
}

WebRequest WebRequest::PostForm(const std::string& address, const std::vector<std::pair<std::string, std::string>>& fields) {
    static constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string body;
    const auto append = [&body](std::string_view text) {
        for (const char sign : text) {
            const auto byte = static_cast<unsigned char>(sign);
            const bool isPlain = (byte < 128 && std::isalnum(byte)) || sign == '-' || sign == '_' || sign == '.' || sign == '~';
            if (isPlain)
                body += sign;
            else
                (body += '%') += {DIGITS[byte >> 4], DIGITS[byte & 15]};
        }
    };
    for (const auto& [name, value] : fields) {
        if (!body.empty()) body += '&';
        append(name);
        body += '=';
        append(value);
    }
    return Post(address, Bytes(std::span(reinterpret_cast<const std::uint8_t*>(body.data()), body.size())),
                "application/x-www-form-urlencoded");
}

WebRequest::WebRequest(WebRequest&&) noexcept = default;

WebRequest& WebRequest::operator=(WebRequest&& other) noexcept {
    std::swap(transfer_, other.transfer_);
    return *this;
}

WebRequest::~WebRequest() {
    if (transfer_) transfer_->isCancelled = true;
}

bool WebRequest::IsDone() const {
    return transfer_->isDone;
}

std::string WebRequest::Error() const {
    const std::lock_guard guard(transfer_->lock);
    return transfer_->error;
}

Bytes WebRequest::TakeReply() {
    const std::lock_guard guard(transfer_->lock);
    const std::string reply = std::move(transfer_->reply);
    return Bytes(std::span(reinterpret_cast<const std::uint8_t*>(reply.data()), reply.size()));
}

void WebRequest::Detach() {
    transfer_.reset();
}

void WebRequest::SetCertificateFile(std::string path) {
    CertificateFile() = std::move(path);
}

} // namespace lumistra::engine
