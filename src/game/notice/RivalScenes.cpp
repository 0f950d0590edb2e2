// Rivals: one opens a shop, a share battle is won, and a shop that has lost one must be saved or given up.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "core/Rgb.h"
#include "game/draw/BattleFace.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/FormManager.h"
#include "game/kit/Lib_Random.h"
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
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

namespace lumistra {

namespace {

// A banner across the whole view: the staff are startled by a new rival.
class RivalArrival : public SubForm {
    static constexpr int COMES = 10, IS_THERE = 24, STARTLED = 29, DONE = 44;
    struct Witness {
        Ref<GuestData> clerk;
        int facing, wait;
    };
    std::array<Witness, 2> witnesses_;

    CameraPoint Origin(int, int) const override { return {}; }
    static int Pause() { return 5 + Lib::Random(6); }

    void SetUp() override {
        std::vector<Ref<GuestData>> staff;
        for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) staff.push_back(clerk);
        for (Witness& witness : witnesses_) {
            const Ref<GuestData> clerk = staff.empty() ? nullptr : Lib::Random(staff);
            witness = {clerk, &witness == &witnesses_.front() ? TO_THE_RIGHT : TO_THE_LEFT, Pause()};
            if (staff.size() > 1) std::erase(staff, clerk);
        }
        jingle_ = GameConstants::RESSOUND_SND_SE_RIVAL;
    }
    void Step() override {
        if (frame_ >= STARTLED)
            for (Witness& witness : witnesses_)
                if (--witness.wait == 0) witness.facing = TO_THE_LEFT + TO_THE_RIGHT - witness.facing, witness.wait = Pause();
        if (!IsDecided()) return;
        if (frame_ < DONE) {
            frame_ = frame_ < IS_THERE ? IS_THERE : DONE;
            return;
        }
        AppData& game = AppData::GetInstance();
        game.events.ExecEventOnce(EventIds::EVENT_INIT_RIVAL, std::to_string(ThreatenedShop()));
        game.popups.AddPopupMessage(PopupMessages::PUPID_APPEAR_RIVAL, "");
        Close();
    }
    // The number of the first own shop that lies near a rival.
    static int ThreatenedShop() {
        constexpr int NEAR = 4;
        const auto& stores = UserData::GetInstance().town.storeList_;
        for (const Ref<Store>& rival : stores) {
            if (rival->type_ != Store::TYPE_STORE_RIVAL) continue;
            for (const Ref<Store>& own : stores) {
                const Tile way = own->address_ - rival->address_;
                if (own->type_ != Store::TYPE_STORE_MY || std::abs(way.x) > NEAR || std::abs(way.y) > NEAR) continue;
                for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
                    if (map->store_ == own) return map->mapIndex_ + 1;
                return 1;
            }
        }
        return 1;
    }

    void Paint(Graphics& g) override {
        constexpr int DARK = Rgb(0x515151);
        const int width = GameView::GetInstance()->GetGameWidth(), middle = GameView::GetInstance()->GetGameHeight() / 2;
        g.FillRect(0, middle + 13, width + GameView::EDGE, 50, DARK);
        WindowDrawing::Draw_gradation(g, 0, middle + 15, width + GameView::EDGE, 46, 183, 183, 183, 108, 108, 108);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_RIVAL_BANNER,
                                    RuleMath::Easing(width / 2 - 255, width / 2 - 68, IS_THERE - COMES, frame_ - COMES, 100),
                                    middle + 18);
        for (int i = 0; i < 2; ++i) {
            const Witness& witness = witnesses_[i];
            if (!witness.clerk) continue;
            const bool isStartled = frame_ >= STARTLED;
            DrawPerson(g, width / 2 + (i == 0 ? -88 : 90), middle + 59, witness.clerk,
                       {isStartled ? Human::SEB_H_CHEER_SURPRISE : Human::SEB_H_CHEER, isStartled, witness.facing, frame2_});
        }
        TouchAnywhere();
    }
};

// A share battle: two shops charge at each other, and the player's own stays.
class ShareBattle : public EventWindow {
public:
    explicit ShareBattle(int ownNumber) : ownNumber_(ownNumber) { type_ = TYPE_TOWNREPORT_RIVALBATTLE; }

private:
    enum Page { BATTLE, RESULT };
    enum Marks {
        FIRST_CHARGE = 10,
        HIT = 22,
        SECOND_HIT = 32,
        THIRD_HIT = 42,
        APART = 48,
        LAST_CHARGE = 68,
        LAST_HIT = 80,
        BATTLE_ENDS = 120
    };
    static constexpr int CENTERED_AT = 10, VICTORY = 20, RESULT_ENDS = 55;

    void SetUp() override {
        play_ = {.title = "ライバルとのシェア争い",
                 .lines = {"ライバルとついに決着がつき…"},
                 .places = {10, 27},
                 .marks = {BATTLE_ENDS},
                 .linesFrom = AT_ONCE};
    }
    void Step() override {
        if (page_ == BATTLE) {
            if (frame_ == HIT || frame_ == SECOND_HIT || frame_ == THIRD_HIT || frame_ == LAST_HIT)
                AddEffectAnime(MapEffects::EFID_SUB_FIREWORKS, 120, 118, 0, 0);
            if (IsDecided()) frame_ = BATTLE_ENDS;
            if (frame_ < BATTLE_ENDS) return;
            page_ = RESULT;
            frame_ = 0;
            play_.marks = {RESULT_ENDS};
            play_.cues = {{PRESIDENT, APPLAUD, VICTORY, FOR_GOOD}, {SECRETARY, APPLAUD, VICTORY, FOR_GOOD}};
            return;
        }
        if (frame_ == VICTORY) AppData::GetInstance().sound.PlayJingle(GameConstants::RESSOUND_SND_SE_FANFARE);
        if (IsDecided() && frame_ >= RESULT_ENDS) return End();
        if (IsDecided()) frame_ = RESULT_ENDS;
        if (frame_ >= VICTORY) play_.lines = {"ライバルに勝利を収めました!!"};
    }
    void End() override { Close(); }

    // How far the two are from each other.
    int Distance() const {
        constexpr int REST = 16, ARC = 30, BOUNCE = 25;
        const auto arc = [this](int height, int from, int until) {
            return ToInt(RuleMath::GetParabolaValue(static_cast<float>(height), until - from, frame_ - from));
        };
        const auto charge = [&](int from, int until) {
            return RuleMath::RateConvert(frame_, from, until, REST, 0) + arc(ARC, from, until);
        };
        if (frame_ < FIRST_CHARGE) return REST;
        if (frame_ < HIT) return charge(FIRST_CHARGE, HIT);
        if (frame_ < SECOND_HIT) return arc(BOUNCE, HIT, SECOND_HIT);
        if (frame_ < THIRD_HIT) return arc(BOUNCE, SECOND_HIT, THIRD_HIT);
        if (frame_ < APART) return RuleMath::RateConvert(frame_, THIRD_HIT, APART, 0, REST);
        if (frame_ < LAST_CHARGE) return REST;
        return frame_ < LAST_HIT ? charge(LAST_CHARGE, LAST_HIT) : 0;
    }
    void PaintStage(Graphics& g) const override {
        constexpr int OWN_X = 65, RIVAL_X = 141, ALONE_X = 103, AWAY = 200, GONE = 7, SHAKE = 5;
        const UserData& player = UserData::GetInstance();
        int own = OWN_X, rival = RIVAL_X;
        if (page_ == BATTLE) {
            const int apart = Distance() / 2, shake = frame_ >= LAST_HIT ? Lib::Random(SHAKE) - SHAKE / 2 : 0;
            own += shake - apart;
            rival += shake + apart;
        } else {
            own = RuleMath::Easing(OWN_X, ALONE_X, CENTERED_AT, frame_, 80);
            rival += RuleMath::RateConvert(frame_, 0, GONE, 0, AWAY);
        }
        g.ClipRect(1, 78, 238, 80);
        const auto &ownShops = player.battle.mrRivalStoreList_[RivalBattle::MRRIVALPTYPE_MYSTORE],
                   &rivals = player.battle.mrRivalStoreList_[RivalBattle::MRRIVALPTYPE_RIVAL];
        PaintShop(g, own - 21, ownShops, [this](const Store& shop) { return shop.figures_.number == ownNumber_; });
        PaintShopNumber(g, own - 16, 84, ownNumber_);
        PaintShop(g, rival - 21, rivals, [](const Store& shop) { return shop.battle_.stamina == 0; });
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_MTOWN_MARK_RIVAL, rival - 16, 84);
        g.PopClip();
    }
    // With the face of the one who has fought.
    static void PaintShop(Graphics& g, int x, const std::vector<Weak<Store>>& side, const auto& hasFought) {
        constexpr int FACE_X = 55, FACE_Y = 137;
        Draw_event02Back(g, x + 2, 82, 0, 0, 72, 72);
        Draw_winEventRect(g, x, 80);
        Ptr<MapchipTown> tile;
        if (!side.empty() && side.front()) tile = AppData::GetInstance().world.mapchipTown_.Find(side.front()->address_);
        if (tile)
            DrawTownChip(g, tile->GetMapchipTownData(), x + 38, 133);
        else if (!MapchipTownData::storeList.empty())
            DrawTownChip(g, *MapchipTownData::storeList.back(), x + 38, 133);
        for (const Weak<Store>& shop : side)
            if (const Ref<Store> store = shop.Lock(); store && hasFought(*store))
                return DrawBattleFace(g, x + FACE_X, FACE_Y, *store);
    }

    const int ownNumber_;
};

// A shop has no strength left: the player pays for a new start or lets it go.
class ShopCrisis : public NoticeWindow {
public:
    explicit ShopCrisis(const Ref<Store>& shop) : shop_(shop) { type_ = TYPE_EVENT_MANAGE_SURVIVAL; }

private:
    enum Page { NEWS, FAME, CHOICE, NEW_START };
    enum Choices { REBUILD, GIVE_UP, CHOICES };
    static constexpr int LOSS = -RivalBattle::REPUTATION_LOSS, RISES = 5, REFILL = 51, REFILLED = 81, DONE = 121, BUTTON_Y = 200;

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
        for (Cue& cue : play_.cues) cue.from = 0; // they go on weeping
    }

    void Step() override {
        if (Answer(dialog_) == 0) { // the shop goes in the next step of the world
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
        const int digits = PriceDigits(cost.CanPay());
        constexpr int FIRST_Y = 165, SECOND_Y = 181, FONT = 12, EDGES = 12, GAP = 5;
        if (Jp()) {
            NumberDrawing::Draw_moneyBill(g, digits, 120, FIRST_Y + 2, cost.money, 0, CENTERED);
            DrawLabel(g, "で経営を立て直しますか？", 120, SECOND_Y, SC_WINDOW_WHITE, CENTERED);
        } else { // the cost ends the sentence
            const std::string question = LT("で経営を立て直しますか？_2");
            const int cash = 12 + 8 * NumberDrawing::GetFig(cost.money), words = Get_strLen(g, question, FONT);
            DrawLabel(g, question, 120 - (words + cash) / 2, FIRST_Y + 7, SC_WINDOW_WHITE);
            NumberDrawing::Draw_moneyBill(g, digits, 120 + (words + cash) / 2, FIRST_Y + 9, cost.money, 0, RIGHT);
        }
        static constexpr const char* LABELS[] = {"立て直す", "あきらめる"};
        for (int i = 0; i < CHOICES; ++i) {
            const int middle = i == 0 ? 75 : 174, width = Get_strLen(g, LABELS[i], FONT) + EDGES;
            Draw_winSelectBox(g, middle - width / 2, BUTTON_Y, width, i == select_, page_ == CHOICE ? GameView::VALUE_SELECT : -1,
                              i);
            DrawLabel(g, LABELS[i], middle, BUTTON_Y + 5, SC_WINDOW_WHITE, CENTERED);
            if (i != select_) continue;
            for (const auto& [finger, x] : {std::pair(content::RESCOM_SEB_FINGER_R, middle - width / 2 - GAP),
                                            {content::RESCOM_SEB_FINGER_L, middle + width / 2 + GAP}})
                WindowDrawing::DrawComSeb(g, x, BUTTON_Y + 12, finger,
                                          page_ == CHOICE ? WindowDrawing::GetComSeb(finger)->GetCurFrame() : 0);
        }
    }

    const Ref<Store> shop_;
    CountUp fame_;
};

} // namespace

MAKE_SCREEN(RivalArrival)

Ref<SubForm> MakeShareBattle(int shopNumber) {
    return New<ShareBattle>(shopNumber);
}
Ref<SubForm> MakeShopCrisis(const Ref<Store>& shop) {
    return New<ShopCrisis>(shop);
}

} // namespace lumistra
