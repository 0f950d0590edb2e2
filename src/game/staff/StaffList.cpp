// The staff, shop by shop, and those who wait in the break room. Whoever is chosen can be moved to any other place. After a new
// shop has opened, the same window shows who came from the break room to work there.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ChoiceRing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <optional>

namespace lumistra {

namespace {

// Shows the staff as a grid of four by three cells, one page for each shop and a last one for the
// break room. Step brings page and cursor into range, then either runs a move that has begun or
// reads the keys. Deciding opens the menu for the person at the cursor. If that answers 0, the
// place is kept in moved_, and the next decision picks the target. jump_ then counts the frames of
// the leap, at whose end the two places are exchanged. The drawing reads the same moved_ and
// jump_, so both must change together with the places.
class StaffList : public SubForm {
    static constexpr int COLUMNS = 4, ROWS = 3, PLACES = COLUMNS * ROWS;
    static constexpr int CELL_W = 49, CELL_H = 40, LEFT_EDGE = 22, TOP_EDGE = 63;
    static constexpr int FIGURE = 24;                           // in a cell
    // While jump_ is 1 or 2 the person gets ready, from 3 to 14 he is in the air, and from 15 to
    // 20 he stands at the new place. The exchange follows when jump_ would become 21.
    static constexpr int LIFTS = 3, LANDS = 15, JUMP_ENDS = 20; // frames of a move

    bool IsAlwaysDrawn() const override { return type_ == TYPE_CLERK_MANAGE_NEWOPEN; } // also below the talk of Welcome

    void SetUp() override {
        places_ = Workplaces();
        if (type_ != TYPE_CLERK_MANAGE_NEWOPEN) return;
        page_ = UserData::GetInstance().company.figures_.newMapIndex;
        // Shop() depends on page_, so the page has to be set first. Without a shop at that index
        // nobody is moved.
        if (const Ref<Map> map = Shop()) places_.FillFromBreakRoom(map);
    }

    // --- Pages: the shops, then the break room, which has one free place
    static int Pages() { return static_cast<int>(AppData::GetInstance().world.maps_.size()) + 1; }
    // Null stands for the break room. With three shops, pages 0 to 2 give a shop and page 3 gives
    // null.
    Ref<Map> Shop() const {
        const auto& maps = AppData::GetInstance().world.maps_;
        return page_ >= 0 && page_ < Pages() - 1 ? maps[page_] : nullptr;
    }
    // A shop has twelve places, taken or not. The break room has one more than the people in it,
    // so with five people the sixth cell is free to put somebody there.
    int Count() const { return Shop() ? PLACES : static_cast<int>(places_.BreakRoom().size()) + 1; }
    Workplace Here(int index) const { return {Shop(), index}; }
    Workplace Here() const { return Here(select_); }

    // --- Keys
    void Step() override {
        // The page comes first, because Count() depends on it. Both limits follow the current
        // shops and people, so an index kept from before may be too high by now.
        page_ = std::clamp(page_, 0, Pages() - 1);
        select_ = std::clamp(select_, 0, Count() - 1);
        // The menu answers 0 when a move was chosen. The one meant is at the cursor, since
        // OpenMenu made the menu for that place.
        if (Answer(subForm_) == 0) moved_ = Here();
        if (type_ == TYPE_CLERK_MANAGE_NEWOPEN && frame_ > 1) Welcome();
        // The keys must not reach the cursor during the leap, since Jump reads the target from it
        // at the end.
        if (jump_ > 0) return Jump();
        MoveCursors();
        if (IsDecided()) {
            if (moved_)
                StartJump();
            else
                OpenMenu();
        } else if (IsBack()) {
            // With somebody chosen, the first step back just lets go of him; the window is left by
            // the next one.
            if (moved_)
                moved_.reset();
            else
                Leave();
        } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE)) {
            showsPay_ = !showsPay_;
        }
    }
    // Step comes here in each frame after opening a shop, so the check for an event that has
    // already run keeps the talk from starting again.
    void Welcome() const {
        AppData& game = AppData::GetInstance();
        const Ref<Map> map = Shop();
        if (!map || game.events.CheckAlreadyEvent(EventIds::EVENT_NEWOPEN_CLERKMANAGER_ADD)) return;
        // The shop holds weak references, and an empty one counts as nobody. If no one came from
        // the break room, there is no talk.
        if (std::ranges::any_of(map->clerkDatas_, [](const Weak<GuestData>& clerk) { return static_cast<bool>(clerk); }))
            game.events.ExecEvent(EventIds::EVENT_NEWOPEN_CLERKMANAGER_ADD);
    }

    void MoveCursors() {
        if (const int step = Pressed(Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) MoveSideways(step);
        if (const int step = Pressed(Canvas::KEY_UP, Canvas::KEY_DOWN)) MoveUpAndDown(step);
        const int row = select_ / COLUMNS;
        // Keeps the cursor's row among the three that are visible. In the break room, place 17 is
        // in row 4, so the scroll value is kept from 2 to 4. A shop fits on one page and stays at
        // 0.
        scrollValue_ = Shop() ? 0 : std::clamp(scrollValue_, std::max(row - ROWS + 1, 0), row);
    }
    // From the edge to the next page, in the same line. At the end of a short line below others the cursor stays.
    void MoveSideways(int step) {
        // The last column is that of the first line, which may be short. With two people in the
        // break room Count() is 3, and the page turns from column 2.
        const int column = select_ % COLUMNS, last = std::min(Count(), COLUMNS) - 1;
        const bool staysOnPage = step < 0 ? column > 0 : column < last;
        if (staysOnPage) {
            // With six places, a step to the right from place 5 would give 6, and the limit holds
            // it at 5.
            select_ = std::min(select_ + step, Count() - 1);
            return;
        }
        // Adding Pages() before the remainder keeps the value from being negative, so left of page
        // 0 comes the break room.
        page_ = (page_ + step + Pages()) % Pages();
        scrollValue_ = 0;
        const int edge = step < 0 ? COLUMNS - 1 : 0; // where the cursor comes in; from far down, at the last place
        // Count() already belongs to the new page here. Going right from place 7 gives 7 - 3 + 0 =
        // 4, the start of the same line; going left from 4 gives 7. From place 23 of the break
        // room, going right would give 20, which becomes 11.
        select_ = std::min({select_ - column + edge, PLACES - 1, Count() - 1});
    }
    void MoveUpAndDown(int step) {
        const int next = select_ + step * COLUMNS;
        const bool isScrolled = Count() > PLACES; // then the last row can be reached from any column
        // A shop wraps around: down from 9 gives 13 and thus 1, up from 2 gives -2 and thus 10.
        // The break room does not wrap. With 14 places, down from 11 would give 15 and lands on
        // 13; with six places, down from 3 does nothing.
        if (Shop())
            select_ = (next + PLACES) % PLACES;
        else if (next >= 0 && (next < Count() || isScrolled))
            select_ = std::min(next, Count() - 1);
    }

    void OpenMenu() {
        const Ref<GuestData> clerk = places_.At(Here());
        if (!clerk) return;
        // Opening the menu counts as having seen the person, so the mark goes at once.
        clerk->new_ = false;
        // Following somebody closes this window without passing through Leave, which refuses while
        // the budget is exceeded. So it is not offered then, nor while a new shop is being
        // staffed.
        const bool canFollow = type_ != TYPE_CLERK_MANAGE_NEWOPEN && !Workplaces::IsOverBudget();
        // The menu is kept in subForm_ as well, for Step to read its answer.
        Push(subForm_ = MakeStaffMenu(clerk, canFollow));
    }

    // --- Moving somebody
    void StartJump() {
        // A refusal leaves moved_ as it is, so the player can go on to choose another target.
        if (!places_.CanExchange(*moved_, Here())) return Refuse(EventIds::EVENT_STOREMANAGE_UNTIL_ONE);
        jump_ = 1;
    }
    // Deciding during the leap sets the counter to its end, and the increment that follows carries
    // it past, so the exchange happens in the same frame.
    void Jump() {
        if (IsDecided()) jump_ = JUMP_ENDS;
        if (++jump_ <= JUMP_ENDS) return;
        jump_ = 0;
        // Both places are copied before moved_ is cleared, since the one to leave is known from
        // there alone.
        const Workplace from = *moved_, to = Here();
        moved_.reset();
        // Who stands where must be read before the exchange. Afterwards each place would give the
        // other person.
        const Ref<GuestData> comes = places_.At(from), makesWay = places_.At(to);
        places_.Exchange(from, to);
        // Nothing is said if the target was free, or if the person was put back on his own place,
        // where both are the same.
        if (!makesWay || makesWay == comes) return;
        for (const Ref<GuestData>& clerk : {comes, makesWay}) {
            // map_ is read after the exchange, so it is the new shop that a manager speaks of.
            // Whoever has none is passed over.
            if (!clerk->map_ || clerk->clerkCategory_ != GuestData::CATEGORY_MANAGER) continue;
            // mapIndex_ counts from 0, the player from 1.
            const std::string shop = std::to_string(clerk->map_->mapIndex_ + 1);
            Say(EventIds::EVENT_CHANGE_STOREMANAGER_COMMENT, clerk, shop);
        }
    }

    void Leave() {
        if (!Workplaces::IsOverBudget()) return Close();
        // The first refusal runs the introductory event; once that has run, the other one takes
        // its place.
        const bool isKnown = AppData::GetInstance().events.CheckAlreadyEvent(EventIds::EVENT_INIT_CLERKCOST_MAX);
        Refuse(isKnown ? EventIds::EVENT_CLERKCOST_MAX : EventIds::EVENT_INIT_CLERKCOST_MAX);
    }
    // Also when the player follows somebody to the shop.
    void TearDown() override {
        Workplaces::Settle();
        // Marks of people who were never looked at go too, so they do not show again when the list
        // is next opened.
        for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) clerk->new_ = false;
    }

    // --- Picture
    void Paint(Graphics& g) override {
        const Ref<Map> shop = Shop();
        const std::string place = shop ? LT("<0>号店", shop->store_->figures_.number) : LT("控室");
        WindowDrawing::DrawWindow2_btm2(g, 238, 197, LT("スタッフリスト") + " " + place);
        WindowDrawing::DrawBox3(g, 13, 59, 225, 186);
        // During a leap the page cannot change, so the arrows and their touch areas are left out.
        if (jump_ == 0) PaintArrows(g);
        if (shop)
            PaintShopValues(g, *shop);
        else
            DrawLabel(g, "控室", 120, 44, SC_WINDOW_BLACK, CENTERED);
        // The number of rows is rounded up: 12 places give 3 rows, 13 give 4.
        if (!shop && jump_ == 0)
            WindowDrawing::DrawVerticalScroll_4line(g, 228, 58, 3, 128, scrollValue_, (Count() - 1) / COLUMNS + 1, ROWS,
                                                    GameView::VALUE_SELECT);
        for (int cell = 0; cell < VisibleCells(); ++cell) PaintCell(g, cell);
        // Drawn after all cells, so that the person who is carried or leaps is not covered by a
        // neighbouring cell.
        PaintCursor(g);
        PaintNewMarks(g);
        PaintBottom(g);
        if (jump_ > 0) TouchAnywhere();
    }

    // As DrawPageArrows, with more room for touches.
    void PaintArrows(Graphics& g) const {
        const int out = frame_ % 16 < 8 ? 3 : 0;
        const Ref<Seb>& arrows = WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW02);
        const int before = (page_ + Pages() - 1) % Pages(), after = (page_ + 1) % Pages();
        GameView::AddTouch(g, GameView::ID_ARROW_CLICK, 19 - out, 25, *arrows, 0, GameView::VALUE_PAGE | before,
                           TouchOption::Create()->Margin(60, 35, 100, 100));
        GameView::AddTouch(g, GameView::ID_ARROW_CLICK, 217 + out, 25, *arrows, 1, GameView::VALUE_PAGE | after,
                           TouchOption::Create()->Margin(35, 50, 100, 100));
    }

    void PaintShopValues(Graphics& g, const Map& shop) const {
        constexpr int TEAM_LEAST = 70, TEAM_MOST = 840, SHORTEST = 8, LONGEST = 50;
        const int cost = Workplaces::CostOf(shop), most = shop.GetStoreClerkCostMax();
        const bool isOver = Workplaces::IsOverBudget(shop);
        const std::string sum = isOver ? "<co=FF0000>" + std::to_string(cost) + "</co>" : std::to_string(cost);
        DrawLabel(g, "配属ｺｽﾄ", Jp() ? 23 : 19, 44, SC_WINDOW_BLACK, LEFT, 42);
        DrawString2_colorAndFontSize(g, sum + "/" + std::to_string(most), 107, 45, SC_WINDOW_BLACK, 10, RIGHT);
        if (isOver) {
            constexpr int ROUND = 90, HOPS_FOR = 36, HOP = 6; // frames
            // In each round of 90 frames the bubble is raised by 3 in frames 0 to 5, 12 to 17 and
            // 24 to 29, and rests otherwise.
            const int time = frame2_ % ROUND, y = time < HOPS_FOR && time / HOP % 2 == 0 ? 25 : 28;
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_MINIFUKIDASHI, 63, y);
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_OVER, 68, y + 2);
        }
        DrawString_colorAndFontSize(g, "ﾁｰﾑﾜｰｸ", Jp() ? 139 : 133, 44, SC_WINDOW_BLACK, Jp() ? 10 : 9, LEFT);
        const int teamMost = shop.GetTeamWorkMaxValue();
        // The meter itself is longer the more teamwork the shop can reach, from 8 for 70 up to 50
        // for 840. The filled part is then measured against that length.
        const int length = RuleMath::RateConvert(teamMost, TEAM_LEAST, TEAM_MOST, SHORTEST, LONGEST);
        DrawMeter(g, 179, 44, length, RuleMath::RateConvert(shop.GetTeamWorkValue(), 0, teamMost, 0, length));
    }

    // The last page of the break room may be short: 14 places scrolled by one row leave 14 - 4 =
    // 10 cells.
    int VisibleCells() const { return std::min(PLACES, Count() - scrollValue_ * COLUMNS); }
    static int CellX(int cell) { return LEFT_EDGE + CELL_W * (cell % COLUMNS); }
    static int CellY(int cell) { return TOP_EDGE + CELL_H * (cell / COLUMNS); }

    PersonPose Spinning() const { return {Human::SEB_H_CHEER, 1, StepOf(frame2_, 4, 3), frame2_}; } // through all four facings

    void PaintCell(Graphics& g, int cell) const {
        // The cell is a place on the screen, the index one in the shop or break room. Scrolled by
        // two rows, cell 3 shows index 11.
        const int x = CellX(cell), y = CellY(cell), index = cell + scrollValue_ * COLUMNS;
        const Ref<GuestData> clerk = places_.At(Here(index));
        WindowDrawing::DrawComSeb(g, x, y, content::RESCOM_SEB_WINOBJ_CLERKBACK, clerk ? 0 : 1);
        // Cells take touches only while nobody leaps, as the target must stay the same.
        if (jump_ == 0)
            GameView::AddTouch(g, GameView::ID_SLIST_4LINE, x, y, CELL_W, CELL_H, GameView::VALUE_SELECT | index,
                               TouchOption::Create(moved_ ? 0 : TouchOption::FLAG_MARKER));
        if (!clerk) return DrawLabel(g, "空", x + 24, y + 25, SC_WINDOW_WHITE, CENTERED);

        // The shop is compared as well, since the same index occurs on each page.
        const bool isSelected = index == select_, isMoved = moved_ && moved_->map == Shop() && moved_->index == index;
        // While somebody is being moved, PaintCursor draws them at the cursor, in front of whoever works there.
        const bool isHidden = moved_ && (isSelected || (isMoved && jump_ > 0));
        if (!isHidden) {
            g.ClipRect(x + 2, y + 2, 45, 22);
            if (isSelected)
                DrawPerson(g, x + FIGURE, y + 28, clerk, {Human::SEB_H_CHEER, StepOf(frame_), TO_THE_RIGHT, frame2_});
            else if (isMoved)
                DrawPerson(g, x + FIGURE, y + 28, clerk, Spinning());
            else
                DrawPerson(g, x + FIGURE, y + 31, clerk, {.facing = TO_THE_RIGHT, .count = frame2_});
            g.PopClip();
        }
        if (clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER)
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK08, x + 28, y + 1);
        if (showsPay_) {
            // Centres icon and number together, with 8 for each digit and 20 for the rest. A cost
            // of 12 gives a half width of 18, so they reach from x + 6 to x + 42.
            const int cost = clerk->GetBelongCost(), half = 4 * NumberDrawing::GetFig(cost) + 10;
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_BUILD_COST, x + 24 - half, y + 26);
            NumberDrawing::DrawNumImage(g, DARK_DIGITS, cost, x + 24 + half, y + 26, 0, RIGHT);
        } else {
            DrawLabel(g, GuestData::GetName1(*clerk), x + 24, y + 25, SC_WINDOW_WHITE, CENTERED, 43);
        }
        // The level moves down by 4 below the mark for new people, which lies over the top of the
        // cell.
        PaintLevel(g, x + 3, clerk->new_ ? y + 7 : y + 3, clerk->lv_);
    }
    // On a ground of its own, since it lies on the hair, and narrow, so that it leaves the face free.
    static void PaintLevel(Graphics& g, int x, int y, int level) {
        constexpr int LETTER = 4, SIGN = 9, DIGIT = 6, HEIGHT = 7;
        g.FillRect(x, y, SIGN + DIGIT * NumberDrawing::GetFig(level), HEIGHT, BROWN);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, "<", x, y);          // "L"
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, "=", x + LETTER, y); // "v"
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, level, x + SIGN, y);
    }
    // They reach into the row above, so they come after all places and the cursor.
    void PaintNewMarks(Graphics& g) const {
        for (int cell = 0; cell < VisibleCells(); ++cell) {
            const Ref<GuestData> clerk = places_.At(Here(cell + scrollValue_ * COLUMNS));
            if (clerk && clerk->new_) Draw_newMark(g, CellX(cell), CellY(cell) - 4);
        }
    }

    void PaintCursor(Graphics& g) const {
        const int cell = select_ - scrollValue_ * COLUMNS, x = CellX(cell), y = CellY(cell);
        DrawChoiceRing(g, x - 2, y - 2, 51, 42);
        const Ref<GuestData> clerk = moved_ ? places_.At(*moved_) : nullptr;
        if (!clerk) return;
        // Before the decision the chosen person turns around at the cursor, on whatever page it
        // is. The leap is also drawn at the target, not on the way there.
        if (jump_ == 0) return DrawPerson(g, x + FIGURE, y + 28, clerk, Spinning());
        const int lift = Lift();
        const bool isInTheAir = jump_ >= LIFTS && jump_ < LANDS;
        DrawPerson(g, x + FIGURE, y + 31, clerk,
                   {isInTheAir ? Human::SEB_H_CHEER : Human::SEB_H_WALK, isInTheAir, TO_THE_RIGHT, frame2_, -lift});
        if (lift != 0) NumberDrawing::Draw_fukidashi(g, LT("とうっ!"), x + 24, y - 20 + lift);
    }
    int Lift() const {
        constexpr int HIGH = -3;
        constexpr float ARC = 20;
        if (jump_ < LIFTS) return HIGH;
        if (jump_ >= LANDS) return 0;
        // Negative values are upwards. A slow change from -3 to 0 lies under the arc, so the
        // height joins on to the crouch before it at frame 3 and to the ground at frame 15.
        return RuleMath::RateConvert(jump_, LIFTS, LANDS, HIGH, 0) -
               ToInt(RuleMath::GetParabolaValue(ARC, LANDS - LIFTS, jump_ - LIFTS));
    }

    void PaintBottom(Graphics& g) const {
        // While a target is being sought, the values stay those of the person to be moved, not of
        // the one at the cursor.
        const Ref<GuestData> clerk = jump_ > 0 ? nullptr : places_.At(moved_ ? *moved_ : Here());
        if (!clerk) return;
        if (!showsPay_) return StaffAbilities::PaintLines(g, *clerk, 195);
        // Stays 0 in the break room, where there is no shop to add up.
        std::int64_t sum = 0;
        if (const Ref<Map> shop = Shop())
            for (const Weak<GuestData>& each : shop->clerkDatas_)
                if (each) sum += each->GetSallary();
        constexpr int SMALL = 10;
        const int y = Jp() ? 195 : 196;
        DrawString_colorAndFontSize(g, LT("給料 <0>/月", NumberDrawing::CommaSeparate(clerk->GetSallary())), 18, y,
                                    SC_WINDOW_WHITE, SMALL, LEFT);
        DrawString_colorAndFontSize(g, LT("合計  <0>/月", NumberDrawing::CommaSeparate(sum)), 222, y, SC_WINDOW_WHITE, SMALL,
                                    RIGHT);
    }

    Workplaces places_;
    std::optional<Workplace> moved_; // where the one stands who is to move
    int jump_ = 0;                   // frames since the move was decided
    bool showsPay_ = false;          // and what everyone takes of the budget, instead of names and abilities
};

} // namespace

MAKE_SCREEN(StaffList)

} // namespace lumistra
