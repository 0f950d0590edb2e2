#pragma once
// An item that the player buys, wins and uses: tools of the trade, things to wear, food for training.

#include "core/Ref.h"
#include "world/tables/FoundRow.h"
#include "world/tables/IconIds.h"
#include "world/tables/columns/ItemColumns.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace lumistra {

class ItemData : public FoundRow<ItemColumns, ItemData> {
public:
    static constexpr int LV_MIN = 1, LV_MAX = 99, HAVE_MAX = 99;
    static constexpr int RANK_MAX = 10; // of rankItem_
    // How well two items go together in training.
    enum {
        CLERKPUPITEM_EVA_TOOBAD,
        CLERKPUPITEM_EVA_BAD,
        CLERKPUPITEM_EVA_USUALLY,
        CLERKPUPITEM_EVA_GOOD,
        CLERKPUPITEM_EVA_VERYGOOD,
    };

    // --- Tables of the shops and windows
    static constexpr std::array<const char*, 4> SHOPTOP_STR = {"経営グッズを買う", "装備品を買う", "強化ｱｲﾃﾑを買う",
                                                               "もちものを売る"};
    static constexpr std::array<const char*, 3> ITEMTOP_STR = {"経営ｸﾞｯｽﾞ", "装備品", "強化ｱｲﾃﾑ"};
    enum { COINIDX_NUM, COINIDX_PRICE };
    static constexpr std::array<IntPair, 7> COIN_DATA = {
        {{1, 500000}, {5, 2000000}, {10, 3500000}, {50, 15000000}, {100, 25000000}, {300, 60000000}, {500, 75000000}}};
    enum { COMPANYTRIP_GET_SHELF, COMPANYTRIP_GET_ITEM, COMPANYTRIP_GET_MONEY, COMPANYTRIP_GET_EXP };
    static constexpr std::array<const char*, 4> COMPANYTRIP_GET_NAME = {"設備", "ｱｲﾃﾑ", "お金", "EXP"};
    static constexpr std::array<int, 5> ICON_SIZE = {4, 3, 2, 1, 0}; // by clerkPupType_, the size of a training item
    static constexpr std::array<int, 3> ICON_TYPE = {IconIds::ICON_ITEM00, IconIds::ICON_ITEM01, IconIds::ICON_ITEM02};
    static constexpr std::array<int, 5> CLERKUPITEM_ICON = {0, 1, -1, 2, 3}; // by CLERKPUPITEM_EVA_...
    static constexpr std::array<int, 12> ITEMRANK_TO_RANKDRAWFRAME = {0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 6, 6};
    // Steps of the training course: how much more it teaches, what that costs, which ones are offered.
    static constexpr std::array<int, 6> PUP_CART_EXPRATE = {1, 2, 4, 6, 8, 10};
    static constexpr std::array<int, 6> PUP_CART_COST = {0, 50000, 200000, 1000000, 5000000, 10000000};
    static const std::array<std::vector<int>, 3> PUP_CART_SELECTINDEX;

    using FoundRow::FoundRow;

    int haveNum_ = 0; // held
    int restNum_ = 0; // left for sale
    int lv_ = LV_MIN, exp_ = 0;
    std::int64_t expTotal_ = 0;
    int tempShopUse = 0; // in the basket

    void Init();
    void NewGame();
    void AddItem(bool isNewMark, int num = 1);
    void SubItem() { haveNum_ = std::max(haveNum_ - 1, 0); }
    static bool IsExistNewMark(int typeFlag); // of a held item; one bit a type

    enum { PRICE_BUY, PRICE_SELL };
    int GetPrice(int mode) const;
    // What it adds while it is worn.
    int GetBaseParam(int paramId, int lv) const { return xlsInitParam_[paramId].At(lv, LV_MIN, LV_MAX); }
    struct TopParam {
        std::string name, value;
    };
    TopParam GetTopParamStrs() const; // what it is best for
    std::string GetContestPrizeStr(int num) const;

    // What comes of training with itemData2 right after itemData1, when the item before that gave priEva.
    static int GetClerkPupItemCombi(const ItemData* itemData1, const ItemData& itemData2, int priEva);
    static int GetClerkPupTypeCombi(int type1, int type2, int priEva); // the same by size: a larger number should follow
    int GetPupCost(int lv) const { return RuleMath::Easing(clerkPupCost_, 100 * clerkPupCost_, 98, lv - 1, -50); }
    static int GetLvUpExp(int nowLv) { return nowLv < LV_MIN ? 0 : RuleMath::Easing(500, 15000, 99, nowLv, -80); }
    std::int64_t GetExpTotal() const;

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Short(self.haveNum_), io.Short(self.restNum_);
        io.Short(self.lv_), io.Int(self.exp_), io.Long(self.expTotal_);
    }

    // --- Nothing uses these yet
    enum { CLERKPUPITEMCOMBI_00, CLERKPUPITEMCOMBI_01, CLERKPUPITEMCOMBI_02, CLERKPUPITEMCOMBI_03 };
    enum { COMPANYTRIPIDX_GET, COMPANYTRIPIDX_DATA, COMPANYTRIPIDX_SELECTRATE, COMPANYTRIPIDX_RANK };
    inline static std::vector<Ptr<ItemData>> itemData_typeBusinessList, itemData_typeEquipList, itemData_typeStrengthList;
    int temp_dropItemValue = 0;
};

} // namespace lumistra
