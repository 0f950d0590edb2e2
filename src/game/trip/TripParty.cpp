// Who goes on the trip: the party, from which the player takes people out, and the list of those who may still be asked.

#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/notice/EventWindow.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/TripVolunteers.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

// What both lists show of somebody.
class TripList : public ListWindow {
protected:
    // Values of page_, turned with left and right: MAIN shows the level and the note of the list,
    // DEFTNESS one ability. COLUMN_SETS is their number and the range of the cursor.
    enum Columns { MAIN, DEFTNESS, COLUMN_SETS };
    static constexpr int TEXT_X = 22, RIGHT_EDGE = 212;

    Rows GetRows() const override { return {19, 77, 197, 16, 7}; }
    void Turn() override { MoveCursor(page_, COLUMN_SETS, Canvas::KEY_LEFT, Canvas::KEY_RIGHT); }

    void PaintList(Graphics& g, const char* title, const char* heading) {
        // Measured over the whole staff, not over the rows in sight, so that the size of the names
        // does not change while scrolling. PaintClerk uses it, so it must be set before PaintRows.
        nameSize_ = ClerkColumns::NameSize(g, UserData::GetInstance().staff.clerkDataList_.Elements());
        WindowDrawing::DrawWindow2(g, 238, 197, LT(title) + " " + std::to_string(page_ + 1) + "/" + std::to_string(COLUMN_SETS));
        Draw_titleBarArrow2(g, 190, 35);
        WindowDrawing::DrawBox3(g, 12, 71, 222, 193);
        PaintTab(g, 17, 50, "ｽﾀｯﾌﾘｽﾄ");
        DrawLabel(g, heading, 154, 55, SC_WINDOW_BLACK, CENTERED, 132);
        WindowDrawing::DrawVerticalScroll(g, 226, 72, 5, 122, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
    }
    void PaintClerk(Graphics& g, const Ref<GuestData>& clerk, int y) const {
        constexpr int LEVEL_X = 157, RANK_X = 168;
        DrawHead(g, 25, y + 24, clerk, {.count = frame2_});
        ClerkColumns::DrawName(g, *clerk, 37, y + 2, SC_WINDOW_BLACK, nameSize_);
        if (page_ == DEFTNESS) {
            const int deftness = clerk->GetParam(GuestData::PARAM_DEFT);
            DrawLabel(g, GuestData::PARAM_NAME[GuestData::PARAM_DEFT], RANK_X - 4, y + 2, SC_WINDOW_BLACK, RIGHT, 44);
            Icons::Draw_icon(g, RANK_X, y + 2, Icons::ICON_RANK, Mayor::GetRankIndex(clerk->GetParamEva(GuestData::PARAM_DEFT)));
            NumberDrawing::DrawNumImage(g, DARK_DIGITS, deftness, RIGHT_EDGE, y + 4, 0, RIGHT);
        } else {
            Draw_clerkLv(g, LEVEL_X, y + 4, clerk->lv_);
            PaintNote(g, *clerk, y);
        }
    }
    virtual void PaintNote(Graphics& g, const GuestData& clerk, int y) const = 0; // behind the level

private:
    int nameSize_ = 0;
};

// There is no way back from here: the call is paid.
class Participants : public TripList {
public:
    explicit Participants(const Ref<Store>& park) : park_(park) { type_ = TYPE_COMPANYTRIP_RECRUITLIST; }

private:
    // The stored list itself, not a copy: taking somebody out here changes the party that the
    // departure reads. The members are weak, so a row may have nobody behind it.
    static std::vector<Weak<GuestData>>& Party() { return UserData::GetInstance().exploration.searchJoinList_; }
    int Count() const override { return static_cast<int>(Party().size()) + 1; } // the last row asks for more
    // With three in the party rows 0 to 2 are members and row 3 asks for more.
    bool IsMember(int row) const { return row >= 0 && row < Count() - 1; }
    bool TouchDecides(int row) const override { return !IsMember(row); } // whom it selects can be taken out

    // Looks at what the windows opened from here have answered. 0 from the departure means that
    // the trip has begun, and this list closes as well; after a no it stays.
    bool Follow() override {
        if (Answer(departure_) == 0) {
            Close();
            return true;
        }
        if (Answer(subForm_) == 0) { // one more comes along
            // Back to the row that asks for more, so that the next can be added; it has moved down
            // by one and may be out of sight.
            select_ = Count() - 1;
            KeepVisible(select_, GetRows().visible);
        }
        return false;
    }
    void Turn() override {
        TripList::Turn();
        if (Screens::IsPushSoftLabel(GameConstants::SOFT_STARTING)) return Depart();
        // IsMember must hold before the erase, since the button and the last row have no entry in
        // the party. The selection stays on its row: it then marks the next member or, after the
        // last one, the row that asks for more.
        if (Screens::IsPushSoftLabel(GameConstants::SOFT_REMOVE) && IsMember(select_)) Party().erase(Party().begin() + select_);
    }
    void Decide(int row) override {
        if (row == BUTTON || IsMember(row)) return Depart(); // the left soft key takes a member out
        Push(subForm_ = Make(TYPE_COMPANYTRIP_RECRUITLIST_ADD));
    }
    void Depart() {
        if (Party().empty()) return Refuse(EventIds::EVENT_SEARCH_NOT_CLERK);
        Push(departure_ = MakeTripDeparture(park_));
    }

    void Paint(Graphics& g) override {
        PaintList(g, "参加者ﾘｽﾄ", "お宝探しに出発!");
        Draw_winSelectBox(g, 78, 199, 84, select_ == BUTTON, GameView::VALUE_SELECT, BUTTON);
        DrawLabel(g, "出発する", 120, 204, SC_WINDOW_WHITE, CENTERED, 76);
        if (select_ == BUTTON) DrawFinger(g, 163, 211);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        if (!IsMember(row)) return DrawLabel(g, "追加で参加依頼する", TEXT_X, y + 2, SC_WINDOW_BLACK, LEFT, 190);
        if (const Ref<GuestData> clerk = Party()[row].Lock()) PaintClerk(g, clerk, y);
    }
    void PaintNote(Graphics& g, const GuestData& clerk, int y) const override {
        ClerkColumns::Draw_belongStore(g, 184, y + 2, UserData::GetInstance().staff.GetBelongId(clerk));
    }

    const Ref<Store> park_;
    Ref<SubForm> departure_; // the window in which the party is sent off
};

class MoreParticipants : public TripList {
    // Number of the heading for those without a shop; shops are numbered from 1, as mapIndex_ + 1,
    // so 0 is free.
    static constexpr int BREAK_ROOM = 0;
    struct Row {
        Ref<GuestData> clerk; // none: the heading of a shop
        int shop = BREAK_ROOM;
    };
    std::vector<Row> rows_;
    int Count() const override { return static_cast<int>(rows_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    bool IsHeading(int row) const { return !rows_[row].clerk; }

    // Builds the rows once: for each shop a heading and below it those of its staff who are free
    // to go and not yet in the party, then the same for clerks with no shop. Headings are added
    // even when nobody follows, so there is at least one row, which the modulo in SkipHeadings
    // relies on.
    void SetUp() override {
        const UserData& player = UserData::GetInstance();
        const auto list = [&](const Ref<Map>& shop, int number) {
            rows_.push_back({nullptr, number});
            for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) {
                const bool goes =
                    std::ranges::any_of(player.exploration.searchJoinList_, [&](const auto& member) { return member == clerk; });
                if (!goes && clerk->map_ == shop && Workplaces::IsFreeToGo(*clerk)) rows_.push_back({clerk, number});
            }
        };
        for (const Ref<Map>& shop : AppData::GetInstance().world.maps_) list(shop, shop->mapIndex_ + 1);
        list(nullptr, BREAK_ROOM);
        SkipHeadings(1);
        // A full party is turned away at once; closing without 0 keeps Participants from taking it
        // for a new member.
        if (player.exploration.searchJoinList_.size() < TripVolunteers::MOST) return;
        Refuse(EventIds::EVENT_SEARCH_NOT_ADD);
        Close();
    }
    // Moves the selection on in the given direction until it rests on a clerk, wrapping around:
    // with 6 rows, up from row 0 gives (0 + 6 - 1) % 6 = 5. If there are only headings it comes
    // back to where it began and stops.
    void SkipHeadings(int way) {
        const int count = Count(), from = select_;
        while (IsHeading(select_)) {
            select_ = (select_ + count + way) % count;
            if (select_ == from) return;
        }
        KeepVisible(select_, GetRows().visible);
    }

    void Step() override {
        // Read before the base step moves the cursor, so that headings are passed in the same
        // direction; going down regardless would throw the player back when he moves up onto a
        // heading.
        const int way = Pressed(Canvas::KEY_UP, Canvas::KEY_DOWN) < 0 ? -1 : 1;
        TripList::Step();
        SkipHeadings(way);
    }
    void Decide(int row) override {
        constexpr int COMMENTS = 5;
        const Ref<GuestData> clerk = rows_[row].clerk;
        // The selection rests on a heading when nobody is left to ask. If Join fails the list
        // stays open.
        if (!clerk || !TripVolunteers::Join(clerk)) return;
        Say(EventIds::EVENT_SEARCH_ADD_COMMENT1 + RuleMath::Random(COMMENTS), clerk);
        Close(0);
    }

    void Paint(Graphics& g) override {
        PaintList(g, "追加参加者を選ぶ", "追加参加者を選択");
        DrawLabel(g, "追加するｽﾀｯﾌを選択してください", 120, 205, SC_WINDOW_WHITE, CENTERED, 220);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        const Row& entry = rows_[row];
        if (entry.clerk) return PaintClerk(g, entry.clerk, y);
        if (entry.shop == BREAK_ROOM) return DrawLabel(g, "--- 控室 ---", 120, y + 2, SC_WINDOW_BLACK, CENTERED, 180);
        EventWindow::PaintShopNumber(g, 104, y + 3, entry.shop);
    }
    void PaintNote(Graphics& g, const GuestData& clerk, int y) const override {
        const Cost cost{.hearts = clerk.searchJoinCost_};
        NumberDrawing::Draw_heartNum(g, PriceDigits(cost.CanPay()), RIGHT_EDGE, y + 3, cost.hearts, 2, RIGHT);
    }
};

} // namespace

Ref<SubForm> MakeParticipants(const Ref<Store>& park) {
    return New<Participants>(park);
}

MAKE_SCREEN(MoreParticipants)

} // namespace lumistra
