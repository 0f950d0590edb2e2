#pragma once
// Notices outside the program: those that a game sends itself for later when the player leaves, those that friends send each
// other, and what arriving ones carry back. A game derives its own manager from it.

#include "base/Single.h"
#include "core/Utf8.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class NotifyManager : public Single<NotifyManager> {
public:
    static constexpr const char* NOTIFY_DATA_PREFS = "_notification_data";
    enum class FilterLevel { None, Important, Middle, All };

    NotifyManager();
    virtual ~NotifyManager() = default;

    // Notices of this device, so many milliseconds from now. The custom field may hold further tags.
    void SendString(std::int64_t delay, std::string_view text, std::string_view customField) {
        SendString(0, delay, text, customField);
    }
    void SendString(int id, std::int64_t delay, std::string_view text, std::string_view customField);
    void SendText(std::int64_t delay, std::string_view text, std::string_view customField) { // of several lines
        SendText(0, delay, text, customField);
    }
    void SendText(int id, std::int64_t delay, std::string_view text, std::string_view customField);

    // To a friend's device. The service gets the id as the notice's key, too, unless it is WITHOUT_KEY.
    static constexpr int PUSH_ID = 100, WITHOUT_KEY = -1;
    void SendPushString(std::string_view friendId, std::string_view text, std::string_view customField) {
        SendPushString(PUSH_ID, friendId, text, customField);
    }
    void SendPushString(int id, std::string_view friendId, std::string_view text, std::string_view customField);
    void SendPushText(std::string_view friendId, std::string_view text, std::string_view customField) {
        SendPushText(PUSH_ID, friendId, text, customField);
    }
    void SendPushText(int id, std::string_view friendId, std::string_view text, std::string_view customField);
    static void RegistFcmToken(); // tells the notification server of this device, on a worker
    void SetPushEnable(bool enable) { pushEnable_ = enable; }
    bool IsPushEnable() const { return pushEnable_; }

    void DoNotify(); // the player leaves a game: its notices are set
    void DoCancel(); // the player is back

    // What arriving notices carried, kept across runs.
    void UpdateValues();
    int GetValuesNum() const { return static_cast<int>(values_.size()); }
    OptText GetValue(int index) const;
    void RemoveValues(const std::vector<int>& indicies);
    void SaveValues();
    void ClearValues();

    FilterLevel GetFilterLevel() const { return filterLevel_; }
    void SetFilterLevel(FilterLevel level);

protected:
    virtual void OnNotify() {}
    virtual void OnReceiveValue() {}

private:
    std::vector<std::string> values_; // the oldest first
    bool pushEnable_ = false;
    FilterLevel filterLevel_ = FilterLevel::All;
};

} // namespace lumistra
