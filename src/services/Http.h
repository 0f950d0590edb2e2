#pragma once
// The program's door to its servers. Every thread has a request of its own here and afterwards asks for its error.

#include "core/Array.h"

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Http {
public:
    // HTTP_NOMYMENU is the server's answer to a player without the subscription, HTTP_NG any failure without a number of its own.
    static constexpr int HTTP_OK = 0, HTTP_NOMYMENU = -1, HTTP_NG = -98, HTTP_PERMISSION = -99;

    // See HttpObject::Connect.
    static std::vector<Bytes> Connect(std::string_view url, const OptBytes& send, bool check, bool split);
    static Bytes Connect(std::string_view url, const OptBytes& send, bool check);
    static void Interrupt(); // every running request

    // Of the calling thread's last request; for a thread that has sent nothing, of the one that ended last.
    static int GetErrorCode();
    static std::string GetErrorText();
    static std::string GetErrorText2();
    static std::string GetErrorUrl();
    static int PopErrorCode();
    static std::string PopErrorText();
    static std::string PopErrorUrl();

    static std::string GetHttpsUrl(std::string_view url);

    inline static std::atomic<bool> IsRetryEnable{false};

    // While one lives, no request of its thread asks the player about another try.
    class NoRetry {
    public:
        NoRetry() { ++count_; }
        ~NoRetry() { --count_; }
        NoRetry(const NoRetry&) = delete;
        static bool IsOn() { return count_ > 0; }

    private:
        inline static thread_local int count_ = 0;
    };
};

} // namespace lumistra
