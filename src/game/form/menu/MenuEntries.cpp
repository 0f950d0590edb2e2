/*
 * Turns a number from a script into a pop-up message that names one menu entry.
 */
#include "game/form/menu/MenuEntries.h"

#include "game/main/AppData.h"
#include "game/main/TextDrawing.h"

namespace lumistra {

void MenuEntries::PopUpMenuAdd(int scriptId) {
    constexpr int NONE = -1;
    // The position in this table is the script's number, so entries must keep their places; 12
    // gives MENU_MANAGE_ADVERTISE. The two NONE rows hold places 10 and 11 open.
    constexpr int ENTRIES[] = {MENU_BUILD_TOWN,
                               MENU_BUILD_LAYOUT,
                               MENU_CLERK_POWERUP,
                               MENU_CLERK_SEARCH,
                               MENU_MANAGE_GUIDELINE,
                               MENU_MANAGE_RESEARCH,
                               MENU_SHOP_DEMAND,
                               MENU_SHOP_LUCKYBAG,
                               MENU_SHOP_COIN,
                               MENU_SHOP_ITEM,
                               NONE,
                               NONE,
                               MENU_MANAGE_ADVERTISE,
                               MENU_ELSE_RECIPE,
                               MENU_SHOP_STOREFORM};
    // Numbers below 0 or above 14 end as NONE too, so they show nothing instead of reading beyond
    // the table.
    const bool isKnown = scriptId >= 0 && scriptId < static_cast<int>(std::size(ENTRIES));
    const int entry = isKnown ? ENTRIES[scriptId] : NONE;
    if (entry != NONE) AppData::GetInstance().AddPopupMessage(AppData::PUPID_GET_MENU, TextDrawing::LT(MENU_STR[entry]));
}

} // namespace lumistra
