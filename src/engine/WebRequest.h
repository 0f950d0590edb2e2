#pragma once
// One HTTP request that runs by itself; its owner asks now and then whether it is done. Certificates are checked. Without a
// host nothing leaves the program and the request fails as a missing connection does.

#include "core/Array.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumistra::engine {

class WebRequest {
public:
    static WebRequest Get(const std::string& address);
    static WebRequest Post(const std::string& address, Bytes body, const std::string& contentType = "application/octet-stream");
    static WebRequest PostForm(const std::string& address, const std::vector<std::pair<std::string, std::string>>& fields);

    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;
    ~WebRequest(); // cancels

    bool IsDone() const;
    // Empty after success; for an answer with an error status its number and reason, such as "404 Not Found".
    std::string Error() const;
    Bytes TakeReply();

    // Lets the request finish on its own, whatever becomes of this object.
    void Detach();

    // A further certificate authority, for tests.
    static void SetCertificateFile(std::string path);

private:
    struct Transfer;
    explicit WebRequest(std::shared_ptr<Transfer> transfer);
    std::shared_ptr<Transfer> transfer_;
};

} // namespace lumistra::engine
