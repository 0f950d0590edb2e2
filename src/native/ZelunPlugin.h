#pragma once
// The one place through which the program calls the platform's own code. On the phone build every operation is a method of
// the plugin's classes (on this desktop, those of native/desktop); everywhere else it has a fixed answer. Calls come from any
// thread and run on the UI thread, whatever that answer is.

#include "base/Alignment.h"
#include "base/Size.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "native/NativeCall.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace lumistra {

class Bundle;
class Image;

class ZelunPlugin {
public:
    // The plugin's classes; bound once by Init. Within this class the program's settings are lumistra::Config.
    inline static Ptr<engine::NativeClass> Config, VERSION;
    inline static Ptr<engine::NativeClass>& Utility = native::utility;

    static void Init(int language, bool log);
    static void Finish();
    static bool IsInitialised() { return isInitialised_; }
    static void SetParam(const std::string& key, const std::string& value) { native::Call("setParam", key, value); }
    static std::string GetParam(const std::string& key) { return native::Ask<std::string>("getParam", "", key); }
    static void LogAndroidOnly(std::string_view text);

    // --- Device and screen
    static constexpr int SAFEAREA_LEFT = 0, SAFEAREA_TOP = 1, SAFEAREA_RIGHT = 2, SAFEAREA_BOTTOM = 3, SAFEAREA_MAX = 4;
    static constexpr int SAFEAREA_PIXELS = 3; // of each unit in which GetSafeArea tells the insets

    static int GetSDK();
    static std::string GetRelease();
    static std::string GetReleaseNumber(); // digits and dots only
    static bool IsTablet();
    static int GetSystemBarHeight();
    static int GetStatusBarHeight();
    static int GetStatusBarPosition(); // 0: the upper edge
    static bool HasStatusBarAbove() { return !IsFullscreen() && GetStatusBarPosition() == 0; }
    static int GetEngineVersion(); // the digits of the version: 5.3.0 gives 530
    static void Fullscreen(bool enable);
    static bool IsFullscreen();
    static int GetWidth();
    static int GetHeight();
    static int GetAppWidth();
    static int GetAppHeight();
    static void UpdateAppSize(); // after a rotation
    static void ResetAppSize();  // after a change of the window's size
    static void ResetResolution();
    static Size GetSteamScreenSize();
    static float GetScaleRatio(int width, int height); // percent at which a design of that size fits the application
    static std::string GetPackageName();
    static float Get_iOSVersionF() { return 0; }
    static std::string Get_iOSVersionS() { return "Unknown"; }
    static bool SetClockTime(std::int64_t time, int precision);
    static std::int64_t GetClockTime();
    // {2 while charging, level in percent}
    static Array<std::int32_t> GetBatteryInfo() { return native::Ask("getBatteryInfo", Array<std::int32_t>{0, 0}); }
    static void Vibrator(const Array<std::int64_t>& pattern) { native::Call("vibrator", pattern); }
    static bool SupportsDepth24();
    static std::string GetModel();
    static bool IsBezelless();
    static std::optional<Array<std::int32_t>> GetSafeArea(bool asymmetrical = false);
    static Alignment GetSensorHousing();
    inline static Alignment sensorHousingAlignment_ = Alignment::Left; // in the editor, where the screen is wider than high
    static std::pair<std::string, std::string> GetLanguageCode(bool) { return {"ja", "JP"}; }
    static constexpr std::array<std::string_view, 7> REGION_NAMES{"jp", "us", "eu", "asia", "hk", "ko", "tw"};
    static int GetRegionIndex() { return 0; }
    static std::string GetRegionName() { return std::string(REGION_NAMES[0]); }
    static bool IsWeakDrawDevice() { return false; }
    static bool IsWeakDrawDevice(const std::vector<std::string>&) { return false; }
    static bool IsDeviceSoundStopOnResume();
    static int IsPB() { return 0; }

    // --- Dialogs, notices, text entry
    struct PanelResult {
        OptText confirmation, text; // no confirmation: the player backed out
    };
    static int ShowDialog(int type, const std::string& title, const std::string& msg, const OptText& buttons);
    static std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
    static void ShowToast(const std::string& text, int duration = 0);
    static PanelResult ShowFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                                    const std::string& negative, int maxLength);
    static void StartFepPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                              const std::string& negative, int maxLength);
    static bool IsFepPanelFinish();
    static PanelResult GetFepPanelResult();
    static void StartLanguagePanel(const std::vector<std::string>& languages, int index, const OptText& customPackLocation,
                                   int mode);
    static bool IsLanguagePanelFinish();
    static PanelResult GetLanguagePanelResult(); // {number of the language, its code or the place of a pack}
    static void startInputPanel(const std::string&, const std::string&, int) {}
    static bool isEndInputPanel() { return true; }
    static OptText getResultInputPanel() { return std::nullopt; }

    // --- Texts drawn by the device
    static Ref<Image> MakeFontTexture(const std::string& text, std::int32_t color, int size);
    static Ref<Image> MakeFontTextureBold(const std::string& text, std::int32_t color, int size, int outlineWidth,
                                          int outlineQuality);
    static Ref<Image> MakeFontTexture(const OptBytes& data);
    static SizeF GetFontTextureSize(const std::string& text, int size);

    // --- Byte preferences and files
    static void PutPreference(const std::string& key, std::span<const std::uint8_t> data);
    static void PutPreferences(const std::vector<std::pair<std::string, Bytes>>& entries); // all or none
    static OptBytes GetPreference(const std::string& key);
    static void RemovePreference(const std::string& key);
    static std::vector<std::string> GetPreferenceKeys();
    static bool FileExists(const std::string& path);
    static OptBytes ReadFile(const std::string& path);
    // The final name, or none: also in the editor, which only writes the file.
    static OptText SaveToSd(const std::string& file, const Bytes& data);
    static OptText SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data); // there only
    static void DeleteTmpCaptureDirectory();
    static int CopySaveDirectory(const std::string&, const std::string&) { return 0; }
    static bool ExistsSaveDirectory(const std::string& dirName);
    static void CopyDirectory(const std::string& src, const std::string& dst); // replaces dst

    // --- A small database that applications share
    using RowValue = std::variant<std::monostate, std::int32_t, std::string, Bytes>;
    using Row = std::vector<std::pair<std::string, RowValue>>;
    static Bytes PackRecords(const Row& records);
    static void InsertSQL(const std::string& table, const Row& records);
    static void UpdateSQL(const std::string& table, const Row& records, const std::string& where,
                          const std::vector<std::string>& whereArgs);
    static void DeleteSQL(const std::string& table, const std::string& where, const std::vector<std::string>& whereArgs);
    static bool ExistsSQL(const std::string& table, const OptText& where);
    static std::optional<std::vector<Row>> SelectSQL(const std::string& table, const OptText& get, const OptText& where);

    // --- Notifications
    static void SendNotification(std::int64_t delay, const std::string& text, const std::string& option);
    static void CancelNotifications(bool notify, bool alarm) {
        if (notify || alarm) native::Call("cancelNotifications", notify, alarm);
    }
    static void ClearNotifications(bool notify, bool alarm) { CancelNotifications(notify, alarm); }
    static bool CheckNotification() { return true; }
    static OptText GetGCMRegistrationId() { return native::Ask<OptText>("getGCMRegistrationId", std::nullopt); }
    static void SetGCMRegistrationId(const std::string& regId) { native::Call("setGCMRegistrationId", regId); }
    static bool CheckPlayServices() { return native::Ask("checkPlayServices", false); }
    static std::vector<std::string> GetNotificationData();
    static std::vector<std::string> GetNotificationDataDirect() { return GetNotificationData(); }
    static void RemoveNotificationData() { native::Call("removeNotificationData"); }
    static void SetNotificationFilter(int filterLevel) { native::Call("setNotificationFilter", filterLevel); }
    static int GetNotificationFilter() { return native::Ask<std::int32_t>("getNotificationFilter", 0); }
    static void SetNotificationBackground(bool enable) { native::Call("setNotificationBackground", enable); }
    static void StartNotificationEnableDialog() { native::AwaitUiThread(); }
    static void QuestionDialog_PushNotify() {}
    static void jumpNotificationSettings() {}

    // --- Permissions, other applications, intents. An empty permission name stands for no permission at all.
    static void RequestPermission(const std::string& permissionName, bool changeReboot);
    static void RequestPermission2(const std::string& permissionName) {
        if (!permissionName.empty()) native::Call("requestPermission", permissionName);
    }
    static bool HasPermission(const std::string& permissionName) {
        return permissionName.empty() || native::Ask("hasPermission", true, permissionName);
    }
    static bool CheckPermissionConfirmAfter(const std::string& permissionName) {
        return !permissionName.empty() && native::Ask("checkPermissionConfirmAfter", false, permissionName);
    }
    static void LaunchSetting() { native::Call("launchSetting"); }
    static void ShowDetailsSettings() { native::Call("showDetailsSettings"); }
    static bool IsInstalledApplication(const std::string& packageName) {
        return native::Ask("isInstalledApplication", false, packageName);
    }
    static OptText InstalledApplicationList() { return native::Ask<OptText>("installedApplicationList", std::nullopt); }
    static bool LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket);
    static bool HasIntent() { return native::Ask("hasIntent", false); }
    static OptText GetIntentAction() { return AskIntent("getIntentAction"); }
    static OptText GetIntentPackage() { return AskIntent("getIntentPackage"); }
    static OptText GetIntentScheme() { return AskIntent("getIntentScheme"); }
    static std::optional<Bundle> GetIntentExtras();
    static void setEmptyIntent() { native::Call("setEmptyIntent"); }
    static std::string ResultText(const std::vector<std::pair<std::string, std::string>>& extras);
    static void SetResult(int resultCode, const std::vector<std::pair<std::string, std::string>>& extras);
    static std::string GetLaunchArguments() { return native::Ask<std::string>("getLaunchArguments", ""); }
    static OptText GetInstallReferrer(const OptText& key);

    // --- Sharing, advertising id, device user
    static void ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath);
    static void Share(const std::string& /*text*/, const std::string& /*url*/, const std::string& /*textureUrl*/) {
        native::AwaitUiThread();
    }
    static void StartAdvertisingId() { native::Call("startAdvertisingId"); }
    // 0 and 1: the search has ended
    static int CheckAdvertisingId() { return native::Ask<std::int32_t>("checkAdvertisingId", 0); }
    static std::string GetAdvertisingId() { return native::Ask<std::string>("getAdvertisingId", ""); }
    static std::int64_t GetSerialNumberForUser();
    static bool IsOwner() { return GetSerialNumberForUser() == 0; }

    // --- The maker's companion program
    using BonusAnswer = std::array<OptText, 3>; // code, message, the bonus or none
    struct LobiIntent {
        static constexpr int VERSION = 100;
        std::string action, component, data;
    };
    static bool IsInstalledZelunClub();
    static bool CloseZelunClub();
    static BonusAnswer LaunchBonusFlow(const std::string& data, int requestCode); // waits for the player
    static void LaunchLobi(const std::string& data, int type, int number);
    static std::optional<LobiIntent> CreateLobiIntent(const std::string& data, int type, int number);
    static OptText GetAccount();
    static OptBytes GetCloudData();
    static void SetCloudData(const Bytes& data);

    // --- Services of other platforms: none of them is here
    static void TrophyInitialise() {}
    static void TrophyTerminate() {}
    static void TrophyUnlock(int) {}
    static bool TrophyIsUnlock(int) { return false; }
    static void AchievementShow() {}
    static void AchievementSend(const std::string&, int) {}
    static void AchievementLoad() {}
    static void AchievementResetAll();
    static void ShowScores() {}
    static void SendScore(const std::string&, std::int64_t) {}
    static void StartRankingLoad(const std::string&) {}
    static int IsEndRankingLoad() { return -1; }
    static std::string GetResultRankingLoad() { return {}; }
    static void AuthenticateNativeUser() {}
    static bool IsAuthenticateNativeUser() { return false; }
    static OptText GetAuthenticateNativeUserName() { return std::nullopt; }
    static Ref<Image> GetAuthenticateNativeUserImage() { return nullptr; }
    static void iCloudLoadStart(const std::string&) {}
    static int iCloudLoadingCount() { return 0; }
    static void iCloudLoadEnded() {}
    static void iCloudSave(const std::string&, const Bytes&) {}
    static bool iCloudCheckUpdateSync() { return false; }
    static void BackupCreate() {}
    static bool BackupExists() { return false; }
    static bool BackupRestore() { return false; }
    static void StartArcadeSplash() {}
    static bool IsEndArcadeSplash() { return true; }
    static void jumpStore(const std::string&) {}
    static void JumpStore(std::int64_t) {}
    static void jumpStoreOmvara() {}
    static bool IsTapjoyRestriction() { return false; }
    static std::int64_t GetServerResponseTime() { return 0; }

private:
    static OptText AskIntent(std::string_view method) {
        return OnUiThread([method]() -> OptText { return HasIntent() ? Utility->Ask<OptText>(method) : std::nullopt; });
    }

    inline static bool isInitialised_ = false;
};

} // namespace lumistra
