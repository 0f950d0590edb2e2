#pragma once
// The requests with which a program begins, in one: those of the last run are sent together, and their answers serve this
// run's requests. A program that uses it starts it before its first request and ends it when its start is over;
// in between only one worker may send requests.

#include "core/Array.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class RequestBatch {
public:
    struct ConnectCommand {
        std::string url_, decodeUrl_; // as sent, and readable
        OptBytes send_, result_;
        bool Equals(std::string_view url, const OptBytes& send) const { return url_ == url && send_ == send; }
    };

    // Further patterns of readable addresses: an expression, or a number, a tab and the expression. An odd number keeps a
    // request of the last run in the batch, even if this run has not made it.
    static void StartConnectBatching(const std::vector<std::string>& extCgiList = {});
    static void EndConnectBatching();
    static std::vector<Bytes> CgiBatch(const Bytes& post); // an answer for each command

    // The answer that is there for this request, once; or none, and the request is noted for the next run.
    static std::optional<std::vector<Bytes>> RegistConnectBatching(std::string_view url, const OptBytes& send, bool check,
                                                                   bool split);
    static std::string DecodeUrl(std::string_view url);
};

} // namespace lumistra
