#pragma once
// The families of small icons, by which rules name what a person carries or a kitchen cooks.

namespace lumistra {

struct IconIds {
    enum {
        ICON_GOODS_MAIN_GAMESHOP,
        ICON_GOODS_MAIN_BREAD,
        ICON_GOODS_MAIN_BOOK,
        ICON_GOODS_MAIN_CLOTHING2,
        ICON_GOODS_WIN_GAMESHOP,
        ICON_GOODS_WIN_BREAD,
        ICON_GOODS_WIN_MUSEUM,
        ICON_GOODS_WIN_CLOTHING,
        ICON_GOODS_WIN_BOOK,
        ICON_GOODS_WIN_STANDFOOD,
        ICON_GOODS_COM_BERGER,
        ICON_GOODS_COM_RAMEN,
        ICON_ITEM00,
        ICON_ITEM01,
        ICON_ITEM02,
        ICON_GENERATION,
        ICON_8ELEMENT,
        ICON_BUILD_TAB,
        ICON_COOKING_TRAY_ONLY,
        ICON_RANK,
        ICON_MONEYBILL,
        ICON_MONEYBILL2,
        ICON_SURPRISE,
        ICON_SIGN,
        ICON_SIGN01,
        ICON_TROPHY,
        ICON_NICO,
        ICON_SIZE,
        ICON_BUILD,
        ICON_MATERIAL,
        ICON_STOREFORM,
        ICON_NOTE,
        ICON_MENU,
        ICON_MAX
    };
};

} // namespace lumistra
