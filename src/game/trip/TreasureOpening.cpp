// The party is home with its boxes: the leader opens those that the player chooses, as long as the strength lasts.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/items/ItemWindows.h"
#include "game/map/GameView.h"
#include "game/trip/TripScene.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/MapEffects.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/TripVolunteers.h"
#include "world/person/Human.h"
#include "world/tables/ItemData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Lets the player pick boxes and sends the leader to open them one after another, until the stage
// is cleared. In each frame Step takes the answers of other windows first, then moves the shown
// strength and the leader, and last reads the choice or runs the closing scene. Open pays for a
// box and starts the leader; his steps then follow by their own frame counts, and ShowContents
// adds the contents to found_. ClearStage turns to the last page, from which found_ goes to the
// treasure list. Painting reads the same fields and changes none of them.
class TreasureOpening : public TripScene {
public:
    explicit TreasureOpening(const Ref<Store>& park) : TripScene(TYPE_COMPANYTRIP_NEW_GETTRESURE, park) {}

private:
    enum Page { CHOICE, CLEARED };
    // Frames since ClearStage set frame_ to 0, in rising order. The star jumps from 10 to 18,
    // sparkles until 27, and from 37 on the party cheers and the decision key counts.
    enum ClearMarks { STAR_RISES = 10, STAR_SHINES = 18, SHINES_UNTIL = 27, CHEERS = 37 };
    enum LeaderStep { RESTS, GOES, STANDS, OPENS, SHOWS, RETURNS }; // in this order for each box, then he rests again
    static constexpr int HOME = 37, SPEED = 6, REACH = 12;          // where he rests; a frame; beside a box
    static constexpr int SHOWS_FOR = 21, SHOW_EACH = 8;             // frames: one treasure, and each further one

    struct Leader {
        int x = HOME, goal = HOME, facing = TO_THE_RIGHT;
        int box = 0, blows = 0;      // to which he goes, and how often he strikes it
        int step = RESTS, count = 0; // frames in this step
        // Each change of step has to go through here: pauses, blows and the show are all timed by
        // the count since the step began.
        void Enter(int next) { step = next, count = 0; }
    };
    // left is what the party really has, now is what the window shows on the way there. Rules must
    // ask left.
    struct ShownStamina { // slides to its new value
        int from = 0, now = 0, left = 0;
        int count = 0; // frames on the way
    };

    Party party_;
    std::vector<TreasureBox> boxes_;
    std::vector<Treasure> found_;
    Leader leader_;
    ShownStamina stamina_;
    int lastBox_ = 0; // selected before the button below was

    int Count() const { return static_cast<int>(boxes_.size()); }
    // Sets the boxes evenly around the middle at 120, wider apart the more there are: six get a
    // spread of 125 and run from 58 to 182. One box alone needs its own case, because the range
    // from 0 to Count() - 1 would have no width.
    int Place(int box) const { // its x
        const int spread = RuleMath::RateConvert(Count(), 1, 6, 33, 125);
        return Count() == 1 ? 120 : RuleMath::RateConvert(box, 0, Count() - 1, 120 - spread / 2, 120 + spread / 2);
    }

    void SetUp() override {
        constexpr int TENTHS = 10;
        Load_resComBuild();
        party_ = TheParty();
        boxes_ = FillTreasureBoxes(*park_);
        // The trip stores the strength in tenths and the boxes count in whole points: 437 becomes
        // 43. All three start equal, so nothing slides at first.
        stamina_.from = stamina_.now = stamina_.left = UserData::GetInstance().exploration.trip_.stamina / TENTHS;
    }

    void Step() override {
        // Answer 0 means yes, here to leaving the remaining boxes behind.
        if (Answer(dialog_) == 0) ClearStage();
        // With a strength of 0 the box passes CanOpen and costs nothing in Open. The test on
        // select_ keeps the button, whose number lies behind the last box, from being used as an
        // index.
        if (Answer(subForm_) == 0 && select_ < Count())
            boxes_[select_].strength = 0; // paid with coins, but still to be chosen again
        StepStamina();
        StepLeader();
        // Comes after the leader and the strength have moved, so a leader who is still on his way
        // home gets there during the closing scene.
        if (page_ == CLEARED) return StepCleared();
        // The next box may be chosen while he walks back; he then turns round where he is. During
        // the other steps no key is read, so the stage cannot be ended before an opened box is in
        // found_.
        if (leader_.step == RESTS || leader_.step == RETURNS) Choose();
    }

    // --- The leader
    void StepStamina() {
        constexpr int TIME = 20;
        if (stamina_.now == stamina_.left) return;
        ++stamina_.count;
        // Slides in 20 frames: from 43 to 33 it shows 38 after 10 of them. Once the end is
        // reached, the test above stops the count.
        stamina_.now = RuleMath::RateConvert(stamina_.count, 0, TIME, stamina_.from, stamina_.left);
    }
    void StepLeader() {
        constexpr int PAUSE = 5, AFTER_BLOWS = 12;
        // Counts before the step is handled, so a step that has just been entered sees 1 in its
        // first pass, not 0.
        ++leader_.count;
        switch (leader_.step) {
        case GOES:
            if (!Walk()) return;
            // He stands 12 beside the box: if his goal lies to the right of it, he has to look
            // left.
            leader_.facing = leader_.goal > Place(leader_.box) ? TO_THE_LEFT : TO_THE_RIGHT;
            return leader_.Enter(STANDS);
        case RETURNS:
            if (!Walk()) return;
            leader_.facing = TO_THE_RIGHT;
            return leader_.Enter(RESTS);
        case STANDS:
            if (leader_.count < PAUSE) return;
            // Drawn once and kept, since the length of the next step and the leader's pose both
            // depend on it.
            leader_.blows = DrawBlows();
            return leader_.Enter(OPENS);
        case OPENS:
            // Waits for all blows and 12 frames more. Until then the box is painted closed.
            if (leader_.count < Human::GET_LENGTH * leader_.blows + AFTER_BLOWS) return;
            boxes_[leader_.box].isOpen = true;
            return leader_.Enter(SHOWS);
        case SHOWS: return ShowContents();
        default: return;
        }
    }
    bool Walk() { // true: arrived
        const int way = leader_.goal - leader_.x;
        // The last stride is cut short to land on the goal exactly, or the comparison below could
        // miss it: a way of 16 takes strides of 6, 6 and 4.
        leader_.x += std::clamp(way, -SPEED, SPEED);
        return leader_.x == leader_.goal;
    }
    int DrawBlows() const { // the more there is inside, the more of them
        const int count = static_cast<int>(boxes_[leader_.box].contents.size());
        // Slides a weight between a box with one treasure and a box with five. The weights for
        // one, two and three blows are 70, 30, 0 with one treasure, 35, 35, 30 with three and 0,
        // 40, 60 with five.
        const auto weight = [count](int few, int many) { return RuleMath::RateConvert(count, 1, 5, few, many); };
        return 1 + RuleMath::GetAryRateIndex2(std::array{weight(70, 0), weight(30, 40), weight(0, 60)});
    }
    void ShowContents() {
        constexpr int RISE = 12, REST = 20, FROM = 124, TO = 94, HALF_ICON = 7, SPARKLE = 101;
        const std::vector<Treasure>& contents = boxes_[leader_.box].contents;
        const int count = static_cast<int>(contents.size()), x = Place(leader_.box), since = leader_.count - 1;
        // One icon rises every 8 frames, the first at once: three treasures start at 0, 8 and 16.
        if (since % SHOW_EACH == 0 && since / SHOW_EACH < count) {
            const Treasure& treasure = contents[since / SHOW_EACH];
            const auto [family, icon] = IconOf(treasure);
            AddEffectIconMoveV0(x - HALF_ICON, FROM, x - HALF_ICON, TO, RISE, REST, family, icon, 0);
            AddEffectAnime(MapEffects::EFID_SUB_DROPITEM, x, SPARKLE, RISE, 0);
        }
        const int heard = since - RISE;
        // The sound follows each icon after its rise of 12 frames. The test for 0 is needed
        // because -8 % 8 is 0 as well: without it a sound would come at frame 4.
        if (heard >= 0 && heard % SHOW_EACH == 0 && heard / SHOW_EACH < count)
            AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        // The step grows with the contents: one treasure takes 21 frames, three take 21 + 16 = 37.
        if (leader_.count < SHOWS_FOR + SHOW_EACH * (count - 1)) return;
        found_.insert(found_.end(), contents.begin(), contents.end());
        leader_.Enter(RETURNS);
        // Enter changes the step and its count but not the goal, which is still the box.
        leader_.goal = HOME;
        leader_.facing = TO_THE_LEFT;
    }
    struct Icon {
        int family, number;
    };
    // Gives the family and the number of the icon that rises from the box. Experience has no icon
    // number: its family is -1 and the amount takes the place of the number.
    static Icon IconOf(const Treasure& treasure) {
        constexpr int AS_EXPERIENCE = -1;
        switch (treasure.kind) {
        case Treasure::SHELF: return {Icons::ICON_BUILD_TAB, 0};
        case Treasure::ITEM: {
            const ItemData& item = AppData::GetInstance().tables.itemData_[treasure.value];
            return {ItemData::ICON_TYPE[item.type_], item.icon_};
        }
        case Treasure::MONEY: return {Icons::ICON_MONEYBILL, 0};
        default: return {AS_EXPERIENCE, treasure.value};
        }
    }

    // --- The choice: of a box, or of the button below them, whose number is Count()
    bool CanOpen(const TreasureBox& box) const { return !box.isOpen && box.strength <= stamina_.left; }

    void Choose() {
        // Keys move the selection before the decision is read, so both in one frame act on the new
        // selection.
        ReadKeys();
        if (!IsDecided()) return;
        if (select_ >= Count())
            GoHome();
        else
            Open(select_);
    }
    // Left and right lead around the boxes that are closed, up and down to the button below them and back.
    void ReadKeys() {
        const int button = Count();
        const bool left = canvas_->CheckKeyRepeat(Canvas::KEY_LEFT), right = canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT);
        const bool vertical = canvas_->CheckKeyRepeat(Canvas::KEY_UP) || canvas_->CheckKeyRepeat(Canvas::KEY_DOWN);
        if (select_ >= button) {
            select_ = button;
            if (left)
                select_ = 0;
            else if (right)
                select_ = std::max(button - 1, 0);
            else if (vertical)
                select_ = lastBox_;
        } else if (left || right) {
            // Adding the number of boxes keeps the sum from going below 0: of five boxes, left
            // from 0 gives (0 + 5 - 1) % 5 = 4. There is at least one box here, since select_ is
            // less than their number.
            select_ = (select_ + button + (left ? -1 : 1)) % button;
        } else if (vertical) {
            lastBox_ = select_;
            select_ = button;
        }
        // Runs without a key too, so the selection moves on by itself once the selected box has
        // been opened.
        SkipOpenBoxes(left ? -1 : 1);
    }
    void SkipOpenBoxes(int way) { // to the button once all are open
        const int button = Count();
        // Gives up after one full round: with three open boxes and 1 selected it passes 2, 0 and
        // 1, and the fourth try sets the button. With no boxes the loop does not start.
        for (int tries = 0; select_ < button && boxes_[select_].isOpen; ++tries)
            select_ = tries == button ? button : (select_ + button + way) % button;
    }
    void GoHome() {
        const auto canOpen = [this](const TreasureBox& box) { return CanOpen(box); };
        // Asks nothing if no closed box is within the remaining strength, even if closed ones are
        // left. Without boxes this holds too.
        if (std::ranges::none_of(boxes_, canOpen)) return ClearStage();
        Push(dialog_ = MakeQuestion("獲り残しのお宝を<br>あきらめますか"));
    }
    void Open(int number) {
        const TreasureBox& box = boxes_[number];
        if (!CanOpen(box)) {
            // The box stays closed and the leader does not move. Step reads the answer to the
            // question and lowers the strength of the box on a yes.
            Refuse(EventIds::EVENT_GETCHANCE_NOT_PHYSICAL);
            Push(subForm_ = MakeTreasureQuestion(box));
            return;
        }
        const int place = Place(number);
        leader_.Enter(GOES);
        leader_.box = number;
        // He stops on the side from which he comes, so he need not walk past the box: from 37 to a
        // box at 58 his goal is 46, from the right it is 70.
        leader_.goal = place + (leader_.x <= place ? -REACH : REACH);
        leader_.facing = leader_.x > leader_.goal ? TO_THE_LEFT : TO_THE_RIGHT;
        // The cost comes off left at once, before the box is open. The slide starts from the
        // number now shown, so it does not jump if an earlier slide is still running.
        stamina_ = {stamina_.now, stamina_.now, stamina_.left - box.strength, 0};
    }

    // --- The end
    void ClearStage() {
        page_ = CLEARED;
        // The marks of the closing scene count from here.
        frame_ = 0;
    }
    void StepCleared() {
        // Whoever skips to STAR_SHINES comes in one frame later.
        if (frame_ == STAR_SHINES + 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        // Before the cheering a key can only skip ahead, not close the window.
        if (frame_ < CHEERS) return SkipTo({STAR_SHINES, CHEERS});
        if (!IsDecided()) return;
        // With nothing found no list follows, and it is the list that otherwise dissolves the
        // party, so it has to be done here.
        if (found_.empty())
            TripVolunteers::Dismiss();
        else
            Push(MakeTreasureList(*park_, found_)); // whose title still names this stage
        FinishStage(*park_);
        Close();
    }

    // --- Picture
    bool IsIdle() const { return leader_.step == RESTS || (leader_.step == RETURNS && leader_.count > 1); }

    void Paint(Graphics& g) override {
        PaintPark(g, "お宝選択");
        for (int box = 0; box < Count(); ++box) PaintBox(g, box);
        g.ClipRect(1, 78, 238, 80);
        PaintParty(g);
        g.PopClip();
        // Painted after the party, so that no figure covers the numbers.
        for (int box = 0; box < Count(); ++box) PaintStrength(g, box);
        Draw_baseWinBtmBox(g);
        if (page_ == CLEARED) return PaintCleared(g);
        PaintStamina(g, 172, stamina_.now, SC_WINDOW_WHITE);
        PaintButton(g, 80, 193, 80, Count(), select_, "帰宅する");
    }
    void PaintBox(Graphics& g, int number) const {
        constexpr int FLOOR = 153, WIDEST = 36, GREEN = 0x28D600, LIGHT = 0xA3FF8D, TOUCH_TOP = 35, TOUCH_BOTTOM = 20;
        const TreasureBox& box = boxes_[number];
        // Neighbours must not overlap: the width is the distance between two boxes less one, but
        // at most 36. Two boxes stand 50 apart and get 36. A single box has no neighbour to
        // measure from.
        const int x = Place(number), width = Count() == 1 ? WIDEST : std::min(Place(1) - Place(0) - 1, WIDEST);
        if (IsIdle() && !box.isOpen && page_ == CHOICE) {
            OutlineBox(g, x - width / 2, 112, width - 1, 44, GREEN);
            OutlineBox(g, x - width / 2 + 1, 113, width - 3, 42, LIGHT);
            GameView::AddTouch(g, GameView::ID_RECT, x - (width - 1) / 2, 133, width - 1, 20, GameView::VALUE_SELECT | number,
                               TouchOption::Create()->Margin(0, 0, TOUCH_TOP, TOUCH_BOTTOM));
        }
        // Four pictures: a green box is 0 closed and 1 open, another one 2 closed and 3 open.
        WindowDrawing::DrawSeb(g, x, FLOOR, content::RESCOM_SEB_GAME_TRESURE, content::RESCOM_IMG_GAME_TRESURE,
                               int{box.isOpen} + (box.isGreen ? 0 : 2));
        if (IsIdle() && number == select_ && page_ == CHOICE) PaintFinger(g, content::RESCOM_SEB_FINGER_D, x, 103, true);
    }
    // What a box costs. Where they stand close together, every second number is a line lower.
    void PaintStrength(Graphics& g, int number) const {
        constexpr int TOP = 115, LINE = 8, ROOMY = 6;
        const TreasureBox& box = boxes_[number];
        // The number disappears as soon as he sets out for the box, as its cost is already paid.
        if (box.isOpen || (leader_.step != RESTS && leader_.box == number)) return;
        // A box beyond the remaining strength gets other digits, by the same comparison that
        // CanOpen makes.
        const int digits = box.strength > stamina_.left ? content::RESCOM_SEB_NUMBER21 : content::RESCOM_SEB_NUMBER20;
        const int y = Count() > ROOMY && number % 2 == 1 ? TOP + LINE : TOP;
        NumberDrawing::DrawNumImage(g, digits, box.strength, Place(number), y, 0, CENTERED);
    }
    PersonPose LeaderPose() const {
        constexpr int STRIKES = 7;
        const int facing = leader_.facing;
        switch (leader_.step) {
        case GOES:
        case RETURNS: return {.step = WalkStep(frame_), .facing = facing};
        case OPENS: {
            const int blow = leader_.count % Human::GET_LENGTH;
            const bool isDone = leader_.count >= Human::GET_LENGTH * leader_.blows;
            // Each blow lasts GET_LENGTH frames, the first 7 in one pose and the rest in the next.
            // After the last blow he holds pose 0 until the box opens.
            const int step = blow < STRIKES ? 1 : 2;
            return {Human::SEB_H_GET, isDone ? 0 : step, facing};
        }
        case SHOWS: return {Human::SEB_H_CHEER_GLAD, StepOf(leader_.count), facing};
        default: return {.facing = facing};
        }
    }
    // The leader walks in front; the others stand at both edges, the first of them farthest in.
    void PaintParty(Graphics& g) const {
        constexpr int SHOWN = 7, LEFTMOST = 13, RIGHTMOST = 227, BACK_ROW = 149, FRONT = 155;
        const int count = static_cast<int>(party_.size()), step = RuleMath::RateConvert(count - 1, 4, 6, 18, 15);
        const bool cheer = page_ == CLEARED && frame_ >= CHEERS;
        const int hop = cheer ? StepOf(frame_ - CHEERS) : 0, pose = cheer ? Human::SEB_H_CHEER_GLAD : Human::SEB_H_WALK;
        // Goes from the highest number down, so those with lower numbers are painted over the
        // others. Odd ones stand right and even ones left; a full seven with a step of 15 puts
        // number 1 at 227 - 30 = 197, number 2 at 43 and numbers 5 and 6 at the edges. Members
        // past the seventh are not shown.
        for (int i = std::min(count, SHOWN) - 1; i > 0; --i) {
            const bool isRight = i % 2 == 1;
            const int inward = step * ((SHOWN - 1 - i) / 2);
            PaintFigure(g, party_[i], isRight ? RIGHTMOST - inward : LEFTMOST + inward, BACK_ROW,
                        {pose, hop, isRight ? TO_THE_LEFT : TO_THE_RIGHT});
        }
        // An empty party has no front to ask for.
        if (party_.empty()) return;
        PaintFigure(g, party_.front(), leader_.x, FRONT, cheer ? PersonPose{pose, hop, leader_.facing} : LeaderPose());
        if (cheer) NumberDrawing::Draw_fukidashi(g, LT("ｸﾘｱｰ!"), leader_.x, 104);
    }
    void PaintCleared(Graphics& g) const {
        constexpr int STARS = 5, FIRST = 83, GAP = 16, Y = 196, HOP = 8;
        const int stage = park_->park_.stage;
        DrawLabel(g, "ｽﾃｰｼﾞｸﾘｱ!", 120, 174, SC_WINDOW_WHITE, CENTERED, 200);
        for (int i = 0; i < STARS; ++i) {
            // Stars before this stage are lit from the start, its own from frame 18 on: at stage 3
            // stars 0 and 1 shine at once and star 2 follows after its jump.
            const bool isThis = i == stage - 1, isLit = i < stage - 1 || (isThis && frame_ >= STAR_SHINES);
            const bool jumps = isThis && frame_ >= STAR_RISES && frame_ < STAR_SHINES;
            const int rise = jumps ? ToInt(RuleMath::GetParabolaValue(HOP, STAR_SHINES - STAR_RISES, frame_ - STAR_RISES)) : 0;
            NumberDrawing::Draw_star(g, FIRST + GAP * i, Y - rise, int{isLit}, 1, LEFT);
        }
        // Nine frames, three for each of the pictures 0 to 2.
        if (frame_ >= STAR_SHINES && frame_ < SHINES_UNTIL)
            WindowDrawing::DrawEffectSeb(g, FIRST + 5 + GAP * (stage - 1), Y + 6, content::RESEFFECT_SEB_DROPITEM,
                                         (frame_ - STAR_SHINES) / 3);
        if (frame_ >= CHEERS) Draw_btmCursor(g, 229, 219, frame_ - CHEERS);
        TouchAnywhere();
    }
};

} // namespace

Ref<SubForm> MakeTreasureOpening(const Ref<Store>& park) {
    return New<TreasureOpening>(park);
}

} // namespace lumistra
