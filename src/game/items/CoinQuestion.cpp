// Whether to spend coins where strength is short: for a treasure that is too well guarded, or for a tired researcher.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/ToldScreen.h"
#include "game/items/ItemWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Treasures.h"
#include "world/tables/GuestData.h"

#include <string>

namespace lumistra {

namespace {

// Asks whether to spend a fixed number of coins and pays them itself when the answer is yes. The
// factories below work out the price and the words, for a treasure or for a tired researcher, so
// the window knows only a price, a joint and a question. It closes with 0 once the coins are paid,
// and without a value when the player declines or goes back.
class CoinQuestion : public SubForm {
public:
    // "5 coins for ..." or "for 5 coins ..."
    CoinQuestion(int coins, std::string_view joint, std::string_view question)
        : price_{.coins = coins}, joint_(LT(joint)), question_(question) {
        type_ = TYPE_COIN_CONFIRM;
    }

private:
    void SetUp() override { select_ = 1; } // coins are dear: who presses on keeps them
    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // With the cursor at 1 from SetUp, a press straight away falls through to the branch below
        // and pays nothing. If Pay returns false, the window stays open.
        if (IsDecided() && select_ == 0) {
            if (price_.Pay(Purse::RECORD_ID_ELSE)) Close(0);
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }

    void Paint(Graphics& g) override {
        constexpr int DIGIT = 8, COIN = 16, SIZE = 12;
        DrawDialog(g, 211, 79, 160);
        // Half the width of the whole line, so that it sits centred on 120. A joint 20 wide with a
        // two-digit price gives (20 + 16 + 16) / 2 = 26, and the line runs from 94 to 146.
        const int half = (Get_strLen(g, joint_, SIZE) + DIGIT * NumberDrawing::GetFig(price_.coins) + COIN) / 2;
        NumberDrawing::Draw_coinNum(g, content::RESCOM_SEB_NUMBER08, Jp() ? 120 - half : 120 + half, 101, price_.coins, 0,
                                    Jp() ? LEFT : RIGHT);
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
    const std::string name = Words::Jp() ? GuestData::GetName1(*researcher) : GuestData::GetName12(*researcher);
    return New<CoinQuestion>(Research::CoinsToRecover(*researcher), "を使って", Words::LT("<0>さんの体力を回復しますか", name));
}

TOLD_SCREEN(CoinQuestion)

} // namespace lumistra
