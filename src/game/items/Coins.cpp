// Coins: bought with money, and spent for the right to a new kind of shop.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/CarefulQuestion.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/items/ShopFormPreview.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/notice/Notices.h"
#include "game/service/TapjoyForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/tables/ItemData.h"
#include "world/tables/StoreFormData.h"

#include <string>
#include <vector>

namespace lumistra {

namespace {

class CoinShop : public ListWindow {
    static constexpr int THANKS = 30;
    int thanks_ = 0; // frames for which the seller still says so

    void SetUp() override {
        const int left = TapjoyForm::IsOffered() ? GameConstants::SOFT_TAPJOY : GameConstants::SOFT_NONE;
        SetSoftLabel(GameConstants::softLabels_[left], GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
    }
    Rows GetRows() const override { return {23, 89, 190, 20, 6}; }
    int Count() const override { return static_cast<int>(ItemData::COIN_DATA.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    void Turn() override {
        if (thanks_ > 0) --thanks_;
        if (canvas_->CheckKeyPulse(Canvas::KEY_4) || Screens::IsPushSoftLabel(GameConstants::SOFT_TAPJOY))
            TapjoyForm::ShowOfferwall();
    }
    // Nobody pays for coins that would be lost.
    static bool HasRoomFor(int coins) {
        return UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN] + coins <= Purse::RESEARCHPOINT_MAX;
    }
    void Decide(int row) override {
        const auto& pack = ItemData::COIN_DATA[static_cast<std::size_t>(row)];
        const Cost price{.money = pack[ItemData::COINIDX_PRICE]};
        if (!HasRoomFor(pack[ItemData::COINIDX_NUM]))
            return AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
        if (!price.CanPay()) return Refuse(EventIds::EVENT_NONE_MONEY);
        const std::string coins = std::to_string(pack[ItemData::COINIDX_NUM]);
        Screens::Push(dialog_ = MakeCarefulQuestion(LT("<0>枚を<br><1>で買いますか", coins + "\t" + Comma(price.money))));
    }
    bool Follow() override {
        if (Answer(dialog_) != 0) return false;
        const auto& pack = ItemData::COIN_DATA[static_cast<std::size_t>(select_)];
        Cost{.money = pack[ItemData::COINIDX_PRICE]}.Pay(Purse::RECORD_ID_ELSE);
        UserData::GetInstance().purse.AddResearchPoint(Purse::RP_COIN, pack[ItemData::COINIDX_NUM]);
        FormManager::GetInstance()->DrawAllForms();
        thanks_ = THANKS;
        return true;
    }
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2_dialog(g, 238, 176, "コインショップ");
        WindowDrawing::DrawBox3(g, 12, 63, 222, 82);
        WindowDrawing::DrawBox3(g, 12, 83, 222, 209);
        DrawLabel(g, thanks_ > 0 ? "まいどあり!" : "いらっしゃいませ", 50, 67, SC_WINDOW_BLACK, LEFT, 160);
        g.ClipRect(29, 62, 17, 21, true);
        Draw_winChara(g, WINCHARA02_RADISH, 38, 90, WINCHARA_SEB_WALK, 2, 0);
        g.PopClip();
        WindowDrawing::DrawVerticalScroll(g, 226, 84, 5, 125, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        TapjoyForm::PaintButton(g, 21, 0);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const auto& pack = ItemData::COIN_DATA[static_cast<std::size_t>(row)];
        const Cost price{.money = pack[ItemData::COINIDX_PRICE]};
        NumberDrawing::Draw_coin(g, 30, y + 4);
        DrawLabel(g, LT("<0>枚", pack[ItemData::COINIDX_NUM]), 92, y + 4,
                  HasRoomFor(pack[ItemData::COINIDX_NUM]) ? SC_WINDOW_BLACK : SC_WINDOW_GRAY, RIGHT, 50);
        NumberDrawing::Draw_moneyBill(g, price.CanPay() ? content::RESCOM_SEB_NUMBER08 : content::RESCOM_SEB_NUMBER12, 207, y + 5,
                                      price.money, 0, RIGHT);
    }
};

class ShopFormRights : public SubForm {
    std::vector<Ptr<StoreFormData>> forms_;
    int cheers_ = 0; // frames for which the two cheer, since another page has come

    StoreFormData& Form() const { return *forms_[static_cast<std::size_t>(page_)]; }
    Cost Price() const { return {.coins = Form().buyCost_}; }

    void SetUp() override {
        for (StoreFormData& form : AppData::GetInstance().tables.storeFormData_)
            if (form.IsForSale()) forms_.push_back(&form);
        if (!forms_.empty()) return AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_MENU_STOREFORM);
        Refuse(EventIds::EVENT_NOT_GET_STOREFORM);
        Close();
    }
    void Step() override {
        constexpr int CHEERS = 3;
        if (cheers_ > 0) --cheers_;
        if (MoveCursor(page_, static_cast<int>(forms_.size()), Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) cheers_ = CHEERS;
        if (Answer(dialog_) == 0) return Buy();
        if (IsBack()) return Close();
        if (!IsDecided()) return;
        if (!Price().CanPay()) return Refuse(EventIds::EVENT_NONE_COIN);
        Screens::Push(dialog_ = MakeCarefulQuestion(LT("コイン<0>枚で<br>権利を買いますか", Price().coins)));
    }
    void Buy() {
        Price().Pay(Purse::RECORD_ID_ELSE);
        Form().ChangeState(StoreFormData::STATE_UNFINDED_SELECTABLE);
        Screens::Push(MakeFade(FADE_SPIRAL));
        Screens::Push(MakeNewShopForm(Form()));
        Close();
    }
    void Paint(Graphics& g) override {
        if (forms_.empty()) return;
        const StoreFormData& form = Form();
        const std::string page = "  " + std::to_string(page_ + 1) + "/" + std::to_string(forms_.size());
        WindowDrawing::DrawWindow2(g, 238, 180, LT("新しいお店形態を選ぶ") + (forms_.size() > 1 ? page : ""));
        if (forms_.size() > 1) Draw_titleBarArrow2(g, 190, 44);
        PaintWelcome(g, form);
        WindowDrawing::DrawBox3(g, 97, 61, 229, 136);
        DrawShopFormPreview(g, form, frame_);
        DrawLabel(g, form.name_, 163, 66, SC_WINDOW_BLACK, CENTERED, 120);

        const Cost price = Price();
        WindowDrawing::DrawBox3(g, 11, 140, 230, 162);
        DrawLabel(g, "費用", 62, 145);
        NumberDrawing::Draw_coinNum(g, price.CanPay() ? content::RESCOM_SEB_NUMBER08 : content::RESCOM_SEB_NUMBER12, 172, 147,
                                    price.coins, 4, RIGHT);
        Draw_winSelectBox(g, 53, 165, 134, true, GameView::VALUE_SELECT, 0);
        DrawLabel(g, "権利獲得", 120, 170, SC_WINDOW_WHITE, CENTERED, 120);
        DrawFinger(g, 188, 177);
        DrawLabel(g, "次回出店から経営可能になります", 120, 197, SC_WINDOW_WHITE, CENTERED, 228);
    }
    // The sign of the kind, and the two who show it.
    void PaintWelcome(Graphics& g, const StoreFormData& form) const {
        Draw_winEventRect(g, 15, 61);
        Icons::Draw_icon(g, 45, 76, Icons::ICON_STOREFORM, form.icon_);
        const bool cheers = cheers_ > 0;
        Draw_winChara(g, WINCHARA00_PRESIDENT, 31, 133, cheers ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK, 1, cheers);
        Draw_winChara(g, WINCHARA01_HISHO, 75, 133, cheers ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK, 2, cheers);
    }
};

} // namespace

MAKE_SCREEN(CoinShop)
MAKE_SCREEN(ShopFormRights)

} // namespace lumistra
