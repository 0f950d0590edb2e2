// How a shop does that a manager runs alone. The player can close it.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/shops/ShopWindows.h"
#include "game/town/TownWindows.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/MapchipTown.h"

#include <string>

namespace lumistra {

namespace {

// Shows one shop that a manager runs: its monthly income, two remarks on how it does, and the
// manager. SetUp finds the entry by its place in the player's list and copies it, and Paint draws
// from that copy. Step waits for the keys and, once a question is answered with yes, gives the
// shop up by the same place. So the list must keep its order while the window is open, or another
// shop would go.
class DelegatedShop : public SubForm {
public:
    explicit DelegatedShop(int index) : index_(index) { type_ = TYPE_STORE_LEAVEINFO; }

private:
    const int index_; // in the list of these shops
    Staff::StoreLeave shop_;
    Ref<GuestData> manager_;

    void SetUp() override {
        const auto& shops = UserData::GetInstance().staff.storeLeaveList_;
        // A place outside the list closes the window before the vector is read: -1 fails the first
        // test, a place equal to the size the second.
        if (index_ < 0 || index_ >= static_cast<int>(shops.size())) return Close();
        shop_ = shops[index_];
        manager_ = UserData::GetInstance().staff.GetClerkData(shop_.manager);
    }
    void Step() override {
        // The answer is looked at before the keys, so that after a yes no second question can be
        // pushed in the same step. Other values fall through to the keys.
        if (Answer(dialog_) == 0) {
            GiveUpDelegated(index_);
            return Close(0);
        }
        if (IsDecided())
            Push(dialog_ = MakeQuestion("撤退してもよろしいですか"));
        else if (IsBack())
            Close();
        else if (Screens::IsPushSoftLabel(GameConstants::SOFT_INFO))
            Push(MakeTownTileCard(AppData::GetInstance().world.mapchipTown_.At(PlaceOfDelegated(shop_))));
    }

    void Paint(Graphics& g) override {
        const StoreFormData& form = AppData::GetInstance().tables.storeFormData_[shop_.storeForm];
        const std::string kind = Jp() ? StoreFormData::TYPENAME[form.typeName_] : ""; // other languages leave it out
        WindowDrawing::DrawWindow2(g, 238, 197, "お任せ店舗の詳細");
        WindowDrawing::DrawBox3(g, 12, 72, 222, 194);
        WindowDrawing::DrawBox(g, 17, 77, 218, 162);
        WindowDrawing::DrawComSeb(g, 179, 159, content::RESCOM_SEB_WND_OBJ04, 8);
        // The tab parts the text for <0> from that for <1>. Without a kind the first is empty, and
        // the pattern has no gap there that would be left standing.
        DrawLabel(g, LT(Jp() ? "お任せ店舗  <0>  <1>" : "お任せ店舗  <0><1>", kind + "\t" + form.name_), 120, 55, SC_WINDOW_BLACK,
                  CENTERED, 210);
        // Position 0 of a last row 0: the bar is only part of the picture here, as nothing
        // scrolls.
        WindowDrawing::DrawVerticalScroll(g, 226, 71, 5, 124, 0, 0, 1);
        DrawLabel(g, "現状の報告です", 120, 84, SC_WINDOW_BLACK, CENTERED, 190);
        DrawLabel(g, "月間平均売上", 26, 103, SC_WINDOW_BLACK, LEFT, 100);
        NumberDrawing::Draw_profit(g, 208, 104, Staff::GetStoreLeaveIncome(shop_));
        for (int mode = 0; mode < 2; ++mode) // the trend, then the visitors
            DrawString2_colorAndFontSize(g, Staff::GetStoreLeaveComment(mode, shop_), 26, 121 + 18 * mode, SC_WINDOW_BLACK,
                                         Jp() ? 12 : 10, LEFT);
        // The name and the level are read through the manager, so without one this part stays
        // empty.
        if (manager_) {
            DrawLabel(g, LT("店長 <0>", GuestData::GetName12(*manager_)), 33, 173, SC_WINDOW_BLACK, LEFT, 105);
            Draw_clerkLv(g, 187, 173, manager_->lv_);
            DrawPerson(g, 203, 189, manager_, {.count = frame_});
        }
        DrawLabel(g, "タッチで店舗の撤退できます。", 120, 205, SC_WINDOW_WHITE, CENTERED, 220);
        TouchAnywhere();
    }
};

} // namespace

Ref<SubForm> MakeDelegatedShop(int index) {
    return New<DelegatedShop>(index);
}

} // namespace lumistra
