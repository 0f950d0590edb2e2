/*
 * Keeps a queue of notices and moves the first two through rising, standing and sinking. The text
 * is filled in when a notice is added; from then on its count serves as waiting time, trigger of
 * the sound and position in the movement at once. UpdatePopupMessage has to run once per step to
 * raise the counts and drop notices that are done, while HeightOf and GetPopupMessageTopY derive
 * the layout from the counts and change nothing.
 */
#include "world/events/PopupMessages.h"

#include "world/AppData.h"
#include "world/Words.h"

#include <algorithm>
#include <utility>

namespace lumistra {

// The kinds index this list, so its order has to follow the PUPID_ enum. With an entry too few it
// would still compile and end in a null pointer.
const std::array<const char*, PopupMessages::PUPID_MAX> PopupMessages::PUP_STR = {
    "",                                                                    // PUPID_GUEST_LVUP
    "お任せ店舗の収入<money>入手",                                         // PUPID_GET_STOREINOCOME
    "支持率100%達成 報酬<0>GET!",                                          // PUPID_MAYOR_APPROVALRATING100
    "お金<money>入手しました",                                             // PUPID_GET_MONEY
    "ﾊｰﾄﾎﾟｲﾝﾄを<heart>入手しました",                                       // PUPID_GET_HEART
    "ｺｲﾝを<coin>入手しました",                                             // PUPID_GET_COIN
    "維持費<money>支払いました",                                           // PUPID_KEEPCOST
    "<co=0064FF><0></co>を入手しました!",                                  // PUPID_GET_SHELF
    "誘致施設 <co=0064FF><0></co>を入手!",                                 // PUPID_GET_TOWNTENANT
    "商品 <co=0064FF><0></co>を入手!",                                     // PUPID_GET_GOODS
    "ｱｲﾃﾑ <co=0064FF><0></co>を入手!",                                     // PUPID_GET_ITEM
    "ｱｲﾃﾑ <co=0064FF><0></co>を<co=0064FF><1></co>個入手!",                // PUPID_GET_ITEM_MULTIPLE
    "材料 <co=0064FF><0></co>を入手!",                                     // PUPID_GET_MATERIAL
    "<co=0064FF><0></co>を入手しました!",                                  // PUPID_GET_GUEST
    "<co=0064FF><0></co>が<1>に配属!",                                     // PUPID_GET_CLERK
    "商品ﾚｼﾋﾟ <co=0064FF><0></co>を入手!",                                 // PUPID_GET_GOODSCOMBI
    "<co=0064FF><0></co>を出店可能です!",                                  // PUPID_GET_STOREFORM
    "ﾚｲｱｳﾄ <co=0064FF><0></co>を入手!",                                    // PUPID_GET_LAYOUT
    "施策 <co=0064FF><0></co>を入手!",                                     // PUPID_GET_POLICY
    "<co=0064FF>ｽﾀｯﾌﾊﾞｯｼﾞ</co>を<co=0064FF><0></co>個入手!",               // PUPID_GET_STAFFBUDGE
    "材料を<co=0064FF><0></co>個補充しました! <money>",                    // PUPID_SUPPOLEMENTATION_MATERIAL
    "街に<co=0064FF><0></co>ができました!",                                // PUPID_TOWN_VACANT_GETCHANCE
    "商品を入荷しました!",                                                 // PUPID_RECEIVE_SHOPGOODS
    "ﾒﾆｭｰ <co=0064FF><0></co>が追加されました!",                           // PUPID_GET_MENU
    "営業時間 <co=0064FF><0></co>を入手!",                                 // PUPID_GET_OPENHOUR
    "街の施設が<co=0064FF><0></co>増えて<co=0064FF><1></co>になりました!", // PUPID_TOWN_ADDTENANT
    "新しく<co=0064FF><0></co>が建設されました!",                          // PUPID_TOWN_ADDTENANT_NEW
    "<co=FF0000>ライバル店</co>が出現しました!!",                          // PUPID_APPEAR_RIVAL
};

namespace {

std::string TextOf(int id, std::string_view args) {
    return Words::LT(PopupMessages::PUP_STR.at(id), args);
}

} // namespace

void PopupMessages::AddPopupMessage(int id, std::string_view args, int wait) {
    // The wait becomes a negative count: a wait of 1 starts at -1, the first update brings it to
    // 0, and the second plays the sound and shows it.
    AddPopupMessage(id, TextOf(id, args), -wait, POPUP_BASETIME, false);
}
void PopupMessages::AddPopupMessage(int id, std::string msg, int count, int time, bool insert) {
    // A notice put in front can push the second one to third place, where its count stands still
    // until it moves up again.
    popupMessages_.insert(insert ? popupMessages_.begin() : popupMessages_.end(), {id, std::move(msg), count, time, 0, {}});
}
void PopupMessages::AddPopuupMessageSpObj(int id, std::string_view args, std::int64_t value) {
    AddPopupMessage(id, args);
    // The call above appends, so back() is the notice just added.
    popupMessages_.back().value = value;
}
void PopupMessages::AddPopuupMessageLvUp(int id, std::string_view args, const GuestLevelUp& levelUp) {
    AddPopupMessage(id, args);
    popupMessages_.back().levelUp = levelUp;
}
void PopupMessages::RemovePopupMessages(int id) {
    std::erase_if(popupMessages_, [id](const PopupMessage& message) { return message.id == id; });
}

void PopupMessages::UpdatePopupMessage() {
    // Going backwards, an erased notice does not shift those still to be visited. One that moves
    // up from third place starts counting at the next step.
    for (int i = std::min(static_cast<int>(popupMessages_.size()), MOVING) - 1; i >= 0; --i) {
        PopupMessage& message = popupMessages_[i];
        if (message.count == 0) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_BU);
        // With a time of 80 the life is 8 + 80 + 8 = 96 counts, and the notice goes as it reaches
        // 97.
        if (++message.count > message.time + 2 * POPSPEED) popupMessages_.erase(popupMessages_.begin() + i);
    }
}

int PopupMessages::HeightOf(const PopupMessage& message, int fullHeight) {
    if (message.count <= 0) return 0;
    // For a full height of 25, count 4 gives 100 / 8 = 12.
    if (message.count <= POPSPEED) return message.count * fullHeight / POPSPEED;
    const int left = message.count - (message.time + POPSPEED);
    // With a time of 80 the sinking starts after count 88: at 92 the height is 25 - 12 = 13, at 96
    // it is 0.
    return left >= 0 ? std::max(fullHeight - left * fullHeight / POPSPEED, 0) : fullHeight;
}
int PopupMessages::GetPopupMessageTopY(int bottom) const {
    constexpr int FULL_HEIGHTS[MOVING] = {POPMEG_H2 + 5, POPMEG_H1}; // with a little room above the first
    // With both fully up, a bottom of 200 gives 200 - 25 - 18 = 157.
    for (std::size_t i = 0; i < std::min<std::size_t>(popupMessages_.size(), MOVING); ++i)
        bottom -= HeightOf(popupMessages_[i], FULL_HEIGHTS[i]);
    return bottom;
}

} // namespace lumistra
