/*
 * Holds a price in money, hearts and coins against what the player owns; Pay tests all three parts
 * before it takes the first, so a refusal changes none of them.
 */
#include "world/company/Cost.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"

namespace lumistra {

bool Cost::CanPay() const {
    const UserData& player = UserData::GetInstance();
    return AppData::GetInstance().save.ChPayMoney(money) && player.purse.ChPayResearchPoint(Purse::RP_HEART, hearts) &&
           player.purse.ChPayResearchPoint(Purse::RP_COIN, coins);
}

bool Cost::Pay(int recordId) const {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const auto refuse = [&](int event) {
        game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
        game.events.ExecEvent(event);
        return false;
    };
    const bool hasMoney = game.save.ChPayMoney(money), hasHearts = player.purse.ChPayResearchPoint(Purse::RP_HEART, hearts),
               hasCoins = player.purse.ChPayResearchPoint(Purse::RP_COIN, coins);
    // Without coins and one more thing the general event runs. If money and hearts are short but
    // coins suffice, money is checked first and only its event runs.
    const bool lacksMoreThanCoins = !hasCoins && (!hasMoney || !hasHearts);
    if (lacksMoreThanCoins) return refuse(EventIds::EVENT_NONE_POINT);
    if (!hasMoney) return refuse(EventIds::EVENT_NONE_MONEY);
    if (!hasHearts) return refuse(EventIds::EVENT_NONE_HEART);
    if (!hasCoins) return refuse(EventIds::EVENT_NONE_COIN);
    // Parts of zero are skipped, so a free cost returns true with no booking and no sound.
    if (money != 0) game.save.SubMoney(money, recordId);
    if (hearts != 0) player.purse.SubResearchPoint(Purse::RP_HEART, hearts);
    if (coins != 0) player.purse.SubResearchPoint(Purse::RP_COIN, coins);
    if (money != 0 || hearts != 0 || coins != 0) game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_STORY_REGI5);
    return true;
}

} // namespace lumistra
