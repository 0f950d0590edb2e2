#pragma once
// The pages of the player's account in the browser, and the registration of scores there. No id travels in the clear: the service
// enciphers each for its page. Each of these is a routine that goes on over many frames.

#include "engine/Routine.h"

#include <string>
#include <vector>

namespace lumistra {

class AccountPages {
public:
    using Routine = engine::Routine;

    static Routine CheckOpenPage(); // the player's own page, or the login
    static Routine OpenLoginPage();
    static Routine OpenMyPage();
    static Routine OpenFriendSearch();

    static Routine OpenRankPage(std::string type);
    static Routine OpenAllRankPage();
    static Routine SetRankData(std::string value, std::string type); // only of players with an account, and scores above 0
    static Routine SetAndViewRankData(std::string value, std::string type);

private:
    struct Keyword;
    static Routine Encipher(std::string& value, const char* cipher, const char* errorCode);
    static Routine OpenResultPage(std::string result);
    static Routine Open(std::string page, std::vector<Keyword> keywords);

    inline static std::string ret_; // of the last registration, until its page was opened
};

} // namespace lumistra
