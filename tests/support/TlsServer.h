#pragma once
// Serves the files of a folder over TLS on this machine, with a certificate for 127.0.0.1 that no authority has signed. The
// files hold whole answers, their heads included.

#include <cstdio>
#include <string>

#include <sys/types.h>

namespace lumistra::test {

class TlsServer {
public:
    explicit TlsServer(const std::string& folder);
    ~TlsServer();
    TlsServer(const TlsServer&) = delete;

    // Without the scheme.
    std::string Host(const std::string& name = "127.0.0.1") const { return name + ":" + std::to_string(port_); }
    std::string Address(const std::string& name = "127.0.0.1") const { return "https://" + Host(name); }
    std::string Certificate() const { return folder_ + "/certificate"; }

private:
    const std::string folder_;
    pid_t process_ = 0;
    std::FILE* output_ = nullptr;
    int port_ = 0;
};

} // namespace lumistra::test
