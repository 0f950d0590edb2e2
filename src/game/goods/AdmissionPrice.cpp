// What a shop takes from everybody who enters. The price changes at each press and holds from next month on; the secretary says
// what she thinks of it.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

using namespace content;

namespace {

// Lets the player set a shop's admission fee with up and down and comments on each new price.
// Price() refers to the store's own figure, so Change writes the new fee at once and the picture
// reads it from there. Deciding therefore only raises an event and closes, while leaving without a
// change means writing back before_. Step first looks at the answer to that question, then at the
// arrows, then at decide and back.
class AdmissionPrice : public SubForm {
public:
    explicit AdmissionPrice(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_TICKET; }

private:
    // The limits lie on the grid of steps: from 1000, five steps of 200 make up the 1000 that a
    // rank adds, and 145 steps lead to 30000.
    static constexpr int LEAST = 1000, MOST = 30000, STEP = 200, FOR_EACH_RANK = 1000;
    const Ref<Map> shop_;
    // Read through shop_, so shop_ must stay declared above it: members are initialised in the
    // order of their declaration.
    const int before_ = Price();
    // Points to string literals only, here and in Judge, so nothing has to be freed or copied.
    const char* comment_ = "上下で設定します。";

    int& Price() const { return shop_->store_->figures_.fees; }

    void Step() override {
        if (Answer(dialog_) == 0) { // leaves without a change
            Price() = before_;
            return Close();
        }
        const int rank = UserData::GetInstance().company.figures_.rank;
        // Rank 0 allows up to 2000 and rank 4 up to 6000; from rank 28 on, 1000 + 1000 * 29
        // reaches the cap of 30000.
        const int highest = std::min(LEAST + FOR_EACH_RANK * (rank + 1), MOST);
        if (canvas_->CheckKeyRepeat(Canvas::KEY_UP))
            Change(std::min(Price() + STEP, highest), GameConstants::RESSOUND_SND_06DECIDE);
        else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN))
            Change(std::max(Price() - STEP, LEAST), GameConstants::RESSOUND_SND_SE_MISS);
        if (IsDecided() || Screens::IsPushSoftLabel(GameConstants::SOFT_KETTEI)) {
            apdat_->events.ExecEvent(EventIds::EVENT_CHANGE_ADMISSIONFEES);
            Close();
        } else if (IsBack()) {
            // Without a difference there is nothing to lose, so no question is asked. Going up and
            // down again to the old price counts as no difference.
            if (Price() == before_) return Close();
            Push(dialog_ = MakeQuestion("入場料金を<br>変更せずに戻りますか"));
        }
    }
    void Change(int price, int sound) {
        // At a limit the clamped price equals the present one, so a held key neither repeats the
        // sound nor alters the comment.
        if (price == Price()) return;
        Price() = price;
        AppData::GetInstance().sound.PlaySe(sound);
        comment_ = Judge(price, shop_->GetIdealAdmissionFees());
    }
    static const char* Judge(int price, int ideal) {
        constexpr int NEAR = 300;
        constexpr const char* FAIR = "適正価格だと思います。";
        const float ratio = static_cast<float>(price) / static_cast<float>(ideal);
        // The fixed margin comes before the ratios, which matters for low prices: with an ideal of
        // 1000, a price of 1300 has the ratio 1.3 but still counts as fair.
        if (std::abs(price - ideal) <= NEAR) return FAIR;
        if (ratio >= 2) return "高すぎです！";
        if (ratio >= 1.2f) return "少し高い気がします…。";
        if (ratio >= 0.8f) return FAIR;
        return ratio >= 0.6f ? "お買い得な値段ですね。" : "安すぎでないでしょうか。";
    }

    // --- Picture
    void Paint(Graphics& g) override {
        constexpr int BUTTON = ListWindow::BUTTON;
        WindowDrawing::DrawWindow2_dialog(g, 211, 169, "入場料金の変更");
        WindowDrawing::DrawBox3(g, 25, 67, 213, 205);
        PaintPrice(g);
        // The rate is a percentage with 100 as neutral: 120 is shown as +20% in blue, 85 as -15%
        // in red, and 100 as +0%.
        const int rate = shop_->GetAdmissionFeesCustomerRate(false) - 100; // at this price, not at that of the month
        DrawLabel(g, "来客人数", 73, 126);
        DrawLabel(g, (rate >= 0 ? "+" : "") + std::to_string(rate) + "%", 170, 126, rate >= 0 ? SC_WINDOW_BLUE : SC_WINDOW_RED,
                  RIGHT);

        WindowDrawing::DrawBox(g, 34, 145, 208, 167);
        // Cuts the figure, which is placed lower than the box, to a small area in it. The clip
        // must be popped before the comment, which lies to the right of that area.
        g.ClipRect(39, 145, 23, 23);
        Draw_winChara(g, WINCHARA01_HISHO, 49, 176, WINCHARA_SEB_WALK, TO_THE_RIGHT);
        g.PopClip();
        DrawLabel(g, comment_, 64, 150, SC_WINDOW_BLACK, LEFT, 140);

        Draw_winSelectBox(g, 78, 174, 84, select_ == BUTTON, GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, "決定", 120, 180, SC_WINDOW_WHITE, CENTERED);
        if (select_ == BUTTON) DrawFinger(g, 163, 185);
    }
    void PaintPrice(Graphics& g) const {
        NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, 120, 92, Price(), 1, Graphics::ANCHOR_CENTER);
        const Ref<Seb>& arrows = WindowDrawing::GetComSeb(RESCOM_SEB_ARROW00);
        // The arrows carry the key ids of up and down, the same keys that Step asks for, so touch
        // needs no handling of its own there.
        GameView::AddTouch(g, GameView::ID_ARROW_UD, 120, 77, *arrows, 0, Canvas::KEYID_UP,
                           TouchOption::Create()->Margin(40, 40, 45, 0));
        GameView::AddTouch(g, GameView::ID_ARROW_UD, 120, 100, *arrows, 1, Canvas::KEYID_DOWN,
                           TouchOption::Create()->Margin(40, 40, 0, 30));
    }
};

} // namespace

Ref<SubForm> MakeAdmissionPrice(const Ref<Map>& shop) {
    return New<AdmissionPrice>(shop);
}

} // namespace lumistra
