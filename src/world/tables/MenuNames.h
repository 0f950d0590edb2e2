#pragma once
// The entries of the main menus by number and name.

#include <array>

namespace lumistra {

struct MenuNames {
    enum {
        MENU_BUILD,
        MENU_CLERK,
        MENU_MANAGE,
        MENU_ACTION,
        MENU_ELSE,
        MENU_BUILD_MAIN,
        MENU_BUILD_TOWN,
        MENU_BUILD_LAYOUT,
        MENU_BUILD_DETAIL,
        MENU_CLERK_LIST,
        MENU_CLERK_POWERUP,
        MENU_CLERK_SEARCH,
        MENU_CLERK_DISMISSAL,
        MENU_MANAGE_GUIDELINE,
        MENU_MANAGE_RESEARCH,
        MENU_MANAGE_ADVERTISE,
        MENU_MANAGE_ITEM,
        MENU_SHOP_DEMAND,
        MENU_SHOP_LUCKYBAG,
        MENU_SHOP_ITEM,
        MENU_SHOP_COIN,
        MENU_SHOP_STOREFORM,
        MENU_ELSE_SAVE,
        MENU_ELSE_GOODSLIST,
        MENU_ELSE_MANAGE,
        MENU_ELSE_GUESTLIST,
        MENU_ELSE_RECIPE,
        MENU_ELSE_CONFIG,
        MENU_ELSE_RANKING,
        MENU_ELSE_MANUAL,
        MENU_ELSE_TAPJOY,
        MENU_ELSE_INSTALLBONUS,
        MENU_ELSE_GAMEEND,
        MENU_ELSE_TITLE,
        MENU_MAX,
    };
    static constexpr std::array<const char*, MENU_MAX> MENU_STR = {
        "設置",        // MENU_BUILD
        "ｽﾀｯﾌ",        // MENU_CLERK
        "経営",        // MENU_MANAGE
        "行動",        // MENU_ACTION
        "その他",      // MENU_ELSE
        "店内設置",    // MENU_BUILD_MAIN
        "街に誘致",    // MENU_BUILD_TOWN
        "外観の変更",  // MENU_BUILD_LAYOUT
        "店舗の詳細",  // MENU_BUILD_DETAIL
        "ﾒﾝﾊﾞｰﾘｽﾄ",    // MENU_CLERK_LIST
        "ﾊﾟﾜｰｱｯﾌﾟ",    // MENU_CLERK_POWERUP
        "店員を探す",  // MENU_CLERK_SEARCH
        "解雇する",    // MENU_CLERK_DISMISSAL
        "運営ガイド",  // MENU_MANAGE_GUIDELINE
        "研究する",    // MENU_MANAGE_RESEARCH
        "宣伝活動",    // MENU_MANAGE_ADVERTISE
        "ｱｲﾃﾑを使う",  // MENU_MANAGE_ITEM
        "市長に要望",  // MENU_SHOP_DEMAND
        "福袋ｼｮｯﾌﾟ",   // MENU_SHOP_LUCKYBAG
        "ショップ",    // MENU_SHOP_ITEM
        "ｺｲﾝを買う",   // MENU_SHOP_COIN
        "権利を買う",  // MENU_SHOP_STOREFORM
        "セーブ",      // MENU_ELSE_SAVE
        "商品一覧",    // MENU_ELSE_GOODSLIST
        "経営情報",    // MENU_ELSE_MANAGE
        "お客ﾘｽﾄ",     // MENU_ELSE_GUESTLIST
        "研究辞典",    // MENU_ELSE_RECIPE
        "設定",        // MENU_ELSE_CONFIG
        "ハイスコア",  // MENU_ELSE_RANKING
        "遊び方",      // MENU_ELSE_MANUAL
        "TAPJOY",      // MENU_ELSE_TAPJOY
        "ｲﾝｽﾄｰﾙﾎﾞｰﾅｽ", // MENU_ELSE_INSTALLBONUS
        "ゲーム終了",  // MENU_ELSE_GAMEEND
        "タイトルへ",  // MENU_ELSE_TITLE
    };
};

} // namespace lumistra
