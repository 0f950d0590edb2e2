#pragma once
// Goods that stand on the shelves of a shop, or a dish that its kitchen cooks.

#include "core/Array.h"
#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/columns/GoodsColumns.h"

#include <array>
#include <string_view>

namespace lumistra {

class GoodsData : public FoundRow<GoodsColumns, GoodsData> {
public:
    enum { STATE_UNFINDED, STATE_UNFINDED_HIDE, STATE_FINDED }; // heard of; obtained
    static constexpr int LV_MIN_HIDE = 0, LV_MIN = 1, LV_MAX = 99, HAVE_MAX = 99;
    static constexpr int MENU_CHARM = 5; // percent more for each dish on the menu
    static constexpr std::array<const char*, 10> TYPENAME = {"全店舗共通", "ｹﾞｰﾑｼｮｯﾌﾟ", "ﾊﾞｰｶﾞｰ店", "洋品店", "本屋",
                                                             "中華料理店", "パン屋",    "露店屋",   "博物館", "etc"};
    enum { PROVIDEMENUINFO_PROVIDE, PROVIDEMENUINFO_SHORTAGE_KITCHEN, PROVIDEMENUINFO_SHORTAGE_MATERIAL };
    static constexpr int WORKI_RR_LVUPNUM_ADDSHELFRATE = 3; // levels for which research yields another unit

    GoodsData() = default;
    explicit GoodsData(std::string_view line) : FoundRow(line) { Init(); }

    int haveNum_ = 0; // in stock
    int lv_ = LV_MIN_HIDE, exp_ = 0;
    bool isNewSet_ = false;         // has stood on a shelf in this game
    bool isMenu_ = true;            // a dish: is on the menu
    bool isResearchOnHide_ = false; // found, or chosen for research while only heard of: no longer new there
    Ints<int, 3> researchParamUp_;  // what research added to price, charm and quality
    int provideMenuInfo_ = 0;       // a dish: whether the shop can serve it
    bool isSet_ = false;            // stands on a shelf of some shop now

    void Init();
    void NewGame();
    void ChangeState(int state, bool isHaveNumUp = true);
    void AddGoods(int num = 1);
    void SubGoods() { haveNum_ = std::max(haveNum_ - 1, 0); }
    void LvUp(int lvUpNum);
    void UpdateNetSet(); // the first time that it stands on a shelf brings fame
    static void DeleteNewMark();

    // By ShelfData::PARAM_...; a menu with many dishes makes each of them more attractive.
    int GetParam(int paramId, const Map* map) const { return GetParam(paramId, lv_, map); }
    int GetParam(int paramId, int lv, const Map* map) const;
    int GetParamEva(int paramId, const Map* map) const; // 0 to 1000
    int GetLvUpExp(int nowLv) const;

    bool IsDish() const { return setGoodsType_ == SETGOODSTYPE_COOKING || Check(FLAG_STOCKMATERIAL_COOK); }
    bool IsDishOf(const StoreFormData& form) const { return state_ == STATE_FINDED && IsDish() && IsCanAppear(form, *this); }
    static int CountDiscovered(); // found, and sold by a form of shop that the player has

    // Whether a shop of this form sells the goods, on this kind of shelf.
    static bool IsCanAppear(const StoreFormData& storeFormData, const GoodsData& goodsData);
    static bool IsCanAppear(const StoreFormData& storeFormData, const ShelfData& shelfData, const GoodsData& goodsData);
    static bool IsExistNewMarkFromStoreForm(const StoreFormData& storeFormData);

    enum IconInfoIndex { ICONINFOIDX_ICONID, ICONINFOIDX_INDEX, ICONINFOIDX_MAX }; // family (IconIds), number
    using IconDrawInfo = Ints<IconInfoIndex, ICONINFOIDX_MAX>;
    static constexpr bool ON_FLOOR = true, IN_WINDOWS = false; // where the picture shows
    IconDrawInfo GetIconDrawInfo(bool isMainWindow) const;

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Short(self.haveNum_), io.Short(self.lv_), io.Int(self.exp_);
        io.Bool(self.isNewSet_), io.Bool(self.isMenu_), io.Bool(self.isResearchOnHide_);
        io.Shorts(self.researchParamUp_), io.Byte(self.provideMenuInfo_);
    }
};

} // namespace lumistra
