#include "engine/WebRequest.h"

#include "engine/Curl.h"
#include "engine/WebTransfer.h"

namespace lumistra::engine {

namespace {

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
    WebTransfer::Start(transfer_);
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
        if (!body.empty()) body += '&';
        body += Escape(name) + "=" + Escape(value);
    }
    return Post(std::move(address), Bytes(AsBytes(body)), "application/x-www-form-urlencoded");
}

WebRequest::WebRequest(WebRequest&&) noexcept = default;

WebRequest& WebRequest::operator=(WebRequest&& other) noexcept {
    std::swap(transfer_, other.transfer_);
    return *this;
}

WebRequest::~WebRequest() {
    if (transfer_) transfer_->Cancel();
}

bool WebRequest::IsDone() const {
    return transfer_->isDone;
}

std::string WebRequest::Error() const {
    return IsDone() ? transfer_->error : "";
}

Bytes WebRequest::TakeReply() {
    return IsDone() ? Bytes(AsBytes(std::exchange(transfer_->reply, {}))) : Bytes();
}

void WebRequest::Detach() {
    transfer_.reset();
}

void WebRequest::SetCertificateFile(std::string path) {
    WebTransfer::SetCertificateFile(std::move(path));
}

} // namespace lumistra::engine
