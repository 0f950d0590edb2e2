#include "game/service/AccountPages.h"

#include "app/IApplication.h"
#include "base/URLEncoder.h"
#include "game/draw/TextDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"
#include "graphics/screen/Canvas.h"
#include "online/ZelunAccount.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"

namespace lumistra {

// A value of a page's address. With a cipher it is enciphered first, and its code tells the support where that failed.
struct AccountPages::Keyword {
    std::string name, value;
    const char *cipher = nullptr, *errorCode = nullptr;
};

namespace {

using Account = ZelunAccount;

// How an id is enciphered depends on the page that reads it.
constexpr const char *GAME = Account::ENC_KEY_0, *RANKED_GAME = Account::ENC_KEY_1, *SCORED_GAME = Account::ENC_KEY_2,
                     *ACCOUNT = Account::ENC_KEY_3, *FRIEND_OR_RESULT = Account::ENC_KEY_4;

std::string Game() {
    return std::to_string(Config::PID);
}
std::string Friend() {
    return ZelunBase::GetInstance()->GetFriendId();
}

void Fail(const char* code) {
    const std::string text = TextDrawing::LT("サーバーエラーが発生しました。") + "\n(" + code + ")";
    FormManager::GetInstance()->Push(SubForm::MakeDialog(text));
}

} // namespace

// Leaves an empty value where it failed, and has told the player.
engine::Routine AccountPages::Encipher(std::string& value, const char* cipher, const char* errorCode) {
    co_await Account::Post("getEncKeyOpenSSL.php", value, cipher);
    value = IApplication::GetRetOfSrvProc();
    if (value.empty()) Fail(errorCode);
}

// Players without an account have no id to encipher.
engine::Routine AccountPages::Open(std::string page, std::vector<Keyword> keywords) {
    for (Keyword& keyword : keywords) {
        if (keyword.cipher && !keyword.value.empty()) {
            co_await Encipher(keyword.value, keyword.cipher, keyword.errorCode);
            if (keyword.value.empty()) co_return;
        }
        page += (page.find('?') == page.npos ? "?" : "&") + keyword.name + "=" + URLEncoder::Encode(keyword.value);
    }
    Canvas::OpenBrowser(page);
}

// --- The account

engine::Routine AccountPages::CheckOpenPage() {
    co_await Account::Post("getUsrObjId.php", Account::Key());
    Account::SetUserObjectId(IApplication::GetRetOfSrvProc());
    // Two statements: this compiler destroys both sides of a conditional that is awaited.
    if (Account::IsLogined())
        co_await OpenMyPage();
    else
        co_await OpenLoginPage();
}

engine::Routine AccountPages::OpenLoginPage() {
    return Open(Config::NUMB_SERVER + Account::LOGIN_PAGE, {{"keyword1", Game(), GAME, Account::ENC_PID_ERR_01},
                                                            {"keyword2", Account::Key()},
                                                            {"keyword3", Friend(), FRIEND_OR_RESULT, Account::ENC_FRIID_ERR_01}});
}

engine::Routine AccountPages::OpenMyPage() {
    return Open(Config::ZELUN_ACOUNT_SERVER + "mypage.php",
                {{"keyword", Account::UserObjectId(), ACCOUNT, Account::ENC_USRID_ERR_01},
                 {"keyword1", Game(), GAME, Account::ENC_PID_ERR_02},
                 {"keyword2", Account::Key()},
                 {"keyword3", Friend(), FRIEND_OR_RESULT, Account::ENC_FRIID_ERR_02}});
}

engine::Routine AccountPages::OpenFriendSearch() {
    return Open(Config::ZELUN_ACOUNT_SERVER + "friend_find.php",
                {{"keyword", Account::UserObjectId(), ACCOUNT, Account::ENC_USRID_ERR_01},
                 {"keyword1", Game(), GAME, Account::ENC_PID_ERR_02},
                 {"keyword2", Account::Key()}});
}

// --- Rankings, whose error codes are known only here

engine::Routine AccountPages::OpenRankPage(std::string type) {
    return Open(Config::ZELUN_ACOUNT_SERVER + "ranking.php", {{"keyword1", Game(), RANKED_GAME, "E202"},
                                                              {"keyword2", Account::UserObjectId(), ACCOUNT, "E212"},
                                                              {"keyword3", std::move(type)}});
}

engine::Routine AccountPages::OpenAllRankPage() {
    return Open(Config::ZELUN_ACOUNT_SERVER + "scoreRanking.php", {{"keyword", Account::UserObjectId(), ACCOUNT, "E213"}});
}

engine::Routine AccountPages::SetRankData(std::string value, std::string type) {
    if (!Account::IsLogined()) {
        Log::Info("ランキング登録にはゼルンアカウント連携が必要です。");
        co_return;
    }
    std::erase(value, ',');
    if (value.empty() || value == "0") {
        Log::Info("登録するランキングデータがありません。");
        co_return;
    }
    std::string game = Game(), account = Account::UserObjectId();
    co_await Encipher(game, SCORED_GAME, "E201");
    if (game.empty()) co_return;
    co_await Encipher(account, ACCOUNT, "E211");
    if (account.empty()) co_return;
    co_await Account::Post("ranking/accessRankData.php", game, account, type, value);
    ret_ = IApplication::GetRetOfSrvProc();
    if (ret_.empty()) Fail("E221");
}

engine::Routine AccountPages::OpenResultPage(std::string result) {
    return Open(Config::ZELUN_ACOUNT_SERVER + "retSetRanking.php", {{"keyword", std::move(result)}});
}

// Without a score it shows what came of the last registration, if the player has not seen that yet.
engine::Routine AccountPages::SetAndViewRankData(std::string value, std::string type) {
    if (!Account::IsLogined()) co_return;
    if (!value.empty() && value != "0") co_await SetRankData(value, type);
    if (ret_.empty()) co_return;
    std::string result = ret_ + "#" + value; // the page reads both
    co_await Encipher(result, FRIEND_OR_RESULT, "E222");
    if (result.empty()) co_return; // the next press tries again
    ret_.clear();
    co_await OpenResultPage(std::move(result));
}

} // namespace lumistra
