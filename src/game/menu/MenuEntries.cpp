#include "game/menu/MenuEntries.h"

#include "EventIds.h"
#include "game/frame/SubForm.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

void ForEachFlag(std::int64_t flags, auto work) {
    for (std::int64_t flag = 1; flag <= flags; flag <<= 1)
        if (flags & flag) work(flag);
}

// --- How many there are of what an entry deals with

int CountItems(int type) {
    const auto& items = AppData::GetInstance().tables.itemData_;
    return static_cast<int>(std::count_if(items.begin(), items.end(), [type](const ItemData& item) {
        return item.type_ == type && item.state_ != ItemData::STATE_UNFINDED && item.haveNum_ > 0;
    }));
}
int CountStrengtheners() {
    return CountItems(ItemData::TYPE_STRENGTHEN);
}
int CountBusinessItems() {
    return CountItems(ItemData::TYPE_BUSINESS);
}
int CountAttractions() {
    const auto& tenants = AppData::GetInstance().tables.townTenantData_;
    return static_cast<int>(
        std::count_if(tenants.begin(), tenants.end(), [](const TownTenantData& tenant) { return tenant.CanAttract(); }));
}
int CountGuestsToAdvertise() {
    const auto& guests = AppData::GetInstance().tables.guestData_;
    return static_cast<int>(std::count_if(guests.begin(), guests.end(), [](const Ref<GuestData>& guest) {
        return guest->charaType_ == GuestData::CHARATYPE_GUEST && guest->state_ == GuestData::STATE_UNFINDED_ADVERTISE;
    }));
}

// --- What can be new besides the entry itself

bool HasNewShelf() {
    return ShelfData::IsExistNewAll(-1);
}
bool HasNewTrophy() {
    return UserData::GetInstance().shops.ChEventFlg(ShopManage::EVENTFLG_MENUOPEN_GUIDE) && TrophyData::IsExistNew();
}
bool HasNewItem() {
    constexpr int ALL_TYPES = 7;
    return ItemData::IsExistNewMark(ALL_TYPES);
}
bool HasNewPolicy() {
    return UserData::GetInstance().shops.ChEventFlg(ShopManage::EVENTFLG_MENUOPEN_MAYORROOM) && PolicyData::IsExistNewMarkAll();
}

// --- What runs already

bool IsSearchingStaff() {
    return UserData::GetInstance().shops.company_.searchState == ShopManage::SHOPMANAGEP_SEARCHSTATE_SEARCH;
}
bool IsResearching() {
    return UserData::GetInstance().research.project_.state != Research::RESEARCHPSTATE_NONE;
}
bool IsInviting() {
    return UserData::GetInstance().arrivals.invitation_.state != Arrivals::INVITESTATE_NONE;
}

bool OwnsAllRights() {
    return std::ranges::none_of(AppData::GetInstance().tables.storeFormData_, &StoreFormData::IsForSale);
}

using Player = UserData;
using Menu = MenuEntries;
using Window = SubForm;
// In the order in which the menu shows them.
const Menu::Entry ENTRIES[] = {
    {.id = Menu::MENU_BUILD_MAIN,
     .category = Menu::MENU_BUILD,
     .newFlags = ShopManage::EVENTFLG_NEWMARK_BUILD,
     .isNew = &HasNewShelf,
     .screen = Window::TYPE_BUILD,
     .firstEvent = EventIds::EVENT_INIT_BUILDWINDOW},
    {.id = Menu::MENU_BUILD_TOWN,
     .category = Menu::MENU_BUILD,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_ATTRACTION,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_ATTRACTION,
     .screen = Window::TYPE_BUILD_TOWN,
     .count = &CountAttractions},
    {.id = Menu::MENU_BUILD_LAYOUT,
     .category = Menu::MENU_BUILD,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_LAYOUT,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_LAYOUT,
     .screen = Window::TYPE_LAYOUT_TOP},
    {.id = Menu::MENU_BUILD_DETAIL,
     .category = Menu::MENU_BUILD,
     .isNew = &OpeningHoursData::IsExistNew,
     .screen = Window::TYPE_STORE_ALL},

    {.id = Menu::MENU_CLERK_LIST,
     .category = Menu::MENU_CLERK,
     .isNew = &GuestData::IsClerkNew,
     .screen = Window::TYPE_CLERK_MANAGE2},
    {.id = Menu::MENU_CLERK_POWERUP,
     .category = Menu::MENU_CLERK,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_POWERUP,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_POWERUP,
     .screen = Window::TYPE_PUP,
     .count = &CountStrengtheners},
    {.id = Menu::MENU_CLERK_SEARCH,
     .category = Menu::MENU_CLERK,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_SEARCH,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_SEARCH,
     .screen = Window::TYPE_CLERK_EMPLOY,
     .isBusy = &IsSearchingStaff},
    {.id = Menu::MENU_CLERK_DISMISSAL, .category = Menu::MENU_CLERK, .screen = Window::TYPE_CLERK_DISMISSAL_SELECT},

    {.id = Menu::MENU_MANAGE_GUIDELINE,
     .category = Menu::MENU_MANAGE,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_GUIDE,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_GUIDE | ShopManage::EVENTFLG_NEWMARK_TROPHYGUIDE,
     .isNew = &HasNewTrophy,
     .screen = Window::TYPE_STORE_GUIDELINE},
    {.id = Menu::MENU_MANAGE_RESEARCH,
     .category = Menu::MENU_MANAGE,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_RESEARCH,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_RESEARCH,
     .screen = Window::TYPE_RESEARCH_GOODS_SHOP,
     .firstEvent = EventIds::EVENT_INIT_MENU_RESEARCH,
     .count = &CountStrengtheners,
     .isBusy = &IsResearching},
    {.id = Menu::MENU_MANAGE_ADVERTISE,
     .category = Menu::MENU_MANAGE,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_ADVERTISE,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_ADVERTISE,
     .isNew = &GuestData::IsGuestAdvertiseNew,
     .screen = Window::TYPE_GUEST_ADVERTISE,
     .count = &CountGuestsToAdvertise,
     .isBusy = &IsInviting},
    {.id = Menu::MENU_MANAGE_ITEM,
     .category = Menu::MENU_MANAGE,
     .isNew = &HasNewItem,
     .screen = Window::TYPE_ITEM_ALL,
     .count = &CountBusinessItems},

    {.id = Menu::MENU_SHOP_DEMAND,
     .category = Menu::MENU_ACTION,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_MAYORROOM,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_MAYORROOM,
     .isNew = &HasNewPolicy,
     .screen = Window::TYPE_MAYOR_ROOM,
     .firstEvent = EventIds::EVENT_INIT_MENU_POLICY},
    {.id = Menu::MENU_SHOP_ITEM,
     .category = Menu::MENU_ACTION,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_SHOP_ITEM,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_SHOP_ITEM,
     .screen = Window::TYPE_SHOP_ITEM},
    {.id = Menu::MENU_SHOP_COIN,
     .category = Menu::MENU_ACTION,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_SHOP_COIN,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_SHOP_COIN,
     .screen = Window::TYPE_SHOP_COIN,
     .firstEvent = EventIds::EVENT_INIT_COIN_SHOP},
    {.id = Menu::MENU_SHOP_STOREFORM,
     .category = Menu::MENU_ACTION,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_SHOP_STOREFORM,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_SHOP_STOREFORM,
     .screen = Window::TYPE_SHOP_STOREFORM,
     .isOver = &OwnsAllRights},

    {.id = Menu::MENU_ELSE_SAVE, .category = Menu::MENU_ELSE, .screen = Window::TYPE_SAVE},
    {.id = Menu::MENU_ELSE_GOODSLIST, .category = Menu::MENU_ELSE, .screen = Window::TYPE_GOODS_ALL_STOREFORM},
    {.id = Menu::MENU_ELSE_MANAGE, .category = Menu::MENU_ELSE, .screen = Window::TYPE_ALL_INFO},
    {.id = Menu::MENU_ELSE_GUESTLIST, .category = Menu::MENU_ELSE, .screen = Window::TYPE_GUEST_ALL},
    {.id = Menu::MENU_ELSE_RECIPE,
     .category = Menu::MENU_ELSE,
     .openFlag = ShopManage::EVENTFLG_MENUOPEN_RECIPE_DICTIONARY,
     .newFlags = ShopManage::EVENTFLG_MENUOPENNEW_RECIPE_DICTIONARY,
     .isNew = &GoodsCombiData::IsExistNewMarkAll,
     .screen = Window::TYPE_RECIPE_DICTIONARY},
    {.id = Menu::MENU_ELSE_CONFIG, .category = Menu::MENU_ELSE, .screen = Window::TYPE_CONFIG},
    {.id = Menu::MENU_ELSE_RANKING, .category = Menu::MENU_ELSE},
    {.id = Menu::MENU_ELSE_MANUAL, .category = Menu::MENU_ELSE, .screen = Window::TYPE_MANUAL},
    {.id = Menu::MENU_ELSE_GAMEEND, .category = Menu::MENU_ELSE},
};

} // namespace

bool MenuEntries::Entry::IsOpen() const {
    return openFlag == 0 || UserData::GetInstance().shops.ChEventFlg(openFlag);
}
bool MenuEntries::Entry::HasNews() const {
    if (isOver && isOver()) return false;
    if (isNew && isNew()) return true;
    if (count && count() == 0) return false; // whoever follows the mark would find nothing
    bool hasFlag = false;
    ForEachFlag(newFlags, [&](std::int64_t flag) { hasFlag |= UserData::GetInstance().shops.ChEventFlg(flag); });
    return hasFlag;
}
void MenuEntries::Entry::ForgetNews() const {
    ForEachFlag(newFlags, [](std::int64_t flag) { UserData::GetInstance().shops.OffEventFlg(flag); });
}

const MenuEntries::Entry& MenuEntries::Get(int id) {
    return *std::ranges::find(ENTRIES, id, &Entry::id);
}
std::vector<const MenuEntries::Entry*> MenuEntries::OfCategory(int category) {
    std::vector<const Entry*> entries;
    for (const Entry& entry : ENTRIES)
        if (entry.category == category && entry.IsOpen()) entries.push_back(&entry);
    return entries;
}
bool MenuEntries::HasNews(int category) {
    return std::ranges::any_of(
        ENTRIES, [category](const Entry& entry) { return entry.category == category && entry.IsOpen() && entry.HasNews(); });
}

} // namespace lumistra
