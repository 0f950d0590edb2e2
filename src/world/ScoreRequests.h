#pragma once
// What the score service can be asked. Each request waits for its reply, so it belongs on a worker thread; one that fails answers
// none, and GetHttpErrorText tells that thread why. The letters are the names of the service's parameters. The ranking asks by
// itself and takes only the error text from here.

#include "core/Array.h"
#include "core/Utf8.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class ScoreRequests {
public:
    static std::string GetHttpErrorText();
    static std::string MakeQuery(std::string_view query, const OptText& param); // without a parameter nothing

    static std::string CgiRegistScoreURL(const OptText& m, const OptText& s, const OptText& r);
    static OptBytes CgiRegistScore(const OptText& m, const OptText& s, const OptText& r);
    static std::string CgiGetScoreURL(const OptText& m);
    static OptBytes CgiGetScore(const OptText& m);
    static std::string CgiRankingURL(const OptText& m, const OptText& r, const OptText& p);
    static OptBytes CgiRanking(const OptText& m, const OptText& r, const OptText& p);
    static std::optional<std::vector<Bytes>> PhpDlFile(const OptText& dir, std::string_view file); // the parts of a data file
};

} // namespace lumistra
