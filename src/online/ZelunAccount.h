#pragma once
// Links this installation to the player's account with the maker. The service knows the installation by its key; the player
// signs in on a page in the browser, and afterwards the service answers the key with the account's id.

#include <atomic>
#include <exception>
#include <string>
#include <vector>

namespace lumistra {

namespace engine {
class Routine;
}

class ZelunAccount {
public:
    static constexpr const char *PREF_KEY = "KEY", *PREF_USROBJID = "USR_OBJ_ID";
    // How the service enciphers an id, which depends on the page that reads it: 0 the game, 1 and 2 the game on the pages of
    // rankings and scores, 3 the account, 4 a friend or a result.
    static constexpr const char *ENC_KEY_0 = "0", *ENC_KEY_1 = "1", *ENC_KEY_2 = "2", *ENC_KEY_3 = "3", *ENC_KEY_4 = "4";
    // What players tell the support when that failed.
    static constexpr const char *ENC_PID_ERR_01 = "E101", *ENC_PID_ERR_02 = "E102", *ENC_USRID_ERR_01 = "E111",
                                *ENC_FRIID_ERR_01 = "E121", *ENC_FRIID_ERR_02 = "E122";

    static constexpr const char* LOGIN_PAGE = "html/login.html";

    // Asks a script of the service. The answer is IApplication::GetRetOfSrvProc.
    template <class... Keys>
    static auto Post(const char* script, const Keys&... keys) {
        return Post(script, std::vector<std::string>{keys...});
    }
    static engine::Routine Post(const char* script, const std::vector<std::string>& keys);

    static std::string Key(); // made on first use
    static std::string UserObjectId();
    static void SetUserObjectId(const std::string& id); // nothing for an empty one
    static void ResetUserObjectId();
    static bool IsLogined() { return !UserObjectId().empty(); }

    static void UpdateUserObjectId(); // asks the service, and returns at once
    // Opens the page and waits until the player is back; on workers only. True: they are signed in.
    static bool OpenLoginPage();
    static bool IsOpendLoginPage() { return isOpendLoginPage_; }
    static void Resume() { UpdateUserObjectId(); } // the program is in the foreground again

private:
    static engine::Routine Refresh();
    static engine::Routine OpenPage();

    inline static std::atomic<bool> isOpendLoginPage_{false}; // until the player is back
    inline static std::exception_ptr error_;                  // why the page did not open
};

} // namespace lumistra
