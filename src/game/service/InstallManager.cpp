/*
 * Keeps the record of bonuses received, describes the player to whoever grants them, and pays out
 * what comes back. The same members feed both the save block and the description sent, and a bonus
 * that arrives updates them, so that the next request reflects it. LaunchBonusFlow runs the whole
 * exchange from a worker and returns to the UI thread for reading and changing this state. Bonuses
 * from the portal enter at ExecuteApplyBonus instead, after the caller has asked
 * EnableBonusItemData.
 */
#include "game/service/InstallManager.h"

#include "app/IApplication.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JCalendar.h"
#include "base/JInteger.h"
#include "base/TimeUtil.h"
#include "game/frame/FormManager.h"
#include "game/service/ArrivalReport.h"
#include "game/service/InstallForm.h"
#include "native/ZelunPlugin.h"
#include "online/ZelunBase.h"
#include "online/ZelunClub.h"
#include "services/Config.h"
#include "services/IntentUtil.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/StreamUtil.h"
#include "world/UserData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Indices into the four blocks that MakeDefaults creates. They are positions in stored data, so
// renumbering them would make old saves read the wrong block.
enum { INSTALLSAVEB_INSTALL_BONUS, INSTALLSAVEB_GAME_APPLI_STATE_LIST }; // two more blocks stay empty
constexpr const char* BONUS_NAME = "ｺｲﾝ";

// The blocks start empty, which is how Load recognises one that was never written.
Ref<SecureProperty> MakeDefaults() {
    return New<SecureProperty>(Array<Ref<SecureProperty>>(), Array<std::int32_t>(1), Array<std::int64_t>(), Array<OptText>{""},
                               Array<Ref<Bytes>>{New<Bytes>(), New<Bytes>(), New<Bytes>(), New<Bytes>()});
}

} // namespace

// The fields carry no tags, so the order of reading is the format itself and has to follow the
// sender's.
BonusItem::BonusItem(const Bytes& data) {
    ByteArrayInputStream stream(data);
    StreamUtil::ReadFields(stream, gid_, bonusValue_, receivedTimeMillis_, state_, installDataGid_);
    StreamUtil::ReadList(stream, gameAppliStateList_);
}

InstallManager::InstallManager() : installSave_(MakeDefaults()) {}

// --- Stored

void InstallManager::WriteInstalled(OutputStream& stream) const {
    // This layout, a short count and then pairs of id and time, is used in the save and in the
    // data sent. A change here needs the same change in Load and at the receiver.
    StreamUtil::WriteShort(stream, static_cast<int>(installList_.size()));
    for (const InstallDataInfo& info : installList_) StreamUtil::WriteFields(stream, info.gid_, info.gottenTime_);
}

// Load reads the fields back in exactly this order.
Bytes InstallManager::Write() {
    ByteArrayOutputStream bonus, states;
    StreamUtil::WriteByte(bonus, hasReceivedToday_);
    StreamUtil::WriteLong(bonus, lastReceivedTimeMillis_);
    StreamUtil::WriteInt(bonus, state_);
    WriteInstalled(bonus);
    StreamUtil::WriteList(states, gameAppliStateList_);
    (*installSave_->bins)[INSTALLSAVEB_INSTALL_BONUS] = New<Bytes>(bonus.ToByteArray());
    (*installSave_->bins)[INSTALLSAVEB_GAME_APPLI_STATE_LIST] = New<Bytes>(states.ToByteArray());
    return installSave_->ToByteArray();
}

void InstallManager::Load(const Bytes& data) {
    installSave_ = MakeDefaults();
    installSave_->Load(data);
    // An empty block is skipped, and the members it would fill keep their values.
    if (const Bytes& block = *(*installSave_->bins)[INSTALLSAVEB_INSTALL_BONUS]; !block.IsEmpty()) {
        ByteArrayInputStream stream(block);
        hasReceivedToday_ = StreamUtil::ReadByte(stream);
        StreamUtil::ReadFields(stream, lastReceivedTimeMillis_, state_);
        installList_.clear();
        for (int count = StreamUtil::ReadShort(stream); count > 0; --count) {
            InstallDataInfo& info = installList_.emplace_back();
            StreamUtil::ReadFields(stream, info.gid_, info.gottenTime_);
        }
    }
    if (const Bytes& block = *(*installSave_->bins)[INSTALLSAVEB_GAME_APPLI_STATE_LIST]; !block.IsEmpty()) {
        ByteArrayInputStream stream(block);
        StreamUtil::ReadList(stream, gameAppliStateList_);
    }
}

// --- Asking for a bonus

Bytes InstallManager::WriteSendData(std::string_view objId) const {
    using Rates = std::vector<std::vector<int>>; // only the receiver, who chooses the amount, knows what they mean
    // With the present LAYOUT_ID the second table is taken. The loop below sends it as 2 rows,
    // then 2, 0, 500, then 2, 100, 500: each row is preceded by its length.
    const Rates rates = LAYOUT_ID == LAYOUT_ZELUN_POINT_TASTE ? Rates{{20}} : Rates{{0, 500}, {100, 500}};
    ByteArrayOutputStream stream;
    // A player without an account is sent as a single space, not as an empty string.
    StreamUtil::WriteString(stream, objId.empty() ? " " : objId);
    StreamUtil::WriteInt(stream, Config::PID);
    StreamUtil::WriteString(stream, IApplication::GetPackageName());
    StreamUtil::WriteByte(stream, 0); // a table follows
    StreamUtil::WriteInt(stream, static_cast<std::int32_t>(rates.size()));
    for (const std::vector<int>& row : rates) {
        StreamUtil::WriteInt(stream, static_cast<std::int32_t>(row.size()));
        for (const int value : row) StreamUtil::WriteInt(stream, value);
    }
    StreamUtil::WriteString(stream, BONUS_NAME);
    StreamUtil::WriteByte(stream, hasReceivedToday_);
    StreamUtil::WriteLong(stream, lastReceivedTimeMillis_);
    StreamUtil::WriteInt(stream, LAYOUT_ID);
    StreamUtil::WriteByte(stream, 1); // reserved
    StreamUtil::WriteInt(stream, state_);
    StreamUtil::WriteInt(stream, BONUS_MAX);
    WriteInstalled(stream);
    StreamUtil::WriteList(stream, gameAppliStateList_);
    return stream.ToByteArray();
}

// From the midnight after the last one on.
bool InstallManager::EnableTodayBonus() const {
    if (LAYOUT_ID != LAYOUT_TYPE_ONEDAY_ONCE || lastReceivedTimeMillis_ < 0) return false;
    if (lastReceivedTimeMillis_ == 0) return true; // there was none yet
    JCalendar next(TimeUtil::TimeZone());
    next.SetTimeInMillis(lastReceivedTimeMillis_);
    // A bonus taken on 5 March at 23:50 opens the next one ten minutes later, while one taken at
    // 0:10 blocks the rest of that day. What counts is the calendar day in the game's time zone,
    // not 24 hours.
    next.Set(next.Get(JCalendar::YEAR), next.Get(JCalendar::MONTH), next.Get(JCalendar::DATE) + 1, 0, 0, 0);
    return next.GetTimeInMillis() <= ClockTime::GetTime();
}

// Compares only the installation's id, so one that Note has listed stays refused however long ago
// it was. LaunchBonusFlow does not ask this.
bool InstallManager::EnableBonusItemData(const BonusItem& item) const {
    return LAYOUT_ID == LAYOUT_TYPE_ONEDAY_ONCE &&
           std::ranges::find(installList_, item.installDataGid_, &InstallDataInfo::gid_) == installList_.end();
}

bool InstallManager::LaunchBonusFlow() {
    // The description is built on the UI thread, where ExecuteApplyBonus also changes the members
    // it reads.
    const Bytes data = OnUiThread([this] {
        if (ZelunClub::FinishActivity()) FormManager::GetInstance()->DrawAllForms();
        return WriteSendData();
    });
    const auto [response, message, packed] = ZelunPlugin::LaunchBonusFlow(IntentUtil::PackSendData(data).Get(), REQUEST_CODE);
    IbResult result{JInteger::ParseInt(response.value_or("")), message.value_or("")};
    std::optional<BonusItem> bonus;
    constexpr const char* UNREADABLE = "Failed to read install bonus data.";
    // A failure while unpacking leaves bonus empty and replaces the response, so that the call
    // ends in the exception below.
    if (packed && !Log::ErrorOnFailure(UNREADABLE, [&] { bonus.emplace(IntentUtil::UnpackReceivedData(*packed)); }))
        result = {IbResult::IBHELPER_BAD_RESPONSE, UNREADABLE};
    // The form does not end the call: without a bonus, response -2 still reaches the throw.
    if (result.response_ == IbResult::IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION)
        FormManager::GetInstance()->Push(New<InstallForm>(InstallForm::TYPE_NO_INSTALL));
    if (bonus) OnUiThread([&] { ExecuteApplyBonus(*bonus); });
    // A bonus that could be read counts whatever the response says. Response 0 without one is no
    // error and returns false.
    if (!bonus && !result.IsSuccess()) throw IOException(std::to_string(result.response_) + "," + result.message_);
    return bonus.has_value();
}

// --- Giving it

void InstallManager::ExecuteApplyBonus(const BonusItem& item) {
    // A value of -50 becomes 0 coins, but the bonus is still reported and noted.
    const int coins = std::max(item.bonusValue_, 0); // amounts from outside take nothing
    FormManager::GetInstance()->Push(ArrivalReport::Make(coins));
    UserData::GetInstance().purse.AddResearchPoint(Purse::RP_COIN, coins);
    Note(item);
    ZelunBase::GetInstance()->SetReserveSave(true);
}

// The state goes only from none to received and back; provision stays.
void InstallManager::Note(const BonusItem& item) {
    // A bonus that arrives late must not turn the time back, or EnableTodayBonus could open the
    // same day again. With 2000 stored, an item of 1500 leaves 2000.
    lastReceivedTimeMillis_ = std::max(lastReceivedTimeMillis_, item.receivedTimeMillis_);
    const auto isBeforeProvision = [](int state) { return state == STATE_NONE || state == STATE_RECEIVE; };
    // Both sides must be -1 or 0. An item with state 1 leaves a stored 0 alone, and a stored 1,
    // which only Load can bring in, is never overwritten.
    if (isBeforeProvision(state_) && isBeforeProvision(item.state_)) state_ = item.state_;
    // Keeps one entry for each id, which EnableBonusItemData relies on. A repeated id takes the
    // item's time even if it is earlier.
    const auto known = std::ranges::find(installList_, item.installDataGid_, &InstallDataInfo::gid_);
    if (known == installList_.end())
        installList_.push_back({item.installDataGid_, item.receivedTimeMillis_});
    else
        known->gottenTime_ = item.receivedTimeMillis_;
    // Replaced as a whole, not merged: an item with an empty list clears it.
    gameAppliStateList_ = item.gameAppliStateList_;
}

} // namespace lumistra
