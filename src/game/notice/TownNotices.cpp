// What happens in town: a new mayor, approval, festivals, facilities, sales quotas and new shops.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/MayorLook.h"
#include "game/notice/CountUp.h"
#include "game/notice/NoticeWindow.h"
#include "game/notice/Notices.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

// Tells the player news of the town in windows built on NoticeWindow, one class for each kind of
// news. SetUp() sets the words through Tell(), PaintPicture() draws the scene and PaintFront()
// adds what lies above it. Where the news changes the game or its music, this waits for Grant(),
// so building a window or setting it up leaves the game data as it was. ApprovalRises has a second
// page, on which a CountUp runs from the old approval to the new one. The Make functions at the
// end are the way in for callers.
constexpr int HOURS_OF_A_MONTH = 24;

// One of the staff governs the town.
class NewMayor : public NoticeWindow {
public:
    explicit NewMayor(const Ref<GuestData>& mayor) : mayor_(mayor) { type_ = TYPE_MAYOR_INAUGURATION; }

private:
    void SetUp() override {
        const std::string name = GuestData::GetCallName(*mayor_);
        // The months come from the mayor's record in UserData and not from mayor_, so that record
        // must already hold the new term when the window is set up.
        Tell("市長誕生", {"新市長に", LT("<0>さんが就任しました！", name),
                          LT("任期は<0>です。", YearsAndMonths(UserData::GetInstance().mayor.mayor_.monthsLeft))});
    }
    void PaintPicture(Graphics& g) const override {
        constexpr int COMES = 5, STANDS = 30, FROM = 166;
        // The mayor walks from x 166 to BOX_X in frames 5 to 30. Outside that span the step is 0,
        // so the figure stands still before the start and after the arrival.
        const bool walks = frame_ >= COMES && frame_ < STANDS;
        DrawMayor(g, RuleMath::RateConvert(frame_, COMES, STANDS, FROM, BOX_X), BOX_FLOOR, mayor_,
                  {.step = walks ? WalkStep(frame_ - COMES) : 0, .count = frame_});
    }
    void PaintFront(Graphics& g) const override {
        if (IsOver()) NumberDrawing::Draw_fukidashi(g, LT("よろしく!"), BOX_X, 92);
    }
    void Grant() override { UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC); }

    const Ref<GuestData> mayor_;
};

class FullApproval : public NoticeWindow {
public:
    explicit FullApproval(const Ref<GuestData>& mayor) : mayor_(mayor) { type_ = TYPE_MAYOR_APPROVALRATING100; }

private:
    void SetUp() override { Tell("支持率100%達成!", {"街の支持率が", "100%になりました!!"}); }
    // The mayor thanks those on one side, then those on the other.
    static constexpr int SIDE = 42, SPEAKS = 30;

    void PaintPicture(Graphics& g) const override {
        // Until the notice is over the mayor stands at step 0 of the walk. Then the side follows
        // from since / SIDE: 0 to 41 gives 0 and faces left, 42 to 83 gives 1 and faces right, and
        // 84 faces left again.
        const int since = frame_ - UNROLLED, step = IsOver() ? StepOf(since) : 0;
        const int facing = IsOver() && since / SIDE % 2 == 1 ? TO_THE_RIGHT : TO_THE_LEFT;
        DrawMayor(g, BOX_X, BOX_FLOOR, mayor_, {IsOver() ? Human::SEB_H_CHEER : Human::SEB_H_WALK, step, facing, frame_});
    }
    void PaintFront(Graphics& g) const override {
        // The balloon fills the first 30 of each 42 frames and is gone for the other 12, so a new
        // one appears with each turn to the other side.
        if (IsOver() && (frame_ - UNROLLED) % SIDE < SPEAKS) NumberDrawing::Draw_fukidashi(g, LT("ありがとう!"), BOX_X, 92);
    }

    const Ref<GuestData> mayor_;
};

class FestivalNotice : public NoticeWindow {
public:
    explicit FestivalNotice(PolicyData& festival) : festival_(festival) { type_ = TYPE_EVENT_FESTIVAL_HOLD; }

private:
    void SetUp() override {
        // The whole division drops a part of a month: 72 hours are told as 3 months, 60 as 2.
        Tell("お祭りの開催", {"おめでとう！", LT("「<0>」開催決定!!", festival_.eventName_),
                              LT("期間：<0>ヶ月", festival_.actingTime_ / HOURS_OF_A_MONTH)});
    }
    void PaintPicture(Graphics& g) const override {
        // The clip spans x 84 to 156 and y 90 to 154. It is popped before PaintPlate(), which
        // would otherwise be cut to the same area.
        g.ClipRect(84, 90, 72, 64); // no roof above the plate
        // townTenant_ is an index into the table, and a negative one means that there is no
        // building to draw. The test must therefore come before the lookup; the plate is painted
        // in either case.
        if (festival_.townTenant_ >= 0)
            PaintBuilding(g, AppData::GetInstance().tables.townTenantData_[festival_.townTenant_].GetMapchipTownData());
        g.PopClip();
        PaintPlate(g, festival_.eventName_);
    }
    void Grant() override { festival_.CelebrateFestival(); }

    PolicyData& festival_;
};

// A facility that the player may place in town from now on, so many times.
class FacilityNotice : public NoticeWindow {
public:
    FacilityNotice(TownTenantData& facility, int count) : facility_(facility), count_(count) {
        type_ = TYPE_EVENT_GET_TOWNTENANT;
    }

private:
    void SetUp() override { Tell("誘致施設獲得!", {"誘致施設の", LT("「<0>」を", facility_.name_), "獲得しました!!"}); }
    void PaintPicture(Graphics& g) const override { PaintBuilding(g, facility_.GetMapchipTownData()); }
    // State and number change together here, so the facility stays as it was until the notice
    // grants it.
    void Grant() override {
        facility_.ChangeState(TownTenantData::STATE_FINDED);
        facility_.AddTenant(count_);
    }

    TownTenantData& facility_;
    const int count_;
};

// Whether a new shop has sold what the town asked for.
class QuotaNotice : public NoticeWindow {
public:
    // Address and number are copied, so the window does not need the Store after this and does not
    // follow later changes to it.
    QuotaNotice(const Store& shop, bool isMet) : place_(shop.address_), number_(shop.figures_.number), isMet_(isMet) {
        type_ = TYPE_TOWNREPORT_QUOTA;
    }

private:
    void SetUp() override {
        const std::string shop = LT("<0>号店が…", number_);
        constexpr bool IS_SAD = true;
        // The outcome picks the lines and the jingle. Only the failure passes IS_SAD; success
        // leaves that argument at its default.
        if (isMet_)
            Tell("ノルマの報告", {shop, "売上ﾉﾙﾏを見事に達成しました！"}, JINGLE_FANFARE);
        else
            Tell("ノルマの報告", {shop, "売上ﾉﾙﾏ達成できず", "期限を迎えました…。"}, JINGLE_SORROW, IS_SAD);
    }
    void PaintPicture(Graphics& g) const override { PaintShop(g, place_, number_); }

    const Tile place_;
    const int number_;
    const bool isMet_;
};

class NewShopNotice : public NoticeWindow {
public:
    explicit NewShopNotice(const Store& shop) : place_(shop.address_) { type_ = TYPE_TOWNREPORT_NEWOPEN; }

private:
    void SetUp() override { Tell("新装開店!!", {LT("<0>号店が…", number_), "ついにオープンしました!!"}); }
    void PaintPicture(Graphics& g) const override { PaintShop(g, place_, number_); }

    const Tile place_;
    // Read from the company's figures as the window is built, not from the shop. The notice must
    // be made while newStoreNo is still the number of this shop; a later opening no longer alters
    // it.
    const int number_ = UserData::GetInstance().company.figures_.newStoreNo; // of this shop
};

// A policy raises the approval.
class ApprovalRises : public NoticeWindow {
public:
    ApprovalRises(const PolicyData& policy, int points) : policy_(policy), points_(points) {
        type_ = TYPE_EVENT_APPROVALRATINGUP;
    }

private:
    enum Pages { TOLD, RISES };
    static constexpr int WHOLE = 100, PAUSE = 10, FRAMES_A_POINT = 3;

    void SetUp() override {
        Tell("支持率UP!", {"施策の実行で", "支持率が上昇しています!!"}, SILENT);
        InviteThree(NewGuests());
        // Sets the cues that are in play_ by now, so the guests have to be invited before this
        // loop.
        for (Cue& cue : play_.cues) cue.motion = CHEER;
        // Taken while the approval still lacks the new points. With 40 and 5 points the count goes
        // from 40 to 45; read after Grant(), it would go from 45 to 50.
        const int now = UserData::GetInstance().mayor.mayor_.approval;
        count_ = CountUp(now, now + points_, PAUSE, FRAMES_A_POINT);
    }
    // The first page runs as a plain event window; on the second, StepRise() moves the count on
    // instead.
    void Step() override {
        if (page_ == TOLD) return EventWindow::Step();
        StepRise(count_);
    }
    void Grant() override { UserData::GetInstance().mayor.Add_mayorApprovalRating(points_); }
    // Leads to the count instead of closing. The lines are cleared because PaintFront() now draws
    // the label and the number.
    void End() override {
        page_ = RISES;
        play_.lines.clear();
    }
    // On the second page the notice is over only when the count has finished.
    bool IsOver() const override { return page_ == TOLD ? NoticeWindow::IsOver() : count_.IsOver(); }

    void PaintPicture(Graphics& g) const override {
        constexpr int PRESENT = 13, BESIDE = 24;
        Draw_mayorSet(g, BOX_X, BOX_FLOOR, UserData::GetInstance().mayor.GetNowMayorData(), frame2_);
        if (policy_.costType_ == PolicyData::COSTTYPE_HEART)
            WindowDrawing::DrawComSeb(g, BOX_X + BESIDE, BOX_FLOOR, content::RESCOM_SEB_GAME_TRESURE, PRESENT);
    }
    void PaintFront(Graphics& g) const override {
        if (frame2_ >= UNROLLED) NumberDrawing::Draw_fukidashi(g, LT("まかせて!"), BOX_X, 92);
        if (page_ == TOLD) return;
        DrawLabel(g, "支持率", 51, 184, SC_WINDOW_WHITE);
        // The count itself may pass 100, so the cap belongs to the display: 98 and 5 points count
        // to 103 but show 100, while the value beside it still reads 5.
        NumberDrawing::Draw_parsent(g, 151, 186, std::min(count_.Value(), WHOLE), content::RESCOM_SEB_NUMBER04, RIGHT);
        if (count_.ShowsChange()) NumberDrawing::Draw_plusValue(g, 189, 186 - count_.Hop(), points_, LIGHT_DIGITS, RIGHT);
    }

    const PolicyData& policy_;
    const int points_;
    CountUp count_;
};

} // namespace

Ref<SubForm> MakeNewMayor(const Ref<GuestData>& mayor) {
    return New<NewMayor>(mayor);
}
Ref<SubForm> MakeFullApproval(const Ref<GuestData>& mayor) {
    return New<FullApproval>(mayor);
}
Ref<SubForm> MakeFestivalNotice(PolicyData& festival) {
    return New<FestivalNotice>(festival);
}
// The window adds count to the facility in Grant(), so a caller that added it as well would count
// it twice.
Ref<SubForm> MakeFacilityNotice(TownTenantData& facility, int count) {
    return New<FacilityNotice>(facility, count);
}
Ref<SubForm> MakeQuotaNotice(const Store& shop, bool isMet) {
    return New<QuotaNotice>(shop, isMet);
}
Ref<SubForm> MakeNewShopNotice(const Store& shop) {
    return New<NewShopNotice>(shop);
}
// The points must not be in the mayor's approval yet, since the window both counts up from there
// and adds them itself. The policy is kept by reference and must outlive the window.
Ref<SubForm> MakeApprovalRises(const PolicyData& policy, int points) {
    return New<ApprovalRises>(policy, points);
}

} // namespace lumistra
