#include "game/service/FriendForm.h"

#include "base/StringUtil.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/ZelunText.h"

namespace lumistra {

using util::StringUtil;

// Notices are confirmed, by a touch anywhere too, and everything else is left.
bool FriendForm::IsNotice() const {
    return type_ == TYPE_APPROVE2 || type_ >= TYPE_PLAY_BONUS1;
}

// The rows behind the list are the commands below it.
void FriendForm::SetTouchValue(int type, int value) {
    ServiceForm::SetTouchValue(type, value);
    if (GameView::KindOf(type) != GameView::VALUE_SELECT || type_ != TYPE_FRIEND_LIST || value < FRIEND_LIST_MAX) return;
    select_ = FRIEND_LIST_MAX;
    select2_ = value - FRIEND_LIST_MAX;
}

Ref<FormBase> FriendForm::MakeErrorDialog(std::string_view msg, const OptText& args) {
    std::string text = msg.empty()
                           ? ZelunText::LT("通信できませんでした。|設定を確認し時間を|おいて挑戦して下さい。&ﾌﾚﾝﾄﾞは<friend_max>"
                                           "人まで登録できます")
                           : std::string(msg);
    const Ptr<FriendData> friends = FriendData::GetInstance();
    text = StringUtil::Replace(text, "<friend_max>", std::to_string(friends ? friends->FRIEND_MAX : 0));
    if (args) text = StringUtil::Replace(text, *args);
    text = StringUtil::Replace(text, "|", "");                               // hints for line breaks
    if (text.find('&') != text.npos) return New<FriendForm>(TYPE_ERROR_MSG); // which does not show the parts yet
    return SubForm::MakeDialog(text);
}

} // namespace lumistra
