// A shop has no strength left: the player pays for a new start or lets it go.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/BattleFace.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/FormManager.h"
#include "game/map/GameView.h"
#include "game/notice/CountUp.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

class ShopCrisis : public NoticeWindow {
public:
    explicit ShopCrisis(const Ref<Store>& shop) : shop_(shop) { type_ = TYPE_EVENT_MANAGE_SURVIVAL; }

private:
    enum Page {
        NEWS,     // that the fight is lost
        FAME,     // falls
        CHOICE,   // pay, or let the shop go
        NEW_START // once it is paid
    };
    enum Choices { REBUILD, GIVE_UP, CHOICES };
    enum Marks { RISES = 5, REFILL = 51, REFILLED = 81, DONE = 121 }; // frames of the new start
    static constexpr int LOSS = -RivalBattle::REPUTATION_LOSS;        // only shown; the player's choice takes it

    void SetUp() override {
        Tell("経営存続の危機", {"ﾗｲﾊﾞﾙ店との戦いに", "負けてしまいました。"}, JINGLE_SORROW);
        play_.places = {54, 31};
        play_.cues = {{PRESIDENT, WEEP, UNROLLED, FOR_GOOD}, {SECRETARY, WEEP, UNROLLED, FOR_GOOD}};
    }
    void StopWeeping() {
        constexpr int LANDS = 11;
        play_.cues = {{PRESIDENT, HOP, RISES, LANDS}, {SECRETARY, HOP, RISES, LANDS}};
    }

    Cost RebuildCost() const { return {.money = UserData::GetInstance().battle.GetStoreReBuildCost(*shop_)}; }
    void Turn(Page page) {
        page_ = page;
        frame_ = 0;
        play_.lines.clear();
    }

    void Step() override {
        if (Answer(dialog_) == 0) { // without strength the shop goes in the next step of the world
            UserData::GetInstance().battle.TakeDefeat();
            return Close();
        }
        if (page_ == NEWS) return EventWindow::Step();
        if (page_ == FAME) return CountFame();
        if (page_ == CHOICE) return Choose();
        StartAnew();
    }
    void End() override {
        const int fame = UserData::GetInstance().company.figures_.fame;
        fame_ = CountUp(fame, std::max(fame + LOSS, 0), 5);
        Turn(FAME);
        for (Cue& cue : play_.cues) cue.from = 0; // they go on weeping
    }
    void CountFame() {
        fame_.Step();
        if (IsDecided() && fame_.Press()) Turn(CHOICE);
    }
    void Choose() {
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (!IsDecided()) return;
        if (select_ == GIVE_UP) {
            Push(dialog_ = MakeQuestion("お店が撤去されますが<br>よろしいですか"));
        } else if (RebuildCost().Pay(Purse::RECORD_ID_EVENT)) {
            UserData::GetInstance().battle.Rebuild(*shop_);
            FormManager::GetInstance()->DrawAllForms();
            Turn(NEW_START);
            StopWeeping();
        }
    }
    void StartAnew() {
        if (frame_ == REFILL) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        if (IsDecided()) frame_ = frame_ < REFILLED ? REFILLED : DONE;
        if (frame_ >= DONE) Close();
    }

    bool IsOver() const override { return page_ == NEWS ? NoticeWindow::IsOver() : page_ == FAME && fame_.IsOver(); }
    bool HasChoice() const override { return page_ == CHOICE; }

    void PaintPicture(Graphics& g) const override {
        PaintShop(g, shop_->address_, shop_->figures_.number);
        const int most = shop_->battle_.staminaMax;
        const int now = page_ == NEW_START ? RuleMath::RateConvert(frame_, REFILL, REFILLED, 0, most) : 0;
        DrawStrength(g, 89, 143, now, most);
        if (page_ != NEW_START || frame_ < REFILL || frame_ >= REFILL + MapEffects::EFF_RECOVER01_TIME.back()) return;
        for (const int x : {99, 120, 141})
            PictureSets::GetInstance().resEffect_->DrawSeb(g, x, 131, content::RESEFFECT_SEB_EFF_RECOVER01,
                                                           MapEffects::FrameAt(MapEffects::EFF_RECOVER01_TIME, frame_ - REFILL));
    }
    void PaintFront(Graphics& g) const override {
        Draw_winChara(g, WINCHARA02_RADISH, 196, play_.feet);
        const bool isSad = page_ != NEW_START && (page_ != NEWS || frame_ >= UNROLLED);
        if (isSad) NumberDrawing::Draw_fukidashi(g, LT("しくしく"), 54, 105);
        if (page_ == NEW_START && frame_ > 2 * RISES) NumberDrawing::Draw_fukidashi(g, LT("がんばるぞ!"), 54, 105);
        if (page_ == FAME) {
            DrawFameSign(g, 70, 184);
            NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER11, fame_.Value(), 140, 188, 0, RIGHT);
            if (fame_.ShowsChange()) NumberDrawing::Draw_minusValue(g, 176 + LossAway(), 188, -LOSS, RED_DIGITS);
        } else if (page_ >= CHOICE) {
            PaintChoice(g);
        }
    }
    int LossAway() const { // what is lost slides to its place
        constexpr int AWAY = -20, EDGING = 60;
        return fame_.GetPhase() == CountUp::MOVES ? RuleMath::Easing(AWAY, 0, CountUp::MOVE_FRAMES, fame_.Count(), EDGING) : 0;
    }
    void PaintChoice(Graphics& g) const {
        const Cost cost = RebuildCost();
        const int digits = PriceDigits(page_ == NEW_START || cost.CanPay());
        constexpr int FIRST_Y = 165, SECOND_Y = 181, FONT = 12, BILL = 12, DIGIT = 8;
        if (Jp()) {
            NumberDrawing::Draw_moneyBill(g, digits, 120, FIRST_Y + 2, cost.money, 0, CENTERED);
            DrawLabel(g, "で経営を立て直しますか？", 120, SECOND_Y, SC_WINDOW_WHITE, CENTERED);
        } else { // the cost ends the sentence
            const std::string question = LT("で経営を立て直しますか？_2");
            const int cash = BILL + DIGIT * NumberDrawing::GetFig(cost.money), words = Get_strLen(g, question, FONT);
            DrawLabel(g, question, 120 - (words + cash) / 2, FIRST_Y + 7, SC_WINDOW_WHITE);
            NumberDrawing::Draw_moneyBill(g, digits, 120 + (words + cash) / 2, FIRST_Y + 9, cost.money, 0, RIGHT);
        }
        PaintButtons(g);
    }
    void PaintButtons(Graphics& g) const {
        constexpr int Y = 200, FONT = 12, EDGES = 12, GAP = 5;
        static constexpr const char* LABELS[] = {"立て直す", "あきらめる"};
        for (int i = 0; i < CHOICES; ++i) {
            const int middle = i == 0 ? 75 : 174, width = Get_strLen(g, LABELS[i], FONT) + EDGES;
            Draw_winSelectBox(g, middle - width / 2, Y, width, i == select_, page_ == CHOICE ? GameView::VALUE_SELECT : -1, i);
            DrawLabel(g, LABELS[i], middle, Y + 5, SC_WINDOW_WHITE, CENTERED);
            if (i != select_) continue;
            PaintFinger(g, content::RESCOM_SEB_FINGER_R, middle - width / 2 - GAP, Y + 12);
            PaintFinger(g, content::RESCOM_SEB_FINGER_L, middle + width / 2 + GAP, Y + 12);
        }
    }
    void PaintFinger(Graphics& g, int finger, int x, int y) const { // still once the player has chosen
        WindowDrawing::DrawComSeb(g, x, y, finger, page_ == CHOICE ? WindowDrawing::GetComSeb(finger)->GetCurFrame() : 0);
    }

    const Ref<Store> shop_;
    CountUp fame_;
};

} // namespace

Ref<SubForm> MakeShopCrisis(const Ref<Store>& shop) {
    return New<ShopCrisis>(shop);
}

} // namespace lumistra
