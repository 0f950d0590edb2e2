// What the player gets: prizes, things, people, luck, and a higher rank.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/frame/Screens.h"
#include "game/frame/ToldScreen.h"
#include "game/notice/GiftView.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/ContestData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/RouletteData.h"

#include <utility>

namespace lumistra {

namespace {

class GetObject : public NoticeWindow {
public:
    explicit GetObject(const Gift& gift) : gift_{gift} { type_ = TYPE_EVENT_GET_OBJECT; }

protected:
    void SetUp() override { Tell("イベント", gift_.Lines()); }

    const GiftView gift_;

private:
    void PaintPicture(Graphics& g) const override { gift_.Draw(g, BOX_X, BOX_FLOOR, frame2_); }
    void Grant() override { gift_.Grant(); }
};

class ContestPrize : public GetObject {
public:
    ContestPrize(const ContestData& contest, const Gift& prize) : GetObject(prize), title_(LT("<0> 優勝", contest.name_)) {
        type_ = TYPE_EVENT_GET_CONTESTPRIZE;
    }

private:
    void SetUp() override {
        std::string prize = gift_.Name();
        if (gift_.kind == Gift::ITEM && gift_.count >= 1) prize += " " + LT("<0>ｺ", gift_.count);
        Tell(title_.c_str(), {"優勝賞品として", prize, "を獲得しました!!"});
    }

    const std::string title_;
};

// What the wheel of luck has brought.
class LuckyEvent : public NoticeWindow {
public:
    explicit LuckyEvent(const RouletteData& event) : event_(event) { type_ = TYPE_EVENT_ROULETTE_BONUS; }

private:
    bool IsSad() const { return event_.Check(RouletteData::FLAG_SAD); }

    void SetUp() override {
        Tell(IsSad() ? "ハプニング" : "ラッキーイベント", {event_.name_, event_.explain_}, IsSad(),
             IsSad() ? JINGLE_SORROW : JINGLE_JOY);
        InviteThree(ThreeOfTheStaff());
    }
    void PaintPicture(Graphics& g) const override {
        PaintFirstShop(g, BOX_X, BOX_FLOOR - 4);
        const int rise = event_.effValue_;
        if (rise == 0) return; // it brings something else
        PaintPlate(g, LT("来店率 ") + (rise > 0 ? "+" + std::to_string(rise) + "%" : "DOWN"));
    }
    void Grant() override {
        AppData::GetInstance().events.ExecuteScript(event_.execsScript_);
        UserData::GetInstance().shops.AddFullCustomerValue(event_.effValue_, false);
    }

    const RouletteData& event_;
};

// The fame passes another hundred, and the shops rise in rank: what it brings, and what the next one will. Great prizes, which
// belong to one rank each, are handed over by the mayor.
class RankUp : public NoticeWindow {
public:
    explicit RankUp(int fame) : fame_(fame) { type_ = TYPE_EVENT_REPUTATION100; }

private:
    static RankUpPrizeData& Prize() { return UserData::GetInstance().reputation.GetRankUpPrizeData(); }

    void SetUp() override {
        std::vector<std::string> lines = {LT("お店のランクが★<0>になりました!", rank_)};
        if (isGreat_) {
            lines.push_back("市長から、賞品の贈呈です!");
        } else {
            lines.push_back(LT("賞品：<0>", LT(Prize().name_)));
            UserData::GetInstance().reputation.RiseInRank();
            lines.push_back(LT("次の賞品：<0>", LT(Prize().name_)));
        }
        Tell("お店ランクアップ!", std::move(lines), false, JINGLE_FANFARE);
        InviteThree(ThreeOfTheStaff());
    }
    void Step() override {
        NoticeWindow::Step();
        if (frame_ >= UNROLLED) Hail();
    }
    // The staff raise their arms again and again; the first of them says why.
    void Hail() {
        constexpr int ROUND = 38, UP = 30;
        const int from = frame_ - (frame_ - UNROLLED) % ROUND;
        for (Cue& cue : play_.cues)
            if (cue.who >= VISITOR) cue = {cue.who, HAIL, from, from + UP, STAY, cue.who == VISITOR ? "ばんざーい!" : nullptr};
    }
    void End() override {
        if (isGreat_) { // the first one shows first
            Screens::Push(MakeRankUpPresent(UserData::GetInstance().mayor.GetNowMayorData()));
            Screens::Push(Make(TYPE_STORE_GUIDELINE_PRIZE_GET));
            AppData::GetInstance().events.ExecEvent(EventIds::EVENT_ANNOUNCE_RANKUPPRIZE);
            Screens::Push(Make(TYPE_STORE_GUIDELINE_RANKUP));
        }
        Close();
    }
    void PaintPicture(Graphics& g) const override {
        constexpr int SPARKLE = 8, STAR_HOP = 4;
        PaintFirstShop(g, BOX_X, BOX_FLOOR - 15);
        PaintPlate(g, LT("評判 <0>", fame_));
        const int y = 140 - ToInt(RuleMath::GetParabolaValue(STAR_HOP, STAR_HOP, frame_));
        NumberDrawing::Draw_star(g, 100, y, 1, 1, LEFT);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER04, rank_, 116, y + 1);
        if (frame_ <= SPARKLE)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, BOX_X, 120, content::RESEFFECT_SEB_DROPITEM, frame_ / 3);
    }

    const int fame_, rank_ = UserData::GetInstance().shops.company_.rank + 1;
    const bool isGreat_ = Prize().appearType_ == RankUpPrizeData::APPEARTYPE_FIX;
};

} // namespace

Ref<SubForm> MakeGiftNotice(const Gift& gift) {
    return New<GetObject>(gift);
}
Ref<SubForm> MakeContestPrize(const ContestData& contest, const Gift& prize) {
    return New<ContestPrize>(contest, prize);
}
Ref<SubForm> MakeLuckyEvent(const RouletteData& event) {
    return New<LuckyEvent>(event);
}
Ref<SubForm> MakeRankUp(int fame) {
    return New<RankUp>(fame);
}

TOLD_SCREEN(GetObject)
TOLD_SCREEN(ContestPrize)
TOLD_SCREEN(LuckyEvent)
TOLD_SCREEN(RankUp)

} // namespace lumistra
