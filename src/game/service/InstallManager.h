#pragma once
// The bonus for players who have the maker's other games, too: once a day the companion program or the account's portal gives
// coins. Both get the same description of this player, and send the same form of bonus.

#include "base/Single.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "services/PropertyNames.h"
#include "services/StreamUtil.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

struct GameAppliState {
    static constexpr int BONUS_RECEIVED = 1;
    int gid_ = 0, flag_ = 0;

    void Serialize(OutputStream& stream) const { StreamUtil::WriteFields(stream, gid_, flag_); }
    void Deserialize(InputStream& stream) { StreamUtil::ReadFields(stream, gid_, flag_); }
};

struct BonusItem {
    explicit BonusItem(const Bytes& data);

    int gid_, bonusValue_;
    std::int64_t receivedTimeMillis_;
    int state_, installDataGid_; // whose installation it is for
    std::vector<GameAppliState> gameAppliStateList_;
};

struct IbResult {
    enum Response {
        IBHELPER_UNKNOWN_ERROR = -5,
        IBHELPER_UNKNOWN_INSTALL_BONUS_RESPONSE,
        IBHELPER_USER_CANCELLED,
        IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION,
        IBHELPER_BAD_RESPONSE,
        RESPONSE_RESULT_OK,
        RESPONSE_RESULT_USER_CANCELED,
        RESPONSE_RESULT_ERROR,
        RESPONSE_RESULT_BONUS_ALREADY_RECEIVED,
    };
    int response_;
    std::string message_;
    bool IsSuccess() const { return response_ == RESPONSE_RESULT_OK; }
};

class InstallManager : public Single<InstallManager> {
public:
    enum { YES, NO };                                                // YES is 0, as it is stored and sent
    enum State { STATE_NONE = -1, STATE_RECEIVE, STATE_PROVISION };  // of the last bonus, as its sender counts them
    enum { LAYOUT_TYPE_ONEDAY_ONCE, LAYOUT_ZELUN_POINT_TASTE = 99 }; // which kind of bonus the companion program offers
    static constexpr int REQUEST_CODE = 11000;

    InstallManager();

    Bytes Write();
    void Load(const Bytes& data);

    Bytes WriteSendData(std::string_view objId = {}) const; // of a player with or without an account
    bool EnableTodayBonus() const;
    bool EnableBonusItemData(const BonusItem& item) const; // from the portal: not twice for one installation
    void ExecuteApplyBonus(const BonusItem& item);         // shows and gives it, and stores that it was given
    bool LaunchBonusFlow();                                // asks the companion program, on a worker

private:
    struct InstallDataInfo {
        int gid_;
        std::int64_t gottenTime_;
    };

    void WriteInstalled(OutputStream& stream) const;
    void Note(const BonusItem& item);

    static constexpr int LAYOUT_ID = LAYOUT_TYPE_ONEDAY_ONCE, BONUS_MAX = 9999; // of this game
    Ref<SecureProperty> installSave_;
    int hasReceivedToday_ = NO; // never set here; lastReceivedTimeMillis_ tells it
    int state_ = STATE_NONE;
    std::int64_t lastReceivedTimeMillis_ = 0;
    std::vector<InstallDataInfo> installList_;
    std::vector<GameAppliState> gameAppliStateList_;
};

} // namespace lumistra
