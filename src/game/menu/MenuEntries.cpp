/*
 * Keeps the entries of the menu in one table and answers what the menu asks about them: their
 * category, whether they are open and whether they have news. An entry joins flags of the company,
 * which remember what was opened or marked, with optional functions that look at the game as it is
 * now; a field left out means that the entry has no such feature. The category is worked out from
 * the number of the entry, so the order of the numbers matters as well as that of the table. The
 * menu gets pointers into this constant table, so they stay valid.
 */
#include "game/menu/MenuEntries.h"

#include "EventIds.h"
#include "game/frame/SubForm.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Hiring.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

// --- How many there are of what an entry deals with

template <int TYPE>
int CountItems() {
    // The type is a template argument so that each version is a plain function without parameters,
    // as the count field of the table takes it.
    const auto& items = AppData::GetInstance().tables.itemData_;
    return static_cast<int>(std::count_if(items.begin(), items.end(), [](const ItemData& item) {
        // Counts kinds and not pieces: five of one item and two of another make 2. Kinds that are
        // not found yet or have run out are left out.
        return item.type_ == TYPE && item.state_ != ItemData::STATE_UNFINDED && item.haveNum_ > 0;
    }));
}
int CountAttractions() {
    const auto& tenants = AppData::GetInstance().tables.townTenantData_;
    // Goes by CanAttract, so the number changes with the state of the tenants and is worked out
    // anew at each call.
    return static_cast<int>(
        std::count_if(tenants.begin(), tenants.end(), [](const TownTenantData& tenant) { return tenant.CanAttract(); }));
}
int CountGuestsToAdvertise() {
    const auto& guests = AppData::GetInstance().tables.guestData_;
    return static_cast<int>(std::count_if(guests.begin(), guests.end(), [](const Ref<GuestData>& guest) {
        // Only guests still to be won by advertising count; the state changes once they are found,
        // and the number falls.
        return guest->charaType_ == GuestData::CHARATYPE_GUEST && guest->state_ == GuestData::STATE_UNFINDED_ADVERTISE;
    }));
}

// --- What can be new besides the entry itself

bool HasNewShelf() {
    return ShelfData::IsExistNewAll(-1);
}
bool HasNewItem() {
    constexpr int ALL_TYPES = 0b111; // a bit for each
    return ItemData::IsExistNewMark(ALL_TYPES);
}

// --- What runs already

bool IsResearching() {
    return UserData::GetInstance().research.IsUnderWay();
}
bool IsInviting() {
    // Any state but none counts as running, whatever stage the invitation has reached.
    return UserData::GetInstance().arrivals.invitation_.state != Arrivals::INVITESTATE_NONE;
}

} // namespace

// In the order in which the menu shows them.
const MenuEntries::Entry MenuEntries::ENTRIES[] = {
    {.id = MENU_BUILD_MAIN,
     .newFlag = Company::EVENTFLG_NEWMARK_BUILD,
     .isNew = HasNewShelf,
     .screen = SubForm::TYPE_BUILD,
     .firstEvent = EventIds::EVENT_INIT_BUILDWINDOW},
    {.id = MENU_BUILD_TOWN,
     .openFlag = Company::EVENTFLG_MENUOPEN_ATTRACTION,
     .screen = SubForm::TYPE_BUILD_TOWN,
     .count = CountAttractions},
    {.id = MENU_BUILD_LAYOUT, .openFlag = Company::EVENTFLG_MENUOPEN_LAYOUT, .screen = SubForm::TYPE_LAYOUT_TOP},
    {.id = MENU_BUILD_DETAIL, .isNew = OpeningHoursData::IsExistNew, .screen = SubForm::TYPE_STORE_ALL},

    {.id = MENU_CLERK_LIST, .isNew = GuestData::IsClerkNew, .screen = SubForm::TYPE_CLERK_MANAGE2},
    {.id = MENU_CLERK_POWERUP,
     .openFlag = Company::EVENTFLG_MENUOPEN_POWERUP,
     .screen = SubForm::TYPE_PUP,
     .count = CountItems<ItemData::TYPE_STRENGTHEN>},
    {.id = MENU_CLERK_SEARCH,
     .openFlag = Company::EVENTFLG_MENUOPEN_SEARCH,
     .screen = SubForm::TYPE_CLERK_EMPLOY,
     .isBusy = Hiring::IsSearching},
    {.id = MENU_CLERK_DISMISSAL, .screen = SubForm::TYPE_CLERK_DISMISSAL_SELECT},

    {.id = MENU_MANAGE_GUIDELINE,
     .openFlag = Company::EVENTFLG_MENUOPEN_GUIDE,
     .newFlag = Company::EVENTFLG_NEWMARK_TROPHYGUIDE,
     .isNew = TrophyData::IsExistNew,
     .screen = SubForm::TYPE_STORE_GUIDELINE},
    {.id = MENU_MANAGE_RESEARCH,
     .openFlag = Company::EVENTFLG_MENUOPEN_RESEARCH,
     .screen = SubForm::TYPE_RESEARCH_GOODS_SHOP,
     .firstEvent = EventIds::EVENT_INIT_MENU_RESEARCH,
     .count = CountItems<ItemData::TYPE_STRENGTHEN>,
     .isBusy = IsResearching},
    {.id = MENU_MANAGE_ADVERTISE,
     .openFlag = Company::EVENTFLG_MENUOPEN_ADVERTISE,
     .isNew = GuestData::IsGuestAdvertiseNew,
     .screen = SubForm::TYPE_GUEST_ADVERTISE,
     .count = CountGuestsToAdvertise,
     .isBusy = IsInviting},
    {.id = MENU_MANAGE_ITEM, .isNew = HasNewItem, .screen = SubForm::TYPE_ITEM_ALL, .count = CountItems<ItemData::TYPE_BUSINESS>},

    {.id = MENU_SHOP_DEMAND,
     .openFlag = Company::EVENTFLG_MENUOPEN_MAYORROOM,
     .isNew = PolicyData::IsExistNewMarkAll,
     .screen = SubForm::TYPE_MAYOR_ROOM,
     .firstEvent = EventIds::EVENT_INIT_MENU_POLICY},
    {.id = MENU_SHOP_ITEM, .openFlag = Company::EVENTFLG_MENUOPEN_SHOP_ITEM, .screen = SubForm::TYPE_SHOP_ITEM},
    {.id = MENU_SHOP_COIN,
     .openFlag = Company::EVENTFLG_MENUOPEN_SHOP_COIN,
     .screen = SubForm::TYPE_SHOP_COIN,
     .firstEvent = EventIds::EVENT_INIT_COIN_SHOP},
    {.id = MENU_SHOP_STOREFORM, .openFlag = Company::EVENTFLG_MENUOPEN_SHOP_STOREFORM, .screen = SubForm::TYPE_SHOP_STOREFORM},

    {.id = MENU_ELSE_SAVE, .screen = SubForm::TYPE_SAVE},
    {.id = MENU_ELSE_GOODSLIST, .screen = SubForm::TYPE_GOODS_ALL_STOREFORM},
    {.id = MENU_ELSE_MANAGE, .screen = SubForm::TYPE_ALL_INFO},
    {.id = MENU_ELSE_GUESTLIST, .screen = SubForm::TYPE_GUEST_ALL},
    {.id = MENU_ELSE_RECIPE,
     .openFlag = Company::EVENTFLG_MENUOPEN_RECIPE_DICTIONARY,
     .isNew = GoodsCombiData::IsExistNewMarkAll,
     .screen = SubForm::TYPE_RECIPE_DICTIONARY},
    {.id = MENU_ELSE_CONFIG, .screen = SubForm::TYPE_CONFIG},
    {.id = MENU_ELSE_RANKING},
    {.id = MENU_ELSE_MANUAL, .screen = SubForm::TYPE_MANUAL},
    {.id = MENU_ELSE_GAMEEND},
};

// The numbers of a category's entries follow each other, so this counts the categories that have begun since the first one.
int MenuEntries::Entry::Category() const {
    // Each comparison adds 1, so MENU_MANAGE_ITEM, which lies past the first two borders but not
    // the others, gives 1 + 1 + 0 + 0 = 2. A new entry needs a number inside the range of its
    // category, and one put before a category's first entry would fall into the category before
    // it.
    return (id >= MENU_CLERK_LIST) + (id >= MENU_MANAGE_GUIDELINE) + (id >= MENU_SHOP_DEMAND) + (id >= MENU_ELSE_SAVE);
}
bool MenuEntries::Entry::IsOpen() const {
    // An entry without a flag is open from the start.
    return openFlag == 0 || UserData::GetInstance().company.ChEventFlg(openFlag);
}
bool MenuEntries::Entry::HasNews() const {
    // Looks at the game first, if the entry has a function for that, and then at two flags: the
    // one set when the entry was opened and the one for news of its own.
    if (isNew && isNew()) return true;
    const Company& company = UserData::GetInstance().company;
    return company.ChEventFlg(Company::JustOpened(openFlag)) || company.ChEventFlg(newFlag);
}
void MenuEntries::Entry::ForgetNews() const {
    // Clears just the two flags. News that isNew reports lasts until what it looks at has changed,
    // so the mark may still show after the entry was opened.
    for (const std::int64_t flag : {Company::JustOpened(openFlag), newFlag}) UserData::GetInstance().company.OffEventFlg(flag);
}

const MenuEntries::Entry& MenuEntries::Get(int id) {
    // The id must be in the table, as the result of the search is used without a test for the end.
    return *std::ranges::find(ENTRIES, id, &Entry::id);
}
// The result is in the order of the table and holds what is open at this moment; an entry opened
// later is missing until this is called again. It may be empty, which the menu has to expect.
std::vector<const MenuEntries::Entry*> MenuEntries::OfCategory(int category) {
    std::vector<const Entry*> entries;
    for (const Entry& entry : ENTRIES)
        if (entry.Category() == category && entry.IsOpen()) entries.push_back(&entry);
    return entries;
}
bool MenuEntries::HasNews(int category) {
    // Entries that are not open are passed over, as a mark on the category would point to
    // something the player cannot find in it.
    return std::ranges::any_of(
        ENTRIES, [category](const Entry& entry) { return entry.Category() == category && entry.IsOpen() && entry.HasNews(); });
}

} // namespace lumistra
