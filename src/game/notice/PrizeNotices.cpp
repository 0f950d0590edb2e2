// What the player gets: prizes, things, people, luck, and a higher rank.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/frame/Screens.h"
#include "game/notice/GiftView.h"
#include "game/notice/NoticeWindow.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/ContestData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/RouletteData.h"

#include <utility>

namespace lumistra {

namespace {

// value1_ is the kind of gift, value2_ which one or how much.
class GetObject : public NoticeWindow {
    GiftView GetGift() const { return {{static_cast<Gift::Kind>(value1_), value2_}}; }
    void SetUp() override { Tell("イベント", GetGift().Lines()); }
    void PaintPicture(Graphics& g) const override { GetGift().Draw(g, BOX_X, BOX_FLOOR, frame2_); }
    void Grant() override { GetGift().Grant(); }
};

// value1_ is the kind of prize, value2_ which one or how much, value3_ how many.
class ContestPrize : public NoticeWindow {
    GiftView GetGift() const {
        static constexpr Gift::Kind KINDS[] = {Gift::MONEY, Gift::HEARTS, Gift::ITEM};
        return {{KINDS[value1_], value2_, value3_}};
    }
    void SetUp() override {
        std::string prize = GetGift().Name();
        if (value1_ == ContestData::PRIZETYPE_ITEM && value3_ >= 1) prize += " " + LT("<0>ｺ", value3_);
        Tell("", {"優勝賞品として", prize, "を獲得しました!!"});
        title_ = LT("<0> 優勝", contestData_->name_);
        play_.title = title_.c_str();
    }
    void PaintPicture(Graphics& g) const override { GetGift().Draw(g, BOX_X, BOX_FLOOR, frame2_); }
    void Grant() override { GetGift().Grant(); }

    std::string title_;
};

void PaintFirstShop(Graphics& g, int x, int y) {
    if (!MapchipTownData::storeList.empty()) WindowTools::DrawTownChip(g, *MapchipTownData::storeList.front(), x, y);
}

// What the wheel of luck has brought.
class LuckyEvent : public NoticeWindow {
    bool IsSad() const { return rouletteData_->Check(RouletteData::FLAG_SAD); }

    void SetUp() override {
        Tell(IsSad() ? "ハプニング" : "ﾗｯｷｰｲﾍﾞﾝﾄ", {rouletteData_->name_, rouletteData_->explain_}, IsSad(),
             IsSad() ? JINGLE_SORROW : JINGLE_JOY);
        InviteThree(ThreeOfTheStaff());
    }
    void PaintPicture(Graphics& g) const override {
        PaintFirstShop(g, BOX_X, BOX_FLOOR - 4);
        const int rise = rouletteData_->effValue_;
        if (rise == 0) return; // it brings something else
        PaintPlate(g, LT("来店率 ") + (rise > 0 ? "+" + std::to_string(rise) + "%" : "DOWN"));
    }
    void Grant() override {
        AppData::GetInstance().ExecuteScript(rouletteData_->execsScript_);
        UserData::GetInstance().AddFullCustomerValue(rouletteData_->effValue_, false);
    }
};

// The fame passes another hundred (value1_), and the shops rise in rank.
class RankUp : public NoticeWindow {
    void SetUp() override {
        Tell("お店ﾗﾝｸｱｯﾌﾟ!", {LT("<0>の評判が", AppData::GetInstance().Text(AppData::SAVES_NAME)), LT("<0>を突破し…", value1_)},
             false, 0);
        InviteThree(ThreeOfTheStaff());
        joy_ = std::exchange(play_.cues, {});
    }
    int Rank() const { return UserData::GetInstance().company_.rank + page_; }
    void Step() override {
        if (page_ == 1 && frame_ == 1) AppData::GetInstance().PlayJingle(JINGLE_FANFARE);
        EventWindow::Step();
        if (page_ == 1 && frame_ >= UNROLLED) Hail();
    }
    // The staff raise their arms again and again; the first of them says why.
    void Hail() {
        constexpr int ROUND = 38, UP = 30;
        const int from = frame_ - (frame_ - UNROLLED) % ROUND;
        for (Cue& cue : play_.cues)
            if (cue.who >= VISITOR) cue = {cue.who, HAIL, from, from + UP, STAY, cue.who == VISITOR ? "ばんざーい!" : nullptr};
    }
    void End() override {
        if (page_ == 0) {
            page_ = 1;
            frame_ = 0;
            play_.cues = joy_;
            play_.lines = {"お店のﾗﾝｸが", "★" + std::to_string(Rank()) + LT("になりました!!")};
            return;
        }
        // The first one shows first.
        const Ref<SubForm> present = Make(TYPE_EVENT_REPUTATION100_PRIZE), prize = Make(TYPE_STORE_GUIDELINE_PRIZE_GET);
        present->guestData_ = UserData::GetInstance().GetNowMayorData();
        prize->rankUpPrizeData_ = &UserData::GetInstance().GetRankUpPrizeData();
        Screens::Push(present);
        Screens::Push(prize);
        AppData::GetInstance().ExecEvent(EventIds::EVENT_ANNOUNCE_RANKUPPRIZE);
        Screens::Push(Make(TYPE_STORE_GUIDELINE_RANKUP));
        Close();
    }
    void PaintPicture(Graphics& g) const override {
        constexpr int HOP = 6, SPARKLE = 8, STAR_HOP = 4;
        PaintFirstShop(g, BOX_X, BOX_FLOOR - 15);
        const bool hops = page_ == 0 && frame_ >= UNROLLED;
        PaintPlate(g, LT("評判 <0>", value1_), 84 - (hops ? ToInt(RuleMath::GetParabolaValue(HOP, HOP, frame_ - UNROLLED)) : 0));
        const int y = 140 - (page_ == 1 ? ToInt(RuleMath::GetParabolaValue(STAR_HOP, STAR_HOP, frame_)) : 0);
        NumberDrawing::Draw_star(g, 100, y, 1, 1, LEFT);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER04, Rank(), 116, y + 1);
        if (page_ == 1 && frame_ <= SPARKLE)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, BOX_X, 120, content::RESEFFECT_SEB_DROPITEM, frame_ / 3);
    }

    std::vector<Cue> joy_; // of the second page
};

} // namespace

MAKE_SCREEN(GetObject)
MAKE_SCREEN(ContestPrize)
MAKE_SCREEN(LuckyEvent)
MAKE_SCREEN(RankUp)

} // namespace lumistra
