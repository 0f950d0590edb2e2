#include "game/service/InstallForm.h"

#include "base/JTimeZone.h"
#include "base/StringUtil.h"
#include "base/URLEncoder.h"
#include "engine/Routine.h"
#include "game/frame/FormManager.h"
#include "game/service/AccountPages.h"
#include "game/service/InstallManager.h"
#include "graphics/screen/Canvas.h"
#include "online/ZelunAccount.h"
#include "online/ZelunBase.h"
#include "online/ZelunClub.h"
#include "services/Base64.h"
#include "services/Config.h"
#include "services/Log.h"
#include "text/language/Language.h"

namespace lumistra {

namespace {

std::string Page(const char* script, std::string_view code) {
    return Config::ZELUN_ACOUNT_SERVER + script + "?code=" + URLEncoder::Encode(code) +
           ZelunBase::MakeQuery("tmzone", JTimeZone::GetDefault().GetID()) +
           ZelunBase::MakeQuery("_lh", Language::GetLanguageCode());
}

} // namespace

void InstallForm::SetUp() {
    if (type_ == TYPE_NO_INSTALL) {
        if (!Canvas::OpenBrowser(ZelunClub::SITE_URL())) MyFormBase::Push("通信に失敗しました");
        Pop();
        return;
    }
    if (!ZelunAccount::IsLogined()) {
        engine::Routine::Start(AccountPages::OpenLoginPage());
        Pop();
        return;
    }
    if (type_ == TYPE_BOOT_WAIT) return; // Step asks later
    AskPortal(Config::ZELUN_ACOUNT_SERVER + "recv_app_data/oneTimePassword.php?tmtyp=1");
}

// With what the portal must know of the player.
void InstallForm::AskPortal(const std::string& address) {
    isAsked_ = true;
    asking_.Start([address, player = InstallManager::GetInstance()->WriteSendData(ZelunAccount::UserObjectId())] {
        return utf8::Clean(AsText(ZelunBase::Connect(address, player).value_or(Bytes())));
    });
}

// Waits for the portal's answer. The bonus is asked for when the browser has come up and the player is back from it.
void InstallForm::Step() {
    constexpr int UNTIL_AWAY = 40; // frames in which the browser comes up
    if (!isAsked_ && frame_ > UNTIL_AWAY && Active()) AskPortal(Page("recv_app_data/getBonus.php", code_));
    const auto outcome = asking_.Take();
    if (!outcome) return;
    Log::InfoOnFailure("the bonus for several games", [&] {
        if (outcome->error) std::rethrow_exception(outcome->error);
        if (type_ == TYPE_BOOT_WAIT)
            TakeBonus(*outcome->value);
        else if (!outcome->value->empty())
            OpenList(*outcome->value);
    });
    Pop();
}

void InstallForm::PaintWaiting(Graphics& g) const {
    constexpr int HALF = 128;
    if (asking_.IsRunning()) formMan_->DrawLoading(g, HALF, Graphics::BLACK, "Loading");
}

// When today's bonus is still open, it is asked for as soon as the player is back.
void InstallForm::OpenList(const std::string& code) {
    if (InstallManager::GetInstance()->EnableTodayBonus()) FormBase::Push(New<InstallForm>(TYPE_BOOT_WAIT, code));
    Canvas::OpenBrowser(Page("installList.php", code));
}

void InstallForm::TakeBonus(const std::string& reply) {
    enum { RESPONSE, MESSAGE, BONUS, FIELDS };
    if (reply.empty()) return;
    const std::vector<std::string> fields = util::StringUtil::Split(reply, "|");
    if (fields.size() < FIELDS) throw FormatException("the portal's answer is too short");
    const BonusItem bonus(Base64::Decode(fields[BONUS]).value());
    if (InstallManager::GetInstance()->EnableBonusItemData(bonus)) InstallManager::GetInstance()->ExecuteApplyBonus(bonus);
}

} // namespace lumistra
