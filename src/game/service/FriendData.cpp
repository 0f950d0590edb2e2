#include "game/service/FriendData.h"

#include "app/IApplication.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JInteger.h"
#include "base/JSystem.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "base/URLDecoder.h"
#include "game/frame/FormManager.h"
#include "game/service/AppPlugin.h"
#include "game/service/FriendForm.h"
#include "game/service/ZelunText.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/ServiceSettings.h"
#include "services/StreamUtil.h"
#include "text/language/Language.h"
#include "world/MyConfig.h"

#include <algorithm>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr char AS_TYPED = '\b'; // players' texts are not translated

Ref<SecureProperty> MakeDefaults() {
    return New<SecureProperty>(Array<Ref<SecureProperty>>(), Array<std::int32_t>(FriendData::FRISAVEI_END), Array<std::int64_t>(),
                               Array<OptText>{""}, Array<Ref<Bytes>>{New<Bytes>(), New<Bytes>()});
}

Ref<Bytes> Pack(const auto& records) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteList(stream, records);
    return New<Bytes>(stream.ToByteArray());
}
void Unpack(const Bytes& block, auto& records) {
    records.clear();
    if (block.IsEmpty()) return;
    ByteArrayInputStream stream(block);
    StreamUtil::ReadList(stream, records);
}

std::string Ask(const std::string& script) {
    const OptBytes reply = ZelunBase::Connect(script);
    if (!reply) throw IOException("no answer about friends");
    return utf8::Clean(AsText(*reply));
}
std::optional<Friend> ReadFriend(const std::string& reply) {
    return reply.empty() ? std::nullopt : std::optional(Friend(reply));
}

} // namespace

// --- Records

Friend::Friend(std::string_view src) {
    enum { ID, NAME, STATE, MINUTE, UPDATED };
    const std::vector<std::string> pieces = StringUtil::Split(src, "|");
    const auto number = [&](std::size_t index, int otherwise) {
        return index < pieces.size() ? JInteger::ParseInt(pieces[index]) : otherwise;
    };
    if (pieces.size() > ID) friendId_ = pieces[ID];
    if (pieces.size() > NAME) name_ = URLDecoder::Decode(pieces[NAME]);
    if (!name_.ends_with(AS_TYPED)) name_ += AS_TYPED;
    state_ = number(STATE, STATE_APPLY);
    minute_ = number(MINUTE, 0);
    updated_ = number(UPDATED, 0);
}

FriendData::FriendData() : friSave_(MakeDefaults()) {}

Bytes FriendData::Write() {
    (*friSave_->bins)[FRISAVEB_FRIEND_HISTORY] = Pack(friendHistory_);
    (*friSave_->bins)[FRISAVEB_NEW_FRIEND] = Pack(newFriendList_);
    return friSave_->ToByteArray();
}

void FriendData::Load(const Bytes& data) {
    friSave_ = MakeDefaults();
    friSave_->Load(data);
    const Ref<Bytes>& history = (*friSave_->bins)[FRISAVEB_FRIEND_HISTORY];
    if (history && !history->IsEmpty()) { // else the record tells of nobody, and both lists stay
        Unpack(*history, friendHistory_);
        Unpack(*(*friSave_->bins)[FRISAVEB_NEW_FRIEND], newFriendList_);
    }
    SetInt(FRISAVEI_MINUTE_PREVIOUS, GetInt(FRISAVEI_MINUTE_TOTAL));
}

int FriendData::GetInt(int slot) const {
    return *(*friSave_->ints)[slot];
}
void FriendData::SetInt(int slot, int value) {
    (*friSave_->ints)[slot]->Set(value);
}

// --- The player's own name

std::string FriendData::GetFriendName() const {
    const auto& name = (*friSave_->strs)[FRISAVES_FRIEND_NAME];
    return name ? name->Get() : "";
}
void FriendData::SetFriendName(std::string name) {
    (*friSave_->strs)[FRISAVES_FRIEND_NAME] = SecureString(name);
}

bool FriendData::IsEffectiveRegistName(std::string_view name, int max) {
    constexpr int ANY_LENGTH = -1;
    if (utf8::Trim(name).empty()) return false;
    return max == ANY_LENGTH || StringEx::Length(name) <= max;
}

std::string FriendData::GetFriendID() {
    return ZelunBase::GetInstance()->GetFriendId();
}

void FriendData::RequireName() const {
    if (!CheckRegistFriend()) throw InvalidOperationException("the player has no name among friends");
}

// --- Requests

std::vector<Friend> FriendData::CgiGetFriendList() {
    friendList_.clear();
    applyList_.clear();
    std::vector<Friend> all;
    for (const std::string& entry : StringUtil::Split(Ask("friend/friend_get.php"), ",", true)) all.emplace_back(entry);
    for (const Friend& entry : all) {
        if (entry.state_ == Friend::STATE_APPLY) applyList_.push_back(entry);
        if (entry.state_ == Friend::STATE_FRIEND) friendList_.push_back(entry);
    }
    return friendList_;
}

void FriendData::CgiRegistFriend(std::string_view name, std::int64_t minute) {
    ZelunBase::Connect("friend/regist_friend.php" + ZelunBase::MakeQuery("name", name) +
                       (minute == -1 ? "" : ZelunBase::MakeQuery("m", minute)));
}

std::optional<Friend> FriendData::CgiSearchFriend(std::string_view friendId) {
    RequireName();
    return ReadFriend(Ask("friend/friend_search.php" + ZelunBase::MakeQuery("friendid", StringUtil::Trim(friendId))));
}

std::optional<Friend> FriendData::CgiRandomFriend() {
    return CheckRegistFriend() ? ReadFriend(Ask("friend/friend_random.php")) : std::nullopt;
}

void FriendData::SendChoice(std::string_view script, std::string_view friendId, std::optional<int> most) {
    RequireName();
    ZelunBase::Connect(std::string(script) + ZelunBase::MakeQuery("friendid", friendId) +
                       (most ? ZelunBase::MakeQuery("max", *most) : ""));
}

void FriendData::RefreshFriendList() {
    if (!CheckRegistFriend()) return;
    friendDataUpdated_ = false;
    CgiGetFriendList();
    Compare();
    requestFlag_ = !applyList_.empty() && static_cast<int>(friendList_.size()) < FRIEND_MAX;
    ZelunBase::GetInstance()->Save();
}

// Answers the minutes that a friend has played since the last time; of a request 0.
int FriendData::NoteEntry(const Friend& entry) {
    const bool isFriend = entry.state_ == Friend::STATE_FRIEND;
    const auto known = std::ranges::find(friendHistory_, entry.friendId_, &FriendPlayTimeData::friendId_);
    if (known != friendHistory_.end()) {
        known->state_ = entry.state_;
        if (!isFriend) return 0;
        const int before = std::exchange(known->minute_, entry.minute_);
        return std::max(entry.minute_ - before, 0);
    }
    friendDataUpdated_ = true; // by a request each time, for the history keeps none
    if (!isFriend) return 0;
    friendHistory_.push_back({entry.friendId_, entry.minute_, entry.state_});
    newFriendList_.push_back(entry);
    return entry.minute_;
}

// How long friends have played since the last time, who is new and who is gone.
void FriendData::Compare() {
    int gain = 0;
    for (const Friend& entry : friendList_) gain += NoteEntry(entry);
    for (const Friend& entry : applyList_) gain += NoteEntry(entry);
    for (const int slot : {FRISAVEI_MINUTE_DIFF, FRISAVEI_MINUTE_TOTAL}) SetInt(slot, GetInt(slot) + gain);
    for (FriendPlayTimeData& known : friendHistory_) {
        const bool isStillThere = std::ranges::find(friendList_, known.friendId_, &Friend::friendId_) != friendList_.end();
        if (known.state_ == Friend::STATE_FRIEND && !isStillThere) known.state_ = FriendPlayTimeData::GONE;
    }
}

bool FriendData::UpdateRandomFriend() {
    randomFriend_.reset();
    Log::InfoOnFailure("a proposed friend", [this] { randomFriend_ = CgiRandomFriend(); });
    return randomFriend_.has_value();
}

// --- Play time

int FriendData::GetPlayBonus() const {
    if (PLAY_BONUS_MAX == 0 || PLAY_BONUS_INTERVAL_MINUTE == 0) return 0;
    return std::min(GetInt(FRISAVEI_MINUTE_DIFF) / PLAY_BONUS_INTERVAL_MINUTE, PLAY_BONUS_MAX);
}

void FriendData::CountPlayTime() {
    constexpr int SECOND = 1000, MINUTE = 60;
    const std::int64_t now = JSystem::CurrentTimeMillis();
    if (playTimeBegin_ == -1) playTimeBegin_ = now;
    if (now - playTimeBegin_ <= SECOND) return;
    playTimeBegin_ = now;
    if (++playTimeSec_ < MINUTE) return;
    playTimeSec_ = 0;
    SetInt(FRISAVEI_MINUTE_MY, GetInt(FRISAVEI_MINUTE_MY) + 1);
}

// Also tells of the bonus that new friends bring, once for each game that is begun or loaded.
void FriendData::UpdatePlayTime() {
    constexpr int MOST_BONUSES = 10;
    CountPlayTime();
    if (alreadyCheckNewFriendBonus_ || newFriendList_.empty() || PLAY_NEW_FRIEND_BONUS < 1) return;
    if (GetInt(FRISAVEI_NEW_FRIEND_COUNT) >= MOST_BONUSES) return;
    SetInt(FRISAVEI_NEW_FRIEND_COUNT, GetInt(FRISAVEI_NEW_FRIEND_COUNT) + 1);
    alreadyCheckNewFriendBonus_ = true;
    FormManager::GetInstance()->Push(New<FriendForm>(FriendForm::TYPE_NEW_FRIEND_BONUS1));
}

Ref<FriendForm> FriendData::GetCurrentForm(const std::optional<Friend>& friendOf) {
    int type = friendOf ? FriendForm::TYPE_APPLY : FriendForm::TYPE_FRIEND_LIST;
    if (!GetInstance()->CheckRegistFriend()) type = FriendForm::TYPE_INPUT_NAME;
    const Ref<FriendForm> form = New<FriendForm>(type);
    form->friend_ = friendOf;
    return form;
}

// --- Invitations

void FriendData::ActionSendMail(std::string_view subject, std::string_view text) {
    AppPlugin::LaunchMailer(subject, text);
}

namespace {

std::string InvitationPage() {
    return std::string(service_settings::PORTAL_HOST) + "/friend/?gm=" + std::to_string(Config::PID) + "&dl=store";
}
// Puts in the platform for <0>, the player's id for <1> and the store's page of this game for <2>. The English letters name
// platform and game themselves; their texts are also the keys of translations and stay as they are.
std::string Fill(std::string_view text, std::string_view storePage) {
    const std::string platform = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ? "Android" : "IPhone";
    return StringUtil::Replace(text, platform + "\t" + FriendData::GetFriendID() + "\t" + std::string(storePage) +
                                         IApplication::GetPackageName());
}

} // namespace

std::string MyFriend::GetSubject() const {
    return Language::Japanese() ? "フレンド申請 " + std::string(MyConfig::APPLI_NAME)
                                : ZelunText::LT("Friend Request (Quillmere Court)");
}

std::string MyFriend::GetApplyText() const {
    const std::string text =
        Language::Japanese() ? std::string(MyConfig::APPLI_NAME) + "for <0>で\nフレンド申請したよ!\n承認してね。"
                             : ZelunText::LT("I'd like to be friends in Quillmere Court for Android. Please approve my request!");
    return Fill(text, service_settings::STORE_APP_PAGE);
}

std::string MyFriend::GetInvitationText() const {
    const std::string text =
        Language::Japanese()
            ? std::string(MyConfig::APPLI_NAME) +
                  "for <0>をインストールして\nフレンドで\nID：「<1>」\nを探してね。\n\nDLはこっちだよ\n<2>"
            : ZelunText::LT(
                  "Try Quillmere Court for Android and search for the ID \"<1>\" to find me.<br><br>You can download the "
                  "app here:<br>") +
                  InvitationPage();
    return Fill(text, service_settings::STORE_WEB_PAGE);
}

} // namespace lumistra
