// Coins: bought with money, and spent where strength is short, for a treasure that is too well guarded or a tired researcher.

#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/items/ItemWindows.h"
#include "game/lists/ListWindow.h"
#include "game/service/TapjoyForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Treasures.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <string>

namespace lumistra {

namespace {

// Sells packs of coins for money, and asks in a second window whether to spend coins. A decision
// in the list pays the price of the pack, adds its coins to the purse and starts the seller's
// thanks, which Turn counts down and Paint reads. The question takes its price and words from the
// two factories at the end, and closes with 0 only after the coins have been paid.
class CoinShop : public ListWindow {
    // Each purchase sets the count back to this, so buying again during the thanks makes them last
    // 30 turns from the latest purchase.
    static constexpr int THANKS = 30;
    int thanks_ = 0; // frames for which the seller still says so

    void SetUp() override {
        const int left = TapjoyForm::IsOffered() ? GameConstants::SOFT_TAPJOY : GameConstants::SOFT_NONE;
        SetSoftLabel(GameConstants::softLabels_[left], GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    }
    // Six rows of 20 from 89 down end at 209, the lower edge of the box that Paint draws around
    // them. The two have to change together.
    Rows GetRows() const override { return {Jp() ? 28 : 23, 89, Jp() ? 180 : 190, 20, 6}; }
    int Count() const override { return static_cast<int>(ItemData::COIN_DATA.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    void Turn() override {
        if (thanks_ > 0) --thanks_;
        if (canvas_->CheckKeyPulse(Canvas::KEY_4) || Screens::IsPushSoftLabel(GameConstants::SOFT_TAPJOY))
            TapjoyForm::ShowOfferwall();
    }
    void Decide(int row) override {
        const auto& pack = ItemData::COIN_DATA[row];
        // Paying comes first and ends the method when it fails, so there are neither coins nor
        // thanks without the money.
        if (!Cost{.money = pack[ItemData::COINIDX_PRICE]}.Pay(Purse::RECORD_ID_ELSE)) return;
        UserData::GetInstance().purse.AddResearchPoint(Purse::RP_COIN, pack[ItemData::COINIDX_NUM]);
        FormManager::GetInstance()->DrawAllForms();
        thanks_ = THANKS;
    }
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2_dialog(g, 238, 176, "コインショップ");
        WindowDrawing::DrawBox3(g, 12, 63, 222, 82);
        WindowDrawing::DrawBox3(g, 12, 83, 222, 209);
        DrawLabel(g, thanks_ > 0 ? "まいどあり!" : "いらっしゃいませ", 50, 67, SC_WINDOW_BLACK, LEFT, 160);
        // Of the figure only what lies between 62 and 83 shows. The clip has to be popped before
        // the scroll bar and the rows, which lie below it and would be cut away.
        g.ClipRect(29, 62, 17, 21);
        Draw_winChara(g, WINCHARA02_RADISH, 38, 90);
        g.PopClip();
        WindowDrawing::DrawVerticalScroll(g, 226, 84, 5, 125, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        TapjoyForm::PaintButton(g, 21, 0);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const auto& pack = ItemData::COIN_DATA[row];
        // Made a Cost just as in Decide, so that CanPay can choose the digits by the same price
        // that a press would pay.
        const Cost price{.money = pack[ItemData::COINIDX_PRICE]};
        NumberDrawing::Draw_coin(g, 32, y + 4);
        DrawLabel(g, "ｺｲﾝ", 48, y + 4, SC_WINDOW_BLACK, LEFT, 30);
        DrawLabel(g, LT("<0>枚", pack[ItemData::COINIDX_NUM]), 116, y + 4, SC_WINDOW_BLACK, RIGHT, 34);
        NumberDrawing::Draw_moneyBill(g, PriceDigits(price.CanPay()), Jp() ? 202 : 207, y + 5, price.money, 0, RIGHT);
    }
};

// The price is fixed when the window is made, so the number on show is the number that gets paid.
// Whoever opened it tells a yes from a no by the 0 it closes with.
class CoinQuestion : public SubForm {
public:
    // The joint follows the number in Japanese ("5枚で"), and precedes it in other languages ("For 5").
    CoinQuestion(int coins, std::string_view joint, std::string_view question)
        : price_{.coins = coins}, joint_(LT(joint)), question_(question) {
        type_ = TYPE_COIN_CONFIRM;
    }

private:
    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // The left button, 0, pays. If Pay returns false the window stays open, and the player can
        // still decline. The other button and going back both close it without a value.
        if (IsDecided() && select_ == 0) {
            if (price_.Pay(Purse::RECORD_ID_ELSE)) Close(0);
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }

    void Paint(Graphics& g) override {
        constexpr int DIGIT = 8, COIN = 16, SIZE = 12;
        DrawDialog(g, 211, 79, 160);
        // Half of joint, digits and coin sign together, to centre them on 120 as one line. A joint
        // 30 wide and a price of 5 give (30 + 8 + 16) / 2 = 27, so the line runs from 93 to 147.
        const int half = (Get_strLen(g, joint_, SIZE) + DIGIT * NumberDrawing::GetFig(price_.coins) + COIN) / 2;
        // The number takes the left end of that line in Japanese and the right end otherwise, and
        // the joint takes the other end. Each is aligned to its own outer end, so they meet in the
        // middle without a position of their own there.
        NumberDrawing::Draw_coinNum(g, DARK_DIGITS, Jp() ? 120 - half : 120 + half, 101, price_.coins, 0, Jp() ? LEFT : RIGHT);
        DrawLabel(g, joint_, Jp() ? 120 + half : 120 - half, 100, SC_WINDOW_BLACK, Jp() ? RIGHT : LEFT);
        DrawLabel(g, question_, 120, 128, SC_WINDOW_BLACK, CENTERED, 182);
        DrawTwoButtons(g, 166, select_, "はい", "いいえ");
    }

    const Cost price_;
    const std::string joint_, question_;
};

} // namespace

Ref<SubForm> MakeTreasureQuestion(const TreasureBox& box) {
    return New<CoinQuestion>(box.CoinsToOpen(), "で", "獲得しますか");
}
Ref<SubForm> MakeRecoveryQuestion(const Ref<GuestData>& researcher) {
    const std::string name = GuestData::GetCallName(*researcher);
    // The name is filled into <0> here, since the window takes its question as a finished text.
    return New<CoinQuestion>(Research::CoinsToRecover(*researcher), "を使って", Words::LT("<0>さんの体力を回復しますか", name));
}

MAKE_SCREEN(CoinShop)

} // namespace lumistra
