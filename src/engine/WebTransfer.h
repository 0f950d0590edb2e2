#pragma once
// A web request on its way. One thread moves the bytes of all of them.

#include "core/Array.h"

#include <atomic>
#include <memory>
#include <string>

namespace lumistra::engine {

struct WebTransfer {
    std::string address;
    OptBytes body; // none asks with GET, anything else is posted
    std::string bodyType;

    std::atomic<bool> isCancelled{false};
    std::atomic<bool> isDone{false}; // from here on what follows belongs to the request's owner
    std::string error, reply;

    static void Start(std::shared_ptr<WebTransfer> transfer);
    void Cancel();

    // A file of certificate authorities in place of the system's.
    static void SetCertificateFile(std::string path);
};

} // namespace lumistra::engine
