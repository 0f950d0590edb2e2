/*
 * A server that listens on the loopback address and handles one connection after the other on a
 * thread of its own. Serve accepts, and Handle reads one request, stores it under the lock, asks
 * the responder and sends what that returns. The test may change the responder or ask for the last
 * request from its own thread meanwhile.
 */
#include "tests/support/LocalServer.h"

#include <cstdlib>

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace lumistra::test {

LocalServer::LocalServer() : socket_(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // The port stays 0, so the system picks a free one; getsockname then tells which.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (::bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(socket_, 16) != 0) std::abort();
    ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { Serve(); });
}

LocalServer::~LocalServer() {
    ::shutdown(socket_, SHUT_RDWR);
    ::shutdown(connection_, SHUT_RDWR); // nobody may hang on it any longer
    // The shutdowns wake the thread from a wait in accept or recv. The listening socket is closed
    // after the join, so that its number cannot pass to another file while Serve still uses it.
    thread_.join();
    ::close(socket_);
}

std::string LocalServer::Page(int status, const std::string& body) {
    return "HTTP/1.1 " + std::to_string(status) + " Whatever\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + body;
}

void LocalServer::Answer(int status, const std::string& body) {
    Answer([page = Page(status, body)](const Request&) { return page; });
}

void LocalServer::Answer(Responder responder) {
    const std::lock_guard guard(lock_);
    responder_ = std::move(responder);
}

void LocalServer::Hang() {
    // An empty responder makes Handle produce an empty answer, which it never sends.
    Answer(nullptr);
}

void LocalServer::AwaitRequest() {
    std::unique_lock guard(lock_);
    // The condition also covers a request that came before the wait. The count never falls, so
    // later calls return at once.
    came_.wait(guard, [this] { return count_ > 0; });
}

LocalServer::Request LocalServer::LastRequest() const {
    const std::lock_guard guard(lock_);
    return last_;
}

int LocalServer::RequestCount() const {
    const std::lock_guard guard(lock_);
    return count_;
}

void LocalServer::Serve() {
    for (int connection; (connection = ::accept(socket_, nullptr, nullptr)) >= 0; ::close(connection)) {
        connection_ = connection;
        Handle(connection);
        // Forgotten before the loop closes it, since the number may soon belong to another file.
        connection_ = -1;
    }
}

void LocalServer::Handle(int connection) {
    std::string text;
    char buffer[4096];
    std::size_t head = std::string::npos, length = 0;
    // The 4 is the length of the blank line's "\r\n\r\n": with head at 100 and a body of 20,
    // reading goes on up to 124 bytes. Without a length field the body counts as empty.
    while (head == std::string::npos || text.size() < head + 4 + length) {
        const ssize_t count = ::recv(connection, buffer, sizeof buffer, 0);
        if (count <= 0) return;
        text.append(buffer, static_cast<std::size_t>(count));
        head = text.find("\r\n\r\n");
        const std::size_t field = text.find("Content-Length: ");
        if (field != std::string::npos) length = std::strtoul(text.c_str() + field + 16, nullptr, 10);
    }
    // In "GET /a HTTP/1.1" the spaces are at 3 and 6, so the target is the 2 characters from 4 on.
    const std::size_t first = text.find(' '), second = text.find(' ', first + 1);
    const Request request = {text.substr(0, first), text.substr(first + 1, second - first - 1), text.substr(head + 4)};
    Responder responder;
    {
        const std::lock_guard guard(lock_);
        last_ = request;
        ++count_;
        // Copied under the lock but called without it, so a responder may itself call methods that
        // lock, such as RequestCount.
        responder = responder_;
    }
    const std::string answer = responder ? responder(request) : "";
    came_.notify_all();
    // The connection is held until the client leaves or the destructor shuts it down; other
    // clients wait that long.
    if (answer.empty())
        while (::recv(connection, buffer, sizeof buffer, 0) > 0) {
        }
    else
        ::send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
}

} // namespace lumistra::test
