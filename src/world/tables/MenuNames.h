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
        "設置",       "ｽﾀｯﾌ",       "経営",       "行動",        "その他",     "店内設置",  "街に誘致",
        "外観の変更", "店舗の詳細", "ﾒﾝﾊﾞｰﾘｽﾄ",   "ﾊﾟﾜｰｱｯﾌﾟ",    "店員を探す", "解雇する",  "運営ガイド",
        "研究する",   "宣伝活動",   "ｱｲﾃﾑを使う", "市長に要望",  "福袋ｼｮｯﾌﾟ",  "ショップ",  "ｺｲﾝを買う",
        "権利を買う", "セーブ",     "商品一覧",   "経営情報",    "お客ﾘｽﾄ",    "研究辞典",  "設定",
        "ハイスコア", "遊び方",     "TAPJOY",     "ｲﾝｽﾄｰﾙﾎﾞｰﾅｽ", "ゲーム終了", "タイトルへ"};
};

} // namespace lumistra
