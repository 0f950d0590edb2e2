// The canvas as the way to the device's browser, vibration, text entry and advertising banner.

#include "app/AppEvent.h"
#include "app/Dialog.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "engine/Screen.h"
#include "engine/UrlOpener.h"
#include "graphics/screen/BrowserAddress.h"
#include "graphics/screen/Canvas.h"
#include "native/AdMobView.h"
#include "native/InterstitialAd.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "text/language/Language.h"

namespace lumistra {

namespace {

// Callers test REVIEW_PAGE first, because an empty one would leave a bare query such as "?gid=42".
std::string ReviewPage() {
    return std::string(service_settings::REVIEW_PAGE) + "?gid=" + std::to_string(Config::PID);
}

// In the console's store; empty elsewhere.
std::string GamePage() {
    const bool isThere = Config::IsXbox() && !service_settings::STORE_CONSOLE.empty();
    return isThere ? std::string(service_settings::STORE_CONSOLE) + Config::MAINPRODUCT_ID : "";
}

// The page of the same application in the other phone's store. None: the list does not know it, as a developer is told;
// a player comes to the address without its id.
OptText GetIPhoneAddress(const std::string& url) {
    const std::string_view link = FindPackage(url, service_settings::STORE_APP_LINK);
    // With no bracket find_first_of answers npos and substr keeps the whole link; "com.a.b<x>"
    // becomes "com.a.b". A link that begins with a bracket leaves nothing, and the address stays
    // as it is.
    const std::string package(link.substr(0, link.find_first_of("<>"))); // the list knows no placeholders
    if (package.empty()) return url;
    const std::vector<GameAppli> list = ZelunBase::GetInstance()->GetAppList(false, false);
    const Ptr<const GameAppli> appli = FindAppli(list, package, Language::Japanese());
    // Only debug builds stop here, and the nullopt makes OpenBrowser answer false. Others go on
    // with a null appli, which the lines below must allow for: they then give STORE_IPHONE
    // followed by "?mt=8".
    if (!appli && Config::DEBUG) {
        ui::Dialog dialog(ui::Dialog::DIALOG_ERROR, "OpenBrowser");
        dialog.SetText(Language::LT(
            "ﾊﾟｯｹｰｼﾞ「<0>」からAppleIdへの変換に失敗しました。\n共有DBに登録されているか確認してください。", package));
        dialog.Show();
        return std::nullopt;
    }
    const bool isJapanese = appli && appli->Language == "ja";
    const std::string_view page = isJapanese ? service_settings::STORE_IPHONE_JA : service_settings::STORE_IPHONE;
    return std::string(page) + (appli ? appli->IOSId : "") + "?mt=8";
}

// What the platform shows instead.
OptText GetPlatformAddress(const std::string& url) {
    if (Config::IsXbox()) {
        // Pages that do not exist are passed as empty strings, so GetConsoleAddress gets all four
        // entries in their fixed order.
        const std::string review = service_settings::REVIEW_PAGE.empty() ? "" : ReviewPage(), game = GamePage();
        return GetConsoleAddress(url, {service_settings::DEVELOPER_PAGE, service_settings::DEVELOPER_PAGE_CONSOLE, review, game});
    }
    return Config::APPLI_TYPE == Config::APPLITYPE_IPHONE ? GetIPhoneAddress(url) : url;
}

std::string PageInPlayersLanguage(const std::string& url) {
    const std::string referrer = std::string(service_settings::STORE_REFERRER) + std::to_string(Config::PID);
    const std::string game = GamePage();
    return GetBrowserAddress(url, Language::GetLanguageCode(),
                             {service_settings::STORE_APP_LINK, service_settings::STORE_APP_PAGE, referrer, game});
}

} // namespace

// Turns the address into the platform's own, tells the forms, then puts it into the player's
// language and opens it. True means that the opener accepted it; a refusal and a standard
// exception both end in the log and in false.
bool Canvas::OpenBrowser(const std::string& url) {
    std::string address = url;
    std::exception_ptr error;
    try {
        const OptText own = GetPlatformAddress(url);
        // No address is no failure to log: neither the event nor the opener is reached.
        if (!own) return false;
        address = *own;
        if (Config::HOST_EDITOR) IApplication::instance_->SetOpenBrowsing();
        // The work changes address by reference, so the log entry after a failure names the
        // address as far as it had come.
        const bool isOpen = OnUiThread([&address] {
            // Sent before the language is applied, so the event carries the platform's address and
            // not the one that is opened.
            FormManagerBase::ProcessEvent(AppEventType::Browser, {address});
            lastOpenBrowserFrame_ = IApplication::TotalFrames();
            address = PageInPlayersLanguage(address);
            Log::Info("[OpenURL] " + address);
            return engine::UrlOpener::Open(address);
        });
        if (isOpen) return true;
    } catch (const std::exception&) {
        error = std::current_exception();
    }
    // After a refusal error is null; after an exception it holds what was thrown.
    Log::Info("ブラウザの起動に失敗しました。" + address, error);
    return false;
}

bool Canvas::JumpReview() {
    if (service_settings::REVIEW_PAGE.empty()) return false;
    const std::string language = Language::Japanese() ? "ja" : "en";
    // ReviewPage has already opened the query with "?", so more values are joined with "&":
    // "?gid=42&lh=ja&action=write-review".
    return OpenBrowser(ReviewPage() + "&lh=" + language + "&action=write-review");
}

void Canvas::Vibrator(const Array<std::int64_t>& pattern) {
    ZelunPlugin::Vibrator(pattern);
}

std::string Canvas::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return ZelunPlugin::ImeOnBlock(text, displayMode, inputMode);
}

// A capture has chosen the size of the screen.
void Canvas::Fullscreen(bool enable) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    // A request during a capture is dropped and not kept for later. Without a form manager it goes
    // through.
    if (!forms || !forms->IsCapturing()) ZelunPlugin::Fullscreen(enable);
}

// --- The banner, which is made for one height of the screen

bool Canvas::UpdateAdMobView() {
    // The flag means that a posted change has not run yet; a second one must not be posted
    // meanwhile. True is answered only when this call posts a change.
    if (updateAdMobViewRun_ || !IApplication::GetReadyAd() || Config::HOST_EDITOR) return false;
    const auto remove = [this] {
        updateAdMobViewRun_ = false;
        RemoveAdMobView();
    };
    // One for another height goes at once, so that a new one is asked for below.
    if (Config::ADMOB_ENABLE && admobView_ && admobScreenHeight_ != engine::Screen::Height()) OnUiThread(remove);
    // Enabled with a banner, or disabled without one, needs no work. After a removal for a changed
    // height admobView_ is null, so an enabled banner counts as missing and is created.
    const bool isAsWanted = Config::ADMOB_ENABLE == (admobView_ != nullptr);
    if (isAsWanted) return false;
    // Set before posting, because the posted work clears it. Set afterwards, it could stay true
    // and block all later updates.
    updateAdMobViewRun_ = true;
    if (admobView_)
        PostToUiThread(remove);
    else
        PostToUiThread([this] { CreateAdMobView(); });
    return true;
}

void Canvas::CreateAdMobView() {
    // Cleared first, so that a creation that throws does not stop later updates.
    updateAdMobViewRun_ = false;
    admobScreenHeight_ = engine::Screen::Height();
    const auto banner =
        AdMobPlugin::CreateAdMobView(Config::AD_SIZE, InterstitialAd::UnitIdForLanguage(Config::AD_UNIT_ID), Config::AD_LOCATION);
    // If no banner came, admobView_ stays null and the next UpdateAdMobView asks again.
    if (banner) admobView_ = std::make_unique<AdMobView>(banner);
}

void Canvas::RemoveAdMobView() {
    admobView_.reset();
}

} // namespace lumistra
