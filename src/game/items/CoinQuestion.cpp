// Whether to spend coins where strength is short: for a treasure that is too well guarded, or for a tired researcher. value1_ is
// the window that asks, value2_ the strength.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/SubForm.h"
#include "game/items/ItemWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/tables/GuestData.h"

#include <string>

namespace lumistra {

namespace {

class CoinQuestion : public SubForm {
    bool IsAboutTreasure() const { return value1_ == TYPE_COMPANYTRIP_NEW_GETTRESURE; }
    Cost Price() const {
        constexpr int LEAST = 2, TREASURE = 1500, RESEARCHER = 300; // strength that a coin is worth
        return {.coins = value2_ / (IsAboutTreasure() ? TREASURE : RESEARCHER) + LEAST};
    }

    void SetUp() override { select_ = 1; } // coins are dear: who presses on keeps them
    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() && select_ == 0) {
            if (Price().Pay(Purse::RECORD_ID_ELSE)) Close(0);
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }

    void Paint(Graphics& g) override {
        constexpr int DIGIT = 8, COIN = 16, SIZE = 12;
        DrawDialog(g, 211, 79, 160);
        const std::string word = LT(IsAboutTreasure() ? "で" : "を使って");
        const int coins = Price().coins, half = (Get_strLen(g, word, SIZE) + DIGIT * NumberDrawing::GetFig(coins) + COIN) / 2;
        // "5 coins for ..." or "for 5 coins ..."
        NumberDrawing::Draw_coinNum(g, content::RESCOM_SEB_NUMBER08, Jp() ? 120 - half : 120 + half, 101, coins, 0,
                                    Jp() ? LEFT : RIGHT);
        DrawLabel(g, word, Jp() ? 120 + half : 120 - half, 100, SC_WINDOW_BLACK, Jp() ? RIGHT : LEFT);
        std::string question = LT("獲得しますか");
        if (!IsAboutTreasure())
            question =
                LT("<0>さんの体力を回復しますか", Jp() ? GuestData::GetName1(*guestData_) : GuestData::GetName12(*guestData_));
        DrawLabel(g, question, 120, 128, SC_WINDOW_BLACK, CENTERED, 182);
        DrawTwoButtons(g, 166, select_, "はい", "いいえ");
    }
};

} // namespace

MAKE_SCREEN(CoinQuestion)

Ref<SubForm> MakeRecoveryQuestion(const Ref<GuestData>& researcher) {
    const Ref<SubForm> question = MakeCoinQuestion();
    question->type_ = SubForm::TYPE_COIN_CONFIRM;
    question->guestData_ = researcher;
    question->value2_ = researcher->GetParam(GuestData::PARAM_PHYSICAL);
    return question;
}

} // namespace lumistra
