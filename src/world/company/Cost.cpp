#include "world/company/Cost.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"

namespace lumistra {

bool Cost::CanPay() const {
    const UserData& player = UserData::GetInstance();
    return AppData::GetInstance().ChPayMoney(money) && player.ChPayResearchPoint(UserData::RP_HEART, hearts) &&
           player.ChPayResearchPoint(UserData::RP_COIN, coins);
}

bool Cost::Pay(int recordId) const {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const auto refuse = [&](int event) {
        game.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
        game.ExecEvent(event);
        return false;
    };
    const bool hasMoney = game.ChPayMoney(money), hasHearts = player.ChPayResearchPoint(UserData::RP_HEART, hearts),
               hasCoins = player.ChPayResearchPoint(UserData::RP_COIN, coins);
    if (!hasCoins && (!hasMoney || !hasHearts)) return refuse(EventIds::EVENT_NONE_POINT);
    if (!hasMoney) return refuse(EventIds::EVENT_NONE_MONEY);
    if (!hasHearts) return refuse(EventIds::EVENT_NONE_HEART);
    if (!hasCoins) return refuse(EventIds::EVENT_NONE_COIN);
    if (money != 0) game.SubMoney(money, recordId);
    if (hearts != 0) player.SubResearchPoint(UserData::RP_HEART, hearts);
    if (coins != 0) player.SubResearchPoint(UserData::RP_COIN, coins);
    if (money != 0 || hearts != 0 || coins != 0) game.PlaySe(GameConstants::RESSOUND_SND_SE_STORY_REGI5);
    return true;
}

} // namespace lumistra
