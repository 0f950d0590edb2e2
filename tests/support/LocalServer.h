#pragma once
// A tiny HTTP server on this machine. It gives the same answer to every request, or asks the test for each.

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <thread>

namespace lumistra::test {

class LocalServer {
public:
    struct Request {
        std::string method, target, body;
    };

    LocalServer();
    ~LocalServer();

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
    void Answer(int status, const std::string& body);
    using Responder = std::function<std::string(const Request& request)>; // a whole answer; an empty one never comes
    void Answer(Responder responder);
    static std::string Page(int status, const std::string& body);
    void Hang(); // takes requests and never answers
    void AwaitRequest();
    Request LastRequest() const;
    int RequestCount() const;

private:
    void Serve();
    void Handle(int connection);

    int socket_, port_ = 0;
    std::atomic<int> connection_{-1}; // that is served now
    mutable std::mutex lock_;
    std::condition_variable came_;
    Responder responder_; // none: requests wait for ever
    Request last_;
    int count_ = 0;
    std::thread thread_;
};

} // namespace lumistra::test
