// Whether to spend coins where strength is short: for a treasure that is too well guarded, or for a tired researcher.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/frame/ToldScreen.h"
#include "game/items/ItemWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Treasures.h"
#include "world/tables/GuestData.h"

#include <string>

namespace lumistra {

namespace {

class CoinQuestion : public SubForm {
public:
    explicit CoinQuestion(int strength, const Ref<GuestData>& researcher = nullptr)
        : strength_(strength), researcher_(researcher) {
        type_ = TYPE_COIN_CONFIRM;
    }

private:
    bool IsAboutTreasure() const { return !researcher_; }
    Cost Price() const {
        constexpr int LEAST = 2, TREASURE = 1500, RESEARCHER = 300; // strength that a coin is worth
        return {.coins = strength_ / (IsAboutTreasure() ? TREASURE : RESEARCHER) + LEAST};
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
                LT("<0>さんの体力を回復しますか", Jp() ? GuestData::GetName1(*researcher_) : GuestData::GetName12(*researcher_));
        DrawLabel(g, question, 120, 128, SC_WINDOW_BLACK, CENTERED, 182);
        DrawTwoButtons(g, 166, select_, "はい", "いいえ");
    }

    const int strength_; // that is short
    const Ref<GuestData> researcher_;
};

} // namespace

Ref<SubForm> MakeTreasureQuestion(const TreasureBox& box) {
    return New<CoinQuestion>(box.strength);
}
Ref<SubForm> MakeRecoveryQuestion(const Ref<GuestData>& researcher) {
    return New<CoinQuestion>(researcher->GetParam(GuestData::PARAM_PHYSICAL), researcher);
}

TOLD_SCREEN(CoinQuestion)

} // namespace lumistra
