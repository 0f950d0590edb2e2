#pragma once
// One request to a server at a time: address with time stamp, body with its closing mark, the reply checked and cut into
// parts. A failure leaves a code and a text for the player. Call it on a worker thread; Interrupt comes from any.

#include "core/Array.h"
#include "core/Utf8.h"

#include <atomic>
#include <cstdint>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class HttpObject {
public:
    explicit HttpObject(bool retryEnable) : IsRetryEnable(retryEnable) {}
    HttpObject(const HttpObject&) = delete;

    // Without a body a GET, else a POST. With check the reply must begin with the server's "OK"; with split it is cut into
    // its parts, else it is one. Asks the player about another try where that is enabled.
    std::vector<Bytes> Connect(std::string_view url, const OptBytes& send, bool check, bool split);
    Bytes Connect(std::string_view url, const OptBytes& send, bool check);
    void Interrupt();
    bool IsConnect() const { return isConnected_; }

    int GetErrorCode() const;
    std::string GetErrorText() const;  // the general text about the network when there is none
    std::string GetErrorText2() const; // the server's whole reply
    std::string GetErrorUrl() const;
    int PopErrorCode();
    std::string PopErrorText();
    std::string PopErrorUrl();

    // What a checked reply says behind the server's "OK"; none when the server has refused the request.
    static std::optional<std::span<const std::uint8_t>> AcceptedAnswer(const Bytes& reply);
    static std::string GetTimeStampParam();
    static std::string DefaultErrorText();

    std::atomic<bool> IsRetryEnable;
    std::atomic<bool> IsMarkEnable{true}; // bodies end in the mark of this program

private:
    std::vector<Bytes> _connect(std::string_view url, const OptBytes& send, bool check, bool split);
    Bytes Exchange(const std::string& address, const OptBytes& body);
    std::vector<Bytes> ReadReply(const Bytes& reply, bool check, bool split);
    [[noreturn]] void FailWithReply(const Bytes& reply);
    [[noreturn]] void FailOnNetwork(const std::string& message);

    std::atomic<bool> isConnected_{false};
    bool askRetry_ = false; // the player may be asked about another try

    mutable std::mutex lock_;             // guards what follows
    std::string errorUrl_, errorTextOrg_; // the latter as the server has answered
    OptText errorText_;
    int errorCode_ = 0;
    bool interrupted_ = false;
};

} // namespace lumistra
