// Reports about the staff: how a rest refreshes them, how the year was, how they become more content, and whose abilities rise by
// that. They also give the strength and contentment that they show.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ClerkList.h"
#include "game/notice/Notices.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ItemUse.h"
#include "world/company/YearResult.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

namespace lumistra {

namespace {

// Nothing can be chosen here: the keys scroll, and deciding closes.
class StaffReport : public ClerkList {
protected:
    // Both deciding and going back lead here, so a report with something to put right at its end
    // overrides this and not Step.
    virtual void End() { Close(); }
    void Step() override {
        // Counts the places the list can be scrolled to: ten people with seven visible rows give
        // four, from 0 to 3. If everyone fits, it is 1 or less and the keys do nothing.
        const int positions = Count() - GetRows().visible + 1;
        // Set anew in each frame so that no row appears chosen.
        select_ = -1;
        if (positions > 1) MoveCursor(scrollValue_, positions, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided() || IsBack()) End();
    }
    void Decide(int) override {}
    const char* Tab() const override { return "全ｽﾀｯﾌ"; }
    void PaintBottom(Graphics& g) const override {
        DrawOkButton(g, 213);
        TouchAnywhere();
    }
};

// The rest takes effect as the window is set up, not when it is closed. What the rows show is
// therefore the strength after it.
class RestResult : public StaffReport {
public:
    explicit RestResult(const ItemData& refreshment) : refreshment_(refreshment) {
        type_ = TYPE_EVENT_ITEMUSE_PHYSICALRECOVER_LIST;
    }

private:
    void SetUp() override {
        clerks_ = AvailableByShop();
        for (const Ref<GuestData>& clerk : clerks_) clerk->RecoverPhysical(ItemUse::StrengthOf(refreshment_, *clerk));
        // Goes through End rather than Close, so the town music comes back even if there is nobody
        // to show.
        if (clerks_.empty()) End();
    }
    void End() override {
        UserData::GetInstance().music.Change_bgm(Music::TOWN_MUSIC);
        Close();
    }
    std::string Title() const override { return "体力回復"; }
    void PaintHeader(Graphics& g) const override {
        DrawLabel(g, LT("体力が<0>%回復しました", refreshment_.useValue_), 157, 45, SC_WINDOW_BLACK, CENTERED, 140);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        constexpr int LENGTH = 55;
        const int most = clerk.GetParam(GuestData::PARAM_PHYSICAL);
        // The bar is a share of the person's own greatest strength: none gives 0, full strength
        // gives 55.
        Draw_clerkExpMeter(g, 119, y + 4, RuleMath::RateConvert(clerk.nowPhysical_, 0, most, 0, LENGTH), LENGTH + 2);
        // The gain is worked out again at each drawing instead of being kept from SetUp. It fits
        // what was given as long as StrengthOf does not depend on the strength already regained.
        NumberDrawing::Draw_plusValue(g, 214, y + 3, ItemUse::StrengthOf(refreshment_, clerk), DARK_DIGITS, RIGHT);
    }

    // Held by reference, so the item must outlive this window.
    const ItemData& refreshment_;
};

// All feel better by some points. AddSatisfaction opens a further window for whoever works better from now on.
class ContentStaff : public StaffReport {
public:
    explicit ContentStaff(int points) : points_(points) { type_ = TYPE_CLERK_GET_SATISFY; }

private:
    // The points are given before the first drawing, so the meters already show the new
    // contentment.
    void SetUp() override {
        clerks_ = Available();
        for (const Ref<GuestData>& clerk : clerks_) clerk->AddSatisfaction(GuestData::SATISFY_CUSTOMERTHANKS, points_);
        if (clerks_.empty()) Close();
    }
    std::string Title() const override { return LT("店員の満足度UP!"); }
    Rows GetRows() const override { return {19, 76, 197, 16, 7}; }
    // Replaces the drawing of ClerkList as a whole, so names, tab and rows have to be called for
    // here.
    void Paint(Graphics& g) override {
        constexpr int SIZE = 12, DIGIT = 8, SIGN = 14;
        FitNames(g);
        // Half the width of title and number together, to centre them. A title 100 wide and 5
        // points give (100 + 8 + 14) / 2 = 61, so they reach from 59 to 181.
        const int half = (Get_strLen(g, Title(), SIZE) + DIGIT * NumberDrawing::GetFig(points_) + SIGN) / 2;
        WindowDrawing::DrawWindow2(g, 238, 197, "");
        DrawLabel(g, Title(), Jp() ? 64 : 120 - half, 29, SC_WINDOW_WHITE);
        NumberDrawing::Draw_plusValue(g, Jp() ? 158 : 120 + half, 30, points_, DARK_DIGITS, Jp() ? LEFT : RIGHT);
        WindowDrawing::DrawBox3(g, 12, 71, 222, 193);
        PaintTab(g, 17, 50, Tab());
        DrawLabel(g, "満足度", 179, 55, SC_WINDOW_BLACK, CENTERED, 60);
        WindowDrawing::DrawVerticalScroll(g, 226, 72, 5, 122, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        DrawOkButton(g, 202);
        TouchAnywhere();
    }
    void PaintFigure(Graphics& g, int row, int y) const override {
        // Shows the head alone; the rest of the figure would run into the rows below.
        g.ClipRect(19, y, 17, 17);
        DrawHead(g, 28, y + 27, clerks_[row], {.pose = Human::SEB_H_CHEER_GLAD, .step = 1, .count = frame2_});
        g.PopClip();
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        StaffAbilities::PaintSatisfaction(g, clerk, 138, y + 4, 50, 212, DARK_DIGITS);
    }

    const int points_;
};

// The year of everyone, and the badges that are still to be given away.
class YearOfStaff : public ClerkList {
public:
    explicit YearOfStaff(const Ref<GuestData>& best) : best_(best) { type_ = TYPE_YEARREPORT_CLERK; }

private:
    // Both questions share dialog_, so this tells which of them an answer belongs to.
    enum Question { GIVE, LEAVE } question_ = GIVE;

    // A reference into the player's data: counting down here changes the real stock at once.
    static int& Badges() { return UserData::GetInstance().company.figures_.badges; }
    void SetUp() override {
        clerks_ = AvailableByShop();
        // The scores come in the order of clerks_, so nothing may sort the list before they are
        // handed out.
        const std::vector<int> scores = YearResult::ScoresOf(clerks_);
        for (std::size_t i = 0; i < clerks_.size(); ++i) clerks_[i]->workYearScore_ = scores[i];
        // Two pages besides the one drawn by PaintColumns, which makes the 3 in the title.
        further_ = {ClerkColumns::HISTORY, ClerkColumns::WORKS};
        if (clerks_.empty()) Close();
    }
    // Looks at the answer of the last question first. True means that the frame has been dealt
    // with here; false leaves the list to go on.
    bool Follow() override {
        if (Answer(dialog_) == 0) {
            if (question_ == GIVE)
                Give();
            else
                End();
            return true;
        }
        // While badges are left, the player can choose again. Without one, the report ends with no
        // further question.
        if (Badges() > 0) return false;
        End(); // all are given away
        return true;
    }
    void Give() {
        // The badge is taken off before the present is shown, so the number is right when the list
        // is seen again.
        --Badges();
        Push(MakeBadgePresent(clerks_[select_]));
    }
    void End() {
        // The year is closed with the same people who were given scores in SetUp, and before the
        // window goes.
        YearResult::Close(clerks_);
        Close();
    }
    void Ask(Question question, const std::string& text) {
        // Must be set together with the dialog, as Follow acts on it once the answer is there.
        question_ = question;
        Push(dialog_ = MakeQuestion(text));
    }
    void Decide(int row) override { Ask(GIVE, LT("<0>さんに<br>ｽﾀｯﾌﾊﾞｯｼﾞをあげますか", GuestData::GetName12(Clerk(row)))); }
    // Asks before leaving because the remaining badges would not be given away.
    void Back() override { Ask(LEAVE, LT("ｽﾀｯﾌﾊﾞｯｼﾞが残り<0>個ありますが<br>終了してもよろしいですか", Badges())); }

    std::string Title() const override { return LT("店員の1年間の成果 <0>/3", page_ + 1); }
    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        ClerkList::Paint(g);
    }
    void PaintHeader(Graphics& g) const override {
        constexpr int Y = 45;
        DrawLabel(g, "名前", 37, Y, SC_WINDOW_BLACK, LEFT, 60);
        DrawLabel(g, "評価", 147, Y, SC_WINDOW_BLACK, CENTERED, 50);
        DrawLabel(g, "所属", 202, Y, SC_WINDOW_BLACK, CENTERED, 46);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        constexpr int NONE = -1, EDGE = Rgb(0x555453);
        const int before = clerk.career_.lastYearScore;
        // best_ may be null, and then nobody is marked. Otherwise the identifiers are compared,
        // not the objects.
        if (best_ && best_->uid_ == clerk.uid_)
            DrawStringBold_colorAndFontSize(g, "MVP", 3, y + 3, SC_WINDOW_WHITE, EDGE, Jp() ? 8 : 6, LEFT);
        NumberDrawing::Draw_scoreValue(g, 161, y + 4, clerk.workYearScore_, DARK_DIGITS, RIGHT);
        // No arrow for somebody without a score from last year, or with the same one. From 70 to
        // 80 the comparison is false and picks picture 0; from 80 to 70 it picks 1.
        if (before != NONE && before != clerk.workYearScore_)
            WindowDrawing::DrawSeb(g, Jp() ? 163 : 166, y + 4, content::RESCOM_SEB_WINOBJ_TOWN02,
                                   content::RESCOM_IMG_WINOBJ_TOWN02, before > clerk.workYearScore_);
        ClerkColumns::Draw_belongStore(g, Jp() ? 190 : 182, y + 4, UserData::GetInstance().staff.GetBelongId(clerk));
    }
    void PaintBottom(Graphics& g) const override {
        constexpr int FONT = 12, DIGIT = 8;
        const std::string before = LT("ｽﾀｯﾌﾊﾞｯｼﾞ残り"), after = LT("個あります");
        const int width = Get_strLen(g, before, FONT), icon = Jp() ? 22 : 26;
        // Text, icon, number and text are centred as one line. With texts of 80 and 50, one digit
        // and an icon of 22, half is 80, so the line runs from 40 to 200.
        const int half = (width + Get_strLen(g, after, FONT) + DIGIT * NumberDrawing::GetFig(Badges()) + icon) / 2;
        const int x = 120 - half + width + (Jp() ? 0 : 4);
        DrawLabel(g, before, 120 - half, 216, SC_WINDOW_WHITE);
        NumberDrawing::Draw_badgeNum(g, x + 1, 215, 1, LEFT);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, Badges(), x + 18, 217);
        DrawLabel(g, after, 120 + half, 216, SC_WINDOW_WHITE, RIGHT);
    }

    const Ref<GuestData> best_;
};

// Somebody has become so content that his abilities rise. After a great step he also glows for a while.
class RaisedAbilities : public SubForm {
public:
    // before and after are values of contentment; the abilities that follow from them are worked
    // out in SetUp.
    RaisedAbilities(const Ref<GuestData>& clerk, int before, int after, bool isGreat)
        : clerk_(clerk), contentBefore_(before), contentAfter_(after), isGreat_(isGreat) {
        type_ = TYPE_CLERK_SATISFYPARAMUP;
    }

private:
    // Frames of the scene. The gains appear one by one from 10 on, the values count up from 75 to
    // 95, and from 105 the person cheers and the window can be closed.
    enum Marks { RISES = 10, SHOWN = 60, COUNTS = 75, COUNTED = 95, CHEERS = 105 };
    // The rates are in percent of the plain ability, so a rate of 110 is shown as a bonus of 10.
    static constexpr int WHOLE = 100;

    void SetUp() override {
        // Both calls go to the same person. The one with the new contentment has to be the last,
        // so that the abilities worked out last are the ones that now apply.
        before_ = clerk_->Update_param(contentBefore_);
        after_ = clerk_->Update_param(contentAfter_);
    }
    void Step() override {
        // Until the cheer a decision can at most skip ahead to one of these two marks, so the
        // result is seen before the window closes.
        if (frame_ < CHEERS) return SkipTo({SHOWN, CHEERS});
        if (!IsDecided()) return;
        // Set on closing, so the lasting glow begins after the scene, while the effect in Paint
        // belongs to the scene itself.
        if (isGreat_) clerk_->SetAura();
        Close();
    }
    void Paint(Graphics& g) override {
        const bool cheers = frame_ >= CHEERS;
        WindowDrawing::DrawWindow2(g, 238, 197, StaffAbilities::PlaceAndName(*clerk_));
        WindowDrawing::DrawBox3(g, 12, 52, 227, 195);
        StaffAbilities::PaintStreet(g, 56);
        if (isGreat_ && frame_ >= COUNTED)
            WindowDrawing::DrawEffectSeb(g, 80, 92, content::RESEFFECT_SEB_EFF_GLOW, StepOf(frame_, 2, 4));
        DrawPerson(g, 80, 92, clerk_,
                   {cheers ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK, cheers ? StepOf(frame_) : 0, TO_THE_LEFT, frame2_});
        const int width = Get_strLen(g, LT("満足度UP!"), 12) + 19;
        DrawYellowPanel(g, 93, 59, width, 17);
        DrawLabel(g, "満足度UP!", 94 + width / 2, 62, SC_WINDOW_BLACK, CENTERED);
        StaffAbilities::PaintSatisfaction(g, *clerk_, 103, 78, 50, 179, DARK_DIGITS);
        if (cheers) NumberDrawing::Draw_fukidashi(g, LT("がんばります!"), 80, 41);
        DrawBrownPanel(g, 19, 93, 202, 97);
        DrawLabel(g, "能力ﾎﾞｰﾅｽ", 43, 97, SC_WINDOW_WHITE, LEFT, 55);
        StaffAbilities::PaintBonus(g, 119, 98, GuestData::GetSatisfyParamUpRate(contentBefore_) - WHOLE, LIGHT_DIGITS, CENTERED);
        DrawLabel(g, "→", 144, 97, SC_WINDOW_WHITE);
        StaffAbilities::PaintBonus(g, 179, 98, GuestData::GetSatisfyParamUpRate(contentAfter_) - WHOLE, LIGHT_DIGITS, CENTERED);
        for (int param = 0; param < GuestData::CLERKP_MAX; ++param) PaintParam(g, param, 113 + 16 * param);
        if (cheers)
            DrawOkButton(g, 202);
        else
            DrawLabel(g, "満足度上昇で能力がｱｯﾌﾟ!!", 120, 205, SC_WINDOW_WHITE, CENTERED, 224);
        TouchAnywhere();
    }
    void PaintParam(Graphics& g, int param, int y) const {
        constexpr int PAUSE = 10;
        constexpr float HOP = 8;
        const int from = before_.At(param), to = after_.At(param);
        // From 40 to 50 the value reads 40 at frame 75, 45 at frame 85 and 50 at frame 95. Outside
        // these frames it relies on RateConvert to stay at the nearer end.
        const int value = RuleMath::RateConvert(frame_, COUNTS, COUNTED, from, to);
        StaffAbilities::PaintParam(g, param, y, value, value);
        // Each ability starts 10 frames after the one above it: number 2 appears at frame 30, hops
        // up to 8 high, and rests from frame 40.
        const int since = frame_ - RISES - PAUSE * param;
        if (since < 0) return;
        const int lift = since < PAUSE ? ToInt(RuleMath::GetParabolaValue(HOP, PAUSE, since)) : 0;
        StaffAbilities::PaintGain(g, y - lift, to - from);
    }

    const Ref<GuestData> clerk_;
    const int contentBefore_, contentAfter_;
    const bool isGreat_;
    // Filled in SetUp and then only read, so the drawing can count between them without asking the
    // person again.
    Ints<GuestData::ParamIndex, GuestData::CLERKP_MAX> before_, after_;
};

} // namespace

// The item is not copied, so the caller must keep it until the window is closed.
Ref<SubForm> MakeRestResult(const ItemData& refreshment) {
    return New<RestResult>(refreshment);
}
Ref<SubForm> MakeContentStaff(int points) {
    return New<ContentStaff>(points);
}
// Null is allowed for best and means that nobody gets the mark.
Ref<SubForm> MakeYearOfStaff(const Ref<GuestData>& best) {
    return New<YearOfStaff>(best);
}
Ref<SubForm> MakeRaisedAbilities(const Ref<GuestData>& clerk, int before, int after, bool isGreat) {
    return New<RaisedAbilities>(clerk, before, after, isGreat);
}

} // namespace lumistra
