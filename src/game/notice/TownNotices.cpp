// What happens in town: a new mayor, approval, festivals, facilities, sales quotas and new shops.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/MayorLook.h"
#include "game/notice/CountUp.h"
#include "game/notice/NoticeWindow.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

constexpr int HOURS_OF_A_MONTH = 24;

std::string Term(int months) {
    std::string term;
    if (const int years = months / GameConstants::MONTHS_OF_A_YEAR; years > 0)
        term = TextDrawing::LT(TextDrawing::Jp() ? "<0>年" : "<0>年_2", years);
    if (const int rest = months % GameConstants::MONTHS_OF_A_YEAR; rest > 0)
        term += (TextDrawing::Jp() || term.empty() ? "" : " ") + TextDrawing::LT("<0>ヶ月", rest);
    return term;
}

// One of the staff governs the town.
class NewMayor : public NoticeWindow {
    void SetUp() override {
        const std::string name = Jp() ? GuestData::GetName1(*guestData_) : GuestData::GetName12(*guestData_);
        Tell("市長誕生", {"新市長に", LT("<0>さんが就任しました！", name),
                          LT("任期は<0>です。", Term(UserData::GetInstance().mayor_.monthsLeft))});
    }
    void PaintPicture(Graphics& g) const override {
        constexpr int COMES = 5, STANDS = 30, FROM = 166, STEP = 4, STEPS = 4, TO_THE_LEFT = 2;
        const bool walks = frame_ >= COMES && frame_ < STANDS;
        DrawMayor(g, RuleMath::RateConvert(frame_, COMES, STANDS, FROM, BOX_X, true), BOX_FLOOR, guestData_, Human::SEB_H_WALK,
                  walks ? (frame_ - COMES) / STEP % STEPS : 0, TO_THE_LEFT, frame_);
    }
    void PaintFront(Graphics& g) const override {
        if (IsOver()) NumberDrawing::Draw_fukidashi(g, LT("よろしく!"), BOX_X, 92);
    }
    void Grant() override { UserData::GetInstance().Change_bgm(UserData::TOWN_MUSIC); }
};

class FullApproval : public NoticeWindow {
    void SetUp() override { Tell("支持率100%達成!", {"街の支持率が", "100%になりました!!"}); }
    // The mayor thanks those on one side, then those on the other.
    static constexpr int SIDE = 42, SPEAKS = 30;

    void PaintPicture(Graphics& g) const override {
        const int since = frame_ - UNROLLED, step = IsOver() ? since % 12 / 6 : 0;
        const int facing = IsOver() && since / SIDE % 2 == 1 ? 1 : 2;
        DrawMayor(g, BOX_X, BOX_FLOOR, guestData_, IsOver() ? Human::SEB_H_CHEER : Human::SEB_H_WALK, step, facing, frame_);
    }
    void PaintFront(Graphics& g) const override {
        if (IsOver() && (frame_ - UNROLLED) % SIDE < SPEAKS) NumberDrawing::Draw_fukidashi(g, LT("ありがとう!"), BOX_X, 92);
    }
};

class FestivalNotice : public NoticeWindow {
    void SetUp() override {
        Tell("お祭りの開催", {"おめでとう！", LT("「<0>」開催決定!!", policyData_->eventName_),
                              LT("期間：<0>ヶ月", policyData_->actingTime_ / HOURS_OF_A_MONTH)});
        play_.ground = content::RESCOMSP_IMG_WIN_EVENTBACK05; // the festival ground at night
    }
    void Step() override {
        constexpr std::array<CameraPoint, 4> SKY = {{{36, 96}, {190, 90}, {62, 88}, {214, 100}}}; // on both sides of the picture
        constexpr int PAUSE = 8;
        const CameraPoint& burst = SKY[static_cast<std::size_t>(frame_ / PAUSE) % SKY.size()];
        if (frame_ % PAUSE == 0) AddEffectAnime(AppData::EFID_SUB_FIREWORKS, burst.x, burst.y, 0, 0);
        NoticeWindow::Step();
    }
    void PaintPicture(Graphics& g) const override {
        if (policyData_->townTenant_ >= 0)
            DrawTownChip(g, AppData::GetInstance().townTenantData_[policyData_->townTenant_].GetMapchipTownData(), BOX_X,
                         BOX_FLOOR);
        PaintPlate(g, policyData_->eventName_);
    }
    void Grant() override { policyData_->CelebrateFestival(); }
};

// A facility that the player may place in town; value1_ tells how many.
class FacilityNotice : public NoticeWindow {
    void SetUp() override { Tell("誘致施設獲得!", {"誘致施設の", LT("「<0>」を", townTenantData_->name_), "獲得しました!!"}); }
    void PaintPicture(Graphics& g) const override { DrawTownChip(g, townTenantData_->GetMapchipTownData(), BOX_X, BOX_FLOOR); }
    void Grant() override {
        townTenantData_->AddTenant(value1_); // first: who finds what is not there gets one
        townTenantData_->ChangeState(TownTenantData::STATE_FINDED);
    }
};

// Whether a new shop has sold what the town asked for: value1_ is its number, value2_ 1 when it has not.
class QuotaNotice : public NoticeWindow {
    void SetUp() override {
        const std::string shop = LT("<0>号店が…", value1_);
        if (value2_ == 0)
            Tell("ノルマの報告", {shop, "売上ﾉﾙﾏを見事に達成しました！"}, false, JINGLE_FANFARE);
        else
            Tell("ノルマの報告", {shop, "売上ﾉﾙﾏ達成できず", "期限を迎えました…。"}, true, JINGLE_SORROW);
    }
    void PaintPicture(Graphics& g) const override { PaintShop(g, mapchipTown_, value1_); }
};

class NewShopNotice : public NoticeWindow {
    void SetUp() override {
        value1_ = UserData::GetInstance().company_.newStoreNo;
        Tell("新装開店!!", {LT("<0>号店が…", value1_), "ついにオープンしました!!"});
    }
    void PaintPicture(Graphics& g) const override { PaintShop(g, mapchipTown_, value1_); }
};

// A policy raises the approval; value1_ tells by how much. The second page lets it climb.
class ApprovalRises : public NoticeWindow {
    static constexpr int WHOLE = 100, PAUSE = 10, FRAMES_A_POINT = 3;

    void SetUp() override {
        Tell("支持率UP!", {"施策の実行で", "支持率が上昇しています!!"}, false, 0);
        InviteThree(ThreeNewGuests());
        for (Cue& cue : play_.cues) cue.motion = CHEER;
        const int now = UserData::GetInstance().mayor_.approval;
        count_ = CountUp(now, std::min(now + value1_, WHOLE), PAUSE, FRAMES_A_POINT);
    }
    void Step() override {
        if (page_ == 0) return EventWindow::Step();
        count_.Step();
        if (count_.HasBegunToMove()) AppData::GetInstance().PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        if (IsDecided() && count_.Press()) {
            UserData::GetInstance().Add_mayorApprovalRating(value1_);
            Close();
        }
    }
    void End() override {
        page_ = 1;
        play_.lines.clear();
    }
    bool IsOver() const override { return page_ == 0 ? NoticeWindow::IsOver() : count_.IsOver(); }

    void PaintPicture(Graphics& g) const override {
        constexpr int PRESENT = 13, BESIDE = 24;
        Draw_mayorSet(g, BOX_X, BOX_FLOOR, UserData::GetInstance().GetNowMayorData(), frame2_);
        if (policyData_->costType_ == 0)
            WindowDrawing::DrawComSeb(g, BOX_X + BESIDE, BOX_FLOOR, content::RESCOM_SEB_GAME_TRESURE, PRESENT);
    }
    void PaintFront(Graphics& g) const override {
        if (frame2_ >= UNROLLED) NumberDrawing::Draw_fukidashi(g, LT("まかせて!"), BOX_X, 92);
        if (page_ == 0) return;
        DrawLabel(g, "支持率", 51, 184, SC_WINDOW_WHITE);
        NumberDrawing::Draw_parsent(g, 151, 186, count_.Value(), content::RESCOM_SEB_NUMBER04, RIGHT);
        if (count_.GetPhase() != CountUp::WAITS)
            NumberDrawing::Draw_plusValue(g, 189, 186 - count_.Hop(), value1_, content::RESCOM_SEB_NUMBER05, RIGHT);
    }

    CountUp count_;
};

} // namespace

MAKE_SCREEN(NewMayor)
MAKE_SCREEN(FullApproval)
MAKE_SCREEN(FestivalNotice)
MAKE_SCREEN(FacilityNotice)
MAKE_SCREEN(QuotaNotice)
MAKE_SCREEN(NewShopNotice)
MAKE_SCREEN(ApprovalRises)

} // namespace lumistra
