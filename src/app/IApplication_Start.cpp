// How the program gets up, and what its lower layers are given to reach the higher ones.

#include "app/ActionReplay.h"
#include "app/ApplicationManager.h"
#include "app/CommonControl.h"
#include "app/Dialog.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/SplashScreen.h"
#include "app/Vuvevuvu.h"
#include "app/XboxManager.h"
#include "base/Hooks.h"
#include "base/JRandom.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/OverlayStyle.h"
#include "engine/Screen.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "native/ZelunPlugin.h"
#include "online/AnalyticsTracker.h"
#include "online/ZelunAccount.h"
#include "services/Config.h"
#include "services/DisplayMetrics.h"
#include "services/ServiceHooks.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"
#include "text/language/Language.h"

#include <cmath>

namespace lumistra {

namespace {

// The call blocks the asking thread until the UI thread has shown the dialog and brought its
// answer, which is why the lambda may refer to the arguments. Closing the dialog in any way but
// with yes means no retry.
bool AskRetry(const std::string& title, const std::string& message, const std::string& buttons) {
    return OnUiThread([&] {
        // Nobody waits for a dialog that is a form: it can only tell.
        ui::Dialog dialog(Config::GUI_DIALOG ? ui::Dialog::DIALOG_ERROR : ui::Dialog::DIALOG_YESNO, title, message);
        // The labels come as one text with commas: "Again,Stop" makes two buttons. An error dialog
        // gets none of them.
        if (!Config::GUI_DIALOG) dialog.SetButtons(util::StringUtil::Split(buttons, ","));
        return dialog.ShowSelection() == ui::Dialog::BUTTON_YES;
    });
}

// Unlike AskRetry this returns without an answer. The dialog may outlast the call, so its callback
// owns onYes, and any answer but yes ends without a call.
void AskYesNo(const std::string& title, const std::string& message, std::function<void()> onYes) {
    ui::Dialog(ui::Dialog::DIALOG_YESNO, title, message).Show([onYes = std::move(onYes)](int answer) {
        if (answer == ui::Dialog::BUTTON_YES) onYes();
    });
}

// Without the application's own folder, which the plugin puts before every key that it gets.
std::vector<std::string> PreferenceKeys() {
    std::vector<std::string> keys = ZelunPlugin::GetPreferenceKeys();
    // Cuts by length and does not compare, so each key has to begin with ROOT_FOLDER: with "demo/"
    // the key "demo/score" becomes "score".
    for (std::string& key : keys) key.erase(0, Config::ROOT_FOLDER.size());
    return keys;
}

// Fills the hooks that lead to the plugin. StartPlugin calls it after ZelunPlugin::Init, so lower
// layers cannot reach the plugin through these hooks before it is up.
void HookPlugin() {
    hooks.setClockTime = &ZelunPlugin::SetClockTime;
    hooks.getClockTime = &ZelunPlugin::GetClockTime;
    serviceHooks.putPreference = &ZelunPlugin::PutPreference;
    serviceHooks.putPreferences = &ZelunPlugin::PutPreferences;
    serviceHooks.getPreference = &ZelunPlugin::GetPreference;
    serviceHooks.removePreference = &ZelunPlugin::RemovePreference;
    serviceHooks.getPreferenceKeys = &PreferenceKeys;
    serviceHooks.showToast = [](const std::string& text) { ZelunPlugin::ShowToast(text); };
    serviceHooks.showShareChooser = &ZelunPlugin::ShowShareChooser;
    serviceHooks.deleteCaptures = &ZelunPlugin::DeleteTmpCaptureDirectory;
    serviceHooks.askRetry = &AskRetry;
    serviceHooks.askYesNo = &AskYesNo;
}

void WarnOfQuality() {
    using engine::Device;
    const auto name = [](int level) { return std::string(Device::QualityName(level)); };
    if (const int level = Device::QualityLevel(); level > 0)
        ZelunPlugin::ShowToast("Quality Settings が " + name(level) + " の為、古い端末で速度低下の恐れがあります。" + name(0) +
                               ", " + name(1) + " を推奨します。");
}

} // namespace

// Has to run on the thread that will be the UI thread, as it takes the current one for it. Several
// hooks look up instance_ anew at each call and do not check it, so they may be called only while
// the application stands.
void IApplication::Hook() {
    uiThread_ = JThread::CurrentThread();
    isUiThread = true;
    hooks.runOnUiThread = [](std::function<void()> task, bool wait) { instance_->RunOnUiThread(std::move(task), wait); };
    // Idle time leaves queued tasks where they are while the splash screen stands or once the
    // start has failed.
    engine::Engine::SetIdleWork([this] {
        if (!bootError_ && !splash_) ExecuteUIMethods();
    });
    engine::Engine::SetFocusWork([] { // a browser may have opened in front of the window
        if (ZelunAccount::IsOpendLoginPage()) ZelunAccount::Resume();
    });
    hooks.translateText = &Language::TranslateText;
    hooks.isJapanese = &Language::Japanese;
    engine::overlay::SetLanguage(&Language::Japanese);
    serviceHooks.languageFolders = &Language::GetResourceFolders;
    serviceHooks.convertLanguagePack = &Language::ConvertLanguagePack;
    serviceHooks.isJapanesePackage = &Language::JapanesePackage;
    serviceHooks.resolutionScale = [] { return instance_->GetResolutionScaleRatio(); };
    serviceHooks.hasScreenLimit = [] { return screenLimit_; };
    serviceHooks.isReplayChosen = [] { return ActionReplay::Mode() != ActionReplay::Modes::None; };
    serviceHooks.isReplayActive = [] { return ActionReplay::ActiveMode() != ActionReplay::Modes::None; };
    serviceHooks.canvasSize = [] { return std::pair(Canvas::GetWidth(), Canvas::GetHeight()); };
    serviceHooks.captureScreen = [](const std::vector<std::string>& captureTables,
                                    FormManagerBase::OnCaptureCompleted onCompleted) {
        instance_->GetFormManager()->Capture(SurfaceManagerBase::CurrentSurface(), captureTables, std::move(onCompleted), false,
                                             false);
    };
    // Both directions go through the same CommonControl, so that an id given out by one hook can
    // be resolved by the other.
    StreamUtil::SetIdHooks([](const Ref<Object>& object) { return instance_->GetCommonControl().ToId(object); },
                           [](int id) { return instance_->GetCommonControl().FromId(id); });
}

// Takes back what Hook and HookPlugin have set, both structures as a whole. instance_ goes last,
// because hooks set by Hook use it without a check.
void IApplication::Unhook() {
    engine::Engine::SetIdleWork([] {});
    engine::Engine::SetFocusWork([] {});
    engine::overlay::SetLanguage(nullptr);
    hooks = Hooks();
    serviceHooks = ServiceHooks();
    StreamUtil::SetIdHooks(nullptr, nullptr);
    isUiThread = false;
    instance_ = nullptr;
}

// The order counts: hooks first, then the configuration, the data path, the plugin and the game's
// own OnCreate. A std::exception from any step skips the rest and goes to BootError instead of the
// caller.
void IApplication::Create() {
    try {
        Hook();
        XboxManager::Create();
        ActionReplay::Create();
        OnConfigure();
        dataPath_ = engine::Files::DataFolder();
        // In the editor each title gets a folder of its own: title "Demo" under "/data" gives
        // "/data/Demo".
        if (Config::HOST_EDITOR) dataPath_ += "/" + engine::Engine::GetSettings().title;
        Storage::SetDataPath(dataPath_);
        // From here on CheckUiThread no longer logs that the initialization is incomplete.
        created_ = true;
        JRandom::fix_ = ActionReplay::Mode() != ActionReplay::Modes::None; // every such run draws the same numbers
        OnAwake();
        // These run before StartPlugin, so they must not count on the hooks that HookPlugin sets.
        for (const std::function<void()>& begin : startHooks_) begin();
        StartPlugin();
        DisplayMetrics::Update();
        Canvas::GetInstance().SetDisplayCurrent(this);
        defaultOrientation_ = engine::Screen::GetOrientation();
        ActionReplay::Init();
        if (Config::MULTIPLE_PACKAGE) ApplicationManager::PrepareStaticFields();
        OnCreate();
        // Comes after OnCreate, so folders added there are loaded as well; one added later is not
        // loaded by this call.
        LoadResourceFolders();
        R::Library::Vuvevuvu::Load();
        Language::SetTranslateEnable(Config::TRANSLATE && Config::LANG_EN_ENABLE);
        if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) splash_ = SplashScreen::Start();
    } catch (const std::exception&) {
        BootError(std::current_exception());
    }
}

void IApplication::AddResourceFolder(std::string_view name, SetResourceMethod setResource) {
    resourceFolders_.emplace_back(StringEx::ToLowerCase(name), std::move(setResource));
}
// Each setter gets a manager of its own, already loaded, in the order of registration. An
// exception leaves the remaining setters uncalled.
void IApplication::LoadResourceFolders() {
    for (const auto& [name, setResource] : resourceFolders_) {
        const Ref<ResourceManager> resource = New<ResourceManager>();
        resource->LoadLibrary(name);
        setResource(resource);
    }
}

void IApplication::StartPlugin() {
    ZelunPlugin::Init(Language::Get(), Config::PRINT);
    HookPlugin();
    ZelunPlugin::CancelNotifications(true, false);
    ZelunPlugin::SetNotificationBackground(false);
    zelun::analytics::AnalyticsTracker::Setup();
    ZelunPlugin::Fullscreen(false);
}

void IApplication::Start() {
    if (termination_ || bootError_) return; // the creation has failed
    try {
        Language::Init();
        ZelunPlugin::Fullscreen(false); // again, as the layout of the game's surfaces may have switched it on
        // NaN stands for no maximum; it equals nothing, not even itself, hence isnan and no
        // comparison.
        if (!std::isnan(resolutionScaleMax_)) SetResolutionScaleRatio(resolutionScaleMax_);
        if (Config::DEBUG) WarnOfQuality();
        OnStart();
        engine::Screen::KeepAwake();
        // Within the start, the focus is announced only after OnStart has returned.
        FocusChange(true);
        if (Config::USE_ADVERTISING_ID) {
            updateAdvertisingId_ = true;
            ZelunPlugin::StartAdvertisingId();
        }
    } catch (const std::exception&) {
        BootError(std::current_exception());
    }
}

} // namespace lumistra
