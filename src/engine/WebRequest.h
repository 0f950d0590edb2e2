#pragma once
// One HTTP request that runs by itself; its owner asks now and then whether it is done. Certificates are checked. Without a
// host nothing leaves the program and the request fails as a missing connection does.

#include "core/Array.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace lumistra::engine {

struct WebTransfer;

class WebRequest {
public:
    static WebRequest Get(std::string address);
    static WebRequest Post(std::string address, Bytes body, std::string bodyType = "application/octet-stream");
    static WebRequest PostForm(std::string address, const std::vector<std::pair<std::string, std::string>>& fields);

    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;
    ~WebRequest(); // cancels

    bool IsDone() const;
    // Of a request that is done: empty after success, for an answer with an error status its number and reason, such as
    // "404 Not Found".
    std::string Error() const;
    Bytes TakeReply();

    // Lets the request finish on its own. This object is of no use afterwards.
    void Detach() { transfer_.reset(); }

    // A file of certificate authorities in place of the system's, for tests.
    static void SetCertificateFile(std::string path);

private:
    WebRequest(std::string address, OptBytes body, std::string bodyType);

    std::shared_ptr<WebTransfer> transfer_;
};

} // namespace lumistra::engine
