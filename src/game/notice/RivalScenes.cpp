// Rivals: one opens a shop, and a share battle is won.

#include "ContentIds.h"
#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/BattleFace.h"
#include "game/draw/WindowDrawing.h"
#include "game/kit/Lib_Random.h"
#include "game/map/GameView.h"
#include "game/notice/EventWindow.h"
#include "game/notice/Notices.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <array>
#include <vector>

namespace lumistra {

namespace {

// A banner across the whole view: the staff are startled by a new rival.
class RivalArrival : public SubForm {
    static constexpr int COMES = 10, IS_THERE = 24, STARTLED = 29, DONE = 44;
    struct Witness {
        Ref<GuestData> clerk;
        int facing;
        int wait; // frames until they look to the other side
    };
    std::array<Witness, 2> witnesses_;

    CameraPoint Origin(int, int) const override { return {}; }
    static int Pause() {
        constexpr int LEAST = 5, SPREAD = 6;
        return LEAST + Lib::Random(SPREAD);
    }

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
                if (--witness.wait == 0)
                    witness = {witness.clerk, witness.facing == TO_THE_LEFT ? TO_THE_RIGHT : TO_THE_LEFT, Pause()};
        if (!IsDecided()) return;
        if (frame_ < DONE) {
            frame_ = frame_ < IS_THERE ? IS_THERE : DONE;
            return;
        }
        AppData& game = AppData::GetInstance();
        game.events.ExecEventOnce(EventIds::EVENT_INIT_RIVAL, std::to_string(RivalBattle::FirstThreatenedShop()));
        game.popups.AddPopupMessage(PopupMessages::PUPID_APPEAR_RIVAL, "");
        Close();
    }
    void Paint(Graphics& g) override {
        constexpr int DARK = Rgb(0x515151), BANNER = 136; // its width
        const int width = GameView::GetInstance()->GetGameWidth(), middle = GameView::GetInstance()->GetGameHeight() / 2;
        g.FillRect(0, middle + 13, width + GameView::EDGE, 50, DARK);
        WindowDrawing::Draw_gradation(g, 0, middle + 15, width + GameView::EDGE, 46, 0xB7B7B7, 0x6C6C6C);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_RIVAL_BANNER,
                                    RuleMath::Easing(-BANNER, (width - BANNER) / 2, IS_THERE - COMES, frame_ - COMES, 100),
                                    middle + 18);
        for (int i = 0; i < 2; ++i) {
            const Witness& witness = witnesses_[i];
            if (!witness.clerk) continue;
            const int step = frame_ >= STARTLED ? 1 : 0, pose = step == 1 ? Human::SEB_H_CHEER_SURPRISE : Human::SEB_H_CHEER;
            DrawPerson(g, width / 2 + (i == 0 ? -88 : 90), middle + 59, witness.clerk, {pose, step, witness.facing, frame2_});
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
        if (frame_ == VICTORY) // unless a press has passed it by
            AppData::GetInstance().sound.PlayJingle(GameConstants::RESSOUND_SND_SE_FANFARE);
        EventWindow::Step();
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
        const auto& sides = UserData::GetInstance().battle.mrRivalStoreList_;
        PaintSide(g, own - 21, sides[RivalBattle::MRRIVALPTYPE_MYSTORE],
                  [this](const Store& shop) { return shop.figures_.number == ownNumber_; });
        PaintShopNumber(g, own - 16, 84, ownNumber_);
        PaintSide(g, rival - 21, sides[RivalBattle::MRRIVALPTYPE_RIVAL],
                  [](const Store& shop) { return shop.battle_.stamina == 0; });
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_MTOWN_MARK_RIVAL, rival - 16, 84);
        g.PopClip();
    }
    // Its first shop stands for the whole side; the face is that of the one that has fought.
    static void PaintSide(Graphics& g, int x, const std::vector<Weak<Store>>& side, const auto& hasFought) {
        constexpr int FACE_X = 55, FACE_Y = 137;
        Draw_event02Back(g, x + 2, 82, 0, 0, 72, 72);
        Draw_winEventRect(g, x, 80);
        Ptr<MapchipTown> tile;
        if (!side.empty() && side.front()) tile = AppData::GetInstance().world.mapchipTown_.Find(side.front()->address_);
        if (tile)
            DrawTownChip(g, tile->GetMapchipTownData(), x + 38, 143);
        else if (!MapchipTownData::storeList.empty())
            DrawTownChip(g, *MapchipTownData::storeList.back(), x + 38, 143);
        for (const Weak<Store>& shop : side)
            if (const Ref<Store> store = shop.Lock(); store && hasFought(*store))
                return DrawBattleFace(g, x + FACE_X, FACE_Y, *store);
    }

    const int ownNumber_;
};

} // namespace

MAKE_SCREEN(RivalArrival)

Ref<SubForm> MakeShareBattle(int shopNumber) {
    return New<ShareBattle>(shopNumber);
}

} // namespace lumistra
