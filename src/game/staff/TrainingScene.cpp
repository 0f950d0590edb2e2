// The training: what it costs, then items give their experience one after the other, and levels rise. After it the player may
// move the points that somebody has won.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/map/GameView.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/TrainingGains.h"
#include "world/person/Human.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <utility>

namespace lumistra {

namespace {

// Carts in a row around the middle, with the items that are still in them.
int CartX(int cart, int carts, int middle) {
    // The row is 17 pixels per cart. Three carts around 128 give a half of 25, so the outer ones
    // stand at 111 and 145 with the second at 128.
    const int half = (17 * carts - 1) / 2;
    // A single cart is placed directly, as converting over the empty range from 0 to 0 would have
    // no meaning.
    return carts == 1 ? middle : RuleMath::RateConvert(cart, 0, carts - 1, middle + 8 - half, middle - 8 + half);
}
void PaintCarts(Graphics& g, const Training& training, std::size_t taken, int middle, int floor) {
    std::array<int, Training::CARTS> heights{};
    for (int cart = 0; cart <= training.Cart(); ++cart)
        WindowDrawing::DrawComSeb(g, CartX(cart, training.Cart() + 1, middle), floor, content::RESCOM_SEB_HO_CART + cart, 2);
    // Loads before taken have left their carts. heights counts just the remaining ones, so a stack
    // sinks as its items go. The third item left in a cart lies at floor - 27 - 16.
    for (std::size_t i = taken; i < training.Loads().size(); ++i) {
        const Training::Load& load = training.Loads()[i];
        const int height = heights[load.cart]++;
        DrawIconOf(g, CartX(load.cart, training.Cart() + 1, middle) - 8, floor - 27 - 8 * height, *load.item);
    }
}

// Asks whether to pay for the plan. It closes with 1 if the player declines and with 0 once the
// scene has been started, which tells TrainingCarts whether to keep its loads or begin anew.
class TrainingQuestion : public SubForm, public TrainingPlan {
public:
    explicit TrainingQuestion(const TrainingPlan& plan) : TrainingPlan(plan) { type_ = TYPE_CLERK_PUP_EFF_STARTINFO; }

private:
    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        const bool isDecided = IsDecided();
        if (IsBack() || (isDecided && select_ == 1)) return Close(1);
        // Pay is reached only after the player has decided, thanks to the order of the two
        // conditions; the other way round it would be tried in each step. If it fails, the window
        // stays open.
        if (!isDecided || !training_.Pay()) return;
        // The scene takes its own copy of the plan, so it does not depend on this window, which
        // closes right after.
        Push(MakeTrainingScene(*this));
        Close(0);
    }
    void Paint(Graphics& g) override {
        static constexpr const char* WORDS[] = {"がんばる!", "がんばる!", "うれしい", "うれしい", "ﾌｯﾌｯﾌ"};
        WindowDrawing::DrawWindow2_dialog(g, 211, 161, "ﾊﾟﾜｰｱｯﾌﾟ");
        WindowDrawing::DrawBox3(g, 25, 70, 212, 170);
        Draw_event02Back(g, 28, 72, 0, 0, 182, 80);
        g.ClipRect(27, 72, 184, 79);
        PaintCarts(g, training_, 0, 128, 143);
        g.PopClip();
        DrawPerson(g, 73, 148, clerk_, {gear_ ? Human::SEB_H_CHEER : Human::SEB_H_WALK, gear_ ? 1 : 0, TO_THE_RIGHT, frame2_});
        if (gear_) DrawIconOf(g, 66, 112, *gear_);
        // WORDS is indexed by the number of the last cart and has five entries, so that number
        // must not exceed 4. With a thing to wear the words are fixed.
        NumberDrawing::Draw_fukidashi(g, LT(gear_ ? "ﾊﾟﾜｰｱｯﾌﾟ!" : WORDS[training_.Cart()]), 73, gear_ ? 88 : 97);
        constexpr int BESIDE = 18; // the last cart
        // Up to three carts leave the pair at 163. With five, the last cart stands at 162 and
        // pushes them to 180.
        const int x = std::max(163, CartX(training_.Cart(), training_.Cart() + 1, 128) + BESIDE);
        Draw_winChara(g, WINCHARA00_PRESIDENT, x, 148);
        Draw_winChara(g, WINCHARA01_HISHO, x + 22, 148);
        DrawLabel(g, "総EXP:", 38, 155, SC_WINDOW_BLACK, LEFT, 42);
        DrawLabel(g, LT("+<0>", training_.Experience()), 126, 155, SC_WINDOW_BLACK, RIGHT);
        if (training_.Bonus() != Training::NO_BONUS)
            NumberDrawing::Draw_parsent(g, 201, 156, training_.Bonus(), DARK_DIGITS, RIGHT);
        DrawTwoButtons(g, 176, select_, "ﾊﾟﾜｰｱｯﾌﾟ!", "待って!");
    }
};

// Plays a training that is already paid for. Run works through the phases: the loads are turned
// into effects, whose experience gathers in effectSum_, then Rise moves that sum into gains_, and
// Complete applies the gains after the player has confirmed.
class TrainingScene : public SubForm, public TrainingPlan {
public:
    explicit TrainingScene(const TrainingPlan& plan) : TrainingPlan(plan) {
        type_ = gear_ ? TYPE_ITEM_PUP_EFF : TYPE_CLERK_PUP_EFF;
    }

private:
    // The order counts, since Paint shows the banner in all phases from CHEERS on.
    enum Phase { BEGINS, FEEDS, RESTS, RISES, CHEERS, DONE };
    static constexpr int PAUSE = 10, METER_TIME = 50, CHEER_TIME = 15;
    static constexpr int TAKEN = 5, SHOWN = 13; // steps since the clerk has reached for an item
    static constexpr int WHOLE = 100;
    static constexpr int WAITING_X = 151, WAITING_Y = 58; // items that are still to be thrown

    void SetUp() override {
        gains_ = TrainingGains(clerk_, gear_);
        // The clerk starts at the first cart; beside a thing to wear there is no walking, and x_
        // keeps its first value.
        if (!gear_) x_ = PlaceAt(0);
    }

    void Step() override {
        // One step can hold several runs. Whatever is timed by count_ follows this pace, while the
        // banner goes by frame_.
        for (int i = Pace(); i > 0; --i) Run();
        if (phase_ == DONE && IsDecided()) Complete();
    }
    void Enter(Phase phase) {
        phase_ = phase;
        // Run counts up before it looks at the phase, so a new phase is first seen with a count of
        // 1. The fanfare relies on that to sound once.
        count_ = 0;
    }
    void Run() {
        constexpr int FANFARE = GameConstants::RESSOUND_SND_SE_LVUP;
        ++count_;
        if (phase_ == BEGINS && count_ >= PAUSE) return Enter(FEEDS);
        if (phase_ == FEEDS) return Feed();
        if (phase_ == RESTS && count_ >= PAUSE) return Enter(RISES);
        if (phase_ == RISES) return Rise();
        if (phase_ == CHEERS && count_ == 1 && gains_.Levels() > 0) AppData::GetInstance().sound.PlayJingle(FANFARE);
        if (phase_ == CHEERS && count_ >= CHEER_TIME) Enter(DONE);
    }
    void Feed() {
        const bool goesOn = gear_ ? Throw() : Take();
        // Effects under way may still add experience. Going on too early would let Rise finish
        // before the last of it has arrived.
        if (!goesOn && !HasEffects()) Enter(RESTS);
    }
    // Again and again: count_ is 0 while the clerk walks to the next cart, who then reaches for an item until TAKEN, holds it up
    // until SHOWN, and rests a little after the last one of a cart. False: the carts are empty.
    bool Take() {
        // This comes before the check for empty carts so that the last item, too, is held up to
        // the end. Counts 1 to 4 reach, 5 takes the item, and from 6 on Show has control.
        if (count_ > TAKEN) {
            Show();
        } else if (taken_ == training_.Loads().size()) {
            count_ = 0;
            return false;
        } else if (WalkTo(PlaceAt(training_.Loads()[taken_].cart))) {
            // Holding the count at 0 makes the reaching begin at 1 once the clerk has arrived.
            count_ = 0;
        } else {
            Pose(count_ < TAKEN ? Human::SEB_H_GET : Human::SEB_H_CHEER, 1);
            // taken_ grows at the very moment the item is held up, so PaintCarts stops drawing it
            // in the cart.
            if (count_ == TAKEN) HoldUp(training_.Loads()[taken_++]);
        }
        return true;
    }
    void Show() {
        if (count_ >= SHOWN) Pose(Human::SEB_H_WALK, 0);
        // The next item begins after 13 counts, but after the last one of a cart it takes 23.
        if (count_ >= (IsCartTaken() ? SHOWN + PAUSE : SHOWN)) count_ = 0;
    }
    bool WalkTo(int place) { // false: the clerk is there
        constexpr int SPEED = 2, STEP = 8;
        // The clerk goes only to the right, which suits loads that are in the order of their
        // carts. Over a distance of 17 he takes eight steps of 2 and, through the min, a last one
        // of 1.
        if (x_ >= place) return false;
        x_ = std::min(x_ + SPEED, place);
        Pose(Human::SEB_H_WALK, x_ < place ? StepOf(x_, 4, STEP) : 0);
        return true;
    }
    void HoldUp(const Training::Load& load) {
        constexpr int ARRIVES = 14;
        AddEffectIconMoveV0(x_ - 8, 72, x_ - 8, 48, 12, 22, Icons::ICON_ITEM02, load.item->icon_, 0);
        Teach(load, x_ - 1, 62, ARRIVES);
    }
    bool IsCartTaken() const {
        const auto& loads = training_.Loads();
        // Valid only after an item has been taken, since it looks at taken_ - 1. The size is
        // checked first because no load follows the last one.
        return taken_ == loads.size() || loads[taken_].cart != loads[taken_ - 1].cart;
    }
    // A thing to wear gets the items thrown.
    bool Throw() {
        constexpr int INTERVAL = 6, FLIES = 8, ARRIVES = 10;
        if (taken_ == training_.Loads().size()) return false;
        // Three items leave at counts 6, 12 and 18. With a flight of 8 the next one starts before
        // the last has landed.
        if (count_ % INTERVAL != 0) return true;
        const Training::Load& load = training_.Loads()[taken_++];
        AddEffectIconMove(WAITING_X, WAITING_Y, 112, 80, FLIES, Icons::ICON_ITEM02, load.item->icon_, 0);
        Teach(load, 120, 88, ARRIVES);
        return true;
    }
    void Teach(const Training::Load& load, int x, int y, int wait) {
        AddEffectAnime(MapEffects::EFID_SUB_TRESURE_KIRAKIRA_, x, y, wait, 4);
        // The experience travels with the effect and counts after the wait. The bonus of the whole
        // plan applies to each load alike, wherever it lies: 30 at a bonus of 150 gives 45.
        AddEffectAnime(MapEffects::EFID_SUB_PUPEFF_SUMEXP, 0, 0, wait, Training::Experience(load) * training_.Bonus() / WHOLE);
    }
    void Pose(int pose, int step) {
        pose_ = pose;
        poseStep_ = step;
    }
    int PlaceAt(int cart) const { return CartX(cart, training_.Cart() + 1, 120) - 8; }

    // What the effects have added up flows into the meter, evenly over its time.
    void Rise() {
        std::int64_t part = effectSum_;
        // A sum of 1000 starts with 1000 / 49 = 20 per count, and at count 49 the divisor is 1 and
        // takes all that is left. A sum of 30 goes by 1 and is done sooner. A sum of 0 passes
        // straight to the cheers.
        if (const int rest = METER_TIME - count_; rest > 0)
            part = std::min(effectSum_, std::max<std::int64_t>(effectSum_ / rest, 1));
        effectSum_ -= part;
        gains_.Add(part);
        if (effectSum_ > 0) return;
        Enter(CHEERS);
        cheersFrom_ = frame_;
    }
    void Complete() {
        // The gains are applied before the event and the points window, which deal with the clerk
        // afterwards. Levels of a thing to wear bring no points to spread.
        gains_.Apply();
        if (!gear_ && gains_.Levels() > 0) {
            AppData::GetInstance().events.ExecEvent(EventIds::EVENT_PUP_BONUS);
            Push(MakeTrainingPoints(clerk_, gains_.Levels()));
            TrophyData::ReportStaff();
        }
        Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, gear_ ? LT(gear_->name_) : StaffAbilities::PlaceAndName(*clerk_));
        WindowDrawing::DrawBox3(g, 12, 52, 227, 195);
        PaintStage(g);
        DrawBrownPanel(g, 19, 93, 202, 97);
        Draw_clerkLv(g, 80, 96, gains_.Level());
        Draw_clerkExpMeter(g, 84, 98, RuleMath::RateConvert(gains_.Exp(), 0, gains_.Needed(), 0, 55), 57);
        if (gains_.Levels() > 0) NumberDrawing::Draw_plusValue(g, 80, 84, gains_.Levels(), LIGHT_DIGITS, RIGHT);
        if (effectSum_ > 0) NumberDrawing::Draw_plusValue(g, 198, 83, effectSum_, LIGHT_DIGITS, RIGHT);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, gains_.Total(), 198, 98, 0, RIGHT);
        PaintParams(g);
        if (phase_ >= CHEERS && gains_.Levels() > 0) PaintBanner(g);
        // There is no button before DONE, as Step heeds a decision only in that phase.
        if (phase_ != DONE) return HoldAnywhere();
        DrawOkButton(g, 202);
        TouchAnywhere();
    }
    void PaintStage(Graphics& g) const {
        constexpr int FLOOR = 87;
        StaffAbilities::PaintStreet(g, 56);
        g.ClipRect(20, 57, 201, 34);
        if (!gear_) {
            PaintCarts(g, training_, taken_, 120, FLOOR);
        } else {
            DrawIconOf(g, 112, 74, *gear_);
            // The next item to be thrown is drawn at WAITING_X, where its flight begins, and the
            // rest follow 4 pixels apart. The row moves up with each throw.
            for (std::size_t i = taken_; i < training_.Loads().size(); ++i)
                DrawIconOf(g, WAITING_X + 4 * static_cast<int>(i - taken_), WAITING_Y, *training_.Loads()[i].item);
        }
        // count_ goes on running in DONE and keeps the cheering figure in motion, instead of the
        // pose left by the last phase.
        const bool cheers = phase_ == DONE;
        DrawPerson(g, x_, FLOOR + 5, clerk_,
                   {cheers ? Human::SEB_H_CHEER_GLAD : pose_, cheers ? StepOf(count_) : poseStep_, TO_THE_RIGHT, frame2_});
        g.PopClip();
    }
    void PaintParams(Graphics& g) const {
        for (int param = 0, y = 113; param < GuestData::CLERKP_MAX; ++param, y += 16) {
            const auto i = static_cast<std::size_t>(param);
            const int before = gains_.Before()[i], gained = gains_.Gained()[i];
            StaffAbilities::PaintParam(g, param, y, before, before + gained);
            StaffAbilities::PaintGain(g, y, gained);
        }
    }
    void PaintBanner(Graphics& g) const {
        constexpr int GROWS = 9, FULL = 100, COMES_UP = 6, HOPS = 10;
        constexpr float HOP = 10;
        // The banner grows from 20 to 100 percent within 9 frames and rises from 75 to 67 within
        // 6. The hop fills frames 7 to 15 after the first cheer.
        const int since = frame_ - cheersFrom_, scale = RuleMath::RateConvert(since, 0, GROWS, 20, FULL);
        const int hop =
            since > COMES_UP && since < COMES_UP + HOPS ? ToInt(RuleMath::GetParabolaValue(HOP, HOPS, since - COMES_UP)) : 0;
        WindowDrawing::DrawSeb(g, 122, RuleMath::RateConvert(since, 0, COMES_UP, 75, 67) - hop, scale,
                               WindowDrawing::GetComSeb(content::RESCOM_SEB_WINOBJ_CLERK07),
                               WindowDrawing::GetComImage(content::RESCOM_IMG_WINOBJ_CLERK07), 0, 0);
    }

    Phase phase_ = BEGINS;
    int count_ = 0, cheersFrom_ = 0;                        // steps in the phase; the frame of the first cheer
    std::size_t taken_ = 0;                                 // items
    int x_ = 108, pose_ = Human::SEB_H_WALK, poseStep_ = 0; // of the clerk
    TrainingGains gains_;
};

// New levels have brought points, which are spread as it suits the growth type.
class TrainingPoints : public SubForm {
public:
    TrainingPoints(const Ref<GuestData>& clerk, int levels) : clerk_(clerk), levels_(levels) { type_ = TYPE_CLERK_PUP_EFF2; }

private:
    // One of the parameters has no row here. OK is the index just after the last row, so one
    // cursor runs through the rows and the button.
    static constexpr int PARAMS = GuestData::CLERKP_MAX - 1, OK = PARAMS;

    void SetUp() override {
        points_ = TrainingGains::DrawPoints(*clerk_, levels_);
        all_ = std::accumulate(points_.begin(), points_.end(), 0);
        // Starting on the button lets the player accept the proposed spread at once.
        select_ = OK;
    }
    void Step() override {
        MoveCursor(select_, PARAMS + 1, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (select_ < OK) MovePoint(Pressed(Canvas::KEY_LEFT, Canvas::KEY_RIGHT));
        if (!IsDecided()) return;
        // The exchange moves the cursor to the button in any case and returns where it was before.
        if (std::exchange(select_, OK) != OK) return; // from a row, deciding only leads to the button
        // Points that are still free are handed over as well, since the window may be closed
        // before all are placed.
        TrainingGains::GivePoints(*clerk_, points_, free_, levels_);
        Close();
    }
    void MovePoint(int change) {
        // points_ is indexed by parameter and not by row, so the row goes through AbilityIn first.
        int& given = points_[StaffAbilities::AbilityIn(select_)];
        // Giving needs a free point and taking needs a given one, so neither falls below 0 as long
        // as change is at most one point. With none free and 3 in a row, left gives 2 and 1 free,
        // which another row can then take.
        if ((change > 0 ? free_ : given) <= 0) return;
        given += change;
        free_ -= change;
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 209, StaffAbilities::PlaceAndName(*clerk_));
        WindowDrawing::DrawBox3(g, 12, 46, 227, 201);
        StaffAbilities::PaintStreet(g, 50);
        DrawPerson(g, 120, 86, clerk_, {.count = frame2_});
        DrawBrownPanel(g, 19, 87, 202, 109);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_GET, 47, 97);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK01, 78, 93);
        DrawLabel(g, "pt", 93, 96, SC_WINDOW_BLACK, CENTERED);
        NumberDrawing::Draw_div(g, 167, 100, free_, all_, LIGHT_DIGITS);
        for (int row = 0, y = 119; row < PARAMS; ++row, y += 19) PaintRow(g, row, y);
        DrawOkButton(g, 208, select_ == OK);
        GameView::AddTouch(g, GameView::ID_RECT, 95, 208, 50, 17, GameView::VALUE_SELECT | OK,
                           TouchOption::Create()->Margin(40, 40, 12, 20));
    }
    void PaintRow(Graphics& g, int row, int y) const {
        // The value is the clerk's present one. The points stand beside it as a plus and reach the
        // clerk only through GivePoints.
        const int param = StaffAbilities::AbilityIn(row), value = clerk_->GetParam(param);
        if (row == select_) FillBox(g, 153, y, 50, 18, SC_WINDOW_SELECT);
        GameView::AddTouch(g, GameView::ID_RECT_NOTSELECT, 153, y, 50, 18, GameView::VALUE_SELECT | row,
                           TouchOption::Create()->Margin(30, 30, 5, 5));
        DrawLabel(g, GuestData::PARAM_NAME[param], 33, y + 4, SC_WINDOW_WHITE, LEFT, 42);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, 109, y + 5, 0, RIGHT);
        Icons::Draw_icon(g, 114, y + 4, Icons::ICON_RANK, Mayor::GetRankIndex(clerk_->GetParamEva(param)));
        NumberDrawing::Draw_plusValue(g, 194, y + 5, points_[param], LIGHT_DIGITS, RIGHT);
        if (row == select_) return DrawSideArrows(g, 141, 210, y + 9, 20, 5, 5, 5);
        WindowDrawing::DrawComSeb(g, 143, y + 9, content::RESCOM_SEB_ARROW00, 0);
        WindowDrawing::DrawComSeb(g, 212, y + 9, content::RESCOM_SEB_ARROW00, 1);
    }

    const Ref<GuestData> clerk_;
    const int levels_;
    // free_ and the sum of points_ together make up all_, as MovePoint takes from one what it adds
    // to the other.
    int free_ = 0, all_ = 0; // points that are not placed yet, of so many
    TrainingGains::Params points_{};
};

} // namespace

Ref<SubForm> MakeTrainingQuestion(const TrainingPlan& plan) {
    return New<TrainingQuestion>(plan);
}
Ref<SubForm> MakeTrainingScene(const TrainingPlan& plan) {
    return New<TrainingScene>(plan);
}
Ref<SubForm> MakeTrainingPoints(const Ref<GuestData>& clerk, int levels) {
    return New<TrainingPoints>(clerk, levels);
}

} // namespace lumistra
