/*
 * Turns a gift into something the player owns, through one switch over its kind.
 */
#include "world/company/Gift.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"

namespace lumistra {

// For MONEY, HEARTS and COINS id is the amount itself; for ITEM to GUEST it picks a table row.
// count matters to ITEM alone.
void Gift::Grant() const {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    switch (kind) {
    case MONEY: game.save.AddMoney(id, Purse::RECORD_ID_EVENT); break;
    case HEARTS: player.purse.AddResearchPoint(Purse::RP_HEART, id); break;
    case COINS: player.purse.AddResearchPoint(Purse::RP_COIN, id); break;
    case ITEM: game.tables.itemData_[id].AddItem(true, count); break;
    case GOODS: game.tables.goodsData_[id].ChangeState(GoodsData::STATE_FINDED); break;
    case TENANT: game.tables.townTenantData_[id].ChangeState(TownTenantData::STATE_FINDED); break;
    // A shop form becomes selectable while still unfound, unlike goods, tenants and guests, which
    // go straight to found.
    case SHOP_FORM: game.tables.storeFormData_[id].ChangeState(StoreFormData::STATE_UNFINDED_SELECTABLE); break;
    case GUEST: game.tables.guestData_[id]->ChangeState(GuestData::STATE_FINDED); break;
    case STAFF:
    case SHELF: break;
    }
}

} // namespace lumistra
