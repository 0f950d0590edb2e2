// A shop is left to a manager, who runs it alone from then on: first the question, then who it is to be.

#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/lists/ClerkList.h"
#include "game/shops/ShopWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/DelegatedShops.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <string>
#include <utility>

namespace lumistra {

namespace {

// Takes a shop out of the player's hands for a price in coins. HandOver asks whether to do it,
// tests what could forbid it, and makes way for NewOwner, the list of managers. There Decide only
// notes the choice and starts the thanks; Follow then pays and delegates the shop. The coins are
// thus tested early but taken at the very end, and leaving the list before that costs nothing.
constexpr Cost PRICE = {.coins = Store::NEED_LEAVESTORE_COINCOST};

class HandOver : public SubForm {
public:
    explicit HandOver(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_STORE_CLOSURE; }

private:
    const Ref<Map> shop_;
    // The last one is the number of answers, which MoveCursor takes as its range.
    enum Answers { HAND_OVER, BACK, ANSWERS };

    void Step() override {
        MoveCursor(select_, ANSWERS, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsBack() || (IsDecided() && select_ == BACK))
            Close();
        else if (IsDecided())
            ChooseManager();
    }
    void ChooseManager() {
        AppData& game = AppData::GetInstance();
        constexpr int MOST = Store::MANAGE_LEAVESTORE_MAX;
        // The player must keep one shop. This and the next tests come before the list opens, so
        // that nobody picks a manager in vain.
        if (game.world.maps_.size() == 1) return Refuse(EventIds::EVENT_WITHDRAWAL_LASTONE);
        // The limit is reached at MOST itself: with a limit of 10, the tenth shop can still be
        // handed over and the eleventh cannot.
        if (static_cast<int>(UserData::GetInstance().staff.storeLeaveList_.size()) >= MOST) {
            game.events.ExecEvent(EventIds::EVENT_MANAGELEAVESTORE_UP_TO_10, std::to_string(MOST));
            return;
        }
        if (!PRICE.CanPay()) return Refuse(EventIds::EVENT_NONE_COIN);
        Push(MakeNewOwner(shop_));
        // The question goes once the list is pushed, so backing out of the list does not lead to
        // it again.
        Close();
    }

    void Paint(Graphics& g) override {
        constexpr int VEIL = static_cast<int>(0xE6FFFFFF);
        const Store& shop = *shop_->store_;
        const int number = shop.figures_.number;
        DrawDialog(g, 211, 79, 160, "店舗の閉鎖");
        Draw_event02Back(g, 28, 82, 28, 38, 183, 42);
        Draw_winChara(g, WINCHARA01_HISHO, 186, 110);
        // The veil lies over the picture and under the text, so it has to be drawn between them.
        g.FillRect(84, 83, 73, 18, VEIL);
        DrawLabel(g, LT("<0>号店", number), 120, 86, SC_WINDOW_BLACK, CENTERED, 70);
        g.FillRect(34, 103, 175, 18, VEIL);
        DrawLabel(g, "予想売上", 38, 106, SC_WINDOW_BLACK, LEFT, 80);
        const int month = AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH);
        NumberDrawing::Draw_profit(g, 204, 107, shop.GetAverageRevenue(month, *shop_));
        DrawLabel(g, LT("<0>号店を手放します。", number), 123, 126, SC_WINDOW_BLACK, CENTERED, 175);
        DrawLabel(g, "店長ｸﾗｽに経営を任せますか？", 123, 142, SC_WINDOW_BLACK, CENTERED, 175);
        // The first button gets no text here, because its word and its price are drawn into it
        // separately below.
        DrawTwoButtons(g, 166, select_, "", "戻る");
        DrawLabel(g, "任せる", 36, 171, SC_WINDOW_WHITE, LEFT, 36);
        NumberDrawing::Draw_coinNum(g, PriceDigits(PRICE.CanPay(), true), 104, 172, PRICE.coins, 0, RIGHT);
    }
};

class NewOwner : public ClerkList {
public:
    explicit NewOwner(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_STORE_CLOSURE_CLERK; }

private:
    const Ref<Map> shop_;
    // Set by Decide and emptied by Follow; in between the thanks are shown.
    Ref<GuestData> owner_; // once it is settled

    void SetUp() override { ListManagers(); }
    // A clerk without a shop may be chosen, and so may one who works in the very shop that is
    // handed over.
    bool WorksElsewhere(const GuestData& clerk) const { return clerk.map_ && clerk.map_ != shop_; }

    void Decide(int row) override {
        const Ref<GuestData> clerk = clerks_[row];
        if (WorksElsewhere(*clerk)) return Refuse(EventIds::EVENT_LEAVESTORE_MANAGER_NOTSELECT);
        if (IsAway(*clerk)) return Refuse(EventIds::EVENT_NOTDISMISSAL_RESEARCH);
        Comment(EventIds::EVENT_STORE_CLOSURE_CLERK1, clerk);
        owner_ = clerk;
    }
    // No step runs under the manager's thanks. After them the shop is paid for and closes, and the town shows.
    bool Follow() override {
        // Emptied at once, so that one choice is carried out at most once, even when the payment
        // fails.
        const Ref<GuestData> owner = std::exchange(owner_, nullptr);
        // Without a choice Pay is not reached. If it fails, the shop stays with the player and the
        // list stays open.
        if (!owner || !PRICE.Pay(Purse::RECORD_ID_ELSE)) return false;
        DelegateShop(shop_, owner);
        Close();
        return true;
    }

    std::string Title() const override { return "店長ｸﾗｽの選択"; }
    Rows GetRows() const override { return {19, 48, 198, 16, 8}; }
    int NameColour(const GuestData& clerk) const override {
        // The same two tests as in Decide: grey rows can still be chosen, but are refused with a
        // reason. Both places must change together.
        return WorksElsewhere(clerk) || IsAway(clerk) ? SC_WINDOW_GRAY : SC_WINDOW_BLACK;
    }
    void Paint(Graphics& g) override {
        FitNames(g);
        WindowDrawing::DrawWindow2(g, 238, 221, Title());
        WindowDrawing::DrawBox3(g, 12, 41, 222, 205);
        WindowDrawing::DrawVerticalScroll(g, 226, 38, 5, 172, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        DrawLabel(g, "店長を選択してください", 120, 217, SC_WINDOW_WHITE, CENTERED, 220);
    }
};

} // namespace

Ref<SubForm> MakeHandOver(const Ref<Map>& shop) {
    return New<HandOver>(shop);
}
// The list does not test for the last shop or the limit itself. Whoever opens it must have done
// so, as ChooseManager does.
Ref<SubForm> MakeNewOwner(const Ref<Map>& shop) {
    return New<NewOwner>(shop);
}

} // namespace lumistra
