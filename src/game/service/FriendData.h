#pragma once
// The player's friends on the maker's service: who they are, how long they have played, and whom to invite.

#include "base/Single.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "services/PropertyNames.h"
#include "services/StreamUtil.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class FriendForm;

struct Friend {
    enum State { STATE_APPLY = 1, STATE_APPLY_WAIT, STATE_FRIEND };

    Friend() = default;
    explicit Friend(std::string_view src); // "id|coded name|state|minute|updated"
    void Serialize(OutputStream& stream) const { StreamUtil::WriteFields(stream, friendId_, state_, minute_, updated_, name_); }
    void Deserialize(InputStream& stream) { StreamUtil::ReadFields(stream, friendId_, state_, minute_, updated_, name_); }

    std::string friendId_, name_; // the name ends in "\b", so that it is not translated
    int state_ = STATE_APPLY, minute_ = 0, updated_ = 0;
};

struct FriendPlayTimeData {
    static constexpr int GONE = -1;
    std::string friendId_;
    int minute_ = 0, state_ = 0; // of a Friend, or gone

    void Serialize(OutputStream& stream) const { StreamUtil::WriteFields(stream, friendId_, minute_, state_); }
    void Deserialize(InputStream& stream) { StreamUtil::ReadFields(stream, friendId_, minute_, state_); }
};

class FriendData : public Single<FriendData> {
public:
    enum { // numbers in the record
        FRISAVEI_FLAG,
        FRISAVEI_MINUTE_MY,       // how long the player has played
        FRISAVEI_MINUTE_PREVIOUS, // the total when the program started
        FRISAVEI_MINUTE_DIFF,     // what friends have played, as far as no bonus was given for it
        FRISAVEI_MINUTE_TOTAL,    // what friends have played
        FRISAVEI_SAVE_VERSION,
        FRISAVEI_NEW_FRIEND_COUNT, // bonuses for new friends that were shown
        FRISAVEI_END
    };
    enum { FRISAVES_FRIEND_NAME, FRISAVES_END };
    enum { FRISAVEB_FRIEND_HISTORY, FRISAVEB_NEW_FRIEND, FRISAVEB_END };
    // Each game may set its own. A 0 among the numbers of a bonus switches it off.
    int FRIEND_MAX = 10, PLAY_BONUS_INTERVAL_MINUTE = 40, PLAY_BONUS_MAX = 20, PLAY_NEW_FRIEND_BONUS = 7;

    FriendData();
    virtual ~FriendData() = default;

    Bytes Write();
    void Load(const Bytes& data);
    void InitializeData() { alreadyCheckNewFriendBonus_ = false; } // another game has begun
    int GetInt(int slot) const;                                    // FRISAVEI_...

    // --- The player's own name there. Requests fail, or find nobody, without one.
    std::string GetFriendName() const;
    void SetFriendName(std::string name);
    bool CheckRegistFriend() const { return !GetFriendName().empty(); }
    static bool IsEffectiveRegistName(std::string_view name, int max = -1);
    static std::string GetFriendID();

    // --- Requests, on workers
    virtual std::vector<Friend> CgiGetFriendList();
    // Only tells the service; CheckRegistFriend asks for the name set above. -1: without the time.
    void CgiRegistFriend(std::string_view name, std::int64_t minute);
    std::optional<Friend> CgiSearchFriend(std::string_view friendId);
    void CgiApplyFriend(std::string_view friendId) { SendChoice("friend/friend_apply.php", friendId, FRIEND_MAX); }
    void CgiApproveFriend(std::string_view friendId) { SendChoice("friend/friend_approve.php", friendId, FRIEND_MAX); }
    void CgiRefuseFriend(std::string_view friendId) { SendChoice("friend/friend_refuse.php", friendId); }
    std::optional<Friend> CgiRandomFriend();
    void RefreshFriendList(); // and what has changed since the last time
    bool UpdateRandomFriend();

    const std::vector<Friend>& GetApplyList() const { return applyList_; }
    const std::vector<Friend>& GetNewFriendList() const { return newFriendList_; }
    const std::optional<Friend>& GetRandomFriend() const { return randomFriend_; }
    bool IsFriendDataUpdated() const { return friendDataUpdated_; }
    bool HasRequests() const { return requestFlag_; } // and room for them

    int GetPlayBonus() const;
    virtual void PlayBonus(int value) = 0;
    void UpdatePlayTime(); // once a frame; the game does not call it yet
    static Ref<FriendForm> GetCurrentForm(const std::optional<Friend>& friendOf = {}); // what the player does next

    // --- Invitations by mail
    virtual std::string GetSubject() const = 0;
    virtual std::string GetApplyText() const = 0;
    virtual std::string GetInvitationText() const = 0;
    static void ActionSendMail(std::string_view subject, std::string_view text);

private:
    void SetInt(int slot, int value);
    void SendChoice(std::string_view script, std::string_view friendId, std::optional<int> most = {}); // friends at once
    void RequireName() const;
    int NoteEntry(const Friend& entry);
    void Compare();
    void CountPlayTime();

    Ref<SecureProperty> friSave_;
    std::vector<Friend> friendList_, applyList_, newFriendList_;
    std::vector<FriendPlayTimeData> friendHistory_;
    std::optional<Friend> randomFriend_;
    bool requestFlag_ = false, friendDataUpdated_ = false, alreadyCheckNewFriendBonus_ = false;
    std::int64_t playTimeBegin_ = -1; // of the present second
    int playTimeSec_ = 0;             // of the present minute
};

class MyFriend : public FriendData {
public:
    MyFriend() { PLAY_BONUS_INTERVAL_MINUTE = PLAY_BONUS_MAX = 0; }
    void PlayBonus(int) override {}
    std::string GetSubject() const override;
    std::string GetApplyText() const override;
    std::string GetInvitationText() const override;
};

} // namespace lumistra
