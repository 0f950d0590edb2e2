/*
 * Links an installation key to an account id through script requests that run as routines, and
 * keeps both strings in Preferences. OpenLoginPage holds a worker while OpenPage fetches the value
 * for the page's address and opens the browser; Resume later starts Refresh, which stores the id
 * and clears isOpendLoginPage_ to release the worker.
 */
#include "online/ZelunAccount.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JThread.h"
#include "base/URLEncoder.h"
#include "engine/Routine.h"
#include "graphics/screen/Canvas.h"
#include "services/Config.h"
#include "services/Guid.h"
#include "services/Preferences.h"

namespace lumistra {

using engine::Routine;

Routine ZelunAccount::Post(const char* script, const std::vector<std::string>& keys) {
    return IApplication::DoProcOnSrv(Config::NUMB_SERVER + script, keys);
}

std::string ZelunAccount::Key() {
    constexpr std::size_t LENGTH = 12;
    // Looking up and making the key happen together on the UI thread, so that two workers do not
    // each make one. The key is a GUID without hyphens, cut to 12 characters.
    return OnUiThread([] {
        std::string key = Preferences::GetString(PREF_KEY);
        if (key.empty()) {
            key = MakeGuid();
            std::erase(key, '-');
            key.resize(LENGTH);
            Preferences::Keep(PREF_KEY, key);
        }
        return key;
    });
}

std::string ZelunAccount::UserObjectId() {
    return OnUiThread([] { return Preferences::GetString(PREF_USROBJID); });
}

void ZelunAccount::SetUserObjectId(const std::string& id) {
    // An empty answer keeps the former id; clearing it takes ResetUserObjectId.
    if (!id.empty()) Preferences::Keep(PREF_USROBJID, id);
}
void ZelunAccount::ResetUserObjectId() {
    Preferences::Keep(PREF_USROBJID, "");
}

void ZelunAccount::UpdateUserObjectId() {
    Routine::Start(Refresh());
}

Routine ZelunAccount::Refresh() {
    co_await Post("getUsrObjId.php", Key());
    SetUserObjectId(IApplication::GetRetOfSrvProc());
    // Must follow the storing of the id, because the released worker asks IsLogined at once.
    isOpendLoginPage_ = false;
}

bool ZelunAccount::OpenLoginPage() {
    constexpr int PAUSE = 100;
    // Waiting on the UI thread would block the routine that is to open the page.
    if (IApplication::CheckUiThread()) throw Exception("UIスレッドからは開けません");
    error_ = nullptr;
    isOpendLoginPage_ = true;
    OnUiThread([] { Routine::Start(OpenPage()); });
    while (isOpendLoginPage_) JThread::Sleep(PAUSE);
    if (error_) std::rethrow_exception(error_);
    return IsLogined();
}

// The page stays open when this has ended; the attempt ends when the player comes back.
Routine ZelunAccount::OpenPage() {
    co_await Post("getEncKeyOpenSSL.php", std::to_string(Config::PID), ENC_KEY_0);
    const std::string& reply = IApplication::GetRetOfSrvProc();
    if (reply.empty()) {
        // The error is set before the flag is cleared, since the worker reads error_ as soon as it
        // sees the flag fall.
        error_ =
            std::make_exception_ptr(Exception(TranslateText("サーバーエラーが発生しました。") + "\n(" + ENC_PID_ERR_01 + ")"));
        isOpendLoginPage_ = false;
        co_return;
    }
    Canvas::OpenBrowser(Config::NUMB_SERVER + LOGIN_PAGE + "?keyword1=" + URLEncoder::Encode(reply) + "&keyword2=" + Key());
}

} // namespace lumistra
