#pragma once
// A tiny HTTP server on this machine that gives the same answer to every request.

#include <atomic>
#include <condition_variable>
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
    void Answer(int status, std::string body);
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
    std::string answer_;
    bool hangs_ = false;
    Request last_;
    int count_ = 0;
    std::thread thread_;
};

} // namespace lumistra::test
